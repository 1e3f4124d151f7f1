/*
 * Models a picture on a grid of grains, FINE to a pixel each way, and turns it into a coin's face.
 * Each tool samples an outline into a cut, a window of distances, and changes the grains under it
 * at once, so the order of calls decides what lies on top. Forms get their rounded height from
 * blurred coverage; the other tools mostly adjust height, colour or flags by distance from the
 * edge. Striking comes last: it shades the enamel by the height around it, adds cord and rim, and
 * averages the grains into pixels.
 */
#include "relief.h"

#include "art/paint/noise.h"

#include <numeric>

namespace {

const Vec3 GOLD(1.0f, 0.73f, 0.27f);
constexpr double ENAMEL = 0.79;  // radius of the coloured ground
constexpr double RIM = 0.87;
constexpr double TAPER = 0.03;  // over which hairs and scales begin

Vec3 vec(const Color& c) { return {c.r, c.g, c.b}; }

// Softened evenly to all sides, about `radius` numbers far. Outside there is nothing.
void blur(std::vector<float>& values, int width, int height, double radius) {
	int reach = std::max(1, static_cast<int>(std::lround(radius)));
	// The zeros on both sides of the row stand for the nothing outside.
	std::vector<float> line(std::max(width, height) + 2 * reach + 1), sums(width);
	const float share = 1.0f / (2 * reach + 1);
	for (int pass = 0; pass < 2; ++pass) {
		for (int y = 0; y < height; ++y) {
			float* row = &values[size_t(y) * width];
			std::fill(line.begin(), line.end(), 0.0f);
			std::copy_n(row, width, line.begin() + reach);
			// The window is kept one number short: each step adds the newest, stores the mean,
			// then drops the oldest. The cost is thus the same for every radius.
			float sum = std::accumulate(line.begin(), line.begin() + 2 * reach, 0.0f);
			for (int x = 0; x < width; ++x) {
				sum += line[x + 2 * reach];
				row[x] = sum * share;
				sum -= line[x];
			}
		}
		// All columns at once, row by row.
		const std::vector<float> before = values;
		std::fill(sums.begin(), sums.end(), 0.0f);
		auto add = [&](int y, float sign) {
			if (y < 0 || y >= height) return;
			const float* row = &before[size_t(y) * width];
			for (int x = 0; x < width; ++x) sums[x] += sign * row[x];
		};
		for (int y = 0; y < reach; ++y) add(y, 1);
		for (int y = 0; y < height; ++y) {
			add(y + reach, 1);
			for (int x = 0; x < width; ++x) values[size_t(y) * width + x] = sums[x] * share;
			add(y - reach, -1);
		}
	}
}

}  // namespace

// The grains that an outline covers, with some around them.
struct Relief::Cut {
	int x, y, width, height;
	std::vector<float> off;

	// `beyond` its box; distances count for places up to `near` the edge.
	Cut(const Outline& area, double beyond, double near) {
		// From a place to its grain: 0 falls on 384, the middle of 768. Rows run downwards, so y
		// is passed in negated.
		auto grain = [](double place) { return static_cast<int>(std::floor((place * Face::DISC + 1) / 2 * SIDE)); };
		x = std::clamp(grain(area.low.x - beyond), 0, SIDE);
		y = std::clamp(grain(-area.high.y - beyond), 0, SIDE);
		// Boxes that miss each other give a common area whose sides are swapped; its size becomes
		// 0 here instead of negative.
		width = std::max(std::clamp(grain(area.high.x + beyond) + 2, 0, SIDE) - x, 0);
		height = std::max(std::clamp(grain(-area.low.y + beyond) + 2, 0, SIDE) - y, 0);
		off.resize(size_t(width) * height);
		// The corner of a block is about 5.7 grains from its middle, and 12 are added to `near`. A
		// block judged by its middle alone therefore has no grain that close to the edge, as long
		// as `off` grows no faster than distance.
		for (int j = 0; j < height; j += BLOCK)
			for (int i = 0; i < width; i += BLOCK) fill(area, i, j, near + 1.5 * BLOCK * FINE_PIXEL);
	}
	float& at(int i, int j) { return off[size_t(j) * width + i]; }

