/*
 * Builds the shop scenes that go with the works, again as lists of parts set on a Plot. Most shops
 * are a glazed ground floor with something large on the roof that tells the trade: a spanner, a
 * burger, a tyre, a tin or a bottle. Those signs are distance functions or stacks of simple
 * solids, coloured by small painters that read the local point. Upper parts start at heights
 * worked out from the parts below and written as plain numbers. Trade::works_shop groups the
 * builders in pairs, one pair to a level.
 */
#include "trade.h"

// Shops of the works' quarter: whatever a hand needs, and a hot meal.
namespace {

using namespace Hue;
using P = Plot;

const Stuff STEEL = Stuff::metal_of({0.8, 0.84, 0.88}, 0.28);
const P::Windows DISPLAY{.apart = 0.3, .storey = 0.3, .wide = 0.78, .tall = 0.62, .frame = IRON, .lit = 1, .skin = Skin::bricks, .glass = {0.3, 0.46, 0.56}},
	OFFICE{.apart = 0.16, .storey = 0.24, .wide = 0.62, .tall = 0.6, .frame = CREAM, .skin = Skin::bricks};

// As they say in the trade: lefty loosey.
void spanner(P& p, const Vec3& middle, double size) {
	// Read from right to left: the spanner is scaled, tilted by 0.5 in its own plane, then turned
	// by an eighth of a circle about the upright axis.
	const Transform place(turned(Vec3(0, PI / 4, 0)) * turned(Vec3(0, 0, 0.5)) * float(size), middle);
	p.put(Form::make({-0.62, -0.2, -0.07}, {0.62, 0.2, 0.07}, [](const Vec3& q) {
		// Taking the absolute x mirrors the shape, so one head and one jaw describe both ends.
		const float side = std::abs(q.x), head = glm::length(Vec2(side - 0.42f, q.y)) - 0.17f, rod = std::max(side - 0.42f, std::abs(q.y) - 0.065f);
		// The slot runs from 0.43 to 0.69, past the head's edge at 0.42 + 0.17 = 0.59, so the jaw
		// is open at the end. Its depth of 1 reaches through the full thickness.
		const float jaw = Distance::box({side - 0.56f, q.y, 0}, {0.13f, 0.075f, 1.0f});
		// The slot is cut after head and rod are joined, or the rod would fill it again.
		return std::max(Distance::cut(Distance::join(head, rod, 0.06f), jaw), std::abs(q.z) - 0.06f);
	}, 0.8f), Stuff::paint(RED, 0.25), place);
	p.glow(middle + Vec3(0.2, 0, 0.2), WARM, 0.8);
}
void tyre(P& p, const Transform& place, float radius) {
	// The radius goes to the middle of the rubber. The outside is at 1.34 times that, just within
	// the bounds of 1.35; a thicker tube needs wider bounds.
	p.put(Form::make({-radius * 1.35f, -radius * 0.4f, -radius * 1.35f}, {radius * 1.35f, radius * 0.4f, radius * 1.35f}, [=](const Vec3& q) { return Distance::ring(q, radius, radius * 0.34f); }, 1, 0), Stuff::paint({0.16, 0.16, 0.18}, 0.7), place);
	// The hub's 0.7 passes the rubber's inner edge at 0.66, which closes the ring.
	p.put(Form::can(radius * 0.7f, radius * 0.12f, 0.004f), STEEL, place);
}

void hardware(P& p) {
	p.ground(Skin::tarmac);
	p.house({-0.08, 0, -0.08}, {0.66, 0.34, 0.64}, BRICK, DISPLAY), p.parapet({-0.08, 0.34, -0.08}, {0.68, 0.05, 0.66}, YELLOW);
	p.awning(P::LEFT, {-0.08, 0.29, 0.24}, 0.62, YELLOW), p.awning(P::RIGHT, {0.25, 0.29, -0.08}, 0.6, YELLOW), spanner(p, {-0.06, 0.68, -0.06}, 0.6);
	p.door(P::LEFT, {-0.08, 0, 0.24}, TEAL, 0.2), p.crate({0.36, 0, -0.3}, 0.1, 0.2), p.crate({0.38, 0, -0.17}, 0.08), p.barrel({0.4, 0, 0.0}, RED);
	// The list holds one colour for each turn of the loop, so both must grow together.
	for (int i = 0; i < 4; ++i) p.rod({{-0.42, 0, 0.3 + 0.03 * i}, {-0.4, 0.24, 0.26 + 0.03 * i}}, 0.008, Stuff::paint(std::array{WOOD, RED, WOOD, TEAL}[i], 0.6));
	p.car({0.2, 0, 0.41}, ORANGE, 0, true), p.lamp({0.45, 0, 0.45}, 0.27);
}
void diner(P& p) {
	p.ground(Skin::tarmac);
	const P::Windows car{.apart = 0.13, .storey = 0.32, .wide = 0.8, .tall = 0.46, .frame = CHALK, .lit = 1, .skin = [](Stuff& stuff, const Vec3& at) { if (std::abs(at.y + 0.08f) < 0.03f) stuff.color = CHALK; }, .glass = {0.3, 0.5, 0.6}};
	p.house({-0.04, 0.03, -0.08}, {0.78, 0.3, 0.44}, RED, car);
	// A rounded box cut at its middle, which leaves the upper half as a roof with soft edges. It
	// sits at 0.33, the top of the raised house, and ends at 0.45, just under the sign.
	p.put(Form::make({-0.42, 0, -0.25}, {0.42, 0.13, 0.25}, [](const Vec3& q) { return std::max(Distance::box(q, {0.41f, 0.12f, 0.24f}, 0.11f), -q.y); }), STEEL, Transform::at({-0.04, 0.33, -0.08}));
	// Everything on it.
	const Vec3 at(-0.04, 0.46, -0.08);
	// The layers are stacked by hand: bun from 0.08, meat from 0.13, cheese from 0.168, salad from
	// 0.18, tomato from 0.198 and lid from 0.215. A layer starts at the top of the last one or
	// slightly inside it, so changing a thickness shifts those above.
	p.can(at, 0.01, 0.1, STEEL), p.can(at + Vec3(0, 0.08, 0), 0.18, 0.05, Stuff::paint({0.94, 0.66, 0.34}, 0.6));
	p.can(at + Vec3(0, 0.13, 0), 0.195, 0.04, Stuff::paint({0.42, 0.24, 0.15}, 0.8));
	p.box(at + Vec3(0, 0.168, 0), {0.29, 0.012, 0.29}, Stuff::paint(YELLOW, 0.5));
	p.can(at + Vec3(0, 0.18, 0), 0.2, 0.018, Stuff::paint({0.46, 0.72, 0.26}, 0.7));
	p.can(at + Vec3(0, 0.198, 0), 0.18, 0.02, Stuff::paint(RED, 0.4));
	// The product passes 0.8 only near points where both sines peak with the same sign, which
	// leaves small separate seeds.
	p.dome(at + Vec3(0, 0.215, 0), 0.19, 0.13, Stuff::paint({0.94, 0.66, 0.34}, 0.5), [](Stuff& stuff, const Vec3& q) { if (std::sin(q.x * 90) * std::sin(q.z * 90) > 0.8f) stuff.color = CREAM; });
	p.glow(at + Vec3(0.25, 0.1, 0.25), WARM, 1.2);
	// Form::box takes half sizes: 0.39 gives a tube as long as the house's 0.78. It hangs 0.01 in
	// front of the wall at z 0.14.
	p.neon(Form::box({0.39, 0.008, 0.006}), PINK, Transform::at({-0.04, 0.34, 0.15}), 2.4);
	p.neon(Form::box({0.006, 0.008, 0.22}), PINK, Transform::at({0.355, 0.34, -0.08}), 2.4);
	p.door(P::LEFT, {-0.04, 0, 0.145}, SKY, 0.2), p.car({-0.26, 0, 0.38}, TEAL, PI / 2 + 0.2), p.car({0.02, 0, 0.38}, YELLOW, PI / 2 + 0.2);
	p.car({0.3, 0, 0.38}, PINK, PI / 2 + 0.2), p.lamp({0.46, 0, 0.1}, 0.27);
}
void garage(P& p) {
	p.ground(Skin::tarmac);
	p.house({-0.06, 0, -0.1}, {0.74, 0.3, 0.62}, SKY, {.apart = 0.37, .storey = 0.3, .wide = 0.8, .tall = 0.74, .frame = CHALK, .lit = 1, .glass = {0.34, 0.4, 0.46}});
	p.house({-0.06, 0.3, -0.1}, {0.7, 0.4, 0.58}, BRICK, OFFICE);
	// The red slab runs from 0.29 to 0.325 and so covers the joint between the two houses at 0.3.
	p.parapet({-0.06, 0.7, -0.1}, {0.74, 0.06, 0.62}, BLUE), p.box({-0.06, 0.29, -0.1}, {0.8, 0.035, 0.68}, Stuff::paint(RED, 0.4));
	// The right-hand turn comes first and swings the axle sideways; the quarter turn about x then
	// lays it level. The wheel ends up upright, facing the corner between +x and +z.
	tyre(p, {turned(Vec3(PI / 2, 0, 0)) * turned(Vec3(0, 0, -PI / 4)), {-0.2, 0.9, -0.1}}, 0.12f);
	p.box({0.1, 0.72, -0.08}, {0.3, 0.04, 0.2}, Stuff::paint(IRON, 0.5)), p.car({0.1, 0.77, -0.08}, RED, 0.3);
	for (int i = 0; i < 4; ++i) tyre(p, Transform::at({-0.4, 0.02 + 0.036 * i, 0.36}), 0.04f);
	for (double x : {0.08, 0.24}) p.box({x, 0, 0.4}, {0.05, 0.14, 0.05}, Stuff::paint(RED, 0.3)), p.bulb({x, 0.165, 0.4}, 0.022, CHALK, 0.6);
	p.car({-0.12, 0, 0.38}, YELLOW, 0.1), p.barrel({0.42, 0, -0.34}, BLUE), p.lamp({0.45, 0, 0.45}, 0.27);
}
// Ladders, paint, and a tin of it on the roof.
void paint_shop(P& p) {
	p.ground(Skin::tarmac);
	const Vec3 at(-0.06, 0, -0.08);
	p.house(at, {0.72, 0.29, 0.68}, ORANGE, DISPLAY), p.house(at + Vec3(0, 0.29, 0), {0.68, 0.42, 0.64}, {0.9, 0.64, 0.44}, OFFICE);
	p.parapet(at + Vec3(0, 0.71, 0), {0.72, 0.05, 0.68}, ORANGE);
	p.awning(P::LEFT, {-0.06, 0.28, 0.26}, 0.7, ORANGE), p.awning(P::RIGHT, {0.3, 0.28, -0.08}, 0.66, ORANGE);
	p.door(P::LEFT, {-0.06, 0, 0.26}, TEAL, 0.2);
	p.can(at + Vec3(0, 0.73, 0), 0.19, 0.27, STEEL, [](Stuff& stuff, const Vec3& q) {
		// The can starts as steel, so metal must go to zero for the label to look painted. Height
		// counts from the can's middle: pale beyond 0.09, yellow within 0.03, teal between.
		stuff.metal = 0, stuff.color = std::abs(q.y) > 0.09f ? SLATE.lightened(0.4) : std::abs(q.y) < 0.03f ? YELLOW : TEAL;
		// Drips of uneven length, from -0.03 to 0.13. Whole factors on the angle make the edge
		// meet itself behind the can.
		const float run = 0.05f + 0.05f * std::sin(std::atan2(q.z, q.x) * 7) + 0.03f * std::sin(std::atan2(q.z, q.x) * 11);
		// Measured down from the top edge at 0.27 / 2 = 0.135, and tested last so that the paint
		// runs over the label.
		if (q.y > 0.135f - run) stuff.color = PINK;
	});
	p.can(at + Vec3(0, 0.995, 0), 0.17, 0.012, Stuff::paint(PINK, 0.15));
	p.rod({at + Vec3(-0.15, 0.96, 0.12), at + Vec3(-0.06, 1.14, 0.05), at + Vec3(0.12, 1.12, -0.1), at + Vec3(0.15, 0.96, -0.12)}, 0.008, STEEL);
	p.glow(at + Vec3(0.25, 0.95, 0.25), WARM, 0.8);
	int i = 0;
	for (const Color& color : {RED, YELLOW, TEAL, LILAC, GREEN}) p.can({0.4, 0, -0.34 + 0.09 * i}, 0.032, 0.06, Stuff::paint(color, 0.3)), ++i;
	p.rod({{-0.34, 0, 0.38}, {-0.34, 0.5, 0.27}}, 0.007, Stuff::paint(WOOD.lightened(0.3), 0.7));
	p.rod({{-0.26, 0, 0.38}, {-0.26, 0.5, 0.27}}, 0.007, Stuff::paint(WOOD.lightened(0.3), 0.7));
	// The rails lean 0.11 over a height of 0.5, so 0.055 of height moves a rung by 0.012, which
	// keeps it on the rails.
	for (int step = 1; step < 9; ++step) p.rod({{-0.34, 0.055 * step, 0.38 - 0.012 * step}, {-0.26, 0.055 * step, 0.38 - 0.012 * step}}, 0.005, Stuff::paint(WOOD.lightened(0.3), 0.7));
	p.car({0.14, 0, 0.42}, SKY, 0, true), p.lamp({0.46, 0, 0.44}, 0.27);
}
// The guild's house: brick, iron, and a wheel that turned its first lathe.
void guild_house(P& p) {
	p.ground(Skin::paving);
	const P::Windows tall{.apart = 0.16, .storey = 0.26, .wide = 0.6, .tall = 0.7, .frame = CREAM, .lit = 0.75, .skin = Skin::bricks};
	p.house({-0.02, 0, -0.04}, {0.84, 0.3, 0.8}, BRICK.darkened(0.15), DISPLAY);
	p.box({-0.02, 0.3, -0.04}, {0.88, 0.03, 0.84}, Stuff::paint(CREAM, 0.6));
	p.house({-0.04, 0.33, -0.06}, {0.74, 0.78, 0.7}, BRICK, tall), p.parapet({-0.04, 1.11, -0.06}, {0.78, 0.05, 0.74}, CREAM);
	p.house({-0.04, 1.12, -0.06}, {0.44, 0.3, 0.42}, BRICK, tall), p.hip({-0.04, 1.42, -0.06}, {0.44, 0.2, 0.42}, TEAL, 0.04, 0.2);
	// The wheel is drawn flat in x and z; the first turn applied stands it up, then the wall's
	// transform hangs it on the front.
	const Transform wheel = P::wall(P::LEFT, {-0.04, 0.86, 0.32}) * Transform(turned(Vec3(PI / 2, 0, 0)), {0, 0, 0});
	p.neon(Form::make({-0.2, -0.025, -0.2}, {0.2, 0.025, 0.2}, [](const Vec3& q) {
		const float out = std::sqrt(q.x * q.x + q.z * q.z), turn = std::atan2(q.z, q.x);
		// A ring from 0.105 to 0.155 with ten teeth of 0.022. The last factor adds teeth only
		// outside the middle line, so the inner edge stays round.
		const float rim = std::abs(out - 0.13f) - 0.025f - 0.022f * float(smoothstep(-0.3, 0.3, std::sin(turn * 10))) * (out > 0.13f ? 1.0f : 0.0f);
		// The sine is zero at four angles, which gives four spokes. Multiplying by the distance
		// from the hub turns the angle into a width, so they do not widen outward; the second term
		// stops them at the rim.
		const float spokes = std::max(std::abs(std::sin(turn * 2)) * out * 0.5f - 0.012f, out - 0.13f);
		return std::max(std::min(rim, spokes), std::abs(q.y) - 0.02f) * 0.8f;
	}, 0.6f), GOLD, wheel, 0.8);
	p.awning(P::LEFT, {-0.02, 0.28, 0.36}, 0.8, TEAL, 0.1), p.awning(P::RIGHT, {0.4, 0.28, -0.04}, 0.76, TEAL, 0.09);
	p.door(P::LEFT, {-0.02, 0, 0.36}, YELLOW, 0.2);
	p.flag({-0.04, 1.58, -0.06}, 0.2, ORANGE), p.unit({0.24, 1.13, 0.2}, 0.09), p.lamp({0.46, 0, 0.46}, 0.27), p.car({-0.2, 0, 0.46}, RED, 0);
}
// A bottle as high as its brewery.
void brewery(P& p) {
	p.ground(Skin::paving);
	p.house({0, 0, -0.02}, {0.84, 0.3, 0.8}, BRICK, DISPLAY), p.parapet({0, 0.3, -0.02}, {0.86, 0.04, 0.82}, GREEN);
	p.house({-0.18, 0.3, -0.08}, {0.4, 0.98, 0.6}, BRICK, {.apart = 0.15, .storey = 0.245, .wide = 0.62, .tall = 0.6, .frame = CREAM, .lit = 0.75, .skin = Skin::bricks});
	p.gable({-0.18, 1.28, -0.08}, {0.4, 0.17, 0.6}, P::ALONG_Z, GREEN, BRICK, 0.03);
	const Vec3 at(0.2, 0.31, 0.04);
	Stuff glass = Stuff::paint({0.2, 0.5, 0.28}, 0.08);
	glass.shine = 1;
	p.put(Form::make({-0.18, 0, -0.18}, {0.18, 1.3, 0.18}, [](const Vec3& q) {
		// The edges run high to low: radius 0.17 up to y 0.66, narrowing to 0.058 at 0.98. The
		// factor 0.86 below makes up for the slope of the shoulder.
		const float out = std::sqrt(q.x * q.x + q.z * q.z), neck = 0.058f + 0.112f * float(smoothstep(0.98, 0.66, q.y));
		return std::max({(out - neck) * 0.86f, -q.y, q.y - 1.2f});
	}, 0.9f), glass, Transform::at(at), [](Stuff& stuff, const Vec3& q) {
		// The label spans 0.36 around 0.38, so cream to 0.13 either way leaves a red strip of 0.05
		// at top and bottom. The higher roughness takes the gloss off it.
		if (q.y > 0.2f && q.y < 0.56f) stuff.color = std::abs(q.y - 0.38f) < 0.13f ? CREAM : RED, stuff.rough = 0.5f;
	});
	for (P::Side side : {P::LEFT, P::RIGHT}) {
		// The badge sits at the label's middle height, and 0.165 sinks it slightly into the
		// bottle's 0.17.
		const Vec3 out = side == P::LEFT ? Vec3(0, 0.38, 0.165) : Vec3(0.165, 0.38, 0);
		p.put(Form::make({-0.08, -0.08, -0.012}, {0.08, 0.08, 0.012}, [](const Vec3& q) { return std::max(std::abs(q.x) * 0.7f + std::abs(q.y) * 0.7f - 0.05f, std::abs(q.z) - 0.01f); }), Stuff::paint(RED, 0.5), P::wall(side, at + out));
	}
	p.can(at + Vec3(0, 1.2, 0), 0.064, 0.05, Stuff::metal_of(GOLD, 0.3)), p.glow(at + Vec3(0.25, 0.3, 0.25), WARM, 2);
	p.glow(at + Vec3(0.22, 0.9, 0.22), {0.5, 1, 0.6}, 1.2);
	p.awning(P::LEFT, {0, 0.28, 0.38}, 0.8, GREEN, 0.1), p.door(P::LEFT, {0, 0, 0.38}, ORANGE, 0.2);
	p.awning(P::RIGHT, {0.42, 0.28, -0.02}, 0.76, GREEN, 0.07);
	// The third barrel lies on the other two. The exact comparison holds because both sides are
	// the same literal; change them together.
	for (double x : {-0.4, -0.32, -0.36}) p.barrel({x, x == -0.36 ? 0.08 : 0.0, 0.455}, WOOD);
	p.lamp({0.46, 0, 0.46}, 0.27);
}

}  // namespace

Levels Trade::works_shop() { return {{{hardware, diner}, {garage, paint_shop}, {guild_house, brewery}}}; }
