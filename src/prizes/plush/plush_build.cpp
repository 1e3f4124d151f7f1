/*
 * Builds one mesh of a stuffed animal, part by part, around a body that is a globe bent into a
 * pillow. Parts find their place on its skin through `on` and `normal`, push corners, then join
 * them with `grid` or `fan`, which fill a near and a far index list over the same corners. Some
 * parts also leave a rough ellipsoid in `solids_`. `mesh` comes last, since dropping buried
 * triangles and working out the shading both need the finished animal.
 */
#include "src/prizes/plush/plush_build.h"

#include "src/looks/coin_look.h"

namespace {

constexpr double SEAM = -0.12;       // where the body's two halves are sewn together, along z
constexpr double STRAYS = 0.0044;    // a pillow sewn from half as many pieces: it does by 0.011, but cloth shows no corners
constexpr double PATCH = 0.85;       // of its told size are seen
constexpr float ALPHA[] = {1.0f, 0.9f, 0.8f, 0.5f, 0.0f};
static_assert(std::size(ALPHA) == PlushBuild::STUFFS);
constexpr Color GLINT(1.35, 1.3, 1.2), CREAM(0.98, 0.9, 0.74), GILT(0.95, 0.72, 0.28);

// Its third axis looks that way, its second as far up as can be.
Basis facing(const Vec3& way) {
	// `way` must have length 1, or the result is no pure rotation. Close to the vertical the cross
	// product with y would shrink to nothing, so z takes its place.
	const Vec3 aside = glm::normalize(glm::cross(std::abs(way.y) < 0.95f ? Vec3(0, 1, 0) : Vec3(0, 0, 1), way));
	return {aside, glm::cross(way, aside), way};
}

// The ends of so many steps, or from afar those of every second one, where there are enough.
std::vector<uint32_t> ends(int steps, bool from_afar, int enough) {
	std::vector<uint32_t> all;
	// The last end is pushed apart from the loop, so an odd count still closes: 11 steps from afar
	// give 0, 2, 4, 6, 8, 10, 11.
	for (int i = 0; i < steps; i += from_afar && steps >= enough ? 2 : 1) all.push_back(i);
	all.push_back(steps);
	return all;
}

}  // namespace

Vec3 PlushBuild::on_globe(double up, double around) { return {std::cos(up) * std::sin(around), std::sin(up), std::cos(up) * std::cos(around)}; }

// A globe's point on the pillow: drawn in at the seam, full beside it, flat below.
Vec3 PlushBuild::stuffed(const Vec3& u) const {
	const double from_seam = u.z - SEAM;
	// At y = 0 the swell is 0.94 on the seam and 1.025 half a radius away from it; towards top and
	// bottom the extra fullness fades out.
	const double swell = 1 - 0.06 * std::exp(-from_seam * from_seam / 0.012) + 0.025 * (1 - std::abs(u.y)) * smoothstep(0.1, 0.5, std::abs(from_seam));
	Vec3 p = u * swell;
	p *= Vec3(1, 0, 1) * (1 - taper * smoothstep(-0.3, 1, p.y)) + Vec3(0, 1, 0);
	const float under = -0.62f - p.y;
	if (under <= 0) return p;
	// What hangs below -0.62 is pressed to 0.4 of its depth and spread a little: y = -1 ends at
	// -0.772, with x and z 5.7 percent wider.
	return Vec3(p.x, 0, p.z) * (1 + 0.15 * under) + Vec3(0, -0.62f - 0.4f * under, 0);
}

Vec3 PlushBuild::on(const Vec3& toward) const {
	const Vec3 way = glm::normalize(toward);
	// Dividing by r first picks the globe's point that, once scaled back, lies in the direction of
	// `toward` in space: with r = (0.5, 0.38, 0.44), (1, 1, 0) leads to about (0.3, 0.3, 0) before
	// the stuffing shifts it. The length of `toward` does not matter, but it must not be zero.
	return stuffed(way / r / glm::length(way / r)) * r;
}

