#include "engine/gpu/room_light.h"

#include "engine/gpu/programs.h"

namespace {

constexpr double FREE_APART = 0.2, LIGHT_APART = 0.75;  // scene units from place to place, for boxes and for light
constexpr int MOST_FREE = 96, MOST_LIGHT = 24;          // places along an axis
constexpr double BAR_GLINTS = 0.5;        // of a lamp's: a bar's mirror image is long and dim
constexpr float BEYOND = 1.5f;            // boxes farther away than this change nothing
constexpr float NEAREST = 0.25f;          // sources are as bright from within this distance as from there
constexpr float AWAY = 0.29f;             // light from farther behind adds nothing: 0.23 in engine/lit.glsl / 0.8 in `send`
constexpr float LEAST = 0.5f, MOST = 1.5f;  // distances to boxes are told from so far inside to so far outside, see near.glsl

uint8_t byte(float share) { return static_cast<uint8_t>(std::clamp(share, 0.0f, 1.0f) * 255 + 0.5f); }

void upload(GlTexture& into, const glm::ivec3& size, GLenum kept, GLenum given, GLenum type, const void* data) {
	const size_t bytes = size_t(size.x) * size.y * size.z * (given == GL_RED ? 1 : 8);  // GL_R8 or GL_RGBA16F
	const bool fits = into.made() && into.bytes() == bytes;
	if (!fits) into.drop();
	Gl::edit(into.name(), GL_TEXTURE_3D);
	if (!fits) {
		glTexStorage3D(GL_TEXTURE_3D, 1, kept, size.x, size.y, size.z);
		Gl::smooth(GL_LINEAR, GL_TEXTURE_3D);
		glTexParameteri(GL_TEXTURE_3D, GL_TEXTURE_WRAP_R, GL_CLAMP_TO_EDGE);
		into.weighs(bytes);
	}
	glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
	glTexSubImage3D(GL_TEXTURE_3D, 0, 0, 0, 0, size.x, size.y, size.z, given, type, data);
}

// What a lamp sends to a place: see `lamp_at` in engine/lit.glsl.
Vec4 from_lamp(const Light& lamp, const Transform& stands, const Vec3& at) {
	const Vec3 way = stands.origin - at;
	const float far = std::max(glm::length(way), NEAREST), near = far / static_cast<float>(lamp.range);
	const float left = std::max(1 - near * near * near * near, 0.0f);
	if (left <= 0) return Vec4(0);
	float strength = left * left * std::pow(far, static_cast<float>(-lamp.attenuation));
	if (lamp.kind == Light::SPOT) {
		const double edge = std::cos(radians(lamp.cone)), along = glm::dot(way, normalized(stands.basis[2])) / far;
		const double off = (1 - std::max(along, edge)) / (1 - edge);
		strength *= static_cast<float>(1 - std::pow(std::max(off, 1e-4), lamp.cone_attenuation));
	}
	return Vec4(way / far, 1) * strength;
}

Vec4 from_bar(const Surroundings::Bar& bar, const Vec3& at) {
	const Vec3 along = bar.to - bar.from, from = bar.from - at;
	const Vec3 way = from + along * std::clamp(-glm::dot(from, along) / glm::dot(along, along), 0.0f, 1.0f);
	const float far = std::max(glm::length(way), NEAREST);
	return Vec4(way / far, 1) * (2 / (far * (1 + far * far)));
}

}  // namespace

RoomLight::Places RoomLight::places(double apart, int most) const {
	return glm::clamp(Places(glm::ceil(size_ / static_cast<float>(apart))), Places(2), Places(most));
}

template <class F>
void RoomLight::each_place(const Places& count, F&& tell) const {
	const Vec3 apart = size_ / Vec3(count);
	size_t i = 0;
	for (int z = 0; z < count.z; ++z)
		for (int y = 0; y < count.y; ++y)
			for (int x = 0; x < count.x; ++x) tell(i++, low_ + apart * (Vec3(x, y, z) + 0.5f));
}

void RoomLight::gather(const std::vector<const Surroundings*>& around, std::span<const Light* const> lamps, float of_first) {
	cover(around);
	const Places count = places(LIGHT_APART, MOST_LIGHT);
	light_.assign(size_t(count.x) * count.y * count.z, Vec4(0));
	way_ = light_;
	size_t source = 0;
	for (const Surroundings* here : around)
		for (const Surroundings::Bar& bar : here->bars)
			add(source++, {bar.from.x, bar.from.y, bar.from.z, bar.to.x, bar.to.y, bar.to.z}, bar.light, BAR_GLINTS,
			    [&](const Vec3& at) { return from_bar(bar, at); });
	for (const Light* lamp : lamps) {
		const Color color = lamp->color.to_linear() * (lamp->shown_energy() * (lamp == lamps.front() ? of_first : 1));
		const Transform stands = lamp->shown_transform();
		const Vec3 back = normalized(stands.basis[2]);
		const bool sun = lamp->kind == Light::SUN;
		add(source++, {float(lamp->kind), stands.origin.x, stands.origin.y, stands.origin.z, back.x, back.y, back.z, float(lamp->range),
		               float(lamp->attenuation), float(lamp->cone), float(lamp->cone_attenuation)},
		    {color.r, color.g, color.b}, 2 * lamp->specular, [&](const Vec3& at) { return sun ? Vec4(back, 1) : from_lamp(*lamp, stands, at); });
	}
	sources_.resize(source);
	send();
}

