#include "src/city/view/city_shapes.h"

#include "src/city/view/city_map.h"
#include "src/ui/ui_kit.h"

using D = CityData;

namespace {

using UiKit::RED, UiKit::CREAM, UiKit::TEAL, UiKit::GOLD;
constexpr Color WALLS[] = {{0.98, 0.93, 0.82}, {0.99, 0.8, 0.68}, {0.78, 0.92, 0.86}, {0.86, 0.82, 0.96}};
constexpr Color ROOFS[] = {{0.86, 0.2, 0.2}, {0.1, 0.55, 0.6}, {0.6, 0.36, 0.2}, {0.36, 0.4, 0.52}};
constexpr Color SHOPS[] = {{1.0, 0.36, 0.62}, {1.0, 0.72, 0.2}, {0.3, 0.8, 0.9}, {0.6, 0.45, 0.95}};
constexpr Color LOTS[] = {{0.66, 0.88, 0.45}, {0.5, 0.76, 0.96}, {0.94, 0.8, 0.42}}, LOT_EDGES[] = {{0.3, 0.6, 0.22}, {0.2, 0.45, 0.78}, {0.7, 0.52, 0.14}};
constexpr Color GLASS(0.2, 0.3, 0.5), LIT(1.0, 0.9, 0.55), SKY(0.55, 0.82, 0.97);
constexpr Color WORKS(0.62, 0.58, 0.56), WORKS_ROOF(0.42, 0.4, 0.44), PLANT(0.16, 0.42, 0.46), STONE(0.96, 0.92, 0.84), SOOT(0.27, 0.27, 0.34);
constexpr Color LEAF(0.18, 0.5, 0.26), LEAF_LIT(0.3, 0.64, 0.32), TRUNK(0.42, 0.28, 0.16), ASH(0.3, 0.27, 0.27);
constexpr Color FIRE_RED(0.8, 0.16, 0.12), POLICE_BLUE(0.16, 0.26, 0.6);

Vec2 up(double by) { return {0, -by}; }
Vec2 east(double foot) { return {CityMap::HW * foot, 0}; }
Vec2 south(double foot) { return {0, CityMap::HH * foot}; }

}  // namespace

// ---- Bodies

void CityShapes::diamond(const Vec2& at, double foot, const Color& color) {
	const Vec2 e = east(foot), s = south(foot);
	canvas.polygon(std::array{at - s, at + e, at + s, at - e}, color);
}

void CityShapes::side(const Vec2& from, const Vec2& to, double low, double high, const Color& color) {
	canvas.polygon(std::array{from + up(low), to + up(low), to + up(high), from + up(high)}, color);
}

void CityShapes::box(const Vec2& at, double foot, double high, const Color& wall, const Color& roof) {
	side(at - east(foot), at + south(foot), 0, high, wall.darkened(0.28));
	side(at + south(foot), at + east(foot), 0, high, wall.darkened(0.1));
	diamond(at + up(high), foot, roof);
}

void CityShapes::peak(const Vec2& at, double foot, double high, double rise, const Color& color) {
	const Vec2 eaves = at + up(high), top = eaves + up(rise);
	canvas.polygon(std::array{eaves - east(foot), eaves + south(foot), top}, color.darkened(0.22));
	canvas.polygon(std::array{eaves + south(foot), eaves + east(foot), top}, color);
}

void CityShapes::band(const Vec2& at, double foot, double low, double high, const Color& color) {
	side(at - east(foot), at + south(foot), low, high, color.darkened(0.2));
	side(at + south(foot), at + east(foot), low, high, color);
}

void CityShapes::windows(const Vec2& at, double foot, double high, int rows, int columns, const Color& color) {
	const Vec2 near = at + south(foot);
	for (auto [from, to, seen] : {std::tuple(at - east(foot), near, color.darkened(0.25)), {near, at + east(foot), color}})
		for (int row = 0; row < rows; ++row)
			for (int column = 0; column < columns; ++column)
				side(lerp(from, to, (column + 0.22) / columns), lerp(from, to, (column + 0.78) / columns), high * (row + 0.28) / rows,
				     high * (row + 0.74) / rows, seen);
}

void CityShapes::tree(const Vec2& at, double size) {
	canvas.rect({at.x - 2.5, at.y - 10 * size, 5, 10 * size}, TRUNK);
	canvas.circle(at + up(17 * size), 11 * size, LEAF);
	canvas.circle(at + Vec2(-3, -20) * size, 6.5 * size, LEAF_LIT);
}

// ---- Buildings

void CityShapes::building(const CityTown& town, int i, const Vec2& at) {
	const int kind = town.kind[i], level = town.level[i], look = town.look[i];
	if (D::is_zone(kind) && !level) return lot(at, kind - D::RES);
	switch (kind) {
	case D::TREES: return woods(at, look);
	case D::RES: return home(at, level, look);
	case D::COM: return shop(at, level, look);
	case D::IND: return works(at, level, look);
	case D::POWER: return plant(at, level);
	case D::PARK: tree(at + Vec2(-18, 0), 1); return tree(at + Vec2(-2, -10), 0.85);
	case D::FIRE: return fire_station(at, level);
	case D::POLICE: return police_station(at, level);
	case D::RUBBLE: return rubble(at, look);
	case D::LANDMARK: return landmark(at, level);
	case D::CIVIC: return civic(at, level);
	default: return;
	}
}

