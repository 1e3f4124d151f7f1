/*
 * Draws what passes over the town: floods, smoke, fires, warning badges, rings, reaches, plots for
 * sale and the preview of what is being laid. `advance` ages all of it and asks for a new drawing
 * in each frame, while `surveyed` gathers the lists of lots and chimneys that `draw` goes through.
 * The flood is a map of wet tiles, filled by `soak` and read by the water's material, with a depth
 * that follows the rain or the time since the flood struck. The town is only read here.
 */
#include "src/city/view/effects_sheet.h"

#include "src/city/view/city_map.h"
#include "src/city/view/city_shapes.h"

using D = CityData;

namespace {

constexpr double WET = 6.0, WET_FULL = 3.6;  // seconds that a flood lies, and from which on it falls
constexpr double SOAK_EVERY = 0.5;
constexpr double RING_LIFE = 0.6, REACH_LIFE = 2.6;

constexpr Color OK(0.4, 1.0, 0.5, 0.5), NO(1.0, 0.25, 0.25, 0.5), CARE(1.0, 0.74, 0.15, 0.6);
constexpr Color REACH(1.0, 0.96, 0.7), INK(0.08, 0.07, 0.16), BADGE(0.1, 0.08, 0.16), SKIN(1.0, 0.86, 0.68), FLAG(0.9, 0.12, 0.12);
constexpr Color FLOOD(0.65, 1.4, 2.3);  // on its picture

using glm::fract;

}  // namespace

EffectsSheet::EffectsSheet(const CityView& view, const TownLooks& looks)
	: CanvasItem("Effects"), weather(looks, view.clock), view_(view), looks_(looks), town_(looks.town), flame_(std::make_shared<Material>("city/flame")),
	  water_(std::make_shared<Material>("city/flood")), soaked_(std::make_shared<Texture>(Picture(D::W, D::H, 2))) {
	soaked_->mipmaps = false;
	water_->set("soaked", soaked_).set("water", looks.sprites->ground("ground_flood")).set("claim", Vec2(D::W, D::H));
}

// ---- What happens

void EffectsSheet::advance(double delta) {
	time_ += delta;
	shown_.left = std::max(0.0, shown_.left - delta);
	for (Ring& ring : rings_) ring.age += delta;
	// Gone before its age passes its life, so in `draw_rings` the share stays below 1 and neither
	// alpha nor width turns negative.
	std::erase_if(rings_, [](const Ring& ring) { return ring.age >= RING_LIFE; });
	weather.advance(delta);

	wet_for_ = std::max(0.0, wet_for_ - delta);
	if (town_.omen == Id("flood")) {
		// While a flood threatens, the map is made anew every half second, so that it follows what
		// is built meanwhile. Once all is dry the count goes back to 0, and the next threat soaks
		// in its first frame.
		soak_in_ -= delta;
		if (soak_in_ <= 0) soak(), soak_in_ = SOAK_EVERY;
	} else if (wet_for_ <= 0) {
		wet_ = false, soak_in_ = 0;
	}
	redraw();
}

void EffectsSheet::shine(const Color& light) {
	const Color seen = FLOOD * light;
	water_->set("tint", Vec3(seen.r, seen.g, seen.b));
}

void EffectsSheet::pop(int x, int y, bool up) { rings_.push_back({CityMap::spot(x, y), up}); }
void EffectsSheet::show_reach(int x, int y, const CityView::Reach& reach) { shown_ = {{x, y}, reach, REACH_LIFE}; }

void EffectsSheet::flood() {
	// A map made during the threat is kept. A flood that comes while another still lies only
	// starts the time again.
	if (!wet_) soak();
	wet_for_ = WET;
}

void EffectsSheet::surveyed() {
	dark_.clear(), off_road_.clear(), unsafe_.clear(), chimneys_.clear();
	for (int i = 0; i < CityTown::TILES; ++i) {
		const int kind = town_.kind[i], level = town_.level[i];
		// A lot gets one badge at most: a missing road goes before missing power, and power before
		// crime.
		if (D::is_zone(kind) && !town_.road_ok[i]) off_road_.push_back(i);
		else if (D::is_zone(kind) && !town_.powered[i]) dark_.push_back(i);
		else if (D::is_zone(kind) && town_.crime[i] > D::CRIME_BAD) unsafe_.push_back(i);
		// How far above the tile's middle the smoke begins: 54 for industry of level 2. Zero means
		// no chimney, as on an industrial lot with nothing built.
		const double high = kind == D::POWER ? 78 : kind == D::IND && level > 0 ? 26 + 14 * level : 0;
		const Vec2i at = CityTown::tile(i);
		// The phase differs between neighbours, 0.91 at tile (1, 0) and 0.39 at (0, 1), so they do
		// not puff in step.
		if (high > 0) chimneys_.push_back({CityMap::spot(at) + Vec2(14, -high), 0.13 * (7 * at.x + 3 * at.y)});
	}
	constexpr size_t WORST = 8;  // tell where to begin and leave the town to be seen; a camp needs jobs first
	// Sorted by crime before the cut, so that the worst eight stay. At rank 0 none are shown.
	std::ranges::stable_sort(unsafe_, std::greater(), [this](int i) { return town_.crime[i]; });
	unsafe_.resize(town_.rank > 0 ? std::min(unsafe_.size(), WORST) : 0);
}

