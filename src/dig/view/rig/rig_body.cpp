/*
 * Each method paints one part of the rig, in the order RigDrawing::draw() calls them, so later
 * parts cover earlier ones. Places are shares of the body's rectangle, taken from at_, so that
 * parts keep to the body when it moves or changes size. The tier of a line picks the picture and
 * its size, tint_ carries wreck and flash into the colours, and motion_.t drives the swaying and
 * blinking.
 */
#include "src/dig/view/rig/rig_drawing.h"

// The rig's body, with all that stands on it and hangs from it.
using Line = DigData::Line;

namespace {
const Color BRASS(0.78, 0.58, 0.24), DARK(0.1, 0.08, 0.07), PALE_GOLD(1, 0.87, 0.55);
// How far below its top each hull is flat behind the cab, in shares of its height.
constexpr std::array<double, DigArt::LOOKS> DECKS = {0.24, 0.22, 0.17, 0.27, 0.19, 0.28, 0.2, 0.24, 0.21, 0.2};
}

// Whoever drives it is seen through the window: looks where the drill goes, and holds on.
void RigDrawing::driver() {
	const double width = at_.body.size.x;
	// Measured from the body's lower edge and in shares of its width alone, so the window doesn't
	// depend on how tall the hull is.
	const Vec2 window(0.087 * width, at_.body.end().y - 0.306 * width);
	const Rect cab(window - Vec2(0.145, 0.1) * width, Vec2(0.29, 0.2) * width);
	canvas_.gradient(cab, Color(0.2, 0.17, 0.22) * tint_, Color(0.42, 0.26, 0.16) * tint_);
	// The eyes close in a wreck, on a hard landing or stretch of the body, and while a flash is
	// still strong.
	const bool shut = wrecked() || std::abs(motion_.squash) > 0.02 || motion_.flash.a > 0.1;
	const TextureRef face = DigArt::prop(shut ? "driver_shut" : "driver");
	const Vec2 size = Vec2(1, RigFrame::aspect(face)) * (0.27 * width);
	const bool digs = game_.state == DigMine::DIG;
	// Digging gives a fast, small shiver; otherwise the bob is slow and grows with speed, from 0.8
	// at rest to 1.6 at a speed of 2.
	const double bob = digs ? 1.2 * std::sin(53 * motion_.t) : (0.8 + 0.4 * std::abs(game_.vel.x)) * std::sin(6 * motion_.t);
	const double nod = 0.25 * motion_.arm - 0.3 * game_.thrusting - 0.5 * motion_.lean * game_.facing;
	canvas_.push(Transform2D::of(window + Vec2(0, bob + 30 * motion_.squash), nod));
	picture(face, {-size * 0.5, size});
	canvas_.pop();
}

void RigDrawing::hull() {
	const TextureRef body = DigArt::body(DigArt::rig_look(tier(Line::HULL)));
	if (const MaterialRef paint = DigArt::paint_material(game_.look.paint)) {
		// The paint's material gets the tint as a parameter, so the picture itself is drawn
		// without one.
		paint->set("tint", Vec4(tint_.r, tint_.g, tint_.b, tint_.a));
		canvas_.set_material(paint);
		canvas_.picture(body, at_.body);
		// Without this the wear and all later parts would be drawn with the paint.
		canvas_.set_material(nullptr);
	} else {
		picture(body, at_.body);
	}
	// Wear shows once a quarter of the hull is lost and is full at three quarters: 50 of 100 left
	// gives 0.5. The floor of 1 avoids a division by zero.
	const double worn = smoothstep(0.25, 0.75, 1 - game_.hull / std::max(1.0, game_.max_hull()));
	if (worn > 0) canvas_.picture(DigArt::damage(), at_.body, tint_.with_alpha(worn));
	if (game_.look.paint == 3) painted_flames();
}

