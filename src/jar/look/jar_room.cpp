#include "src/jar/look/jar_room.h"

#include "engine/geometry/texture.h"
#include "engine/ui/page.h"
#include "src/jar/look/jar_paint.h"

static constexpr double ART_SHELF = 2120, ART_FRONT = 2205;  // rows of the picture: see its painter
static constexpr Color SHADE{0.0, 0.07, 0.09};
static constexpr double DIM_TO = 340;
static constexpr double SEAT = 0.28;                         // of the lid's height, above its middle

static TextureRef room_picture() { return Texture::load("assets/jar/room.webp"); }
static TextureRef lid_picture() { return Texture::load("assets/jar/lid.webp"); }

// It covers the page whatever its shape.
static double art_scale(const Vec2& page, double shelf_y) {
	const TextureRef art = room_picture();
	if (!art) return 1;
	return std::max<double>({page.x / art->width(), page.y / art->height(), shelf_y / ART_SHELF, (page.y - shelf_y) / (art->height() - ART_SHELF)});
}

JarRoom::JarRoom() : Control("Room") { fill(); }

void JarRoom::set_shelf(double y, double jar_scale) {
	shelf_y_ = y;
	jar_scale_ = jar_scale;
	redraw();
}

double JarRoom::shelf_depth(const Vec2& page, double shelf_y) { return (ART_FRONT - ART_SHELF) * art_scale(page, shelf_y); }

void JarRoom::draw(Canvas& canvas) {
	if (const TextureRef art = room_picture()) {
		const double scale = art_scale(size(), shelf_y_);
		const Vec2 shown = art->size() * float(scale);
		canvas.picture(art, {{(size().x - shown.x) / 2, shelf_y_ - ART_SHELF * scale}, shown});
	}
	canvas.gradient({0, 0, size().x, shelf_y_}, Color(0.03, 0.02, 0.01, 0.3), Color(0.03, 0.02, 0.01, 0));
	// Behind the bar and the plates the bulbs burn low, for what is written there.
	canvas.gradient({0, 0, size().x, DIM_TO}, SHADE.with_alpha(0.45), SHADE.with_alpha(0));
	for (double grown : {1.0, 0.94, 0.88})
		canvas.ellipse({size().x / 2 - 20, shelf_y_ + 6}, Vec2(530, 34) * float(grown * jar_scale_), Color(0.05, 0.02, 0, 0.2));
}

void JarLid::paint(Canvas& canvas, const Vec2& at, double width) {
	const TextureRef picture = lid_picture();
	if (!picture) return;
	const Vec2 size = picture->size() * float(width / picture->width());
	canvas.picture(picture, {at - size * 0.5f, size});
}

void JarLid::paint(Canvas& canvas, const Vec2& at, double width, int tier) {
	paint(canvas, at, width);
	const TextureRef picture = lid_picture();
	const double height = picture ? width * picture->height() / picture->width() : 0, radius = width * (0.2 + 0.02 * tier);
	const Vec2 seat = at - Vec2(0, SEAT * height + 0.9 * radius);
	canvas.ellipse(seat + Vec2(4, 0.92 * radius), {0.8 * radius, 0.2 * radius}, Color(0.05, 0.02, 0, 0.4));
	JarPaint::beast(canvas, seat, radius, tier);
}

void JarLid::try_close(const Vec2& mouth, double width, double top) {
	const double wide = width / WIDTH;
	const Vec2 blocked(mouth.x, std::min<double>(mouth.y, top - 30));
	auto to = [this](Tween& way, const Vec2& place, double seconds, Ease ease) {
		way.to(*this, &JarLid::position, &JarLid::set_position, place, seconds, ease);
	};
	auto turn = [this](Tween& way, double angle, double seconds) {
		way.together().to(*this, &JarLid::angle, &JarLid::set_angle, angle, seconds, Ease::SINE_IN_OUT);
	};
	Tween& way = *tween();
	to(way, mouth - Vec2(0, 120), 0.45, Ease::SINE_IN_OUT);
	way.together().run(0.45, [this, wide](double share) { set_scale({lerp(1.0, wide, share), lerp(1.0, 0.3 * wide, share)}); }, Ease::SINE_IN_OUT);
	turn(way, 0, 0.45);
	to(way, blocked, 0.18, Ease::SINE_IN);
	to(way, blocked - Vec2(0, 36), 0.12, Ease::SINE_OUT);
	to(way, blocked - Vec2(0, 6), 0.1, Ease::SINE_IN);
	to(way, blocked + Vec2(-30, -24), 0.12, Ease::SINE_IN_OUT);
	turn(way, -0.32, 0.25);
	to(way, blocked + Vec2(-60, -10), 0.25, Ease::SINE_IN);
	turn(way, -0.22, 0.25);
}
