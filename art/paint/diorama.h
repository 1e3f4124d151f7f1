#pragma once

#include "art/paint/film.h"
#include "art/paint/form.h"

// What a thing is made of. Colours are as seen; light is reckoned in linear ones.
struct Stuff {
	Color color{0.8, 0.8, 0.8};
	float rough = 0.5f;  // 0.03 mirrors, 0.3 is lacquer, 1 is chalk
	float metal = 0;
	float fuzz = 0;      // felt and plush: fine hair that catches light at the rim
	float glass = 0;     // share of light that goes straight through a thin pane; the colour tints it
	float shine = 0.5f;  // how strong the gloss is that lies over the colour
	float glow = 0;      // light of its own, in the thing's colour; 1 is as bright as white paper in good light
	Vec3 normal{0, 0, 0};  // where the skin faces, in the form's own frame; a finish may bend it

	static Stuff paint(const Color& color, double rough = 0.3) { return {.color = color, .rough = float(rough)}; }
	static Stuff metal_of(const Color& color, double rough = 0.2) { return {.color = color, .rough = float(rough), .metal = 1}; }
	static Stuff felt(const Color& color) { return {.color = color, .rough = 1, .fuzz = 1, .shine = 0.05f}; }
	static Stuff pane(const Color& tint = WHITE, double clear = 0.92) {
		return {.color = tint, .rough = 0.03f, .glass = float(clear)};
	}
	static Stuff neon(const Color& color, double glow = 4) { return {.color = color, .shine = 0, .glow = float(glow)}; }
};
// Changes the stuff from place to place; `at` is in the form's own frame.
using Finish = std::function<void(Stuff& stuff, const Vec3& at)>;

// Where a picture is taken from. Angles are in degrees.
struct Viewpoint {
	Vec3 at{0, 0, 10}, toward{0, 0, 0};
	double field = 40;      // how much is seen from top to bottom; 0: parallel, and `tall` says how much
	double tall = 0;
	double roll = 0;
	double lens = 0;        // radius of the lens: what is out of focus blurs
	double focus = 0;       // distance of what is sharp; 0: that of `toward`
	Vec2 shift{0, 0};       // moves the picture on the film, in heights, without turning the lens
};

// A small scene that is lit and photographed: things made of forms and stuff, lamps, and air. Light
// bounces between things, so lamps want to stand where real ones would.
class Diorama {
public:
	Diorama();
	~Diorama();

	void put(const FormRef& form, const Stuff& stuff, const Transform& place = {}, Finish finish = {});

	// Lamps shine as they look: `light` times their size. The eye does not see hidden ones, but gloss
	// mirrors them; soft ones are not even in the gloss.
	enum Seen { HIDDEN, SEEN, SOFT };
	void lamp_ball(const Vec3& at, double radius, const Color& color, double light, Seen seen = HIDDEN);
	void lamp_tube(const Vec3& from, const Vec3& to, double radius, const Color& color, double light, Seen seen = SEEN);
	// Shines to the side that faces `toward`.
	void lamp_panel(const Vec3& at, const Vec3& toward, double width, double height, const Color& color, double light,
		Seen seen = HIDDEN);

	// The light that comes from everywhere. The eye does not see it: where it meets nothing, the
	// picture stays clear.
	std::function<Vec3(const Vec3& way)> sky;
	// Thickens with the distance, up to the share `most`.
	struct Haze {
		Color color = BLACK;
		double half_way = 0;  // half of what is seen there is haze; 0: clear air
		double most = 1;
	} haze;
	int bounces = 2;
	double clamp = 12;  // the brightest that light off something else may be: takes out lone sparks (fireflies)

	// `samples` rays a pixel at full quality, see Quality.
	Film shoot(const Viewpoint& from, int width, int height, int samples);

private:
	struct Skin;
	struct Lamp;
	struct Prop;
	class Props;
	class Path;
	std::unique_ptr<Props> props_;
	std::vector<Lamp> lamps_;

	void add_lamp(Lamp lamp, const FormRef& form, const Transform& place, const Color& color, double light, Seen seen);
};
