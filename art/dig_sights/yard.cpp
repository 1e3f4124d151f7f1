/*
 * Builds a supply yard as a small scene in one of three sizes and takes its picture. Sights::yard
 * makes a fresh Yard, a builder such as shed fills its Diorama with shapes and lamps, and shot
 * adds the large lights and the sky and then shoots, so it has to come last. The Finish functions
 * recolour or bend a surface point by point, in the shape's own coordinates with zero at its
 * centre. Positions are plain numbers that lean on one another: move a wall and its window, sign
 * and bulbs must move too.
 */
#include "sights.h"

#include "art/paint/beasts.h"
#include "art/paint/noise.h"
#include "engine/canvas/font.h"

// The supply yard, seen from the road: a shed, a workshop, a depot. Two units to a tile; it stands on y = 0.
namespace {

const Color BRICK(0.66, 0.3, 0.2), CREAM(0.96, 0.9, 0.76), TEAL(0.1, 0.5, 0.52), RED(0.86, 0.14, 0.12), YELLOW(1, 0.7, 0.1), STEEL(0.66, 0.7, 0.75),
	WOOD(0.6, 0.38, 0.22), WARM(1, 0.8, 0.45);

// Gathers the parts the builders share. Sizes are half extents, so a box with half 0.5 is one unit
// wide. Boxes and cans are placed by their centre, while drum, pump, crate and crane take the
// point they stand on and lift themselves from it.
class Yard {
public:
	// Public because the builders also put in shapes and lamps that have no helper here, such as
	// the depot's dish and its light tube.
	Diorama scene;