void CityShapes::lot(const Vec2& at, int zone) {
	diamond(at, 1, LOT_EDGES[zone]);
	diamond(at, 0.9, LOTS[zone]);
}

void CityShapes::woods(const Vec2& at, int look) {
	tree(at + Vec2(-14, 2), 0.9 + 0.12 * (look % 3));
	tree(at + Vec2(12, -4), 0.8 + 0.08 * (look % 5));
	if (look % 2 == 0) tree(at + Vec2(2, 10), 0.75);
}

void CityShapes::home(const Vec2& at, int level, int look) {
	const Color &wall = WALLS[look % 4], &roof = ROOFS[look / 4 % 4];
	if (level == 1) {
		box(at, 0.56, 20, wall, roof.darkened(0.3));
		peak(at, 0.62, 20, 18, roof);
		windows(at, 0.56, 20, 1, 2, GLASS);
		if (look % 3 == 0) tree(at + Vec2(-30, 6), 0.6);
	} else if (level == 2) {
		box(at, 0.72, 46, wall, roof);
		windows(at, 0.72, 46, 3, 3, GLASS);
		box(at + up(46), 0.3, 6, roof.darkened(0.2), roof.lightened(0.15));
	} else if (level == 3) {
		box(at, 0.74, 104, wall, roof);
		windows(at, 0.74, 104, 7, 3, GLASS);
		band(at, 0.74, 98, 104, roof.darkened(0.15));
		box(at + up(104), 0.34, 12, wall.darkened(0.1), roof.lightened(0.2));
	}
}

void CityShapes::shop(const Vec2& at, int level, int look) {
	const Color& paint = SHOPS[look % 4];
	if (level == 1) {
		box(at, 0.7, 22, CREAM, paint.darkened(0.2));
		windows(at, 0.7, 13, 1, 2, GLASS);
		band(at, 0.76, 14, 20, paint);
	} else if (level == 2) {
		box(at, 0.74, 46, CREAM, paint.darkened(0.25));
		windows(at, 0.74, 14, 1, 2, GLASS);
		band(at, 0.8, 15, 21, paint);
		windows(at + up(22), 0.74, 24, 1, 3, GLASS);
		box(at + up(46), 0.4, 9, paint, paint.lightened(0.25));
	} else if (level == 3) {
		box(at, 0.76, 88, GLASS.lightened(0.25), GLASS);
		windows(at, 0.76, 88, 6, 4, look % 2 ? SKY : LIT);
		band(at, 0.8, 12, 19, paint);
		box(at + up(88), 0.44, 12, paint, paint.lightened(0.25));
	}
}

void CityShapes::works(const Vec2& at, int level, int look) {
	const double high = 16 + 8 * level;
	const Color wall = look % 2 ? lerp(WORKS, RED, 0.25) : WORKS;
	box(at, 0.78, high, wall, WORKS_ROOF);
	band(at, 0.78, high / 2, high / 2 + 5, LIT.darkened(0.2));
	if (level > 1) box(at + Vec2(-12, -high - 2), 0.3, 8, wall.darkened(0.15), WORKS_ROOF.lightened(0.1));
	box(at + Vec2(14, -high + 4), 0.14, 14 + 6 * level, STONE.darkened(0.2), SOOT);
}

void CityShapes::plant(const Vec2& at, int level) {
	box(at, 0.84, 30 + 14 * level, PLANT, PLANT.lightened(0.18));
	band(at, 0.84, 20, 25, LIT);
	for (const Vec2& chimney : {Vec2(-14, -34), Vec2(14, -26)}) {
		box(at + chimney, 0.2, 44, STONE, STONE.darkened(0.3));
		band(at + chimney, 0.2, 30, 38, RED);
	}
}

void CityShapes::fire_station(const Vec2& at, int level) {
	box(at, 0.8, 26 + 14 * level, FIRE_RED, FIRE_RED.lightened(0.2));
	band(at, 0.8, 4, 16, STONE);
	box(at + Vec2(-16, -30), 0.22, 30, FIRE_RED.darkened(0.1), STONE);
}

void CityShapes::police_station(const Vec2& at, int level) {
	box(at, 0.8, 26 + 14 * level, POLICE_BLUE, POLICE_BLUE.lightened(0.2));
	band(at, 0.8, 16, 21, STONE);
	box(at + up(27), 0.12, 8, SKY, WHITE);
}

void CityShapes::rubble(const Vec2& at, int look) {
	diamond(at, 0.9, ASH);
	for (const Vec2& heap : {Vec2(-14, 0), Vec2(8, -6), Vec2(4, 8)})
		box(at + heap, 0.16 + 0.04 * (look % 3), 5 + look % 4, ASH.darkened(0.2), ASH.lightened(0.1));
}

void CityShapes::landmark(const Vec2& at, int n) {
	const double high = 70 + 12 * n;
	const Vec2 tower = at + up(18);
	box(at, 0.7, 18, STONE.darkened(0.15), STONE);
	box(tower, 0.4, high, STONE, GOLD.darkened(0.2));
	windows(tower, 0.4, high, 4, 2, GLASS);
	peak(tower, 0.44, high, 26, GOLD);
}

void CityShapes::civic(const Vec2& at, int n) {
	box(at, 0.7, 26, CREAM, TEAL);
	windows(at, 0.7, 26, 1, 3, GLASS);
	peak(at, 0.74, 26, 16 + 2 * n, TEAL.lightened(0.15));
}
