/*
 * Turns shapes, pictures and letters into triangles, appended to one DrawList in the order drawn.
 * A drawing method calls `start`, which opens a batch or goes on with the last one, then adds
 * vertices that `at_` has already placed, and then the indices, which `triangle` counts into the
 * last batch. Filled outlines go through `fill`, bands such as lines, arcs and borders through
 * `stroke`. Both make soft edges of vertices that fade to nothing, `soft_` wide after placing, so
 * scaling doesn't widen them. Transform, blend, material and softness are state that holds for
 * later calls.
 */
#include "engine/canvas/canvas.h"

#include <array>
#include <numeric>

namespace {

// A quarter turn to the left as seen on the page: (1, 0), to the right, gives (0, -1), up.
Vec2 aside(const Vec2& along) { return {along.y, -along.x}; }

// Points at distance 1 from both of two edges that meet, seen from where they meet.
Vec2 miter(const Vec2& one_side, const Vec2& other_side) {
	// For unit vectors: (0, -1) and (1, 0) give (1, -1), which is 1 along both. The floor of 0.2
	// stops edges that nearly double back from making an endless spike; the result stays shorter
	// than about 3.2.
	return (one_side + other_side) / std::max(0.2f, 1 + glm::dot(one_side, other_side));
}

// Clockwise on the page from the top left. Places and uv both use this order, so equal indices
// belong together.
std::array<Vec2, 4> corners(const Rect& r) { return {r.position, {r.end().x, r.position.y}, r.end(), {r.position.x, r.end().y}}; }

// Around a rectangle whose corners are rounded off by the ellipses that a border leaves of a
// radius. Any two with the same `steps` have their points side by side.
std::vector<Vec2> round_corners(const Rect& r, double radius, const Sides& border, int steps) {
	static constexpr Vec2 AWAY[4] = {{-1, -1}, {1, -1}, {1, 1}, {-1, 1}};
	std::vector<Vec2> points;
	for (int corner = 0; corner < 4; ++corner) {
		Vec2 away = AWAY[corner], at = corners(r)[corner];
		// A radius of 10 with borders of 4 at the left and 2 at the top leaves radii of 6 and 8
		// there. Where the border is wider than the radius, 0 is left and all points of that
		// corner fall together.
		Vec2 radii(std::max(0.0, radius - (away.x < 0 ? border.left : border.right)), std::max(0.0, radius - (away.y < 0 ? border.top : border.bottom)));
		for (int i = 0; i <= steps; ++i) {
			// Each corner takes a quarter turn, the first from pointing left to pointing up, so
			// the outline runs clockwise and has 4 * (steps + 1) points.
			double angle = PI * (1 + 0.5 * (corner + double(i) / steps));
			points.push_back(at - away * radii + Vec2(std::cos(angle), std::sin(angle)) * radii);
		}
	}
	return points;
}

// Where a texture lies in the one that the drawing side knows.
const TextureRef& whole_of(const TextureRef& texture) { return texture->whole() ? texture->whole() : texture; }
// Pixels count from the corner of the part. With a part at (64, 0) of a 256 x 256 texture, its
// first 32 x 32 pixels begin at (0.25, 0) and are 0.125 wide and high.
Rect share_of(const TextureRef& texture, const Rect& pixels) {
	Vec2 size = whole_of(texture)->size(), corner = texture->whole() ? texture->part().position : Vec2(0);
	return {(corner + pixels.position) / size, pixels.size / size};
}
Rect share_of(const TextureRef& texture) { return share_of(texture, {{0, 0}, texture->size()}); }

// Corners that fall together have no direction for a soft edge to go.
std::vector<Vec2> distinct(std::vector<Vec2> points) {
	// Only neighbours are compared, the last point and the first among them; a place that the
	// outline comes back to later stays.
	points.erase(std::unique(points.begin(), points.end()), points.end());
	while (points.size() > 1 && points.back() == points.front()) points.pop_back();
	return points;
}

// Right only for convex outlines. Five corners give (0, 1, 2), (0, 2, 3) and (0, 3, 4); fewer than
// three give nothing.
std::vector<uint32_t> fan(size_t corners) {
	std::vector<uint32_t> triangles;
	for (uint32_t i = 2; i < corners; ++i) triangles.insert(triangles.end(), {0, i - 1, i});
	return triangles;
}

}  // namespace

