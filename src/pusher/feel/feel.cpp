/*
 * Turns what happens on the table and in the run into sound, haptics, light and camera kicks.
 * Setup makes the helpers and connects the signals, after which most of the work is done in
 * handlers. A coin that is won goes through collected, which sets its streak and strength, then
 * fly, which sends it towards the bank, and at last landed, which pays the quota and plays the
 * sound. Between events, frame and tick run down the timers and forget coins that are no longer
 * falling.
 */
#include "src/pusher/feel/feel.h"

#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "src/common/haptics.h"
#include "src/prizes/save_data.h"
#include "src/prizes/things/things.h"
#include "src/pusher/feel/effects.h"
#include "src/pusher/feel/prize_reveal.h"
#include "src/pusher/hud/hud.h"
#include "src/pusher/looks/bumper_look.h"
#include "src/pusher/looks/table_look.h"
#include "src/pusher/looks/trough.h"
#include "src/pusher/rules/machines/machine_layout.h"
#include "src/pusher/rules/run.h"
#include "src/pusher/sound/sfx.h"
#include "src/ui/ui_kit.h"

namespace {

constexpr Vec3 UP{0, 1, 0};
constexpr double HOT_STREAK = 4, HOTTEST_STREAK = 8;
constexpr double CLINK_SPEED = 11;   // units a second, from which the hand feels it
constexpr double CREDIT_SHOWN = 2.4;  // seconds
constexpr double CALLOUT_LONGER = 1.2;
constexpr double PRIZE_ROOM = 270;   // that a prize held up takes to either side, with a sum beside it
constexpr Color LOST{1.0, 0.15, 0.15}, POPPED{1.0, 0.95, 0.75}, CLEARED{1.0, 0.95, 0.8};
constexpr WinFx::Wash CLEARED_GLOW{{1.0, 0.82, 0.4, 0.3}, 0.08, 0.22, 1.1, true};
constexpr WinFx::Wash DUSK{{0.02, 0.0, 0.05, 0.6}, 0.5, 0.5, 2.0};

// The names follow the order of Coin::Kind. The assert catches a wrong number of names but not a
// wrong order. An empty name means that special_dropped calls out no word.
const char* name_of(Coin::Kind kind) {
	constexpr const char* NAMES[] = {"", "BIG COIN", "FRENZY COIN", "SHOCK COIN", "PRIZE", "LODESTONE", "POPPER", "SPLITTER", ""};
	static_assert(std::size(NAMES) == Coin::KINDS);
	return NAMES[kind];
}

}  // namespace

// Comes before all other calls, as the handlers use the members set here without checks. The table
// must have its layout by now.
void Feel::setup(Table& table, Run& run, Stage& stage) {
	table_ = table;
	run_ = run;
	stage_ = stage;
	sfx_ = &make<Sfx>();
	effects_ = &make<Effects>(table.layout->confetti_at);
	held_up_ = &make<Spatial>("HeldUp");
	// The reveal sits under a node of its own, so set_covered can hide it without changing whether
	// the reveal itself is showing.
	reveal_ = &held_up_->make<PrizeReveal>();
	win_ = &make<WinFx>();
	win_->landed.connect(*this, [this](const WinFx::Flight& flight, const Vec2& at) { landed(flight, at); });
	listen_to_table();
	listen_to_run();
}

void Feel::listen_to_table() {
	table_->coin_collected.connect(*this, [this](Coin& coin) { collected(coin); });
	table_->coin_lost.connect(*this, [this](Coin& coin) { lost(coin); });
	table_->coin_hit.connect(*this, [this](Coin& coin, double speed) { hit(coin, speed); });
	table_->jolted.connect(*this, [this](double strength) { jolted(strength); });
	table_->coin_acted.connect(*this, [this](Coin& coin, const std::string& what) { acted(coin, what); });
}

void Feel::listen_to_run() {
	run_->prize_found.connect(*this, [this](Id prize, bool is_new) { prize_found(prize, is_new); });
	run_->round_started.connect(*this, [this] { set_dim(false); });
	run_->round_cleared.connect(*this, [this] { round_cleared(); });
	run_->upgrade_taken.connect(*this, [this] {
		sfx_->upgrade();
		Haptics::play("upgrade");
		if (LightShow* show = lights()) show->celebrate();
	});
	run_->frenzy_changed.connect(*this, [this](bool active) { set_frenzy(active); });
	run_->run_over.connect(*this, [this](int rounds) { run_over(rounds); });
}

