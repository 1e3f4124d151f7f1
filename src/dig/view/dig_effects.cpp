/*
 * Turns events of the dig into particles, flashes and shakes. Each method works out a place in
 * pixels and a colour, then passes them to fx, air, flashes or gases, often to several at once.
 * Colours come from the tile's look, the stratum or the find, and the amounts grow with hardness,
 * speed or strength. Nothing here changes the game.
 */
#include "src/dig/view/dig_camera.h"
#include "src/dig/view/dig_maps.h"
#include "src/dig/view/dig_view.h"
#include "src/dig/view/find_flash.h"
#include "src/dig/view/gas_look.h"
#include "src/dig/view/rig/rig_look.h"

// What the view throws when the screen tells it to.

// What flies when a tile breaks; its stratum's own colour where nothing is said.
static Color chips_of(int kind, int layer) {
	// Goes by the look, not the kind, so kinds that look alike throw the same chips. Plain rock
	// and whatever else isn't listed takes the stratum's tint.
	switch (DigMaps::material(kind)) {
	case DigMaps::GRANITE: return {0.78, 0.6, 0.6};
	case DigMaps::GRAVEL: return {0.55, 0.52, 0.48};
	case DigMaps::LAVA: return {1, 0.55, 0.15};
	case DigMaps::TIMBER: return {0.5, 0.36, 0.22};
	case DigMaps::CRYSTAL: return {0.6, 0.85, 1};
	case DigMaps::BONE: return {0.85, 0.8, 0.68};
	case DigMaps::CACHE: return {0.55, 0.4, 0.25};
	case DigMaps::PLUG: return {0.5, 0.52, 0.56};
	case DigMaps::HOLLOW: return {0.62, 0.5, 0.78};
	default: return DigData::stratum_tint(layer);
	}
}

void DigView::flash_rig(const Color& color) { rig.flash(color); }

void DigView::break_burst(int c, int r, int kind, int layer, int hard) {
	const Vec2 at = middle(c, r), from_rig = at - rig_px();
	const Color tint = chips_of(kind, layer);
	// From hard 0 to 3 the three numbers grow from 12, 480 and 1 to 24, 750 and 1.36.
	fx.burst(at, tint, 12 + 4 * hard, 480 + 90 * hard, 1 + 0.12 * hard);
	fx.dust(at, tint.darkened(0.3), 3);
	// Grit flies on, away from the rig. The check keeps a vector of no length from being
	// normalized.
	if (glm::length(from_rig) > 1) fx.grit(at, normalized(from_rig), tint.lightened(0.2), 5 + 3 * hard);
	if (hard >= 2 || kind == DigData::CRYSTAL) air.embers(at, lerp(tint, Color(1, 0.9, 0.7), 0.6), 4 + 3 * hard);
	if (kind == DigData::LAVA) fx.embers(at, {1, 0.6, 0.15}, 18);
}

void DigView::pickup_glint(int c, int r) { fx.embers(middle(c, r), {1, 0.95, 0.7}, 10); }

bool DigView::is_gem(int find) { return DigData::is_mineral(find) && DigData::mineral(find).gem; }

Color DigView::find_hue(int find) {
	constexpr std::array<Color, 18> HUES = {{  // the rows of DigData::MINERALS
		{1.0, 0.78, 0.5},   {1.0, 0.6, 0.35},  {0.95, 0.82, 0.7}, {0.85, 0.92, 1.0}, {1.0, 0.55, 0.75},  {1.0, 0.82, 0.25},
		{1.0, 0.18, 0.3},   {1.0, 0.65, 0.12}, {0.35, 1.0, 0.55}, {0.15, 1.0, 0.45}, {0.72, 0.38, 1.0},  {0.28, 0.5, 1.0},
		{0.9, 0.95, 1.0},   {1.0, 0.12, 0.28}, {1.0, 0.42, 0.18}, {0.85, 0.96, 1.0}, {0.55, 0.92, 1.0},  {0.62, 0.55, 1.0},
	}};
	if (DigData::is_relic(find)) return {1, 0.5, 0.75};
	// Finds are counted from 1 and the hues from 0. base_find brings a flawless gem to the row of
	// its plain kind. A new mineral needs a hue at its own row, or it would read past the end of
	// the array.
	return DigData::is_mineral(find) ? HUES[DigData::base_find(find) - 1] : Color(0.85, 0.65, 1);
}

