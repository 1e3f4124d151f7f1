#include "src/dig/screen/dig_watches.h"

#include "engine/base/text.h"
#include "src/dig/view/guide.h"
#include "src/dig/yard/yard_words.h"

using Dig = DigData;
using DigWidgets::Moments;
using Text::filled;

static constexpr std::string_view LEVEL = "LEVEL WITH A FIND. Nudge toward the lit arrow to get it. Hold on to drill past.";
static constexpr double FUEL_LOOK = 0.4, RADAR_LOOK = 0.25;  // seconds between two

void DigWatches::enter() {
	DigGame& game = stage_.game;
	slow_ = &make<SlowMotion>();
	was_below_ = game.underground();
	every(FUEL_LOOK, [this] { watch_fuel(); });
	if (stage_.autoplay) return;
	every(RADAR_LOOK, [this] {
		watch_radar();
		watch_standstill();
	});
	game.close_shave.connect(*this, [this] {
		if (!stage_.blocked() && !tree()->paused()) slow_->begin();
	});
	game.lingered.connect(*this, [this](int, int r) {
		level_row_ = r;
		const auto so = [this, soon = messages_.just_now()] { return level_row_ >= 0 && soon(); };
		if (may_tip(level_told)) tip(level_told, LEVEL, Moments::TOAST, so);
	});
	game.dug.connect(*this, [this](int, int r) {
		if (r == level_row_) level_row_ = -1;
	});
}

void DigWatches::tick(double) {
	const bool below = stage_.game.underground();
	if (std::exchange(was_below_, below) == below) return;
	if (below) stage_.view.guide.show_way({}, false);  // it led over the grass
	watch_fuel();
}

// A first tip comes when nothing else is told, and again until it could be read.
bool DigWatches::may_tip(bool told) const { return !told && !stage_.hud.moments.toast_up(); }

void DigWatches::tip(bool& told, std::string_view text, double seconds, const DigMessages::So& so) {
	stage_.hud.moments.say({.text = std::string(text), .seconds = seconds, .so = so, .read = [&told] { told = true; }});
}

void DigWatches::frame(double delta) {
	pulse_hint(delta);
	if (!stage_.game.has_ticks()) return stage_.sfx.stop_loops();
	hear_drill(delta);
	hear_thrust();
	watch_roofs();
}

// ---- Sounds that go on

void DigWatches::hear_drill(double delta) {
	const DigGame& game = stage_.game;
	const bool digging = game.state == DigGame::DIG;
	stage_.sfx.drill.goal = digging;
	if (!digging) {
		bitten_ = {-1, -1};
		return;
	}
	const Vec2i tile = game.dig_tile;
	const int hard = DigStage::hardness(game.world->kind_at(tile.x, tile.y), game.world->layer_at(tile.x, tile.y));
	if (std::exchange(bitten_, tile) != tile) {
		stage_.view.bite(hard);
		stage_.buzz("dig_bite");
		drill_buzz_ = 0.12;
	}
	stage_.sfx.drill.set_pitch(Pitch(0.78 + 0.14 * hard));
	if ((crunch_ -= delta) <= 0) {
		crunch_ = DigStage::any(0.09, 0.14);
		stage_.sfx.play("crunch" + std::to_string(hard), Pitch(DigStage::any(0.9, 1.1)));
		stage_.sfx.play(DigSfx::crunch_clip(game.world->layer_at(tile.x, tile.y)), Pitch(DigStage::any(0.9, 1.1)), Db(-6));
		if (DigStage::any(0, 1) < 0.35) stage_.view.sparks_at_bit();
	}
	if ((drill_buzz_ -= delta) <= 0) {
		drill_buzz_ = 0.11;
		stage_.buzz("drill");
	}
}

void DigWatches::hear_thrust() {
	const DigGame& game = stage_.game;
	stage_.sfx.thrust.goal = game.state == DigGame::DRIVE ? 0.9 * game.thrusting : 0;
	stage_.sfx.thrust.set_pitch(Pitch(0.85 + 0.06 * game.tier(Dig::Line::ENGINE) + 0.1 * game.thrusting));
}

// ---- The fuel for the way home

void DigWatches::watch_fuel() {
	DigGame& game = stage_.game;
	if (!game.has_ticks()) return;
	if (!game.on_trip || game.state == DigGame::WRECK || stage_.blocked()) {
		stage_.hud.gauges.fuel_need = 0;
		return stage_.view.guide.show_way({}, false);
	}
	const std::vector<Vec2>& way = way_home_.find();
	const double need = way_home_.fuel(), fuel = game.fuel;
	const bool walled = way_home_.blocked();
	const bool short_of_it = fuel < need * HEAD_UP + 2 || fuel < 0.25 * game.tank();
	const Fuel stage = fuel < need * GO_NOW + 1 ? FUEL_GO_NOW : short_of_it ? FUEL_HEAD_UP : FUEL_FINE;
	stage_.hud.gauges.fuel_need = need * HEAD_UP + 2;
	const bool enough = stage == FUEL_FINE && (fuel > need * (HEAD_UP + 0.3) + 2 || fuel > 0.9 * game.tank());
	if (enough || fuel > fuel_then_) fuel_told_ = FUEL_FINE;  // there is more than it was told of
	if (stage != FUEL_FINE || game.on_grass()) {  // up there nothing else tells where the yard is
		const std::vector<std::string_view> outs = way_home_.ways_out();
		const bool blasts = !outs.empty() && (outs[0] == "charge" || outs[0] == "dynamite");
		stage_.view.guide.top = stage_.hud.tracker.rect().end().y + 8;
		stage_.view.guide.show_way(walled && !blasts ? std::vector<Vec2>() : way, stage == FUEL_GO_NOW, walled);
	} else if (enough) {
		stage_.view.guide.show_way({}, false);
	}
	if (game.underground() && stage > fuel_told_) warn_of_fuel(stage, need, walled, walled ? way_out(way.size()) : "");
}

