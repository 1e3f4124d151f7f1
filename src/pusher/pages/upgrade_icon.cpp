#include "src/pusher/pages/upgrade_icon.h"

#include "src/ui/ui_kit.h"

using namespace UiKit;

namespace {

const Color STEEL{0.8, 0.82, 0.86}, BRIGHT_STEEL{0.86, 0.88, 0.92};

// What the motifs are made of, on a square of 100 by 100. The same strokes also cast the motif's shadow.
class Pen {
public:
	Pen(Canvas& canvas, bool shadow) : canvas_(canvas), shadow_(shadow) {}

	void line(const Vec2& from, const Vec2& to, const Color& color, double width) { canvas_.line(from, to, tone(color), width); }
	void arc(const Vec2& at, double radius, double from, double to, const Color& color, double width) {
		canvas_.arc(at, radius, from, to, tone(color), width);
	}
	void disc(const Vec2& at, double radius, const Color& color) { canvas_.circle(at, radius, tone(color)); }
	void shape(Canvas::Points points, const Color& color) { canvas_.polygon(points, tone(color)); }
	void slab(const Rect& r, const Color& color, double radius = 0) { canvas_.box({.fill = tone(color), .radius = radius}, r); }
	void frame(const Rect& r, const Color& color, double radius, double width) {
		canvas_.box({.border = width, .border_color = tone(color), .radius = radius}, r);
	}
	void text(const char* text, const Vec2& at, double size, const Color& color, const Color& edge) {
		canvas_.text(text, at, {.size = size, .color = tone(color), .outline = 7, .outline_color = tone(edge)}, Across::CENTER);
	}

	void coin(const Vec2& at, double radius, const Color& color = GOLD) {
		disc(at + Vec2(0, 0.16 * radius), radius, color.darkened(0.35));
		disc(at, radius, color);
		if (!shadow_) canvas_.ring(at, 0.72 * radius, color.darkened(0.22), std::max(1.5, 0.12 * radius));
	}
	void star(const Vec2& at, double radius, const Color& color, int points = 5, double waist = 0.45) {
		std::vector<Vec2> corners;
		for (int i = 0; i < 2 * points; ++i)
			corners.push_back(at + toward(PI * i / points - PI / 2) * (i % 2 ? waist * radius : radius));
		shape(corners, color);
	}
	void arrow(const Vec2& from, const Vec2& to, const Color& color) {
		line(from, to, color, 6);
		head(to, to - from, color);
	}
	void head(const Vec2& tip, const Vec2& along, const Color& color) {
		const Vec2 d = normalized(along), side(-d.y, d.x);
		shape(std::array{tip + d * 7.0, tip - d * 7.0 + side * 10.0, tip - d * 7.0 - side * 10.0}, color);
	}
	static Vec2 toward(double angle) { return {std::cos(angle), std::sin(angle)}; }

private:
	Canvas& canvas_;
	bool shadow_;

