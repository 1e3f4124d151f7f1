/*
 * Puts the rig together for one draw. The constructor settles places and colours from the game and
 * the motion, and draw() then paints the parts from back to front around an origin at the rig's
 * foot, with up as negative y. Nothing here changes the game; what moves comes from RigMotion. The
 * two materials in RigGears outlive a single drawing and get their changing values just before
 * use.
 */
#include "src/dig/view/rig/rig_drawing.h"

#include "src/dig/view/dig_view.h"

using Line = DigData::Line;

namespace {

const Color CYAN(0.3, 0.95, 1.0), AMBER(1.0, 0.72, 0.3), PALE(0.95, 0.95, 1.0), VIOLET(0.8, 0.45, 1.0);
const std::array<Color, DigArt::LOOKS> LIGHTS = {CYAN, CYAN, AMBER, AMBER, PALE, PALE, CYAN, CYAN, VIOLET, VIOLET};

const std::array<Color, 7> FLAMES = {{
	{1, 0.55, 0.15}, {1, 0.62, 0.2}, {1, 0.75, 0.3}, {0.45, 0.75, 1}, {0.5, 0.85, 1}, {0.75, 0.6, 1}, {0.95, 0.55, 1},
}};
const Color CORE(1, 1, 0.9);
const Color HEAP(0.42, 0.34, 0.27), HEAP_LIT(0.74, 0.62, 0.44);

// Where they hang, in tiles.
const std::vector<double>& nozzle_xs(int count) {
	static const std::array<std::vector<double>, 4> ROWS = {{
		{-0.32, 0.26}, {-0.38, -0.05, 0.28}, {-0.4, -0.16, 0.08, 0.3}, {-0.42, -0.24, -0.06, 0.12, 0.3}}};
	// Two nozzles take the first row and five the last; counts beyond these are held to the
	// nearest row.
	return ROWS[std::clamp(count - 2, 0, 3)];
}

Color metal_of(const DigMine& game) { return game.state == DigMine::WRECK ? Color(0.35, 0.33, 0.33) : WHITE; }
Color flashed(const Color& metal, const Color& flash) {
	// Even a full flash covers only 70% of the metal, and the result is opaque: an alpha of 0.5
	// mixes in 35%.
	return flash.a > 0 ? lerp(metal, flash, 0.7 * flash.a).with_alpha(1) : metal;
}

}  // namespace

RigGears::RigGears() : tread(std::make_shared<Material>("dig/spin")), drill(std::make_shared<Material>("dig/spin")) {
	// The tread's measures are the same for all rigs and are set once; those of the drill follow
	// its tier and are set in drill().
	tread->set("pitch", DigArt::TREAD_PITCH).set("x0", DigArt::TREAD_X0).set("x1", DigArt::TREAD_X1);
	tread->set("band_top", DigArt::TREAD_TOP).set("band_bottom", DigArt::TREAD_BOTTOM);
}

// tint_ is worked out from metal_, and members are initialized in the order of their declaration,
// so metal_ has to be declared first.
RigDrawing::RigDrawing(Canvas& canvas, const DigMine& game, const RigMotion& motion, const RigGears& gears)
	: canvas_(canvas), game_(game), motion_(motion), gears_(gears), at_(game, motion), metal_(metal_of(game)),
	  tint_(flashed(metal_, motion.flash)),
	  light_(wrecked() ? CLEAR : LIGHTS[DigArt::rig_look(tier(Line::HULL))]) {}

void RigDrawing::draw() {
	shadow();
	if (game_.state == DigMine::LIFT) balloon();
	if (light_.a > 0) {
		const Vec2 size(1.5 * at_.tread.x, T * (0.34 + 0.2 * game_.thrusting));
		glow({0, -0.15 * at_.tread.y}, size, light_.with_alpha(0.32 + 0.06 * std::sin(2.2 * motion_.t) + 0.3 * game_.thrusting));
	}
	trailer();
	thrusters();
	if (at_.arm_behind) arm();
	tread();
	driver();
	hull();
	tank();
	roof();
	ornament();
	badges();
	radar();
	if (!at_.arm_behind) arm();
}

void RigDrawing::glow(const Vec2& at, const Vec2& size, const Color& color) { DigArt::effect(canvas_, DigArt::GLOW, at, size, color); }

void RigDrawing::triangle(const Vec2& a, const Vec2& b, const Vec2& tip, const Color& base, const Color& end) {
	const std::array<Vec2, 3> points = {a, b, tip};
	const std::array<Color, 3> colors = {base, base, end};
	canvas_.polygon(points, colors);
}

