/*
 * Builds bodies from signed distance functions and finds where rays meet them. The constructor can
 * fill a coarse grid with the free space around each cell, which lets a ray leap through emptiness
 * and call the costly distance function only near the skin. The makers below differ in their
 * distance function: exact formulas, a nearest segment, a grid reckoned in advance, or a picture
 * of letter outlines given depth.
 */
#include "art/paint/form.h"

#include "art/paint/parallel.h"
#include "engine/canvas/font.h"
#include "engine/canvas/outline.h"

float Distance::rod(const Vec3& p, const Vec3& from, const Vec3& to, float radius, float end_radius) {
	// In the plane of the rod's axis: x away from it, y along it.
	Vec3 way = to - from, q = p - from;
	// The ends must lie apart, since their distance is a divisor here and below.
	float length = glm::length(way), along = glm::dot(q, way) / length;
	float away = std::sqrt(std::max(glm::dot(q, q) - along * along, 0.0f));
	float lean = (radius - end_radius) / length, up = std::sqrt(std::max(1 - lean * lean, 0.0f));
	// Measured along the slanted flank: below 0 the ball at the start is nearest, beyond up *
	// length the ball at the end, and between them the flank itself.
	float side = along * up - away * lean;
	if (side < 0) return std::sqrt(away * away + along * along) - radius;
	if (side > up * length) return std::sqrt(away * away + (along - length) * (along - length)) - end_radius;
	return away * up + along * lean - radius;
}

Form::Form(const Vec3& low, const Vec3& high, Far distance, float care, int cells)
	: low_(low), high_(high), distance_(std::move(distance)), care_(care) {
	Vec3 size = high - low, cell;
	float longest = std::max({size.x, size.y, size.z});
	fine_ = longest * 1e-4f;
	step_ = fine_ * 4;
	// With no cells free_ stays empty, and meet then asks the distance function at each step.
	if (!cells) return;
	for (int i = 0; i < 3; ++i) {
		count_[i] = std::clamp(int(std::ceil(size[i] / longest * float(cells))), 1, cells);
		cell[i] = size[i] / float(count_[i]);
		per_length_[i] = 1 / cell[i];
	}
	// Half a cell's diagonal: no point of a cell is farther from its middle, so the distance there
	// less this holds for the whole cell.
	float reach = glm::length(cell) * 0.5f;
	free_step_ = longest / 500;
	free_.reserve(size_t(count_[0]) * count_[1] * count_[2]);
	for (int z = 0; z < count_[2]; ++z)
		for (int y = 0; y < count_[1]; ++y)
			for (int x = 0; x < count_[0]; ++x) {
				float free = distance_(low + (Vec3(x, y, z) + 0.5f) * cell) * care - reach;
				// The cast rounds down, so a cell never promises more than was reckoned. Cells
				// touching the form become 0, and 255 steps reach about half the longest side.
				free_.push_back(uint8_t(std::clamp(free / free_step_, 0.0f, 255.0f)));
			}
}

// The slope of the distance, from four corners of a tetrahedron.
Vec3 Form::normal(const Vec3& at) const {
	const float step = step_;
	const Vec3 a(1, -1, -1), b(-1, -1, 1), c(-1, 1, -1), d(1, 1, 1);
	// The four directions add up to zero, so what the distances have in common cancels and only
	// the slope remains.
	return normalized(a * distance_(at + a * step) + b * distance_(at + b * step) + c * distance_(at + c * step) +
		d * distance_(at + d * step));
}

// Sphere tracing: each step is as long as the form is away, so that none can pass through it.
float Form::meet(const Vec3& origin, const Vec3& way, float from, float to) const {
	const int MOST_STEPS = 200;
	// side is 0 until known, then 1 for a start outside and -1 for one inside; it stays fixed so
	// that a later change of sign shows as a step too far.
	float at = from, side = 0;
	for (int i = 0; i < MOST_STEPS && at <= to; ++i) {
		Vec3 p = origin + way * at;
		if (!free_.empty() && side >= 0)
			if (float free = free_at(p); free > 0) {
				// Free space above 0 means the point lies outside, so the side is settled without
				// asking the distance function.
				side = 1;
				at += free;
				continue;
			}
		float far = distance_(p);
		if (side == 0) {
			if (far < 0 && from > 0) return from;  // the form reaches out of its box a little
			side = far < 0 ? -1 : 1;
		}
		// Inside, distances are negative; side turns them into steps forward, and care shortens
		// those.
		far *= side * care_;
		if (std::abs(far) < fine_) return at;
		at += far;  // back again where the last step went too far
	}
	// Leaving the range and using up all the steps both count as a miss.
	return -1;
}

