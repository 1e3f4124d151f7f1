#pragma once

#include "engine/geometry/light.h"
#include "engine/geometry/surroundings.h"
#include "engine/gpu/gl.h"

#include <functional>
#include <span>

// What light arrives at the places of a world, in small pictures in space that all its surfaces look up: how far the next
// box is, what lamps and glowing bars send, and from where (shaders/engine/lit.glsl, shared/near.glsl). The boxes' picture is
// made when they change; the light is summed up for each picture, out of what each source is known to send everywhere.
class RoomLight {
public:
	// `lamps`: all lights but the sun whose shadow is drawn. `of_first`: how much of the first one's light counts.
	void gather(const std::vector<const Surroundings*>& around, std::span<const Light* const> lamps, float of_first);
	void bind();
	// From the scene to 0..1 in these pictures: (at - low) * scale.
	const Vec3& low() const { return low_; }
	Vec3 scale() const { return 1.0f / size_; }

private:
	struct Source {
		std::vector<float> shape;  // all that the field depends on
		std::vector<Vec4> field;   // for each place, in w how much a white one sends there, in xyz that times the way to it
	};
	using Places = glm::ivec3;
	Vec3 low_{0, 0, 0}, size_{1, 1, 1};
	std::vector<Surroundings::Box> boxes_;
	std::vector<Source> sources_;
	std::vector<Vec4> light_, way_;
	GlTexture free_map_, light_map_, way_map_;

	void cover(const std::vector<const Surroundings*>& around);
	void measure_boxes();
	void add(size_t source, std::vector<float> shape, const Vec3& color, double glints, const std::function<Vec4(const Vec3&)>& sent);
	void send();
	Places places(double apart, int most) const;
	template <class F>
	void each_place(const Places& count, F&& tell) const;
};