void Canvas::start(DrawList::Batch batch) {
	batch.blend = blend_;
	batch.material = material_;
	if (!list_.batches.empty()) {
		const DrawList::Batch& last = list_.batches.back();
		auto what = [](const DrawList::Batch& b) { return std::tie(b.kind, b.texture, b.blend, b.material, b.reach, b.spread, b.soft); };
		// Only the last batch can go on. Adding to an earlier one would change what covers what.
		if (what(last) == what(batch)) return;
	}
	batch.first = static_cast<uint32_t>(list_.indices.size());
	list_.batches.push_back(std::move(batch));
}

uint32_t Canvas::add(const Vec2& placed, const Color& color, const Vec2& uv) {
	list_.vertices.push_back({placed, uv, {color.r, color.g, color.b, color.a}});
	return static_cast<uint32_t>(list_.vertices.size() - 1);
}

void Canvas::triangle(uint32_t a, uint32_t b, uint32_t c) {
	list_.indices.insert(list_.indices.end(), {a, b, c});
	list_.batches.back().count += 3;
}

// Its edges are sharp even while soft edges are on.
void Canvas::quad(const Rect& r, const Rect& uv, const Color& color) {
	uint32_t first = 0;
	for (int i = 0; i < 4; ++i) {
		uint32_t corner = add(at_ * corners(r)[i], color, corners(uv)[i]);
		if (i == 0) first = corner;
	}
	triangle(first, first + 1, first + 2);
	triangle(first, first + 2, first + 3);
}

std::vector<Vec2> Canvas::place(Points points) const {
	std::vector<Vec2> placed(points.begin(), points.end());
	for (Vec2& p : placed) p = at_ * p;
	return placed;
}

// So many that no edge strays further than a tenth of a pixel from the circle.
int Canvas::sides(double radius) const {
	// An edge of an n-sided outline strays by radius * (1 - cos(PI / n)), which is solved for n
	// here. A shown radius of 10 gives 22.2, so 23 sides. The longer of the two placed axes
	// counts; from about 1300 pixels on the cap of 256 holds.
	double shown = std::max(0.5, radius * std::max(glm::length(at_.x), glm::length(at_.y)));
	return static_cast<int>(clamped(std::ceil(PI / std::acos(1 - 0.1 / shown)), 8, 256));
}

// A filled outline, its inside cut into the given triangles. The soft edge is a ring of triangles,
// half within the outline and half outside of it, that end in nothing.
template <class Paint>
void Canvas::fill(std::span<const Vec2> placed, std::span<const uint32_t> triangles, Paint paint) {
	// `paint` must add exactly one vertex a call, since the indices are worked out from `first`.
	// With soft edges, point i becomes vertex 2i, inside and full, and 2i + 1, outside and clear.
	const uint32_t count = static_cast<uint32_t>(placed.size()), first = static_cast<uint32_t>(list_.vertices.size());
	if (soft_ <= 0) {
		for (uint32_t i = 0; i < count; ++i) paint(placed[i], i, 1.0f);
		for (size_t i = 0; i < triangles.size(); i += 3) triangle(first + triangles[i], first + triangles[i + 1], first + triangles[i + 2]);
		return;
	}
	// Twice the signed area, positive when the outline runs clockwise on the page. `aside` points
	// outward only then, so otherwise, as after a mirroring transform, `half` turns negative.
	double area = 0;
	for (uint32_t i = 0, last = count - 1; i < count; last = i++) area += double(placed[last].x) * placed[i].y - double(placed[i].x) * placed[last].y;
	const float half = (area < 0 ? -soft_ : soft_) / 2;
	for (uint32_t i = 0; i < count; ++i) {
		Vec2 before = normalized(placed[i] - placed[(i + count - 1) % count]), after = normalized(placed[(i + 1) % count] - placed[i]);
		Vec2 out = miter(aside(before), aside(after)) * half;
		paint(placed[i] - out, i, 1.0f);
		paint(placed[i] + out, i, 0.0f);
	}
	for (size_t i = 0; i < triangles.size(); i += 3) triangle(first + triangles[i] * 2, first + triangles[i + 1] * 2, first + triangles[i + 2] * 2);
	for (uint32_t i = 0; i < count; ++i) {
		// Two triangles for each edge join its inner and outer vertices; the modulo closes the
		// ring at the first point.
		uint32_t a = first + i * 2, b = first + (i + 1) % count * 2;
		triangle(a, a + 1, b + 1);
		triangle(a, b + 1, b);
	}
}

