/*
 * Models every creature in code and photographs it at the moments of its walk, then packs all the
 * pictures into one atlas. A creature is built facing +z with y up: its soft parts gather in a
 * Felt, which goes into the scene at one transform, and glossy or glowing parts follow with their
 * own offsets multiplied onto that same transform. Whatever sits on a moving soft part must
 * therefore repeat that part's motion by hand. Lawn::bugs turns the finished creature toward its
 * walking direction and aims the camera with the same turn.
 */
#include "picnic.h"

#include "art/paint/noise.h"
#include "art/paint/picnic.h"

// Those who want the cake. They walk to the right, a little toward the eye, and each has its own way of wanting it.
namespace {

const Color EYE(0.97, 0.95, 0.9), DARK(0.07, 0.05, 0.08);

// Puts one bug into a scene; `round` is how far it is in its walk, from 0 to 1.
using Bug = std::function<void(Diorama& scene, const Transform& at, double round)>;

// They mean it. `eye` is where the left one's middle lies, mirrored.
void brows(Felt& bug, const Vec3& eye, double size, double temper, const Color& color) {
	for (double side : {-1.0, 1.0}) {
		Vec3 middle = eye * Vec3(side, 1, 1) + Vec3(0, 0.86, 0.5) * size;
		// With a positive temper the inner end sinks and the outer end rises, which makes the
		// frown. For the ant, size 0.23 and temper 0.5 give a slope of about 0.15 sideways and
		// 0.076 up, so the inner end lies 0.15 below the outer one.
		Vec3 slope = Vec3(side, temper, -0.25) * (size * 0.66);
		bug.limb(middle - slope, middle + slope, size * 0.3, size * 0.22, color, 1, 0.01);
	}
}

// Pairs are set from front to back, `apart` between them: the beetle's 0.5 and 0.6 put its legs at
// z = 0.5, -0.1 and -0.7. The gait is asked by pair and side and its answer is added to the
// resting foot.
void legs(Felt& bug, const Picnic::Gait& gait, int pairs, double front, double apart, double wide, double low, const Color& color) {
	for (double side : {-1.0, 1.0})
		for (int i = 0; i < pairs; ++i) {
			double z = front - apart * i;
			Vec3 foot = Vec3((wide + 0.3) * side, low, z) + gait(i, side);
			// The knee follows half of the foot's swing along z and none of its lift, so the leg
			// bends instead of sliding along whole.
			Vec3 knee((wide + 0.12) * side, low * 0.35, z + gait(i, side).z * 0.5);
			bug.limb({wide * 0.5 * side, low * 0.3, z}, knee, 0.1, 0.09, color).limb(knee, foot, 0.09, 0.08, color);
		}
}

void feelers(Felt& bug, const Vec3& from, const Vec3& to, const Color& color) {
	for (double side : {-1.0, 1.0}) {
		Vec3 mirrored(side, 1, 1);
		bug.limb(from * mirrored, to * mirrored, 0.06, 0.05, color).egg(to * mirrored, Vec3(0.11), color);
	}
}

void wings(Felt& bug, const Vec3& at, const Vec3& radii, double beat, const Color& color) {
	// Two poses, not a sweep: the wing points 0.75 radians up in the first half of the round and
	// 0.15 down in the second. A creature with two pictures, at 0 and 0.5, gets one of both.
	double up = beat < 0.5 ? 0.75 : -0.15;
	for (double side : {-1.0, 1.0}) {
		// The middle of the wing is pushed out by about its own half length in the direction it
		// points, so its root stays near `at` in both poses.
		Vec3 out = Vec3(std::cos(up) * side, std::sin(up), -0.25) * radii.x;
		bug.egg(at * Vec3(side, 1, 1) + out, radii, color, {0, 0.25 * side, up * side}, 0.01);
	}
}

void ant(Diorama& scene, const Transform& at, double round) {
	const Color COAT(0.7, 0.3, 0.17);
	Felt bug = Picnic::ant(COAT, Picnic::walks(round));
	brows(bug, {0.25, 0.1, 0.5}, 0.23, 0.5, COAT.darkened(0.75));
	bug.put(scene, at);
}

void fly(Diorama& scene, const Transform& at, double round) {
	const Color COAT(0.2, 0.26, 0.5);
	Felt bug;
	bug.egg({0, -0.05, -0.6}, {0.62, 0.58, 0.82}, COAT).egg({0, 0.05, 0.3}, {0.55, 0.52, 0.5}, COAT.darkened(0.3));
	// Far wider than the belly but thin along z, so that it makes a band right round.
	for (double z : {-0.75, -1.15}) bug.patch({0, 0, z}, {1, 1, 0.09}, {0.5, 0.75, 0.95});
	wings(bug, {0.25, 0.5, -0.4}, {0.72, 0.07, 0.4}, round, {0.86, 0.95, 1});
	legs(bug, Picnic::stands, 3, 0.2, 0.35, 0.2, -0.75, DARK);
	bug.limb({0, -0.25, 0.7}, {0, -0.5, 0.95}, 0.1, 0.14, DARK);
	bug.put(scene, at);
	for (double side : {-1.0, 1.0}) {
		Stuff red = Stuff::paint({0.92, 0.08, 0.1}, 0.1);
		red.shine = 1;
		scene.put(Form::ball(0.42f), red, at * Transform::at({0.38 * side, 0.25, 0.55}), [](Stuff& stuff, const Vec3& p) {
			// A grid of dark lines, 11 to a unit, that fill a fifth of every cell. The abs is
			// needed because fmod keeps the sign: without it every negative coordinate would be
			// below 0.2 and that half of the eye would be dark.
			if (std::fmod(std::abs(p.x) * 11, 1.0f) < 0.2f || std::fmod(std::abs(p.y) * 11, 1.0f) < 0.2f) stuff.color = stuff.color.darkened(0.35);
		});
		// The shift of -0.12 is not mirrored, so the glint sits on the same side of both eyes.
		scene.put(Form::ball(0.1f), Stuff::neon({1, 0.97, 0.92}, 1.6), at * Transform::at({0.38 * side - 0.12, 0.45, 0.88}));
	}
}

void beetle(Diorama& scene, const Transform& at, double round) {
	const Color SHELL(0.08, 0.5, 0.26), HEAD(0.16, 0.2, 0.16);
	Felt bug;
	bug.egg({0, -0.1, 0.72}, {0.62, 0.52, 0.5}, HEAD).egg({0, -0.25, -0.4}, {0.85, 0.4, 1}, DARK);
	// The horn in two pieces that share the point at y = 0.72. The radius is reckoned from height,
	// so it thins from 0.175 at the root to about 0.056 at the tip.
	for (const auto& [from, to] : {std::pair(Vec3(0, 0.25, 1), Vec3(0, 0.72, 1.5)), {Vec3(0, 0.72, 1.5), Vec3(0, 1.2, 1.5)}})
		bug.limb(from, to, 0.2 - from.y * 0.1, 0.2 - to.y * 0.12, {0.62, 0.36, 0.1});
	legs(bug, Picnic::walks(round, 0.2), 3, 0.5, 0.6, 0.75, -0.75, DARK);
	bug.eyes({0.3, 0.04, 1.1}, 0.2, EYE);
	brows(bug, {0.3, 0.04, 1.08}, 0.2, 0.35, {0.62, 0.36, 0.1});
	bug.put(scene, at);
	auto shell = Form::make({-1.1, -0.35, -1.3}, {1.1, 1, 1.1}, [](const Vec3& p) {
		// The seam is a groove 0.03 to either side of the middle. Past z = 0.3 the added term
		// narrows it, and at z = 0.45 it has closed, before the darker front part begins at 0.52.
		float half = Distance::egg(p, {1.02f, 0.92f, 1.18f}), seam = std::abs(p.x) + std::max(0.0f, p.z - 0.3f) * 0.2f;
		// The inner max keeps what lies above y = -0.3, which leaves a dome open to the legs; then
		// the groove is cut out of it.
		return Distance::cut(std::max(half, -p.y - 0.3f), seam - 0.03f, 0.05f);
	}, 0.8f);
	Stuff lacquer = Stuff::paint(SHELL, 0.12);
	lacquer.shine = 1;
	scene.put(shell, lacquer, at * Transform::at({0, 0.02, -0.38}), [=](Stuff& stuff, const Vec3& p) {
		stuff.color = lerp(SHELL, Color(0.1, 0.75, 0.62), clamped(p.y * 0.9, 0, 1));
		if (p.z > 0.52f) stuff.color = SHELL.darkened(0.45);
	});
}

void snail(Diorama& scene, const Transform& at, double round) {
	const Color SKIN(0.95, 0.83, 0.5);
	// Four pictures give 1, 1.09, 1 and 0.91. Neck, eyes and mouth multiply their z by this too,
	// or they would come off the body as it stretches; the shell keeps its place.
	double stretch = 1 + 0.09 * std::sin(TAU * round);
	Felt bug;
	bug.egg({0, -0.72, -0.15}, {0.46, 0.24, 1.35 * stretch}, SKIN);
	bug.limb({0, -0.6, 0.75 * stretch}, {0, 0.05, 1.1 * stretch}, 0.34, 0.4, SKIN, 1, 0.2);
	for (double side : {-1.0, 1.0}) {
		// Adding `side` puts the two eyes out of step. It also tells the first picture from the
		// third, whose bodies are equally long. The eyeballs below repeat this bobbing term, and
		// both must change together.
		Vec3 eye(0.3 * side, 0.92 + 0.05 * std::sin(TAU * round + side), 1.3 * stretch);
		bug.limb({0.18 * side, 0.25, 1.1 * stretch}, eye, 0.1, 0.09, SKIN);
		bug.egg(eye + Vec3(0, 0.1, -0.04), Vec3(0.25), SKIN.darkened(0.12), {0, 0, 0}, 0.01);  // heavy lids
	}
	bug.patch({0.05, -0.08, 1.5 * stretch}, {0.22, 0.035, 0.3}, {0.5, 0.25, 0.15});
	bug.put(scene, at);
	for (double side : {-1.0, 1.0}) {
		// Sits 0.05 below and 0.12 in front of the lid's middle. As the lid is just slightly
		// larger than the ball, it covers the upper back and leaves the front bare.
		Vec3 eye(0.3 * side, 0.97 + 0.05 * std::sin(TAU * round + side), 1.3 * stretch + 0.08);
		scene.put(Form::ball(0.235f), Stuff::paint(EYE, 0.08), at * Transform::at(eye));
		scene.put(Form::ball(0.14f), Stuff::paint(DARK, 0.08), at * Transform::at(eye + Vec3(0, -0.05, 0.125)));
	}
	auto shell = Form::make({-0.75, -1.1, -1.1}, {0.75, 1.1, 1.1}, [](const Vec3& p) {
		// The groove is a spiral: the radius grows by e^(1/1.9), about 1.7 times, with every turn.
		// Where atan2 jumps, `turn` changes by exactly 1, which floor_mod swallows, so no step
		// shows. The lower bound of 0.08 keeps the logarithm finite on the axis.
		float far = std::sqrt(p.y * p.y + p.z * p.z), turn = std::atan2(p.y, p.z) / float(TAU);
		float coil = std::abs(floor_mod(std::log(std::max(far, 0.08f)) * 1.9f - turn, 1.0) - 0.5);  // 0.5 in the grooves
		// Adding to the distance sinks the surface, by up to 0.25 * 0.22 = 0.055 in a groove at
		// the outside and less toward the middle.
		return Distance::egg(p, {0.62f, 1.02f, 1.02f}) + coil * coil * 0.22f * std::min(1.0f, far);
	}, 0.55f);
	Stuff glaze = Stuff::paint({0.7, 0.32, 0.12}, 0.18);
	glaze.shine = 0.9f;
	scene.put(shell, glaze, at * Transform::at({0, 0.3, -0.42}), [](Stuff& stuff, const Vec3& p) {
		float far = std::sqrt(p.y * p.y + p.z * p.z), turn = std::atan2(p.y, p.z) / float(TAU);
		// The same spiral as in the form, doubled to run from 0 to 1. Its numbers must match those
		// above, or the dark glaze leaves the grooves.
		double coil = std::abs(floor_mod(std::log(std::max(far, 0.08f)) * 1.9f - turn, 1.0) - 0.5) * 2;
		stuff.color = lerp(Color(0.98, 0.6, 0.26), Color(0.5, 0.17, 0.08), smoothstep(0.35, 0.9, coil));
	});
}

const Color SLATE(0.42, 0.42, 0.62);

void pillbug(Diorama& scene, const Transform& at, double round) {
	Felt bug;
	bug.egg({0, -0.3, -0.1}, {0.62, 0.35, 1}, DARK.lightened(0.2)).egg({0, -0.12, 0.95}, {0.5, 0.46, 0.38}, SLATE.lightened(0.25));
	legs(bug, Picnic::walks(round, 0.16), 5, 0.7, 0.36, 0.5, -0.72, SLATE.darkened(0.5));
	feelers(bug, {0.2, 0.2, 1.15}, {0.46, 0.62, 1.5}, SLATE.darkened(0.4));
	bug.eyes({0.26, 0, 1.28}, 0.19, EYE);
	bug.put(scene, at);
	for (int i = 0; i < 6; ++i) {
		// Plates run from z = 0.68 back to -1.02 and are largest near the third: the sizes go from
		// 0.82 over almost 1 to 0.71.
		double z = 0.68 - i * 0.34, size = 1 - std::pow((i - 2.2) / 5.2, 2);
		auto plate = Form::make({-1, -0.4, -0.35}, {1, 1, 0.35}, [size](const Vec3& p) {
			// The abs turns the solid egg into a skin 0.1 thick. Shrinking p.z stretches the egg
			// lengthwise, so that a plate is nearly a piece of a barrel.
			float lid = std::abs(Distance::egg(p * Vec3(1, 1, 0.35f), Vec3(0.86f, 0.8f, 0.86f) * float(size))) - 0.05f;
			// Cuts the skin to 0.48 along z and opens it below. Plates stand 0.34 apart, so
			// neighbours overlap.
			return std::max({lid, std::abs(p.z) - 0.24f, -p.y - 0.38f});
		}, 0.7f);
		Stuff horn = Stuff::paint(i % 2 ? SLATE : SLATE.lightened(0.16), 0.25);
		horn.shine = 0.9f;
		scene.put(plate, horn, at * Transform(turned(Vec3(0.2 - i * 0.07, 0, 0)), {0, -0.12, z}));
	}
}

// The same one once it was hurt: it rolls up, and on.
void ball(Diorama& scene, const Transform& at, double) {
	auto form = Form::make(Vec3(-1.05), Vec3(1.05), [](const Vec3& p) {
		// Nine grooves around the x axis, where `band` reaches 0.5. The number must be whole for
		// the pattern to close where atan2 jumps.
		double band = std::abs(floor_mod(std::atan2(p.y, p.z) / TAU * 9, 1.0) - 0.5);
		return Distance::ball(p, 1) + float(smoothstep(0.36, 0.5, band)) * 0.08f;
	}, 0.7f);
	Stuff horn = Stuff::paint(SLATE, 0.25);
	horn.shine = 0.9f;
	for (double side : {-1.0, 1.0}) {  // dizzy
		// The eyes are on the -x side, since this model is turned by 90 degrees and so shows that
		// side to the camera.
		Vec3 eye(-0.94, 0.05 * side, 0.27 * side);
		scene.put(Form::ball(0.27f), Stuff::paint(EYE, 0.08), at * Transform::at(eye));
		scene.put(Form::ball(0.14f), Stuff::paint(DARK, 0.08), at * Transform::at(eye + Vec3(-0.17, 0.07 * side, -0.06)));
	}
	scene.put(form, horn, at, [](Stuff& stuff, const Vec3& p) {
		// Adding 9 lifts the band to between 4 and 13, so the remainders are not negative. Band 10
		// alone leaves 1 and becomes the pale one.
		int band = int(std::floor(std::atan2(p.y, p.z) / TAU * 9 + 9));
		stuff.color = band % 9 == 1 ? Color(0.72, 0.68, 0.86) : band % 2 ? SLATE : SLATE.lightened(0.16);
	});
}

void wasp(Diorama& scene, const Transform& at, double round) {
	const Color YELLOW(1, 0.74, 0.04);
	Felt bug;
	bug.egg({0, 0.1, 0.5}, {0.55, 0.52, 0.5}, YELLOW).egg({0, 0.05, -0.2}, {0.44, 0.42, 0.42}, DARK);
	bug.egg({0, -0.12, -1.15}, {0.56, 0.54, 0.8}, YELLOW, {0.25, 0, 0}, 0.02);
	// Tilted by 0.25 like the tail itself, so that the bands cross it squarely.
	for (double z : {-0.75, -1.2, -1.65}) bug.patch({0, -0.1, z}, {1, 1, 0.12}, DARK, {0.25, 0, 0});
	bug.limb({0, -0.35, -1.8}, {0, -0.62, -2.3}, 0.16, 0.015, DARK, 1, 0.02);
	wings(bug, {0.2, 0.42, -0.3}, {0.8, 0.06, 0.32}, round, {1, 0.94, 0.8});
	legs(bug, Picnic::stands, 3, 0.1, 0.3, 0.16, -0.8, DARK);
	feelers(bug, {0.2, 0.5, 0.7}, {0.5, 1, 1.05}, DARK);
	bug.eyes({0.42, 0.24, 0.95}, 0.24, EYE);
	brows(bug, {0.24, 0.16, 0.92}, 0.24, 0.7, DARK);
	bug.put(scene, at);
}

void queen(Diorama& scene, const Transform& at, double round) {
	const Color COAT(0.6, 0.07, 0.2);
	Felt bug = Picnic::ant(COAT, Picnic::walks(round, 0.16));
	bug.egg({0, 0.12, -1.75}, {0.85, 0.8, 1}, COAT.darkened(0.15), {-0.2, 0, 0}, 0.1);
	for (double z : {-1.5, -1.95, -2.35}) bug.patch({0, 0.2, z}, {1.2, 1.2, 0.07}, {1, 0.72, 0.2}, {-0.2, 0, 0});
	brows(bug, {0.25, 0.1, 0.5}, 0.23, 0.35, DARK);
	for (int i = 0; i < 14; ++i) {  // her ruff
		// The tufts are about 0.22 apart and 0.32 wide, so they run into one another and close the
		// ring.
		double angle = TAU * i / 14;
		bug.egg({0.5 * std::cos(angle), -0.08 + 0.48 * std::sin(angle), -0.45}, {0.16, 0.16, 0.1}, {1, 0.97, 0.93}, {0, 0, 0}, 0.02);
	}
	bug.put(scene, at);
	auto crown = Form::make({-0.5, -0.2, -0.5}, {0.5, 0.55, 0.5}, [](const Vec3& p) {
		float angle = std::atan2(p.z, p.x), far = std::sqrt(p.x * p.x + p.z * p.z);
		// The abs of a cosine at 2.5 times the angle has five peaks in a circle. The rim swings
		// between 0.1 and 0.42.
		float rim = 0.1f + 0.32f * std::abs(std::cos(angle * 2.5f));
		return std::max({std::abs(far - 0.34f - p.y * 0.14f) - 0.035f, p.y - rim, -p.y - 0.14f});
	}, 0.5f);
	Transform head = at * Transform(turned(Vec3(-0.12, 0, 0.1)), {0, 0.66, 0});
	scene.put(crown, Stuff::metal_of({1, 0.76, 0.2}, 0.2), head);
	// The same five angles as the peaks, the first at 0. Height 0.46 and distance 0.4 set a ball
	// right on the tip of the outward leaning wall.
	for (int i = 0; i < 5; ++i) {
		double angle = TAU * i / 5 + PI / 5 * 0;
		scene.put(Form::ball(0.08f), Stuff::paint({0.1, 0.85, 0.95}, 0.05), head * Transform::at({0.4 * std::cos(angle), 0.46, 0.4 * std::sin(angle)}));
	}
}

// Of mustard, under who is stuck in it.
Picture puddle() {
	Diorama scene;
	auto form = Form::make({-1.3, -0.2, -1}, {1.3, 0.2, 1}, [](const Vec3& p) {
		// Whole multiples of the angle make the outline meet itself where atan2 jumps.
		float angle = std::atan2(p.z, p.x), out = 1 + 0.12f * std::sin(angle * 5 + 1) + 0.07f * std::sin(angle * 3);
		return Distance::egg(p / Vec3(out, 1, out), {1, 0.12f, 0.72f});
	}, 0.6f);
	Stuff mustard = Stuff::paint({1, 0.74, 0.06}, 0.12);
	mustard.shine = 1;
	scene.put(form, mustard);
	return Lawn::shot(scene, 0.7, {0, 0, 0}, 2.6);
}

}  // namespace

