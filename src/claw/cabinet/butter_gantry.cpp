#include "src/claw/cabinet/butter_gantry.h"

#include "engine/physics/world.h"
#include "src/claw/cabinet/butter_dress.h"
#include "src/claw/cabinet/butter_plan.h"

using namespace ButterPlan;

static constexpr double RING_LASTS = 0.25;  // seconds; what lies below may move under a claw that hangs still
static constexpr double CABLE_END = CEILING - 0.64;
static constexpr Color SIGHT{1.5, 0.15, 0.5}, SIGHT_EDGE{1.3, 1.25, 1.25, 0.8};
// Added to the normal of what lies below: the ring follows a slope, and never stands edge-on to the player.
static constexpr Vec3 FACING{0, 1.2, 0.8};

static MaterialRef light(const Color& color, int priority, bool depth_test) {
	const MaterialRef made = Material::unlit(color);
	made->priority = priority;
	made->depth_test = depth_test;
	return made;
}

ButterGantry::ButterGantry(Machine& machine)
	: Spatial("Gantry"), machine_(machine), bridge_(make<Spatial>("Bridge")), trolley_(make<Spatial>("Trolley")),
	  cable_(Parts::add_part(*this, Mesh::cylinder(0.024, 0.024, 1, 10), Surface::trim(GROUP, {0.72, 0.73, 0.76}, 0.18, {{"brushed", 0.3}}), {0, 0, 0})),
	  ring_(Parts::add_part(*this, Mesh::torus(0.18, 0.29, 40, 6), light(SIGHT_EDGE, 1, false), {0, 0, 0})),
	  beam_(Parts::add_part(*this, Mesh::cylinder(0.014, 0.014, 1, 8), light(SIGHT.with_alpha(0.6), 0, true), {0, 0, 0})) {
	// Plush are rounder than their bodies, so the ring shines through them. Where the beam ends tells what it lies behind.
	Parts::add_part(ring_, Mesh::torus(0.205, 0.265, 40, 6), light(SIGHT, 2, false), {0, 0, 0});
	Kit rails = Kit::cached("butter/gantry", 21);
	for (double z : {-1.6, 1.6}) rails.rod(Vec3(-X, GANTRY_Y, z), Vec3(X, GANTRY_Y, z), 0.05, chrome(), 14);
	rails.commit(*this, false);

	Kit bridge = Kit::cached("butter/bridge", 22);
	bridge.box(Vec3(-0.08, GANTRY_Y - 0.12, -1.68), Vec3(0.08, GANTRY_Y + 0.02, 1.68), Surface::paint(GROUP, BODY_DARK, 0.4));
	for (double z : {-1.6, 1.6}) bridge.box(Vec3(-0.15, GANTRY_Y - 0.09, z - 0.09), Vec3(0.15, GANTRY_Y + 0.09, z + 0.09), chrome());
	bridge.commit(bridge_, false);

	Kit trolley = Kit::cached("butter/trolley", 23);
	trolley.box(Vec3(-0.22, GANTRY_Y - 0.32, -0.2), Vec3(0.22, GANTRY_Y - 0.08, 0.2), Surface::paint(GROUP, BODY, 0.3, {{"wear", 0.15}}), 0.05);
	trolley.lathe({{0, 4.76}, {0.09, 4.76}, {0.11, 4.82}, {0.09, 4.88}, {0, 4.88}}, 18, chrome());
	trolley.commit(trolley_, false);
	machine.changed.connect(*this, [this] { frame(0); });  // it may be held before its first frame
}

void ButterGantry::frame(double delta) {
	const Vec3 hub = machine_.claw.head.shown_transform().origin;
	ring_age_ += delta;
	const bool moved = hub != shown_hub_;
	if (moved) hang(shown_hub_ = hub);
	const bool aims = machine_.state == Machine::AIM;
	if (aims && (moved || !ring_.visible() || ring_age_ > RING_LASTS)) lay_ring(hub);
	if (!aims) ring_.set_visible(false);
	beam_.set_visible(ring_.visible());
}

// The swing is between the trolley and the claw.
void ButterGantry::hang(const Vec3& hub) {
	const Vec2 at = Vec2(hub.x, hub.z) - machine_.hoist.swing;
	bridge_.set_position({at.x, 0, 0});
	trolley_.set_position({at.x, 0, at.y});
	const Vec3 top(at.x, CABLE_END, at.y), eye = hub + Vec3(0, ButterClaw::HEAD_H + ButterDress::EYE, 0), way = top - eye;
	const double length = std::max(0.01f, glm::length(way));
	const Vec3 up = way / length, aside = glm::normalize(glm::cross(up, Vec3(0, 0, -1)));
	cable_.set_transform({Basis(aside, way, glm::cross(aside, up)), (top + eye) * 0.5f});
}

void ButterGantry::lay_ring(const Vec3& hub) {
	ring_age_ = 0;
	const auto hit = PhysicsWorld::of(*tree()).cast_ray(hub - Vec3(0, 0.05, 0), {hub.x, -1, hub.z}, Machine::STATIC_LAYER | ButterPlush::LAYER);
	ring_.set_visible(hit.has_value());
	if (!hit) return;
	const Vec3 n = glm::normalize(hit->normal + FACING);
	const Vec3 across = glm::cross(Vec3(1, 0, 0), n), a = glm::dot(across, across) < 1e-6f ? Vec3(0, 0, -1) : glm::normalize(across);
	ring_.set_transform({Basis(glm::cross(n, a), n * 0.25f, a), hit->point});
	beam_.set_transform({Basis(Vec3(1, 0, 0), Vec3(0, hub.y - hit->point.y, 0), Vec3(0, 0, 1)), (hub + hit->point) * 0.5f});
}