// Built lots that the river reaches, and whatever else lies beside it unless a pump keeps it dry.
void EffectsSheet::soak() {
	constexpr int SEEPS = 24;  // of 255, into a dry tile from each wet one around it: so the water's edge cuts corners
	wet_ = true;
	std::array<bool, CityTown::TILES> wet{};
	for (int i : town_.flood_plain()) wet[i] = true;
	for (int i = 0; i < CityTown::TILES; ++i) {
		if (town_.kind[i] != D::WATER) continue;
		wet[i] = true;
		for (const Vec2i& way : CityTown::WAYS) {
			const Vec2i bank = CityTown::tile(i) + way;
			// The river's own tiles are wet in any case, and a bank stays dry only if it is
			// helped. `inside` has to come first, as a river at the map's edge has neighbours that
			// do not exist.
			if (CityTown::inside(bank.x, bank.y) && !town_.helped(CityTown::at(bank.x, bank.y), "dry")) wet[CityTown::at(bank.x, bank.y)] = true;
		}
	}
	for (int i = 0; i < CityTown::TILES; ++i) {
		const Vec2i at = CityTown::tile(i);
		// Counts the wet tiles in the square of nine, cut off at the map's edge. A dry tile has at
		// most 8 around it, so it gets at most 192 and never looks as wet as a flooded one; three
		// wet neighbours give 72.
		int around = 0;
		for (int y = std::max(0, at.y - 1); y <= std::min(D::H - 1, at.y + 1); ++y)
			for (int x = std::max(0, at.x - 1); x <= std::min(D::W - 1, at.x + 1); ++x) around += wet[CityTown::at(x, y)];
		uint8_t* texel = soaked_->edit().at(at.x, at.y);
		texel[0] = static_cast<uint8_t>(wet[i] ? 255 : SEEPS * around);
		// The second channel tells the river itself from land under water.
		texel[1] = town_.kind[i] == D::WATER ? 255 : 0;
	}
	// After all texels are written, so that the texture is sent once for the whole map.
	soaked_->changed();
}

double EffectsSheet::water_depth() const {
	if (!wet_) return 0;
	// Stays at 0.62 until 3.6 s are left, then falls evenly: 0.31 with 1.8 s to go.
	if (wet_for_ > 0) return 0.62 * clamped(wet_for_ / WET_FULL, 0, 1);
	// Before it strikes, the water rises with the rain, from 0.12 without any to 0.42 at 1, and
	// swells between 0.7 and 1 times that.
	return town_.omen == Id("flood") ? (0.12 + 0.3 * town_.rain()) * (0.85 + 0.15 * std::sin(2 * time_)) : 0;
}

// ---- What is seen

void EffectsSheet::draw(Canvas& canvas) {
	// Only the first drawing gets the shaders ready, since `exchange` answers the old value and
	// sets the new one.
	if (!std::exchange(drawn_, true)) ready_shaders(canvas);
	draw_flood(canvas);
	draw_smoke(canvas);
	draw_fires(canvas);
	draw_marks(canvas);
	draw_rings(canvas);
	weather.draw(canvas);
	const CityView::Preview& preview = view_.preview;
	if (view_.for_sale) draw_sale(canvas);
	if (preview.reach.tiles > 0 && !preview.tiles.empty())
		draw_reach(canvas, preview.tiles.back(), preview.reach, 0.55 + 0.25 * std::sin(4 * time_));
	// At full strength until the last second, in which it fades to nothing.
	if (shown_.left > 0) draw_reach(canvas, shown_.tile, shown_.reach, 0.7 * std::min(1.0, shown_.left));
	draw_preview(canvas);
}

// Nobody should wait for one when the first fire breaks out.
void EffectsSheet::ready_shaders(Canvas& canvas) const {
	for (const MaterialRef& material : {flame_, water_}) {
		canvas.set_material(material);
		// Clear and far to the left of the map, so the material is used without anything being
		// seen.
		canvas.rect({-9999, 0, 4, 4}, CLEAR);
	}
	canvas.set_material(nullptr);
}

void EffectsSheet::puff(Canvas& canvas, const Vec2& at, double radius, const Color& color) const {
	if (const CitySprites::Sprite* ball = looks_.sprites->find("puff")) canvas.picture(ball->day, {at - Vec2(radius), Vec2(2 * radius)}, color);
	else canvas.circle(at, 0.6 * radius, color);
}

