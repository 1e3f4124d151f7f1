/*
 * Paints the sample pictures: a rig in a given paint, a horn of a given size, and a Mark with its
 * letters. The number passed in picks a row of a table for rig and Mark, while the horn works out
 * its brass and size from it. Each function fills a fresh Diorama and hands it to portrait(), rig
 * and horn by way of sample(). Surface patterns are finishes that alter the material point by
 * point, in the form's own coordinates.
 */
#include "art/paint/noise.h"
#include "art/paint/portrait.h"
#include "engine/canvas/font.h"
#include "yard.h"

// What hangs in the garage: a small rig in each paint, the horns, and the Marks.
static constexpr int SIDE = 256;

// The eye moves along with the aim, so the direction of view stays the same wherever the middle is
// put. A larger tall takes in more and so shows the thing smaller.
static Picture sample(Diorama& scene, double tall = 3, const Vec3& toward = {0, 0, 0}) {
	const Viewpoint view{.at = toward + Vec3(0.9, 1.3, 9), .toward = toward, .field = 0, .tall = tall};
	return portrait(scene, {.width = SIDE, .height = SIDE, .view = view, .samples = 112});
}

// ---- Paints

static const Color PAINTS[] = {{0.96, 0.66, 0.06}, {0.62, 0.24, 0.1}, {0.9, 0.88, 0.95}, {0.16, 0.1, 0.1}, {0.27, 0.3, 0.37}, {0.86, 0.81, 0.68}};
// These are rows of PAINTS, so both must keep the same order. STOCK has no branch in coat() and
// keeps its plain colour.
enum { STOCK, RUST, PEARL, FLAMES, MATTE, BONE };

static void coat(Stuff& stuff, const Vec3& at, int which) {
	const float clouds = Noise::clouds(at * 2.5f, 4);
	if (which == RUST) {
		stuff.color = lerp(stuff.color, Color(0.85, 0.42, 0.16), smoothstep(-0.1, 0.35, clouds));
		// Dark spots come second, over the bright rust. Their noise is finer and moved by 3, so
		// that they don't follow the first pattern.
		stuff.color = lerp(stuff.color, Color(0.26, 0.1, 0.06), smoothstep(0.1, 0.4, Noise::clouds(at * 6.0f + Vec3(3), 3)));
		stuff.rough = 0.7f;
	} else if (which == PEARL) {
		// This replaces the table's colour altogether. The sine is brought to 0 to 1, and its
		// slant makes the bands run diagonally.
		stuff.color = lerp(Color(1, 0.74, 0.9), Color(0.66, 0.96, 0.95), 0.5 + 0.5 * std::sin(at.x * 2.6f + at.y * 3.4f));
		stuff.color = stuff.color.lightened(0.35);
		stuff.rough = 0.1f;
	} else if (which == FLAMES) {
		// They lick back from the drill.
		const float tongue = 0.15f + 0.75f * std::pow(std::abs(std::sin(at.y * 7 + 0.6f * std::sin(at.x * 4))), 1.5f), from = 1.0f - at.x;
		// Burns where the distance behind x = 1 is less than 1.7 tongues. A tongue is 0.15 to 0.9,
		// so the flames reach back between 0.26 and 1.53, yellow in front and red from 1.4 on.
		const double fire = smoothstep(0.06, -0.06, from - 1.7f * tongue);
		stuff.color = lerp(stuff.color, lerp(Color(1, 0.85, 0.2), Color(0.95, 0.16, 0.02), clamped(from / 1.4, 0, 1)), fire);
		stuff.glow = float(0.12 * fire);
	} else if (which == MATTE) {
		stuff.rough = 0.95f;
		stuff.shine = 0.1f;
	} else if (which == BONE) {
		// The edge value is small along the borders between cells, and those borders become the
		// cracks.
		const float crack = Noise::cells(at * 3.2f).edge;
		stuff.color = lerp(stuff.color, Color(0.48, 0.36, 0.24), 0.6 * smoothstep(0.07, 0.0, crack));
		stuff.rough = 0.45f;
	}
}

