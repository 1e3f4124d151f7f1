#include "src/dig/screen/dig_messages.h"

#include "engine/base/text.h"
#include "src/dig/yard/yard_words.h"

using namespace UiKit;
using Dig = DigData;
using Text::filled;

namespace {
constexpr double CREATURE_NEAR = 4.5;  // tiles
constexpr Color RED_GLOW(1, 0.15, 0.1), AMBER(1, 0.6, 0.2);

// The ground moves all over the claim, most of the time where nobody knows of it.
bool near(const DigGame& game, int c, int r) { return glm::distance(Vec2(c + 0.5, r + 0.5), game.pos) <= DigSfx::LIQUID_TILES; }
}  // namespace

void DigMessages::enter() {
	const DigGame& game = stage_.game;
	deepest_before_ = game.deepest;
	stratum_told_ = game.claim_deepest > 0 ? game.world->layer_at(Dig::HOME_COL, game.claim_deepest) : 0;
	relics_ = game.relics;
	copy_jobs();
	hear_digging();
	hear_finds();
	hear_blows();
	hear_gas_and_fluids();
	hear_quakes();
	hear_hollows();
	hear_creatures();
	hear_items();
	hear_claims();
}

void DigMessages::frame(double delta) {
	for (auto& [key, seconds] : rest_) seconds = std::max(0.0, seconds - delta);
	count_down(delta);
}

// ---- Ways to tell

void DigMessages::say(std::string_view text, int find, double seconds) {
	stage_.hud.moments.say({.text = std::string(text), .find = find, .seconds = seconds, .so = on_this_trip()});
}

void DigMessages::alarm(std::string_view text, double seconds) {
	stage_.hud.moments.alarm({.text = std::string(text), .seconds = seconds, .so = just_now(seconds)});
}

void DigMessages::say_once(const std::string& tip, std::string_view text, const So& so) {
	const std::string words(text);
	if (told_.contains(tip) || stage_.hud.moments.tells(words)) return;
	stage_.hud.moments.say({.text = words, .so = so ? so : on_this_trip(), .read = [this, tip] { told_.insert(tip); }});
}

// To a wreck only what it came by matters.
DigMessages::So DigMessages::on_this_trip() const {
	return [this, trip = trip_, soon = just_now()] { return trip == trip_ && (stage_.game.state != DigGame::WRECK || soon()); };
}

DigMessages::So DigMessages::just_now(double seconds) const {
	const int64_t until = stage_.game.ticks + rounded(seconds / DigGame::DT);
	return [this, trip = trip_, until] { return trip == trip_ && stage_.game.ticks <= until; };
}

bool DigMessages::rested(const std::string& key, double seconds) {
	double& left = rest_[key];
	if (left > 0) return false;
	left = seconds;
	return true;
}

void DigMessages::warn(const std::string& key, std::string_view text, double seconds) {
	if (rested(key, seconds)) say(text);
}

void DigMessages::pop(const Vec2& tiles, const std::string& text, double size, const Color& color) {
	stage_.hud.pops.add(stage_.on_screen(tiles), text, size, color);
}

void DigMessages::next_trip() {
	++trip_;
	ending_ = 0;
	told_.clear();
	deepest_before_ = stage_.game.deepest;
}

// ---- Digging

void DigMessages::hear_digging() {
	DigGame& game = stage_.game;
	game.dug.connect(*this, &DigMessages::dug);
	game.too_hard.connect(*this, &DigMessages::too_hard);
	game.blasted.connect(*this, [this](int c, int r) {
		stage_.sfx.play("boom");
		stage_.buzz("shock");
		stage_.view.boom(c, r);
		stage_.view.kick(1);
	});
	game.deeper.connect(*this, [this](int row) {
		if (deepest_before_ <= 0 || row <= deepest_before_ || !told_.insert("deepest").second) return;
		stage_.sfx.play("deeper");
		say(quips.next("deepest"));
	});
	game.layer_changed.connect(*this, [this](int layer) {
		if (layer <= stratum_told_) return;
		const auto read = [this, layer] { stratum_told_ = std::max(stratum_told_, layer); };
		if (stage_.hud.moments.banner({layer, on_this_trip(), read})) stage_.buzz("announce");
	});
}

