/*
 * Keeps the claim as four small textures with a texel to a tile, or to a corner between tiles. The
 * constructor paints them whole; after that, repaint takes the changed tiles and touches those and
 * the neighbours that depend on them. What a tile looks like is decided in look_of, which hides
 * sealed hollows, and the other methods build on that. Pixels are edited first, and changed() is
 * called on a texture once its edits are done.
 */
#include "src/dig/view/dig_maps.h"

#include "src/dig/view/dig_view.h"

namespace {

constexpr int C = DigData::COLS, R = DigData::ROWS;

TextureRef map_texture(int channels, bool smooth, int more = 0) {
	auto made = std::make_shared<Texture>(Picture(C + more, R + more, channels));
	// The tile and corner maps hold codes, not colours. Blending two codes, by mipmaps or by
	// smoothing, would give a third that means something else, so smoothing is left to light and
	// rock.
	made->mipmaps = false;
	made->smooth = smooth;
	return made;
}

// Starglass alone, today.
bool glows(int find) {
	if (!DigData::is_mineral(find)) return false;
	const std::string_view id = DigData::mineral(find).id;
	return id.find("glow") != id.npos || id.find("star") != id.npos;
}

template <class F>
void each_near(int c, int r, int reach, F what) {
	for (int y = std::max(0, r - reach); y <= std::min(R - 1, r + reach); ++y)
		for (int x = std::max(0, c - reach); x <= std::min(C - 1, c + reach); ++x) what(x, y);
}

}  // namespace

DigMaps::Mat DigMaps::material(int kind) {
	// By DigData's kinds.
	constexpr Mat LOOKS[] = {OPEN, ROCK, GRANITE, GRAVEL, ROCK, LAVA, FLOOR, WATER, TIMBER, CACHE, CRYSTAL, BONE, PLUG, TIMBER, HOLLOW};
	static_assert(std::size(LOOKS) == DigData::KINDS);
	// A kind out of range looks like rock instead of reading outside the array.
	return kind >= 0 && kind < DigData::KINDS ? LOOKS[kind] : ROCK;
}

DigMaps::DigMaps(const DigGame& game)
	: tiles(map_texture(4, false)), corners(map_texture(4, false, 3)), light(map_texture(4, true)), rock(map_texture(1, true)), game_(game) {
	std::ranges::fill(corners->edit().pixels, FLOOR);  // around the claim, but for the sky
	// Row 0 has sky in all four channels. In row 1 the first two stand for the tiles above the
	// ground, and the other two for the top row of the claim.
	for (int x = 0; x < C + 3; ++x) std::fill_n(corners->edit().at(x, 0), 4, SKY), std::fill_n(corners->edit().at(x, 1), 2, SKY);
	paint();
}

void DigMaps::paint() {
	// Shine only ever raises a texel, so old light has to be wiped first.
	std::ranges::fill(light->edit().pixels, 0);
	for (int r = 0; r < R; ++r)
		for (int c = 0; c < C; ++c) {
			set_tile(c, r);
			set_corners(c, r);
			shine(c, r);
		}
	// A second pass, since spread reads light from two tiles away, and all of it must have been
	// cast by then.
	for (int r = 0; r < R; ++r)
		for (int c = 0; c < C; ++c) spread(c, r);
	for (const TextureRef& map : {tiles, corners, light, rock}) map->changed();
}

std::vector<Vec2i> DigMaps::repaint(const std::vector<Vec2i>& changed) {
	std::vector<Vec2i> solid;
	if (changed.empty()) return solid;
	bool lit = false;
	for (const Vec2i& t : changed) {
		// The caller may name tiles outside the claim; they have no texel.
		if (!DigWorld::inside(t.x, t.y)) continue;
		if (set_tile(t.x, t.y)) solid.push_back(t);
		set_corners_around(t.x, t.y);
		lit |= relight(t.x, t.y);
	}
	for (const TextureRef& map : {tiles, corners, rock}) map->changed();
	if (lit) light->changed();
	return solid;
}

