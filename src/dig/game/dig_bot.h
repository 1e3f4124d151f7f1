#pragma once

#include "src/dig/game/dig_game.h"

// Plays the dig by itself, by the stick: for the autoplay flag, benches and trials. It knows the tiles around the rig,
// but what lies in them only once lamp or radar has reached there.
//
// Call `step` once a tick; while the rig is wrecked tow it home, and when it stands in the yard call `shop`, which also
// sends it out again.
class DigBot {
public:
	static constexpr int ANY = -2;  // twist

	explicit DigBot(uint64_t seed = 1);

	int twist = ANY;      // to ask for on the next claim; -1: none
	bool trades = false;  // trades the rig in on the way, and buys marks

	void step(DigGame& game);
	void shop(DigGame& game);

	bool going_home = false;
	bool greedy = false;  // this trip runs on thin margins
	std::vector<Vec2i> path;
	int plans = 0, buys = 0, tows = 0, claims = 0, trade_ins = 0;

	// What a tile costs to enter by digging, in seconds or so; endless where the rig won't.
	static double dig_cost(const DigGame& game, int c, int r);
	static double up_cost(const DigGame& game);

private:
	struct Disc {
		Vec2 at;
		double radius;
	};

	void look(const DigGame& game);
	bool seen(int c, int r) const { return seen_[r] >> c & 1; }

	enum Nerve { CAREFUL, FLEEING, WADING };  // FLEEING: from under a roof, so the others count for nothing
	void plan(const DigGame& game, int low, int high, Nerve nerve = CAREFUL);
	void price(const DigGame& game, Nerve nerve);
	void search(const DigGame& game);
	void relax(int from, int to, double distance);
	std::pair<double, int> pop_nearest();
	void route(int goal);

	double home_fuel(const DigGame& game, int r) const;
	bool hull_low(const DigGame& game) const;
	void choose(DigGame& game);
	bool choose_plug(DigGame& game);
	bool choose_find(DigGame& game);
	int best_goal(const DigGame& game) const;
	void choose_home(DigGame& game);
	double worth(const DigGame& game, int c, int r, double distance) const;

	bool react(DigGame& game);  // true when that was all for this tick
	void follow(DigGame& game);
	void drive_to(DigGame& game, const Vec2i& next);
	void fly_to(DigGame& game, double x);
	void watch(DigGame& game);
	void give_up(DigGame& game);
	void flee(DigGame& game);
	int next_line(const DigGame& game) const;
	double want(const DigGame& game, DigData::Line line) const;

	Random rng_;
	size_t next_ = 0;  // in `path`
	double stuck_ = 0, cool_ = 0;
	Vec2 last_{0, 0};
	int fails_ = 0, waits_ = 0, traps_seen_ = 0, scare_ = 0, fleeing_ = -1;
	bool waiting_ = false;
	Vec2i lava_at_{-1, -1};
	double shaft_x_ = -1, back_x_ = -1, back_t_ = 0;  // where it came up, and goes down again

	std::vector<double> distance_, cost_;  // by node: row -1 is the air above the ground
	std::vector<int> from_;
	std::vector<std::pair<double, int>> heap_;
	int low_ = 0, high_ = 0;
	std::vector<Disc> discs_;
	std::vector<uint32_t> seen_;  // a bit for each column, by row
	const DigWorld* seen_world_ = nullptr;
	Vec2i looked_{-99, -99};
	std::vector<float> expected_;  // what an unseen tile of a row is worth
};
