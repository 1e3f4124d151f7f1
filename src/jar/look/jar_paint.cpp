#include "src/jar/look/jar_paint.h"

#include "engine/geometry/sprites.h"
#include "src/jar/sheet/beast_sheet.h"

using BeastSheet::Eye;

namespace {

constexpr Color SHADOW{0.08, 0.04, 0.02, 0.3}, LASH{0.08, 0.05, 0.04, 0.95}, WHITE_OF_EYE{0.97, 0.95, 0.9};
constexpr Color SWEAT_DROP{0.55, 0.82, 1.0, 0.9};

struct Beast {
	TextureRef picture, fur[2];
};
struct Pictures {
	TextureRef bead;
	Beast beasts[JarLadder::COUNT];
};

const Pictures& pictures() {
	static const Pictures all = [] {
		const Sprites& sprites = Sprites::load(BeastSheet::ATLAS);
		Pictures all{.bead = sprites.find("bead")};
		for (int tier = 0; tier < JarLadder::COUNT; ++tier) {
			const std::string name = JarLadder::STEPS[tier].id;
			all.beasts[tier] = {sprites.find(name), {sprites.find(name + "_0"), sprites.find(name + "_1")}};
		}
		return all;
	}();
	return all;
}

int on_ladder(int tier) { return std::clamp(tier, 0, JarLadder::TOP); }
Rect around(const Vec2& at, double radius) { return {at - Vec2(radius), Vec2(radius * 2)}; }
void bead(Canvas& canvas, const Vec2& at, double radius) { canvas.picture(pictures().bead, around(at, radius)); }

// One eye of a face that is being drawn.
struct Drawn {
	Canvas& canvas;
	Vec2 at;
	double e;        // its radius
	double inward;   // 1: the face's middle is to its right
	TextureRef fur;

	double width(double share) const { return std::max(1.5, share * e); }
	void stroke(std::initializer_list<Vec2> points, double share) const {
		std::vector<Vec2> placed;
		for (const Vec2& point : points) placed.push_back(at + point * float(e));
		canvas.polyline(placed, LASH, width(share));
	}
	void closed() const { canvas.arc(at - Vec2(0, 0.35 * e), 0.95 * e, 0.35, PI - 0.35, LASH, width(0.26)); }
	void smiling() const { canvas.arc(at + Vec2(0, 0.45 * e), 0.9 * e, PI + 0.4, TAU - 0.4, LASH, width(0.28)); }
	void squeezed() const { stroke({{0.8 * inward, -0.6}, {-0.6 * inward, 0}, {0.8 * inward, 0.6}}, 0.26); }
	void staring(const Vec2& gaze) const {
		canvas.circle(at, 1.12 * e, WHITE_OF_EYE);
		bead(canvas, at + gaze * float(0.25 * e), 0.66 * e);
	}
	void worried() const {
		bead(canvas, at - Vec2(0, 0.3 * e), 0.92 * e);
		stroke({{-inward, -1.45}, {0.9 * inward, -2.0}}, 0.3);
	}
	// Its lid is half a circle of the fur that the eye lies in, and hangs on the outer side.
	void heavy() const {
		bead(canvas, at + Vec2(0, 0.2 * e), e);
		std::vector<Vec2> lid, part;
		for (int i = 0; i <= 12; ++i) {
			const double angle = PI * i / 12 - 0.28 * inward;
			lid.push_back(Vec2(-std::cos(angle), 0.12 - std::sin(angle)) * 1.25f);
		}
		for (Vec2& point : lid) {
			part.push_back(Vec2(0.5) + point / float(2 * BeastSheet::FUR_REACH));
			point = at + point * float(e);
		}
		canvas.polygon(lid, part, fur);
		stroke({{-1.1, 0.14 + 0.3 * inward}, {1.1, 0.14 - 0.3 * inward}}, 0.2);
	}
};

void drop_of_sweat(Canvas& canvas, const Vec2& at, double size) {
	std::vector<Vec2> drop = {at - Vec2(0, 1.8 * size)};
	for (int i = 0; i < 9; ++i) {
		const double angle = PI * lerp(-0.15, 1.15, i / 8.0);
		drop.push_back(at + Vec2(std::cos(angle), std::sin(angle)) * float(size));
	}
	canvas.polygon(drop, SWEAT_DROP);
	canvas.circle(at + Vec2(-0.3, -0.2) * float(size), 0.3 * size, WHITE.with_alpha(0.8));
}

}  // namespace

void JarPaint::beast(Canvas& canvas, const Vec2& at, double radius, int tier, const Color& tint) {
	canvas.picture(pictures().beasts[on_ladder(tier)].picture, around(at, radius * BeastSheet::REACH), tint);
}

void JarPaint::shadow(Canvas& canvas, const Vec2& at, double radius) {
	canvas.circle(at + Vec2(0.06, 0.1) * float(radius), 0.98 * radius, SHADOW);
}

void JarPaint::unmade(Canvas& canvas, const Vec2& at, double radius, int tier) { beast(canvas, at, radius, tier, {0.1, 0.05, 0.03, 0.78}); }

void JarPaint::face(Canvas& canvas, const Vec2& at, double radius, int tier, Mood mood, const Vec2& gaze) {
	if (mood == Mood::NEUTRAL) return;
	tier = on_ladder(tier);
	const Eye(&eyes)[2] = BeastSheet::BEASTS[tier].eyes;
	for (int i : {0, 1}) {
		const Drawn eye{canvas, at + eyes[i].at * float(radius), eyes[i].r * radius, i == 0 ? 1.0 : -1.0, pictures().beasts[tier].fur[i]};
		canvas.picture(eye.fur, around(eye.at, eye.e * BeastSheet::FUR_REACH));
		switch (mood) {
		case Mood::GLANCE: bead(canvas, eye.at + gaze * float(0.32 * eye.e), eye.e); break;
		case Mood::BLINK: eye.closed(); break;
		case Mood::HAPPY: eye.smiling(); break;
		case Mood::SQUASHED: eye.squeezed(); break;
		case Mood::WIDE: eye.staring(gaze); break;
		case Mood::SLUMP: eye.heavy(); break;
		default: eye.worried();
		}
	}
	const double side = eyes[1].at.x > 0 ? 1 : -1;
	if (mood == Mood::SWEAT) drop_of_sweat(canvas, at + Vec2(0.62 * side, -0.58) * float(radius), std::max(5.0, 0.11 * radius));
}

const Color& JarPaint::fur(int tier) { return BeastSheet::BEASTS[on_ladder(tier)].fur; }

void JarPaint::dashes(Canvas& canvas, const Vec2& from, const Vec2& to, const Color& color, double width, double dash) {
	const double length = glm::length(to - from);
	if (length <= 0) return;
	const Vec2 way = (to - from) / float(length);
	for (double at = 0; at < length; at += 2 * dash)
		canvas.line(from + way * float(at), from + way * float(std::min(length, at + dash)), color, width);
}

Vec2 JarPaint::gaze(const Vec2& from, const Vec2& to) {
	const Vec2 way = to - from;
	if (glm::length(way) < 1) return {0, 0};
	const double angle = std::round(std::atan2(way.y, way.x) / (PI / 4)) * (PI / 4);
	return {std::cos(angle), std::sin(angle)};
}