void DigMaps::flows_from(const Vec2i& tile, Side side) {
	// The fourth channel belongs to this method alone. set_tile leaves it as it is, so it outlasts
	// a repaint.
	tiles->edit().at(tile.x, tile.y)[3] = side;
	tiles->changed();
}

bool DigMaps::open_near(const Vec2& at) const {
	const Vec2i from = glm::floor(at - NEAR), to = glm::floor(at + NEAR);
	for (int r = from.y; r <= to.y; ++r)
		for (int c = from.x; c <= to.x; ++c)
			if (r < 0 || (DigWorld::inside(c, r) && !*rock->picture().at(c, r))) return true;
	return false;
}

// The air in a sealed hollow looks like its shell, and the shell like rock: nobody sees where one lies.
DigMaps::Mat DigMaps::look_of(int c, int r) const {
	const Mat plain = material(game_.world->kind_at(c, r));
	if (plain != OPEN && plain != HOLLOW) return plain;
	// Shell and air both become HOLLOW while it is sealed. Once it is found, the shell turns to
	// HOLLOW_LIT and the air stays open.
	if (game_.hollow_hidden(c, r)) return HOLLOW;
	return plain == HOLLOW ? HOLLOW_LIT : plain;
}

// Whether something solid changed.
bool DigMaps::set_tile(int c, int r) {
	const Mat look = look_of(c, r);
	const int find = game_.world->find_at(c, r);
	const bool shown = find > 0 && look != OPEN && look != WATER && look != HOLLOW;
	uint8_t *texel = tiles->edit().at(c, r), *solid = rock->edit().at(c, r);
	const std::array<uint8_t, 3> before = {texel[0], texel[2], *solid};
	texel[0] = look;
	*solid = look == OPEN || look == WATER || look == LAVA ? 0 : 255;
	texel[1] = static_cast<uint8_t>(game_.world->layer_at(c, r));
	// One is added to the cell so that 0 can mean no find: cell 0 is stored as 1.
	texel[2] = shown ? static_cast<uint8_t>(DigArt::find_cell(find) + 1 + (DigData::is_flawless(find) ? FLAWLESS : 0)) : 0;
	// Rock dug away goes from 255 to 0 and counts. Water running into air is 0 before and after,
	// so it doesn't, although its look has changed.
	return (*solid || before[2]) && before != std::array<uint8_t, 3>{texel[0], texel[2], *solid};
}

void DigMaps::set_corners(int c, int r) {
	const Mat look = look_of(c, r);
	const int seen = look == HOLLOW ? ROCK : falls(c, r) ? look + FALLS : look;
	// A corner's texel holds the four tiles that meet there: upper left, upper right, lower left,
	// lower right. So each tile is written into four texels, in another channel each time. Tile
	// (0, 0) goes to (2, 2), (1, 2), (2, 1) and (1, 1), which leaves a border for what lies
	// outside.
	for (int n = 0; n < 4; ++n) corners->edit().at(c + 2 - n % 2, r + 2 - n / 2)[n] = static_cast<uint8_t>(seen);
}

void DigMaps::set_corners_around(int c, int r) {
	const DigWorld& world = *game_.world;
	// Whether a fluid falls depends on what is below it and on the columns beside it. So a change
	// reaches up through the fluid above, and one column to each side. Under three tiles of water,
	// four rows are written again.
	for (int y = r; y >= 0 && (y == r || DigWorld::is_fluid(world.kind_at(c, y))); --y)
		for (int x = std::max(0, c - 1); x <= std::min(C - 1, c + 1); ++x) set_corners(x, y);
}