void DigView::find_flash(int c, int r, int find) {
	const bool gem = is_gem(find), flawless = DigData::is_flawless(find);
	const Color hue = find_hue(find);
	// The size grows with the logarithm of the value: 1 gives 0.7, about 55 gives 0.85, and 3000
	// or more gives 1. The bound at 1 keeps worthless finds from the logarithm of 0. Gems and
	// relics replace this size with fixed ones below.
	double size = 0.7 + 0.3 * clamped(std::log(std::max(1, DigData::find_value(find))) / std::log(3000), 0, 1);
	if (gem) size = flawless ? 1.25 : 1;
	if (DigData::is_relic(find)) size = 1.1;
	const Vec2 at = middle(c, r);
	flashes.go(at, hue, size, gem, flawless);
	air.embers(at, lerp(hue, WHITE, 0.35), gem ? 14 : 8);
	air.embers(at, {1, 0.97, 0.88}, gem ? 8 : 4);
	if (gem) kick(flawless ? 0.12 : 0.07);
}

void DigView::bite(int hard) {
	air.embers(rig.bit_px(), {1, 0.82, 0.45}, 6 + 3 * hard);
	kick(0.05 + 0.02 * hard);
}

void DigView::land_dust(double speed) {
	const Vec2 foot = rig_px() + Vec2(0, 0.45 * T);
	// A speed of 12 gives 4 for the dust and 7 for the grit on each side. The lower bound leaves a
	// little dust after the softest landing.
	const int count = std::clamp(int(speed / 3), 2, 7);
	const Color tint = game.underground() ? DigData::stratum_tint(game.world->layer_at(game.col(), game.row())).lightened(0.35)
	                                      : Color(0.7, 0.65, 0.58);
	for (int side : {-1, 1}) {
		air.dust(foot + Vec2(0.45 * T * side, 0), tint.with_alpha(2.2), count);
		air.grit(foot + Vec2(0.4 * T * side, 0), {side, -0.15}, tint.lightened(0.2), count + 3);
	}
}

void DigView::gas(int c, int r) {
	air.cloud(middle(c, r), {0.5, 0.85, 0.25, 0.9}, 12);
	air.embers(middle(c, r), {0.8, 1, 0.4}, 20);
}

// Fire and smoke fly in the air: the chips of so many tiles at once would take their place.
void DigView::boom(int c, int r) {
	const Vec2 at = middle(c, r);
	flashes.go(at, {1, 0.5, 0.15}, 2, false, false);
	fx.burst(at, {0.6, 0.5, 0.45}, 40, 900, 1.4);
	fx.embers(at, {1, 0.7, 0.25}, 40);
	air.blaze(at);
	air.embers(at, {1, 0.8, 0.4}, 24);
}

void DigView::rock_hit(int c, int r) {
	// Near the foot of the tile, at 0.9 of its height, where a fallen rock meets what stopped it.
	const Vec2 at = Vec2(c + 0.5, r + 0.9) * T;
	fx.burst(at, {0.6, 0.56, 0.5}, 16, 600);
	fx.dust(at, {0.4, 0.38, 0.35}, 4);
}

void DigView::sparks_at_bit() { fx.embers(rig.bit_px(), {1, 0.85, 0.5}, 3); }

void DigView::wreck_smoke() {
	const Vec2 at = rig_px();
	rig.flash({1, 0.85, 0.6, 1});
	flashes.go(at, {1, 0.45, 0.15}, 1.3, false, false);
	fx.burst(at, {0.5, 0.52, 0.56}, 22, 760, 1.2);
	fx.dust(at, {0.15, 0.14, 0.14, 0.9}, 10);
	fx.embers(at, {1, 0.5, 0.15}, 30);
	air.embers(at, {1, 0.8, 0.4}, 12);
}

void DigView::quake_dust(double strength) {
	// A strength of 1 gives 0.32; from about 2.3 on it stays at 0.5.
	gases.dust(clamped(0.18 + 0.14 * strength, 0, 0.5));
	// This local name hides the method middle for the rest of the function.
	const Vec2 middle = rig_px(), size = screen();
	auto aside = [&](double x, double from, double to) {
		// Drawn on a line of its own, because the order in which a call's arguments are evaluated
		// isn't fixed, and the two draws could swap. The bounds are shares of the screen, counted
		// from the rig.
		const double dx = air.rand(-x, x);
		return middle + Vec2(dx, air.rand(from, to)) * size;
	};
	// A strength of 1 lets 34 trickles fall over more than the screen's width, and the loop below
	// adds 8 puffs nearer the rig.
	for (int i = 0; i < int(10 + 24 * strength); ++i) air.sift(aside(0.55, -0.4, 0.1), {0.62, 0.56, 0.48, 0.95});
	for (int i = 0; i < int(3 + 5 * strength); ++i) air.dust(aside(0.45, -0.3, 0), {0.5, 0.46, 0.4, 0.8}, 1);
}
