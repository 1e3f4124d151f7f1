/*
 * Paints a pantry wall as a blurred backdrop: panelling, six rows of things and bulbs, a few large
 * lights, then one photograph from far away. foot() gives the height of a row to both fill_shelf()
 * and hang_bulbs(), so bulbs move with the things they light. One Random with a fixed seed goes
 * through the rows from the top down, so an extra draw in one row rearranges all that come after.
 */
#include "art/paint/diorama.h"
#include "art/paint/noise.h"
#include "engine/base/random.h"
#include "words.h"

namespace {

constexpr int WIDTH = 1000, HEIGHT = 1792;
// The wall as the stage hangs it: so large, around this height. Shelves hide where things stand on it.
constexpr double TALL = 44.8, MIDDLE = 7, ROW_STEP = 3.5, EYE = 13;
constexpr int ROWS = 6;  // five shelves and the counter
// Row 0 is the top shelf at 14, row 4 lies at 0 and the counter at -3.5. The further a shelf is
// below the eye, the more its things are lowered: row 0 comes to 13.92, the counter to -4.82.
double foot(int row) {
	const double shelf = ROW_STEP * (4 - row);
	return shelf - (EYE - shelf) * 0.071 - 0.15;
}

FormRef panelling() {
	return Form::make({-14, -18, -0.2}, {14, 32, 0.2}, [](const Vec3& p) {
		// Folds all boards into one: x becomes the distance to the nearest board's middle, at most
		// 0.575, which is where the groove lies.
		const float wide = 1.15f, x = std::abs(p.x - wide * std::floor(p.x / wide + 0.5f));
		const float groove = Distance::box(Vec3(x - wide / 2, 0, p.z - 0.2f), {0.035f, 1, 0.08f}, 0.02f);
		return Distance::cut(Distance::box(p - Vec3(0, 7, 0), {14, 25, 0.2f}, 0.01f), groove, 0.05f);
	});
}

// What a pantry holds, from the shelf up: glasses of preserves, tins, flour sacks, bottles, bread.
void put_thing(Diorama& scene, int kind, const Vec3& at, double size, const Color& color) {
	// `up` is where a part's middle lies before scaling. It grows with `size` like the part
	// itself, so jar and lid stay together at any size.
	const auto place = [&](double up) { return Transform{Basis(float(size)), at + Vec3(0, up * size, 0)}; };
	switch (kind) {
	case 0:
		scene.put(Form::can(0.52f, 0.72f, 0.14f), Stuff{.color = color, .rough = 0.12f, .shine = 0.8f}, place(0.72));
		scene.put(Form::can(0.44f, 0.13f, 0.05f), Stuff::metal_of({0.95, 0.72, 0.36}, 0.3), place(1.56));
		scene.put(Form::box({0.3f, 0.2f, 0.03f}, 0.02f), Stuff::paint({0.6, 0.5, 0.46}, 0.8), {Basis(float(size)), at + Vec3(0, 0.72, 0.52) * size});
		break;
	case 1:
		scene.put(Form::can(0.6f, 0.62f, 0.05f), Stuff::paint(color, 0.3), place(0.62));
		for (double up : {0.12, 1.12}) scene.put(Form::can(0.62f, 0.05f, 0.03f), Stuff::metal_of({0.9, 0.7, 0.4}, 0.3), place(up));
		break;
	case 2:
		// Sacks and loaves ignore `color`, though fill_shelf() draws one for them too.
		scene.put(Form::make({-0.9f, 0, -0.6f}, {0.9f, 2.1f, 0.6f}, [](const Vec3& p) {
			const float body = Distance::egg(p - Vec3(0, 0.72f, 0), {0.78f, 0.8f, 0.5f}), neck = Distance::rod(p, {0, 1.3f, 0}, {0, 1.8f, 0}, 0.2f, 0.36f);
			return Distance::join(body, neck, 0.3f) + 0.02f * Noise::soft(p * 5.0f);
		}, 0.8f), Stuff::felt({0.5, 0.46, 0.36}), place(0));
		break;
	case 3:
		scene.put(Form::can(0.34f, 0.72f, 0.16f), Stuff{.color = color, .rough = 0.08f, .shine = 1}, place(0.72));
		scene.put(Form::can(0.13f, 0.4f, 0.06f), Stuff{.color = color, .rough = 0.08f, .shine = 1}, place(1.7));
		scene.put(Form::can(0.15f, 0.12f, 0.04f), Stuff::paint({0.7, 0.45, 0.25}, 0.8), place(2.1));
		break;
	default:
		scene.put(Form::make({-1.1f, 0, -0.5f}, {1.1f, 0.95f, 0.5f}, [](const Vec3& p) {
			// Adding to the distance takes matter away: where the sine is positive, the upper
			// crust gets slashes.
			return Distance::egg(p - Vec3(0, 0.42f, 0), {1, 0.46f, 0.42f}) + 0.05f * std::max(0.0f, std::sin(p.x * 7)) * std::max(0.0f, p.y - 0.5f);
		}, 0.7f), Stuff::paint({0.56, 0.42, 0.2}, 0.7), place(0));
	}
}

void fill_shelf(Diorama& scene, int row, Random& random) {
	static const std::vector<Color> COLORS = {{0.42, 0.22, 0.24}, {0.54, 0.4, 0.24}, {0.24, 0.32, 0.4}, {0.42, 0.25, 0.42}, {0.36, 0.36, 0.28}, {0.28, 0.26, 0.44}};
	// Half widths by kind, in the order of the cases in put_thing(); a new kind needs its own
	// here.
	static constexpr double WIDTHS[] = {0.56, 0.64, 0.82, 0.38, 1.02};
	double x = -5.8 + random.real(0, 0.5);
	int last = -1;
	for (;;) {
		int kind = static_cast<int>(random.whole(0, 4));
		// A repeat becomes another kind, 1 turning into 2, 3 into 0 and 4 into 1, so no two
		// neighbours are alike.
		if (kind == last) kind = (kind + 1) % 4;
		last = kind;
		const double size = random.real(1.15, 1.5), wide = WIDTHS[kind] * size;
		// The only way out: the first thing that would reach beyond 6 ends the row, even if a
		// narrower one would fit.
		if (x + 2 * wide > 6) return;
		put_thing(scene, kind, {x + wide, foot(row), -1.2}, size, random.pick(COLORS));
		x += 2 * wide + random.real(0.05, 0.7);
	}
}

void hang_bulbs(Diorama& scene, int row, Random& random) {
	const double high = foot(row) + 2.95;
	for (int i = 0; i < 6; ++i) {
		// Six bulbs from -5.2 to 5.2, each nudged by up to 0.2.
		const double x = -5.2 + 2.08 * i + random.real(-0.2, 0.2);
		scene.lamp_ball({x, high - 0.2 * std::sin(i * 1.9) - 0.1, -0.3}, 0.06, {1, 0.58, 0.2}, 70, Diorama::SEEN);
	}
	scene.lamp_tube({-6, high - 0.4, 0.9}, {6, high - 0.4, 0.9}, 0.3, {1, 0.7, 0.42}, 1.0, Diorama::SOFT);
}

}  // namespace