void Canvas::fill_convex(std::span<const Vec2> placed, const Color& color) {
	fill(placed, fan(placed.size()), [&](const Vec2& at, uint32_t, float alpha) { add(at, color.with_alpha(color.a * alpha)); });
}

// A band along its sections; narrower than a pixel it gets fainter instead.
void Canvas::stroke(std::span<const Section> sections, const Color& color, bool closed) {
	if (sections.size() < 2) return;
	start({DrawList::Batch::FLAT});
	uint32_t last = 0, first = 0;
	bool any = false;
	// A crossing is four vertices: clear, full, full, clear. Two neighbours are joined by three
	// strips, the outer two being the fades.
	auto join = [&](uint32_t a, uint32_t b) {
		for (uint32_t i = 0; i < 3; ++i) {
			triangle(a + i, a + i + 1, b + i + 1);
			triangle(a + i, b + i + 1, b + i);
		}
	};
	auto cross = [&](const Vec2& left, const Vec2& right, float alpha) {
		Vec2 over = right - left;
		float width = glm::length(over);
		if (width > 0) over /= width;
		// A width of 0.5 with a fade of 1 makes both full vertices meet in the middle, 1.5 from
		// clear to clear, at a strength of 2 * 0.5 / 1.5 = 0.67. That covers 0.67 * 1.5 / 2 = 0.5,
		// just the width asked for.
		float inner = std::min(soft_, width) / 2, thin = width < soft_ ? 2 * width / (soft_ + width) : 1;
		Color full = color.with_alpha(color.a * alpha * thin), none = color.with_alpha(0);
		uint32_t at = add(left - over * (soft_ / 2), none);
		add(left + over * inner, full), add(right - over * inner, full), add(right + over * (soft_ / 2), none);
		// The first crossing has nothing to join yet; it is kept for closing the band.
		if (any) join(last, at);
		else first = at;
		last = at, any = true;
	};
	// An open end fades along the stroke, too: a clear crossing lies half the fade beyond it, a
	// full one half the fade within. Crossings join in the order made, so the clear one comes
	// first at the beginning and last at the end.
	auto end = [&](const Section& at, const Section& next, bool begins) {
		Vec2 inward = (next.left + next.right - at.left - at.right) / 2.0f;
		float length = glm::length(inward);
		if (length > 0) inward /= length;
		Vec2 in = inward * (std::min(soft_, length) / 2), out = inward * (soft_ / 2);
		if (begins) cross(at.left - out, at.right - out, 0);
		cross(at.left + in, at.right + in, 1);
		if (!begins) cross(at.left - out, at.right - out, 0);
	};
	size_t count = sections.size();
	if (!closed) end(sections[0], sections[1], true);
	// The ends of an open stroke have their own crossings. A closed one takes every section once
	// and is then joined to its first, which needn't be given twice.
	for (size_t i = closed ? 0 : 1; i < (closed ? count : count - 1); ++i) cross(sections[i].left, sections[i].right, 1);
	if (closed) join(last, first);
	else end(sections[count - 1], sections[count - 2], false);
}

void Canvas::rect(const Rect& r, const Color& color) {
	if (r.size.x <= 0 || r.size.y <= 0) return;
	// Compared as placed, so a thin rectangle that is scaled up is filled as usual.
	Vec2 shown = r.size * Vec2(glm::length(at_.x), glm::length(at_.y)), middle = r.size / 2.0f;
	if (std::min(shown.x, shown.y) < soft_) {  // a line gets fainter instead of thinner than a pixel
		Vec2 along = shown.x > shown.y ? Vec2(middle.x, 0) : Vec2(0, middle.y);
		// The width is given before placing, as `polyline` places both sides of the stroke itself.
		return line(r.center() - along, r.center() + along, color, std::min(r.size.x, r.size.y));
	}
	const std::array<Vec2, 4> edge = corners(r), uv = corners({0, 0, 1, 1});
	static constexpr uint32_t HALVES[] = {0, 1, 2, 0, 2, 3};
	start({DrawList::Batch::FLAT});
	// Both vertices of a soft corner get the same uv, so the fade's outer half doesn't go beyond 0
	// to 1.
	fill(std::array{at_ * edge[0], at_ * edge[1], at_ * edge[2], at_ * edge[3]}, HALVES,
	     [&](const Vec2& at, uint32_t i, float alpha) { add(at, color.with_alpha(color.a * alpha), uv[i]); });
}