void DigMessages::dug(int c, int r, int kind, int layer) {
	const int hard = DigStage::hardness(kind, layer);
	stage_.view.break_burst(c, r, kind, layer, hard);
	stage_.sfx.play("break" + std::to_string(hard), Pitch(DigStage::any(0.95, 1.05)));
	stage_.buzz("clunk");
	stage_.view.kick(0.04 + 0.035 * hard);
}

void DigMessages::too_hard(int c, int r, int need) {
	if (!rested("too hard", 1.6)) return;
	stage_.sfx.play("hard");
	stage_.buzz("tap");
	stage_.view.sparks_at_bit();
	const DigWorld& world = *stage_.game.world;
	const int kind = world.kind_at(c, r);
	if (kind == Dig::FLOOR && stage_.game.plug_out) return;  // whoever pulled the plug still holds the stick, and reads of that
	const std::string drill = YardWords::the_drill(need);
	if (kind == Dig::FLOOR) say("BEDROCK. Nothing cuts this.");
	else if (need > Dig::TOP_TIER) say("GRANITE. No drill made cuts this. Dynamite does.");
	else if (kind == Dig::GRANITE) say(filled("GRANITE. Needs %s, or dynamite.", drill));
	else say(filled("%s IS TOO HARD. Needs %s.", Text::upper(Dig::STRATA[world.layer_at(c, r)].name), drill));
}

// ---- What hits the rig

void DigMessages::hear_blows() {
	DigGame& game = stage_.game;
	game.hurt.connect(*this, &DigMessages::hurt);
	game.landed.connect(*this, &DigMessages::landed);
	game.strain.connect(*this, &DigMessages::strain);
	game.submerged.connect(*this, &DigMessages::submerged);
	game.close_shave.connect(*this, [this](DigTrip::Shave kind, double, int64_t bonus) { shaved(kind, bonus); });
	game.rock_landed.connect(*this, [this](int c, int r, bool on_rig) {
		stage_.sfx.hear({c + 0.5, r + 0.5}, 0, "rock", Pitch(on_rig ? 1.0 : 0.8));
		if (on_rig) stage_.view.rock_hit(c, r);
		else if (near(stage_.game, c, r)) stage_.buzz("tap");
	});
}

void DigMessages::hurt(double amount, DigTrip::Hurt cause) {
	using Hurt = DigTrip::Hurt;
	stage_.sfx.play("hurt");
	stage_.buzz(amount >= 20 ? "shock" : "bump");
	stage_.view.flash_rig({1, 0.2, 0.15});
	stage_.view.kick(clamped(amount / 40, 0.12, 0.8));
	if (amount >= 8) flash(RED_GLOW, 0.45);
	pop(stage_.game.pos - Vec2(0, 0.7), filled("-%d", static_cast<int>(std::ceil(amount))), 52, PINK);
	if (cause == Hurt::LAVA) {
		stage_.sfx.play("lava");
		say_once("lava", "LAVA. The hull has opinions about that.");
	} else if (cause == Hurt::ROCK) {
		say(quips.next("cave_in"));
	} else if (cause == Hurt::FALL && amount >= 6) {
		say(quips.next("landing"));
	}
}

void DigMessages::landed(double speed) {
	if (speed <= 4) return;
	const bool hard = speed > DigGame::SAFE_LAND;
	stage_.sfx.play("land", Pitch(clamped(1.2 - speed / 30, 0.7, 1.2)));
	stage_.buzz(hard ? "bump" : "drop");
	stage_.view.land_dust(speed);
	stage_.view.kick(hard ? clamped(speed / 22, 0.35, 0.8) : clamped(speed / 40, 0.06, 0.2));
}

void DigMessages::strain(DigTrip::Hurt cause) {
	const bool heat = cause == DigTrip::Hurt::HEAT;
	stage_.hud.tracker.warn(cause);
	if (rested("strain", 0.45)) stage_.buzz(heat ? "lose" : "clink");
	if (heat) say_once("heat", "HEAT. The hull is cooking. A better COOLER stands it.");
	else say_once("crush", "CRUSH. The deep is leaning on the hull. A tougher HULL stands it.");
}