// The slope of a plain ellipsoid, which leaves out seam, taper and flat underside. Places a little
// off the skin work too, as only their direction counts.
Vec3 PlushBuild::normal(const Vec3& at) const { return glm::normalize(at / (r * r)); }

// ---- Cloth

uint32_t PlushBuild::corner(const Vec3& at, const Vec3& normal, const Color& color, Stuff stuff, const Vec2& uv) {
	const Color linear = color.to_linear();
	mesh_->positions.push_back(at);
	mesh_->normals.push_back(normal);
	mesh_->colors.emplace_back(linear.r, linear.g, linear.b, ALPHA[stuff]);
	mesh_->uv.push_back(uv);
	return static_cast<uint32_t>(mesh_->positions.size() - 1);
}

void PlushBuild::triangle(std::vector<uint32_t>& into, uint32_t a, uint32_t b, uint32_t c, const Vec3& outward) const {
	const auto& at = mesh_->positions;
	const Vec3 area = glm::cross(at[b] - at[a], at[c] - at[a]);
	if (glm::dot(area, area) < 1e-14f) return;
	// Winding is settled here: the stored order has its cross product pointing against `outward`.
	// Callers may therefore lay their corners in either direction.
	if (glm::dot(area, outward) > 0) std::swap(b, c);
	into.insert(into.end(), {a, b, c});
}

// Between corners that were made row by row.
void PlushBuild::grid(uint32_t first, int across, int up) {
	// A row holds across + 1 corners, the last in the place of the first, so row k begins at first
	// + k * (across + 1). The body's 28 by 18 steps become 14 by 9 from afar.
	for (const bool from_afar : {false, true}) {
		const std::vector<uint32_t> rows = ends(up, from_afar, 8), columns = ends(across, from_afar, 7);
		for (size_t row = 1; row < rows.size(); ++row) {
			for (size_t i = 1; i < columns.size(); ++i) {
				const uint32_t low = first + rows[row - 1] * (across + 1), high = first + rows[row] * (across + 1);
				const uint32_t a = low + columns[i - 1], b = low + columns[i], c = high + columns[i], d = high + columns[i - 1];
				const auto& n = mesh_->normals;
				std::vector<uint32_t>& into = from_afar ? from_afar_ : mesh_->indices;
				triangle(into, a, b, c, n[a] + n[b] + n[c]);
				triangle(into, a, c, d, n[a] + n[c] + n[d]);
			}
		}
	}
}

// Between a middle and the corners around it, which follow it.
void PlushBuild::fan(uint32_t middle, int around, const Vec3& outward) {
	for (const bool from_afar : {false, true}) {
		// The rim must follow `middle` directly and hold around + 1 corners.
		const std::vector<uint32_t> rim = ends(around, from_afar, 7);
		for (size_t i = 1; i < rim.size(); ++i)
			triangle(from_afar ? from_afar_ : mesh_->indices, middle, middle + 1 + rim[i - 1], middle + 1 + rim[i], outward);
	}
}

void PlushBuild::body(const Color& color) {
	constexpr int RINGS = 18, AROUND = 28;
	const auto first = static_cast<uint32_t>(mesh_->positions.size());
	auto skin = [&](double ring, double step) { return stuffed(on_globe(PI * (ring / RINGS - 0.5), TAU * step / AROUND)) * r; };
	for (int ring = 0; ring <= RINGS; ++ring) {
		for (int step = 0; step <= AROUND; ++step) {
			// The normal comes from the skin half a step to either side, so it includes the bends
			// that `stuffed` makes. At the poles a whole ring falls on one point, so there it is
			// set by hand, straight up or down.
			const Vec3 p = skin(ring, step), east = skin(ring, step + 0.5) - skin(ring, step - 0.5);
			const Vec3 north = skin(std::min(ring + 0.5, 1.0 * RINGS), step) - skin(std::max(ring - 0.5, 0.0), step);
			Vec3 n = normalized(glm::cross(north, east));
			if (ring == 0 || ring == RINGS) n = {0, ring ? 1 : -1, 0};
			if (glm::dot(n, p) < 0) n = -n;
			const double z = on_globe(PI * (1.0 * ring / RINGS - 0.5), TAU * step / AROUND).z;
			// Lighter below, as animals are.
			const Color here = color.lightened(0.32 * smoothstep(-0.25, -0.95, n.y)).darkened(0.16 * smoothstep(0.3, 1, n.y));
			corner(p, n, here, BODY, {z - SEAM, 0});
		}
	}
	grid(first, AROUND, RINGS);
	// A little smaller than the skin, so that the pillow does not darken itself in `openness`.
	solids_.push_back({{0, 0, 0}, r * 0.97, Basis(1)});
	closed_ = true;
}