// With air below it, or below all that it lies on, unless it is part of a pool with a hole.
bool DigMaps::falls(int c, int r) const {
	const DigWorld& world = *game_.world;
	const auto fluid = [&](int x, int y) { return DigWorld::is_fluid(world.kind_at(x, y)); };
	const auto held = [&](int x) {
		int y = r;
		while (fluid(x, y)) ++y;
		// Standing still at r means that this column has no fluid there, so it can't hold its
		// neighbour up.
		return y > r && look_of(x, y) != OPEN;
	};
	if (!fluid(c, r)) return false;
	// In a pool two deep with a hole below its middle, the lower middle tile falls, having air
	// right below. The upper one doesn't, as the columns beside it rest on something.
	return look_of(c, r + 1) == OPEN || !(held(c) || held(c - 1) || held(c + 1));
}

// Two strengths for two kinds of light, kept in separate channels: lava and lit old works in the
// first, crystal, water and glowing finds in the second. A revealed hollow has some of both.
Vec2 DigMaps::emits(int c, int r) const {
	switch (const Mat look = look_of(c, r)) {
		case LAVA: return {1, 0};
		case CRYSTAL: return {0, 0.8};
		case HOLLOW_LIT: return {0.15, 0.7};
		case WATER: return {0, 0.4};
		case OPEN: return {DigView::old_works_at(*game_.world, c, r) & DigView::OW_LIT ? 0.45 : 0, 0};
		default: return {0, glows(game_.world->find_at(c, r)) && look != OPEN ? 1 : 0};
	}
}

// Lights that meet don't add up: the stronger one is seen.
void DigMaps::shine(int c, int r) {
	const Vec2 from = emits(c, r);
	if (from == Vec2(0)) return;
	each_near(c, r, 2, [&](int x, int y) {
		// Fades with the distance and is squared, so it drops quickly near the source. The tile
		// itself has k = 1 and gets the full strength.
		const double k = clamped(1 - std::hypot(x - c, y - r) / LIGHT_R, 0, 1);
		uint8_t* texel = light->edit().at(x, y);
		for (int i = 0; i < 2; ++i) texel[i] = std::max(texel[i], static_cast<uint8_t>(rounded(255 * from[i] * k * k)));
	});
}

// What comes around corners, from one and two tiles away.
void DigMaps::spread(int c, int r) {
	constexpr Vec2i FROM[] = {{-2, 0}, {-1, 0}, {1, 0}, {2, 0}, {0, -2}, {0, -1}, {0, 1}, {0, 2}};
	int sum[2] = {};
	for (const Vec2i& way : FROM) {
		// At the edge of the claim the nearest tile inside stands in for the missing one.
		const uint8_t* there = light->picture().at(std::clamp(c + way.x, 0, C - 1), std::clamp(r + way.y, 0, R - 1));
		sum[0] += there[0], sum[1] += there[1];
	}
	uint8_t* texel = light->edit().at(c, r);
	// The mean of eight tiles, rounded by the 4: a sum of 20 gives 3, and 19 gives 2. It reads the
	// first two channels and writes the last two, so the order of the tiles doesn't matter.
	texel[2] = static_cast<uint8_t>((sum[0] + 4) / 8), texel[3] = static_cast<uint8_t>((sum[1] + 4) / 8);
}

bool DigMaps::relight(int c, int r) {
	const uint8_t* here = light->picture().at(c, r);
	// A source lights its own tile, so one that has just gone is still noticed by the light it
	// left here.
	if (!here[0] && !here[1] && emits(c, r) == Vec2(0)) return false;
	each_near(c, r, 2, [&](int x, int y) { std::fill_n(light->edit().at(x, y), 2, 0); });
	// The cleared tiles lie up to 2 away, and sources up to 2 beyond those shine on them, hence 4.
	// Light cast again on tiles that weren't cleared does no harm, because the stronger value
	// stays. Spread needs the same reach, as it looks 2 tiles far, and has to come last.
	each_near(c, r, 4, [&](int x, int y) { shine(x, y); });
	each_near(c, r, 4, [&](int x, int y) { spread(x, y); });
	return true;
}
