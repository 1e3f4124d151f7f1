#pragma once

#include "engine/canvas/canvas.h"
#include "src/city/rules/city_town.h"

// Simple shapes on the map: diamonds that lie on tiles, and blocks for buildings that have no picture. `at` is the middle
// of a thing's foot; a foot of 1 fills the tile, heights are in the map's pixels.
class CityShapes {
public:
	explicit CityShapes(Canvas& canvas) : canvas(canvas) {}

	void diamond(const Vec2& at, double foot, const Color& color);
	// What would stand there if it had a picture.
	void building(const CityTown& town, int i, const Vec2& at);

private:
	Canvas& canvas;

	void side(const Vec2& from, const Vec2& to, double low, double high, const Color& color);
	void box(const Vec2& at, double foot, double high, const Color& wall, const Color& roof);
	void peak(const Vec2& at, double foot, double high, double rise, const Color& color);
	void windows(const Vec2& at, double foot, double high, int rows, int columns, const Color& color);
	void band(const Vec2& at, double foot, double low, double high, const Color& color);
	void tree(const Vec2& at, double size);

	void lot(const Vec2& at, int zone);
	void home(const Vec2& at, int level, int look);
	void shop(const Vec2& at, int level, int look);
	void works(const Vec2& at, int level, int look);
	void plant(const Vec2& at, int level);
	void fire_station(const Vec2& at, int level);
	void police_station(const Vec2& at, int level);
	void woods(const Vec2& at, int look);
	void rubble(const Vec2& at, int look);
	void landmark(const Vec2& at, int n);
	void civic(const Vec2& at, int n);
};
