#include "src/city/view/land_sheet.h"

#include "engine/base/random.h"
#include "src/city/view/city_map.h"

using D = CityData;

namespace {

constexpr int FINE = 4;                     // texels of the sun's picture to a tile
const Vec2 FROM_SUN(-0.78f, -0.32f);        // where the shadow of something as high as a tile is wide ends
constexpr double HIGH = 59;                 // so high it is on the map
constexpr double FOOT = 0.36, LONGEST = 2;  // half of a building's foot; of shadows
constexpr double DEEP = 46;                 // how thick the land is

// Around all of it, from the far corner to the right.
std::array<Vec2, 6> land_outline() {
	constexpr double FROM = -0.5, TO = D::W - 0.5;
	const Vec2 right = CityMap::spot(TO, FROM), left = CityMap::spot(FROM, TO), down(0, DEEP);
	return {CityMap::spot(FROM, FROM), right, right + down, CityMap::spot(TO, TO) + down, left + down, left};
}

TextureRef blank(int side, int channels, bool smooth) {
	auto texture = std::make_shared<Texture>(Picture(side, side, channels));
	texture->mipmaps = false;
	texture->smooth = smooth;
	return texture;
}

// What stands in for a ground that has no picture: two by two tiles in plain colours.
TextureRef plain(const Color& color, const Color& other) {
	auto texture = std::make_shared<Texture>(Picture(2, 2));
	for (int i = 0; i < 4; ++i) texture->edit().set(i % 2, i / 2, i == 0 || i == 3 ? color : other);
	texture->wrap = Texture::REPEAT;
	texture->smooth = texture->mipmaps = false;
	return texture;
}

TextureRef dice() {
	TextureRef all = blank(64, 4, true);
	all->wrap = Texture::REPEAT;
	Random random(5);
	for (uint8_t& byte : all->edit().pixels) byte = static_cast<uint8_t>(random.bits());
	return all;
}

// As the shader reads them: a bit for each road around a tile, its sides first.
uint8_t roads_around(const CityTown& town, const Vec2i& at) {
	constexpr Vec2i WAYS[] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}};
	int bits = 0;
	for (int n = 0; n < 8; ++n)
		if (const Vec2i there = at + WAYS[n]; CityTown::inside(there.x, there.y) && town.kind[CityTown::at(there.x, there.y)] == D::ROAD) bits |= 1 << n;
	return static_cast<uint8_t>(bits);
}

// Two bits for each of the four tiles that meet in a corner; beyond the map everything goes on.
uint8_t river_around(const CityTown& town, int x, int y) {
	int bits = 0;
	for (int n = 0; n < 4; ++n) {
		const int kind = town.kind[CityTown::at(std::clamp(x - 1 + n % 2, 0, D::W - 1), std::clamp(y - 1 + n / 2, 0, D::H - 1))];
		bits |= (kind == D::WATER ? 2 : kind == D::GRASS ? 1 : 0) << 2 * n;
	}
	return static_cast<uint8_t>(bits);
}

// Of something so many tiles high that stands in this tile's middle.
void throw_shadow(Picture& sun, const Vec2& middle, double high) {
	const Vec2 end = middle + FROM_SUN * high;
	const Vec2i from = glm::max(Vec2i((end - Vec2(FOOT)) * FINE), Vec2i(0)), to = glm::min(Vec2i((middle + Vec2(FOOT)) * FINE), Vec2i(D::W * FINE - 1));
	for (int v = from.y; v <= to.y; ++v)
		for (int u = from.x; u <= to.x; ++u) {
			// From here toward the sun: where does that way pass the building?
			const Vec2 out = (Vec2(u + 0.5, v + 0.5) / double(FINE) - middle) / FROM_SUN, wide = Vec2(FOOT) / glm::abs(FROM_SUN);
			const double enters = std::max({0.0f, out.x - wide.x, out.y - wide.y}), leaves = std::min(out.x + wide.x, out.y + wide.y);
			if (enters >= leaves || enters >= high) continue;
			const double dark = 0.85 * std::min(1.0, (high - enters) * 3) * std::min(1.0, (leaves - enters) * 3);
			*sun.at(u, v) = std::min(*sun.at(u, v), static_cast<uint8_t>(255 * (1 - dark)));
		}
}

// Where the river may be seen: its tiles and those around them.
class River : public CanvasItem {
public:
	River(const CityTown& town, MaterialRef material) : CanvasItem("River"), town_(town), material_(std::move(material)) {}

protected:
	void draw(Canvas& canvas) override {
		static constexpr uint32_t HALVES[] = {0, 1, 2, 0, 2, 3};
		canvas.set_material(material_);
		for (int i = 0; i < CityTown::TILES; ++i) {
			const Vec2i at = CityTown::tile(i);
			if (!near_water(at)) continue;
			const Vec2 from = Vec2(at) - 0.5f, to = from + 1.0f;
			const Vec2 corners[] = {CityMap::spot(from), CityMap::spot(Vec2(to.x, from.y)), CityMap::spot(to), CityMap::spot(Vec2(from.x, to.y))};
			canvas.triangles(corners, std::array{WHITE}, HALVES);
		}
	}

private:
	const CityTown& town_;
	MaterialRef material_;