void PlushBuild::egg(const Vec3& at, const Vec3& radii, const Color& color, const Basis& turn, Stuff stuff) {
	// The middle one of the three radii decides how fine the egg is: (0.03, 0.05, 0.2) gives 0.05,
	// so 11 steps around and 6 rings.
	const double girth = radii.x + radii.y + radii.z - std::max({radii.x, radii.y, radii.z}) - std::min({radii.x, radii.y, radii.z});
	const int around = girth < 0.045 ? 8 : girth < 0.12 ? 11 : 16, rings = around / 2 + 1;
	const auto first = static_cast<uint32_t>(mesh_->positions.size());
	for (int ring = 0; ring <= rings; ++ring) {
		for (int step = 0; step <= around; ++step) {
			const Vec3 u = on_globe(PI * (1.0 * ring / rings - 0.5), TAU * step / around);
			corner(at + turn * (u * radii), glm::normalize(turn * (u / radii)), color, stuff);
		}
	}
	grid(first, around, rings);
	solids_.push_back({at, radii, glm::transpose(turn)});
}

void PlushBuild::cone(const Vec3& foot, const Vec3& tip, double radius, const Color& color, Stuff stuff) {
	static constexpr Vec2 RINGS[] = {{0, 1}, {0.35f, 0.82f}, {0.65f, 0.52f}, {0.9f, 0.18f}, {1, 0}};  // height, width
	const int sides = radius < 0.055 ? 7 : 12;
	const double length = glm::length(tip - foot);
	if (length < 0.001) return;
	const Vec3 way = (tip - foot) / length;
	const Basis turn = facing(way);
	const auto first = static_cast<uint32_t>(mesh_->positions.size());
	for (const Vec2& ring : RINGS) {
		for (int i = 0; i <= sides; ++i) {
			const Vec3 out = turn * Vec3(std::cos(TAU * i / sides), std::sin(TAU * i / sides), 0);
			// Normals tip towards the point, more so near the end: with radius 0.1 and length 0.2
			// the share of `way` goes from 0.15 to 1.25.
			const double lean = lerp(0.3, 2.5, ring.x * ring.x) * radius / length;
			corner(foot + way * (length * ring.x) + out * (radius * ring.y), glm::normalize(out + way * lean), color, stuff);
		}
	}
	grid(first, sides, static_cast<int>(std::size(RINGS)) - 1);
	solids_.push_back({foot + way * (length * 0.3), Vec3(radius * 0.8, radius * 0.8, length * 0.5), glm::transpose(turn)});
}

void PlushBuild::quill(const Vec3& foot, const Vec3& tip, double radius, const Color& color, Stuff stuff) {
	constexpr int SIDES = 5;
	const Vec3 way = glm::normalize(tip - foot);
	const Basis turn = facing(way);
	const auto first = static_cast<uint32_t>(mesh_->positions.size());
	// Unlike a cone it leaves no solid, so it darkens nothing near it. Foot and tip must differ.
	// With 5 sides it keeps its triangles from afar.
	for (const Vec2& ring : {Vec2(0, 1), Vec2(0.6, 0.62), Vec2(1, 0)})
		for (int i = 0; i <= SIDES; ++i) {
			const Vec3 out = turn * Vec3(std::cos(TAU * i / SIDES), std::sin(TAU * i / SIDES), 0);
			corner(lerp(foot, tip, ring.x) + out * (radius * ring.y), glm::normalize(out + way * (0.2 + ring.x)), color, stuff);
		}
	grid(first, SIDES, 2);
}

