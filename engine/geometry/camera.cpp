/*
 * Turns points in space into page pixels and back into rays, and settles which camera its world is
 * seen through. The page's height sets the scale both ways; its width only shows more or less.
 */
#include "engine/geometry/camera.h"

#include "engine/geometry/world.h"
#include "engine/tree/redraw.h"

#include <glm/gtc/matrix_transform.hpp>

glm::mat4 Camera::projection() const {
	double aspect = page.x / page.y;
	if (!orthographic) return glm::mat4(glm::perspective(radians(angle), aspect, near, far));
	double up = extent / 2, side = up * aspect;
	return glm::mat4(glm::ortho(-side, side, -up, up, near, far));
}

void Camera::look_at(const Vec3& target, const Vec3& up) {
	Vec3 back = normalized(global_position() - target);
	if (back == Vec3(0)) return;
	// With the default `up`, looking straight down or up leaves no side, and the fallback below
	// gives +x for both.
	Vec3 side = normalized(glm::cross(up, back));
	// Straight up or down: any side will do.
	if (side == Vec3(0)) side = normalized(glm::cross(Vec3(0, 0, back.y > 0 ? -1 : 1), back));
	set_global_transform({Basis(side, glm::cross(back, side), back), global_position()});
}

Vec2 Camera::to_page(const Vec3& point) const {
	Vec3 seen = global_transform().inverse() * point;
	double reach = orthographic ? extent / 2 : -seen.z * std::tan(radians(angle) / 2);
	// `reach` is half the height seen at the point's depth. Orthographic with extent 10 on 1080 by
	// 2400, (1,2) lands on (780,720). In perspective, ask behind() first: at the camera's own
	// depth `reach` is 0.
	return page * 0.5 + Vec2(seen.x, -seen.y) * (page.y * 0.5 / reach);
}

bool Camera::behind(const Vec3& point) const { return (global_transform().inverse() * point).z >= -near; }

void Camera::ray(const Vec2& on_page, Vec3& from, Vec3& direction) const {
	Transform here = global_transform();
	Vec2 off = on_page - page * 0.5;
	double reach = orthographic ? extent / 2 : std::tan(radians(angle) / 2);
	Vec2 at = Vec2(off.x, -off.y) * (reach * 2 / page.y);
	from = orthographic ? here * Vec3(at, 0) : here.origin;
	direction = normalized(here.basis * (orthographic ? Vec3(0, 0, -1) : Vec3(at, -1)));
}

void Camera::make_current() {
	World* world = World::of(*this);
	if (world) world->set_camera(this);
	// Without a world the wish is kept, and enter() then takes over even from a camera already
	// there.
	wanted_ = !world;
}

bool Camera::current() const {
	World* world = World::of(*this);
	return world && world->camera() == this;
}

void Camera::enter() {
	Spatial::enter();
	World* world = World::of(*this);
	if (!world || (world->camera() && !wanted_)) return;
	world->set_camera(this);
	wanted_ = false;
}

void Camera::leave() {
	// The world must not keep a camera that has left; no other is chosen here.
	if (current()) World::of(*this)->set_camera(nullptr);
}
