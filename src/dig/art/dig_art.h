#pragma once

#include "engine/geometry/material.h"
#include "src/dig/rules/dig_data.h"

class Canvas;

// Every picture of the dig, and the tints and measures that go with them: nobody else names its assets. What is
// painted where stands here, the painters are art/dig_*.
//
// Pictures are loaded once and shared, so nobody changes them; only the strata's come and go with the camera.
class DigArt {
public:
	static constexpr double TILE = 135;  // pixels of the world; the yard lies above row 0

	// ---- Sheets. Cell i of those with icons lies in column i % GRID and row i / GRID.

	static constexpr double CELL = 256;
	static constexpr int GRID = 8;
	static constexpr int GEODE_CELL = 20, RELIC_CELL = 24;                    // of `finds`, `shadows` and `pics`
	static constexpr int ITEM_CELL = 24, GADGET_CELL = 32, PART_CELL = 40;  // of `pics`, which has no relics
	static constexpr int PART_STEPS = 5;                                      // pictures of a line's ten tiers

	static bool preload();      // all that a trip begins with, in the background; true once it is there
	static TextureRef finds();  // as they lie in the wall
	static TextureRef pics();   // for cards and lists

	// What fills a tile that isn't the stratum's own rock. Fill i is the square of FILL pixels in column i % 4 and
	// row i / 4. It shows three tiles by three and goes on without a seam, but for LOOSE and PLUG, which are one thing.
	static constexpr double FILL = 512;
	enum Fill {
		GRANITE, GRAVEL, LAVA, WATER,
		TIMBER, CRYSTAL, BONE, FLOOR,
		SHELL,   // of a hollow
		RUBBLE,  // behind a crate
		LOOSE,   // a falling rock, clear around it
		PLUG,
		WALL,    // what a tunnel leaves behind it; grey, for the stratum's tint
		GRAIN,   // no picture: red, green and blue are three patterns of chance (clouds, cracks, speckles)
	};
	static TextureRef fills();
	static Rect fill(Fill fill) { return {FILL * (fill % 4), FILL * (fill / 4), FILL, FILL}; }
	static Rect timber(int column, int row);  // the piece of it that this tile shows
	static Rect loose_rock() { return fill(LOOSE); }

	// Effects.
	static constexpr Vec2i PUFF{0, 0}, GLOW{2, 0}, CHIPS{0, 1}, CRACK{2, 1}, GRASS{0, 2}, CRACK_HEAVY{1, 2}, RING{2, 2};
	static TextureRef atlas();
	static Rect misc(const Vec2i& cell) { return {CELL * cell.x, CELL * cell.y, CELL, CELL}; }
	static Rect chip(int i);  // 0 to 3
	// One of their cells around a point.
	static void effect(Canvas& canvas, const Vec2i& cell, const Vec2& middle, const Vec2& size, const Color& color = WHITE);

	// ---- Finds, by their byte. A flawless one looks like any other.

	static int find_cell(int find);
	static TextureRef find_texture(int find, bool flawless = false);
	static Rect icon_src(int find) { return cell(find_cell(find)); }
	static TextureRef relic_texture(int find);
	static TextureRef relic_shadow(int find);  // while nobody has found it

	static TextureRef case_texture();
	static Rect case_inset() { return {0.2, 0.12, 0.6, 0.6}; }  // where a relic sits in it, in shares of its size
	static TextureRef shelf_texture();
	static TextureRef museum_wall();

	// ---- Strata. Numbers beyond them are held to the nearest.

	static std::string_view layer_key(int layer);  // "topsoil"
	// Its rock, in two pictures that may lie side by side: six tiles by six each, without a seam.
	static constexpr int LAYER_TILES = 6;
	static std::pair<TextureRef, TextureRef> layer_textures(int layer);
	static void preload_layer(int layer);               // in the background
	static bool layer_ready(int layer);                 // nobody waits for its textures
	static void keep_layers(const std::vector<int>& near);  // forgets all others
	static TextureRef layer_banner(int layer);
	static const Color& wall_tint(int layer);
	static double wall_worn(int layer);  // 0 to 1: how smooth the drill leaves it; stones and veins stay where it is hard
	static const Color& dark_tint(int layer);
	static double ambient(int layer);  // how dark it is

