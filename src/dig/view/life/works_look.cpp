/*
 * Draws the still things of the mine seldom and their flicker often. tick_view() asks for a redraw
 * when the range of tiles in view changes; draw() then walks that range and gathers the burning
 * lamps, which it hands to WorksGlow. That item lies on the glow layer and redraws itself each
 * frame, without the tiles being walked again.
 */
#include "src/dig/view/life/works_look.h"

#include "src/dig/view/dig_view.h"

namespace {
constexpr double T = DigView::T;
double aspect(const TextureRef& picture) { return picture ? double(picture->height()) / picture->width() : 1; }
}  // namespace

WorksLook::WorksLook(DigView& view) : CanvasItem("Works"), view_(view) {}

void WorksLook::enter() { glow_ = view_.glow_layer.make<WorksGlow>(); }

void WorksLook::tick_view() {
	const Vec2 corner = glm::floor(view_.corner() / T), size = glm::ceil(DigView::screen() / T);
	// Leaves a spare tile on both sides: a corner in tile 5 and a screen 10 tiles wide give tiles
	// 4 to 16, while at most 5 to 15 are seen.
	const Vec2i from = Vec2i(corner) - 1, count = Vec2i(size) + 3;
	if (!dirty && from == from_ && count == size_) return;
	dirty = false, from_ = from, size_ = count;
	redraw();
}

void WorksLook::draw(Canvas& canvas) {
	std::vector<Vec2> lit;
	for (int r = std::max(from_.y, 0); r < std::min(from_.y + size_.y, DigData::ROWS); ++r)
		for (int c = std::max(from_.x, 0); c < std::min(from_.x + size_.x, DigData::COLS); ++c)
			if (view_.game.world->kind_at(c, r) == DigData::CACHE) crate(canvas, c, r);
			else works(canvas, c, r, lit);
	if (glow_) glow_->show(std::move(lit));
}

void WorksLook::crate(Canvas& canvas, int c, int r) const {
	const TextureRef picture = DigArt::works(DigView::tile_hash(c, r) % 3 == 0 ? "box" : "crate");
	const Vec2 middle = Vec2(c + 0.5, r + 0.55) * T, size = Vec2(1, aspect(picture)) * (0.9 * T);
	DigArt::effect(canvas, DigArt::GLOW, middle, Vec2(1.24 * T), BLACK.with_alpha(0.6));
	canvas.picture(picture, {middle - size * 0.5, size}, {0.92, 0.9, 0.86});
}

void WorksLook::works(Canvas& canvas, int c, int r, std::vector<Vec2>& lit) const {
	const int bits = DigView::old_works_at(*view_.game.world, c, r);
	if (bits & DigView::OW_RAIL) {
		const TextureRef rail = DigArt::works("rail");
		const double height = T * aspect(rail);
		// Two pixels wider on each side than its tile, so that rails in a row join without a gap.
		canvas.picture(rail, {c * T - 2, (r + 1) * T - 0.8 * height, T + 4, height}, {0.85, 0.82, 0.78});
	}
	if (bits & DigView::OW_LAMP) {
		const TextureRef lamp = DigArt::works("lamp");
		const Vec2 size = Vec2(1, aspect(lamp)) * (0.36 * T);
		// The hash picks one of five places across the tile, the same on each redraw: a remainder
		// of 2 gives 0.3 + 0.2 = 0.5.
		const double x = (c + 0.3 + 0.4 * (DigView::tile_hash(c, r) % 5) / 4) * T;
		canvas.picture(lamp, {Vec2(x - size.x / 2, (r - 0.02) * T), size}, {0.9, 0.88, 0.85});
		if (bits & DigView::OW_LIT) lit.push_back({x, r * T + 0.55 * size.y});
	}
}

void WorksGlow::show(std::vector<Vec2> lit) {
	lit_ = std::move(lit);
	// An empty list stops the frames, but the redraw is still needed to wipe the old glow.
	set_frames(!lit_.empty());
	redraw();
}

void WorksGlow::frame(double delta) {
	t_ += delta;
	redraw();
}

void WorksGlow::draw(Canvas& canvas) {
	for (size_t k = 0; k < lit_.size(); ++k) {
		// Stays between 0.6 and 1; the index keeps the lamps out of step.
		const double flicker = 0.8 + 0.12 * std::sin(13 * t_ + 3.1 * k) + 0.08 * std::sin(29 * t_ + k);
		DigArt::effect(canvas, DigArt::GLOW, lit_[k], Vec2(1.5 * T * flicker), {1, 0.7, 0.35, 0.32 * flicker});
		DigArt::effect(canvas, DigArt::GLOW, lit_[k], Vec2(0.22 * T), {1, 0.92, 0.7, 0.8 * flicker});
	}
}