void PlushBuild::thread(const std::vector<Vec3>& points, double radius, const Color& color, double end) {
	const int sides = radius > 0.03 ? 10 : 5;
	const auto first = static_cast<uint32_t>(mesh_->positions.size());
	// Needs two points or more, as `last` is divided by below and must not be 0.
	const int last = static_cast<int>(points.size()) - 1;
	for (int k = 0; k <= last; ++k) {
		// A point's direction runs between its neighbours, so the tube bends smoothly; the two
		// ends use the one neighbour they have. They narrow to 0.4 of the width but stay uncapped.
		const Basis turn = facing(glm::normalize(points[std::min(k + 1, last)] - points[std::max(k - 1, 0)]));
		const double wide = lerp(radius, radius * end, k / double(last)) * (k % last ? 1 : 0.4);
		for (int i = 0; i <= sides; ++i) {
			const Vec3 out = turn * Vec3(std::cos(TAU * i / sides), std::sin(TAU * i / sides), 0);
			corner(points[k] + out * wide, out, color, FABRIC);
		}
	}
	grid(first, sides, last);
}

void PlushBuild::disc(const Vec3& at, const Vec3& way, double radius, const Color& color, Stuff stuff) {
	constexpr int STEPS = 24;
	const Basis turn = facing(way);
	const Vec2 metal(stuff == BEAD, 0);
	const uint32_t middle = corner(at, way, color, stuff, metal);
	for (int i = 0; i <= STEPS; ++i) {
		const Vec3 out(std::cos(TAU * i / STEPS), std::sin(TAU * i / STEPS), 0);
		corner(at + turn * out * radius, glm::normalize(way + turn * out * 0.3), color, stuff, metal);
	}
	fan(middle, STEPS, way);
}

void PlushBuild::patch(const Vec3& toward, const Vec2& size, const Color& color, double turn) {
	sew_on(on(toward), size * Vec2(r) * PATCH, color, turn);
}

void PlushBuild::spot(const Vec3& toward, const Vec2& size, const Color& color, double turn) {
	sew_on(on(toward), size * Vec2(r) * PATCH, color, turn, FABRIC);
}

void PlushBuild::sew_on(const Vec3& at, const Vec2& half_size, const Color& color, double turned_by, Stuff stuff) {
	const double size = half_size.x + half_size.y;
	const int around = size < 0.1 ? 10 : size < 0.2 ? 16 : 24;
	const double thick = stuff == APPLIQUE ? 0.014 : 0.008;
	constexpr double SUNK = 0.003;
	static constexpr float RINGS[] = {0, 0.4f, 0.75f, 0.93f, 1};
	const Basis turn = facing(normal(at)) * turned({0, 0, 1}, turned_by);
	const auto first = static_cast<uint32_t>(mesh_->positions.size());
	for (float ring : RINGS)
		for (int i = 0; i <= around; ++i) {
			const Vec2 out = Vec2(std::cos(TAU * i / around), std::sin(TAU * i / around)) * ring;
			// Each corner is brought back onto the skin before it is raised, so the felt follows
			// the curve instead of standing off as a flat plate.
			const Vec3 skin = on(at + turn * Vec3(out * half_size, 0)), n = normal(skin);
			// Nearly level, then steep at the rim: felt stands 0.011 high in the middle and ends
			// 0.003 under the skin, which leaves no gap at its edge.
			const double high = thick * std::sqrt(1 - std::pow(ring, 6)) - SUNK;
			corner(skin + n * high, glm::normalize(n + turn * Vec3(out, 0) * std::pow(ring, 12)), color, stuff, stuff == APPLIQUE ? out : Vec2(0));
		}
	grid(first, around, static_cast<int>(std::size(RINGS)) - 1);
}

