#pragma once

#include "art/paint/diorama.h"
#include "engine/base/random.h"

// Where a picture of the town keeps its tile: the tile's middle lies in the middle of the picture's width and
// FOOT pixels above its lower edge; the tile's lower corner is HALF pixels further down.
namespace Frame {
constexpr int HALF = 48, FOOT = 60;
}

// The town's paint box.
namespace Hue {
const Color CREAM(0.99, 0.93, 0.8), CHALK(0.97, 0.97, 0.95), BRICK(0.78, 0.42, 0.3), SAND(0.93, 0.78, 0.56), STONE(0.9, 0.85, 0.76), TERRACOTTA(0.88, 0.42, 0.26),
	RED(0.86, 0.2, 0.17), PINK(0.98, 0.6, 0.64), ORANGE(0.98, 0.6, 0.2), YELLOW(1, 0.8, 0.28), MINT(0.6, 0.84, 0.7), GREEN(0.32, 0.58, 0.34), TEAL(0.16, 0.56, 0.58),
	SKY(0.56, 0.78, 0.92), BLUE(0.2, 0.42, 0.72), NAVY(0.16, 0.24, 0.44), LILAC(0.74, 0.66, 0.9), SLATE(0.4, 0.45, 0.54), IRON(0.24, 0.28, 0.33), WOOD(0.62, 0.42, 0.26),
	GOLD(1, 0.76, 0.32), WARM(1, 0.74, 0.4);
}  // namespace Hue

// One tile of the toy town: 1 by 1 around the origin, on y = 0. One looks down on its corner, so that the walls
// toward +x are seen to the right, in the sun, and those toward +z to the left. `at` is always the middle of a
// thing's foot, and sizes are whole ones.
//
// A plot is photographed twice. By night sun and sky are gone, and what shines by itself does: whoever builds it
// says where there is light, and never asks which time it is.
class Plot {
public:
	enum Side { RIGHT, LEFT };
	enum Time { DAY, NIGHT };

	// The twin of a plot is built alike and painted with other paint.
	Plot(std::string_view name, Time time, bool twin = false);

	Random random;
	Diorama& scene() { return scene_; }

	// Simple bodies.
	void put(const FormRef& form, Stuff stuff, const Transform& place, const Finish& finish = {});
	void box(const Vec3& at, const Vec3& size, const Stuff& stuff, const Finish& finish = {}, double edge = 0.008, double turn = 0);
	void can(const Vec3& at, double radius, double height, const Stuff& stuff, const Finish& finish = {});
	void cone(const Vec3& at, double radius, double top, double height, const Stuff& stuff, const Finish& finish = {});
	void ball(const Vec3& middle, double radius, const Stuff& stuff, const Finish& finish = {});
	void egg(const Vec3& middle, const Vec3& radii, const Stuff& stuff, const Finish& finish = {});
	void rod(const std::vector<Vec3>& way, double radius, const Stuff& stuff, bool closed = false);
	// On a wall: +z of the frame looks out of it, +x runs to the right as one stands before it.
	static Transform wall(Side side, const Vec3& at);

	// In the frame of a wall or of whatever was turned; `middle` is the body's own.
	void on(const Transform& place, const Vec3& middle, const Vec3& size, const Stuff& stuff, double edge = 0.004, const Finish& finish = {});
	// A board cut along these corners; it faces +z, its middle is the origin.
	static FormRef plate(const std::vector<Vec2>& corners, double thick);
	void dome(const Vec3& at, double radius, double high, const Stuff& stuff, const Finish& finish = {});

	// Ground all over the tile, or a part of it.
	void ground(const Finish& finish, double tiles = 1);
	void patch(const Vec3& at, double wide, double deep, const Finish& finish, double high = 0.008);

	// Walls with windows.
	struct Windows {
		double apart = 0.17, storey = 0.25;  // from window to window, and from floor to floor
		double wide = 0.52, tall = 0.56;     // share of that which is glass
		Color frame{0.98, 0.95, 0.88};
		double lit = 0.62;                   // how many are, by night
		Finish skin;                         // bricks, boards
		Color glass{0.2, 0.33, 0.5};
		Color light{1, 0.54, 0.16};
	};
	void house(const Vec3& at, const Vec3& size, const Color& color, const Windows& windows);
	void tower(const Vec3& at, double radius, double height, const Color& color, const Windows& windows);  // a round one
	void window(Side side, const Vec3& at, double wide, double high, const Color& frame = {0.98, 0.95, 0.88}, bool lit = true, const Color& light = {1, 0.6, 0.2});
	void door(Side side, const Vec3& at, const Color& color, double high = 0.19);