void Canvas::outline(const Rect& r, const Color& color, double width) {
	// From here on the two sides would meet or overlap: a 10 x 10 rectangle with a width of 5 is
	// simply full.
	if (width * 2 >= std::min(r.size.x, r.size.y)) return rect(r, color);
	// The stroke's middle runs half a width within the edge, so its outer side lies on the edge.
	polyline(corners(r.grown(-width / 2)), color, width, true);
}

void Canvas::line(const Vec2& from, const Vec2& to, const Color& color, double width) { polyline(std::array{from, to}, color, width); }

void Canvas::polyline(Points given, const Color& color, double width, bool closed) {
	std::vector<Vec2> points = distinct({given.begin(), given.end()});
	if (points.size() < 2) return;
	// `distinct` has taken the repeated end away, so closing is told from what was given. The size
	// check above also keeps `front` from being called on nothing.
	closed = closed || given.front() == given.back();

	const float half = static_cast<float>(width / 2);
	const size_t count = points.size();
	std::vector<Section> sections;
	auto cross = [&](const Vec2& left, const Vec2& right) { sections.push_back({at_ * left, at_ * right}); };
	for (size_t i = 0; i < count; ++i) {
		const Vec2& p = points[i];
		// The left-hand sides of the edge that comes in and the edge that goes out. At an open end
		// only one edge is real, and it stands for both, which makes the end blunt.
		Vec2 before = aside(normalized(p - points[(i + count - 1) % count])), after = aside(normalized(points[(i + 1) % count] - p));
		if (!closed && i == 0) before = after;
		if (!closed && i == count - 1) after = before;
		Vec2 inner = miter(before, after) * half;
		float same = glm::dot(before, after);
		// A right angle gives 0; the small margin, up to about 93 degrees, keeps rounding errors
		// from making it round.
		if (same > -0.05f) {
			cross(p + inner, p - inner);
			continue;
		}
		// Round on the outside of the bend, one point on its inside.
		double turn = std::atan2(before.x * after.y - before.y * after.x, same);
		// As many steps as this share of a whole circle of the stroke's half width would get, but
		// at least two.
		int steps = std::max(2, static_cast<int>(std::ceil(std::abs(turn) / TAU * sides(half))));
		// Sharper bends would put the inner point further and further along the edges, so it is
		// held to 1.5 half widths.
		inner = normalized(inner) * std::min(glm::length(inner), half * 1.5f);
		// The outer point moves from the one edge's side to the other's while the inner one stays.
		// A positive turn is clockwise, which puts the outside on the left; left and right must
		// keep their places, or the band would twist.
		for (int step = 0; step <= steps; ++step) {
			Vec2 out = Transform2D::of({0, 0}, turn * step / steps) * before * half;
			if (turn > 0) cross(p + out, p - inner);
			else cross(p + inner, p - out);
		}
	}
	stroke(sections, color, closed);
}

void Canvas::circle(const Vec2& center, double radius, const Color& color) { ellipse(center, Vec2(radius), color); }

void Canvas::ellipse(const Vec2& center, const Vec2& given, const Color& given_color) {
	if (given.x <= 0 || given.y <= 0) return;
	// Less than a pixel wide it gets fainter instead of smaller.
	double shown = std::min(given.x * glm::length(at_.x), given.y * glm::length(at_.y)), grow = std::max(1.0, 0.5 / std::max(shown, 1e-3));
	// A circle shown with a radius of 0.25 is drawn at 0.5, with a quarter of its alpha, since
	// four times the area is covered. The floor of 1e-3 keeps the growth at 500 or less.
	Vec2 radii = given * grow;
	Color color = given_color.with_alpha(given_color.a / (grow * grow));
	int count = sides(std::max(radii.x, radii.y));
	std::vector<Vec2> placed(count);
	for (int i = 0; i < count; ++i) placed[i] = at_ * (center + radii * Vec2(std::cos(TAU * i / count), std::sin(TAU * i / count)));
	start({DrawList::Batch::FLAT});
	fill_convex(placed, color);
}