void RigDrawing::painted_flames() {
	const double t = motion_.t, y = at_.on_body(0, 0.8).y;
	// Seven tongues from 10% to 90% of the body's length, each out of phase with the next. They
	// reach 16% to 28% of its height, the odd ones 70% of that.
	for (int i = 0; i < 7; ++i) {
		const double x = at_.on_body(0.1 + 0.8 * i / 6, 0).x, wide = 0.05 * at_.body.size.x;
		const double tall = at_.body.size.y * (0.16 + 0.06 * (1 + std::sin(7 * t + 1.9 * i))) * (i % 2 ? 0.7 : 1);
		const Vec2 tip(x + 0.2 * wide * std::sin(5 * t + i), y - tall);
		triangle({x - wide, y}, {x + wide, y}, tip, Color(1, 0.42, 0.08, 0.9) * tint_, Color(1, 0.85, 0.3, 0) * tint_);
		// The bright core is half as wide and ends 70% of the way to the tip; both fade to nothing
		// there.
		triangle({x - wide / 2, y}, {x + wide / 2, y}, lerp(Vec2(x, y), tip, 0.7), Color(1, 0.8, 0.25, 0.9) * tint_,
			Color(1, 0.95, 0.6, 0) * tint_);
	}
}

// Within a stage of its look a part grows a little with each tier.
double RigDrawing::grown(Line line) const {
	// The first tier of each stage. It has to agree with DigArt::stage(), or the size would jump:
	// tier 5 in stage 1 gives 1 + 0.06 * (5 - 3) = 1.12.
	static constexpr std::array<int, 3> FIRST = {0, 3, 7};
	return 1 + 0.06 * (tier(line) - FIRST[DigArt::stage(tier(line))]);
}

void RigDrawing::tank() {
	static constexpr std::array<const char*, 3> NAMES = {"tank0", "tank1", "tank2"};
	static constexpr std::array<double, 3> WIDTHS = {0.18, 0.4, 0.22};
	const int stage = DigArt::stage(tier(Line::TANK));
	// A missing picture leaves the tank out.
	if (const TextureRef tank = DigArt::look(NAMES[stage])) picture(tank, at_.stood(tank, 0.3, 0.9, WIDTHS[stage] * grown(Line::TANK)));
}

void RigDrawing::roof() {
	if (const TextureRef cooler = DigArt::prop("cooler"); tier(Line::COOLER) > 0) {
		// Hulls differ in where they are flat, so the cooler takes its height from the look of the
		// hull.
		const double deck = DECKS[DigArt::rig_look(tier(Line::HULL))];
		picture(cooler, at_.stood(cooler, 0.2, deck, 0.24 * (0.85 + 0.035 * tier(Line::COOLER))));
	}
	// Only the first stage carries its box on the roof; from the next one on trailer() draws the
	// cargo bay.
	const TextureRef box = DigArt::stage(tier(Line::CARGO)) == 0 ? DigArt::look("bay0") : nullptr;
	if (box) picture(box, at_.stood(box, 0.56, 0.06, 0.15 * grown(Line::CARGO)));

	const int lamps = DigArt::stage(tier(Line::LAMP));
	// The last stage has a light bar. If its picture is missing, bar stays null and the plain lamp
	// below stands in.
	const TextureRef lamp_picture = DigArt::prop("lamp"), bar = lamps == 2 ? DigArt::look("lightbar") : nullptr;
	if (bar) {
		const Rect r = at_.stood(bar, 0.69, 0.09, 0.13 * grown(Line::LAMP));
		picture(bar, r);
		for (int k = 0; k < 3; ++k) glare(r.position + r.size * Vec2(0.78, 0.18 + 0.27 * k), r.size.x / 2);
	} else {
		lamp(lamp_picture, 0.71, 0.1, 0.19 * grown(Line::LAMP), 0.11);
	}
	// From the second stage on there is a lower lamp too, also beside the bar.
	if (lamps > 0) lamp(lamp_picture, 0.9, 0.5, 0.15, 0.09);
}

void RigDrawing::lamp(const TextureRef& lamp, double x, double y, double width, double reach) {
	const Rect r = at_.stood(lamp, x, y, width);
	picture(lamp, r);
	glare(r.position + r.size * Vec2(0.75, 0.42), reach * at_.body.size.x);
}

void RigDrawing::glare(const Vec2& at, double radius) {
	// light_ is clear in a wreck, which therefore casts no glare.
	if (light_.a <= 0) return;
	glow(at, Vec2(2 * radius), light_.with_alpha(0.45));
	glow(at, Vec2(0.9 * radius), WHITE.with_alpha(0.6));
}