FormRef Form::cast(const Vec3& low, const Vec3& high, const Far& distance, float apart, float care) {
	Vec3 size = (high - low) / apart;
	// Two points more than the whole steps, so that interpolation has a neighbour past the high
	// side: a size of 1 at 0.25 apart gives 6 points, the last at 1.25.
	int width = int(std::ceil(size.x)) + 2, height = int(std::ceil(size.y)) + 2, depth = int(std::ceil(size.z)) + 2;
	auto all = std::make_shared<std::vector<float>>(size_t(width) * height * depth);
	in_parallel(depth, [&](int z) {
		for (int y = 0; y < height; ++y)
			for (int x = 0; x < width; ++x) (*all)[(size_t(z) * height + y) * width + x] = distance(low + Vec3(x, y, z) * apart);
	});
	// The copied shared pointer keeps the grid alive as long as the form that uses it.
	auto between = [=, per_length = 1 / apart](const Vec3& p) {
		// Stopping just short of the last point keeps the next value, row and sheet within the
		// grid. Places outside take the distance at the border.
		Vec3 at = glm::clamp((p - low) * per_length, Vec3(0.0f), Vec3(width - 1.01f, height - 1.01f, depth - 1.01f));
		int x = int(at.x), y = int(at.y), z = int(at.z);
		Vec3 in = at - Vec3(x, y, z);
		const float* here = &(*all)[(size_t(z) * height + y) * width + x];
		auto row = [&](const float* from) { return from[0] + (from[1] - from[0]) * in.x; };
		auto sheet = [&](const float* from) {
			float a = row(from), b = row(from + width);
			return a + (b - a) * in.y;
		};
		float front = sheet(here), back = sheet(here + size_t(width) * height);
		return front + (back - front) * in.z;
	};
	auto form = std::make_shared<Form>(low, high, between, care, 64);
	// Normals look about as far as the grid is wide, which softens the creases between its cells.
	// It has to be set before the form is handed out as const.
	form->step_ = apart * 0.7f;
	return form;
}

FormRef Form::ball(float radius) {
	return make(Vec3(-radius), Vec3(radius), [radius](const Vec3& p) { return Distance::ball(p, radius); }, 1, 0);
}

FormRef Form::box(const Vec3& half, float edge) {
	return make(-half, half, [half, edge](const Vec3& p) { return Distance::box(p, half, edge); }, 1, 0);
}

FormRef Form::can(float radius, float half_height, float edge) {
	Vec3 half(radius, half_height, radius);
	return make(-half, half, [=](const Vec3& p) { return Distance::can(p, radius, half_height, edge); }, 1, 0);
}

FormRef Form::tube(const std::vector<Vec3>& points, float radius, bool closed) {
	Vec3 low(1e9f), high(-1e9f);
	for (const Vec3& p : points) low = glm::min(low, p), high = glm::max(high, p);
	std::vector<Vec3> way = points;
	if (closed) way.push_back(points.front());
	return make(low - radius, high + radius, [way, radius](const Vec3& p) {
		float near = 1e9f;
		for (size_t i = 1; i < way.size(); ++i) near = std::min(near, Distance::rod(p, way[i - 1], way[i], radius));
		return near;
	});
}

FormRef Form::letters(std::string_view text, const Font& font, float height, float depth, float edge) {
	const float TEXELS = 96, REACH = 16;  // height of a capital letter; how far from an edge distances are known
	auto size_of = [](const Contours& edges) {
		Vec2 low(1e9f), high(-1e9f);
		for (const auto& contour : edges)
			for (const Vec2& p : contour) low = glm::min(low, p), high = glm::max(high, p);
		return Rect(low, high - low);
	};
	// The H is measured at size 1 to find the font size that makes capitals 96 texels high.
	double size = TEXELS / size_of(font.outlines("H", 1, 0, 0.01)).size.y;
	Contours edges = font.outlines(text, size, 0, 0.5);
	Rect box = size_of(edges).grown(REACH);
	for (auto& contour : edges)
		for (Vec2& p : contour) p -= box.position;
	int width = int(std::ceil(box.size.x)), rows = int(std::ceil(box.size.y));
	auto field = std::make_shared<Picture>(Outline::distances(Outline::merged(edges), width, rows, REACH));

	float texel = height / TEXELS;
	Vec3 half(float(width) * texel * 0.5f, float(rows) * texel * 0.5f, depth * 0.5f);
	return make(-half, half, [=](const Vec3& p) {
		// Values belong to the middles of texels, hence the half; the upper bound leaves a
		// neighbour to the right.
		float x = std::clamp(p.x / texel + float(width) * 0.5f - 0.5f, 0.0f, float(width) - 1.001f);
		float y = std::clamp(p.y / texel + float(rows) * 0.5f - 0.5f, 0.0f, float(rows) - 1.001f);
		int left = int(x), low = int(y);
		float u = x - float(left), v = y - float(low);
		const uint8_t* at = field->at(left, low);
		const uint8_t* above = at + width;
		float value = (at[0] * (1 - u) + at[1] * u) * (1 - v) + (above[0] * (1 - u) + above[1] * u) * v;
		// 127.5 is the outline, 255 lies 16 texels inside and 0 lies 16 outside; texel turns this
		// into lengths of the scene.
		float across = (127.5f - value) * (REACH / 127.5f) * texel + edge, along = std::abs(p.z) - half.z + edge;
		Vec2 out(std::max(across, 0.0f), std::max(along, 0.0f));
		return glm::length(out) + std::min(std::max(across, along), 0.0f) - edge;
	}, 0.9f);
}