// Lets the pictures cover all boxes, and a bit around them.
void RoomLight::cover(const std::vector<const Surroundings*>& around) {
	std::vector<Surroundings::Box> boxes;
	Vec3 low(1e30f), high(-1e30f);
	for (const Surroundings* here : around) {
		boxes.insert(boxes.end(), here->boxes.begin(), here->boxes.end());
		for (const Surroundings::Box& box : here->boxes) {
			low = glm::min(low, box.middle - box.half);
			high = glm::max(high, box.middle + box.half);
		}
	}
	if (boxes == boxes_ && free_map_.made()) return;
	if (boxes.empty()) low = high = Vec3(0);
	boxes_ = std::move(boxes);
	low_ = low - BEYOND;
	size_ = high - low + 2 * BEYOND;
	sources_.clear();
	measure_boxes();
}

void RoomLight::measure_boxes() {
	const Places count = places(FREE_APART, MOST_FREE);
	std::vector<uint8_t> free(size_t(count.x) * count.y * count.z, 255);
	const Vec3 apart = size_ / Vec3(count);
	for (const Surroundings::Box& box : boxes_) {
		const Places from = glm::max(Places((box.middle - box.half - BEYOND - low_) / apart), Places(0));
		const Places to = glm::min(Places((box.middle + box.half + BEYOND - low_) / apart) + 1, count);
		for (int z = from.z; z < to.z; ++z)
			for (int y = from.y; y < to.y; ++y)
				for (int x = from.x; x < to.x; ++x) {
					const Vec3 off = glm::abs(low_ + apart * (Vec3(x, y, z) + 0.5f) - box.middle) - box.half;
					const float far = glm::length(glm::max(off, 0.0f)) + std::min(std::max(off.x, std::max(off.y, off.z)), 0.0f);
					uint8_t& kept = free[(size_t(z) * count.y + y) * count.x + x];
					kept = std::min(kept, byte((far + LEAST) / (LEAST + MOST)));
				}
	}
	upload(free_map_, count, GL_R8, GL_RED, GL_UNSIGNED_BYTE, free.data());
}

void RoomLight::add(size_t source, std::vector<float> shape, const Vec3& color, double glints, const std::function<Vec4(const Vec3&)>& sent) {
	if (source == sources_.size()) sources_.emplace_back();
	Source& known = sources_[source];
	if (known.shape != shape) {
		known.shape = std::move(shape);
		known.field.resize(light_.size());
		each_place(places(LIGHT_APART, MOST_LIGHT), [&](size_t i, const Vec3& at) {
			known.field[i] = sent(at);
			// A room shows its fronts and tops. Lamps behind or below them mustn't darken them in the sum of all ways.
			for (int axis : {1, 2}) known.field[i][axis] = std::max(known.field[i][axis], -AWAY * known.field[i].w);
		});
	}
	const float bright = color.r + color.g + color.b;
	const Vec4 sends(color, bright * glints);
	for (size_t i = 0; i < light_.size(); ++i) {
		light_[i] += sends * known.field[i].w;
		way_[i] += known.field[i] * bright;
	}
}

void RoomLight::send() {
	for (size_t i = 0; i < light_.size(); ++i) {
		const float all = std::max(way_[i].w, 1e-5f);
		const Vec3 mean = Vec3(way_[i]) / all;
		const float from_there = std::min(glm::length(mean), 1.0f);  // the share of its light that comes from one side
		// 0.8 is how much of that counts for matt surfaces; 0.53 makes up for it in glints. See engine/lit.glsl.
		light_[i].w = std::min(light_[i].w / all * 0.5f, 1.0f) * from_there * 0.53f;
		way_[i] = Vec4(mean, from_there) * 0.8f;
	}
	const Places count = places(LIGHT_APART, MOST_LIGHT);
	upload(light_map_, count, GL_RGBA16F, GL_RGBA, GL_FLOAT, light_.data());
	upload(way_map_, count, GL_RGBA16F, GL_RGBA, GL_FLOAT, way_.data());
}

void RoomLight::bind() {
	Gl::bind(Program::FREE_UNIT, free_map_.name(), GL_TEXTURE_3D);
	Gl::bind(Program::LIGHT_UNIT, light_map_.name(), GL_TEXTURE_3D);
	Gl::bind(Program::WAY_UNIT, way_map_.name(), GL_TEXTURE_3D);
}
