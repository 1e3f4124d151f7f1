/*
 * Models five towers with faces and a few small extras, photographs them and packs the pictures
 * into one atlas. towers() drives it: for each pose of each model it opens an empty Diorama, lets
 * the model's function fill it, has shot() take the picture and adds a sprite. A pose is one
 * number whose meaning belongs to that function, such as an angle, a squeeze or a phase. The pip,
 * the flung can and the slap build scenes of their own and hand back finished pictures.
 */
#include "picnic.h"

#include "art/paint/picnic.h"

// What guards the cake: things from the hamper that have had enough. Each moves in a few pictures; the first shows it
// at rest.
namespace {

const Color RED(0.86, 0.13, 0.17), STEEL(0.8, 0.82, 0.86);

Stuff gloss(const Color& color, double rough = 0.15) {
	Stuff stuff = Stuff::paint(color, rough);
	stuff.shine = 0.9f;
	return stuff;
}

// Two beads and a frown, around a point of its front.
void face(Diorama& scene, const Transform& at, double size, double temper = 0.35) {
	const Stuff BEAD = gloss({0.03, 0.02, 0.03}, 0.08);
	for (double side : {-1.0, 1.0}) {
		Vec3 eye = Vec3(1.15 * side, 0, 0) * size;
		scene.put(Form::ball(float(size)), BEAD, at * Transform::at(eye));
		scene.put(Form::ball(float(size * 0.3)), Stuff::neon({1, 0.97, 0.92}, 1.6), at * Transform::at(eye + Vec3(-0.3, 0.45, 0.78) * size));
		// A positive temper lifts the outer ends of the brows and drops the inner ones, which
		// frowns; a negative one, as the candle has, does the reverse.
		Vec3 middle = eye + Vec3(0, 1.45, 0.35) * size, slope = Vec3(side, temper, 0) * size;
		scene.put(Form::tube({middle - slope, middle + slope}, float(size * 0.28)), Stuff::paint({0.2, 0.09, 0.05}, 0.5), at);
	}
}

void pepper(Diorama& scene, double turn) {
	Picnic::mill(scene, {}, 1.6);
	scene.put(Form::can(0.5, 0.07, 0.04), Stuff::metal_of(STEEL, 0.2), Transform::at({0, 1.72, 0}));
	scene.put(Form::ball(0.33f), gloss({0.6, 0.3, 0.14}), Transform::at({0, 1.86, 0}));
	// The crank's end goes round at 0.66 from the axis. The five poses are 72 degrees apart, so
	// the last leads on into the first and the turn can repeat.
	Vec3 knob(0.66 * std::cos(turn), 2.12, 0.66 * std::sin(turn));
	scene.put(Form::tube({{0, 2, 0}, {0, 2.12, 0}, knob, knob + Vec3(0, 0.1, 0)}, 0.055f), Stuff::metal_of({1, 0.78, 0.3}, 0.2));
	scene.put(Form::ball(0.17f), gloss(RED), Transform::at(knob + Vec3(0, 0.16, 0)));
	face(scene, Transform::at({0, 1.28, 0.56}), 0.13);
	for (double side : {-1.0, 1.0})  // and a moustache
		scene.put(Form::tube({{0.03 * side, 0.98, 0.6}, {0.22 * side, 0.92, 0.62}, {0.4 * side, 1.05, 0.52}}, 0.07f), Stuff::felt({0.16, 0.08, 0.05}));
}

void mustard(Diorama& scene, double squeeze) {
	Transform leaning(turned(Vec3(0.12 * squeeze, 0, 0)) * 1.25f, {0, 0, 0});
	Picnic::mustard(scene, leaning, 1.1 - 0.22 * squeeze);
	// Label and face must follow the bottle: as its last argument falls from 1.1 to 0.88, the
	// label's radius falls from 0.56 to 0.45, about 0.51 of it both times, and the face moves back
	// by the same 0.11.
	auto label = Form::can(0.56 - 0.11 * squeeze, 0.3, 0.02);
	scene.put(label, Stuff::paint({1, 0.95, 0.84}, 0.5), leaning * Transform::at({0, 0.52, 0}));
	face(scene, leaning * Transform::at({0, 1.05, 0.53 - 0.11 * squeeze}), 0.115, 0.2);
	if (squeeze > 0) scene.put(Form::ball(0.16f), gloss({1, 0.78, 0.08}), leaning * Transform::at({0, 2.2, 0}));
}

void soda(Diorama& scene, double fizz) {
	scene.put(Form::can(0.68, 0.86, 0.14), gloss(RED, 0.12), Transform::at({0, 0.9, 0}), [](Stuff& stuff, const Vec3& p) {
		float wave = p.y + 0.28f + 0.12f * std::sin(std::atan2(p.x, p.z) * 2.5f);
		if (std::abs(wave) < 0.13f) stuff.color = {0.98, 0.96, 0.94};
		// Tested after the wave, so that the metal ends win over the white band.
		if (std::abs(p.y) > 0.74f) stuff.color = STEEL, stuff.metal = 1;
	});
	scene.put(Form::can(0.56, 0.04, 0.02), Stuff::metal_of(STEEL, 0.25), Transform::at({0, 1.77, 0}));
	if (fizz > 0) {
		for (int i = 0; i < 9; ++i) {
			double angle = i * 2.4, far = 0.1 + 0.045 * i;
			scene.put(Form::ball(float(0.3 - 0.015 * i)), Stuff::paint({1, 0.93, 0.9}, 0.6),
				Transform::at({far * std::cos(angle), 1.95 + 0.2 * fizz - 0.02 * i, far * std::sin(angle)}));
		}
	} else {
		scene.put(Form::tube({{0.05, 1.5, 0}, {0.2, 2.2, 0}, {0.55, 2.42, 0}}, 0.075f), Stuff::paint({1, 0.97, 0.92}, 0.3), {},
			[](Stuff& stuff, const Vec3& p) { if (std::fmod(p.y * 4 + p.x * 2, 1.0f) < 0.5f) stuff.color = {0.2, 0.65, 0.9}; });
	}
	face(scene, Transform::at({0, 1.2, 0.66}), 0.14);
}

void candle(Diorama& scene, double flicker) {
	const Color TEAL(0.08, 0.5, 0.5);
	auto pot = Form::make({-0.95, 0, -0.95}, {0.95, 1.25, 0.95}, [](const Vec3& p) {
		float out = Distance::can(p - Vec3(0, 0.6f, 0), 0.72f + p.y * 0.12f, 0.6f, 0.08f);
		return Distance::cut(out, Distance::can(p - Vec3(0, 1.3f, 0), 0.72f, 0.3f), 0.04f);
	}, 0.85f);
	scene.put(pot, gloss(TEAL));
	scene.put(Form::can(0.74, 0.46, 0.1), Stuff::paint({1, 0.93, 0.74}, 0.4), Transform::at({0, 0.62, 0}));
	// The tip sways once while it bobs twice. The poses are about a quarter turn apart: tall and
	// upright at 0, low and to the right at 1.6, upright again at 3.2, low and to the left at 4.8.
	Vec3 tip(0.1 * std::sin(flicker), 0.62 + 0.08 * std::cos(flicker * 2), 0);
	scene.put(Form::tube({{0, 1, 0}, {0.02, 1.3, 0}}, 0.04f), Stuff::paint({0.1, 0.07, 0.06}, 0.8));
	auto flame = [&](double size, const Color& color, double glow) {
		auto form = Form::make(Vec3(-0.5, -0.35, -0.4), Vec3(0.5, 1.1, 0.4), [=](const Vec3& p) {
			return Distance::rod(p, Vec3(0.0f), tip * size, float(0.3 * size), 0.03f);
		});
		// The smaller flame has the same foot and would vanish inside the larger one. This brings
		// it 0.24 forward, so that its front, at 0.42, stands out beyond 0.3.
		scene.put(form, Stuff::neon(color, glow), Transform::at({0, 1.45, (1 - size) * 0.6}));
	};
	flame(1, {1, 0.55, 0.1}, 2.4);
	flame(0.6, {1, 0.88, 0.5}, 3.4);
	face(scene, Transform::at({0, 0.72, 0.78}), 0.14, -0.25);
}

void paddle(Diorama& scene, const Transform& at) {
	auto mesh = Form::make({-0.82, -0.72, -0.1}, {0.82, 0.72, 0.1}, [](const Vec3& p) {
		float plate = Distance::box(p, {0.76f, 0.66f, 0.07f}, 0.06f);
		Vec2 in = glm::abs(glm::fract(Vec2(p) / 0.26f) - 0.5f) * 0.26f;
		// The largest of the four is negative only where all of them are: within 0.085 of the
		// middle of a square of 0.26 both ways, and inside the frame. Holes are thus 0.17 wide,
		// with bars of 0.09 between them.
		float hole = std::max({in.x - 0.085f, in.y - 0.085f, std::abs(p.x) - 0.63f, std::abs(p.y) - 0.53f});
		return Distance::cut(plate, hole);
	}, 0.8f);
	scene.put(mesh, gloss({0.93, 0.25, 0.34}, 0.25), at);
	face(scene, at * Transform::at({0, 0.05, 0.12}), 0.15, 0.55);
}

void swatter(Diorama& scene, double lean) {
	scene.put(Form::can(0.72, 0.16, 0.08), gloss({0.62, 0.36, 0.18}, 0.3), Transform::at({0, 0.16, 0}));
	std::vector<Vec3> spring;
	for (int i = 0; i <= 40; ++i) {
		double up = i / 40.0;
		// The bend grows with the square of the height, so the spring leaves its foot upright and
		// its top ends where the head's transform starts: at a lean of 0.36, about 0.12 to the
		// side.
		spring.push_back({0.24 * std::cos(up * TAU * 4) + std::sin(lean) * 0.35 * up * up, 0.3 + 0.6 * up, 0.24 * std::sin(up * TAU * 4)});
	}
	scene.put(Form::tube(spring, 0.05f), Stuff::metal_of(STEEL, 0.2));
	Transform head = Transform(turned(Vec3(0, 0, -lean)), {std::sin(lean) * 0.35, 0.9, 0}) * Transform::at({0, 0.95, 0});
	scene.put(Form::tube({{0, -1, 0}, {0, -0.6, 0}}, 0.1f), gloss({0.55, 0.3, 0.15}), head);
	paddle(scene, head);
}

// A tower's level is told in gold studs.
Picture pip() {
	Diorama scene;
	auto disc = [&](float size, float thick, const Stuff& stuff) {
		auto form = Form::make({-size, -size, -thick}, {size, size, thick}, [=](const Vec3& p) { return Distance::egg(p, {size, size, thick}); });
		// Leans the disc back by the camera's own angle, so that it is seen as a full circle.
		scene.put(form, stuff, {turned(Vec3(-radians(Lawn::HEIGHT), 0, 0)), {0, 0, 0}});
	};
	disc(0.95f, 0.08f, Stuff::paint({0.16, 0.1, 0.07}, 0.6));
	disc(0.72f, 0.3f, gloss({1, 0.78, 0.16}, 0.3));
	return Lawn::shot(scene, 0.2, {0, 0, 0}, 2.5);
}

Picture flung_can() {
	Diorama scene;
	Transform tumbling(turned(Vec3(0.5, 0, 0.6)), {0, 0, 0});
	scene.put(Form::can(0.66, 0.8, 0.12), gloss(RED, 0.12), tumbling, [](Stuff& stuff, const Vec3& p) {
		if (std::abs(p.y) > 0.66f) stuff.color = STEEL, stuff.metal = 1;
		else if (std::abs(p.y + 0.12f * std::sin(std::atan2(p.x, p.z) * 2.5f)) < 0.13f) stuff.color = {0.98, 0.96, 0.94};
	});
	return Lawn::shot(scene, 0.4, {0, 0, 0}, 2.3);
}

// The swatter's head as it comes down flat: its middle lies a third down the picture, which is no wider than it.
Picture slap() {
	Diorama scene;
	Transform flat(turned(Vec3(-radians(Lawn::HEIGHT), 0, 0)), {0, 0, 0});
	paddle(scene, flat);
	scene.put(Form::tube({{0, -0.6, 0}, {0, -1.95, 0}}, 0.1f), gloss({0.55, 0.3, 0.15}), flat);
	// Aims 0.6 below the head's middle, so that this middle lies 1.6 - 0.6 = 1.0 from the top of
	// 3.2. The crop keeps 0.56 of the width, about 1.79, which still holds the head.
	const Picture square = Lawn::shot(scene, 2, flat * Vec3(0, -0.6, 0), 3.2);
	const int wide = int(0.56 * square.width);
	return square.part((square.width - wide) / 2, 0, wide, square.height);
}

}  // namespace