// The number indexes PAINTS directly and must be 0 to 5.
Picture Yard::paint(int which) {
	Diorama scene;
	const Stuff paint{.color = PAINTS[which], .rough = 0.16f, .shine = 0.8f}, rubber = Stuff::paint({0.07, 0.07, 0.08}, 0.6);
	const Stuff steel = Stuff::metal_of({0.8, 0.82, 0.86}, 0.2);
	const auto coated = [which](Stuff& stuff, const Vec3& at) { coat(stuff, at, which); };
	scene.put(Form::make({-1.2, -0.35, -0.5}, {1.2, 0.35, 0.5}, [](const Vec3& p) {
		// Flattening z turns the rod into an endless belt shape along z; the max below cuts it off
		// at 0.48 to each side.
		const float belt = Distance::rod(Vec3(p.x, p.y, 0), {-0.8f, 0, 0}, {0.8f, 0, 0}, 0.27f);
		return std::max(belt - 0.025f * float(smoothstep(-0.2, 0.2, std::sin(p.x * 26))), std::abs(p.z) - 0.48f);
	}, 0.7f), rubber, Transform::at({0, -0.72, 0}));
	for (double x : {-0.75, -0.25, 0.25, 0.75}) scene.put(Form::can(0.17f, 0.05f, 0.02f), steel, {turned(Vec3(PI / 2, 0, 0)), {x, -0.72, 0.48}});
	scene.put(Form::box({1.05f, 0.52f, 0.5f}, 0.16f), paint, Transform::at({0, 0.08, 0}), coated);
	// The cab's own front is at x = 0.6, already 0.4 behind where flames start, so only the longer
	// tongues show on it.
	scene.put(Form::box({0.6f, 0.3f, 0.42f}, 0.14f), paint, Transform::at({-0.25, 0.7, 0}), coated);
	scene.put(Form::box({0.98f, 0.05f, 0.03f}, 0.02f), Stuff::paint({0.07, 0.07, 0.08}, 0.3), Transform::at({0, -0.24, 0.5}));
	scene.put(Form::box({0.46f, 0.22f, 0.04f}, 0.07f), Stuff::paint({0.05, 0.05, 0.06}, 0.2), Transform::at({-0.22, 0.64, 0.42}));
	scene.put(Form::box({0.4f, 0.17f, 0.04f}, 0.05f), {.color = {0.5, 0.85, 1}, .rough = 0.05f, .glow = 0.7f}, Transform::at({-0.22, 0.64, 0.45}));
	// A drill's stub, so that one sees which way it goes.
	scene.put(Form::make({0, -0.4, -0.4}, {0.5, 0.4, 0.4}, [](const Vec3& p) {
		// A cone from 0.36 down to a point at x = 0.5, with ripples for the thread. The second
		// term cuts it flat at the back.
		return std::max((std::sqrt(p.y * p.y + p.z * p.z) - 0.36f * (1 - p.x / 0.5f) - 0.03f * std::sin(p.x * 30)) * 0.7f, -p.x);
	}, 0.7f), steel, Transform::at({1.02, 0.02, 0}));
	return sample(scene, 2.9, {0.15, 0, 0});
}

// ---- Horns

static FormRef bell(float length, float wide) {
	return Form::make({0, -wide, -wide}, {length, wide, wide}, [length, wide](const Vec3& p) {
		// The cube keeps the throat narrow and opens the bell late: for a wide of 0.92 the radius
		// is 0.13 at the start, 0.22 half way and 0.88 at the mouth.
		const float along = std::clamp(p.x / length, 0.0f, 1.0f), radius = 0.13f + (wide - 0.17f) * std::pow(along, 3.0f);
		const float away = std::sqrt(p.y * p.y + p.z * p.z);
		// Taking the absolute value hollows the bell into a wall 0.06 thick; the lip is a ring
		// rolled around its mouth.
		const float shell = std::abs(away - radius) - 0.03f, lip = std::hypot(p.x - length + 0.04f, away - radius) - 0.05f;
		return Distance::join(std::max({shell, p.x - length, -p.x}), lip) * 0.6f;
	}, 0.6f);
}

