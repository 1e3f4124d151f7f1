/*
 * Flakes live in one list and are drawn as instances of a single mesh. A puff adds flakes and
 * turns the frames on; each frame then ages them, lets those still in the air fall, removes the
 * ones whose life is over and writes the rest out again. With the list empty the frames are
 * switched off, so an idle object costs no work. The list must not outgrow the instances set aside
 * in the constructor.
 */
#include "src/words/pantry/crumbs.h"

#include "src/words/pantry/biscuit.h"
#include "src/words/pantry/pantry_plan.h"

// Drag is a rate per second and brakes only sideways motion. A flake that meets the shelf slower
// than SOFTEST_BOUNCE stays there; a faster one keeps the share BOUNCE of its upward speed.
static constexpr double GRAVITY = 16, DRAG = 1.4, SOFTEST_BOUNCE = 1.2, BOUNCE = 0.3;

// A broken flake, pale on top and browner at its sides.
static MeshRef flake_mesh() {
	constexpr int CORNERS = 7;
	static constexpr Vec4 TOP(1), UNDER(0.93, 0.9, 0.86, 1), SIDE(0.72, 0.62, 0.52, 1);
	// The fixed seed gives the same outline at every start.
	Random random(5);
	std::vector<Vec3> rim;
	for (int i = 0; i < CORNERS; ++i) {
		// A corner strays by at most a quarter of a step, so two neighbours stay at least half a
		// step apart and the rim never crosses itself.
		const double angle = TAU * (i + random.real(-0.25, 0.25)) / CORNERS, radius = random.real(0.55, 1) * 0.5;
		rim.emplace_back(std::cos(angle) * radius, 0, std::sin(angle) * radius);
	}
	auto mesh = std::make_shared<Mesh>();
	const auto triangle = [&](const Vec3& a, const Vec3& b, const Vec3& c, const Vec3& normal, const Vec4& color) {
		// No vertex is shared between triangles, because each face needs its own normal and colour
		// for a hard edge.
		for (const Vec3& p : {a, b, c}) {
			mesh->indices.push_back(static_cast<uint32_t>(mesh->positions.size()));
			mesh->positions.push_back(p);
			mesh->normals.push_back(normal);
			mesh->colors.push_back(color);
		}
	};
	const Vec3 up(0, 0.5, 0);
	for (int i = 0; i < CORNERS; ++i) {
		const Vec3 &a = rim[i], &b = rim[(i + 1) % CORNERS];
		const Vec3 out = glm::normalize(a + b);
		triangle({0, 0.62, 0}, a + up, b + up, {0, 1, 0}, TOP);
		triangle(-up, b - up, a - up, {0, -1, 0}, UNDER);
		triangle(a + up, a - up, b + up, out, SIDE);
		triangle(b + up, a - up, b - up, out, SIDE);
	}
	return mesh;
}

static MaterialRef flake_material() {
	MaterialRef material = Material::plain(WHITE, 0.8);
	material->set("vertex_color", true).set("specular", 0.3);
	material->blend = Material::MIX;
	return material;
}

WordsCrumbs::WordsCrumbs() : Instances("Crumbs", flake_mesh(), flake_material()) {
	shadow = NO_SHADOW;
	set_smooth(Smooth::OFF);
	// Room for the most flakes there can be; set_shown then says how many of them are drawn.
	set_count(MOST);
	clear();
}

void WordsCrumbs::clear() {
	flakes_.clear();
	set_shown(0);
	set_frames(false);
}

Vec3 WordsCrumbs::any_axis() {
	// Each number is drawn in a declaration of its own. As arguments of one call their order would
	// be unspecified, and the same seed could give other flakes.
	const double x = random_.real(-1, 1), y = random_.real(-1, 1), z = random_.real(-1, 1);
	const Vec3 way(x, y, z);
	// A vector close to zero has no usable direction, so straight up stands in for it.
	return glm::length(way) > 0.05f ? glm::normalize(way) : Vec3(0, 1, 0);
}

