/*
 * Renders each beast without its eyes, then works on the flat picture: it cuts out the fur at both
 * eye places, shades a hollow there and lays a glossy bead on top. The beasts, the cut-outs and
 * one shared bead become sprites in a single atlas. Eye places and sizes come from BeastSheet in
 * units of the body's radius, and each model is turned so that its face agrees with them.
 */
#include "art/paint/atlas.h"
#include "art/paint/flat.h"
#include "art/paint/jar_beasts.h"
#include "art/paint/portrait.h"
#include "jar.h"
#include "src/jar/sheet/beast_sheet.h"

namespace {

using BeastSheet::Eye, BeastSheet::REACH;

constexpr float SIZE = 0.97f;  // of a model, so that its body fills its circle

struct Model {
	const char* name;
	Felt felt;
	double radius;              // of its body in the picture, in pixels
	// Only the direction counts, since facing() normalizes it. Models that give none, such as the
	// fox, use this one.
	Vec3 eye{0.42, 0.2, 0.88};  // where the model has its right one
};

// The order must be that of BeastSheet::BEASTS: Jar::beasts walks both lists in step and compares
// no names, so a swapped entry would get another beast's eyes.
std::vector<Model> models() {
	Felt bee = Beasts::honeybee();
	for (double y : {-0.5, -0.92}) bee.patch({0, y, 0.4}, {1.2, 0.12, 1}, {0.1, 0.07, 0.07});
	return {
		{"honeybee", std::move(bee), 120, {0.38, 0.14, 0.9}},
		{"hummingbird", Beasts::hummingbird(), 120},
		{"cardinal", Beasts::cardinal(), 120, {0.44, 0.26, 0.86}},
		{"hedgehog", Beasts::hedgehog(), 120, {0.36, 0.14, 0.9}},
		{"tabby", JarBeasts::tabby(), 120, {0.42, 0.16, 0.88}},
		{"fox", Beasts::fox(), 142},
		{"corgi", JarBeasts::corgi(), 168},
		{"capybara", JarBeasts::capybara(), 197, {0.55, 0.24, 0.8}},
		{"sea_turtle", JarBeasts::sea_turtle(), 215, {0.4, 0.02, 0.9}},
		{"bison", Beasts::bison(), 230, {0.4, 0.16, 0.88}},
		{"narwhal", JarBeasts::narwhal(), 240, {0.46, 0.1, 0.88}},
	};
}

// The frame of a face: across both eyes, up the forehead, and out between them.
Basis face(const Vec3& left, const Vec3& right) {
	// Both places must have length 1 and differ. Then across and out stand at right angles, and
	// facing() can undo the frame with a plain transpose.
	const Vec3 across = normalized(right - left), out = normalized(left + right);
	return {across, glm::cross(out, across), out};
}

// Picture y runs down and the model's runs up, hence the minus. The place must lie within the unit
// circle: (0.48, -0.36) becomes (0.48, 0.36, 0.8).
Vec3 on_ball(const Vec2& at) { return {at.x, -at.y, std::sqrt(1 - glm::dot(at, at))}; }

// Turned so that the places for its eyes come to lie where the sheet has them.
Basis facing(const Model& model, const Eye (&eyes)[2]) {
	const Vec3 right = normalized(model.eye), left = right * Vec3(-1, 1, 1);
	// The transpose takes the model's face to the plain axes, and the sheet's face takes it on
	// from there. If the eyes are not equally far apart in both, the middle between them and the
	// line across still agree.
	return face(on_ball(eyes[0].at), on_ball(eyes[1].at)) * glm::transpose(face(left, right));
}

Picture photo(Diorama& scene, int side, double tall, int samples) {
	// Rendering may use another size, but the result is scaled back, so callers get exactly side
	// pixels.
	const int drawn = Quality::side(side);
	const Viewpoint ahead{.at = {0, 0, 10}, .field = 0, .tall = tall};
	return portrait(scene, {.width = drawn, .height = drawn, .view = ahead, .samples = samples}).scaled(side, side);
}

// A glossy one that fills its picture.
Picture bead() {
	Diorama scene;
	Stuff black = Stuff::paint({0.035, 0.02, 0.025}, 0.1);
	black.shine = 1;
	scene.put(Form::ball(1), black);
	// Both gleams are small glowing balls centred near the black one's surface, so they stick out
	// of it.
	scene.put(Form::ball(0.23), Stuff::neon({1, 0.97, 0.92}, 1.6), Transform::at({-0.34, 0.38, 0.85}));
	scene.put(Form::ball(0.1), Stuff::neon({0.8, 0.9, 1}, 0.7), Transform::at({0.36, -0.34, 0.87}));
	return photo(scene, 160, 2, 100);
}

void lay(Picture& on, const Vec2& center, double radius, const Picture& top) {
	const Picture small = top.scaled(int(std::lround(radius * 2)), int(std::lround(radius * 2)));
	const int left = int(std::lround(center.x - radius)), up = int(std::lround(center.y - radius));
	for (int y = 0; y < small.height; ++y)
		for (int x = 0; x < small.width; ++x) on.set(left + x, up + y, Flat::over(small.color(x, y), on.color(left + x, up + y)));
}

// The hollow that an eye lies in.
void shade(Picture& on, const Vec2& center, double radius) {
	// The darkening has faded out by 1.35 radii, so a square of 1.4 leaves no visible border.
	const int reach = int(radius * 1.4);
	for (int y = int(center.y) - reach; y <= int(center.y) + reach; ++y)
		for (int x = int(center.x) - reach; x <= int(center.x) + reach; ++x) {
			const double far = glm::length(Vec2(x + 0.5, y + 0.5) - center) / radius;
			const Color color = on.color(x, y);
			// Half dark up to 0.9 radii, a quarter at 1.125, nothing from 1.35. The old alpha is
			// put back so that the beast's outline stays.
			on.set(x, y, color.darkened(0.5 * (1 - glm::smoothstep(0.9, 1.35, far))).with_alpha(color.a));
		}
}

// A round piece of fur with a soft edge.
Picture cut_out(const Picture& from, const Vec2& center, double radius) {
	const int reach = int(std::ceil(radius));
	Picture piece = from.part(int(center.x) - reach, int(center.y) - reach, reach * 2, reach * 2);
	for (int y = 0; y < piece.height; ++y)
		for (int x = 0; x < piece.width; ++x) {
			// Measured from the middle of the piece, which has whole pixels on each side, not from
			// the fraction in center.
			const double far = glm::length(Vec2(x + 0.5 - reach, y + 0.5 - reach)) / radius;
			const Color color = piece.color(x, y);
			piece.set(x, y, color.with_alpha(color.a * (1 - glm::smoothstep(0.84, 1.0, far))));
		}
	return piece;
}

}  // namespace