Painted Lawn::towers() {
	struct Model {
		const char* name;
		std::function<void(Diorama&, double)> stand;
		std::vector<double> poses;
		double radius;  // of its foot
	};
	const Model MODELS[] = {
		{"pepper", pepper, {0.5, 0.5 + TAU / 5, 0.5 + TAU / 5 * 2, 0.5 + TAU / 5 * 3, 0.5 + TAU / 5 * 4}, 0.75},
		{"mustard", mustard, {0, 1}, 0.75},
		{"soda", soda, {0, 1}, 0.68},
		{"candle", candle, {0, 1.6, 3.2, 4.8}, 0.78},
		{"swatter", swatter, {0, -0.36, 0.36}, 0.72},
	};
	// Seen from SLOPE above the ground, a height y shows as y * cos(SLOPE), and the front of the
	// foot shows radius * sin(SLOPE) below its middle. The aim solved from this puts the picture's
	// lower edge 0.02 under that front. One TALL for all keeps the towers to one scale.
	const double TALL = 2.85, SLOPE = radians(HEIGHT);
	std::vector<Sprite> sprites;
	for (const auto& [name, stand, poses, radius] : MODELS)
		for (size_t i = 0; i < poses.size(); ++i) {
			Diorama scene;
			stand(scene, poses[i]);
			// The picture ends where its foot does.
			Vec3 middle(0, (TALL / 2 - radius * std::sin(SLOPE) - 0.02) / std::cos(SLOPE), 0);
			// The pose at rest has no number: tower_soda, then tower_soda_1.
			sprites.push_back({std::string("tower_") + name + (i ? "_" + std::to_string(i) : ""), shot(scene, 1.1, middle, TALL)});
		}
	sprites.push_back({"haze", haze()});
	sprites.push_back({"pip", pip()});
	sprites.push_back({"shot_soda", flung_can()});
	sprites.push_back({"slap", slap()});
	return atlas_of(std::move(sprites));
}
