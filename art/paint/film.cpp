/*
 * Works on pictures whose light may be brighter than white, and turns them into ordinary ones.
 * `bloom`, `vignette` and `brushed` change the film in place and leave its alpha alone;
 * `developed` comes last, as it squeezes the light into 0 to 1 and gives a new picture. `Quality`
 * lets one setting make all pictures coarser and faster.
 */
#include "art/paint/film.h"

#include "art/paint/noise.h"
#include "art/paint/parallel.h"

#include <array>
#include <cstdlib>

double Quality::share() {
	// Read from the environment once, at the first call. Words, zero and negative numbers count as
	// 1.
	static const double share = [] {
		const char* said = std::getenv("PAINT_QUALITY");
		double asked = said ? std::atof(said) : 1;
		return asked > 0 ? asked : 1;
	}();
	return share;
}
// The samples and the picture's area each shrink by the share's root.
int Quality::samples(int full) { return std::max(1, int(std::lround(full * std::sqrt(share())))); }
// The fourth root, as the area goes with the side squared: a share of 1/16 halves the side, which
// leaves a quarter of the area, and takes a quarter of the samples, together 1/16 of the rays.
// Shares above 1 add samples but no size.
int Quality::side(int full) { return std::max(8, int(std::lround(full * std::min(1.0, std::pow(share(), 0.25))))); }

namespace {

Film half_of(const Film& film) {
	// Rounds up, so an odd last row or column is kept; its missing neighbour is replaced by
	// itself.
	Film half((film.width + 1) / 2, (film.height + 1) / 2);
	for (int y = 0; y < half.height; ++y)
		for (int x = 0; x < half.width; ++x) {
			int right = std::min(x * 2 + 1, film.width - 1), below = std::min(y * 2 + 1, film.height - 1);
			half.at(x, y) = (film.at(x * 2, y * 2) + film.at(right, y * 2) + film.at(x * 2, below) + film.at(right, below)) * 0.25f;
		}
	return half;
}

Vec4 between(const Film& film, float x, float y) {
	x = std::clamp(x, 0.0f, float(film.width - 1));
	y = std::clamp(y, 0.0f, float(film.height - 1));
	int left = int(x), top = int(y), right = std::min(left + 1, film.width - 1), below = std::min(top + 1, film.height - 1);
	float u = x - float(left), v = y - float(top);
	return glm::mix(glm::mix(film.at(left, top), film.at(right, top), u),
		glm::mix(film.at(left, below), film.at(right, below), u), v);
}

// Adds a smaller picture to one twice as large. Each pixel takes from four places around its own, so that no blocks are
// seen.
void grow_onto(Film& large, const Film& small, float part) {
	in_parallel(large.height, [&](int y) {
		for (int x = 0; x < large.width; ++x) {
			// Lines up the middles of the pixels: 0 and 1 of the large picture fall at -0.25 and
			// 0.25 of the small one.
			float u = (float(x) + 0.5f) * 0.5f - 0.5f, v = (float(y) + 0.5f) * 0.5f - 0.5f;
			const float AWAY = 0.5f;
			Vec4 sum = between(small, u - AWAY, v - AWAY) + between(small, u + AWAY, v - AWAY) +
			           between(small, u - AWAY, v + AWAY) + between(small, u + AWAY, v + AWAY);
			large.at(x, y) += sum * (0.25f * part);
		}
	});
}

}  // namespace

