#include "src/claw/rules/butter_plush.h"

#include "src/prizes/plush/butter_art.h"

static double in_steps(double size) { return static_cast<double>(rounded(clamped(size, 0.7, 1.3) * 20)) / 20; }

ButterPlush::ButterPlush(Id id, double size, AlbumSets::Finish finish)
	: RigidBody("Plush_" + id.text()), id(id), size(in_steps(size)), radii(ButterArt::radii(id) * this->size), finish(finish) {
	static const PhysicsMaterialRef CLOTH = physics_material(FRICTION, 0, true);
	set_layer(LAYER);
	set_mask(1 | 2 | 4);
	set_material(CLOTH);
	set_mass(MASS * clamped(radii.x * radii.y * radii.z / 0.08, 0.6, 1.9));
	set_damping(0.15, 1.6);
	add_shape(hull(radii));
}

double ButterPlush::reach(const Basis& turn, const Vec3& radii, int axis) {
	return std::abs(turn[0][axis]) * radii.x + std::abs(turn[1][axis]) * radii.y + std::abs(turn[2][axis]) * radii.z;
}

static std::vector<Vec3> egg(const Vec3& radii) {
	constexpr int RINGS = 5, AROUND = 12;
	std::vector<Vec3> points = {{0, radii.y, 0}, {0, -radii.y, 0}};
	for (int ring = 1; ring <= RINGS; ++ring)
		for (int i = 0; i < AROUND; ++i) {
			const double up = PI * (ring / 6.0 - 0.5), around = TAU * (i + 0.5 * (ring % 2)) / AROUND;
			points.push_back(Vec3(std::cos(up) * std::cos(around), std::sin(up), std::cos(up) * std::sin(around)) * radii);
		}
	return points;
}

ShapeRef ButterPlush::hull(const Vec3& radii) {
	static std::map<std::array<int64_t, 3>, ShapeRef> made;
	ShapeRef& shape = made[{rounded(radii.x * 1000), rounded(radii.y * 1000), rounded(radii.z * 1000)}];
	return shape ? shape : shape = Shape::hull(egg(radii));
}
