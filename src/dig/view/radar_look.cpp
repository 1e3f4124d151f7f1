#include "src/dig/view/radar_look.h"

#include "src/dig/view/dig_view.h"

namespace {
constexpr double T = DigView::T;
constexpr double SWEEP = 2.2;  // seconds
constexpr double NEAR = 1.6;   // tiles: what lies so near is seen anyway

// Over tiles of a sealed hollow: a soft dark patch with a violet rim. The GPU gets it as one small picture; drawn tile by tile
// it would cover the screen several times.
void patch(Canvas& canvas, const std::vector<Vec2i>& tiles) {
	constexpr int FINE = 4;         // pixels a tile
	constexpr float AROUND = 1.5f;  // tiles
	const Color rim(0.55, 0.3, 0.8), dark(0.03, 0, 0.06);
	Vec2i first = tiles.front(), last = first;
	for (const Vec2i& tile : tiles) first = glm::min(first, tile), last = glm::max(last, tile);
	const Vec2 from = Vec2(first) + 0.5f - AROUND, size = Vec2(last - first) + 2 * AROUND;
	Picture seen(int(size.x * FINE), int(size.y * FINE), 4);
	for (int y = 0; y < seen.height; ++y)
		for (int x = 0; x < seen.width; ++x) {
			const Vec2 at = from + (Vec2(x, y) + 0.5f) / float(FINE) - 0.5f;
			float far = AROUND;
			for (const Vec2i& tile : tiles) far = std::min(far, glm::distance(at, Vec2(tile)));
			const double within = smoothstep(1.0, 0.65, far);
			seen.set(x, y, lerp(rim, dark, within).with_alpha(lerp(0.3 * smoothstep(AROUND, 0.9, far), 0.9, within)));
		}
	const auto made = std::make_shared<Texture>(std::move(seen));
	made->mipmaps = false;
	canvas.picture(made, {from * T, size * T});
}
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
		std::map<int, std::vector<Vec2i>> sealed;  // by their hollow
		for (int r = game.row() - far; r <= game.row() + far; ++r)
			for (int c = game.col() - far; c <= game.col() + far; ++c) {
				const double d = std::hypot(c - game.col(), r - game.row());
				if (!DigWorld::inside(c, r) || d > reach || d < NEAR) continue;
				if (game.hollow_hidden(c, r)) sealed[game.world->hollow_at(c, r)].emplace_back(c, r);
				else blip(canvas, c, r, d);
			}
		for (const auto& [hollow, tiles] : sealed) patch(canvas, tiles);
	}

private:
	const DigView& view_;

	void blip(Canvas& canvas, int c, int r, double d) const {
		const DigGame& game = view_.game;
		const double near = 1 - d / game.radar();
		// What the lamp shows needs no second picture, nor does ore that shines through the dark of the upper strata.
		const double hidden = std::min(1.0, game.world->layer_at(c, r) / 3.0), unlit = hidden * smoothstep(0.6, 1, d / game.lamp());
		if (const int find = game.world->find_at(c, r))
			canvas.picture(DigArt::find_texture(find), Rect(view_.middle(c, r), {0, 0}).grown(0.25 * T), Color(0.6, 1, 0.75, unlit * (0.25 + 0.35 * near)));
		else if (game.radar_tier() >= DigData::RADAR_GAS && game.world->kind_at(c, r) == DigData::GAS)
			DigArt::effect(canvas, DigArt::GLOW, view_.middle(c, r), Vec2(0.8 * T), {0.5, 1, 0.2, 0.25 + 0.3 * near});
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