void DigMessages::submerged(bool under) {
	stage_.buzz(under ? "tip" : "calm");
	if (!under) return;
	if (rested("dip", 4)) flash({0.2, 0.7, 0.9}, 0.5);  // a dribble runs past again and again
	say_once("water", "UNDER WATER. The thrusters push weaker and the tank drinks faster.");
}

void DigMessages::shaved(DigTrip::Shave kind, int64_t bonus) {
	static constexpr std::string_view QUIP[] = {"shave_rock", "shave_gas", "shave_quake", "shave_trap"};
	static_assert(std::size(QUIP) == size_t(DigTrip::Shave::COUNT));
	stage_.buzz("dig_shave");
	pop(stage_.game.pos - Vec2(0, 1.5), "CLOSE SHAVE +" + YardWords::money(bonus), 46, GOLD);
	flash({1, 0.85, 0.4}, 0.35);
	say(quips.next(QUIP[int(kind)]));
}

// ---- The ground

void DigMessages::hear_gas_and_fluids() {
	DigGame& game = stage_.game;
	game.gas_burst.connect(*this, [this](int c, int r) {
		stage_.sfx.play("gas");
		stage_.view.gas(c, r);
		stage_.view.kick(0.6);
		say(quips.next("gas"));
	});
	game.gas_released.connect(*this, [this] {
		stage_.buzz("pop");
		say_once("gas cloud", "GAS. It drifts. Keep the burners out of the green.");
	});
	game.gas_lit.connect(*this, [this] {
		stage_.buzz("boss");
		stage_.view.kick(0.9);
		flash({1, 0.55, 0.1}, 0.6);
	});
	game.rock_loose.connect(*this, [this](int c, int r) { stage_.sfx.hear({c + 0.5, r + 0.5}, 0, "rumble", Pitch(0.9)); });
	game.water_reached.connect(*this, [this](int c, int r) {
		if (near(stage_.game, c, r) && rested("water", 0.25)) stage_.buzz("air");
	});
	game.lava_reached.connect(*this, [this](int c, int r) {
		if (!near(stage_.game, c, r)) return;
		stage_.buzz("lose");
		say_once("lava creep", "THE LAVA IS CREEPING. It follows the holes you dig.");
	});
}

void DigMessages::hear_quakes() {
	DigGame& game = stage_.game;
	game.quake_warned.connect(*this, [this](double seconds) {
		stage_.buzz("warn");
		stage_.view.kick(0.3);
		flash(AMBER, seconds, true);
		alarm("QUAKE COMING. Loose rock soon. Don't park under it.");
	});
	game.quake_struck.connect(*this, [this](double strength) {
		stage_.buzz(strength >= 0.6 ? "topple" : "shock");
		stage_.view.kick(clamped(strength, 0.3, 1));
		flash({1, 0.2, 0.1}, 0.5);
	});
	game.trap_armed.connect(*this, [this] {
		stage_.buzz("warn");
		stage_.view.kick(0.3);
		flash(AMBER, Dig::TRAP_BEAT, true);
		if (rested("timber", 6)) alarm("TIMBER CREAKS. The gallery is coming down. Get out.");
	});
	game.trap_sprung.connect(*this, [this] {
		stage_.buzz("topple");
		stage_.view.kick(0.9);
		flash({1, 0.45, 0.1}, 0.6);
	});
}

void DigMessages::hear_hollows() {
	DigGame& game = stage_.game;
	game.hollow_breached.connect(*this, [this] {
		stage_.buzz("dig_breach");
		stage_.view.kick(0.7);
		flash({0.7, 0.55, 1}, 0.5);
		alarm(quips.next("breach"));
	});
	game.hollow_creaked.connect(*this, [this] { stage_.view.kick(0.12); });
	game.hollow_fell.connect(*this, [this](int, bool hit) {
		stage_.hud.roof.clear();
		if (hit) {
			stage_.buzz("bump");
			stage_.view.kick(1);
			flash(RED_GLOW, 0.6);
			say(quips.next("roof_hit"));
		} else if (stage_.game.on_trip && stage_.game.underground() && stage_.game.working()) {
			say(quips.next("roof_miss"));
		}
	});
}