	Vec2 place(double i, double j) const { return Face::place((x + i + 0.5) / Face::FINE, (y + j + 0.5) / Face::FINE); }

private:
	static constexpr int BLOCK = 8;

	// Far from the edge only the side counts.
	void fill(const Outline& area, int left, int top, double near) {
		int right = std::min(left + BLOCK, width), bottom = std::min(top + BLOCK, height);
		// At the right and bottom this point may lie outside the cut; that does no harm, as the
		// outline is asked and not the array.
		float middle = area.off(place(left + BLOCK / 2, top + BLOCK / 2));
		for (int j = top; j < bottom; ++j)
			for (int i = left; i < right; ++i) at(i, j) = std::abs(middle) > near ? middle : area.off(place(i, j));
	}
};

Relief::Relief(const Color& ground) {
	for (Grain& grain : grains_) grain.color = vec(ground);
}

// Thick parts rise higher than thin ones, and no crease runs along the middle. Worked out coarsely,
// since it is smooth.
std::vector<float> Relief::puffed(const Cut& cut, double round) {
	constexpr int STEP = Face::FINE;
	// One more column and row than the grains need, because the blending below reads the next cell
	// too.
	const int width = cut.width / STEP + 2, height = cut.height / STEP + 2;
	std::vector<float> puff(size_t(width) * height, 0.0f), inside(puff.size(), 0.0f);
	auto off = [&](int i, int j) { return cut.off[size_t(std::min(j, cut.height - 1)) * cut.width + std::min(i, cut.width - 1)]; };
	// How much of a cell is covered: half on the edge itself, all or nothing half a pixel to
	// either side.
	for (int j = 0; j < height; ++j)
		for (int i = 0; i < width; ++i) inside[size_t(j) * width + i] = std::clamp(0.5f - off(i * STEP, j * STEP) / float(Face::PIXEL), 0.0f, 1.0f);
	double radius = round / Face::PIXEL / 2;
	// A wide blur gives the broad swelling and narrower ones the shoulder near the edge. A round
	// of 0.16 is about 19.7 pixels, so the radii are 9.8, 4.1 and 1.7. The shares add up to 1.
	for (double share : {0.5, 0.3, 0.2}) {
		std::vector<float> soft = inside;
		blur(soft, width, height, radius);
		// A straight edge blurs to one half, which becomes 0 here. Thin parts lose more to their
		// surroundings and stay below 1, so they rise less.
		for (size_t i = 0; i < puff.size(); ++i) puff[i] += float(share) * std::clamp(2 * soft[i] - 1, 0.0f, 1.0f);
		radius /= 2.4;
	}
	// Bends the slope into a quarter circle, steep at the edge and flat on top: 0.5 becomes 0.87.
	for (float& p : puff) p = std::sqrt(p * (2 - p));

	std::vector<float> fine(cut.off.size());
	for (int j = 0; j < cut.height; ++j)
		for (int i = 0; i < cut.width; ++i) {
			const float* at = &puff[size_t(j / STEP) * width + i / STEP];
			float x = i % STEP / float(STEP), y = j % STEP / float(STEP);
			fine[size_t(j) * cut.width + i] = lerp(lerp(at[0], at[1], x), lerp(at[width], at[width + 1], x), y);
		}
	return fine;
}

template <class F>
void Relief::over(const Outline& area, double soft, F change) {
	Cut cut(area, soft, soft);
	for (int j = 0; j < cut.height; ++j)
		for (int i = 0; i < cut.width; ++i) change(grains_[size_t(cut.y + j) * SIDE + cut.x + i], cut.off[size_t(j) * cut.width + i], cut.place(i, j));
}

