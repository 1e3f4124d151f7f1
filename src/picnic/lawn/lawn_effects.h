#pragma once

#include "engine/base/random.h"
#include "src/picnic/rules/picnic_game.h"

// What is left of an event for a moment: bursts, rings, dents, stains, numbers that rise, a shaking lawn. Places and
// sizes are in cells, lives in seconds of the game.
class LawnEffects {
public:
	static constexpr double PRINT_LIFE = 2.4;  // of the dent that a stomp leaves in the grass
	static constexpr double SLAP_LIFE = 0.55;
	static constexpr double KICK_LIFE = 0.4;

	struct Particle {
		Vec2 at, v;
		double life;
		Color color;
	};
	struct Words {
		Vec2 at;
		std::string text;
		double life;
		Color color;
	};
	struct Stream {
		Vec2 from, to;
		double life;
	};
	struct Ring {
		Vec2 at;
		double r, life, whole;
		Color color;
	};
	struct Splat {
		Vec2 at;
		double life, r, turn;
	};
	struct Stamp {
		Vec2 at;
		double life, whole;
	};
	struct Slap {
		Vec2 at;
		double life, turn;
	};
	struct Mark {
		Vec2 at;
		double life, whole, r, turn;
	};
	std::vector<Particle> particles;
	std::vector<Words> words;
	std::vector<Stream> streams;
	std::vector<Ring> rings;
	std::vector<Splat> splats;
	std::vector<Stamp> stamps;
	std::vector<Slap> slaps;
	std::vector<Mark> marks;

	// Once the cake is gone: those who were still on their way, and run for its crumbs.
	std::vector<PicnicGame::Bug> late;

	double cake_shake = 0;  // seconds left, to 0.35
	double glare = 0;       // 0 to 1

	explicit LawnEffects(uint64_t seed) : random_(seed) {}

	void happen(const PicnicGame::Event& event, const PicnicGame& game);
	void step(double delta, const PicnicGame& game);

	// Seconds since the tower of a cell acted; 1 when that is long ago.
	double since_kick(const Vec2i& cell) const;
	// 1 as a bug is hit, then falling to 0.
	double flash(int64_t bug) const;
	// How far the lawn is pushed to and fro now, in cells.
	double quake() const;

private:
	Random random_;
	struct Kick {
		Vec2i cell;
		double since;
	};
	std::vector<Kick> kicks_;
	struct Health {
		int64_t bug;
		double hp, flash;
	};
	std::vector<Health> health_;  // as it was a frame ago, by the bugs' ids
	struct Quake {
		double left = 0, whole = 1, push = 0;
	} quake_;

	void kick(const Vec2& at);
	void burst(const Vec2& at, int count, double push, const Color& color);
	void ring(const Vec2& at, double r, double life, const Color& color) { rings.push_back({at, r, life, life, color}); }
	void mark(const Vec2& at, double r, double life) { marks.push_back({at, life, life, r, random_.real(0, TAU)}); }
	void shake(double seconds, double push);
	void run_late(double delta, const PicnicGame& game);
	void watch_health(double delta, const PicnicGame& game);

	void built(const PicnicGame::Event& event);
	void slapped(const PicnicGame::Event& event, const PicnicGame& game);
	void splashed(const PicnicGame::Event& event);
	void squashed(const PicnicGame::Event& event, const PicnicGame& game);
	void stomped(const PicnicGame::Event& event);
};