	Color tone(const Color& color) const { return shadow_ ? BLACK.with_alpha(0.22 * color.a) : color; }
};

// ---- The machine

void glass(Pen& p) {
	const Rect pane(30, 24, 40, 54);
	p.slab(pane, {0.7, 0.93, 1.0, 0.9}, 5);
	p.frame(pane, CREAM, 5, 3);
	p.line({38, 44}, {50, 32}, WHITE.with_alpha(0.9), 4);
	p.line({40, 58}, {60, 38}, WHITE.with_alpha(0.6), 3);
}

void widen(Pen& p) {
	p.slab({20, 60, 60, 11}, GLASS, 5.5);
	for (double x : {24, 76}) p.arrow({50, 41}, {x, 41}, CREAM);
	p.coin({50, 41}, 11);
}

void stroke(Pen& p) {
	p.slab({20, 36, 20, 30}, INK, 4);
	p.slab({40, 46, 24, 10}, STEEL, 2);
	p.slab({62, 34, 14, 34}, CREAM, 4);
	p.arrow({40, 26}, {70, 26}, GOLD);
}

void speed(Pen& p) {
	p.arc({65, 56}, 9, -0.5 * PI, 0.5 * PI, CREAM, 5);
	p.slab({29, 43, 37, 32}, CREAM, 9);
	p.slab({33, 47, 29, 8}, {0.35, 0.2, 0.12}, 4);
	for (double x : {40, 55}) {
		p.arc({x, 33}, 4, -0.5 * PI, 0.5 * PI, WHITE.with_alpha(0.85), 3.5);
		p.arc({x, 25}, 4, 0.5 * PI, 1.5 * PI, WHITE.with_alpha(0.85), 3.5);
	}
}

void bumpers(Pen& p) {
	for (double x : {26, 74}) {
		p.slab({x - 6, 26, 12, 48}, {0.92, 0.18, 0.26}, 6);
		p.slab({x - 6.5, 46, 13, 6}, CREAM, 2);
		for (double y : {26, 74}) p.disc({x, y}, 5.5, BRIGHT_STEEL);
	}
	const Vec2 middle(52, 52);
	p.arc(middle, 15, 1.15 * PI, 1.85 * PI, GOLD, 4);
	p.head(middle + Pen::toward(1.15 * PI) * 15.0, {-0.4, 1}, GOLD);
	p.coin({62, 56}, 8);
	for (double y : {44, 50, 56}) p.line({68, y}, {71, y}, WHITE.with_alpha(0.8), 2.5);
}

void rush(Pen& p) {
	const Vec2 middle(50, 54);
	const double now = -PI / 2 + 0.6 * PI;
	p.slab({45, 17, 10, 12}, BRIGHT_STEEL, 2);
	p.slab({41, 14, 18, 7}, RED, 3);
	p.disc(middle, 28, GOLD.darkened(0.15));
	p.disc(middle, 23.5, CREAM);
	std::vector<Vec2> gone{middle};
	for (int i = 0; i <= 8; ++i) gone.push_back(middle + Pen::toward(lerp(-PI / 2, now, i / 8.0)) * 22.0);
	p.shape(gone, GOLD);
	for (int hour = 0; hour < 12; ++hour) {
		const Vec2 out = Pen::toward(TAU * hour / 12);
		p.line(middle + out * 18.0, middle + out * 21.5, INK_SOFT, 2);
	}
	p.line(middle, middle + Pen::toward(now) * 17.0, RED_DARK, 4);
	p.disc(middle, 4, RED_DARK);
	for (double y : {46, 54, 62}) p.line({13, y}, {y == 54 ? 18.5 : 20, y}, WHITE.with_alpha(0.7), 3);
}

// ---- Coins

void big(Pen& p) {
	p.coin({32, 65}, 10);
	p.coin({56, 47}, 25, {0.9, 0.92, 0.95});
	p.star({56, 47}, 13, TEAL);
}

void specials(Pen& p) {
	const Vec2 middle(50, 41), knot(50, 54);
	for (double side : {-9, 9}) {
		auto at = [&](double aside, double down) { return knot + Vec2(side * aside, down); };
		p.shape(std::array{at(0.4, 0), at(1.7, 29), at(1, 24), at(0.2, 29)}, RED);
	}
	for (int i = 0; i < 10; ++i) p.disc(middle + Pen::toward(TAU * i / 10) * 17.0, 6, RED);
	p.disc(middle, 16, GOLD);
	p.star(middle, 11, RED_DARK);
}

void magnet(Pen& p) {
	p.arc({50, 40}, 17, PI, TAU, RED, 13);
	for (double x : {26.5, 60.5}) {
		p.slab({x, 39.5, 13, 10}, RED);
		p.slab({x, 49, 13, 9}, BRIGHT_STEEL, 2);
	}
	for (double x : {43, 50, 57}) p.line({x, 54}, {x, 61}, WHITE.with_alpha(0.8), 3);
	p.coin({50, 73}, 10);
}

void combo(Pen& p) {
	for (int i = 0; i < 4; ++i) p.coin({25 + 14 * i, 73 - 3 * i}, 6 + 1.5 * i);
	p.text("x5", {50, 54}, 38, PINK, CREAM);
	for (double y : {50, 57, 64}) p.line({77, y}, {83, y - 4}, CREAM, 2.5);
}

void lucky(Pen& p) {
	p.coin({49, 53}, 27);
	p.text("7", {49, 68}, 42, RED, CREAM);
	p.star({75, 30}, 9, CREAM);
	p.star({24, 32}, 6, CREAM);
}

// ---- All at once

void jolt(Pen& p) {
	p.star({50, 50}, 33, GOLD, 8, 0.6);
	p.slab({45.5, 31, 9, 23}, RED_DARK, 3);
	p.disc({50, 63}, 5.5, RED_DARK);
}

void rain(Pen& p) {
	for (int i = 0; i < 5; ++i) {
		const Vec2 at(26 + 12 * i, i % 2 ? 70 : 62);
		p.line(at + Vec2(2, -14), at + Vec2(-1, -8), WHITE.with_alpha(0.55), 2.5);
		p.coin(at, 5.5);
	}
	for (const Vec2& at : {Vec2(38, 81), Vec2(61, 83)}) p.coin(at, 5);
	struct Puff {
		Vec2 at;
		double radius;
	};
	for (const Puff& puff : {Puff{{32, 41}, 11}, {{47, 32}, 15}, {{65, 39}, 12}, {{42, 44}, 10}, {{57, 45}, 10}})
		p.disc(puff.at, puff.radius, CREAM);
	p.arc({47, 32}, 10, 1.1 * PI, 1.5 * PI, WHITE.with_alpha(0.9), 3);
}

// ---- Money

void rebate(Pen& p) {
	const double end = 2.2 * PI;
	p.coin({50, 52}, 16);
	p.arc({50, 52}, 27, 0.75 * PI, end, CREAM, 7);
	p.head(Vec2(50, 52) + Pen::toward(end) * 27.0, Pen::toward(end + PI / 2), CREAM);
}

void cash_drawer(Pen& p) {
	p.slab({22, 30, 56, 20}, INK, 5);
	p.slab({30, 37, 40, 5}, CREAM_DIM, 2);
	p.slab({18, 50, 64, 24}, STEEL, 5);
	p.slab({24, 54, 52, 14}, GLASS, 3);
	for (double x : {34, 50, 66}) p.coin({x, 58}, 8);
}

void zoning(Pen& p) {
	p.slab({26, 22, 36, 52}, CREAM, 4);
	for (double y : {32, 40, 48}) p.line({32, y}, {56, y}, INK_SOFT, 3);
	p.disc({46, 62}, 8, RED);
	p.star({46, 62}, 5.5, CREAM);
	p.arrow({72, 30}, {72, 64}, GOLD);
}

void catcher(Pen& p) {
	const double end = 1.9 * PI;
	p.arc({50, 46}, 20, 1.05 * PI, end, CREAM, 5);
	p.head(Vec2(50, 46) + Pen::toward(end) * 20.0, {0.7, 0.9}, CREAM);
	for (const Vec2& at : {Vec2(36, 62), Vec2(50, 59), Vec2(64, 62)}) p.coin(at, 7.5);
	p.shape(std::array{Vec2(22, 62), Vec2(78, 62), Vec2(72, 78), Vec2(28, 78)}, STEEL);
	p.shape(std::array{Vec2(26, 66), Vec2(74, 66), Vec2(71, 74), Vec2(29, 74)}, {0.62, 0.64, 0.7});
	p.line({22, 62}, {78, 62}, CYAN, 2.5);
}

void loan(Pen& p) {
	for (double y : {62, 53, 44, 35}) {
		p.slab({26, y + 2, 34, 8}, GOLD.darkened(0.25), 4);
		p.slab({26, y, 34, 7}, GOLD, 4);
	}
	p.slab({62, 36, 18, 6}, CREAM, 2);
	p.slab({68, 30, 6, 18}, CREAM, 2);
}

const std::map<Id, void (*)(Pen&)> MOTIFS = {
	{"glass", glass}, {"widen", widen}, {"stroke", stroke}, {"speed", speed}, {"bumpers", bumpers}, {"rush", rush},
	{"big", big}, {"specials", specials}, {"magnet", magnet}, {"combo", combo}, {"lucky", lucky}, {"jolt", jolt},
	{"rain", rain}, {"rebate", rebate}, {"float", cash_drawer}, {"zoning", zoning}, {"loan", loan}, {"catcher", catcher},
};

}  // namespace