// The same one four times: the larger, the louder, and the paler its brass.
Picture Yard::horn(int which) {
	Diorama scene;
	const Stuff brass = Stuff::metal_of(lerp(Color(0.95, 0.7, 0.25), Color(0.8, 0.85, 0.95), which / 6.0), 0.14);
	const Basis turn = turned(Vec3(0.1, -0.42, 0.06)), along = turned(Vec3(0, 0, PI / 2));
	const auto put = [&](const FormRef& form, const Stuff& stuff, double x, const Basis& own = Basis(1.0f)) {
		// A part's own turn comes first, then the one for the whole horn. The offset is turned as
		// well, which keeps all parts on one axis.
		scene.put(form, stuff, {turn * own, turn * Vec3(x, 0, 0)});
	};
	put(bell(1.5f, 0.92f), brass, -0.45);
	put(Form::can(0.2f, 0.1f, 0.04f), brass, -0.5, along);
	put(Form::can(0.3f, 0.34f, 0.1f), {.color = brass.color.darkened(0.3), .rough = 0.2f, .metal = 1}, -0.88, along);
	// The horn itself stays the same size and the view narrows: a tall of 4.06 for row 0, 2.80 for
	// row 3.
	return sample(scene, 3.25 / (0.8 + 0.12 * which), {0, 0, 0});
}

// ---- Marks: enamel in a brass rim

struct MarkLook {
	Color color;
	const char* letters;
};
static const MarkLook MARKS[] = {{{0.85, 0.6, 0.2}, "PK"}, {{0.55, 0.7, 0.4}, "OH"}, {{0.5, 0.6, 0.9}, "LS"}, {{0.95, 0.8, 0.3}, "PR"},
	{{0.75, 0.5, 0.85}, "GE"}, {{0.35, 0.8, 0.85}, "CB"}, {{0.9, 0.5, 0.4}, "WM"}, {{0.95, 0.95, 0.9}, "HS"}};

// The number must be a row of MARKS, 0 to 7.
Picture Yard::mark(int which) {
	Diorama scene;
	const Stuff brass = Stuff::metal_of({1, 0.76, 0.36}, 0.18);
	const Color& color = MARKS[which].color;
	const Basis face = turned(Vec3(PI / 2, 0, 0));
	scene.put(Form::make({-1.25, -0.2, -1.25}, {1.25, 0.2, 1.25}, [](const Vec3& p) {
		// A whole number of waves, 36, closes without a seam where the angle jumps from PI to -PI.
		const float notches = 0.02f * std::cos(std::atan2(p.z, p.x) * 36);
		return Distance::can(p, 1.18f + notches, 0.13f, 0.06f) * 0.9f;
	}, 0.7f), brass, {face, {0, 0, 0}});
	scene.put(Form::can(0.98f, 0.05f, 0.03f), {.color = color.darkened(0.35), .rough = 0.1f, .shine = 1}, {face, {0, 0, 0.12}}, [color](Stuff& stuff, const Vec3& at) {
		// Rays under the enamel.
		const double ray = 0.5 + 0.5 * std::sin(std::atan2(at.z, at.x) * 24);
		// Between the rays a quarter of the full colour shows over the darkened one, on them 0.8.
		stuff.color = lerp(stuff.color, color, smoothstep(0.3, 0.7, ray) * 0.55 + 0.25);
	});
	// The layers step forward so that none hides the next: rim 0.13, enamel 0.17, this disc 0.21.
	scene.put(Form::can(0.66f, 0.06f, 0.03f), {.color = color, .rough = 0.14f, .shine = 1}, {face, {0, 0, 0.15}});
	scene.put(Form::letters(MARKS[which].letters, Font::display(), 0.56f, 0.12f, 0.03f), {.color = {0.1, 0.06, 0.12}, .rough = 0.2f}, Transform::at({0, 0, 0.25}));
	return portrait(scene, {.width = SIDE, .height = SIDE, .view = {.at = {-0.8, 1.2, 9}, .toward = {0, 0, 0}, .field = 0, .tall = 2.6}, .samples = 112});
}
