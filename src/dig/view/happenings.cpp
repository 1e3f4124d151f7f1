/*
 * Turns the game's signals into particles, flashes and shakes of the view. The constructor
 * connects a handler for each signal, and these act at once on the effects that the view owns. For
 * hollows, ring() gives the place and worn() how far the roof's time has run out, and both the
 * creaks and the steady trickle in frame() draw their strength from that. A hollow's number counts
 * in the game's roofs and in the world's hollows alike.
 */
#include "src/dig/view/happenings.h"

#include "src/dig/view/dig_view.h"
#include "src/dig/view/find_flash.h"
#include "src/dig/view/gas_look.h"

namespace {
constexpr double T = DigView::T;
constexpr Color STONE_DUST{0.5, 0.46, 0.4, 0.8}, FALLEN{0.5, 0.44, 0.4};
}  // namespace

Happenings::Happenings(DigView& view) : Node("Happenings"), view_(view) {
	hear_finds();
	hear_gas_and_fluids();
	hear_quakes();
	hear_hollows();
}

void Happenings::hear_finds() {
	DigGame& game = view_.game;
	game.flawless_picked.connect(*this, [this](int, int c, int r) {
		const Vec2 at = view_.middle(c, r);
		view_.air.embers(at, {1, 0.95, 0.8}, 26);
		view_.air.embers(at, {0.6, 0.9, 1}, 14);
		view_.air.embers(at, {1, 0.5, 0.9}, 14);
		view_.kick(0.25);
	});
	game.geode_picked.connect(*this, [this](int c, int r) { view_.air.embers(view_.middle(c, r), {0.8, 0.6, 1}, 18); });
	game.cache_opened.connect(*this, [this](int c, int r) {
		view_.fx.burst(view_.middle(c, r), {0.55, 0.4, 0.25}, 18, 600);
		view_.air.embers(view_.middle(c, r), {1, 0.9, 0.6}, 16);
	});
	auto beacon = [this](int c, int r) { view_.air.embers(view_.middle(c, r), {1, 0.3, 0.25}, 16); };
	game.beacon_set.connect(*this, beacon);
	game.beacon_used.connect(*this, beacon);
}

void Happenings::hear_gas_and_fluids() {
	DigGame& game = view_.game;
	// The signal gives its place in tiles, the effects want pixels, hence the T.
	game.gas_lit.connect(*this, [this](int, const Vec2& at, double size) {
		view_.flashes.go(at * T, {1, 0.5, 0.15}, 0.9 + 0.5 * size, false, false);  // as large as the cloud that is gone
		view_.fx.burst(at * T, {0.55, 0.45, 0.4}, 30, 900, 1.3);
		view_.air.embers(at * T, {1, 0.75, 0.3}, int(30 + 20 * size));
		view_.air.embers(at * T, {0.9, 1, 0.4}, 20);
		// Size 1 shakes with 0.7; from 2.5 on it stays at 1.
		view_.kick(clamped(0.5 + 0.2 * size, 0.5, 1));
	});
	// Lakes run dry all over the claim; their drops would take the place of those that are seen.
	const auto seen = [this](int c, int r) { return Rect(view_.corner(), view_.screen()).grown(T).holds(view_.middle(c, r)); };
	game.water_reached.connect(*this, [this, seen](int c, int r) {
		if (seen(c, r)) view_.air.splash(view_.middle(c, r) - Vec2(0, 0.35 * T), {0.55, 0.8, 0.9, 0.8}, 5);
	});
	game.lava_reached.connect(*this, [this, seen](int c, int r) {
		if (seen(c, r)) view_.fx.embers(view_.middle(c, r), {1, 0.55, 0.15}, 6);
	});
}

void Happenings::hear_quakes() {
	DigGame& game = view_.game;
	game.quake_warned.connect(*this, [this] {
		view_.quake_dust(0.5);
		view_.kick(0.18);
	});
	game.quake_struck.connect(*this, [this](double strength) {
		view_.quake_dust(1 + strength);
		// Reaches the full shake at a strength of about 1.33.
		view_.kick(clamped(0.6 + 0.3 * strength, 0.6, 1));
	});
	game.strain.connect(*this, [this](DigGame::Hurt cause) {
		const Vec2 at = view_.rig_px() - Vec2(0, 0.4 * T);
		if (cause == DigGame::Hurt::HEAT) view_.air.dust(at, {0.9, 0.9, 0.9, 0.5}, 1);  // steam
		else view_.air.sift(at, {0.6, 0.6, 0.65, 0.8});
	});
}