Painted Lawn::bugs() {
	struct Model {
		const char* name;
		Bug bug;
		double cells;  // as wide as it is drawn
		int steps;     // pictures of its walk
		// Where the camera aims, in the creature's own space before it is turned.
		Vec3 middle;
		// Sets the scale together with `cells`: the ant has 118 pixels for 3 units, the queen 232
		// for 3.7, so she is drawn about 1.6 times as large.
		double tall;
		double turn = 40;  // degrees from facing the eye
	};
	const Model MODELS[] = {
		{"ant", ant, 0.74, 4, {0, -0.03, -0.86}, 3},
		{"fly", fly, 0.64, 2, {0, 0.45, -0.3}, 3.45},
		{"beetle", beetle, 0.92, 4, {0, 0.1, 0}, 3.1},
		{"snail", snail, 0.96, 4, {0, 0.2, 0.14}, 3.1, 55},
		{"pillbug", pillbug, 0.74, 4, {0, 0, 0.1}, 3},
		{"ball", ball, 0.6, 1, {0, 0, 0}, 2.2, 90},
		{"wasp", wasp, 0.82, 2, {0, 0.35, -0.6}, 3.3},
		{"queen", queen, 1.45, 4, {0, 0.2, -0.95}, 3.7},
	};
	std::vector<Sprite> sprites;
	for (const Model& model : MODELS)
		for (int step = 0; step < model.steps; ++step) {
			// A fresh scene for every step, because forms stay in a scene and shot() adds its
			// lamps to it.
			Diorama scene;
			Transform place(turned(Vec3(0, radians(model.turn), 0)), {0, 0, 0});
			// Never reaches 1, which would repeat the first pose: four steps give 0, 0.25, 0.5 and
			// 0.75.
			model.bug(scene, place, double(step) / model.steps);
			// The first picture goes without a number: bug_ant, then bug_ant_1 to bug_ant_3.
			std::string name = std::string("bug_") + model.name + (step ? "_" + std::to_string(step) : "");
			sprites.push_back({name, shot(scene, model.cells, place * model.middle, model.tall)});
		}
	sprites.push_back({"puddle", puddle()});
	sprites.push_back({"bug_haze", haze()});
	return atlas_of(std::move(sprites));
}
