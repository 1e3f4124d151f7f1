/*
 * Furnishes a small building plot with plain solids and ready-made parts of houses, then shoots it
 * as a picture. Solids go through put(), which repaints them for a twin, into one shared scene;
 * roofs, doors, balconies and the like are composed from them. Parts on a facade are laid out in
 * the frame that wall() returns, with z pointing outward. The time given at construction decides
 * the light: a lamp and a bright sky by day, a black sky with glowing surfaces and glow() lamps by
 * night. A part shows only if it is put before photo() or from_above() is called.
 */
#include "plot.h"

#include "art/paint/noise.h"

#include <algorithm>
#include <numeric>

namespace {

// A slanted roof: its sides fall from the ridge at y = `rise` to the eaves at y = 0.
Finish shingles(float steep) {
	return [=](Stuff& stuff, const Vec3& at) {
		// Upright faces and undersides keep the plain colour.
		if (stuff.normal.y < 0.2f) return;
		// Rows run along the ridge: a slope facing x has its tiles side by side in z.
		const float down = at.y * steep * 26, along = std::abs(stuff.normal.x) > std::abs(stuff.normal.z) ? at.z : at.x;
		// Odd rows shift by half a tile, below y = 0 as well, since -1 & 1 is 1.
		const int row = int(std::floor(down)), tile = int(std::floor(along * 20 + (row & 1 ? 0.5f : 0)));
		const float part = down - float(row);
		stuff.color = stuff.color * (0.86 + 0.24 * Noise::dot(row, tile, 11));
		if (part < 0.2f) stuff.color = stuff.color * 0.72;
	};
}

// What a twin wears instead. Leaves, wood and stone stay as they are.
Color repainted(const Color& color) {
	using namespace Hue;
	static const std::vector<std::pair<Color, Color>> PAINTS = {{TERRACOTTA, {0.3, 0.5, 0.68}}, {TEAL, {0.88, 0.5, 0.26}}, {RED, {0.16, 0.5, 0.7}}, {PINK, {1, 0.78, 0.4}}, {ORANGE, {0.3, 0.64, 0.62}},
		{YELLOW, {0.98, 0.54, 0.44}}, {MINT, {0.98, 0.7, 0.66}}, {BLUE, {0.8, 0.32, 0.26}}, {SKY, {0.99, 0.8, 0.54}}, {LILAC, {0.62, 0.84, 0.76}}, {BRICK, {0.92, 0.7, 0.44}}, {CREAM, {0.99, 0.82, 0.66}},
		{{0.2, 0.5, 0.28}, {0.6, 0.32, 0.14}}, {{0.96, 0.6, 0.6}, {0.62, 0.78, 0.9}}, {{0.56, 0.36, 0.6}, {0.2, 0.5, 0.56}}, {{0.38, 0.68, 0.6}, {0.84, 0.46, 0.36}}};
	auto apart = [&](const Color& other) { return std::abs(color.r - other.r) + std::abs(color.g - other.g) + std::abs(color.b - other.b); };
	// Nearest means the smallest sum of channel differences; more than 0.2 away, the colour counts
	// as unlisted and stays.
	const auto& [from, to] = *std::ranges::min_element(PAINTS, {}, [&](const auto& paint) { return apart(paint.first); });
	if (apart(from) > 0.2) return color;
	// The offset from the listed colour is kept, so shades survive: if {0.2, 0.5, 0.28} is
	// nearest, {0.25, 0.5, 0.3} becomes {0.65, 0.32, 0.16}. The sum can leave 0 to 1, hence the
	// clamping.
	const Color shade = to + color - from;
	return {clamped(shade.r, 0, 1), clamped(shade.g, 0, 1), clamped(shade.b, 0, 1)};
}

}  // namespace