void Happenings::hear_hollows() {
	view_.game.hollow_breached.connect(*this, [this](int, int c, int r) {
		const Vec2 at = view_.middle(c, r);
		view_.fx.burst(at, {0.62, 0.5, 0.78}, 18, 600);
		view_.fx.dust(at, {0.5, 0.45, 0.55, 0.8}, 5);
		view_.air.embers(at, {1, 0.85, 0.5}, 28);
		view_.air.embers(at, {0.8, 0.6, 1}, 14);
		view_.kick(0.4);
	});
	view_.game.hollow_creaked.connect(*this, [this](int i, double left) { creaked(i, left); });
	view_.game.hollow_fell.connect(*this, [this](int i, bool hit) { fell(i, hit); });
}

// One tile wider than the air on each side. Air at x 10 with a width of 3 gives left 9 and right
// 14, so the columns run from 9 to 13. The roof is row `top`, and its underside lies at top + 1.
Happenings::Ring Happenings::ring(int i) const {
	const DigGround::Hollow& air = view_.game.world->hollows[i];
	return {air.x - 1, air.y - 1, air.x + air.w + 1, air.y + air.h + 1};
}

// 0 for a fresh roof, 1 when its time is up: with 2 of 8 seconds left it is 0.75.
double Happenings::worn(int i, double left) const { return 1 - clamped(left / view_.game.roof_time(i), 0, 1); }

void Happenings::roof_dust(int i, int count) {
	const Ring around = ring(i);
	// Grains start at the roof's underside, from half a tile inside the left wall to half a tile
	// inside the right one.
	for (int k = 0; k < count; ++k)
		view_.air.sift(Vec2(view_.air.rand(around.left + 0.5, around.right - 0.5), around.top + 1) * T, {0.62, 0.55, 0.5, 0.95});
}

void Happenings::creaked(int i, double left) {
	const Ring around = ring(i);
	// A fresh roof lets 8 grains fall and shakes by 0.1, a spent one 32 and 0.3.
	const double u = worn(i, left);
	roof_dust(i, 8 + int(24 * u));
	view_.air.dust(Vec2((around.left + around.right) / 2.0, around.top + 1) * T, STONE_DUST, 2);
	view_.kick(0.1 + 0.2 * u);
}

// One that settles once the rig has left is nobody's business.
void Happenings::fell(int i, bool hit) {
	const DigGame& game = view_.game;
	if (!game.underground() || !game.working() || !game.on_trip) return;
	const Ring around = ring(i);
	// Takes in the columns of both walls, as the ring does.
	for (int c = around.left; c < around.right; ++c) {
		const Vec2 roof = Vec2(c + 0.5, around.top + 1) * T;
		view_.fx.burst(roof, FALLEN, 5, 700);
		view_.fx.dust(roof, FALLEN.darkened(0.2), 2);
	}
	// The sum of opposite edges times half a tile is the middle: 9 and 14 give 11.5, the middle of
	// air from 10 to 13.
	const Vec2 middle = Vec2(around.left + around.right, around.top + around.bottom) * (T / 2);
	view_.fx.cloud(middle, FALLEN.with_alpha(0.9), 10);
	view_.kick(hit ? 1 : 0.6);
}

void Happenings::frame(double delta) {
	const DigGame& game = view_.game;
	trickle_ -= delta;
	if (trickle_ > 0) return;
	// Set anew instead of added to, so a long frame brings one round of grit and not several at
	// once.
	trickle_ = 0.12;
	for (int i = 0; i < int(game.roofs.size()); ++i) {
		if (game.roofs[i].state != DigGame::HOLLOW_OPEN) continue;
		const double u = worn(i, game.hollow_clock(i));
		// Early on a round brings one grain in a fifth of the cases; as the time runs out it is
		// sure to come, with up to four.
		if (view_.air.rand(0, 1) < 0.2 + 0.8 * u) roof_dust(i, 1 + int(3 * u));
	}
}