void PlushBuild::band(double from, double to, const Color& color) {
	constexpr int AROUND = 32, ACROSS = 6;
	constexpr double THICK = 0.012;
	const auto first = static_cast<uint32_t>(mesh_->positions.size());
	for (int k = 0; k <= ACROSS; ++k)
		for (int i = 0; i <= AROUND; ++i) {
			// Rows are spaced evenly by angle and not by z: from 0 to 0.5, the middle row lies at
			// 0.259. Both limits must stay within -1 and 1.
			const double z = std::sin(lerp(std::asin(from), std::asin(to), k / double(ACROSS))), wide = std::sqrt(1 - z * z), angle = TAU * i / AROUND;
			const Vec3 skin = stuffed({wide * std::cos(angle), wide * std::sin(angle), z}) * r, n = normal(skin);
			corner(skin + n * (k % ACROSS ? THICK : -0.003), n, color, FABRIC);
		}
	grid(first, AROUND, ACROSS);
}

// ---- Faces

void PlushBuild::eyes(double spread, double height, double size, const Color& iris) {
	for (int s : {-1, 1}) {
		const Vec3 at = on({s * spread, height, 1});
		eye(at, normal(at), size, iris);
	}
}

void PlushBuild::eye(const Vec3& at, const Vec3& way, double size, const Color& iris) {
	constexpr double DEEP = 0.6, SUNK = 0.25;
	const Basis turn = facing(way);
	// Lies on the bead like a drop of light, at this place across it.
	const auto lay = [&](const Vec2& place, double radius, const Color& color, double high = 0.07) {
		const Vec3 up(place, std::sqrt(1 - glm::dot(place, place)));
		const Vec3 n = glm::normalize(turn * (up / Vec3(1, 1, DEEP)));
		// At a `high` of 0.07 the last term is 0 and the drop's middle lies right on the bead. The
		// pupil, 0.4 high, sinks by 0.264 and so stands out by only 0.136 sizes.
		egg(at + (turn * (up * Vec3(1, 1, DEEP) - Vec3(0, 0, SUNK)) - n * float(0.8 * high - 0.056)) * float(size), Vec3(radius, radius, high) * size,
		    color, facing(n), BEAD);
	};
	egg(at - way * (SUNK * size), Vec3(1, 1, DEEP) * size, iris, turn, BEAD);
	if (iris != DARK) lay({0, 0}, 0.66, DARK, 0.4);
	lay({-0.33, 0.4}, 0.27, GLINT);
	lay({0.35, -0.36}, 0.12, GLINT * 0.7);
}

void PlushBuild::lids(double spread, double height, double size, const Color& color) {
	for (int s : {-1, 1}) {
		const Vec3 at = on({s * spread, height, 1}), n = normal(at);
		// Works with the spread, height and size that `eyes` was given: raised by 0.42 sizes and a
		// bit wider, it hides roughly the bead's upper half.
		egg(at + Vec3(0, 0.42 * size, 0) - n * (0.2 * size), Vec3(1.16, 0.72, 0.72) * size, color, facing(n));
	}
}

void PlushBuild::cheeks(double spread, double height, const Color& color) {
	// Dividing by r cancels the scaling in `spot`, so cheeks have one size on slim and stout
	// kinds.
	for (int s : {-1, 1}) spot({s * spread, height, 1}, Vec2(0.058, 0.042) / Vec2(r), color);
}

void PlushBuild::smile(double height, double size, const Color& color) {
	std::vector<Vec3> points;
	for (int i = -4; i <= 4; ++i) {
		const Vec3 at = on({size * i / 4, height - 0.5 * size * (1 - i * i / 16.0), 1});
		points.push_back(at + normal(at) * 0.003f);
	}
	thread(points, 0.011, color);
}

void PlushBuild::snout(const Color& color, double size, double height, const Color& nose) {
	const Vec3 at = on({0, height, 1}), middle = at - Vec3(0, 0, 0.2 * size), radii = Vec3(1, 0.72, 0.62) * size;
	egg(middle, radii, color);
	egg(at + Vec3(0, 0.25, 0.4) * size, Vec3(0.38, 0.26, 0.22) * size, nose, Basis(1), BEAD);
	std::vector<Vec3> mouth;
	for (const Vec2& p : {Vec2(-0.46, -0.16), Vec2(-0.38, -0.31), Vec2(-0.2, -0.37), Vec2(-0.06, -0.3), Vec2(0, -0.14), Vec2(0.06, -0.3),
	                      Vec2(0.2, -0.37),
	                      Vec2(0.38, -0.31), Vec2(0.46, -0.16)}) {
		// Undoes the snout's flattening, so that z can be read off a unit ball: the point at y =
		// -0.14 has a share of -0.194 and lies 0.98 of radii.z forward.
		const Vec2 share = p / Vec2(1, 0.72);
		mouth.push_back(middle + Vec3(p * size, radii.z * std::sqrt(1 - glm::dot(share, share))) + Vec3(0, 0, 0.004));
	}
	thread(mouth, 0.01, DARK);
}