void DigWatches::warn_of_fuel(Fuel stage, double need, bool walled, const std::string& way_out) {
	const DigGame& game = stage_.game;
	fuel_told_ = stage;
	fuel_then_ = game.fuel;
	stage_.sfx.play("full");
	stage_.buzz("key");
	const char* can = game.can_use(DigRecord::FUEL_CAN) ? " Or crack a fuel can." : "";
	const int64_t litres = to_int(std::floor(game.fuel)), home = to_int(std::ceil(need));
	Moments::Toast toast;
	toast.so = [this, &game, stage] { return fuel_told_ == stage && game.underground() && game.state != DigGame::WRECK; };
	if (stage == FUEL_GO_NOW) {
		toast.text = walled ? filled("GO UP NOW. %d L in the tank. %s%s", litres, way_out, can)
		                    : filled("GO UP NOW. %d L in the tank, %d L to the pump. Follow the arrows.%s", litres, home, can);
		toast.seconds = 5;
		stage_.hud.moments.alarm(std::move(toast));
	} else {
		toast.text = walled ? filled("TIME TO HEAD UP. %s%s", way_out, can)
		                    : filled("TIME TO HEAD UP. The pump is %d L away and you have %d. Follow the arrows.", home, litres);
		toast.seconds = 4.5;
		stage_.hud.moments.say(std::move(toast));
	}
}

std::string DigWatches::way_out(size_t way_points) const {
	const std::string_view out = way_home_.ways_out().front();
	if (out == "balloon") return "The way up is walled off. Pop the SKYHOOK and it hauls you straight up.";
	if (out == "tow") {
		const int64_t fee = stage_.game.tow_cost();
		return filled("The way up is walled off. Dig round the side, or tap HOME for a tow (%s).", fee > 0 ? YardWords::money(fee) : "free");
	}
	return filled(way_points >= 2 ? "The way up is walled off. Follow the arrows to the top and blast through with %s."
	                              : "The way up is walled off. Blast the rock above you with %s.",
	              Dig::ITEMS[Dig::item_index(out)].name);
}

// ---- Hollows

void DigWatches::watch_roofs() {
	const DigGame& game = stage_.game;
	int next = -1;
	for (int i = 0; game.underground() && game.working() && i < int(game.roofs.size()); ++i) {
		const bool runs = game.roofs[i].state == DigGame::HOLLOW_OPEN && game.hollow_clock(i) > 0;
		if (runs && (next < 0 || game.hollow_clock(i) < game.hollow_clock(next))) next = i;
	}
	if (next >= 0) stage_.hud.roof.show_clock(game.hollow_clock(next), game.roof_time(next));
	else if (stage_.hud.roof.visible()) stage_.hud.roof.clear();
}

void DigWatches::watch_radar() {
	const DigGame& game = stage_.game;
	if (!may_tip(radar_told) || stage_.blocked() || !game.underground() || game.radar() <= 0) return;
	for (size_t i = 0; i < game.roofs.size(); ++i) {
		const DigGround::Hollow& air = game.world->hollows[i];
		const Vec2 nearest(clamped(game.pos.x, air.x - 1, air.x + air.w + 1), clamped(game.pos.y, air.y - 1, air.y + air.h + 1));
		if (game.roofs[i].state != DigGame::HOLLOW_SEALED || glm::length(nearest - game.pos) > game.radar()) continue;
		return tip(radar_told, messages_.quips.next("hollow_radar"), Moments::TOAST + 1, messages_.on_this_trip());
	}
}

// ---- Who gets no further

void DigWatches::watch_standstill() {
	constexpr int LONG = 4;
	const DigGame& game = stage_.game;
	const bool moved = glm::distance(std::exchange(seen_at_, game.pos), game.pos) > 0.05;
	const bool pushes = game.underground() && game.state == DigGame::DRIVE && game.pad.arrow().y < 0;
	stuck_ = pushes && !moved ? stuck_ + 1 : 0;
	if (stuck_ == LONG) messages_.say_once("ceiling", "UP FLIES, IT DOESN'T DRILL. Take your own tunnel back.");
	const auto halfway = [&game] { return game.on_grass() && !game.at_store(); };  // who drives on is there before he has read that
	if (!moved && halfway()) messages_.say_once("grass", "TOPSIDE. Drive to the supply yard to sell and fuel up.", halfway);
}

// ---- The first trip

// Until somebody has found the arrows.
void DigWatches::pulse_hint(double delta) {
	const DigGame& game = stage_.game;
	const bool wanted = !stage_.autoplay && !game.leased && game.trips == 0 && !game.padded && !game.underground();
	stage_.hud.hint.set_visible(wanted && !stage_.blocked());
	if (!stage_.hud.hint.visible()) return;
	constexpr double BEAT = 0.8, FAINT = 0.35;  // seconds each way
	pulse_ += delta;
	stage_.hud.hint.set_alpha(lerp(FAINT, 1.0, 0.5 + 0.5 * std::cos(PI * pulse_ / BEAT)));
}
