/*
 * Draws the picnic's bugs, towers and cake from plain discs, lines and polygons, measured in cells
 * around each thing's middle. `bug` and `tower` branch on the kind, `cake` on which slices are
 * left, and everywhere the order of the calls decides what covers what. Nothing is remembered
 * between calls: movement comes from sines of the time `t`, recoil and swelling from `kick`. A
 * tower that turns or swells does so under a transform that is pushed for one block and popped at
 * its end.
 */
#include "src/picnic/lawn/picnic_shapes.h"

using namespace PicnicArt;

namespace {

const Color SHINE = WHITE.with_alpha(0.35), TOMATO = Color::hex(0xc8102e), WOOD = Color::hex(0x8a5631);

// What is drawn until it ends is turned around the middle.
struct Turned {
	Canvas& canvas;
	Turned(Canvas& canvas, double angle, const Vec2& at = {0, 0}, const Vec2& scale = {1, 1}) : canvas(canvas) {
		canvas.push(Transform2D::of(at, angle, scale));
	}
	// The pop comes when the enclosing block ends, so the object needs a name: an unnamed one
	// would end on its own line, and what follows would be drawn unturned.
	~Turned() { canvas.pop(); }
};

// Two a place, on both sides. They step in turn.
void legs(Canvas& canvas, std::initializer_list<double> places, double reach, double t, const Color& color, double width) {
	int i = 0;
	for (double x : places) {
		// Each pair is 2.1 radians, about a third of a turn, ahead of the one before. Its two legs
		// take the swing with opposite signs, so when one foot is 0.05 forward the other is 0.05
		// back. Callers set the pace by scaling `t`.
		double swing = 0.05 * std::sin(t + 2.1 * i++);
		canvas.line({x, 0}, {x + swing, -reach}, color, width);
		canvas.line({x, 0}, {x - swing, reach}, color, width);
	}
}

void ant(Canvas& canvas, double t, const Color& coat) {
	// Legs and feelers are drawn before the body, which hides where they start.
	legs(canvas, {-0.05, 0, 0.05}, 0.15, 18 * t, coat, 0.022);
	for (double side : {-1.0, 1.0}) canvas.line({0.15, 0.03 * side}, {0.25, 0.09 * side}, coat, 0.018);
	canvas.ellipse({-0.13, 0}, {0.13, 0.095}, coat);
	canvas.circle({0.02, 0}, 0.055, coat);
	canvas.circle({0.13, 0}, 0.08, coat);
	canvas.ellipse({-0.15, -0.035}, {0.05, 0.025}, SHINE);
}

void crown(Canvas& canvas) {
	// Three tips, at x 0.17, 0.2 and 0.17, with notches at 0.13 between them. The closing edge
	// runs across the head at x = 0.08.
	const Vec2 POINTS[] = {{0.08, -0.07}, {0.17, -0.09}, {0.13, -0.035}, {0.2, 0}, {0.13, 0.035}, {0.17, 0.09}, {0.08, 0.07}};
	canvas.polygon(POINTS, GOLD);
}

void wings(Canvas& canvas, double t) {
	// The absolute sine lies between 0 and 1, so `flap` stays between 0.55 and 1: the wing narrows
	// from 0.07 to 0.0385 but doesn't vanish.
	double flap = 0.55 + 0.45 * std::abs(std::sin(38 * t));
	for (double side : {-1.0, 1.0}) oval(canvas, {-0.08, 0.1 * side}, {0.15, 0.07 * flap}, {0.86, 0.95, 1, 0.8}, -0.5 * side);
}

void fly(Canvas& canvas, double t) {
	canvas.ellipse({0, 0}, {0.12, 0.085}, Color::hex(0x2b2f3a));
	for (double side : {-1.0, 1.0}) canvas.circle({0.11, 0.045 * side}, 0.04, TOMATO);
	// Wings come last because they are see-through: at alpha 0.8 the body shows beneath them.
	wings(canvas, t);
}

void wasp(Canvas& canvas, double t) {
	canvas.ellipse({-0.05, 0}, {0.18, 0.08}, GOLD);
	for (double x : {-0.15, -0.07, 0.01}) canvas.line({x, -0.07}, {x, 0.07}, INK, 0.035);
	canvas.circle({0.14, 0}, 0.065, INK);
	wings(canvas, t);
}

void beetle(Canvas& canvas, double t) {
	legs(canvas, {-0.1, 0, 0.1}, 0.21, 9 * t, INK, 0.03);
	canvas.circle({0.2, 0}, 0.08, INK);
	canvas.ellipse({0, 0}, {0.21, 0.165}, Color::hex(0x1f7a5c));
	canvas.line({-0.2, 0}, {0.2, 0}, Color::hex(0x0f4f3a), 0.018);
	canvas.ellipse({0.03, -0.08}, {0.08, 0.03}, SHINE);
}

void pillbug(Canvas& canvas, double t) {
	const Color SLATE = Color::hex(0x6b6b9e);
	legs(canvas, {-0.12, -0.04, 0.04, 0.12}, 0.15, 13 * t, INK, 0.022);
	canvas.ellipse({0, 0}, {0.2, 0.12}, SLATE);
	// At x = 0.12 the shell's half height is 0.12 * sqrt(1 - 0.6 * 0.6) = 0.096, so stripes of
	// 0.095 just stay inside it.
	for (double x : {-0.12, -0.06, 0.0, 0.06, 0.12}) canvas.line({x, -0.095}, {x, 0.095}, SLATE.darkened(0.4), 0.014);
}

void snail(Canvas& canvas, double t) {
	const Color FOOT = Color::hex(0xd6c48a), SPIRAL = Color::hex(0xe3a15a);
	double ooze = 1 + 0.06 * std::sin(4 * t);
	canvas.ellipse({0.02, 0}, {0.28 * ooze, 0.09}, FOOT);
	for (double side : {-1.0, 1.0}) {
		canvas.line({0.24, 0.03 * side}, {0.34, 0.07 * side}, FOOT, 0.025);
		canvas.circle({0.34, 0.07 * side}, 0.022, INK);
	}
	canvas.circle({-0.05, 0}, 0.18, Color::hex(0xa8571c));
	// Two open arcs of different radius pass for one spiral.
	canvas.arc({-0.05, 0}, 0.12, 0, 4.6, SPIRAL, 0.03);
	canvas.arc({-0.05, 0}, 0.055, 1.6, 6, SPIRAL, 0.03);
}

// Discs on top of each other, the widest first.
void stack(Canvas& canvas, std::initializer_list<std::pair<double, uint32_t>> discs) {
	// Painted in the order given: a wider disc after a narrower one would hide it.
	for (const auto& [radius, color] : discs) canvas.circle({0, 0}, radius, Color::hex(color));
}

void soda(Canvas& canvas) {
	stack(canvas, {{0.29, 0xd7263d}, {0.23, 0xd9dde2}, {0.18, 0xf1f3f5}});
	canvas.ellipse({0.04, 0}, {0.08, 0.045}, Color::hex(0x8c939c));
	canvas.arc({0, 0}, 0.26, 3.5, 4.6, SHINE, 0.03);
}

void candle(Canvas& canvas, double t) {
	stack(canvas, {{0.32, 0x14696b}, {0.27, 0x1f8a8a}, {0.19, 0xf6edd0}});
	// The two paces differ, so the flame wanders instead of going round in a circle.
	Vec2 flame(0.015 * std::sin(9 * t), 0.015 * std::cos(7 * t));
	canvas.circle(flame, 0.1 + 0.01 * std::sin(13 * t), Color::hex(0xff8a1f));
	canvas.circle(flame, 0.05, Color::hex(0xffe36b));
}

void swatter(Canvas& canvas, double kick) {
	const Color MESH = Color::hex(0x9c1f33);
	canvas.line({-0.42, 0}, {0, 0}, WOOD, 0.07);
	// The mesh below is measured from the grown head, so its lines stay evenly spread whatever
	// `kick` is.
	Rect head = Rect(0, -0.2, 0.38, 0.4).grown(0.05 * kick);
	canvas.rect(head, Color::hex(0xe84a5f));
	for (int i = 1; i <= 4; ++i) {
		double x = head.position.x + head.size.x * i / 5;
		canvas.line({x, head.position.y}, {x, head.end().y}, MESH, 0.015);
	}
	for (int i = 1; i <= 3; ++i) {
		double y = head.position.y + head.size.y * i / 4;
		canvas.line({head.position.x, y}, {head.end().x, y}, MESH, 0.015);
	}
	canvas.outline(head, MESH, 0.03);
}

void slice(Canvas& canvas, double from, double to) {
	auto wedge = [&](double radius) {
		// The middle and seven points on the rim. A slice of an eighth spans 45 degrees, so the
		// rim bends every 7.5 degrees and looks round.
		std::vector<Vec2> points = {{0, 0}};
		for (int i = 0; i <= 6; ++i) {
			double angle = lerp(from, to, i / 6.0);
			points.push_back(Vec2(std::cos(angle), std::sin(angle)) * radius);
		}
		return points;
	};
	canvas.polygon(wedge(0.47), Color::hex(0xf7a8c4));
	canvas.polygon(wedge(0.36), Color::hex(0xfde3ec));
	for (double edge : {from, to}) canvas.line({0, 0}, Vec2(std::cos(edge), std::sin(edge)) * 0.47, Color::hex(0xd9799d), 0.015);
	Vec2 cherry = Vec2(std::cos((from + to) / 2), std::sin((from + to) / 2)) * 0.3;
	canvas.circle(cherry, 0.05, TOMATO);
	canvas.circle(cherry - Vec2(0.015), 0.014, SHINE);
}

}  // namespace