void Relief::form(const Outline& area, const Color& color, const Body& body) {
	// The cut reaches `round` beyond the box so that the blur sees the empty surroundings.
	// Distances must be true across the wire, and for at least the pixel over which coverage
	// fades.
	Cut cut(area, body.round, std::max(body.wire, Face::PIXEL));
	std::vector<float> puff = puffed(cut, body.round);
	for (int j = 0; j < cut.height; ++j)
		for (int i = 0; i < cut.width; ++i) {
			size_t at = size_t(j) * cut.width + i;
			if (cut.off[at] >= 0) continue;
			Grain& grain = grains_[size_t(cut.y + j) * SIDE + cut.x + i];
			// With the default body the old height is dropped, and the new one runs from 0.06 at
			// the edge to at most 0.36. With keep at 1 the form is added to what is there.
			grain.height = grain.height * body.keep + body.step + body.rise * puff[at];
			if (color.a > 0) grain.color = vec(color);
			bool hides = body.keep < 1 || color.a > 0;
			// The new wire lies just inside the edge. Older wires stay only if the form neither
			// flattens nor colours what is below.
			grain.wire = cut.off[at] > -body.wire || (grain.wire && !hides);
			grain.glass = false;
			grain.formed = true;
		}
}

void Relief::swell(const Outline& area, double rise, const Color& color, double round, double wire) {
	form(area, color, {.rise = rise, .round = round, .step = 0, .keep = 1, .wire = wire});
}

void Relief::tint(const Outline& area, const Color& color, double soft, double share) {
	over(area, soft, [&](Grain& grain, float off, const Vec2&) {
		if (!grain.formed) return;
		// On the edge itself half the share is mixed in; the full share is reached `soft` inside.
		grain.color = lerp(grain.color, vec(color), share * (1 - smoothstep(-soft, soft, off)));
	});
}

void Relief::press(const Outline& area, double depth, double soft) {
	over(area, soft, [&](Grain& grain, float off, const Vec2&) { grain.height -= depth * (1 - smoothstep(-soft, soft, off)); });
}

void Relief::wire(const Outline& area) {
	over(area, 0, [](Grain& grain, float off, const Vec2&) {
		if (off < 0) grain.wire = true;
	});
}

void Relief::fur(const Outline& area, const Vec2& pole, double length, double depth) {
	over(area, TAPER, [&](Grain& grain, float off, const Vec2& p) {
		if (off >= 0) return;
		Vec2 way = p - pole;
		double far = glm::length(way);
		// Hairs keep their width by splitting on their way out.
		double ring = std::floor(far / (2 * length)), inside = far / (2 * length) - ring, hairs = 0;
		for (int k : {0, 1}) {
			double middle = (ring + k + 0.5) * 2 * length, share = k == 0 ? 1 - inside : inside;
			// The direction is scaled by the ring's middle, not by the point's distance, so hairs
			// fan out within a ring and outer rings hold more of them. The lower bound keeps the
			// pole itself from dividing by zero.
			hairs += share * Noise::soft(Vec3(way / std::max(far, 1e-6) * (middle / (0.16 * length)), far / length + 7 * (ring + k)));
		}
		grain.height += depth * hairs * smoothstep(0, -TAPER, off);
	});
}

void Relief::scales(const Outline& area, double size, double degrees, double depth) {
	double angle = radians(degrees);
	Vec2 down(std::cos(angle), std::sin(angle)), across(-down.y, down.x);
	over(area, TAPER, [&](Grain& grain, float off, const Vec2& p) {
		if (off >= 0) return;
		// The scale on top is the one of the uppermost row that still reaches here.
		double u = glm::dot(p, across) / size, v = glm::dot(p, down) / size * 2;
		// Rows are half a size apart and odd ones shifted by half a scale. At v = 2.3 row 1 is
		// tried first, but its end is 0.65 away and a scale reaches 0.58, so row 2 is taken. A row
		// at or past v + 1 is taken in any case, which ends the search.
		for (int row = static_cast<int>(std::floor(v)) - 1;; ++row) {
			double shift = row & 1 ? 0.5 : 0, x = u + shift - std::floor(u + shift) - 0.5, y = (v - row) / 2;
			double edge = std::hypot(x, y) / 0.58;
			if (edge > 1 && row < v + 1) continue;
			// The scale falls off at its rim and rises along the rows' direction, so its far end
			// stands over the next one.
			grain.height += depth * (smoothstep(1.05, 0.75, edge) * 0.6 + 0.5 * y - 0.4) * smoothstep(0, -TAPER, off);
			break;
		}
	});
}