// Kept apart from setup because these signals come from the picks and from the run they hold.
void Feel::attach_picks(Picks& picks) {
	picks.bumped.connect(*this, [this](int side, double z, double strength) { bumped(side, z, strength); });
	picks.rained.connect(*this, [this] {
		sfx_->rain();
		Haptics::play("rain");
		stage_->flash(UiKit::CYAN, 0.6);
		if (LightShow* show = lights()) show->celebrate();
	});
	picks.tipped.connect(*this, [this] {
		sfx_->tip();
		Haptics::play("tip");
	});
	picks.run->combo_changed.connect(*this, [this](int multiplier) { combo_changed(multiplier); });
	picks.run->lucky_drop.connect(*this, [this] {
		sfx_->lucky();
		Haptics::play("lucky");
		stage_->flash(UiKit::GOLD, 0.7);
	});
	picks.run->rush_changed.connect(*this, [this](bool active) { rush_changed(active); });
}

// Takes over the state of a run already under way, without sounds or haptics. With both values
// stored, a frenzy that is on isn't announced again and a combo is called out only once it rises
// above the present one.
void Feel::resume() {
	frenzy_ = run_->frenzy_active();
	combo_ = run_->combo;
	stage_->set_frenzy(frenzy_);
	if (LightShow* show = lights()) show->set_frenzy(frenzy_ || run_->rush_active());
}

LightShow* Feel::lights() const { return TableLook::light_show(*table_); }

// Where every drop is a big coin, it is nothing special.
bool Feel::is_special(Coin::Kind kind) const {
	return kind != Coin::GOLD && kind != Coin::SHARD && !(kind == Coin::BIG && table_->house_rule == HouseRules::BIG);
}

void Feel::tick(double) {
	// Clears out coins that landed or left the table without a hit being reported, so they don't
	// use up places in the list.
	std::erase_if(falling_, [](const Ref<Coin>& coin) { return !coin || coin->landed_tick >= 0 || coin->fate != Coin::ON_TABLE; });
}

void Feel::frame(double delta) {
	land_gap_ = std::max(0.0, land_gap_ - delta);
	if (reveal_->visible()) win_->clear_middle(PRIZE_ROOM);
	// The time is taken off within the condition, so the credit is settled in the one frame where
	// it runs out.
	if (credit_.left > 0 && (credit_.left -= delta) <= 0) settle_credit();
}

void Feel::warm(Spatial& under) { Effects::warm(under); }

// ---- On the way down

void Feel::coin_dropped(Coin* coin) {
	sfx_->drop();
	Haptics::play("drop");
	// The sound and the tap come even when there is no coin to follow.
	if (!coin) return;
	if (coin->magnet) effects_->glint(*coin, CoinLook::MAGNET_TINT);
	watch(*coin);
}

void Feel::special_dropped(Coin* coin) {
	if (!coin) return;
	const Color tint = CoinLook::tint(coin->kind);
	// A coin that carries a thing is named after that thing, whatever its kind.
	const std::string name = coin->thing >= 0 ? "PRIZE: " + Things::title(coin->thing) : name_of(coin->kind);
	if (!name.empty()) {
		const MachineLayout& layout = *table_->layout;
		// Keeps the name near the middle: a coin at 3.1 has it at 2.4.
		const Vec3 at(clamped(coin->position().x, -2.4, 2.4), layout.drop_height + 0.2, layout.drop_z + 1.2);
		// Ends the last name first, so that two coins in quick succession don't write over each
		// other.
		effects_->end_pop(callout_);
		callout_ = effects_->pop(at, name, tint, 0.8, CALLOUT_LONGER);
	}
	effects_->glint(*coin, tint);
	sfx_->special_drop();
	if (coin->kind == Coin::BIG) watch(*coin);
}

bool Feel::calling_out() const { return effects_->shows_pop(callout_); }

void Feel::set_covered(bool covered) { held_up_->set_visible(!covered); }