// The seed folds in the name's bytes: "a" gives 7 * 131 + 97 = 1014. Time and twin stay out of it,
// so day, night and twin of one name get the same numbers as long as they draw in the same order.
Plot::Plot(std::string_view name, Time time, bool twin)
	: random(std::accumulate(name.begin(), name.end(), uint64_t(7), [](uint64_t all, char c) { return all * 131 + uint8_t(c); })), time_(time), twin_(twin) {
	if (time == NIGHT) {
		scene_.sky = [](const Vec3&) { return Vec3(0.0f); };
		return;
	}
	scene_.lamp_panel({15.6, 20, 6.4}, {0, 0, 0}, 5, 5, {1, 0.91, 0.76}, 135);
	// Warm brown up to y = -1/3, turning to blue by y = 0.5.
	scene_.sky = [](const Vec3& way) {
		return glm::mix(Vec3(0.56f, 0.46f, 0.36f), Vec3(0.5f, 0.6f, 0.82f), glm::clamp(way.y * 1.2f + 0.4f, 0.0f, 1.0f)) * 0.85f;
	};
}

Color Plot::dressed(const Color& color) const { return twin_ ? repainted(color) : color; }
// Glowing stuff keeps its colour on a twin too. Only the base colour is dressed here, not one that
// a finish sets outright, such as a window frame's.
void Plot::put(const FormRef& form, Stuff stuff, const Transform& place, const Finish& finish) {
	if (stuff.glow == 0) stuff.color = dressed(stuff.color);
	scene_.put(form, stuff, place, finish);
}
// Here at is the middle of the underside. The rounding is held to 0.4 of the thinnest side: a slab
// 0.016 thick gets at most 0.0064.
void Plot::box(const Vec3& at, const Vec3& size, const Stuff& stuff, const Finish& finish, double edge, double turn) {
	const float round = std::min(float(edge), std::min({size.x, size.y, size.z}) * 0.4f);
	put(Form::box(size * 0.5f, round), stuff, {turned(Vec3(0, turn, 0)), at + Vec3(0, size.y * 0.5f, 0)}, finish);
}
void Plot::can(const Vec3& at, double radius, double height, const Stuff& stuff, const Finish& finish) {
	put(Form::can(float(radius), float(height / 2), float(std::min(0.008, std::min(radius, height) * 0.3))), stuff, Transform::at(at + Vec3(0, height / 2, 0)), finish);
}
void Plot::cone(const Vec3& at, double radius, double top, double height, const Stuff& stuff, const Finish& finish) {
	const float low = float(radius), high = float(top), tall = float(height), wide = std::max(low, high);
	// Scales the level gap to the true distance from the slanted side: low 0.3, high 0 and tall
	// 0.4 give a lean of 0.75 and a care of 0.8. The height must not be zero.
	const float lean = (low - high) / tall, care = 1 / std::sqrt(1 + lean * lean);
	put(Form::make({-wide, 0, -wide}, {wide, tall, wide}, [=](const Vec3& p) {
		return std::max({(std::sqrt(p.x * p.x + p.z * p.z) - low + lean * p.y) * care, -p.y, p.y - tall});
	}, 1, 0), stuff, Transform::at(at), finish);
}
void Plot::ball(const Vec3& middle, double radius, const Stuff& stuff, const Finish& finish) {
	put(Form::ball(float(radius)), stuff, Transform::at(middle), finish);
}
void Plot::egg(const Vec3& middle, const Vec3& radii, const Stuff& stuff, const Finish& finish) {
	put(Form::make(-radii, radii, [radii](const Vec3& p) { return Distance::egg(p, radii); }, 0.8f, 0), stuff, Transform::at(middle), finish);
}
void Plot::rod(const std::vector<Vec3>& way, double radius, const Stuff& stuff, bool closed) {
	put(Form::tube(way, float(radius), closed), stuff, {});
}