void RigDrawing::ornament() {
	static constexpr std::array<const char*, 8> NAMES = {"orn0", "orn1", "orn2", "orn3", "orn4", "orn5", "orn6", "orn7"};
	const int which = game_.look.ornament;
	// Any number outside the table means that no ornament is worn.
	if (which < 0 || which >= int(NAMES.size())) return;
	if (const TextureRef painted = DigArt::look(NAMES[which])) {
		// It nods on its spring.
		const Rect r = at_.stood(painted, 0.4, 0.09, 0.17);
		// The origin is the middle of the picture's lower edge, so it rocks about its foot and not
		// about its centre.
		canvas_.push(Transform2D::of(r.position + r.size * Vec2(0.5, 1),
			2.5 * motion_.squash + 0.04 * std::sin(7 * motion_.t) * std::abs(game_.vel.x)));
		picture(painted, {-r.size * Vec2(0.5, 1), r.size});
		canvas_.pop();
	} else {
		drawn_ornament(which, at_.on_body(0.4, 0.09));
	}
}

void RigDrawing::drawn_ornament(int which, const Vec2& foot) {
	// The unit of all the shapes below; their centre lies 1.4 units above the foot, on which a
	// brass plate rests.
	const double r = 0.07 * T;
	const Vec2 at = foot - Vec2(0, 1.4 * r);
	auto ball = [&](double x, double y, double size, const Color& color) { canvas_.circle(at + Vec2(x, y) * r, size * r, color * tint_); };
	auto box = [&](double x, double y, double w, double h, const Color& color) {
		canvas_.rect({at + Vec2(x - w / 2, y - h / 2) * r, Vec2(w, h) * r}, color * tint_);
	};
	canvas_.rect({foot - Vec2(1.2 * r, 0.3 * r), Vec2(2.4, 0.4) * r}, BRASS * tint_);
	switch (which) {
	case 0: ball(0, 0.2, 0.9, {1, 0.82, 0.1}), ball(0.5, -0.8, 0.6, {1, 0.82, 0.1}), box(1.2, -0.75, 0.5, 0.25, {1, 0.45, 0.05}); break;
	case 1: ball(0, 0, 1.1, {0.72, 0.5, 0.32}), ball(0.1, 0.1, 0.75, {0.9, 0.74, 0.52}), ball(0.15, 0.15, 0.4, {0.6, 0.38, 0.24}); break;
	case 2:
		for (double x : {-0.6, 0.6}) box(x, 0.2 * x, 1, 1, WHITE), ball(x, 0.2 * x, 0.18, DARK);
		break;
	case 3: box(0, 0.4, 1.3, 1.2, {0.85, 0.2, 0.15}), box(0, -0.6, 0.9, 0.8, {0.25, 0.5, 0.8}), ball(0.2, -0.6, 0.2, {1, 0.85, 0.2}); break;
	case 4: triangle(at + Vec2(-0.7, 0.9) * r, at + Vec2(0.7, 0.9) * r, at + Vec2(0.3, -1.5) * r, Color(0.85, 0.8, 0.7) * tint_,
		WHITE * tint_); break;
	case 5: triangle(at + Vec2(-0.6, 0.9) * r, at + Vec2(0.6, 0.9) * r, at + Vec2(0, -1.6) * r, Color(0.5, 0.25, 0.9) * tint_,
		Color(0.9, 0.7, 1) * tint_); break;
	case 6: ball(0, 0, 0.9, {1, 0.8, 0.25}), box(0, 0, 0.3, 1.8, DARK); break;
	default: box(0, 0.6, 0.2, 1.2, {0.25, 0.3, 0.2}), ball(0, -0.5, 0.8, {0.32, 0.08, 0.08}), ball(0, -0.5, 0.4, {0.7, 0.2, 0.12}); break;
	}
}

void RigDrawing::badges() {
	// Counts only the marks that are held, so the badges close up: marks 1 and 4 alone stand at
	// 0.15 and 0.24.
	int place = 0;
	for (int mark = 0; mark < int(DigData::MARKS.size()); ++mark)
		if (game_.has_mark(mark)) badge(mark, at_.on_body(0.15 + 0.09 * place++, 0.86));
}

