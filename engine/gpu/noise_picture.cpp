#include "engine/gpu/noise_picture.h"

#include "engine/base/random.h"
#include "engine/gpu/programs.h"

// It begins anew after so many units. Each has FINE texels along an axis, since the GPU draws straight lines between texels.
static constexpr int UNITS = 32, FINE = 2, SIZE = UNITS * FINE;
static constexpr float STEEPEST = 2;  // as in hills.glsl

void NoisePicture::bind() {
	if (!texture_.made()) make();
	Gl::bind(Program::NOISE_UNIT, texture_.name(), GL_TEXTURE_3D);
}

void NoisePicture::make() {
	// Value noise: random heights at whole units, eased into each other, with the slopes that this makes.
	Random random(5);
	std::vector<float> heights(UNITS * UNITS * UNITS);
	for (float& height : heights) height = static_cast<float>(random.real());
	const auto height = [&](int x, int y, int z) { return heights[(z % UNITS * UNITS + y % UNITS) * UNITS + x % UNITS]; };

	std::vector<glm::u8vec4> pixels;
	pixels.reserve(SIZE * SIZE * SIZE);
	for (int z = 0; z < SIZE; ++z)
		for (int y = 0; y < SIZE; ++y)
			for (int x = 0; x < SIZE; ++x) {
				const glm::ivec3 cell = glm::ivec3(x, y, z) / FINE;
				const Vec3 at = (Vec3(x % FINE, y % FINE, z % FINE) + 0.5f) / float(FINE);
				const Vec3 share = at * at * (3.0f - 2.0f * at), rises = 6.0f * at * (1.0f - at);  // and its slope
				float sum = 0;
				Vec3 slope(0);
				for (int corner = 0; corner < 8; ++corner) {
					const glm::ivec3 far(corner & 1, corner >> 1 & 1, corner >> 2);
					const Vec3 weight = glm::mix(1.0f - share, share, Vec3(far)), change = rises * (Vec3(far) * 2.0f - 1.0f);
					const float here = height(cell.x + far.x, cell.y + far.y, cell.z + far.z);
					sum += here * weight.x * weight.y * weight.z;
					slope += here * Vec3(change.x * weight.y * weight.z, weight.x * change.y * weight.z, weight.x * weight.y * change.z);
				}
				pixels.emplace_back(Vec4(glm::clamp(slope / STEEPEST * 0.5f + 0.5f, 0.0f, 1.0f), sum) * 255.0f + 0.5f);
			}
	Gl::edit(texture_.name(), GL_TEXTURE_3D);
	glTexStorage3D(GL_TEXTURE_3D, 1, GL_RGBA8, SIZE, SIZE, SIZE);
	glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
	glTexSubImage3D(GL_TEXTURE_3D, 0, 0, 0, 0, SIZE, SIZE, SIZE, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
	glTexParameteri(GL_TEXTURE_3D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
	texture_.weighs(pixels.size() * 4);
}