// Unlike box(), this takes the middle, in the frame of place, and does not limit edge, so a thin
// part needs a small one.
void Plot::on(const Transform& place, const Vec3& middle, const Vec3& size, const Stuff& stuff, double edge, const Finish& finish) {
	put(Form::box(size * 0.5f, float(edge)), stuff, place * Transform::at(middle), finish);
}
// Takes the outline in order, either way round, and closes it by itself; it may bend inward.
// Neighbouring corners must differ, because each edge's squared length is a divisor.
FormRef Plot::plate(const std::vector<Vec2>& corners, double thick) {
	Vec2 low(1e9f), high(-1e9f);
	for (const Vec2& p : corners) low = glm::min(low, p), high = glm::max(high, p);
	const float half = float(thick / 2);
	return Form::make(Vec3(low, -half), Vec3(high, half), [corners, half](const Vec3& at) {
		const Vec2 p(at);
		float near = 1e9f;
		bool inside = false;
		for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
			const Vec2 edge = corners[j] - corners[i], way = p - corners[i];
			near = std::min(near, glm::length(way - edge * glm::clamp(glm::dot(way, edge) / glm::dot(edge, edge), 0.0f, 1.0f)));
			// Each edge to the right of p flips inside. Ends on different sides of p.y also mean
			// that edge.y is not zero.
			if ((corners[i].y > p.y) != (corners[j].y > p.y) && p.x < edge.x * way.y / edge.y + corners[i].x) inside = !inside;
		}
		return std::max(inside ? -near : near, std::abs(at.z) - half);
	}, 1, 0);
}
void Plot::dome(const Vec3& at, double radius, double high, const Stuff& stuff, const Finish& finish) {
	const Vec3 radii(radius, high, radius);
	put(Form::make({-radii.x, 0, -radii.z}, radii, [radii](const Vec3& p) { return std::max(Distance::egg(p, radii), -p.y); }, 0.8f, 0), stuff, Transform::at(at), finish);
}

// RIGHT turns the frame a quarter, so that its outward z becomes the scene's x; y stays up.
Transform Plot::wall(Side side, const Vec3& at) { return {turned(Vec3(0, side == RIGHT ? PI / 2 : 0, 0)), at}; }

void Plot::ground(const Finish& finish, double tiles) {
	const double half = tiles * 0.504;  // a little more: neighbours close up
	put(Form::box({half, 0.003, half}), Stuff::paint(WHITE, 0.95), Transform::at({0, -0.003, 0}), finish);
}
void Plot::patch(const Vec3& at, double wide, double deep, const Finish& finish, double high) {
	box(at, {wide, high, deep}, Stuff::paint(WHITE, 0.9), finish, 0.002);
}