void Film::bloom(double strength, double reach) {
	Film bright = *this;
	// Clear pixels must not shine, so light is weighted by alpha first.
	for (Vec4& p : bright.pixels) p = Vec4(Vec3(p) * p.w, 1);
	// Each halving doubles the reach: 0.1 of a height of 640 is 64 pixels, which takes 6 levels.
	int levels = std::clamp(int(std::lround(std::log2(std::max(reach * height, 2.0)))), 1, 9);
	std::vector<Film> smaller{half_of(bright)};
	while (int(smaller.size()) < levels && smaller.back().height > 4) smaller.push_back(half_of(smaller.back()));
	const float WIDER = 0.9f;  // what each wider ring of light has of the last one's
	float all = 1, part = 1;
	// From the smallest up, each level takes in 0.9 of the one below it. With three levels the
	// weights are 1, 0.9 and 0.81; dividing by their sum, 2.71, keeps the brightness the same for
	// any number of levels.
	for (size_t i = smaller.size() - 1; i > 0; --i) {
		grow_onto(smaller[i - 1], smaller[i], WIDER);
		part *= WIDER, all += part;
	}
	Film light(width, height);
	grow_onto(light, smaller[0], 1 / all);
	for (size_t i = 0; i < pixels.size(); ++i) pixels[i] += Vec4(Vec3(light.pixels[i]) * float(strength), 0);
}

void Film::vignette(double strength) {
	for (int y = 0; y < height; ++y)
		for (int x = 0; x < width; ++x) {
			float u = (float(x) + 0.5f) / float(width) * 2 - 1, v = (float(y) + 0.5f) / float(height) * 2 - 1;
			// The corners lose all of `strength`, the middle of an edge a quarter of it: at 0.4
			// they keep 0.6 and 0.9 of their light.
			float dark = 1 - float(strength) * std::min(1.0f, (u * u + v * v) * 0.5f) * std::min(1.0f, (u * u + v * v) * 0.5f);
			Vec4& p = at(x, y);
			p = Vec4(Vec3(p) * dark, p.w);
		}
}

// A Kuwahara filter: looks at eight overlapping wedges around each pixel; the more even one is, the more of it is taken.
void Film::brushed(double width_of_stroke, double strength) {
	const int WEDGES = 8;
	// The stroke is in thousandths of the height, so it looks alike at every size: 8 at a height
	// of 500 is 4 pixels.
	const float radius = std::max(1.0f, float(width_of_stroke * height / 1000));
	const int reach = int(std::ceil(radius));
	struct Spot {
		int dx, dy;
		std::array<float, WEDGES> parts;
	};
	std::vector<Spot> spots;
	for (int dy = -reach; dy <= reach; ++dy)
		for (int dx = -reach; dx <= reach; ++dx) {
			float far = float(dx * dx + dy * dy) / (radius * radius);
			if (far > 1.3f) continue;
			Spot spot{dx, dy, {}};
			float sum = 0;
			for (int i = 0; i < WEDGES; ++i) {
				float angle = float(i) * float(TAU) / WEDGES;
				float along = (float(dx) * std::cos(angle) + float(dy) * std::sin(angle)) / radius;
				float across = (float(dy) * std::cos(angle) - float(dx) * std::sin(angle)) / radius;
				// The 0.35 lets each wedge reach back past the middle, so the pixel itself belongs
				// to all eight, and they overlap.
				float part = std::max(0.0f, along + 0.35f - 2.2f * across * across);
				spot.parts[i] = part * part;
				sum += spot.parts[i];
			}
			// Makes the spot's eight parts sum to a weight that falls with the distance, however
			// many wedges share it.
			for (float& part : spot.parts) part *= std::exp(-1.5f * far) / std::max(sum, 1e-6f);
			spots.push_back(spot);
		}

	// Evenness is judged as the eye sees it.
	std::vector<Vec3> seen(pixels.size());
	for (size_t i = 0; i < pixels.size(); ++i) {
		Vec3 c = Vec3(pixels[i]) * pixels[i].w;
		// Brings light of any strength below 1: 1 becomes 0.5, then 0.707. Squaring and c / (1 -
		// c) undo it further down.
		seen[i] = glm::sqrt(glm::max(c / (c + 1.0f), 0.0f));
	}
	Film out(width, height);
	in_parallel(height, [&](int y) {
		for (int x = 0; x < width; ++x) {
			Vec3 mean[WEDGES]{}, squares[WEDGES]{};
			float weight[WEDGES]{};
			for (const Spot& spot : spots) {
				int u = std::clamp(x + spot.dx, 0, width - 1), v = std::clamp(y + spot.dy, 0, height - 1);
				const Vec3& c = seen[size_t(v) * width + u];
				for (int i = 0; i < WEDGES; ++i) {
					float part = spot.parts[i];
					if (part == 0) continue;
					mean[i] += c * part, squares[i] += c * c * part, weight[i] += part;
				}
			}
			Vec3 sum(0.0f);
			float all = 0;
			for (int i = 0; i < WEDGES; ++i) {
				if (weight[i] <= 0) continue;
				// The mean of the squares less the square of the mean is the variance; rounding
				// can push it just below zero, hence `abs`.
				Vec3 m = mean[i] / weight[i], scatter = glm::abs(squares[i] / weight[i] - m * m);
				// The cube makes the choice sharp: a scatter of 0.0004 gives the weight 1/2, twice
				// that only 1/9.
				float uneven = (scatter.x + scatter.y + scatter.z) * 2500, part = 1 / (1 + uneven * uneven * uneven);
				sum += m * part, all += part;
			}
			Vec3 c = sum / all;
			c = c * c;
			c = c / glm::max(1.0f - c, 1e-4f);
			const Vec4& old = at(x, y);
			// The mean was weighted by alpha, so it is divided out again, which clear pixels
			// cannot bear; they become black.
			out.at(x, y) = Vec4(old.w > 0 ? glm::mix(Vec3(old), c / old.w, float(strength)) : Vec3(0.0f), old.w);
		}
	});
	pixels.swap(out.pixels);
}