void PicnicShapes::bug(Canvas& canvas, Id kind, double t, bool stuck) {
	// The mustard goes down first, so the bug stands in it. A kind that matches nothing below
	// draws no more than this.
	if (stuck) canvas.ellipse({-0.02, 0}, {0.26, 0.2}, MUSTARD.with_alpha(0.55));
	if (kind == "ant") ant(canvas, t, Color::hex(0x3a2418));
	if (kind == "queen") ant(canvas, t, Color::hex(0x5a1e1e)), crown(canvas);
	if (kind == "fly") fly(canvas, t);
	if (kind == "wasp") wasp(canvas, t);
	if (kind == "beetle") beetle(canvas, t);
	if (kind == "snail") snail(canvas, t);
	if (kind == "pillbug") pillbug(canvas, t);
	if (kind == "ball") canvas.circle({0, 0}, 0.17, Color::hex(0x6b6b9e));
}

void PicnicShapes::tower(Canvas& canvas, Id kind, double aim, double kick, double t) {
	// At a kick of 1 the tower is drawn 1.12 times its size, at 0 as it is.
	const Vec2 bump(1 + 0.12 * kick);
	if (kind == "pepper") {
		Turned turned(canvas, aim);
		// Under the turn +x is where the tower aims, so a kick of 1 pulls the barrel back from
		// 0..0.34 to -0.06..0.28. The discs then cover its rear end.
		canvas.line({-0.06 * kick, 0}, {0.34 - 0.06 * kick, 0}, INK, 0.12);
		stack(canvas, {{0.3, 0x5b3319}, {0.24, 0x8a5631}, {0.13, 0xc9ccd1}});
		canvas.circle({-0.04, -0.04}, 0.04, SHINE);
	} else if (kind == "mustard") {
		Turned turned(canvas, aim, {0, 0}, bump);
		stack(canvas, {{0.29, 0xc99a06}, {0.25, 0xf2c21b}});
		canvas.polygon(std::array{Vec2(0.12, -0.1), Vec2(0.43, 0), Vec2(0.12, 0.1)}, TOMATO);
		canvas.circle({-0.08, -0.09}, 0.05, SHINE);
	} else if (kind == "soda") {
		Turned turned(canvas, 0, {0, 0}, bump);
		soda(canvas);
	} else if (kind == "candle") {
		candle(canvas, t);
	} else if (kind == "swatter") {
		Turned turned(canvas, aim);
		swatter(canvas, kick);
	}
}

void PicnicShapes::cake(Canvas& canvas, int slices, int of) {
	canvas.circle({0.03, 0.05}, 0.6, SHADOW);
	canvas.circle({0, 0}, 0.6, PAPER);
	canvas.ring({0, 0}, 0.52, Color::hex(0xd9d2c0), 0.015);
	for (int i = 0; i < of; ++i) {
		// Slices are counted from straight up, as y points down: with `of` = 8 the first runs from
		// -90 to -45 degrees. With `of` = 0 the loop doesn't run, so nothing is divided by it.
		double from = -PI / 2 + TAU * i / of, to = from + TAU / of, middle = (from + to) / 2;
		// The last places empty first: with 5 of 8 left, places 0 to 4 hold cake and 5 to 7 two
		// crumbs each. `far` serves both as the distance from the middle and as the turn away from
		// the slice's centre line; 0.36 radians is still inside half an eighth, which is 0.39.
		if (i < slices) slice(canvas, from, to);
		else
			for (double far : {0.22, 0.36}) canvas.circle(Vec2(std::cos(middle + far), std::sin(middle + far)) * far, 0.02, Color::hex(0xc98f5a));
	}
}