	void box(const Vec3& at, const Vec3& half, const Stuff& stuff, double edge = 0.03, const Finish& finish = {}, const Vec3& angles = {0, 0, 0}) {
		scene.put(Form::box(half, float(edge)), stuff, {turned(angles), at}, finish);
	}
	void can(const Vec3& at, double radius, double half, const Stuff& stuff, const Finish& finish = {}, const Vec3& angles = {0, 0, 0}) {
		scene.put(Form::can(float(radius), float(half), 0.04f), stuff, {turned(angles), at}, finish);
	}
	void rod(const std::vector<Vec3>& way, double radius, const Stuff& stuff) { scene.put(Form::tube(way, float(radius)), stuff); }
	// The glowing ball is what one sees; the lamp that lights the surroundings is a separate one,
	// 0.2 nearer the viewer and 0.05 lower. That puts its centre outside even the largest ball
	// used here, radius 0.14, instead of enclosed by it.
	void bulb(const Vec3& at, double radius, const Color& color = WARM, double light = 9) {
		scene.put(Form::ball(float(radius)), Stuff::neon(color, 3.2), Transform::at(at));
		scene.lamp_ball(at + Vec3(0, -0.05, 0.2), 0.12, color, light, Diorama::SOFT);
	}
	void window(const Vec3& at, double wide, double high, double glow = 1.3) {
		box(at, {wide, high, 0.03}, Stuff::neon(WARM, glow), 0.01, [](Stuff& stuff, const Vec3& p) {
			stuff.glow *= 0.75f + 0.5f * Noise::soft(p * 4.0f);  // things stand behind it
		});
		const Stuff frame = Stuff::paint(CREAM, 0.5);
		box(at + Vec3(0, 0, 0.03), {wide + 0.05, 0.03, 0.03}, frame), box(at + Vec3(0, 0, 0.03), {0.025, high, 0.03}, frame);
		for (int side : {-1, 1}) box(at + Vec3(side * wide, 0, 0.03), {0.035, high + 0.04, 0.04}, frame), box(at + Vec3(0, side * high, 0.03), {wide + 0.06, 0.035, 0.05}, frame);
	}
	// Three layers by depth: the board's front lies at z + 0.08, the larger cream box behind it
	// ends at z + 0.05 and so shows only as a border 0.07 wide, and the letters are placed at z +
	// 0.1 to stand clear of the board.
	void sign(const char* text, const Vec3& at, double wide, double high, const Color& board, const Color& letters, double glow, double capital) {
		box(at, {wide, high, 0.08}, Stuff::paint(board, 0.35), 0.05);
		box(at + Vec3(0, 0, -0.02), {wide + 0.07, high + 0.07, 0.07}, Stuff::paint(CREAM, 0.4), 0.06);
		Stuff lit = Stuff::paint(letters, 0.3);
		lit.glow = float(glow);
		scene.put(Form::letters(text, Font::display(), float(capital), 0.08f, 0.01f), lit, Transform::at(at + Vec3(0, 0, 0.1)));
	}
	void drum(const Vec3& at, const Color& color) {
		// Raised by its own half height, so that the given point is its foot. The finish darkens
		// two rings at 0.14 above and below the middle, then lays rust over them; in the other
		// order the rings would run across the rust.
		can(at + Vec3(0, 0.42, 0), 0.28, 0.42, Stuff::paint(color, 0.35), [color](Stuff& stuff, const Vec3& p) {
			if (std::abs(std::abs(p.y) - 0.14f) < 0.025f) stuff.color = color.darkened(0.4);
			if (Noise::clouds(p * 4.0f, 4) > 0.2f) stuff.color = {0.42, 0.22, 0.12};
		});
	}
	void pump(const Vec3& at, const Color& color) {
		box(at + Vec3(0, 0.62, 0), {0.26, 0.56, 0.2}, Stuff::paint(color, 0.2), 0.07);
		box(at + Vec3(0, 0.86, 0.2), {0.17, 0.14, 0.02}, Stuff::neon(CREAM, 1.1), 0.02);
		box(at + Vec3(0, 0.06, 0), {0.32, 0.06, 0.26}, Stuff::paint({0.3, 0.3, 0.32}, 0.6), 0.02);
		rod({at + Vec3(0.26, 0.9, 0.1), at + Vec3(0.46, 0.6, 0.15), at + Vec3(0.4, 0.25, 0.15), at + Vec3(0.3, 0.5, 0.2)}, 0.035, Stuff::paint({0.06, 0.06, 0.07}, 0.5));
		bulb(at + Vec3(0, 1.32, 0), 0.14, CREAM, 3);
	}
	void crate(const Vec3& at, double half) {
		box(at + Vec3(0, half, 0), Vec3(half), Stuff::paint(WOOD, 0.7), 0.02, [half](Stuff& stuff, const Vec3& p) {
			// Scaled so that 1 is the face's edge. Beyond 0.78 the wood is bright and reads as a
			// frame: with half 0.34 that begins 0.265 from the middle and leaves a border of about
			// 0.075. Inside it the grain changes fast along y and slowly along x, so it runs
			// sideways.
			const Vec3 q = glm::abs(p) / float(half);
			const float rim = std::max(std::min(q.x, 2.0f), q.y);
			stuff.color = stuff.color * (rim > 0.78f ? 1.15 : 0.75 + 0.2 * Noise::clouds(Vec3(p.x * 2, p.y * 16, 1), 3));
		});
	}
	// A jib with a hook, for whoever comes home broken.
	void crane(const Vec3& foot, double high, double reach, const Color& color) {
		const Stuff paint = Stuff::paint(color, 0.3);
		for (double side : {-0.12, 0.12}) rod({foot + Vec3(side, 0, 0), foot + Vec3(side, high, 0)}, 0.05, paint);
		// Each brace climbs 0.26 from the left post to the right one. Stopping 0.2 short of the
		// top keeps the last from sticking out: with high 4.3 it starts at 4.04 and ends at 4.3,
		// level with the posts.
		for (double y = 0.2; y < high - 0.2; y += 0.32) rod({foot + Vec3(-0.12, y, 0), foot + Vec3(0.12, y + 0.26, 0)}, 0.025, paint);
		const Vec3 top = foot + Vec3(0, high, 0), tip = top + Vec3(reach, 0.3, 0);
		rod({top, tip}, 0.06, paint), rod({top + Vec3(0, 0.5, 0), tip}, 0.022, Stuff::metal_of(STEEL)), rod({top, top + Vec3(0, 0.5, 0)}, 0.05, paint);
		rod({tip, tip + Vec3(0, -0.9, 0)}, 0.018, Stuff::metal_of(STEEL));
		// The hook's first point is 0.15 above this, at tip - 0.9, exactly where the rope ends.
		// Change the rope's length and this offset must follow.
		const Vec3 hook = tip + Vec3(0, -1.05, 0);
		rod({hook + Vec3(0, 0.15, 0), hook + Vec3(0.1, 0, 0), hook + Vec3(0, -0.12, 0), hook + Vec3(-0.1, -0.03, 0)}, 0.035, Stuff::paint(RED, 0.3));
	}
	// Frames the yard from y = 0 up to about tall, aiming at half that height from slightly above.
	Picture shot(double tall) {
		scene.lamp_panel({-7, 8, 9}, {0, 1.5, 0}, 3.5, 3.5, {1, 0.86, 0.66}, 24);
		scene.lamp_panel({8, 3, 1}, {0, 1.5, 0}, 1.5, 5, {0.5, 0.7, 1}, 8);
		scene.sky = [](const Vec3& way) { return glm::mix(Vec3(0.28f, 0.2f, 0.16f), Vec3(0.6f, 0.64f, 0.7f), glm::clamp(way.y * 0.6f + 0.45f, 0.0f, 1.0f)); };
		const double WIDE = 7.4;
		// Height follows from the shape of the view, and halving, truncating and doubling makes it
		// even: tall 3.5 gives 1024 * 3.5 / 7.4 = 484.3, so 484 pixels. The 7.4 units across leave
		// a sliver beside the ground, which is 7.32 wide.
		const int width = 1024, height = int(width * tall / WIDE / 2) * 2;
		return scene.shoot({.at = {0, tall / 2 + 0.9, 18}, .toward = {0, tall / 2, 0}, .field = 0, .tall = tall}, width, height, 24).developed({.exposure = 1.0}, width, height);
	}
};

// Upright boards, count of them to a unit, with a dark seam within 0.05 / count of each whole
// number. One random shade per board sets neighbours apart, and the noise is stretched along y to
// make grain.
Finish boards(double count) {
	return [=](Stuff& stuff, const Vec3& p) {
		const double at = p.x * count, seam = std::abs(at - std::round(at));
		stuff.color = stuff.color * (0.82 + 0.3 * Noise::dot(int(std::floor(at + 0.5 - 0.5)), 3, 1) + 0.45 * Noise::clouds(Vec3(p.x * 14, p.y * 1.2f, 2), 3));
		if (seam < 0.05) stuff.color = stuff.color * 0.35;
	};
}
Finish bricks() {
	return [](Stuff& stuff, const Vec3& p) {
		// A row is 1/7 high and a brick 1/3.2 long. Odd rows shift by half a brick; the floor and
		// the lowest bit keep that alternation going below the middle, where p.y is negative.
		const double row = p.y * 7, x = p.x * 3.2 + (int(std::floor(row)) & 1 ? 0.5 : 0);
		// The 0.45 is close to 3.2 / 7 and turns row units into brick lengths, so that level and
		// upright joints come out equally thick, about 0.016 to each side.
		const double joint = std::min(std::abs(row - std::round(row)) * 0.45, std::abs(x - std::round(x)));
		stuff.color = joint < 0.05 ? Color(0.8, 0.68, 0.56) : stuff.color * (0.75 + 0.5 * Noise::dot(int(std::floor(x)), int(std::floor(row)), 4));
	};
}
Finish corrugated(const Color& rust) {
	return [=](Stuff& stuff, const Vec3& p) {
		// Only the normal is bent, so the ribs, about 0.24 apart, show in the shading while the
		// shape and its outline stay flat.
		stuff.normal.x += float(std::cos(p.x * 26)) * 0.8f;
		stuff.color = lerp(stuff.color, rust, smoothstep(0.05, 0.35, Noise::clouds(p * 2.6f, 4)));
	};
}

// Shelves in the light of a bare bulb.
void goods(Stuff& stuff, const Vec3& p) {
	// The 9 and the 20 keep both values positive over the panels used here, so that the int casts
	// below round down as floor does. On the workshop's panel row runs from 6.75 to 11.25 and slot
	// from about 15 to 25. A much larger panel would need larger offsets.
	const double row = p.y * 2.5 + 9, slot = p.x * 5.5 + 20, up = row - std::floor(row), across = slot - std::floor(slot);
	const int r = int(row), c = int(slot);
	// The index is a random value times 6, so it has to stay below 1 and this list has to keep six
	// entries.
	const Color WARES[] = {RED, TEAL, YELLOW, CREAM, {0.5, 0.3, 0.18}, {0.3, 0.4, 0.6}};
	stuff.color = lerp(Color(0.5, 0.24, 0.1), Color(1, 0.72, 0.38), smoothstep(0.9, -0.9, std::hypot(p.x, p.y - 0.7) - 0.6));
	stuff.glow = 0.5f;
	if (up < 0.1) stuff.color = {0.3, 0.16, 0.08};
	else if (up < 0.3 + 0.5 * Noise::dot(r, c, 2) && across > 0.08 && across < 0.92 && Noise::dot(r, c, 3) > 0.18f)
		stuff.color = WARES[int(Noise::dot(r, c, 4) * 6)] * (0.75 + 0.3 * across);
}
// Whoever runs the place, in every one of its houses.
void keeper(Yard& yard, const Vec3& at, double size) { Beasts::capybara().put(yard.scene, {turned(Vec3(0, 0.35, 0)) * float(size), at}); }

void ground(Yard& yard) {
	// The top of the slab is at 0.14, and what stands on it is placed at 0.1, sunk a little so
	// that no gap shows beneath.
	yard.box({0, 0.02, 0.3}, {3.66, 0.12, 0.9}, Stuff::paint({0.5, 0.42, 0.34}, 0.9), 0.08, [](Stuff& stuff, const Vec3& p) {
		stuff.color = stuff.color * (1 + 0.6 * Noise::clouds(p * 3.0f, 4));
	});
}

void shed(Yard& yard) {
	ground(yard);
	yard.box({-0.5, 1.2, -0.4}, {1.75, 1.1, 0.7}, Stuff::paint(WOOD, 0.75), 0.03, boards(3));
	yard.box({-0.5, 2.46, -0.15}, {2.05, 0.06, 1.1}, Stuff::paint({0.6, 0.62, 0.64}, 0.45), 0.02, corrugated({0.6, 0.3, 0.14}), {0.12, 0, -0.07});
	yard.box({-1.4, 0.95, 0.32}, {0.42, 0.84, 0.04}, Stuff::paint(TEAL, 0.5), 0.02, boards(4));
	yard.window({0.3, 1.2, 0.34}, 0.5, 0.4);
	yard.box({0.3, 0.72, 0.45}, {0.66, 0.04, 0.22}, Stuff::paint(WOOD.lightened(0.2), 0.6), 0.02);  // a counter
	keeper(yard, {0.34, 1.04, 0.5}, 0.32);
	yard.sign("SUPPLY", {-0.5, 3.0, 0.3}, 1.25, 0.3, RED, CREAM, 0.5, 0.32);
	// These reach from 2.4 to 3.0, out of the roof and up behind the sign, whose board starts at
	// 2.7.
	for (double x : {-1.4, 0.4}) yard.box({x, 2.7, 0.2}, {0.04, 0.3, 0.04}, Stuff::paint(WOOD, 0.7));
	yard.rod({{1.5, 2.2, 0.3}, {1.85, 2.3, 0.5}, {1.9, 2.1, 0.5}}, 0.03, Stuff::metal_of(STEEL));
	yard.bulb({1.9, 2.0, 0.5}, 0.1);
	yard.pump({2.35, 0.1, 0.3}, RED);
	yard.drum({-2.75, 0.1, 0.2}, TEAL), yard.drum({-3.25, 0.1, 0.45}, YELLOW);
	yard.crate({3.1, 0.1, 0.2}, 0.34);
	yard.rod({{-3.1, 0, -0.3}, {-3.1, 3.1, -0.3}}, 0.035, Stuff::paint(WOOD, 0.7));
	// Its left edge is at -2.78 - 0.32 = -3.1, right on the pole.
	yard.box({-2.78, 2.85, -0.3}, {0.32, 0.2, 0.015}, Stuff::paint(YELLOW, 0.8), 0.01);
}

void workshop(Yard& yard) {
	ground(yard);
	yard.box({-0.7, 1.35, -0.5}, {2.1, 1.28, 0.7}, Stuff::paint(BRICK, 0.8), 0.02, bricks());
	yard.box({-0.7, 2.72, -0.35}, {2.3, 0.12, 0.95}, Stuff::paint({0.26, 0.3, 0.36}, 0.4), 0.03);
	// The gate stands open: there is light, and a bench.
	yard.box({-1.5, 0.98, 0.2}, {0.92, 0.9, 0.03}, Stuff::neon({1, 0.74, 0.4}, 0.6), 0.01, goods);
	yard.box({-1.5, 1.72, 0.26}, {0.98, 0.2, 0.06}, Stuff::paint({0.7, 0.72, 0.74}, 0.4), 0.02, corrugated({0.5, 0.5, 0.5}));
	for (double x : {-2.48, -0.52}) yard.box({x, 1, 0.26}, {0.07, 0.95, 0.08}, Stuff::paint(YELLOW, 0.4), 0.02, [](Stuff& stuff, const Vec3& p) {
		if (std::sin((p.y + p.x) * 22) > 0) stuff.color = {0.08, 0.08, 0.09};
	});
	keeper(yard, {-1.2, 0.62, 0.55}, 0.4);
	yard.window({0.5, 1.35, 0.24}, 0.55, 0.42);
	yard.sign("SUPPLY YARD", {-0.7, 3.22, 0.2}, 1.9, 0.34, TEAL, WARM, 1.5, 0.34);
	yard.crane({1.75, 0.1, -0.3}, 3.6, 1.1, YELLOW);
	yard.pump({2.3, 0.1, 0.4}, RED), yard.pump({3.1, 0.1, 0.4}, TEAL);
	yard.drum({-3.2, 0.1, 0.2}, YELLOW), yard.crate({1.35, 0.1, 0.45}, 0.28);
	for (double x : {-2.9, 1.45}) yard.rod({{x, 2.5, 0.1}, {x, 2.55, 0.5}}, 0.03, Stuff::metal_of(STEEL)), yard.bulb({x, 2.42, 0.5}, 0.1);
	yard.can({-2.9, 3.5, -0.6}, 0.4, 0.42, Stuff::paint({0.75, 0.78, 0.8}, 0.35), corrugated({0.55, 0.3, 0.16}));
	// The legs end at 3.1, just inside the tank, whose bottom is at 3.08.
	for (double x : {-3.2, -2.6}) yard.rod({{x, 0.2, -0.6}, {x, 3.1, -0.6}}, 0.05, Stuff::metal_of(STEEL));
}

void depot(Yard& yard) {
	ground(yard);
	const Stuff white = Stuff::paint({0.95, 0.92, 0.86}, 0.3), gold = Stuff::metal_of({1, 0.74, 0.3}, 0.2), dark = Stuff::paint({0.12, 0.14, 0.2}, 0.25);
	yard.box({-0.6, 1.3, -0.5}, {2.5, 1.24, 0.75}, white, 0.12);
	yard.box({-0.2, 3.3, -0.6}, {1.5, 0.72, 0.6}, white, 0.12);
	for (double y : {0.35, 2.5}) yard.box({-0.6, y, -0.45}, {2.56, 0.07, 0.78}, gold, 0.03);
	yard.box({-0.2, 4.05, -0.55}, {1.62, 0.08, 0.7}, gold, 0.04);
	yard.box({-0.2, 3.35, 0.02}, {1.25, 0.4, 0.03}, Stuff::neon(WARM, 1.2), 0.02);
	// Five bars, half a unit apart and centred on the same x = -0.2 as the lit panel, from -1.2 to
	// 0.8.
	for (int i = -2; i <= 2; ++i) yard.box({-0.2 + i * 0.5, 3.35, 0.06}, {0.03, 0.42, 0.03}, dark);
	yard.box({-1.9, 1.15, 0.26}, {0.85, 0.82, 0.03}, Stuff::neon({1, 0.76, 0.44}, 0.6), 0.02, goods);
	keeper(yard, {-1.6, 0.9, 0.6}, 0.42);
	yard.box({-1.9, 2.02, 0.3}, {1, 0.08, 0.14}, Stuff::paint(RED, 0.3), 0.03);
	yard.window({0.35, 1.35, 0.28}, 0.85, 0.48, 1.5);
	// An awning, red and cream.
	yard.box({0.35, 2.02, 0.5}, {1.05, 0.04, 0.3}, Stuff::paint(CREAM, 0.7), 0.02, [](Stuff& stuff, const Vec3& p) {
		// floor_mod keeps the stripes even across the middle; a plain remainder would go negative
		// for p.x below 0 and paint that half red.
		if (floor_mod(p.x * 2.4, 1.0) < 0.5) stuff.color = RED;
	}, {0.5, 0, 0});
	yard.sign("SUPPLY YARD", {-0.2, 4.62, -0.1}, 1.95, 0.38, {0.1, 0.1, 0.2}, {1, 0.42, 0.62}, 2.4, 0.38);
	// Runs in the narrow gap between the roof's gold edge, which ends at 4.13, and the sign's
	// border, which starts at 4.17.
	yard.scene.lamp_tube({-2.1, 4.15, 0.1}, {1.7, 4.15, 0.1}, 0.03, {0.4, 0.95, 1}, 22);
	yard.crane({2.35, 0.1, -0.35}, 4.3, 1.05, YELLOW);
	yard.pump({2.3, 0.1, 0.5}, TEAL), yard.pump({3.1, 0.1, 0.5}, RED);
	// A dish that listens for deeper things.
	auto dish = Form::make({-0.7, -0.3, -0.7}, {0.7, 0.5, 0.7}, [](const Vec3& p) {
		return std::max(std::abs(Distance::ball(p - Vec3(0, 0.75f, 0), 0.85f)) - 0.03f, p.y - 0.2f);
	}, 0.8f);
	yard.scene.put(dish, white, {turned(Vec3(0.9, 0, 0.5)), {-2.4, 3.3, -0.4}});
	yard.rod({{-2.4, 2.5, -0.4}, {-2.4, 3.2, -0.4}}, 0.06, gold), yard.rod({{-2.4, 3.3, -0.4}, {-2.62, 3.75, 0.1}}, 0.03, gold);
	for (double x : {-3.1, -0.75, 1.75}) yard.bulb({x, 2.72, 0.3}, 0.09);
	yard.can({-3.35, 0.5, 0.4}, 0.2, 0.3, gold);
	yard.scene.put(Form::ball(0.36f), Stuff::paint({0.2, 0.5, 0.16}, 0.9), Transform::at({-3.35, 1.1, 0.4}), [](Stuff& stuff, const Vec3& p) {
		stuff.color = stuff.color * (1 + 0.9 * Noise::clouds(p * 9.0f, 3));
	});
}

}  // namespace

// Stage 0 is the shed and 1 the workshop; every other number, negative ones too, gives the depot.
Picture Sights::yard(int stage) {
	Yard yard;
	(stage == 0 ? shed : stage == 1 ? workshop : depot)(yard);
	// The view's height has to clear the tallest part of the same stage: the depot's crane tops
	// out at 0.1 + 4.3 + 0.5 = 4.9, under 5.4.
	return yard.shot(stage == 0 ? 3.5 : stage == 1 ? 4.6 : 5.4);
}