Picture Film::developed(const Grade& grade, int to_width, int to_height) const {
	// The film curve of ACES, as Stephen Hill fitted it: bright colours pale into white, dark ones keep some of theirs.
	const Basis INTO(0.59719f, 0.076f, 0.0284f, 0.35458f, 0.90834f, 0.13383f, 0.04823f, 0.01566f, 0.83777f);
	const Basis OUT(1.60475f, -0.10208f, -0.00327f, -0.53108f, 1.10813f, -0.07276f, -0.07367f, -0.00605f, 1.07602f);
	Picture picture(width, height);
	in_parallel(height, [&](int y) {
		for (int x = 0; x < width; ++x) {
			Vec4 p = at(x, y);
			Vec3 c = INTO * (glm::max(Vec3(p), 0.0f) * float(grade.exposure * 1.1));
			c = (c * (c + 0.0245786f) - 0.000090537f) / (c * (c * 0.983729f + 0.4329510f) + 0.238081f);
			c = glm::clamp(OUT * c, 0.0f, 1.0f);
			// Saturation and contrast work on the values as seen, so they follow the step out of
			// linear light.
			Color seen = Color(c.x, c.y, c.z).to_srgb();
			c = Vec3(seen.r, seen.g, seen.b);
			float bright = glm::dot(c, Vec3(0.2126f, 0.7152f, 0.0722f));
			c = glm::mix(Vec3(bright), c, float(grade.saturation));
			// Turns around 0.4, which stays as it is: at a contrast of 1.2, 0.6 becomes 0.64 and
			// 0.2 becomes 0.16.
			c = (c - 0.4f) * float(grade.contrast) + 0.4f;
			// A grain too fine to see keeps slow gradients from falling into steps.
			float grain = (Noise::dot(x, y, 1) + Noise::dot(x, y, 2) - 1) / 255;
			c = glm::clamp(c + grain, 0.0f, 1.0f);
			picture.set(x, y, Color(c.x, c.y, c.z, std::clamp(p.w, 0.0f, 1.0f)));
		}
	});
	return width == to_width && height == to_height ? picture : picture.scaled(to_width, to_height);
}