// It is wider than a shaft and its drill is ahead of the hole: both get their bed in the rock by this.
void RigDrawing::shadow() {
	// Nothing at the surface, full strength from one tile down.
	const double below = clamped(game_.pos.y, 0, 1);
	if (below <= 0) return;
	const auto bed = [&](const Rect& r, double strength, double soft) {
		const Color dark = Color(0.03, 0.015, 0.01, strength * below);
		canvas_.box({.fill = dark, .radius = 0.45 * std::min(r.size.x, r.size.y), .shadow_color = dark, .shadow_size = soft}, r);
	};
	bed(Rect(at_.body.position, {at_.body.size.x, -at_.body.position.y}).grown(-14), 0.6, 40);
	// Looks one tile down if the arm is behind, else 1.1 tiles the way the rig faces: from x 4.5
	// facing right that is 5.6, column 5. The bit gets its bed only if that tile is solid.
	const Vec2 ahead = game_.pos + (at_.arm_behind ? Vec2(0, 1) : Vec2(1.1 * game_.facing, 0));
	if (!game_.world->solid(int(std::floor(ahead.x)), int(std::floor(ahead.y)))) return;
	canvas_.push(at_.mount);
	bed(at_.bit.grown(-5), 0.85, 26);
	canvas_.pop();
}

void RigDrawing::balloon() {
	static const MaterialRef POLISHED = std::make_shared<Material>("canvas/ball");
	constexpr double FILLS = 0.25;  // seconds
	// Inflates within a quarter of a second, overshooting a little before it settles.
	const double r = 0.55 * T * eased(Ease::BACK_OUT, clamped(game_.lift_t / FILLS, 0, 1)), sway = 0.05 * T * std::sin(1.7 * motion_.t);
	const Vec2 middle(sway, -2.5 * T), knot = middle + Vec2(0, 1.06 * r);
	// The rope is fixed to the rig at its lower end, while the knot sways with the balloon.
	canvas_.line({0, -0.9 * T}, knot, {0.93, 0.88, 0.78}, 4);
	triangle(knot + Vec2(-9, 6), knot + Vec2(9, 6), knot - Vec2(0, 16), {0.7, 0.12, 0.18}, {0.8, 0.16, 0.2});
	canvas_.set_material(POLISHED);
	canvas_.rect({middle - Vec2(r, 1.08 * r), Vec2(2 * r, 2.16 * r)}, {0.9, 0.2, 0.25});
	canvas_.set_material(nullptr);
	glow(middle - Vec2(0.36, 0.42) * float(r), Vec2(0.9 * r), {1, 0.93, 0.9, 0.6});
}

void RigDrawing::trailer() {
	const int stage = DigArt::stage(tier(Line::CARGO));
	// In stage 0 there is no trailer, as roof() draws the box instead.
	const TextureRef bay = stage ? DigArt::look(stage == 1 ? "bay1" : "bay2") : nullptr;
	if (!bay) return;
	const double width = T * (stage == 1 ? 0.5 : 0.46) * grown(Line::CARGO), height = width * RigFrame::aspect(bay);
	// Untucked, it sticks out behind the body by all but 0.1 tiles of its width; fully tucked, the
	// width counts for only a fifth, and the rest slides in behind the hull.
	const Rect r(at_.body.position.x + 0.1 * T - width * (1 - 0.8 * smoothstep(0, 1, motion_.tucked)), -0.02 * T - height + RigFrame::jolt(game_, motion_, 0.7), width, height);
	// Painted before the bay, whose picture then covers the heap's lower edge.
	if (game_.cargo_count > 0) heap(r, stage);
	picture(bay, r);
}

void RigDrawing::heap(const Rect& bay, int stage) {
	// Half a load gives a peak of 0.05 + 0.085 = 0.135 tiles; the floor of 1 guards against a
	// capacity of zero.
	const double full = clamped(double(game_.cargo_count) / std::max(1, game_.capacity()), 0, 1);
	const double low = bay.position.x + bay.size.x * (stage == 1 ? 0.1 : 0.06),
		high = bay.end().x - bay.size.x * (stage == 1 ? 0.08 : 0.06);
	const double rim = bay.position.y + bay.size.y * (stage == 1 ? 0.1 : 0.05), peak = T * (0.05 + 0.17 * full);
	std::array<Vec2, 12> points;
	// The two end points lie 8 pixels under the rim and close the shape there.
	points[0] = Vec2(low, rim + 8), points[11] = Vec2(high, rim + 8);
	for (int i = 0; i < 10; ++i) {
		const double v = i / 9.0;
		// The sine is 0 at both ends, so the heap meets the rim; the second factor roughens its
		// back.
		points[i + 1] = Vec2(lerp(low, high, v), rim - peak * std::sin(PI * v) * (0.88 + 0.12 * std::sin(19 * v + 2 * stage)));
	}
	canvas_.polygon(points, HEAP * tint_);
	const std::array<Color, 5> lumps = load();
	for (int k = 0; k < 5; ++k) {
		const double v = (k + 0.5) / 5;
		const Vec2 at(lerp(low, high, v), rim - 0.62 * peak * std::sin(PI * v));
		canvas_.circle(at, 0.03 * T, lumps[k].darkened(0.35) * tint_);
		canvas_.circle(at - Vec2(0.005, 0.008) * T, 0.019 * T, lumps[k].lightened(0.15) * tint_);
	}
}

