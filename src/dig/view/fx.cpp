/*
 * Moves and draws small particles kept in a ring of N slots. The effects choose places, ways,
 * lives and sizes at random and hand them to `spawn`, which takes the next slot even if its
 * particle still lives. `live_` counts the living, so that frames run only while there are some. y
 * grows downward, so angles between -PI and 0 fly up.
 */
#include "src/dig/view/fx.h"

#include "src/dig/art/dig_art.h"

Fx::Fx(std::string name) : CanvasItem(std::move(name)) { set_frames(false); }

Vec2 Fx::around(const Vec2& at, double x, double y) {
	// In a statement of its own, because C++ leaves the order of arguments open: this way x is
	// drawn before y with every compiler.
	const double dx = rand(-x, x);
	return at + Vec2(dx, rand(-y, y));
}

// The way and the speed are drawn in this order.
Vec2 Fx::thrown(double from, double to, double slow, double fast) {
	const double angle = rand(from, to);
	return Vec2(std::cos(angle), std::sin(angle)) * rand(slow, fast);
}

void Fx::burst(const Vec2& at, const Color& tint, int count, double speed, double scale) {
	for (int i = 0; i < count; ++i) {
		const Vec2 from = around(at, 30, 30), v = thrown(-PI, 0.2, 0.3 * speed, speed);
		spawn(CHIP, from, v, {0.45, 0.9}, {16 * scale, 34 * scale}, tint.lightened(rand(-0.15, 0.2)));
	}
}

void Fx::embers(const Vec2& at, const Color& color, int count) {
	for (int i = 0; i < count; ++i) spawn(EMBER, at, thrown(-PI, PI, 80, 420), {0.3, 0.7}, {10, 22}, color);
}

void Fx::dust(const Vec2& at, const Color& color, int count) {
	for (int i = 0; i < count; ++i) {
		const Vec2 from = around(at, 40, 30);
		spawn(DUST, from, around({0, -50}, 60, 40), {0.6, 1.1}, {80, 150}, color);
	}
}

void Fx::cloud(const Vec2& at, const Color& color, int count) {
	for (int i = 0; i < count; ++i) {
		const Vec2 from = around(at, 50, 40);
		spawn(CLOUD, from, around({0, -10}, 40, 20), {1.6, 2.6}, {140, 240}, color);
	}
}

void Fx::blaze(const Vec2& at) {
	constexpr double THICK = 2.6;  // times as dense as dust
	for (int i = 0; i < 10; ++i)
		spawn(DUST, around(at, 130, 110), thrown(-PI, PI, 40, 220), {0.8, 1.5}, {170, 300}, Color(0.3, 0.27, 0.25, 0.7 * THICK));
	for (int i = 0; i < 22; ++i) {
		const Color fire = lerp(Color(1, 0.8, 0.3), Color(0.95, 0.25, 0.04), rand(0, 1));
		// Dust shows 0.35 of its alpha at the start, so 2.6 makes 0.91 here, and about 0.64 for
		// the smoke above.
		spawn(DUST, around(at, 50, 50), thrown(-PI, PI, 150, 800), {0.3, 0.65}, {170, 320}, fire.with_alpha(THICK));
	}
}

void Fx::splash(const Vec2& at, const Color& color, int count) {
	// Upward in a fan that stays 27 degrees clear of the level on both sides.
	for (int i = 0; i < count; ++i) spawn(CHIP, at, thrown(-0.85 * PI, -0.15 * PI, 120, 320), {0.3, 0.6}, {8, 14}, color);
}

void Fx::grit(const Vec2& at, const Vec2& away, const Color& color, int count) {
	const Vec2 aside(-away.y, away.x);
	for (int i = 0; i < count; ++i) {
		const Vec2 way = away + aside * rand(-0.7, 0.7) + Vec2(0, -0.45);
		// `way` isn't brought to length 1, so its length scales the speed. For `away` = (1, 0),
		// its y lies between -1.15 and 0.25: mostly upward.
		const Vec2 v = way * rand(160, 420);
		spawn(CHIP, at, v, {0.3, 0.55}, {7, 14}, color.lightened(rand(-0.2, 0.15)));
	}
}

void Fx::sift(const Vec2& at, const Color& color) { spawn(SIFT, at, around({0, 50}, 10, 30), {0.8, 1.4}, {5, 10}, color); }

void Fx::spawn(Kind kind, const Vec2& at, const Vec2& v, Span life, Span size, const Color& color) {
	Particle& p = all_[next_];
	next_ = (next_ + 1) % N;
	// Must come before the slot is overwritten: replacing a living particle leaves the count as it
	// is, filling a dead slot adds one.
	live_ += !p.alive();
	p = {at, v, static_cast<float>(rand(life.from, life.to)), 0, static_cast<float>(rand(size.from, size.to)), color, kind};
	set_frames(true);
}

void Fx::frame(double delta) {
	for (Particle& p : all_) {
		if (!p.alive()) continue;
		p.age += static_cast<float>(delta);
		// A particle is counted off in the frame it dies; later frames skip it, so it can't be
		// counted twice.
		if (p.alive()) move(p, delta);
		else --live_;
	}
	if (!live_) set_frames(false);
	// Also after the last one died, to wipe its picture.
	redraw();
}

void Fx::move(Particle& p, double delta) {
	constexpr double FALL[] = {1900, 0, 0, 0, 300}, DRAG[] = {0, 2.2, 1.5, 0.6, 0};
	static_assert(std::size(FALL) == KINDS && std::size(DRAG) == KINDS);
	// The drag factor stops at 0: with a drag of 2.2, a frame of 0.5 s would give -0.1 and turn
	// the particle round. The new speed, fall included, then moves it.
	p.v = p.v * std::max(0.0, 1 - DRAG[p.kind] * delta) + Vec2(0, FALL[p.kind] * delta);
	p.at += p.v * delta;
}

// Embers come last: they only add light.
void Fx::draw(Canvas& canvas) {
	for (int i = 0; i < N; ++i)
		if (all_[i].alive() && all_[i].kind != EMBER) show(canvas, i);
	canvas.set_blend(Material::ADD);
	for (int i = 0; i < N; ++i)
		if (all_[i].alive() && all_[i].kind == EMBER) show(canvas, i);
}

void Fx::show(Canvas& canvas, int i) const {
	const Particle& p = all_[i];
	const double u = p.age / p.life;
	auto cell = [&](const Rect& part, double side, double alpha) {
		canvas.picture(DigArt::atlas(), Rect(p.at, {0, 0}).grown(side / 2), part, p.color.with_alpha(p.color.a * alpha));
	};
	switch (p.kind) {
	// The slot picks the chip, so a particle keeps its picture as long as it lives.
	case CHIP: return cell(DigArt::chip(i), p.size, 1 - u * u);
	case EMBER: return cell(DigArt::misc(DigArt::GLOW), 2 * p.size * (1 - 0.5 * u), 1 - u);
	case DUST: return cell(DigArt::misc(DigArt::PUFF), p.size * (0.6 + 0.8 * u), 0.35 * (1 - u));
	// Fades in and out: invisible at birth and death, 0.45 of its alpha halfway.
	case CLOUD: return cell(DigArt::misc(DigArt::PUFF), p.size * (0.7 + 0.9 * u), 0.45 * std::sin(PI * u));
	default: return cell(DigArt::chip(i), p.size, 1 - u);
	}
}
