/*
 * Draws marching arrows along a list of points and a mark at the last one. show_way() stores the
 * way, frame() advances one phase that drives both the march and the mark's bobbing, and draw()
 * follows the way from the rig's present place. The mark appears only if the walk got to the end
 * within REACH.
 */
#include "src/dig/view/guide.h"

#include "src/dig/view/dig_view.h"

namespace {
constexpr double T = DigView::T;
constexpr Color SHADE{0.03, 0.03, 0.08, 0.7};
constexpr Color WALLED{1, 0.36, 0.2};

void star(Canvas& canvas, const Vec2& at, double radius, const Color& color) {
	std::array<Vec2, 16> corners;
	for (int i = 0; i < 16; ++i) {
		// Starts at the top; corners alternate between the full and half the radius, which makes
		// eight points.
		const double angle = i * PI / 8 - PI / 2;
		corners[i] = at + Vec2(std::cos(angle), std::sin(angle)) * (i % 2 ? radius / 2 : radius);
	}
	canvas.polygon(corners, color);
}
}  // namespace

Guide::Guide(const DigView& view) : CanvasItem("Guide"), view_(view) { set_visible(false); }

void Guide::show_way(const std::vector<Vec2>& way, bool hurry, bool walled) {
	way_ = way;
	hurry_ = hurry;
	walled_ = walled;
	set_visible(way.size() >= 2);
}

void Guide::frame(double delta) {
	if (!visible()) return;
	// One round of the phase moves each arrow by one GAP, onto the place of the next, so the wrap
	// to 0 doesn't show. That is 1.12 tiles a second.
	phase_ = std::fmod(phase_ + 1.6 * delta, 1);
	redraw();
}

bool Guide::under_hud(const Vec2& at) const { return at.y - view_.corner().y < top; }

void Guide::draw(Canvas& canvas) {
	if (way_.size() >= 2 && walk(canvas) < REACH) end_mark(canvas);
}

// Draws an arrow every GAP of the way. Answers how long it is, as far as it was followed.
double Guide::walk(Canvas& canvas) const {
	double walked = 0, next = phase_ * GAP;
	Vec2 from = view_.rig_px() / T;
	for (size_t i = 1; i < way_.size() && walked < REACH; ++i) {
		const double length = glm::distance(from, way_[i]);
		// Points that coincide would divide by zero below.
		if (length < 0.001) continue;
		const Vec2 way = (way_[i] - from) / length;
		// `next` counts from the rig and carries over corners: after an arrow at 0.35 on a leg of
		// 1, the next one at 1.05 stands 0.05 into the following leg.
		for (; next < std::min(walked + length, REACH); next += GAP) arrow(canvas, (from + way * (next - walked)) * T, way, next);
		walked += length;
		from = way_[i];
	}
	return walked;
}

void Guide::arrow(Canvas& canvas, const Vec2& at, const Vec2& way, double far) const {
	if (under_hud(at)) return;
	// Fades in over the first 0.8 tiles and out over the last 6: at 23 tiles half is left.
	const double fade = clamped(far / 0.8, 0, 1) * clamped((REACH - far) / 6, 0, 1);
	const Vec2 aside(-way.y, way.x);
	auto head = [&](double s, const Color& color) {
		const Vec2 points[] = {at + way * s, at - way * (0.6 * s) + aside * s, at - way * (0.1 * s), at - way * (0.6 * s) - aside * s};
		canvas.polygon(points, color);
	};
	head(26, SHADE.with_alpha(0.7 * fade));
	head(20, color().with_alpha(0.95 * fade));
}

void Guide::end_mark(Canvas& canvas) const {
	const double wave = std::sin(TAU * phase_);
	if (walled_) {
		const Vec2 at = (way_.back() - Vec2(0, 1)) * T + Vec2(0, 8 * wave);
		if (under_hud(at)) return;
		const double radius = 44 * (1 + 0.18 * wave);
		star(canvas, at, radius + 10, SHADE);
		star(canvas, at, radius, WALLED);
		return;
	}
	const Vec2 at = way_.back() * T - Vec2(0, 150);
	const double b = 8 * wave;
	const Vec2 points[] = {at + Vec2(0, 34 + b), at + Vec2(-26, b), at + Vec2(26, b)};
	if (!under_hud(at)) canvas.polygon(points, color());
}