void WordsCrumbs::puff(const Vec3& at, int value, double size, double floor) {
	const WordsBiscuit::Bake& bake = WordsBiscuit::bake(value);
	const auto dice = [this](double from, double to) { return random_.real(from, to); };
	// Size 0.5 gives 5 + 5 = 10 flakes, size 1.2 gives 13 + 5 = 18.
	for (int i = static_cast<int>(11 * size) + 5; i > 0; --i) {
		// When full, the oldest flake makes room, which is the first in the list.
		if (flakes_.size() == MOST) flakes_.erase(flakes_.begin());
		Flake flake;
		const double x = dice(-0.9, 0.9), y = dice(0.45, 1.2), z = dice(0.05, 1);  // up and toward the player
		const double off_x = dice(-1, 1), off_y = dice(-0.5, 0.5), off_z = dice(-0.5, 0.5);
		flake.at = at + Vec3(off_x, off_y, off_z) * (0.1 * size);
		flake.speed = glm::normalize(Vec3(x, y, z)) * (dice(1.4, 3.8) * clamped(size, 0.5, 1.5));
		const Vec3 lies = any_axis();
		flake.turn = turned(lies, dice(0, TAU));
		flake.axis = any_axis();
		const double spin = dice(7, 18);
		flake.spin = dice(0, 1) < 0.5 ? -spin : spin;
		const double big = dice(0.065, 0.13) * clamped(0.8 + 0.2 * size, 0.85, 1.15);
		const double wide = dice(0.85, 1.35), thick = dice(0.3, 0.45), deep = dice(0.7, 1.1);
		flake.size = Vec3(wide, thick, deep) * big;
		const double brown = dice(0, 1);
		// The square favours pale dough: a draw of 0.5 goes only 0.2 of the way to the baked
		// colour, and none goes beyond 0.8.
		flake.color = lerp(bake.dough, bake.baked, brown * brown * 0.8);
		flake.life = dice(0.95, 1.4);
		flake.floor = floor;
		flakes_.push_back(flake);
	}
	set_frames(true);
	show();
}

void WordsCrumbs::fall(Flake& flake, double delta) {
	using namespace PantryPlan;
	flake.speed.y -= GRAVITY * delta;
	// The exponential makes the braking nearly independent of the frame rate.
	flake.speed *= Vec3(1, 0, 1) * std::exp(-DRAG * delta) + Vec3(0, 1, 0);
	flake.at += flake.speed * delta;
	// Small errors would add up over many products of rotations and skew the flake, hence the
	// clean-up at each step.
	flake.turn = orthonormal(turned(flake.axis, flake.spin * delta) * flake.turn);
	const double rest = flake.floor + flake.size.y / 2;
	const bool over_shelf = flake.at.x > LEFT && flake.at.x < RIGHT && std::abs(flake.at.z) < DEPTH / 2;
	// Flakes beside the board fall on until their life ends, and one already rising is not caught
	// a second time.
	if (!over_shelf || flake.at.y > rest || flake.speed.y >= 0) return;
	flake.at.y = rest;
	// One that hits at speed 3 rises again at 0.9 and comes back too slow for another bounce.
	if (flake.speed.y < -SOFTEST_BOUNCE) {
		flake.speed *= Vec3(0.5, -BOUNCE, 0.5);
		flake.spin *= 0.4;
		return;
	}
	flake.lies = true;
	// The flake keeps the heading of its x axis as it is laid nearly flat, so it does not seem to
	// jump round.
	const double heading = std::atan2(-flake.turn[0].z, flake.turn[0].x);
	flake.turn = turned(Vec3(random_.real(-0.2, 0.2), heading, 0));
}

void WordsCrumbs::frame(double delta) {
	for (Flake& flake : flakes_) {
		flake.age += delta;
		if (!flake.lies && flake.age < flake.life) fall(flake, delta);
	}
	std::erase_if(flakes_, [](const Flake& flake) { return flake.age >= flake.life; });
	show();
	if (flakes_.empty()) set_frames(false);
}

void WordsCrumbs::show() {
	for (int i = 0; i < flying(); ++i) {
		const Flake& flake = flakes_[i];
		const double age = flake.age / flake.life;
		// It shrinks by a quarter over the last 30 percent of its life, while fading begins at 55
		// percent.
		set_placement(i, {scaled(flake.turn, flake.size * (1 - 0.25 * smoothstep(0.7, 1, age))), flake.at});
		set_color(i, flake.color.with_alpha(1 - smoothstep(0.55, 1, age)));
	}
	set_shown(flying());
}