void PlushBuild::whiskers(const Color& color, double spread, double height) {
	for (int s : {-1, 1})
		for (int k : {-1, 0, 1}) {
			const Vec3 foot = on({s * spread, height + 0.07 * k, 1});
			quill(foot, foot + Vec3(0.17 * s, 0.035 * k, -0.02), 0.007, color, BEAD);
		}
}

void PlushBuild::pointed_ears(const Color& color, const Color& inside, double spread, double height, double size) {
	for (int s : {-1, 1}) {
		const Vec3 at = on({s * spread, height, 0.12}), up = glm::normalize(normal(at) + Vec3(0, 1, 0));
		// The foot starts 0.06 deep, as a cone is open below and the hole has to stay inside the
		// pillow.
		cone(at - up * 0.06, at + up * size, 0.58 * size, color);
		cone(at + Vec3(0, 0, 0.3 * size), at + up * (0.8 * size) + Vec3(0, 0, 0.1 * size), 0.34 * size, inside);
	}
}

void PlushBuild::round_ears(const Color& color, const Color& inside, double spread, double height, double size) {
	for (int s : {-1, 1}) {
		const Vec3 foot = on({s * spread, height, 0.12}), at = foot + glm::normalize(normal(foot) + Vec3(0, 1, 0)) * (0.6 * size);
		const Basis turn = turned({0, 0, 1}, -0.35 * s);
		egg(at, Vec3(1.1, 1.0, 0.45) * size, color, turn);
		egg(at + Vec3(0, 0, 0.32 * size), Vec3(0.68, 0.6, 0.2) * size, inside, turn);
	}
}

void PlushBuild::feet(const Color& color) {
	for (int s : {-1, 1}) egg(Vec3(0.44 * s, -0.7, 0.68) * r, Vec3(0.24, 0.19, 0.3) * r.y, color);
}

void PlushBuild::paws(const Color& color) {
	for (int s : {-1, 1}) egg(on({0.42 * s, -0.42, 1}), Vec3(0.085, 0.07, 0.07), color, turned({0, 0, 1}, 0.5 * s));
}

void PlushBuild::tail(const Color& color, const Vec3& size, const Color& tip) {
	const Vec3 foot = on({0.25, -0.2, -1});
	const Basis lean = turned({0, 1, 0}, 0.5) * turned({1, 0, 0}, -0.5);
	egg(foot + lean * Vec3(0, 0, -0.8 * size.z), size, color, lean);
	if (tip.a > 0) egg(foot + lean * Vec3(0, 0, -1.6 * size.z), size * Vec3(0.75, 0.75, 0.35), tip, lean);
}

void PlushBuild::ringed_tail(const Color& color, const Color& ring) {
	const Vec3 foot = on({0.3, -0.1, -1});
	const Basis lean = turned({0, 1, 0}, 0.6) * turned({1, 0, 0}, -0.6);
	for (int k = 0; k < 5; ++k)
		egg(foot + lean * Vec3(0, 0, -0.06 - 0.09 * k), Vec3(0.12, 0.12, 0.065) * (1 - 0.06 * k), k % 2 ? ring : color, lean);
}

// ---- The badge

