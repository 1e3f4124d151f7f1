#pragma once

#include "engine/base/random.h"
#include "engine/base/workers.h"
#include "src/common/sound/voices.h"
#include "src/looks/coin_facts.h"

#include <atomic>
#include <map>

// The coin pusher's sounds. It is told what happened and plays it; what can't be heard now, because too much
// else is or the sounds are still being made, is left out. They are synthesized beside the main loop when the
// first pusher opens, and kept.
class Sfx : public Node {
public:
	static constexpr int RATE = 32000;  // samples a second
	static constexpr int CLINK_VOICES = 8, FX_VOICES = 8;
	// Seconds between two clinks, two lost coins, and two kicks of the bumpers, which come in swarms.
	static constexpr double MIN_GAP = 0.02, LOSE_GAP = 0.25, BOING_GAP = 0.12;
	static constexpr int SCALE[] = {0, 2, 4, 7, 9, 12, 14, 16, 19, 21, 24};  // semitones that a streak climbs

	Sfx() : Node("Sfx") {}

	void drop();
	void special_drop();
	void clink(double speed);                         // a coin hit something
	void thud();                                      // a big one landed
	void collect(int streak, CoinFacts::Kind kind);   // its worth reached the bank
	void lose();
	void lodestone();
	void pop();
	void split();
	void clunk();                                     // a magnet coin holds on
	void boing(double strength);                      // 0 to 1
	void rain();
	void tip();
	void jolt();
	void combo(int multiplier);
	void lucky();
	void rush(bool active);
	void frenzy(bool active);
	void cleared();
	void upgrade();
	void new_best();
	void run_over();
	void alarm();

	// For benches: cuts everything off and ignores what happens.
	void set_silent(bool silent);
	bool silent() const { return silent_; }

	bool ready() const { return clips_ != nullptr; }
	// What was asked of the voices, room tone apart, as its clip is called.
	Signal<const std::string&, Db, Pitch> played;

protected:
	void enter() override;
	void leave() override;
	void frame(double delta) override;

private:
	using Clips = std::map<std::string, ClipRef, std::less<>>;
	struct Later {
		double left;  // seconds
		std::string clip;
		Db volume;
		Pitch pitch;
		Voices::Prio prio;
	};

	std::shared_ptr<const Clips> clips_;  // none: not made yet
	Workers::Task making_;
	std::shared_ptr<std::atomic<bool>> stop_making_;
	bool silent_ = false;

	Voices voices_;
	std::vector<Ref<Player>> clinks_;  // in turn, whatever they play
	size_t next_clink_ = 0;
	Ref<Player> room_;
	double since_clink_ = 1, since_lose_ = 1, since_boing_ = 1;
	double duck_ = 0;  // seconds for which clinks are quieter
	std::vector<Later> queue_;
	Random rng_{11};

	static std::shared_ptr<const Clips>& kept();
	void make_clips();
	void follow_room();
	bool deaf() const { return !clips_ || silent_; }
	void play(const std::string& clip, Db volume, Pitch pitch = Pitch(1), Voices::Prio prio = Voices::NORMAL);
	void play_in(double seconds, const std::string& clip, Db volume, Pitch pitch, Voices::Prio prio = Voices::NORMAL);
	Pitch about(double low, double high) { return Pitch(rng_.real(low, high)); }
};