	bool near_water(const Vec2i& at) const {
		for (int y = std::max(0, at.y - 1); y <= std::min(D::H - 1, at.y + 1); ++y)
			for (int x = std::max(0, at.x - 1); x <= std::min(D::W - 1, at.x + 1); ++x)
				if (town_.kind[CityTown::at(x, y)] == D::WATER) return true;
		return false;
	}
};

}  // namespace

// It ends a little under the land's soft edge: nothing is drawn twice.
void BackdropSheet::draw(Canvas& canvas) {
	constexpr double UNDER = 0.99, FARTHER_THAN_ONE_SEES = 12;
	const std::array<Vec2, 6> land = land_outline();
	const Vec2 middle = (land[0] + land[3]) / 2.0f;
	std::vector<Vec2> corners;
	std::vector<uint32_t> halves;
	for (uint32_t n = 0; n < land.size(); ++n) {
		for (const double size : {UNDER, FARTHER_THAN_ONE_SEES}) corners.push_back(lerp(middle, land[n], size));
		const uint32_t at = 2 * n, next = 2 * ((n + 1) % land.size());
		halves.insert(halves.end(), {at, at + 1, next + 1, at, next + 1, next});
	}
	const auto material = std::make_shared<Material>("city/backdrop");
	material->set("claim", Vec2(D::W, D::H)).set("deep", DEEP);
	canvas.set_material(material);
	canvas.triangles(corners, std::array{WHITE}, halves);
}

LandSheet::LandSheet(const TownLooks& looks)
	: CanvasItem("Land"), looks_(looks), material_(std::make_shared<Material>("city/land")), map_(blank(D::W + 1, 4, false)),
	  sun_(blank(D::W * FINE, 1, true)) {
	const auto river = std::make_shared<Material>("city/river");
	const std::tuple<const char*, Color, Color> GROUNDS[] = {
		{"grass", {0.44, 0.74, 0.38}, {0.41, 0.71, 0.36}}, {"water", {0.26, 0.6, 0.86}, {0.28, 0.62, 0.87}},
		{"asphalt", {0.27, 0.27, 0.34}, {0.27, 0.27, 0.34}}, {"paving", {0.72, 0.68, 0.62}, {0.7, 0.66, 0.6}},
		{"dirt", {0.5, 0.36, 0.24}, {0.5, 0.36, 0.24}}, {"bank", {0.86, 0.78, 0.56}, {0.86, 0.78, 0.56}},
	};
	for (const auto& [name, color, other] : GROUNDS) {
		const TextureRef painted = looks.sprites->ground(std::string("ground_") + name);
		for (const MaterialRef& material : {material_, river}) material->set(name, painted ? painted : plain(color, other));
	}
	material_->set("deep", DEEP);
	const TextureRef chance = dice();
	for (const MaterialRef& material : {material_, river})
		material->set("map", map_).set("sun", sun_).set("chance", chance).set("claim", Vec2(D::W, D::H));
	river_ = &make<River>(looks.town, river);
}

void LandSheet::draw(Canvas& canvas) {
	paint_map();
	paint_sun();
	canvas.set_material(material_);
	canvas.polygon(land_outline(), WHITE);
	river_->redraw();
}

void LandSheet::paint_map() {
	const CityWorld& town = looks_.town;
	for (int i = 0; i < CityTown::TILES; ++i) {
		const Vec2i at = CityTown::tile(i);
		uint8_t* texel = map_->edit().at(at.x, at.y);
		texel[0] = town.kind[i], texel[1] = town.owns(at.x, at.y), texel[2] = roads_around(town, at);
	}
	for (int y = 0; y <= D::H; ++y)
		for (int x = 0; x <= D::W; ++x) map_->edit().at(x, y)[3] = river_around(town, x, y);
	map_->changed();
}

// Whatever stands somewhere throws its shadow over the ground behind it.
void LandSheet::paint_sun() {
	Picture& sun = sun_->edit();
	std::ranges::fill(sun.pixels, 255);
	CityMap::back_to_front([&](int x, int y) {
		const CitySprites::Sprite* sprite = looks_.sprite(x, y);
		if (!sprite) return;
		const double high = std::min(LONGEST, (sprite->centre.y * sprite->scale - CityMap::HH / 2) / HIGH);
		if (high > 0.1) throw_shadow(sun, Vec2(x, y) + 0.5f, high);
	});
	sun_->changed();
}
