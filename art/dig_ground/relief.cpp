/*
 * Holds a square of painted spots and turns it into a lit picture. cover and stamp hand spots to
 * the caller's work, which fills them with the help of soft, clouds and cells; lit then reads them
 * all, blurs heights and glows, shades and develops. The seam stays hidden because the noises wrap
 * their grid numbers and lookups beyond the edge wrap pixel numbers. Painting must be over before
 * lit, and a later cover or stamp works on whatever the earlier ones left.
 */
#include "relief.h"

#include "art/paint/light.h"
#include "art/paint/noise.h"
#include "art/paint/parallel.h"

namespace {

// Each value becomes the mean of those around it; the square goes on beyond its edges.
template <class T>
std::vector<T> spread(std::vector<T> plane, int side, int reach) {
	std::vector<T> next(plane.size());
	for (int pass = 0; pass < 4; ++pass) {  // two across, two down: soft enough
		const bool down = pass & 1;
		auto index = [&](int line, int i) { return down ? size_t(i) * side + line : size_t(line) * side + i; };
		in_parallel(side, [&](int line) {
			T sum{0.0f};
			for (int i = -reach; i <= reach; ++i) sum += plane[index(line, floor_mod(i, side))];
			for (int i = 0; i < side; ++i) {
				next[index(line, i)] = sum * (1.0f / float(2 * reach + 1));
				// The window slides: one value comes in ahead, one goes out behind, so the cost
				// doesn't grow with reach. With reach 2, i = 0 sums -2 to 2, then takes in 3 and
				// drops -2.
				sum += plane[index(line, (i + reach + 1) % side)] - plane[index(line, floor_mod(i - reach, side))];
			}
		});
		plane.swap(next);
	}
	return plane;
}

}  // namespace

Relief::Relief(int side, int tiles, int seed) : side_(side), tiles_(tiles), seed_(seed), spots_(size_t(side) * side) {}

void Relief::cover(const Work& work) {
	// Rows run in parallel, so the work should write to its own spot alone and not draw from a
	// shared Random.
	in_parallel(side_, [&](int y) {
		for (int x = 0; x < side_; ++x) work(spots_[size_t(y) * side_ + x], Vec2(x + 0.5f, y + 0.5f) * (float(tiles_) / float(side_)));
	});
}

// Walks a whole box round the place, corners included, so the work must itself skip what lies
// outside its shape. The offset is taken before wrapping, which keeps a thing across the edge in
// one piece.
void Relief::stamp(const Vec2& at, double reach, double angle, const Work& work) {
	const float scale = float(side_) / float(tiles_), c = float(std::cos(angle)), s = float(std::sin(angle));
	const Vec2i low(glm::floor((at - float(reach)) * scale)), high(glm::ceil((at + float(reach)) * scale));
	for (int y = low.y; y <= high.y; ++y)
		for (int x = low.x; x <= high.x; ++x) {
			const Vec2 away = Vec2(x + 0.5f, y + 0.5f) / scale - at;
			// Turning the offset back by the angle gives the thing's own axes: at a quarter turn,
			// a step down the picture is a step along its x.
			work(spots_[size_t(floor_mod(y, side_)) * side_ + floor_mod(x, side_)], {away.x * c + away.y * s, away.y * c - away.x * s});
		}
}

// A pattern closes only with whole features over the square, and floor_mod needs at least one.
// 0.67 on three tiles is 2.01, hence 2.
Vec2i Relief::whole(const Vec2& grain) const { return glm::max(Vec2i(glm::round(grain * float(tiles_))), Vec2i(1)); }

float Relief::soft(const Vec2& at, const Vec2& grain, int kind) const {
	const Vec2i count = whole(grain);
	const Vec2 p = at * Vec2(count) / float(tiles_), low = glm::floor(p), in = p - low;
	const Vec2 ease = in * in * in * (in * (in * 6.0f - 15.0f) + 10.0f);
	auto pull = [&](int dx, int dy) {
		const int x = floor_mod(int(low.x) + dx, count.x), y = floor_mod(int(low.y) + dy, count.y);
		const float turn = Noise::dot(x, y, seed_ * 131 + kind) * float(TAU);
		return std::cos(turn) * (in.x - float(dx)) + std::sin(turn) * (in.y - float(dy));
	};
	const float top = glm::mix(pull(0, 0), pull(1, 0), ease.x), bottom = glm::mix(pull(0, 1), pull(1, 1), ease.x);
	return glm::mix(top, bottom, ease.y) * 1.5f;
}

float Relief::clouds(const Vec2& at, const Vec2& grain, int octaves, int kind) const {
	float sum = 0, strength = 0.6f;
	// Each octave is twice as fine and half as strong, with a kind of its own. Four of them weigh
	// 1.125 together, so the sum may pass 1.
	for (int i = 0; i < octaves; ++i, strength *= 0.5f) sum += soft(at, grain * float(1 << i), kind + i * 17) * strength;
	return sum;
}