// Notes a coin whose first hit should be felt as a landing. The list is capped, and coins beyond
// the cap simply get no tap for it.
void Feel::watch(Coin& coin) {
	if (falling_.size() < FALLING && !std::ranges::count(falling_, &coin)) falling_.push_back(coin);
}

void Feel::hit(Coin& coin, double speed) {
	sfx_->clink(speed);
	// Under the house rule that makes every drop big, big coins count as ordinary ones here.
	const bool heavy = coin.kind == Coin::BIG && is_special(coin.kind);
	// The first hit takes the coin off the list, so later ones are felt only above CLINK_SPEED. A
	// heavy coin skips the tap, since special_landed has a stronger one for it.
	if (std::erase(falling_, &coin) > 0) {
		if (!heavy) Haptics::play("land");
	} else if (speed > CLINK_SPEED) {
		Haptics::play("clink");
		if (heavy) stage_->kick(0.14);
	}
}

// ---- What special coins do

void Feel::acted(Coin& coin, const std::string& what) {
	const Vec3 at = coin.position();
	const Color tint = CoinLook::tint(coin.kind);
	if (what == "landed") {
		special_landed(coin);
	} else if (what == "lodestone") {
		sfx_->lodestone();
		Haptics::play("lodestone");
		effects_->burst(at, tint, UP, 0.8);
		effects_->surround(coin);
	} else if (what == "pop") {
		sfx_->pop();
		Haptics::play("pop");
		effects_->burst(at, tint, UP, 1.5);
		effects_->burst(at + UP * 0.2, POPPED, UP, 1.0);
		stage_->kick(0.25);
	} else if (what == "split") {
		sfx_->split();
		Haptics::play("split");
		effects_->burst(at, tint, UP, 1.1);
	} else if (what == "clunk") {
		sfx_->clunk();
		Haptics::play("clunk");
		effects_->burst(at, CoinLook::MAGNET_TINT, UP, 0.45);
	}
}

void Feel::special_landed(Coin& coin) {
	const bool big = coin.kind == Coin::BIG;
	const Color tint = CoinLook::tint(coin.kind);
	effects_->burst(coin.position(), tint, UP, big ? 1.3 : 0.9);
	effects_->ring_flash(coin.position(), tint, big ? 2.4 : 1.7);
	if (big) {
		sfx_->thud();
		Haptics::play("big_land");
		stage_->kick(0.22);
	}
	// Settles the credit of the special coin before this one, which the next line would otherwise
	// overwrite uncounted.
	settle_credit();
	// From here on collected counts the coins that go over the edge, until the time is up or
	// another special coin lands.
	credit_ = {coin.thing >= 0 ? Things::title(coin.thing) : name_of(coin.kind), CREDIT_SECONDS, 0, coin};
}

void Feel::settle_credit() {
	// Emptied before use, so a second call finds nothing to report.
	const Credit closed = std::exchange(credit_, {});
	Hud* hud = win_->hud();
	// One coin is not worth a message: a count of 3 gives "BIG COIN PUSHED 3 OVER", a count of 1
	// gives nothing.
	if (hud && closed.count >= 2) hud->toast(Text::filled("%s PUSHED %d OVER", closed.name, closed.count), CREDIT_SHOWN);
}

// ---- Won and lost

void Feel::lost(const Coin& coin) {
	const double side = coin.position().x < 0 ? -1 : 1;
	const MachineLayout& layout = *table_->layout;
	// Keeps the sparks in the gap between the end of the side wall and the front of the bed,
	// wherever the coin is by now.
	const double z = clamped(coin.position().z, layout.wall_end_z + 0.4, Table::BED_FRONT_Z - 0.2);
	// The direction leans back towards the table, against the side on which the coin fell.
	effects_->burst({side * (layout.bed_half_width + 0.5), -0.1, z}, LOST, {-0.3 * side, 1, 0}, 0.7);
	sfx_->lose();
	Haptics::play("lose");
	if (LightShow* show = lights()) show->lose(side);
}