void Canvas::ring(const Vec2& center, double radius, const Color& color, double width) { arc(center, radius, 0, TAU, color, width); }

void Canvas::arc(const Vec2& center, double radius, double from, double to, const Color& color, double width) {
	// More than a whole turn would paint over itself, which shows in translucent colours. A
	// negative turn runs anticlockwise.
	double turn = clamped(to - from, -TAU, TAU);
	bool whole = std::abs(turn) > TAU - 1e-4;
	int steps = std::max(1, static_cast<int>(std::ceil(sides(radius + width / 2) * std::abs(turn) / TAU)));
	// A quarter of a circle of 40 sides takes 10 steps and so 11 sections. A whole turn needs no
	// last one, because it would fall on the first and `stroke` closes the band.
	std::vector<Section> sections(whole ? steps : steps + 1);
	for (size_t i = 0; i < sections.size(); ++i) {
		double angle = from + turn * i / steps;
		Vec2 out(std::cos(angle), std::sin(angle));
		// A stroke wider than twice the radius fills up to the middle instead of coming out on the
		// other side.
		sections[i] = {at_ * (center + out * (radius + width / 2)), at_ * (center + out * std::max(0.0, radius - width / 2))};
	}
	stroke(sections, color, whole);
}

void Canvas::polygon(Points points, const Color& color) {
	// Placed before comparing, so points that a transform brings together count as one.
	std::vector<Vec2> placed = distinct(place(points));
	if (placed.size() < 3) return;
	// Corners that all turn the same way make the outline convex, and a fan will do. Straight ones
	// count as right; the search ends as soon as both kinds have been seen.
	bool left = false, right = false;
	for (size_t i = 0, count = placed.size(); i < count && !(left && right); ++i) {
		Vec2 a = placed[(i + 1) % count] - placed[i], b = placed[(i + 2) % count] - placed[(i + 1) % count];
		(a.x * b.y - a.y * b.x < 0 ? left : right) = true;
	}
	start({DrawList::Batch::FLAT});
	if (!(left && right)) return fill_convex(placed, color);
	// The triangles must count the points of `placed` in their order, since `fill` moves and
	// doubles just those.
	fill(placed, Letters::fill({placed}), [&](const Vec2& at, uint32_t, float alpha) { add(at, color.with_alpha(color.a * alpha)); });
}

void Canvas::polygon(Points points, std::span<const Color> colors) {
	if (points.size() < 3 || colors.size() < points.size()) return;
	// Repeated points stay: dropping one would pair all later points with the wrong colours.
	std::vector<Vec2> placed = place(points);
	start({DrawList::Batch::FLAT});
	fill(placed, fan(placed.size()), [&](const Vec2& at, uint32_t i, float alpha) { add(at, colors[i].with_alpha(colors[i].a * alpha)); });
}

void Canvas::polygon(Points points, Points uv, const TextureRef& texture, const Color& tint) {
	if (!texture || points.size() < 3 || uv.size() < points.size()) return;
	// Kept point for point as well, since `uv` goes by the same index.
	std::vector<Vec2> placed = place(points);
	const Rect part = share_of(texture);
	start({DrawList::Batch::PICTURE, whole_of(texture)});
	fill(placed, fan(placed.size()), [&](const Vec2& at, uint32_t i, float alpha) {
		// In a part that begins at 0.25 and is 0.5 wide, a uv of 0.5 becomes 0.5 of the whole
		// texture.
		add(at, tint.with_alpha(tint.a * alpha), part.position + uv[i] * part.size);
	});
}

void Canvas::triangles(Points points, std::span<const Color> colors, std::span<const uint32_t> indices) {
	if (colors.empty() || indices.empty()) return;
	start({DrawList::Batch::FLAT});
	uint32_t first = static_cast<uint32_t>(list_.vertices.size());
	// Points beyond the last colour take that one, which is how one colour serves for all.
	for (size_t i = 0; i < points.size(); ++i) add(at_ * points[i], colors[std::min(i, colors.size() - 1)]);
	// `indices` count the given points and must stay below their number. One or two left over at
	// the end are ignored.
	for (size_t i = 0; i + 2 < indices.size(); i += 3) triangle(first + indices[i], first + indices[i + 1], first + indices[i + 2]);
}

