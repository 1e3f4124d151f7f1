#include "src/city/view/tops_sheet.h"

#include "src/city/view/city_map.h"
#include "src/city/view/city_shapes.h"

using D = CityData;

namespace {
constexpr Color NOT_OURS(0.7, 0.74, 0.84);  // woods beyond the fence
constexpr Color LAMP(1.0, 0.74, 0.4, 0.3);
}  // namespace

void TopsSheet::draw(Canvas& canvas) {
	CityMap::back_to_front([&](int x, int y) {
		const Color tint = looks_.town.owns(x, y) ? WHITE : NOT_OURS;
		if (looks_.town.kind_at(x, y) == D::WATER) {
			for (const TownLooks::Prop& prop : looks_.bank_props(x, y)) prop.sprite->draw(canvas, prop.at, tint, 1, prop.mirrored);
			return;
		}
		const Vec2 at = CityMap::spot(x, y);
		if (const CitySprites::Sprite* sprite = looks_.sprite(x, y)) sprite->draw(canvas, at, tint);
		else CityShapes(canvas).building(looks_.town, CityTown::at(x, y), at);
	});
}

// Lamps stand along the roads.
void DuskSheet::draw_lamps(Canvas& canvas) const {
	const CitySprites::Sprite* light = looks_.sprites->find("puff");
	if (!light) return;
	canvas.set_blend(Material::ADD);
	for (int i = 0; i < CityTown::TILES; ++i) {
		const Vec2i tile = CityTown::tile(i);
		if (looks_.town.kind[i] != D::ROAD || (tile.x + tile.y) % 2) continue;
		const Vec2 at = CityMap::spot(tile);
		canvas.picture(light->day, {at - Vec2(44, 24), {88, 48}}, LAMP);
		canvas.picture(light->day, {at - Vec2(20, 11), {40, 22}}, LAMP);
	}
	canvas.set_blend(Material::MIX);
}

void DuskSheet::draw(Canvas& canvas) {
	looks_.sprites->ready_nights();
	lights = 0;
	draw_lamps(canvas);
	CityMap::back_to_front([&](int x, int y) {
		const int i = CityTown::at(x, y);
		const Color dark = looks_.town.owns(x, y) ? NIGHT : NIGHT * NOT_OURS;
		if (looks_.town.kind[i] == D::WATER)
			for (const TownLooks::Prop& prop : looks_.bank_props(x, y)) prop.sprite->draw_by_night(canvas, prop.at, dark, 1, prop.mirrored);
		const CitySprites::Sprite* sprite = looks_.sprite(x, y);
		if (!sprite) return;
		const Vec2 at = CityMap::spot(x, y);
		if (!sprite->lights) return sprite->draw_by_night(canvas, at, dark);
		if (!lit(i)) return sprite->draw(canvas, at, dark);
		sprite->draw_by_night(canvas, at);
		++lights;
	});
}
