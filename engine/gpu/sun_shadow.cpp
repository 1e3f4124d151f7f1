#include "engine/gpu/sun_shadow.h"

#include <glm/gtc/matrix_transform.hpp>

namespace {

constexpr double SOFT_TEXEL = 0.038;  // a texel's scene units for a blur of 1: shadows fade over two or three texels
constexpr int MOST_TEXELS = 2048, STEP = 64;  // across the map; it grows by so many

struct Box {
	Vec3 low{1e30f}, high{-1e30f};
	void add(const Vec3& p, float radius = 0) {
		low = glm::min(low, p - radius);
		high = glm::max(high, p + radius);
	}
};

// Tells the eight corners of what the camera sees up to a distance.
template <class F>
void each_corner(const Camera& camera, double far, F&& tell) {
	Transform here = camera.shown_transform();
	for (double depth : {camera.near, std::min(far, camera.far)}) {
		double up = camera.orthographic ? camera.extent / 2 : depth * std::tan(radians(camera.angle) / 2);
		double aside = up * camera.page.x / camera.page.y;
		for (int x : {-1, 1})
			for (int y : {-1, 1}) tell(here * Vec3(x * aside, y * up, -depth));
	}
}

}  // namespace

bool SunShadow::fit(const Light& sun, const SceneList& scene, const Camera& camera) {
	Vec3 back = normalized(sun.shown_transform().basis[2]);
	Vec3 side = normalized(glm::cross(std::abs(back.y) > 0.99f ? Vec3(0, 0, 1) : Vec3(0, 1, 0), back));
	Basis turned(side, glm::cross(back, side), back);
	Basis from_scene = glm::transpose(turned);

	Box seen;
	each_corner(camera, sun.shadow_distance, [&](const Vec3& corner) { seen.add(from_scene * corner); });
	Box casting;
	scene.each_caster([&](const Vec4& ball) {
		Vec3 at = from_scene * Vec3(ball);
		if (at.x + ball.w < seen.low.x || at.x - ball.w > seen.high.x || at.y + ball.w < seen.low.y ||
			at.y - ball.w > seen.high.y)
			return;
		casting.add(at, ball.w);
	});
	Vec2 low = glm::max(Vec2(seen.low), Vec2(casting.low)), high = glm::min(Vec2(seen.high), Vec2(casting.high));
	if (low.x >= high.x || low.y >= high.y) return false;

	Vec2 need = high - low, held = high_ - low_;
	// It stays where it is unless something sticks out, or half of it would be empty.
	bool fits = turned == turned_ && low.x >= low_.x && low.y >= low_.y && high.x <= high_.x && high.y <= high_.y &&
		held.x * held.y < 2.0f * need.x * need.y;
	texel_ = static_cast<float>(SOFT_TEXEL * std::max(sun.shadow_blur, 0.2));
	if (!fits) {
		turned_ = turned;
		Vec2 room = need * 0.08f + 6.0f * texel_;
		low_ = low - room;
		high_ = high + room;
	}
	texel_ = std::max({texel_, (high_.x - low_.x) / MOST_TEXELS, (high_.y - low_.y) / MOST_TEXELS});
	texels_ = Vec2i(glm::ceil((high_ - low_) / (texel_ * STEP))) * STEP;
	texels_ = glm::min(texels_, Vec2i(MOST_TEXELS));

	// Whole texels, so that a new place does not shift the edges of what stays.
	Vec2 corner = glm::floor(low_ / texel_) * texel_, across = Vec2(texels_) * texel_;
	glm::mat4 view = glm::mat4(from_scene);
	to_map_ = glm::ortho(corner.x, corner.x + across.x, corner.y, corner.y + across.y, -casting.high.z - 0.1f,
						 -casting.low.z + 0.1f) *
			  view;
	return true;
}

void SunShadow::begin() {
	if (texels_.x > made_.x || texels_.y > made_.y) {
		made_ = glm::max(made_, texels_);
		depth_.drop();
		Gl::edit(depth_.name());
		glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, made_.x, made_.y);
		Gl::smooth();
		glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
		glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
		depth_.weighs(size_t(made_.x) * made_.y * 4);
		glBindFramebuffer(GL_FRAMEBUFFER, frame_.name());
		glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth_.name(), 0);
		GLenum none = GL_NONE;
		glDrawBuffers(1, &none);
		glReadBuffer(GL_NONE);
	}
	glBindFramebuffer(GL_FRAMEBUFFER, frame_.name());
	glViewport(0, 0, texels_.x, texels_.y);
	glDepthMask(GL_TRUE);
	glClear(GL_DEPTH_BUFFER_BIT);
}