UpgradeIcon::UpgradeIcon(Id card, double side) : card_(card) {
	set_least(Vec2(side));
	set_fit(Fit::FILL, Fit::CENTER);
}

std::unique_ptr<UpgradeIcon> UpgradeIcon::badge(Id card, int level, double side) {
	auto made = std::make_unique<UpgradeIcon>(card, side);
	if (level < 2) return made;
	const TextStyle style{.size = std::max(std::floor(side * 0.34), 14.0), .color = GOLD, .outline = 7, .outline_color = INK};
	Label& count = made->make<Label>("x" + std::to_string(level), style);
	count.set_align(Across::RIGHT, Down::BOTTOM);
	count.fill();
	return made;
}

void UpgradeIcon::draw(Canvas& canvas) {
	const auto known = MOTIFS.find(card_);
	const auto motif = known == MOTIFS.end() ? loan : known->second;
	const double side = std::min(size().x, size().y);
	auto disc = [&](double radius, const Color& color, double gloss) {
		canvas.box({.fill = color, .gloss = gloss, .radius = radius}, Rect(50, 50, 0, 0).grown(radius));
	};
	canvas.push(Transform2D::of((size() - Vec2(side)) / 2.0f, 0, Vec2(side / 100)));
	canvas.circle({50, 53}, 49, BLACK.with_alpha(0.25));
	disc(48, RED_DARK, 0.1);
	disc(44, CREAM, 0.12);
	disc(39.5, TEAL.darkened(0.35), 0);
	canvas.push(Transform2D::of({0, 1}));
	disc(38.5, TEAL, 0.16);
	canvas.pop();
	canvas.arc(Vec2(50), 34, 1.1 * PI, 1.45 * PI, WHITE.with_alpha(0.3), 4);

	Pen shadow(canvas, true), pen(canvas, false);
	canvas.push(Transform2D::of({0, 2.5}));
	motif(shadow);
	canvas.pop();
	motif(pen);
	canvas.pop();
}