void Canvas::box(const BoxStyle& style, const Rect& r) {
	if (r.size.x <= 0 || r.size.y <= 0) return;
	// A 100 x 20 box can't be rounder than 10, or the arcs of neighbouring corners would cross.
	const double radius = std::min<double>(style.radius, std::min(r.size.x, r.size.y) / 2);
	const int steps = std::max(1, sides(radius) / 4);
	// The style's own softness replaces the canvas's for fill and border, so this must be put back
	// before returning. The shadow goes first, to lie beneath both.
	const float soft = soft_;
	if (style.shadow_size > 0 && style.shadow_color.a > 0) shadow(style, r, radius);

	// Switched off for the canvas, soft edges stay off whatever the style says.
	soft_ = soft > 0 ? static_cast<float>(style.soft_edge) : 0;
	const Sides& border = style.border;
	if (style.fill.a > 0) {
		// It goes on under the border for a bit, so that nothing shines through where they meet.
		auto under = [](double width) { return width - std::min(1.0, width / 2); };
		// With a border of 4 the fill begins 3 within the edge, with a border of 1 at 0.5, and
		// without one at the edge itself.
		Sides left(under(border.left), under(border.top), under(border.right), under(border.bottom));
		// Square corners give several points in one place, which must go before edges get a
		// direction.
		const std::vector<Vec2> edge = distinct(place(round_corners(left.inside(r), radius, left, steps)));
		const Vec2 top = at_ * r.position, down = at_ * Vec2(r.position.x, r.end().y) - top;
		const Color light = style.fill.lightened(style.gloss), dark = style.fill.darkened(style.gloss);
		start({DrawList::Batch::FLAT});
		fill(edge, fan(edge.size()), [&](const Vec2& at, uint32_t, float alpha) {
			// How far down the placed left side a point lies, 0 at the top and 1 at the foot, so
			// the gloss turns with the box.
			const Color lit = lerp(light, dark, glm::dot(at - top, down) / glm::dot(down, down));
			add(at, lit.with_alpha(lit.a * alpha));
		});
	}
	if (border != Sides() && style.border_color.a > 0) {
		// Equal steps give both outlines the same number of points, so each pair is a section
		// across the border. Along a side without border the two fall together and nothing shows.
		std::vector<Vec2> outer = place(round_corners(r, radius, {}, steps)), inner = place(round_corners(border.inside(r), radius, border, steps));
		std::vector<Section> sections;
		for (size_t i = 0; i < outer.size(); ++i) sections.push_back({outer[i], inner[i]});
		stroke(sections, style.border_color, true);
	}
	soft_ = soft;
}

// Half as dark at the edge of the box that it falls from, as a blurred copy is.
void Canvas::shadow(const BoxStyle& style, const Rect& r, double corner) {
	const int RINGS = 8;
	const Rect from(r.position + style.shadow_offset, r.size);
	// At most half the shorter side, so that the innermost ring doesn't turn inside out.
	const double inward = std::min(style.shadow_size, std::min(r.size.x, r.size.y) / 2.0);
	const int steps = std::max(2, sides(corner + style.shadow_size) / 4);
	start({DrawList::Batch::FLAT});
	uint32_t last = 0, corners = 0;
	for (int ring = 0; ring <= RINGS; ++ring) {
		double out = lerp(-inward, style.shadow_size, double(ring) / RINGS);
		const Rect grown = from.grown(out);
		double radius = clamped(std::max(corner, style.shadow_size / 2) + out, 0, std::min(grown.size.x, grown.size.y) / 2);
		// Repeated points stay here, because the rings are joined index by index and need equal
		// counts.
		std::vector<Vec2> points = place(round_corners(grown, radius, {}, steps));
		// Full at `shadow_size` within the edge, half on it and nothing at `shadow_size` outside,
		// so the last ring needs no soft edge.
		Color color = style.shadow_color * Color(1, 1, 1, 1 - smoothstep(-style.shadow_size, style.shadow_size, out));
		uint32_t first = static_cast<uint32_t>(list_.vertices.size());
		corners = static_cast<uint32_t>(points.size());
		for (const Vec2& p : points) add(p, color);
		for (uint32_t i = 0; i < corners; ++i) {
			uint32_t next = (i + 1) % corners;
			// The innermost ring is filled as a fan; each later one is joined to the ring before
			// it.
			if (ring == 0 && i >= 2) triangle(first, first + i - 1, first + i);
			if (ring == 0) continue;
			triangle(last + i, first + i, first + next);
			triangle(last + i, first + next, last + next);
		}
		last = first;
	}
}