// ---- Who lives there

void DigMessages::hear_creatures() {
	DigGame& game = stage_.game;
	game.creature_moved.connect(*this, [this](int, const Vec2& at, int, int mood) { creature_near(at, mood); });
	game.creature_hit.connect(*this, [this](int, double amount, std::string_view what) {
		stage_.buzz(amount >= 12 ? "shock" : "bump");
		if (what == "hull") stage_.view.kick(clamped(amount / 30, 0.15, 0.6));
	});
	game.lamp_eaten.connect(*this, [this](double amount) {
		if (amount > 0) warn("lamp", "THE LAMP IS BEING EATEN. Face it, or get out of the dark.", 20);
	});
	game.honked.connect(*this, [this] { honked(); });
}

void DigMessages::creature_near(const Vec2& at, int mood) {
	static constexpr std::string_view WARNINGS[] = {
		"SOMETHING PALE IS CLOSE. It turns to the lamp. Thrust and it backs off.",
		"THE ROCK IS MOVING. Something is tunnelling beside you.",
		"SOMETHING FOLLOWS THE LIGHT. Face it, or run a brighter lamp.",
	};
	static_assert(std::size(WARNINGS) == Dig::CREATURE_KINDS);
	if (mood == Dig::FLEEING || glm::length(at - stage_.game.pos) > CREATURE_NEAR) return;
	const auto distance = [&](const DigTrip::Beast& beast) { return beast.live ? glm::length(beast.at - at) : 1e9; };
	const int kind = std::ranges::min_element(stage_.game.beasts, {}, distance)->kind;
	warn(std::string(Dig::creature(kind).id), WARNINGS[kind]);
}

void DigMessages::honked() {
	const DigGame& game = stage_.game;
	stage_.buzz("tap");
	if (!game.underground()) return;
	const bool scared = std::ranges::any_of(game.beasts, [&](const DigTrip::Beast& beast) {
		return beast.live && beast.kind == Dig::DRIFTER && beast.mood == Dig::FLEEING && beast.flee >= Dig::FLEE_TIME - 0.05 &&
		       glm::length(beast.at - game.pos) <= Dig::HONK_REACH;
	});
	if (scared) say_once("honk", "The horn scared a Driftling off.");
}

// ---- Items

void DigMessages::hear_items() {
	DigGame& game = stage_.game;
	game.lifted.connect(*this, [this] {
		stage_.sfx.play("balloon");
		stage_.buzz("special");
	});
	game.item_used.connect(*this, [this](DigRecord::Item item) {
		if (item == DigRecord::CHARGE) {
			stage_.buzz("shock");
			stage_.view.kick(1);
		} else if (item == DigRecord::PATCH) {
			stage_.buzz("hit");
			say(quips.next("patch"));
		} else if (item == DigRecord::FUEL_CAN) {
			stage_.buzz("grab");
			say(quips.next("fuel_can"));
		}
	});
	game.beacon_set.connect(*this, [this](int, int r) {
		const bool dock = stage_.game.has_gadget(DigRecord::DOCK);
		stage_.buzz("stack");
		say(filled("BEACON DOWN at %d m. %s", r * Dig::METRES,
		           dock ? "The dock will lower you back to it." : "A BEACON DOCK at the yard rides you back to it."));
	});
	game.beacon_used.connect(*this, [this] { stage_.buzz("special"); });
	game.cache_opened.connect(*this, [this](int c, int r, double, int64_t cash) {
		stage_.buzz("cleared");
		stage_.view.pickup_glint(c, r);
		stage_.view.kick(0.25);
		say(filled(quips.next("cache"), Text::grouped(cash)));
	});
	game.cache_gave.connect(*this, [this](std::string_view id, int count) {
		if (const int item = Dig::item_index(id); item >= 0)
			say(filled("%s x%d in the toolbox.", Text::capitalized(Text::lower(Dig::ITEMS[item].name)), count));
		else if (id == "geode" || id == "gem") say(filled("%s x%d for the bay.", Text::capitalized(id), count));
	});
}