	// Roofs, on the walls' upper edge; `size` is that of the house, its y is the roof's height.
	enum Ridge { ALONG_X, ALONG_Z };
	void gable(const Vec3& at, const Vec3& size, Ridge ridge, const Color& color, const Color& wall, double over = 0.04);
	void hip(const Vec3& at, const Vec3& size, const Color& color, double over = 0.04, double flat = 0);
	void parapet(const Vec3& at, const Vec3& size, const Color& rim, const Color& floor = CLEAR);  // takes some of the rim's colour unless told
	void chimney(const Vec3& at, double high, const Color& color = {0.72, 0.36, 0.28});

	void balcony(Side side, const Vec3& at, double wide, const Color& color, double deep = 0.07);
	void columns(Side side, const Vec3& at, double wide, double high, int count, const Color& color = Hue::CHALK);
	void steps(Side side, const Vec3& at, double wide, int count, const Color& color = Hue::STONE);
	void clock(Side side, const Vec3& middle, double radius);

	// What makes a place of it.
	void awning(Side side, const Vec3& at, double wide, const Color& color, double out = 0.12);
	void lamp(const Vec3& at, double high = 0.3);                       // a street lamp
	void bulb(const Vec3& at, double radius = 0.014, const Color& color = {1, 0.76, 0.42}, double light = 1);
	// Paint by day; by night it shines, in another colour if need be.
	void neon(const FormRef& form, const Color& color, const Transform& place, double glow = 1.6, const Color& light = CLEAR);
	void letters(Side side, std::string_view text, const Vec3& at, double capital, const Color& color, double glow = 1.4);
	enum Leaf { ROUND, TALL, PINE, BLOSSOM, AUTUMN };
	void tree(const Vec3& at, double high, Leaf leaf = ROUND);
	void bush(const Vec3& at, double radius, const Color& color = {0.24, 0.5, 0.2});
	void hedge(const Vec3& from, const Vec3& to, double high = 0.07);
	void fence(const Vec3& from, const Vec3& to, const Color& color = {0.98, 0.96, 0.9}, double high = 0.08);
	void flowers(const Vec3& at, double wide, double deep, int count, const std::vector<Color>& colors);
	void car(const Vec3& at, const Color& color, double turn = 0, bool van = false);
	void bench(const Vec3& at, double turn = 0);
	void crate(const Vec3& at, double size, double turn = 0);
	void barrel(const Vec3& at, const Color& color);
	void parasol(const Vec3& at, const Color& color, double high = 0.17);
	void boat(const Vec3& at, const Color& color, double turn = 0, bool sail = false);
	void flag(const Vec3& at, double high, const Color& color);
	void unit(const Vec3& at, double size);                             // what hums on flat roofs
	void tank(const Vec3& at, double radius, double high, const Color& color);  // for water, on legs

	// Light that lies on something: from `at`, of that colour. Only by night.
	void glow(const Vec3& at, const Color& color, double light = 1);

	// A small thing is taken `zoom` times as large.
	Film photo(int width, int height, double zoom, int samples);
	// So many tiles across, as they lie on a map.
	Film from_above(int side, double tiles, int samples);

private:
	Diorama scene_;
	Time time_;
	bool twin_;
	Color dressed(const Color& color) const;
	float lit(float light) const { return time_ == NIGHT ? light : 0.0f; }
	Finish panes(const Vec3& half, const Windows& windows, bool round);
};

// What things of the town are covered with.
namespace Skin {
void lawn(Stuff& stuff, const Vec3& at);
void moss(Stuff& stuff, const Vec3& at);     // under trees
void paving(Stuff& stuff, const Vec3& at);
void gravel(Stuff& stuff, const Vec3& at);
void earth(Stuff& stuff, const Vec3& at);
void tarmac(Stuff& stuff, const Vec3& at);
void planks(Stuff& stuff, const Vec3& at);   // run along x
void water(Stuff& stuff, const Vec3& at);
void bricks(Stuff& stuff, const Vec3& at);
void boards(Stuff& stuff, const Vec3& at);   // weatherboards
void logs(Stuff& stuff, const Vec3& at);
void stone(Stuff& stuff, const Vec3& at);
void tin(Stuff& stuff, const Vec3& at);
Finish stripes(const Color& other, double apart, int axis = 0);
}  // namespace Skin