// A pane has a frame, a bar across and a sill; who is at home leaves the light on.
Finish Plot::panes(const Vec3& half, const Windows& w, bool round) {
	// Drawn once per call, by day as well, so that day and night stay in step with the random
	// numbers.
	const int seed = int(random.whole(0, 9999));
	const bool night = time_ == NIGHT;
	return [=](Stuff& stuff, const Vec3& at) {
		if (std::abs(stuff.normal.y) > 0.5f) return;
		const bool right = std::abs(stuff.normal.x) > 0.5f;
		const float wide = round ? half.x * float(TAU) : (right ? half.z : half.x) * 2;
		// Both flat faces count from their left end as seen from outside. A round wall starts at
		// -z, so its seam is at the back in photo().
		const float along = round ? float(std::atan2(at.x, at.z) + PI) * half.x : (right ? half.z - at.z : at.x + half.x);
		// Windows come in whole numbers: a wall 0.5 wide with apart 0.12 gets 4, stretched to fill
		// it, and the narrowest wall still gets one.
		const int columns = std::max(1, int(std::lround(wide / w.apart))), rows = std::max(1, int(std::lround(half.y * 2 / w.storey)));
		const float u = along / wide * float(columns), v = (at.y + half.y) / (half.y * 2) * float(rows);
		const int column = int(std::floor(u)), row = int(std::floor(v));
		// From here on half a cell measures 1: x is 0 in the middle of a window, and y runs from
		// -1.04 at the bottom to 0.96.
		const float x = std::abs(u - float(column) - 0.5f) * 2, y = (v - float(row) - 0.52f) * 2;
		// Dividing by the cell's size keeps the frame about 0.014 wide on the building, however
		// large the cells turn out.
		const float rim_x = 0.028f * float(columns) / wide, rim_y = 0.03f * float(rows) / (half.y * 2);
		if (x > w.wide + rim_x || std::abs(y) > w.tall + rim_y) {
			if (w.skin) w.skin(stuff, at);
			return;
		}
		if (x > w.wide || std::abs(y) > w.tall || std::abs(y - w.tall * 0.2f) < rim_y * 0.35f) {
			stuff.color = w.frame;
			return;
		}
		// Shifting the right face by 100 columns keeps it from repeating the front's pattern.
		const float dice = Noise::dot(column + (right ? 100 : 0), row, seed);
		if (!night) {
			stuff.color = lerp(w.glass, w.glass.lightened(0.4), clamped(0.3 + 0.5 * y + 0.5 * dice, 0, 1));
			stuff.rough = 0.12f, stuff.shine = 0.8f;
			return;
		}
		stuff.color = w.glass;
		// A higher lit leaves more windows on. Past this line dice is at most lit, so the blend
		// below stops at 0.8.
		if (dice > w.lit) return;
		stuff.color = lerp(w.light, Color(1, 0.72, 0.32), dice / w.lit * 0.8);
		stuff.glow = 0.7f + 0.6f * Noise::dot(column, row, seed + 5) + 0.2f * y;
	};
}
void Plot::house(const Vec3& at, const Vec3& size, const Color& color, const Windows& windows) {
	box(at, size, Stuff::paint(color, 0.75), panes(size * 0.5f, windows, false));
}
void Plot::tower(const Vec3& at, double radius, double height, const Color& color, const Windows& windows) {
	can(at, radius, height, Stuff::paint(color, 0.7), panes(Vec3(radius, height / 2, radius), windows, true));
}
void Plot::window(Side side, const Vec3& at, double wide, double high, const Color& frame, bool light, const Color& color) {
	const Transform place = wall(side, at + Vec3(0, high / 2, 0));
	put(Form::box(Vec3(wide / 2 + 0.016, high / 2 + 0.016, 0.012), 0.004f), Stuff::paint(frame, 0.6), place);
	Stuff glass = Stuff::paint(time_ == NIGHT && light ? color : Color(0.26, 0.4, 0.58), 0.12);
	glass.shine = 0.8f, glass.glow = light ? lit(1.0f) : 0;
	// This goes past put(), so a twin's glass keeps its colour. Its face lies at 0.016, in front
	// of the frame's 0.012.
	scene_.put(Form::box(Vec3(wide / 2, high / 2, 0.006)), glass, place * Transform::at({0, 0, 0.01}));
}
void Plot::door(Side side, const Vec3& at, const Color& color, double high) {
	const Transform place = wall(side, at + Vec3(0, high / 2, 0));
	const double wide = high * 0.52;
	put(Form::box(Vec3(wide / 2 + 0.014, high / 2 + 0.008, 0.01), 0.004f), Stuff::paint({0.98, 0.95, 0.88}, 0.6), place);
	put(Form::box(Vec3(wide / 2, high / 2 - 0.004, 0.012), 0.004f), Stuff::paint(color, 0.35), place * Transform::at({0, 0, 0.006}));
	put(Form::box(Vec3(wide / 2 + 0.03, 0.01, 0.04), 0.004f), Stuff::paint({0.8, 0.76, 0.7}, 0.8), place * Transform::at({0, -high / 2 + 0.01, 0.03}));
	const Transform above = place * Transform::at({0, high / 2 + 0.035, 0.03});
	glow(above.origin + above.basis * Vec3(0, 0, 0.02), {1, 0.74, 0.4}, 0.6);
}

