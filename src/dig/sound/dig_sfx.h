#pragma once

#include "engine/base/random.h"
#include "src/common/sound/clip_player.h"
#include "src/dig/game/state/dig_mine.h"

// What the dig sounds like. It hears the rules by itself: gas, quakes, creatures, hollows, all that the yard pays out.
// The scene plays only what it alone knows: the bit on the rock, tiles that break, finds, blows, buttons. Nobody else
// plays "breach", "roof_fall" or "shave", nor calls `creak` for a roof that creaked.
class DigSfx : public ClipPlayer {
public:
	// A machine that runs for as long as it is wanted: it swells and dies down instead of starting and stopping.
	class Loop : public Player {
	public:
		// `swing`: of the whole level in a second.
		Loop(const ClipPlayer& owner, ClipRef clip, Db top, double swing);
		double goal = 0;  // 0 to 1

	private:
		const ClipPlayer& owner_;
		const Db top_;
		const double swing_;
		double level_ = 0;

		void frame(double delta) override;
	};

	DigSfx();

	Loop &drill, &thrust;  // every frame: `drill.goal = 1; drill.set_pitch(Pitch(0.9));`
	void stop_loops() { drill.goal = thrust.goal = 0; }

	// Once, inside the tree.
	void attach(DigMine& game);

	static constexpr double LIQUID_TILES = 8;  // water and lava are heard so far

	using ClipPlayer::play;
	void play(const std::string& clip, Pitch pitch, Db volume = Db(0)) { ClipPlayer::play(clip, volume, pitch); }
	// The farther away, the quieter; at most once in `gap` seconds.
	void hear(const Vec2& at, double gap, const std::string& clip, Pitch pitch = Pitch(1));
	// A sealed hollow is so near: 0 to 1. It asks the game by itself, and may be told more often.
	void hum(double level);
	// An opened roof, with the seconds that it holds and those that it had.
	void creak(double left, double total);

	// The voice of a stratum: when it gives way, which is heard by itself, and under the bit.
	static std::string break_clip(int layer);
	static std::string crunch_clip(int layer);

	// Null for a name that it doesn't know.
	static ClipRef render_named(const std::string& clip);

private:
	Ref<DigMine> game_;
	Random dice_;
	std::map<std::string, int64_t> held_back_;  // ms of the last play, for clips that keep a distance
	bool lamp_eaten_ = false;

	static Set& sounds();
	static ClipRef drill_clip();
	static ClipRef thrust_clip();
	void play_every(double seconds, const std::string& clip, Pitch pitch = Pitch(1), Db volume = Db(0));
	void pour(const Vec2i& tile, double gap, const std::string& clip);
	Pitch spread();

	template <class... Args>
	void on(Signal<Args...>& signal, const char* clip);
	void hear_ground(DigMine& game);
	void hear_hollows(DigMine& game);
	void hear_creatures(DigMine& game);
	void hear_rig(DigMine& game);
	void hear_yard(DigMine& game);
	void creature_moved(int i, const Vec2& at, int mood);
	void lamp(double eaten);
};
