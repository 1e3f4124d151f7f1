#pragma once

#include "engine/physics/body.h"

// How a body lies and moves, as a resume file holds it: place and turn (a quaternion) in seven numbers.
struct ButterPose {
	std::array<double, 7> t{};
	Vec3 v{0, 0, 0}, w{0, 0, 0};

	static ButterPose of(const RigidBody& body) {
		const Vec3& at = body.position();
		const Quat turn = glm::quat_cast(orthonormal(body.transform().basis));
		return {{at.x, at.y, at.z, turn.x, turn.y, turn.z, turn.w}, body.velocity(), body.spin()};
	}
	bool sound() const { return std::abs(std::hypot(std::hypot(t[3], t[4], t[5]), t[6]) - 1) < 0.01; }
	Transform place() const { return {glm::mat3_cast(glm::normalize(Quat(float(t[6]), float(t[3]), float(t[4]), float(t[5])))), Vec3(t[0], t[1], t[2])}; }
	void give(RigidBody& body) const {
		body.set_transform(place());
		body.set_velocity(v);
		body.set_spin(w);
		body.reset_smooth();
	}

	template <class V>
	void fields(V& visit) {
		const auto calm = [](const Vec3& speed) { return glm::length(speed) <= 1000; };
		visit("t", t, -1000, 1000);
		visit("v", v, calm);
		visit("w", w, calm);
	}
};