void EffectsSheet::draw_flood(Canvas& canvas) {
	const double depth = water_depth();
	if (depth <= 0) return;
	water_->set("depth", depth);
	canvas.set_material(water_);
	const Vec2 corner = CityMap::spot(-0.5, D::H - 0.5);
	// `corner` is the leftmost point of the map and its x is negative, so -2 * x reaches the
	// rightmost point. One rectangle covers the whole diamond.
	canvas.rect({corner.x, -CityMap::HH, -2 * corner.x, 2 * D::H * CityMap::HH}, WHITE);
	canvas.set_material(nullptr);
}

// It goes where the clouds go.
void EffectsSheet::draw_smoke(Canvas& canvas) const {
	const double thick = 0.8 - 0.45 * view_.night();
	for (const Chimney& chimney : chimneys_)
		for (int n = 0; n < 3; ++n) {
			// Three puffs, each a third of the way behind the last, so the plume never breaks. A
			// puff rises by 46 and drifts 34 to the left while it grows from 9 to 26. It fades in
			// over the first sixth, so that it does not pop up at the chimney.
			const double t = fract(0.45 * time_ + n / 3.0 + chimney.phase);
			puff(canvas, chimney.at + Vec2(4 * std::sin(5 * t + n) - 34 * t * t, -46 * t), 9 + 17 * t, {0.92, 0.92, 0.95, thick * (1 - t) * std::min(1.0, 6 * t)});
		}
}

void EffectsSheet::draw_fires(Canvas& canvas) const {
	// Higher on taller buildings, by 14 for each level.
	auto foot = [&](int i) { return CityMap::spot(CityTown::tile(i)) + Vec2(0, 10 - 14 * town_.level[i]); };
	canvas.set_blend(Material::ADD);
	for (int i : town_.fires) puff(canvas, foot(i) + Vec2(0, -14), 78, {1.0, 0.45, 0.1, 0.6 + 0.1 * std::sin(11 * time_ + i)});
	// Three passes over all fires: a glow that adds light, smoke that covers, then the flames on
	// top. Blend and material are set back after use, as what is drawn next counts on the plain
	// ones.
	canvas.set_blend(Material::MIX);
	for (int i : town_.fires)
		for (int n = 0; n < 4; ++n) {
			const double t = fract(0.5 * time_ + 0.25 * n + 0.37 * i);
			puff(canvas, foot(i) + Vec2(-40 * t * t + 5 * std::sin(4 * t + n), -52 - 90 * t), 16 + 26 * t, {0.16, 0.15, 0.17, 0.85 * (1 - t)});
		}
	canvas.set_material(flame_);
	for (int i : town_.fires) canvas.rect({foot(i) + Vec2(-40, -88), {80, 96}}, Color(fract(0.37 * i), 1, 1));
	canvas.set_material(nullptr);
}

// Badges that blink over lots which wait for a road, for power or for the police. However far away one looks from, they
// can be made out.
void EffectsSheet::draw_marks(Canvas& canvas) const {
	// Between zooms of about 0.84 and 1.6 a badge keeps its size on screen, about 21 pixels in
	// radius. Further out it stops growing at 1.9 times, further in it grows with the map.
	const double blink = 0.55 + 0.45 * std::sin(5 * time_), size = clamped(1.6 / view_.zoom(), 1, 1.9);
	const auto badge = [&](int i, double high, const Color& ground) {
		const Vec2 at = CityMap::spot(CityTown::tile(i)) - Vec2(0, high);
		canvas.circle(at, 13 * size, ground);
		// Answers a function from the badge's own coordinates to the map, so that the signs drawn
		// on it scale with it. It holds copies, since it is used after `badge` has returned.
		return [at, size](double x, double y) { return at + Vec2(x, y) * size; };
	};
	for (int i : dark_) {
		const auto on = badge(i, 26, BADGE.with_alpha(0.8 * blink));
		const Color bolt(1.0, 0.85, 0.2, blink);
		canvas.polygon(std::array{on(3, -10), on(-6, 2), on(1, 2)}, bolt);
		canvas.polygon(std::array{on(-3, 10), on(6, -2), on(-1, -2)}, bolt);
	}
	for (int i : off_road_) {
		const auto on = badge(i, 22, BADGE.with_alpha(0.8 * blink));
		CityShapes(canvas).diamond(on(0, 0), 0.2 * size, {0.8, 0.8, 0.86, blink});
		canvas.line(on(-8, 8), on(8, -8), {1.0, 0.25, 0.25, blink}, 3 * size);
	}
	for (int i : unsafe_) {
		const Vec2i tile = CityTown::tile(i);
		const CitySprites::Sprite* house = looks_.sprite(tile.x, tile.y);
		// At the top edge of the house's picture, or 40 up where there is none.
		const auto on = badge(i, house ? house->centre.y * house->scale : 40, NO.with_alpha(0.4 + 0.6 * blink));
		canvas.circle(on(0, 0), 10.5 * size, SKIN);
		canvas.line(on(-10, -2), on(10, -2), BADGE, 7 * size);
		for (const double eye : {-4.0, 4.0}) canvas.circle(on(eye, -2), 2.2 * size, WHITE);
	}
}

