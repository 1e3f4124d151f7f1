#pragma once

#include "engine/canvas/item.h"
#include "src/city/rules/city_world.h"
#include "src/city/view/city_map.h"

class EffectsSheet;
class LampSheet;
class LandSheet;
class LifeSheet;
class TopsSheet;
class TownLooks;

// The town as one sees it: 32 by 32 diamonds that one drags and zooms. It reads the town, hears its signals and never
// changes it. Points "on the map" are in the view's own pixels at zoom 1 (see CityMap); points "on screen" are those of the
// view's parent.
//
// Six sheets lie on each other: backdrop, land, lamps, life (what moves on roads and river), tops (what stands) and effects.
// Life and effects are drawn in every frame, the others only when the town changed.
class CityView : public CanvasItem {
public:
	static constexpr double ZOOM_MIN = 0.3, ZOOM_MAX = 2.2;
	static constexpr double DAY_LEN = 300.0;  // seconds from noon to noon

	explicit CityView(std::string name = "CityView");
	~CityView() override;

	// Before `setup`:
	Vec2 centre{540, 1200};  // the point on screen at which `pan` is shown
	double clock = 0;        // seconds into the day as the view begins

	// Once, when the view is in the tree. The town must outlive it.
	void setup(CityWorld& town);

	// ---- Moving about

	const Vec2& pan() const { return pan_; }  // the point of the map in the middle
	double zoom() const { return zoom_; }
	void drag(const Vec2& by);  // on screen
	void zoom_about(const Vec2& about, double factor);
	void look_at(const Vec2& map_point, double zoom);  // at once
	void fly_to(const Vec2& map_point);                // and near enough to see it, until a finger moves the map
	void look_at_town();                               // what was built; else the land where one begins
	Vec2 on_screen(const Vec2& map_point) const { return map_point * zoom_ + position(); }

	// ---- What is where

	static Vec2 spot(double x, double y) { return CityMap::spot(x, y); }  // a tile's middle on the map
	// The tile whose diamond holds a point on screen; it may lie off the map.
	Vec2i tile_at(const Vec2& screen) const;
	// The tile whose building is seen there, else `tile_at`.
	Vec2i pick(const Vec2& screen) const;

	// ---- What stands there: names of pictures, empty where there is none

	std::string drawn_as(int x, int y) const;  // as seen, trees as well; "res_river_2_a"
	std::string painting(int x, int y) const;  // the building, park or oddity ("egg_03") that belongs there
	std::string hood(int x, int y) const;      // "plain", "river", "woods", "works", "park"
	TextureRef picture(std::string_view name) const;  // by day; null when there is none

	// ---- What the screen shows on the map

	// What a building does around it: a square of whole tiles, or as far in all directions.
	struct Reach {
		double tiles = 0;
		bool round = false;
	};
	struct Preview {
		CityWorld::TileList tiles;
		int what = -1;
		int ok = -1;    // 1: all green, 0: all red, -1: as the town refuses `what` on each
		Reach reach;    // of the building, shown around the last tile
	} preview;
	void show_reach(int x, int y, const Reach& reach);  // it fades after some seconds; of nothing, it is the tile itself
	bool for_sale = false;                              // the plots that one could buy are marked

	// ---- Night

	static double night_of(double seconds);  // 0, day, to 1, for a time of the day
	double night() const;
	double night_fixed = -1;  // from 0 on, it stays so
	int lights() const;       // buildings that have light, as last drawn

	void refresh();  // draws all of it anew

protected:
	void frame(double delta) override;

private:
	CityWorld* town_ = nullptr;
	Vec2 pan_{0, 0};
	std::optional<Vec2> bound_for_;
	double zoom_ = 0.8;
	double time_ = 0;
	int surveys_ = -1;
	std::unique_ptr<TownLooks> looks_;
	LandSheet* land_ = nullptr;
	LampSheet* lamps_ = nullptr;
	LifeSheet* life_ = nullptr;
	TopsSheet* tops_ = nullptr;
	EffectsSheet* effects_ = nullptr;

	void hear();
	Flow<> await_night();
	void place();
	void fly(double delta);
};