	// ---- Claims, by `DigData::claim_look`

	static TextureRef claim_sky(int look);
	static const Color& claim_grade(int look);  // alpha: how much of it
	static const Color& claim_dark(int look);   // times the stratum's
	static const Color& claim_hills(int look);

	// ---- What lives and stands there

	static TextureRef creature(int kind);
	static TextureRef works(std::string_view name);    // "crate", "box", "rail", "lamp", "beam0", "beam1"
	static TextureRef plug(std::string_view name);     // "falls", "rays"
	static TextureRef prop(std::string_view name);     // "drivehead", "nozzle", "ram", "cooler", "lamp", "dish", "driver", "driver_shut"
	static TextureRef surface(std::string_view name);  // "sky", "hills", "clouds", "beacon"
	static TextureRef yard(int stage);                 // 0 to 2

	// ---- What the yard sells

	static TextureRef part_texture(DigData::Line line, int tier);
	static TextureRef item_texture(std::string_view id);
	static TextureRef gadget_texture(std::string_view id);

	// ---- The rig

	static constexpr int LOOKS = 10;
	static int rig_look(int hull_tier) { return std::clamp(hull_tier, 0, LOOKS - 1); }
	static constexpr int stage(int tier) { return tier < 3 ? 0 : tier < 7 ? 1 : 2; }  // of bay, tank and lamps
	static constexpr int nozzle_count(int tier) { return 2 + std::clamp(tier, 0, 9) / 3; }
	static TextureRef body(int look);
	static TextureRef damage();
	static TextureRef tread();
	enum Wheel { ROAD_WHEEL, SPROCKET, IDLER, WHEEL_KINDS };
	static TextureRef wheel(int kind);
	static TextureRef drill(int tier);
	// "orn0" to "orn7", "bay0" to "bay2", "tank0" to "tank2", "lightbar", and whatever the yard's pages hang up. Null:
	// draw something in its place.
	static TextureRef look(std::string_view name);
	// Everybody shares the one of a paint, and the `tint` that the hull sets on it. Null for the yard's own yellow.
	static MaterialRef paint_material(int paint);

	// Where things are in the rig's pictures, in shares of their width, or height for tops and bottoms.
	static constexpr double TREAD_PITCH = 0.05382;  // from link to link
	static constexpr double TREAD_X0 = 0.1571, TREAD_X1 = 0.8429, TREAD_TOP = 0.205, TREAD_BOTTOM = 0.795;
	struct WheelPlace {
		double x, y, radius;  // from the tread's middle, y upward, in shares of its width
		Wheel kind;
	};
	static constexpr std::array<WheelPlace, 8> WHEELS = {{
		{-0.3429, 0.0, 0.1022, SPROCKET},
		{0.3429, 0.0, 0.1022, IDLER},
		{-0.2057, -0.0524, 0.0499, ROAD_WHEEL},
		{-0.0686, -0.0524, 0.0499, ROAD_WHEEL},
		{0.0686, -0.0524, 0.0499, ROAD_WHEEL},
		{0.2057, -0.0524, 0.0499, ROAD_WHEEL},
		{-0.1372, 0.0773, 0.0224, IDLER},
		{0.1372, 0.0773, 0.0224, IDLER},
	}};
	static double drill_pitch(int tier);  // from turn to turn of its thread
	static Vec3 drill_run(int tier);      // where the thread begins and ends, and where the head begins
	static constexpr double DRILL_TIP = 0.985;
	static constexpr double DRIVE_CHUCK = 0.9574;
	static constexpr std::array<double, 2> DRIVE_PORTS = {0.298, 0.638};  // for the hoses
	static constexpr double RAM_EYE = 0.0672, RAM_GLAND = 0.9627;         // its pivot, and where the rod leaves it

private:
	static Rect cell(int i) { return {CELL * (i % GRID), CELL * (i / GRID), CELL, CELL}; }
};