void Feel::collected(Coin& coin) {
	const Color tint = CoinLook::tint(coin.kind);
	const Vec3 edge(coin.position().x, 0.25, Table::BED_FRONT_Z + 0.35), outward(0, 1, 0.55);
	// The shards of one splitter pay once.
	if (coin.kind == Coin::SHARD && !shards_banked_.insert(coin.split_group).second) return effects_->burst(edge, tint, outward, 0.6);
	// The special coin doesn't count itself among those it pushed over.
	if (credit_.left > 0 && credit_.coin != &coin) ++credit_.count;

	const int64_t now = Clock::msec();
	// Counts wins that follow each other within the window; the first after a pause has a streak
	// of 0.
	streak_ = now - last_win_ < STREAK_WINDOW ? streak_ + 1 : 0;
	last_win_ = now;
	const bool special = is_special(coin.kind);
	// Grows from 0 to 1 over eight wins in a row. A streak of 4 gives 0.5, hence a burst of 1.2, a
	// flash of 0.55 and the first kick, at 0.18.
	const double heat = clamped(streak_ / HOTTEST_STREAK, 0, 1);

	effects_->burst(edge, tint, outward, special ? 1.6 : 1 + 0.4 * heat);
	if (special) effects_->burst(edge + UP * 0.3, lerp(WHITE, tint, 0.4), {0, 1, 0.2}, 1.3);
	fly(coin, tint, special);
	if (LightShow* show = lights()) {
		show->win(special ? 1 : heat);
		if (special) show->celebrate();
	}
	stage_->flash(tint, special ? 1 : 0.35 + 0.4 * heat);
	if (special) stage_->kick(0.45);
	else if (streak_ >= HOT_STREAK) stage_->kick(0.12 + 0.12 * heat);
}

// Its worth is shown at the edge, and flies up to where it counts.
void Feel::fly(const Coin& coin, const Color& tint, bool special) {
	const Camera* camera = stage_->camera.get();
	const Vec3 chip(coin.position().x, 0.9, Table::BED_FRONT_Z + 0.5);
	// A prize has no sum to show, and a point behind the camera has no place on the page.
	if (coin.kind != Coin::PRIZE && camera && !camera->behind(chip)) win_->payout(camera->to_page(chip), coin.value, tint);
	// Every amount owed here is matched by pay_quota in landed, so both check for a duel in the
	// same way.
	if (Hud* hud = win_->hud(); hud && !run_->duel) hud->owe_quota();
	// Carries the streak of this moment, since more coins may be won before it arrives.
	WinFx::Flight flight{{0, 0}, tint, coin.kind, streak_, coin.kind == Coin::PRIZE ? 2.0 : special ? 2.2 : 1.0};
	if (const Vec3 seen = Trough::seen(coin, table_->layout->bed_half_width).origin; camera && !camera->behind(seen)) {
		flight.from = camera->to_page(seen);
		// When the flight gets off, the signal connected in setup calls landed on arrival.
		if (win_->launch(flight)) return;
	}
	// Without a flight the coin lands at the bank at once, so that its quota is still paid.
	landed(flight, win_->bank_position());
}

void Feel::landed(const WinFx::Flight& flight, const Vec2& at) {
	if (Hud* hud = win_->hud(); hud && !run_->duel) hud->pay_quota();
	const bool special = is_special(flight.kind);
	// Grows with the streak up to 6, from 0.8 to 1.22.
	win_->pop(at, flight.tint, special ? 1.9 : 0.8 + 0.07 * std::min(flight.streak, 6));
	if (special) win_->pop(at, lerp(WHITE, flight.tint, 0.3), 1.1);
	// Ordinary coins that arrive close together share one sound. Special ones are always heard,
	// and they restart the gap too.
	if (special || land_gap_ <= 0) {
		land_gap_ = LAND_GAP;
		sfx_->collect(flight.streak, special ? flight.kind : Coin::GOLD);
	}
	Haptics::play(special ? "special" : flight.streak >= HOT_STREAK ? "coin_hot" : "coin");
}

// ---- The machine

void Feel::jolted(double strength) {
	sfx_->jolt();
	// Weaker jolts, such as a nudge, are heard and seen but get no shock in the hand.
	if (strength > NUDGE_JOLT) Haptics::play("shock");
	// Even a weak jolt moves the camera: a strength of 0.5 would give 0.3 and is raised to 0.4,
	// while 2 is held to 1.
	stage_->kick(clamped(0.6 * strength, 0.4, 1.0));
	stage_->flash(CoinLook::tint(Coin::SHOCK), 0.8);
}