void EffectsSheet::draw_rings(Canvas& canvas) const {
	for (const Ring& ring : rings_) {
		const double k = ring.age / RING_LIFE;
		const Color color = ring.up ? Color(1.0, 0.95, 0.6, 1 - k) : Color(0.5, 0.5, 0.55, 1 - k);
		canvas.ring(ring.at + Vec2(0, -10), 10 + 44 * k, color, 5 * (1 - k) + 1);
	}
}

// As far as it lies on the map.
void EffectsSheet::draw_reach(Canvas& canvas, const Vec2i& tile, const CityView::Reach& reach, double strength) const {
	constexpr int ROUND = 48;
	std::array<Vec2, ROUND> corners;
	const int count = reach.round ? ROUND : 4;
	for (int n = 0; n < count; ++n) {
		// A square's corners lie on the diagonals. For 2 tiles the distance is 2.5 * 1.41, which
		// is 2.5 along each axis and takes in two whole tiles on every side. With 0 it is the tile
		// itself.
		const double way = 2 * PI * (n + 0.5) / count, far = reach.round ? reach.tiles : (reach.tiles + 0.5) * std::sqrt(2);
		const Vec2 corner = Vec2(tile) + Vec2(std::cos(way), std::sin(way)) * far;
		// Clamped in tiles, before it becomes a point on the map, so that the outline follows the
		// map's slanted edges.
		corners[n] = CityMap::spot(glm::clamp(corner, Vec2(-0.5), Vec2(D::W - 0.5)));
	}
	draw_area(canvas, std::span(corners).first(count), strength);
}

void EffectsSheet::draw_area(Canvas& canvas, std::span<const Vec2> corners, double strength) const {
	canvas.polygon(corners, REACH.with_alpha(0.2 * strength));
	// A wide dark line under a narrow light one, so that the outline shows on bright and dark
	// ground alike.
	canvas.polyline(corners, INK.with_alpha(0.7 * strength), 10, true);
	canvas.polyline(corners, REACH.with_alpha(std::min(1.0, strength + 0.2)), 5, true);
}

// A flag on each plot that could be bought.
void EffectsSheet::draw_sale(Canvas& canvas) const {
	for (int plot = 0; plot < D::PLOTS * D::PLOTS; ++plot) {
		const Vec2i at(plot % D::PLOTS, plot / D::PLOTS);
		if (!town_.land_refusal(at.x, at.y).empty()) continue;
		// Tile edges lie half a tile from the middles, so this is 0.15 inside the plot on each
		// side. The outlines of two neighbouring plots stay 0.3 apart.
		const Vec2 from = Vec2(at * D::PLOT) - Vec2(0.35), to = from + Vec2(D::PLOT - 0.3);
		draw_area(canvas, std::array{CityMap::spot(from), CityMap::spot(to.x, from.y), CityMap::spot(to), CityMap::spot(from.x, to.y)}, 0.45);
		const Vec2 foot = CityMap::spot((from + to) / 2.0f);
		const double wave = 5 * std::sin(4 * time_ + plot);
		canvas.line(foot, foot - Vec2(0, 100), INK, 14);
		canvas.line(foot - Vec2(0, 4), foot - Vec2(0, 96), REACH, 7);
		canvas.polygon(std::array{foot + Vec2(3, -98), foot + Vec2(66, -74 + wave), foot + Vec2(3, -50)}, FLAG);
	}
}

void EffectsSheet::draw_preview(Canvas& canvas) const {
	const CityView::Preview& preview = view_.preview;
	for (const Vec2i& tile : preview.tiles) {
		// With -1 the town is asked for each tile by itself, so one stroke can show red and green
		// side by side.
		const bool ok = preview.ok >= 0 ? preview.ok > 0 : town_.refusal(preview.what, tile.x, tile.y).empty();
		// What falls, or would never grow there.
		const bool sad = preview.what == D::GRASS || (D::is_zone(preview.what) && !town_.road_ok[CityTown::at(tile.x, tile.y)]);
		// A refusal goes before the warning: a zone that is refused and has no road is red, not
		// amber.
		CityShapes(canvas).diamond(CityMap::spot(tile), 0.96, !ok ? NO : sad ? CARE : OK);
	}
}