void Relief::eye(const Vec2& at, double radius, const Color& iris, double ring) {
	// The wire is as wide as the ring added to the radius, so gold surrounds the bead and the
	// glass begins where it ends.
	form(Draw::egg(at, Vec2(radius + ring)), iris, {.rise = 0.12, .round = radius, .step = 0.01, .keep = 1, .wire = ring});
	over(Draw::egg(at, Vec2(radius)), 0, [](Grain& grain, float off, const Vec2&) { grain.glass |= off < 0; });
	// Only a light iris needs a pupil; on the dark default it would hardly show.
	if (iris.luminance() > 0.15) tint(Draw::egg(at, Vec2(radius * 0.6)), Color(0.03, 0.02, 0.03), 0.004);
	tint(Draw::egg(at + Vec2(-0.3, 0.34) * radius, Vec2(radius * 0.3)), WHITE, 0.004);
}

void Relief::eyes(const Vec2& at, double radius, const Color& iris, double ring) {
	eye(at, radius, iris, ring);
	// Only the place is mirrored: the light stays at the upper left in both eyes.
	eye({-at.x, at.y}, radius, iris, ring);
}

namespace {

// A cord lies between the picture and the rim.
Face::Spot border(double r, double turn) {
	if (r > RIM) return {0.95f, GOLD, 1, 0.2f, 0};
	// A half circle across the cord, 0 at both sides and 1 in the middle; the bound keeps rounding
	// from giving the root a negative number.
	double across = (r - ENAMEL) / (RIM - ENAMEL), bow = std::sqrt(std::max(0.0, 1 - std::pow(2 * across - 1, 2)));
	// A whole number of strands lets the pattern close where the angle jumps from pi to -pi; the
	// second term slants them.
	double strand = std::cos(72 * turn + 60 * (r - ENAMEL));
	return {static_cast<float>(0.25 + (0.4 + 0.1 * strand) * bow), GOLD * lerp(0.75, 1.0, bow * (0.85 + 0.15 * strand)), 1, 0.2f, 0};
}

}  // namespace

// `around` is how high its surroundings stand: enamel is darker where it fills a hollow.
Face::Spot Relief::enamelled(const Grain& grain, double around, double r, double turn) {
	auto height = static_cast<float>(0.2 + 0.55 * grain.height);
	if (grain.wire) return {height + 0.1f, GOLD, 1, 0.2f, 0};
	// The bare ground was turned on an engine.
	double lines = grain.formed ? 0 : 0.5 * std::cos(36 * turn + 26 * r) * std::cos(36 * turn - 26 * r);
	// A grain 0.1 below its surroundings gets 0.77 of its colour, one level with them 0.9. The
	// limits keep deep hollows from going black.
	double light = clamped(0.9 + 1.3 * (grain.height - around) + 0.16 * lines, 0.5, 1.15);
	return {static_cast<float>(height + 0.03 * lines), grain.color * light, grain.glass ? 0.0f : 0.6f, grain.glass ? 0.08f : 0.22f, 0};
}

Face Relief::struck() const {
	std::vector<float> around;
	for (const Grain& grain : grains_) around.push_back(grain.height);
	// About 9 grains far. The nothing outside the grid darkens only its margin, which the enamel
	// does not reach.
	blur(around, SIDE, SIDE, 0.025 / FINE_PIXEL);

	Face face;
	face.relief = 3.0;
	for (int j = 0; j < SIDE; ++j)
		for (int i = 0; i < SIDE; ++i) {
			Vec2 p = Face::place((i + 0.5) / Face::FINE, (j + 0.5) / Face::FINE);
			double r = glm::length(p), turn = std::atan2(p.y, p.x);
			size_t at = size_t(j) * SIDE + i;
			Face::Spot& pixel = face.at(i / Face::FINE, j / Face::FINE);
			// True only for the first of a pixel's nine grains; a new Spot is not zero, so it is
			// cleared before the sum begins.
			if (i % Face::FINE + j % Face::FINE == 0) pixel = pixel * 0;
			// Beyond the enamel the grains are not looked at, so whatever a picture draws there is
			// cut off by the border.
			pixel += (r > ENAMEL ? border(r, turn) : enamelled(grains_[at], around[at], r, turn)) * (1.0f / (Face::FINE * Face::FINE));
		}
	return face;
}