void Canvas::gradient(const Rect& r, const Color& top, const Color& bottom) { gradient(r, std::array{Stop{0, top}, Stop{1, bottom}}); }

// Makes a band between each two neighbouring stops, and one in a single colour before the first
// and behind the last. With vertices right at the stops, blending between them gives the colours
// in between. `from` and `to` must differ, since shares are divided by the squared distance
// between them.
void Canvas::gradient(const Rect& r, std::span<const Stop> stops, const Vec2& from, const Vec2& to) {
	if (stops.empty()) return;
	// The part of the rectangle between two places on the line, by share of it.
	auto place_of = [&](const Vec2& p) { return glm::dot(p - from, to - from) / glm::dot(to - from, to - from); };
	// Keeps what lies beyond `at` for a `side` of 1, or before it for -1, and adds a point where
	// an edge crosses. With -0.2 before and 0.6 after, that is a quarter of the way along.
	auto cut = [&](const std::vector<Vec2>& shape, double at, double side) {
		std::vector<Vec2> kept;
		for (size_t i = 0; i < shape.size(); ++i) {
			const Vec2 &a = shape[i], &b = shape[(i + 1) % shape.size()];
			double before = (place_of(a) - at) * side, after = (place_of(b) - at) * side;
			if (before >= 0) kept.push_back(a);
			if ((before < 0) != (after < 0)) kept.push_back(lerp(a, b, before / (before - after)));
		}
		return kept;
	};
	start({DrawList::Batch::FLAT});
	for (size_t i = 0; i <= stops.size(); ++i) {
		std::vector<Vec2> band{{0, 0}, {1, 0}, {1, 1}, {0, 1}};
		// The first and last bands have the same stop on both sides and are cut only once.
		const Stop &low = stops[i > 0 ? i - 1 : 0], &high = stops[std::min(i, stops.size() - 1)];
		if (i > 0) band = cut(band, low.at, 1);
		if (i < stops.size()) band = cut(band, high.at, -1);
		uint32_t first = static_cast<uint32_t>(list_.vertices.size());
		for (const Vec2& p : band) {
			// Stops at the same place give a band without width, and so a hard change of colour.
			double share = high.at > low.at ? clamped((place_of(p) - low.at) / (high.at - low.at), 0, 1) : 0;
			add(at_ * (r.position + p * r.size), lerp(low.color, high.color, share));
		}
		// A convex shape stays convex when cut, so a fan fills it; a band with fewer than three
		// points left draws nothing.
		for (uint32_t k = 2; k < band.size(); ++k) triangle(first, first + k - 1, first + k);
	}
}

void Canvas::picture(const TextureRef& texture, const Rect& r, const Color& tint) {
	if (texture) picture(texture, r, {{0, 0}, texture->size()}, tint);
}

void Canvas::picture(const TextureRef& texture, const Rect& r, const Rect& part, const Color& tint) {
	if (!texture) return;
	start({DrawList::Batch::PICTURE, whole_of(texture)});
	Rect uv = share_of(texture, part);
	// A negative size reads the texture backwards: a uv from 0.25 with size 0.5 becomes one from
	// 0.75 with size -0.5. The position stays the top left corner.
	for (int axis = 0; axis < 2; ++axis)
		if (r.size[axis] < 0) uv.position[axis] += uv.size[axis], uv.size[axis] = -uv.size[axis];
	quad({r.position, glm::abs(r.size)}, uv, tint);
}