void RigDrawing::badge(int mark, const Vec2& at) {
	const double r = 0.048 * T, pen = 0.22 * r;
	const Color gold = PALE_GOLD * tint_;
	canvas_.circle(at, 1.2 * r, BRASS * tint_);
	canvas_.circle(at, r, DARK * tint_);
	// Takes at most four corners, the size of the array; a triangle passes on just its three.
	auto shape = [&](std::initializer_list<Vec2> corners) {
		std::array<Vec2, 4> points;
		size_t count = 0;
		for (const Vec2& corner : corners) points[count++] = at + corner * r;
		canvas_.polygon(std::span(points).first(count), gold);
	};
	auto stroke = [&](std::array<Vec2, 3> points) {
		for (Vec2& point : points) point = at + point * r;
		canvas_.polyline(points, gold, pen);
	};
	switch (mark) {
	case DigMine::PACKER: shape({{-0.45, -0.45}, {0.45, -0.45}, {0.45, 0.45}, {-0.45, 0.45}}); break;
	case DigMine::OLD_HAND: canvas_.ring(at, 0.5 * r, gold, pen); break;
	// The dark disc laid off centre over the golden one leaves a crescent.
	case DigMine::LIGHT_SLEEPER: canvas_.circle(at, 0.6 * r, gold), canvas_.circle(at + Vec2(0.28, -0.12) * r, 0.5 * r, DARK * tint_);
		break;
	case DigMine::PROSPECTOR: shape({{0, -0.65}, {0.5, 0}, {0, 0.65}, {-0.5, 0}}); break;
	case DigMine::GEOLOGIST: shape({{0, -0.6}, {0.6, 0.45}, {-0.6, 0.45}}); break;
	case DigMine::COLD_BLOOD:
		canvas_.line(at - Vec2(0.55, 0) * r, at + Vec2(0.55, 0) * r, gold, pen),
			canvas_.line(at - Vec2(0, 0.55) * r, at + Vec2(0, 0.55) * r, gold, pen);
		break;
	case DigMine::WINCHMAN: canvas_.line(at - Vec2(0, 0.65) * r, at, gold, pen),
		canvas_.arc(at + Vec2(0, 0.2) * r, 0.35 * r, -0.3 * PI, PI, gold, pen); break;
	// Marks without a case of their own get a chevron.
	default: stroke({Vec2(-0.5, 0.3), Vec2(0, -0.35), Vec2(0.5, 0.3)}); break;
	}
}

void RigDrawing::radar() {
	const int radar = tier(Line::RADAR);  // as it was bought
	if (radar == 0) return;
	const Vec2 foot = at_.on_body(0.47, 0.06), head = foot - Vec2(0, T * (0.18 + 0.03 * radar));
	// Swings 0.35 radians to either side, about once in 2.6 s.
	const double half = T * (0.07 + 0.01 * radar), turn = 0.35 * std::sin(2.4 * motion_.t);
	canvas_.line(foot, head, Color(0.3, 0.32, 0.36) * tint_, 5);
	canvas_.line(foot - Vec2(1, 0), head - Vec2(1, 0), Color(0.7, 0.73, 0.78) * tint_, 1.6);
	const TextureRef dish = DigArt::prop("dish");
	const Vec2 size = Vec2(2, 2 * RigFrame::aspect(dish)) * half;
	canvas_.push(Transform2D::of(head, turn));
	picture(dish, {-size * Vec2(0.5, 0.95), size});
	canvas_.pop();
	// A wreck has no light of its own, so its blinker falls back to green.
	const Color color = light_.a > 0 ? light_ : Color(0.4, 1, 0.6);
	const double lit = 0.5 + 0.5 * std::sin(6 * motion_.t);
	// The upward direction turned by the same angle as the dish, which keeps the light at the
	// dish's tip as it swings.
	const Vec2 at = head + Vec2(std::sin(turn), -std::cos(turn)) * (0.95 * half);
	glow(at, Vec2(26), color.with_alpha(0.6 * lit));
	canvas_.circle(at, 4.5, color.with_alpha(lit));
}
