#include "src/dig/yard/garage_face.h"

#include "engine/base/text.h"
#include "src/dig/art/dig_art.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr double RIM = 4;  // of the plate below stays free of the veil

GarageFace::GarageFace(Kind kind, int index) : Control("Face"), kind_(kind), index_(index) { fill(); }

void GarageFace::show(bool lit, bool locked) {
	if (std::exchange(lit_, lit) != lit || std::exchange(locked_, locked) != locked) redraw();
}

// ---- What hangs there

static void draw_none(Canvas& canvas, const Vec2& at) {
	canvas.ring(at, 36, CREAM_DIM, 5);
	canvas.line(at + Vec2(-25, 25), at + Vec2(25, -25), CREAM_DIM, 5);
}

// In place of a picture that isn't there.
static void draw_medal(Canvas& canvas, const Vec2& at, std::string_view name) {
	constexpr double RADIUS = 40;
	const double size = std::floor(0.9 * RADIUS);
	canvas.circle(at, RADIUS + 5, INK);
	canvas.circle(at, RADIUS, GOLD.darkened(0.25));
	canvas.circle(at, 0.82 * RADIUS, GOLD);
	canvas.text(name.substr(0, 1), at + Vec2(0, 0.36 * size), {.size = size, .color = INK}, Across::CENTER);
}

// The louder, the more of them.
static void draw_waves(Canvas& canvas, const Vec2& mouth, int count) {
	for (int i = 0; i < count; ++i) canvas.arc(mouth, 22 + 8 * i, -0.7, 0.7, WHITE.with_alpha(0.55 - 0.1 * i), 3);
}

void GarageFace::draw_sample(Canvas& canvas) const {
	static constexpr const char* PICTURES[] = {"paint%d", "orn%d", "horn%d", "mark%d"};
	static_assert(std::size(PICTURES) == NONE);
	const Vec2 middle = size() / 2.0;
	if (kind_ == NONE) return draw_none(canvas, middle);
	const TextureRef picture = DigArt::look(Text::filled(PICTURES[kind_], index_));
	if (!picture) return kind_ == ORNAMENT ? draw_medal(canvas, middle, DigData::ORNAMENTS[index_].name) : void();

	const double side = 0.88 * std::min(size().x, size().y);
	const Vec2 at = middle - Vec2(side / 2) - Vec2(kind_ == HORN ? 12 : 0, 0);
	canvas.picture(picture, {at, Vec2(side)});
	if (kind_ == HORN) draw_waves(canvas, middle + Vec2(22, -4), index_ + 1);
}

// ---- What keeps it from being worn

static void draw_padlock(Canvas& canvas, const Vec2& at) {
	canvas.arc(at + Vec2(0, -4), 13, PI, TAU, CREAM_DIM, 6);
	canvas.box({.fill = CREAM_DIM, .radius = 6}, {at + Vec2(-20, -4), {40, 32}});
	canvas.circle(at + Vec2(0, 10), 4.5, INK);
}

void GarageFace::draw(Canvas& canvas) {
	draw_sample(canvas);
	const double veil = locked_ ? 0.72 : kind_ == BADGE && !lit_ ? 0.5 : 0;
	if (veil > 0) canvas.box({.fill = Color(0.03, 0.035, 0.08, veil), .radius = 14}, own_rect().grown(-RIM));
	if (locked_) draw_padlock(canvas, size() / 2.0);
	else if (lit_ && kind_ != BADGE) canvas.box({.border = RIM, .border_color = GOLD, .radius = 18}, own_rect());
}
