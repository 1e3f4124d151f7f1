#include "src/dig/view/radar_look.h"

#include "src/dig/view/dig_view.h"

namespace {
constexpr double T = DigView::T;
constexpr double SWEEP = 2.2;  // seconds
constexpr double NEAR = 1.6;   // tiles: what lies so near is seen anyway
}  // namespace

// Drawn again only when the rig has reached another tile or the world changed.
class RadarLook::Blips : public CanvasItem {
public:
	explicit Blips(const DigView& view) : CanvasItem("Blips"), view_(view) {}

protected:
	void draw(Canvas& canvas) override {
		const DigGame& game = view_.game;
		const double reach = game.radar();
		const int far = int(std::ceil(reach));
		std::vector<Vec2> sealed;
		for (int r = game.row() - far; r <= game.row() + far; ++r)
			for (int c = game.col() - far; c <= game.col() + far; ++c) {
				const double d = std::hypot(c - game.col(), r - game.row());
				if (!DigWorld::inside(c, r) || d > reach || d < NEAR) continue;
				if (game.hollow_hidden(c, r)) sealed.push_back(view_.middle(c, r));
				else blip(canvas, c, r, d);
			}
		// So wide that they melt into one shape.
		for (const Vec2& at : sealed) glow(canvas, at, 3.6, {0.5, 0.25, 0.8, 0.12});
		for (const Vec2& at : sealed) glow(canvas, at, 2.7, {0.03, 0, 0.06, 0.65});
	}

private:
	const DigView& view_;

	void blip(Canvas& canvas, int c, int r, double d) const {
		const DigGame& game = view_.game;
		const double near = 1 - d / game.radar();
		// What the lamp shows needs no second picture.
		const double unlit = smoothstep(0.6, 1, d / game.lamp());
		// As large as it lies there, so that it lights up in its place.
		if (const int find = game.world->find_at(c, r))
			canvas.picture(DigArt::finds(), Rect(view_.middle(c, r), {0, 0}).grown(0.46 * T), DigArt::icon_src(find),
			               Color(0.6, 1, 0.75, unlit * (0.25 + 0.35 * near)));
		else if (game.radar_tier() >= DigData::RADAR_GAS && game.world->kind_at(c, r) == DigData::GAS)
			glow(canvas, view_.middle(c, r), 0.8, {0.5, 1, 0.2, 0.25 + 0.3 * near});
	}
	static void glow(Canvas& canvas, const Vec2& at, double tiles, const Color& color) {
		DigArt::effect(canvas, DigArt::GLOW, at, Vec2(tiles * T), color);
	}
};

// Drawn once, as wide as it gets; it grows by its scale.
class RadarLook::Sweep : public CanvasItem {
public:
	Sweep() : CanvasItem("Sweep") { set_own_tint({0.4, 1, 0.6}); }

	void show(const Vec2& at, double reach, double phase) {
		if (std::exchange(reach_, reach) != reach) redraw();
		set_position(at);
		set_scale(phase);
		set_alpha(1 - phase);
	}

protected:
	void draw(Canvas& canvas) override {
		canvas.ring({0, 0}, reach_ * T, WHITE.with_alpha(0.1), 50);
		canvas.ring({0, 0}, reach_ * T, WHITE.with_alpha(0.35), 14);
	}

private:
	double reach_ = 0;
};

RadarLook::RadarLook(const DigView& view) : CanvasItem("RadarLook"), view_(view), blips_(make<Blips>(view)), sweep_(make<Sweep>()) {}

void RadarLook::frame(double delta) {
	const DigGame& game = view_.game;
	set_visible(game.radar() > 0 && game.underground());
	if (!visible()) {
		tile_ = {-99, -99};
		return;
	}
	if (const Vec2i now(game.col(), game.row()); dirty || now != tile_) {
		tile_ = now;
		dirty = false;
		blips_.redraw();
	}
	phase_ = std::fmod(phase_ + delta / SWEEP, 1);
	sweep_.show(view_.rig_px(), game.radar(), phase_);
}
