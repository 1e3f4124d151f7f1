/*
 * Turns the table's signals into sounds and haptics. bind() connects them, and must come before
 * frame() has anything to beat for; the screen calls the remaining public methods itself. A few
 * values are remembered between signals: the merge count tells an earned rattle from a given one,
 * the time of the last chain sound thins out quick steps, and a slump changes the sound of the
 * game's end.
 */
#include "src/jar/sound/jar_feel.h"

#include "engine/base/clock.h"
#include "src/common/haptics.h"
#include "src/jar/rules/jar_ladder.h"

static constexpr double MIN_LAND_SPEED = 90, HARD_LAND_SPEED = 900;
static constexpr double BEAT_FROM = 0.04;                   // of danger
static constexpr double BEAT_SLOW = 1.1, BEAT_FAST = 0.45;  // seconds from beat to beat
static constexpr int64_t CHAIN_GAP_MS = 110;
static constexpr double NEW_BEST_DELAY = 1;

static double bigness(int tier) { return static_cast<double>(tier) / JarLadder::TOP; }
static std::string numbered(const char* series, int number) { return series + std::to_string(number); }

void JarFeel::enter() { Haptics::warm(); }

void JarFeel::bind(JarTable& table) {
	table_ = table;
	table.landed.connect(*this, &JarFeel::land);
	table.merged.connect(*this, &JarFeel::merge);
	table.chain_step.connect(*this, &JarFeel::chain);
	table.rattles_changed.connect(*this, &JarFeel::rattles_changed);
	table.dropped.connect(*this, [this](int tier) {
		sfx.play("drop");
		sfx.play(numbered("voice", tier), Db(-14));
		Haptics::play("drop");
	});
	table.released.connect(*this, [this] {
		sfx.play("release");
		sfx.play(numbered("voice", JarLadder::TOP), Db(-4));
		Haptics::play("jar_release");
	});
	table.rattled.connect(*this, [this] {
		sfx.play("rattle");
		Haptics::play("jar_rattle");
	});
	table.slumping.connect(*this, [this] {
		slumped_ = true;
		sfx.play("slump");
		Haptics::play("jar_slump");
	});
}

void JarFeel::land(const JarToken& token, double speed, bool on_glass) {
	if (speed < MIN_LAND_SPEED) return;
	// A landing at 450 gives 0.5 and so plays at -5 dB; from 900 up it stays at full level.
	const double hard = std::min(1.0, speed / HARD_LAND_SPEED);
	sfx.play(on_glass ? "clink" : "thud", Db(lerp(-10.0, 0.0, hard)), Pitch(lerp(1.25, 0.8, bigness(token.tier))));
	// The division is in whole numbers: tiers 0 to 2 give level 1, 3 to 5 give 2, 6 to 8 give 3,
	// and 9 and 10 give 4.
	Haptics::level("jar_land", 1 + token.tier * 4 / JarLadder::COUNT);
}

// Within a chain the hand feels the chain.
void JarFeel::merge(int tier) {
	merges_ = table_->merges;
	sfx.play(numbered("pop", tier));
	sfx.play(numbered("voice", tier), Db(lerp(-8.0, -3.0, bigness(tier))));
	if (table_->chain < 2) Haptics::level("merge", tier);
}

void JarFeel::chain(int step) {
	const int64_t now = Clock::msec();
	// A step that is skipped doesn't move last_chain_, so the gap is counted from the last one
	// that was played.
	if (now - last_chain_ < CHAIN_GAP_MS) return;
	last_chain_ = now;
	sfx.play(numbered("chain", std::min(step, JarSfx::CHAIN_MAX)));
	Haptics::level("jar_chain", step);
}

// Only a merge earns one; a new game, or one that comes back from its file, just has some.
void JarFeel::rattles_changed(int left) {
	// merges_ is the table's count as merge() last saw it. A rise is earned only while the two
	// still agree, so the table must send merged before rattles_changed. The test for more than 0
	// keeps out a start where both are 0.
	const bool earned = left > rattles_ && merges_ > 0 && merges_ == table_->merges;
	// Stored even when nothing was earned, so that the next change is compared with the right
	// number.
	rattles_ = left;
	if (!earned) return;
	sfx.play("earn");
	Haptics::play("tap");
}

void JarFeel::frame(double delta) {
	if (!table_ || !table_->running()) return;
	const double level = table_->over ? 0 : table_->danger;
	// At 0 the countdown is already used up, so the first frame with enough danger beats without a
	// wait.
	if (level < BEAT_FROM) next_beat_ = 0;  // the first one comes at once
	else if ((next_beat_ -= delta) <= 0) beat(level);
}

void JarFeel::beat(double level) {
	// The wait is fixed at the beat: danger 0.5 gives 0.775 seconds, and a rise during that wait
	// shortens only the next one.
	next_beat_ = lerp(BEAT_SLOW, BEAT_FAST, level);
	sfx.play("heartbeat", Db(lerp(-14.0, 0.0, level)));
	Haptics::level("jar_pulse", level < 0.6 ? 1 : 2);
}

void JarFeel::first_beast() { sfx.play("first"); }

void JarFeel::game_over(bool new_best) {
	// The exchange also clears the flag, so a slump colours one ending and not that of the next
	// game.
	sfx.play(std::exchange(slumped_, false) ? "lid" : "over");
	Haptics::play("over");
	if (new_best) after(NEW_BEST_DELAY, [this] { sfx.play("best"); });
}

void JarFeel::tap() { sfx.play("tap"); }