void Feel::bumped(int side, double z, double strength) {
	sfx_->boing(strength);
	Haptics::play("boing");
	// `side` is a sign, -1 or 1: it picks the bumper here, and reversed it throws the sparks
	// inward below.
	const Vec3 at(side * (table_->layout->bed_half_width - Picks::BUMPER_WIDTH), Picks::BUMPER_HEIGHT, z);
	effects_->burst(at, BumperLook::RUBBER.lightened(0.3), {-side, 0.6, 0}, 0.35 + 0.25 * strength);
}

void Feel::set_dim(bool dim) {
	stage_->set_dim(dim);
	if (LightShow* show = lights()) show->set_dim(dim);
}

// ---- The run

void Feel::alarm() { sfx_->alarm(); }

void Feel::new_best() {
	effects_->throw_confetti();
	Haptics::play("level_up");
	sfx_->new_best();
}

void Feel::set_complete() {
	effects_->throw_confetti();
	Haptics::play("level_up");
	sfx_->upgrade();
}

void Feel::prize_found(Id prize, bool is_new) {
	// Without save data the count is 0, and the reveal still comes.
	const int64_t count = run_->save ? run_->save->prize_count(prize) : 0;
	const bool promoted = PrizeReveal::promoted(count, is_new);
	Haptics::play(promoted ? "level_up" : "reveal");
	if (promoted) {
		effects_->throw_confetti();
		sfx_->upgrade();
	}
	// Takes the camera's basis so that the prize can be held up facing the player.
	if (stage_->camera) reveal_->show(prize, count, is_new, stage_->camera->global_transform().basis);
}

void Feel::round_cleared() {
	sfx_->cleared();
	Haptics::play("cleared");
	win_->wash(CLEARED_GLOW);
	effects_->throw_confetti();
	if (LightShow* show = lights()) show->celebrate();
	stage_->flash(CLEARED, 1.5);
	stage_->kick(0.8);
}

void Feel::set_frenzy(bool active) {
	// Stores the new state and stops if it is the old one, so run_over may end a frenzy without
	// knowing whether there is one.
	if (std::exchange(frenzy_, active) == active) return;
	sfx_->frenzy(active);
	Haptics::play(active ? "frenzy" : "calm");
	if (LightShow* show = lights()) show->set_frenzy(active);
	stage_->set_frenzy(active);
	if (active) stage_->kick(0.5);
}

void Feel::combo_changed(int multiplier) {
	// Stored even when the combo falls, so that climbing again is announced: after 3, 1, 2 the
	// last step is called out.
	const int before = std::exchange(combo_, multiplier);
	if (multiplier < 2 || multiplier <= before) return;
	sfx_->combo(multiplier);
	Haptics::level("combo", multiplier);
	effects_->end_pop(combo_callout_);
	// The word grows with the combo: x3 has a size of 0.55 + 0.21 = 0.76.
	combo_callout_ = effects_->pop({0, 2.3, Table::BED_FRONT_Z - 0.4}, Text::filled("COMBO x%d", multiplier), UiKit::PINK, 0.55 + 0.07 * multiplier);
}

void Feel::rush_changed(bool active) {
	sfx_->rush(active);
	Haptics::play(active ? "frenzy" : "calm");
	// When a rush ends during a frenzy, the lights stay as they are.
	if (LightShow* show = lights()) show->set_frenzy(active || frenzy_);
	if (!active) return;
	stage_->flash(UiKit::GOLD, 1.0);
	stage_->kick(0.4);
}

// A record gets confetti and leaves the stage bright; any other end gets a dark wash and a dimmed
// stage, which lasts until round_started lifts it.
void Feel::run_over(int rounds) {
	const bool record = is_record(rounds, best_to_beat);
	if (record) sfx_->new_best();
	else sfx_->run_over();
	Haptics::play(record ? "cleared" : "over");
	if (record) effects_->throw_confetti();
	else win_->wash(DUSK);
	// Ends a running frenzy along with its lights, which also plays its closing sound.
	set_frenzy(false);
	if (!record) set_dim(true);
}