Relief::Cell Relief::cells(const Vec2& at, const Vec2& grain, int kind, float order) const {
	const Vec2i count = whole(grain);
	const Vec2 p = at * Vec2(count) / float(tiles_), low = glm::floor(p), in = p - low;
	const float free = 0.8f * (1 - order);
	auto middle = [&](int dx, int dy) {
		const int x = floor_mod(int(low.x) + dx, count.x), y = floor_mod(int(low.y) + dy, count.y), salt = seed_ * 131 + kind;
		// Odd rows move half a cell, but only if the number of rows is even; otherwise two
		// unshifted rows would meet at the seam.
		const float shift = order > 0 && count.y % 2 == 0 && y % 2 ? 0.5f : 0;
		return Vec2(dx - shift, dy) + 0.5f + (Vec2(Noise::dot(x, y, salt), Noise::dot(x, y, salt + 7919)) - 0.5f) * free - in;
	};
	Vec2 nearest(9);
	Vec2i own(0);
	// One column more to the right, since shifted rows lie half a cell further left.
	for (int dy = -1; dy <= 1; ++dy)
		for (int dx = -1; dx <= 2; ++dx)
			if (const Vec2 away = middle(dx, dy); glm::dot(away, away) < glm::dot(nearest, nearest)) nearest = away, own = {dx, dy};
	float edge = 9;
	for (int dy = -2; dy <= 2; ++dy)
		for (int dx = -2; dx <= 2; ++dx) {
			// The border lies halfway between two middles. With the own one at (0.2, 0) and the
			// other at (-0.8, 0), halfway is -0.3, so the border is 0.3 away.
			const Vec2 away = middle(own.x + dx, own.y + dy), between = away - nearest;
			if (dx || dy) edge = std::min(edge, glm::dot((away + nearest) * 0.5f, between) / std::max(glm::length(between), 1e-4f));
		}
	const Vec2i cell(floor_mod(int(low.x) + own.x, count.x), floor_mod(int(low.y) + own.y, count.y));
	return {-nearest, edge, Noise::dot(cell.x, cell.y, seed_ * 131 + kind + 104729)};
}

Picture Relief::lit(const Light& how) const {
	const float per_tile = float(side_) / float(tiles_);
	std::vector<float> heights(spots_.size());
	std::vector<Vec3> glows(spots_.size());
	for (size_t i = 0; i < spots_.size(); ++i) {
		// From tiles to pixels: 0.1 on a side of 1024 over six tiles, at relief 0.85, is about
		// 14.5.
		heights[i] = spots_[i].height * per_tile * float(how.relief);
		glows[i] = linear(spots_[i].color) * spots_[i].glow;
	}
	const std::vector<float> near = spread(heights, side_, 2), around = spread(heights, side_, 7), far = spread(heights, side_, 24);
	const std::vector<Vec3> shine = spread(glows, side_, 9), wide_shine = spread(glows, side_, 36);

	const Vec3 sun = normalized(Vec3(-0.62, -0.72, 0.72)), eye(0, 0, 1), half = normalized(sun + eye);
	auto height = [&](int x, int y) { return heights[size_t(floor_mod(y, side_)) * side_ + floor_mod(x, side_)]; };
	// How much of the sun gets there over what stands in its way.
	auto free = [&](int x, int y) {
		const float own = height(x, y);
		float clear = 1;
		// Walks some 27 pixels towards the sun and keeps the worst blockage. Ground one pixel
		// above the ray at the first step leaves about half the light.
		for (int step = 1; step <= 16; ++step) {
			const float way = float(step) * 1.7f;
			const float over = height(x + int(std::lround(sun.x * way)), y + int(std::lround(sun.y * way))) - own - way * sun.z * 0.8f;
			clear = std::min(clear, 1 - over * 0.6f / (1 + way * 0.12f));
		}
		return std::clamp(clear, 0.0f, 1.0f);
	};

	const int rim = 16;  // the brush looks beyond the edges
	Film film(side_ + 2 * rim, side_ + 2 * rim);
	in_parallel(film.height, [&](int row) {
		for (int column = 0; column < film.width; ++column) {
			const int x = floor_mod(column - rim, side_), y = floor_mod(row - rim, side_);
			const size_t i = size_t(y) * side_ + x;
			const Spot& spot = spots_[i];
			const Vec3 normal = normalized(Vec3(height(x - 1, y) - height(x + 1, y), height(x, y - 1) - height(x, y + 1), 2));
			const float deep = (std::max(near[i] - heights[i], 0.0f) * 0.5f + std::max(around[i] - heights[i], 0.0f) * 0.2f +
				std::max(far[i] - heights[i], 0.0f) * 0.07f) * float(how.shade);
			const float open = 1 / (1 + deep * 1.4f), proud = std::clamp((heights[i] - around[i]) * 0.06f, 0.0f, 0.35f);
			const float sunny = std::max(glm::dot(normal, sun), 0.0f) * free(x, y);
			// y points down, so a face turned up has a negative normal.y and gets more of the blue
			// from above, less of the brown from below.
			const float above = 0.55f - normal.y * 0.45f;
			const Vec3 color = linear(spot.color);
			Vec3 light = Vec3(1.5f, 1.36f, 1.16f) * sunny * (0.6f + 0.4f * open);
			light += (Vec3(0.42f, 0.48f, 0.6f) * above + Vec3(0.36f, 0.27f, 0.22f) * (1 - above)) * open + proud;
			const float sharp = 6 + 90 * spot.gloss * spot.gloss;
			const float glint = std::pow(std::max(glm::dot(normal, half), 0.0f), sharp) * spot.gloss * spot.gloss * free(x, y);
			Vec3 seen = color * light + Vec3(1, 0.95f, 0.85f) * glint * 1.6f;
			// The blurred glow lights the neighbours by their own colour; the added 0.04 lets even
			// black catch some.
			seen += glows[i] * 2.0f + (shine[i] * 2.2f + wide_shine[i] * 2.5f) * (color + 0.04f);
			film.at(column, row) = Vec4(seen, 1);
		}
	});
	if (how.brush > 0) film.brushed(how.brush * 1024 / side_, 0.85);
	return film.developed({.exposure = how.exposure, .saturation = how.color, .contrast = 0.94}, film.width, film.height).part(rim, rim, side_, side_);
}