// What is on top of the heap: the best of the bay.
std::array<Color, 5> RigDrawing::load() const {
	std::array<Color, 5> lumps;
	lumps.fill(HEAP_LIT);
	static constexpr std::array<int, 5> FROM_THE_MIDDLE = {2, 1, 3, 0, 4};
	size_t next = 0;
	// Goes from the highest find down and leaves out index 0. The first lumps take the middle and
	// later ones the sides; places left over keep the colour of plain earth.
	for (int find = int(game_.cargo.size()) - 1; find > 0; --find)
		for (int i = 0; i < game_.cargo[find] && next < lumps.size(); ++i) lumps[FROM_THE_MIDDLE[next++]] = DigView::find_hue(find);
	return lumps;
}

void RigDrawing::thrusters() {
	if (motion_.jets <= 0) return;
	const TextureRef nozzle = DigArt::prop("nozzle");
	const std::vector<double>& xs = nozzle_xs(DigArt::nozzle_count(tier(Line::ENGINE)));
	const Vec2 size = Vec2(1, RigFrame::aspect(nozzle)) * (T * (0.15 + 0.012 * tier(Line::ENGINE)));
	// With jets at 0 the nozzles sit 0.6 of the tread's height up, hidden by it; at 1 they have
	// come down to 0.02.
	const double y = (0.58 * motion_.jets - 0.6) * at_.tread.y;
	for (double x : xs) picture(nozzle, {Vec2(x * T, y) - size * 0.5, size});
	if (game_.thrusting > 0.05) flames(xs, y + 0.45 * size.y);
}

void RigDrawing::flames(const std::vector<double>& xs, double y) {
	const double t = motion_.t;
	// Whole-number division spreads ten tiers over seven colours: tier 5 gives 3 and tier 9 gives
	// 6, the last.
	const Color color = FLAMES[tier(Line::ENGINE) * 7 / 10];
	const double length = T * (0.35 + 0.04 * tier(Line::ENGINE)) * (0.6 + 0.4 * game_.thrusting) * (0.85 + 0.15 * std::sin(47 * t));
	for (double x : xs) {
		const double flick = 1 + 0.2 * std::sin(61 * t + 9 * x), at = x * T, wide = 0.08 * T;
		triangle({at - wide, y}, {at + wide, y}, {at, y + length * flick}, color, color.with_alpha(0));
		// A pale core, half as wide and 55% as long, lies over the coloured flame.
		triangle({at - wide / 2, y}, {at + wide / 2, y}, {at, y + 0.55 * length * flick}, CORE, CORE.with_alpha(0));
	}
}

void RigDrawing::tread() {
	const double width = at_.tread.x;
	gears_.tread->set("shift", motion_.roll);
	canvas_.set_material(gears_.tread);
	canvas_.picture(DigArt::tread(), {Vec2(-width / 2, -at_.tread.y), at_.tread}, metal_);
	canvas_.set_material(nullptr);
	for (const DigArt::WheelPlace& wheel : DigArt::WHEELS) {
		// The wheel fills only part of its picture, so the picture is drawn larger: a radius of
		// 0.1 on a width of 100 gives 12.5 for a road wheel.
		const double half = wheel.radius * width / (wheel.kind == DigArt::ROAD_WHEEL ? 0.8 : 0.86);
		// Distance over radius is the angle of rolling, so small wheels turn faster than large
		// ones.
		canvas_.push(Transform2D::of({wheel.x * width, -at_.tread.y / 2 - wheel.y * width}, motion_.travel / wheel.radius));
		canvas_.picture(DigArt::wheel(wheel.kind), {Vec2(-half), Vec2(2 * half)}, metal_);
		canvas_.pop();
	}
}