// The wall behind the shelves, out of focus, so that letters and beasts stand out before it.
Picture PantryArt::pantry() {
	Diorama scene;
	scene.put(panelling(), Stuff::paint({0.36, 0.22, 0.42}, 0.7), Transform::at({0, 0, -2.4}), [](Stuff& stuff, const Vec3& at) {
		// Noise changes ten times as fast across as upward, which makes upright streaks like
		// grain.
		stuff.color = stuff.color * (0.92 + 0.16 * Noise::clouds(Vec3(at.x * 1.5f, at.y * 0.15f, 3), 3));
	});
	Random random(21);
	for (int row = 0; row < ROWS; ++row) {
		fill_shelf(scene, row, random);
		hang_bulbs(scene, row, random);
	}
	scene.lamp_panel({-16, 26, 22}, {0, 7, 0}, 12, 12, {1, 0.88, 0.72}, 8);
	scene.sky = [](const Vec3& way) { return Vec3(0.26f, 0.19f, 0.28f) * (way.y + 1.4f); };

	constexpr double FAR = 130;
	// The angle is chosen so that exactly TALL units at z = 0 fill the picture's height; at this
	// format that makes 25 across. FAR can change without altering the framing there.
	Viewpoint view{.at = {0, MIDDLE, FAR}, .toward = {0, MIDDLE, 0}, .field = glm::degrees(2 * std::atan(TALL / 2 / FAR))};
	view.lens = 2.3;
	// Sharpness lies 9 in front of z = 0, so the things at -1.2 are well behind it and blur.
	view.focus = FAR - 9;
	Film film = scene.shoot(view, Quality::side(WIDTH), Quality::side(HEIGHT), 64);
	film.bloom(0.45, 0.02);
	return film.developed({.exposure = 1.3}, WIDTH, HEIGHT);
}
