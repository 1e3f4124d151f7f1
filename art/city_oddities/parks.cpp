/*
 * Draws the two oddities that are parks: a giant toy duck on a pond, and two dinosaurs clipped
 * from hedges. Each figure is one distance field, joined from eggs, balls and rods in its own
 * large units and then shrunk and turned by a Transform. Eyes and beak are separate solids that go
 * through the same Transform, because they need other materials. The ground, plants and tools
 * around them are given directly in plot units.
 */
#include "oddities.h"

#include "art/paint/felt.h"

using namespace Hue;
using P = Plot;

void Oddities::big_duck(P& p) {
	p.ground(Skin::lawn);
	// The water is narrower than the sand but ends higher, at 0.016 against 0.01, so the sand
	// shows only as a rim.
	p.can({0, -0.002, 0}, 0.44, 0.012, Stuff::paint(SAND, 0.9)), p.can({0, 0.0, 0}, 0.4, 0.016, Stuff::paint(WHITE), Skin::water);
	const Color DOWN(1, 0.8, 0.16);
	Stuff rubber = Stuff::paint(DOWN, 0.16);
	rubber.shine = 0.9f;
	const Transform duck(turned(Vec3(0, -PI / 5, 0)) * 0.34f, {-0.02, 0.0, 0});
	p.put(Form::make({-1.3, -0.1, -0.9}, {1.3, 2.4, 0.9}, [](const Vec3& q) {
		const float body = Distance::egg(q - Vec3(0, 0.42f, 0), {0.98f, 0.6f, 0.74f}), tail = Distance::egg(q - Vec3(-0.86f, 0.82f, 0), {0.3f, 0.28f, 0.26f}), head = Distance::ball(q - Vec3(0.46f, 1.46f, 0), 0.5f);
		// Taking the absolute z folds both sides onto one, so a single egg makes two wings. The
		// narrow blend of 0.06 keeps their outline visible, while tail and head melt into the
		// body.
		const float wing = Distance::egg(Vec3(q.x + 0.12f, q.y - 0.56f, std::abs(q.z) - 0.66f), {0.5f, 0.3f, 0.16f});
		// The last term cuts the duck off at y 0, so it seems to float with its belly under water.
		return std::max(Distance::join(Distance::join(Distance::join(body, tail, 0.3f), head, 0.24f), wing, 0.06f), -q.y);
	}, 0.8f), rubber, duck);
	p.put(Form::make({-0.4, -0.2, -0.3}, {0.4, 0.2, 0.3}, [](const Vec3& q) { return Distance::join(Distance::egg(q - Vec3(0, 0.05f, 0), {0.3f, 0.08f, 0.24f}), Distance::egg(q - Vec3(-0.04f, -0.07f, 0), {0.24f, 0.06f, 0.2f}), 0.03f); }), Stuff::paint({1, 0.46, 0.1}, 0.2), duck * Transform::at({1.02, 1.4, 0}));
	for (double side : {-1.0, 1.0}) {
		p.put(Form::ball(0.1f), Stuff::paint(BLACK, 0.06), duck * Transform::at({0.78, 1.62, 0.34 * side}));
		// The glint's middle is about 0.093 from the eye's, and its radius of 0.035 brings it out
		// through the eye's surface at 0.1.
		p.put(Form::ball(0.035f), Stuff::paint(WHITE, 0.2), duck * Transform::at({0.83, 1.67, 0.4 * side}));
	}
	for (const Vec3& at : {Vec3(0.3, 0.03, 0.16), Vec3(0.24, 0.03, 0.26), Vec3(0.14, 0.03, 0.33)}) {
		p.egg(at, {0.03, 0.02, 0.02}, Stuff::paint(DOWN, 0.5)), p.ball(at + Vec3(0.024, 0.028, 0), 0.013, Stuff::paint(DOWN, 0.5));
	}
	p.tree({-0.43, 0, -0.4}, 0.4), p.tree({0.42, 0, -0.42}, 0.36), p.bench({0.28, 0, 0.45}, PI), p.lamp({0.45, 0, 0.4}, 0.26);
	p.flowers({-0.34, 0, 0.45}, 0.2, 0.05, 8, {PINK, WHITE}), p.glow({0.4, 0.6, 0.4}, WARM, 1.5);
}
void Oddities::hedge_o_saurs(P& p) {
	p.ground(Skin::lawn);
	p.patch({0.0, 0, 0.38}, 0.9, 0.12, Skin::gravel);
	const Color LEAF(0.3, 0.56, 0.24);
	// Both animals share this skin. The product of sines makes tufts, lighter and darker by up to
	// 0.35, and higher leaves are a little lighter. Tilting the normal roughens the light without
	// changing the shape.
	const auto clipped = [=](Stuff& stuff, const Vec3& q) {
		const float tuft = std::sin(q.x * 31) * std::sin(q.y * 29 + 1) * std::sin(q.z * 33 + 2);
		stuff.color = LEAF * (1 + 0.35 * tuft + 0.1 * q.y);
		stuff.normal += Vec3(std::sin(q.y * 60), std::sin(q.z * 55), std::sin(q.x * 58)) * 0.2f;
	};
	// A long neck, and one with plates.
	const Transform tall(turned(Vec3(0, PI * 1.2, 0)) * 0.31f, {0.02, 0, -0.18});
	p.put(Form::make({-1.6, -0.05, -0.6}, {1.5, 3.0, 0.6}, [](const Vec3& q) {
		float all = Distance::egg(q - Vec3(-0.1f, 0.95f, 0), {0.78f, 0.5f, 0.46f});
		// Each part is joined to all that came before, and the last number is the width of the
		// blend: wide from shoulder to neck, narrower at the head.
		all = Distance::join(all, Distance::rod(q, {0.45f, 1.1f, 0}, {0.86f, 2.3f, 0}, 0.3f, 0.17f), 0.25f), all = Distance::join(all, Distance::egg(q - Vec3(1.02f, 2.46f, 0), {0.34f, 0.2f, 0.2f}), 0.12f);
		all = Distance::join(all, Distance::rod(q, {-0.7f, 0.95f, 0}, {-1.5f, 0.3f, 0}, 0.28f, 0.07f), 0.2f);
		// With z folded, the two legs below count for four. min keeps front and back apart, and
		// the join then blends them into the belly.
		const Vec3 leg(q.x, q.y, std::abs(q.z));
		return Distance::join(all, std::min(Distance::rod(leg, {0.34f, 0.7f, 0.26f}, {0.36f, 0.1f, 0.28f}, 0.17f), Distance::rod(leg, {-0.5f, 0.7f, 0.26f}, {-0.52f, 0.1f, 0.28f}, 0.17f)), 0.1f);
	}, 0.8f), Stuff::felt(LEAF), tall, clipped);
	// Exactly half a turn from the other one, so the two face opposite ways.
	const Transform spiky(turned(Vec3(0, PI * 0.2, 0)) * 0.23f, {0.02, 0, 0.18});
	p.put(Form::make({-1.6, -0.05, -0.6}, {1.5, 2.2, 0.6}, [](const Vec3& q) {
		float all = Distance::egg(q - Vec3(0, 0.8f, 0), {0.85f, 0.56f, 0.44f});
		all = Distance::join(all, Distance::egg(q - Vec3(1.02f, 0.5f, 0), {0.36f, 0.22f, 0.22f}), 0.3f), all = Distance::join(all, Distance::rod(q, {-0.7f, 0.7f, 0}, {-1.45f, 0.55f, 0}, 0.26f, 0.07f), 0.2f);
		// Five plates in an arch: the square of the distance from the middle one lowers them,
		// giving heights of 1.06, 1.33, 1.42, 1.33 and 1.06.
		for (int i = 0; i < 5; ++i) all = Distance::join(all, Distance::egg(q - Vec3(-0.66f + 0.33f * float(i), 1.42f - 0.09f * std::abs(float(i - 2)) * std::abs(float(i - 2)), 0), {0.15f, 0.3f, 0.09f}), 0.06f);
		const Vec3 leg(q.x, q.y, std::abs(q.z));
		return Distance::join(all, std::min(Distance::rod(leg, {0.45f, 0.5f, 0.24f}, {0.46f, 0.1f, 0.26f}, 0.15f), Distance::rod(leg, {-0.45f, 0.5f, 0.24f}, {-0.46f, 0.1f, 0.26f}, 0.15f)), 0.1f);
	}, 0.8f), Stuff::felt(LEAF), spiky, clipped);
	// Only the eye on the side we see is drawn. The animals face opposite ways, so it is at -z for
	// one and at +z for the other.
	for (const Vec3& eye : {tall * Vec3(1.12, 2.54, -0.18), spiky * Vec3(1.16, 0.6, 0.19)}) {
		p.ball(eye, 0.016, Stuff::paint(CHALK, 0.3)), p.ball(eye + Vec3(0.004, 0, 0.01), 0.01, Stuff::paint(BLACK, 0.1));
	}
	for (const Vec3& foot : {Vec3(0.02, -0.004, -0.18), Vec3(0.02, -0.004, 0.18)}) p.can(foot, foot.z > 0 ? 0.2 : 0.25, 0.012, Stuff::paint({0.56, 0.42, 0.28}, 0.95), Skin::earth);
	// The keeper's shears and ladder.
	p.rod({{0.42, 0, -0.26}, {0.24, 0.5, -0.16}}, 0.009, Stuff::paint(ORANGE, 0.5));
	p.rod({{0.38, 0, -0.34}, {0.2, 0.5, -0.24}}, 0.009, Stuff::paint(ORANGE, 0.5));
	// The rungs cut the rails in eight: number 4 is halfway, at x 0.33 and y 0.25 on the nearer
	// rail. Move a rail and these steps must change with it.
	for (int i = 1; i < 8; ++i) p.rod({{0.42 - 0.0225 * i, 0.0625 * i, -0.26 + 0.0125 * i}, {0.38 - 0.0225 * i, 0.0625 * i, -0.34 + 0.0125 * i}}, 0.006, Stuff::paint(ORANGE, 0.5));
	p.bush({-0.38, 0, 0.2}, 0.05), p.bush({-0.42, 0, 0.08}, 0.04), p.lamp({-0.3, 0, 0.46}, 0.26), p.bench({0.1, 0, 0.46}, PI);
	p.flowers({0.42, 0, 0.24}, 0.08, 0.3, 10, {RED, YELLOW}), p.glow({0.3, 0.5, 0.5}, WARM, 1.6);
}