void PlushBuild::badge(int prize_index) {
	constexpr int STEPS = 24;
	constexpr double LIFT = 0.02;
	const Vec3 at = on({0, -0.62, 1}), n = normal(at);
	const Basis turn = facing(n);
	const double size = 0.29 * std::min(r.x, r.y);
	// Layers from the skin up: cream felt to 0.011, the gilt disc at 0.02, the coin's face at
	// 0.026. The gaps keep one from showing through another.
	sew_on(at, Vec2(1.4 * size), CREAM);

	const auto rim = static_cast<uint32_t>(mesh_->positions.size());
	for (const auto& [wide, high] : {std::pair(1.12, -0.03), std::pair(1.08, LIFT)})
		for (int i = 0; i <= STEPS; ++i) {
			const Vec3 out = turn * Vec3(std::cos(TAU * i / STEPS), std::sin(TAU * i / STEPS), 0);
			corner(at + out * (wide * size) + n * high, out, GILT, BEAD, {1, 0});
		}
	grid(rim, STEPS, 1);
	disc(at + n * LIFT, n, 1.08 * size, GILT, BEAD);

	const int tile = CoinLook::PRIZE_TILE + prize_index, columns = static_cast<int>(CoinLook::GRID.x);
	// The tile number turns into column and row, and the half moves to the tile's middle: with 8
	// columns, tile 10 would be column 2, row 1.
	const Vec2 middle_uv = (Vec2(tile % columns, tile / columns) + 0.5f) / CoinLook::GRID;
	const uint32_t middle = corner(at + n * (LIFT + 0.006), n, WHITE, BADGE, middle_uv);
	for (int i = 0; i <= STEPS; ++i) {
		const Vec2 out(std::cos(TAU * i / STEPS), std::sin(TAU * i / STEPS));
		// Without the coin's own rim.
		const Vec2 uv = middle_uv + Vec2(out.x, -out.y) * (0.46 * CoinLook::FACE_SCALE) / CoinLook::GRID;
		corner(mesh_->positions[middle] + turn * Vec3(out, 0) * size, n, WHITE, BADGE, uv);
	}
	fan(middle, STEPS, n);
}

// ---- The finished animal

// 1 in the open, 0 where another part lies close.
double PlushBuild::openness(const Vec3& at, const Vec3& normal) const {
	constexpr double REACH = 0.06;
	double open = 1;
	for (const Solid& solid : solids_) {
		// Looks from 0.06 off the surface, so that a part is not shut in by its own solid.
		const Vec3 p = solid.back * (at + normal * REACH - solid.at);
		const double far = glm::length(p / solid.radii), slope = glm::length(p / (solid.radii * solid.radii));
		// An estimate that is exact for a ball: with radius 0.1 and its middle 0.109 away it gives
		// 0.009, halfway between the limits below, so 0.5. In the very middle slope is 0, and -1
		// stands for deep inside.
		const double distance = slope > 0 ? far * (far - 1) / slope : -1;
		open = std::min(open, smoothstep(-0.5 * REACH, 0.8 * REACH, distance));
	}
	return open;
}

// Halves of eyes, ends of ears: what is stuck into the pillow.
void PlushBuild::drop_hidden() {
	constexpr double DEEP = 0.03;
	std::vector<bool> inside;
	// Measured against the skin in the same direction. The margin spares what is sunk just a
	// little, such as the edges of felt.
	for (const Vec3& p : mesh_->positions) inside.push_back(glm::length(p) < glm::length(on(p)) - DEEP);
	for (std::vector<uint32_t>* all : {&mesh_->indices, &from_afar_}) {
		std::vector<uint32_t> seen;
		for (auto i = all->begin(); i != all->end(); i += 3)
			if (!inside[i[0]] || !inside[i[1]] || !inside[i[2]]) seen.insert(seen.end(), i, i + 3);
		*all = std::move(seen);
	}
}

MeshRef PlushBuild::mesh() {
	if (closed_) drop_hidden();
	// Cleared first, so that asking again does not add a second set of values.
	mesh_->uv2.clear();
	for (size_t i = 0; i < mesh_->positions.size(); ++i) mesh_->uv2.emplace_back(openness(mesh_->positions[i], mesh_->normals[i]), 0);
	mesh_->simpler = {{STRAYS, mesh_->part(from_afar_)}};
	// This is the builder's own mesh and not a copy: what is sewn on later still goes into it.
	return mesh_;
}