void Canvas::nine_patch(const TextureRef& texture, const Rect& r, const Sides& cut, double scale, const Color& tint) {
	if (!texture) return;
	const Vec2 size = texture->size(), end = r.end();
	// Four lines on each axis, in the texture and on the page, bound three columns and three rows.
	const double from_x[] = {0, cut.left, size.x - cut.right, size.x}, from_y[] = {0, cut.top, size.y - cut.bottom, size.y};
	const double to_x[] = {r.position.x, r.position.x + cut.left * scale, end.x - cut.right * scale, end.x};
	const double to_y[] = {r.position.y, r.position.y + cut.top * scale, end.y - cut.bottom * scale, end.y};
	for (int row = 0; row < 3; ++row)
		for (int column = 0; column < 3; ++column) {
			Rect to(to_x[column], to_y[row], to_x[column + 1] - to_x[column], to_y[row + 1] - to_y[row]);
			Rect from(from_x[column], from_y[row], from_x[column + 1] - from_x[column], from_y[row + 1] - from_y[row]);
			// With 20 pixels for two cuts of 12, the middle would be -4 wide, and `picture` would
			// draw it mirrored.
			if (to.size.x > 0 && to.size.y > 0) picture(texture, to, from, tint);
		}
}

void Canvas::text(std::string_view text, const Vec2& baseline, const TextStyle& style, Across across) {
	// `style.font` must be set. The text is measured only when it has to move back from its point.
	double back = across == Across::LEFT ? 0 : style.font->width(text, style.size) * (across == Across::CENTER ? 0.5 : 1);
	letters(std::array{Line{text, baseline - Vec2(back, 0)}}, *style.font, style.size, style);
}

void Canvas::text(const TextLayout& text, const Rect& box, const TextStyle& style, Across across, Down down) {
	// The alignment's number counts halves of the free room: in a box of 200, a line of 120 with
	// number 1 begins at 40. Overhanging text has negative room and begins outside.
	auto share = [](auto align) { return static_cast<int>(align) * 0.5; };
	double top = box.position.y + (box.size.y - text.size().y) * share(down);
	std::vector<Line> lines;
	for (const TextLayout::Line& line : text.lines())
		lines.push_back({line.text, {box.position.x + (box.size.x - line.width) * share(across), top + line.baseline}});
	if (text.font()) letters(lines, *text.font(), text.font_size(), style);
}

void Canvas::letters(std::span<const Line> lines, const Font& font, double size, const TextStyle& style) {
	// A fade is faint in its outer half, so it goes on beyond the size that is seen.
	const double FADE = 1.6;
	// Half of the outline lies beyond the letters' edges: a width of 4 makes them 2 bolder on each
	// side.
	double pen = std::max(0.0, style.outline) / 2;
	// Each pass takes all lines before the next begins, so no letter's shadow or outline covers
	// the face of its neighbour.
	if (style.shadow_color.a > 0) glyphs(lines, font, size, style.shadow_color, style.shadow_offset, pen, style.shadow_size * FADE);
	if (pen > 0) glyphs(lines, font, size, style.outline_color, {0, 0}, pen, 0);
	glyphs(lines, font, size, style.color, {0, 0}, 0, 0);
}

// All lines' letters once, `spread` pixels bolder and fading out over `soft` more.
void Canvas::glyphs(std::span<const Line> lines, const Font& font, double size, const Color& color, const Vec2& offset, double spread, double soft) {
	if (color.a <= 0 || size <= 0) return;
	for (const Line& line : lines)
		for (const Font::Glyph& glyph : font.shape(line.text)) {
			const Font::Field& field = Font::field(glyph, soft > 0 ? Font::GLOWS : spread > 0 ? Font::OUTLINES : Font::LETTERS);
			if (!field.page) continue;
			// A field of 32 texels shown at size 16 has 2 a pixel. With a reach of 8, a spread of
			// 3 pixels takes 6 texels and leaves at most 2 for the fade, since the field knows no
			// distance further out.
			float texels = static_cast<float>(field.texels / size), out = std::min(static_cast<float>(spread) * texels, field.reach);
			// Spread and fade belong to the batch, so a change of either begins a new one, while
			// colours can differ within it.
			start({DrawList::Batch::GLYPHS, field.page, {}, {}, field.reach, out, std::min(static_cast<float>(soft) * texels, field.reach - out)});
			// The glyph's place and its box are in shares of the font size; the offset is in
			// pixels already.
			quad({line.baseline + offset + (Vec2(glyph.x, glyph.y) + field.box.position) * size, field.box.size * size}, field.uv, color);
		}
}

void Canvas::push(const Transform2D& by) {
	below_.push_back(at_);
	// In this order `by` works within the current placement: points go through it first, then
	// through what held before.
	at_ = at_ * by;
}

// Needs a `push` before it, as there must be a transform to go back to.
void Canvas::pop() {
	at_ = below_.back();
	below_.pop_back();
}