void Plot::gable(const Vec3& at, const Vec3& size, Ridge ridge, const Color& color, const Color& wall, double over) {
	const float half = (ridge == ALONG_X ? size.z : size.x) * 0.5f, length = (ridge == ALONG_X ? size.x : size.z) * 0.5f, rise = size.y;
	const float care = half / std::sqrt(half * half + rise * rise), steep = 1 / std::max(care, 0.2f), out = float(over);
	const Transform place{turned(Vec3(0, ridge == ALONG_X ? 0 : PI / 2, 0)), at};
	// Signed distance from the roof plane through ridge and eaves. With half 0.3 and rise 0.4,
	// care is 0.6, and a point 0.1 above the plane is 0.06 away from it.
	auto slope = [=](const Vec3& p) { return (p.y - rise + std::abs(p.z) * rise / half) * care; };
	put(Form::make({-length, 0, -half}, {length, rise, half}, [=](const Vec3& p) {
		return std::max({slope(p), std::abs(p.x) - length, -p.y});
	}, 1, 0), Stuff::paint(wall, 0.75), place);
	// The roof follows its slope past the eaves: 0.05 over, with rise 0.3 and half 0.2, hangs down
	// 0.075.
	const float thick = 0.022f, drop = out * rise / half;
	put(Form::make({-length - out, -drop - 0.01f, -half - out}, {length + out, rise + thick * steep, half + out}, [=](const Vec3& p) {
		return std::max({std::abs(slope(p) - thick * 0.5f) - thick * 0.5f, std::abs(p.x) - length - out, std::abs(p.z) - half - out});
	}, 1, 0), Stuff::paint(color, 0.6), place, shingles(steep));
}
void Plot::hip(const Vec3& at, const Vec3& size, const Color& color, double over, double flat) {
	const float out = float(over), x = size.x * 0.5f + out, z = size.z * 0.5f + out, rise = size.y;
	// near is how far the sides lean in. Half extents of 0.4 and 0.3 with flat 0 give 0.3 and a
	// ridge 0.2 long; a larger flat leaves a level top.
	const float near = std::min(x, z) * (1 - float(flat)), lean = near / rise, care = 1 / std::sqrt(1 + lean * lean);
	// The shingles get the slope's length per height: near 0.3 and rise 0.4 make it 1.25.
	put(Form::make({-x, 0, -z}, {x, rise, z}, [=](const Vec3& p) {
		return std::max({(std::abs(p.x) - x + p.y * lean) * care, (std::abs(p.z) - z + p.y * lean) * care, -p.y, p.y - rise});
	}, 1, 0), Stuff::paint(color, 0.6), Transform::at(at), shingles(1 / std::max(0.3f, rise / std::sqrt(near * near + rise * rise))));
}
void Plot::parapet(const Vec3& at, const Vec3& size, const Color& rim, const Color& floor) {
	const Stuff stuff = Stuff::paint(rim, 0.6);
	const float x = size.x * 0.5f, z = size.z * 0.5f, thick = 0.025f;
	// A floor colour with zero alpha stands for none chosen; the deck then takes its tone from the
	// rim.
	const Color deck = floor.a > 0 ? floor : lerp(rim, Color(0.84, 0.77, 0.68), 0.6);
	box(at, {size.x, 0.01, size.z}, Stuff::paint(deck, 0.9), [](Stuff& stuff, const Vec3& p) {
		stuff.color = stuff.color * (1 + 0.3 * Noise::soft(p * 42.0f) + 0.12 * Noise::soft(p * 9.0f));
	});
	for (float side : {-1.0f, 1.0f}) {
		// The rims straddle the roof's edge, and the extra thick in their length closes the
		// corners.
		box(at + Vec3(side * x, 0, 0), {thick, size.y, size.z + thick}, stuff);
		box(at + Vec3(0, 0, side * z), {size.x + thick, size.y, thick}, stuff);
	}
}
void Plot::chimney(const Vec3& at, double high, const Color& color) {
	box(at, {0.06, high, 0.06}, Stuff::paint(color, 0.8), Skin::bricks);
	box(at + Vec3(0, high, 0), {0.078, 0.018, 0.078}, Stuff::paint(color.lightened(0.35), 0.8));
}