Painted Jar::beasts() {
	const Picture eye = bead();
	std::vector<Sprite> sprites = {{"bead", eye}};
	const BeastSheet::Beast* sheet = BeastSheet::BEASTS;
	for (Model& model : models()) {
		const auto& eyes = (sheet++)->eyes;
		Diorama scene;
		model.felt.blind().put(scene, {facing(model, eyes) * SIZE, {0, 0, 0}});
		// REACH cancels out between side and the view's height, so one model unit covers radius
		// pixels, apart from rounding. The eye positions below rely on that.
		const int side = int(std::lround(model.radius * REACH * 2));
		Picture beast = photo(scene, side, REACH * 2, 20);
		// Copied before any eye is painted; otherwise the cut-outs would carry the hollows and
		// beads that they have to cover.
		const Picture without = beast;
		for (int i : {0, 1}) {
			const Vec2 at = Vec2(side * 0.5) + eyes[i].at * float(model.radius);
			const double radius = eyes[i].r * model.radius;
			sprites.push_back({std::string(model.name) + "_" + std::to_string(i), cut_out(without, at, radius * BeastSheet::FUR_REACH)});
			// The hollow comes first, or it would darken the bead too.
			shade(beast, at, radius);
			lay(beast, at, radius, eye);
		}
		sprites.push_back({model.name, beast});
	}
	return atlas_of(std::move(sprites));
}
