/*
 * Draws what stands on the tiles from back to front, with a fence where owned land ends, and in a
 * sheet of its own the light of lamps on roads. A new building grows for a moment: rise queues its
 * tile, advance ages the queue and asks for a redraw, and size_of turns the age into a scale.
 * Night and light reach the shader through material_.
 */
#include "src/city/view/tops_sheet.h"

#include "engine/tree/tween.h"
#include "src/city/view/city_map.h"
#include "src/city/view/city_shapes.h"

using D = CityData;

namespace {
constexpr Color NOT_OURS(0.7, 0.74, 0.84);  // woods beyond the fence
constexpr Color RAIL(1.0, 0.95, 0.8), POST(0.86, 0.78, 0.62), SHADE(0, 0, 0, 0.25);
constexpr Color LAMP(1.0, 0.86, 0.55, 0.34);
constexpr int BEHIND = -1, BEFORE = 1;
constexpr double RISE = 0.35;   // seconds
constexpr double HAS_LIGHT = 2;  // the shader knows it by this
}  // namespace

TopsSheet::TopsSheet(const TownLooks& looks) : CanvasItem("Tops"), looks_(looks), material_(std::make_shared<Material>("city/tops")) {}

void TopsSheet::shine(double night, const Color& light) {
	material_->set("night", night).set("light", Vec3(light.r, light.g, light.b));
	if (std::exchange(dark_, night > 0) != dark_) redraw();
}

void TopsSheet::surveyed() {
	if (powered_ == looks_.town.powered) return;
	powered_ = looks_.town.powered;
	redraw();
}

void TopsSheet::rise(int x, int y) {
	constexpr size_t MOST = 40;
	constexpr double APART = 0.03;
	if (rising_.size() >= MOST) return;
	const auto waiting = std::ranges::count_if(rising_, [](const Rising& one) { return one.age <= 0; });
	// A negative age is a wait: with two entries at age 0 or less, the next starts at -0.06 and
	// begins to grow 0.06 seconds later. Until then size_of holds it at its smallest.
	rising_.push_back({CityTown::at(x, y), -APART * static_cast<double>(waiting)});
}

void TopsSheet::advance(double delta) {
	if (rising_.empty()) return;
	for (Rising& one : rising_) one.age += delta;
	std::erase_if(rising_, [](const Rising& one) { return one.age >= RISE; });
	// Needed after the last one is erased too, or it would stay drawn at the size of its last
	// step.
	redraw();
}

double TopsSheet::size_of(int i) const {
	const auto one = std::ranges::find(rising_, i, &Rising::tile);
	return one == rising_.end() ? 1 : lerp(0.45, 1.0, eased(Ease::BACK_OUT, clamped(one->age / RISE, 0, 1)));
}

void TopsSheet::draw(Canvas& canvas) {
	lights_ = 0;
	material_->set("days", looks_.sprites->days());
	if (dark_) material_->set("nights", looks_.sprites->nights());
	canvas.set_material(material_);
	CityMap::back_to_front([&](int x, int y) {
		fence(canvas, x, y, BEHIND);
		stand(canvas, CityTown::at(x, y));
		fence(canvas, x, y, BEFORE);
	});
}

void TopsSheet::stand(Canvas& canvas, int i) {
	const CityWorld& town = looks_.town;
	const Vec2i tile = CityTown::tile(i);
	Color tint = town.owns(tile.x, tile.y) ? WHITE : NOT_OURS;
	if (town.kind[i] == D::WATER)
		for (const TownLooks::Prop& prop : looks_.bank_props(tile.x, tile.y)) prop.sprite->draw(canvas, prop.sprite->place, prop.at, tint, 1, prop.mirrored);
	const CitySprites::Sprite* sprite = looks_.sprite(tile.x, tile.y);
	if (!sprite) return CityShapes(canvas).building(town, i, CityMap::spot(tile));
	if (sprite->night && town.powered[i] && !town.fire[i]) {
		// An alpha above 1 is a signal, not an opacity: the whole part 2 says that there is light,
		// and the fraction carries the look. A look of 64 gives 2.25.
		tint.a = static_cast<float>(HAS_LIGHT + town.look[i] / 256.0);
		++lights_;
	}
	sprite->draw(canvas, sprite->place, CityMap::spot(tile), tint, size_of(i));
}

// Posts and a rail where what is ours ends, but not along the map's own edge: behind what stands on the tile, or before it.
void TopsSheet::fence(Canvas& canvas, int x, int y, int toward) const {
	if (!looks_.town.owns(x, y)) return;
	for (const Vec2i& way : {Vec2i(0, toward), Vec2i(toward, 0)}) {
		if (!CityTown::inside(x + way.x, y + way.y) || looks_.town.owns(x + way.x, y + way.y)) continue;
		// The side shared with the neighbour. For tile (4, 7) and way (0, 1) the middle is (4,
		// 7.5), and the fence runs from (3.5, 7.5) to (4.5, 7.5).
		const Vec2 middle = Vec2(x, y) + Vec2(way) * 0.5, along = Vec2(way.y, way.x) * 0.5;
		const Vec2 from = CityMap::spot(middle - along), to = CityMap::spot(middle + along);
		plank(canvas, from + Vec2(0, 1), to + Vec2(0, 1), 3, SHADE);
		// No post at the far end: along a straight fence the next piece starts there with its own.
		for (double share : {0.0, 0.5}) plank(canvas, lerp(from, to, share), lerp(from, to, share) + Vec2(0, -9), 3, POST);
		plank(canvas, from + Vec2(0, -6), to + Vec2(0, -6), 2.2, RAIL);
	}
}

void TopsSheet::plank(Canvas& canvas, const Vec2& from, const Vec2& to, double wide, const Color& color) const {
	const Vec2 way = normalized(to - from) * (wide / 2), aside(-way.y, way.x), middle(0.5f);
	// All four corners read the same point of the white picture, so color alone shows and the
	// sheet's material can stay set.
	canvas.polygon(std::array{from + aside, to + aside, to - aside, from - aside}, std::array{middle, middle, middle, middle}, looks_.sprites->white(), color);
}

void LampSheet::draw(Canvas& canvas) {
	const CitySprites::Sprite* light = looks_.sprites->find("puff");
	if (!light) return;
	canvas.set_blend(Material::ADD);
	for (int i = 0; i < CityTown::TILES; ++i) {
		const Vec2i tile = CityTown::tile(i);
		// Where x + y is even, so a straight road has a lamp on every second tile.
		if (looks_.town.kind[i] != D::ROAD || (tile.x + tile.y) % 2) continue;
		// Two pools with one centre, 88 by 44 and 40 by 20; added up, they are brightest in the
		// middle.
		for (double wide : {88, 40}) canvas.picture(light->day, {CityMap::spot(tile) - Vec2(2, 1) * (wide / 4), Vec2(2, 1) * (wide / 2)}, LAMP);
	}
}