void Plot::balcony(Side side, const Vec3& at, double wide, const Color& color, double deep) {
	const Transform place = wall(side, at);
	const Stuff stuff = Stuff::paint(color, 0.6);
	on(place, {0, 0, deep / 2}, {wide, 0.016, deep}, stuff);
	on(place, {0, 0.03, deep}, {wide, 0.05, 0.008}, stuff, 0.002);
	for (double end : {-0.5, 0.5}) on(place, {end * wide, 0.03, deep / 2}, {0.008, 0.05, deep}, stuff, 0.002);
}
// Needs a count of at least 2, since the gaps divide by count - 1; 3 columns stand at -0.5, 0 and
// 0.5 of the width.
void Plot::columns(Side side, const Vec3& at, double wide, double high, int count, const Color& color) {
	const Transform place = wall(side, at);
	for (int i = 0; i < count; ++i) {
		const Vec3 foot = place * Vec3(wide * (i / (count - 1.0) - 0.5), 0, 0);
		can(foot, 0.02, high, Stuff::paint(color, 0.6));
		for (double y : {0.0, high - 0.016}) box(foot + Vec3(0, y, 0), {0.052, 0.016, 0.052}, Stuff::paint(color, 0.6), {}, 0.003);
	}
}
// Each step is a block reaching back to the wall, so none floats: with a count of 3 the depths are
// 0.075, 0.05 and 0.025 from the bottom up.
void Plot::steps(Side side, const Vec3& at, double wide, int count, const Color& color) {
	for (int i = 0; i < count; ++i) on(wall(side, at), {0, 0.01 + 0.02 * i, 0.025 * (count - i) / 2.0}, {wide, 0.02, 0.025 * (count - i)}, Stuff::paint(color, 0.8), 0.002);
}
void Plot::clock(Side side, const Vec3& middle, double radius) {
	// A can stands along y; flat tips it so that its round face looks out of the wall.
	const Transform place = wall(side, middle), flat{turned(Vec3(PI / 2, 0, 0)), {0, 0, 0}};
	put(Form::can(float(radius * 1.16), 0.014f, 0.003f), Stuff::metal_of(Hue::GOLD, 0.3), place * flat);
	Stuff face = Stuff::paint({1, 0.97, 0.88}, 0.5);
	face.glow = lit(1.2f);
	put(Form::can(float(radius), 0.018f, 0.002f), face, place * flat);
	// The long hand points up and the short one about 60 degrees further: two o'clock.
	for (const Vec3& hand : {Vec3(0, 0.72, 0), Vec3(0.46, 0.26, 0)})
		put(Form::tube({Vec3(0, 0, 0.02), hand * float(radius) + Vec3(0, 0, 0.02)}, float(radius * 0.08)), Stuff::paint(Hue::IRON, 0.6), place);
	glow(place * Vec3(0, 0, 0.06), Hue::WARM, 0.5);
}

// Does nothing by day, so callers need not ask for the time.
void Plot::glow(const Vec3& at, const Color& color, double light) {
	if (time_ == NIGHT) scene_.lamp_ball(at, 0.03, color, light * 14, Diorama::SOFT);
}

Film Plot::photo(int width, int height, double zoom, int samples) {
	// The tile's half height on the film is HALF pixels; looking down at 30 degrees halves it.
	const double unit = Frame::HALF * 2 * std::sqrt(2.0) * zoom, above = height / 2.0 - Frame::FOOT;
	// The height of 20 * sqrt(2 / 3) over a ground distance of 20 * sqrt(2) gives the 30 degrees.
	Viewpoint view{.at = {20, 20 * std::sqrt(2.0 / 3), 20}, .toward = {0, 0, 0}, .tall = height / unit};
	// The shift is a share of the picture's height, so the offset in pixels is divided by it.
	view.shift = {0, -above / height};
	return scene_.shoot(view, width, height, samples);
}
Film Plot::from_above(int side, double tiles, int samples) {
	return scene_.shoot({.at = {0, 9, 0}, .toward = {0, 0, 0}, .tall = tiles}, side, side, samples);
}
