/*
 * Builds stones as lists of planes and turns them into forms with facets. The makers only collect
 * planes; put does the rest: it measures the stone, hands its shape to the Thing and colours each
 * point by the plane nearest to it. The stone has to be closed and hold the origin, since its size
 * is measured by rays from there.
 */
#include "gem.h"

#include "art/paint/noise.h"

Gem& Gem::plane(const Vec3& out, double far) {
	// Only the direction is normalized; far is kept as given, so it must be the distance along the
	// unit normal.
	planes_.push_back({normalized(out), float(far)});
	return *this;
}

Gem Gem::cut(int sides, double wide, double tall, int steps, double turn, double table, double high) {
	Gem gem;
	gem.plane({0, 0, 1}, high);
	for (int i = 0; i < sides; ++i) {
		const double angle = turn + i * TAU / sides;
		// A side of an ellipse around it.
		const Vec2 way(std::cos(angle), std::sin(angle)), out = normalized(way / Vec2(wide, tall));
		// The distance from the centre to the line that touches the ellipse with normal out: for
		// wide 2 and tall 1, out (1, 0) gives 2 and (0, 1) gives 1.
		const float far = std::sqrt(out.x * out.x * float(wide * wide) + out.y * out.y * float(tall * tall));
		gem.plane(Vec3(out, 0), far);
		for (int step = 0; step < steps; ++step) {
			// From the girdle to the table's edge, ever flatter; every other step between the sides.
			const double from = double(step) / steps, to = double(step + 1) / steps;
			auto at = [&](double share) {
				const double slant = share * PI / 2;
				return Vec2(far * (table + (1 - table) * std::cos(slant)), high * std::sin(slant));
			};
			// The facet holds both profile points a and b; this normal is square to the line
			// between them and points out and up.
			const Vec2 a = at(from), b = at(to), normal = normalized(Vec2(b.y - a.y, a.x - b.x));
			gem.plane({out.x * normal.x, out.y * normal.x, normal.y}, glm::dot(normal, a));
		}
		gem.plane({out.x, out.y, -1.1}, far * 0.68);
	}
	return gem;
}

Gem Gem::crystal(double radius, double length, int sides, bool both, double turn) {
	Gem gem;
	for (int i = 0; i < sides; ++i) {
		const double angle = turn + i * TAU / sides, x = std::cos(angle), z = std::sin(angle);
		gem.plane({x, 0, z}, radius);
		const Vec3 slant = normalized(Vec3(x, 0.62 + 0.14 * (i % 2), z));
		// slant.y * length puts the plane through (0, length, 0), so all the slants meet in one
		// point, however steep each is.
		gem.plane(slant, slant.y * length);
		if (both) gem.plane(slant * Vec3(1, -1, 1), slant.y * length);
	}
	return both ? gem : gem.plane({0, -1, 0}, 0);
}

Gem Gem::brilliant(double radius) {
	Gem gem;
	gem.plane({0, 1, 0}, 0.38 * radius);
	for (int i = 0; i < 8; ++i) {
		const double angle = (i + 0.5) * TAU / 8, next = angle + TAU / 16;
		gem.plane({std::cos(angle), 0.85, std::sin(angle)}, 0.76 * radius);
		gem.plane({std::cos(next), 1.25, std::sin(next)}, 0.635 * radius);
		gem.plane({std::cos(angle), -1.05, std::sin(angle)}, 0.69 * radius);
		gem.plane({std::cos(next), -1.25, std::sin(next)}, 0.635 * radius);
	}
	return gem;
}

void Gem::put(Thing& thing, const Color& color, double glow, const Transform& place, double wild) const {
	// The planes of a closed stone reach no farther than this.
	auto behind = [planes = planes_](const Vec3& p) {
		float far = -1e9f;
		for (const Plane& plane : planes) far = std::max(far, glm::dot(plane.out, p) - plane.far);
		return far;
	};
	Vec3 low(0), high(0);
	for (int i = 0; i < 4000; ++i) {
		// Spreads 4000 directions evenly over a sphere. Each ray ends at the first plane it meets,
		// and the ends give the box; the margin added below makes up for corners that fall between
		// the rays.
		const double up = 1 - (i + 0.5) / 2000, turn = i * 2.39996, flat = std::sqrt(1 - up * up);
		const Vec3 way(flat * std::cos(turn), up, flat * std::sin(turn));
		float far = 1e9f;
		for (const Plane& plane : planes_)
			if (const float along = glm::dot(plane.out, way); along > 1e-4f) far = std::min(far, plane.far / along);
		low = glm::min(low, way * far), high = glm::max(high, way * far);
	}
	const FormRef form = Form::make(low * 1.04f - 0.02f, high * 1.04f + 0.02f, behind);
	thing.put(form, Stuffs::gloss(color, glow), place, [planes = planes_, color, glow, wild](Stuff& stuff, const Vec3& p) {
		float first = -1e9f, second = -1e9f;
		int own = 0;
		for (size_t i = 0; i < planes.size(); ++i) {
			const float far = glm::dot(planes[i].out, p) - planes[i].far;
			if (far > first) second = first, first = far, own = int(i);
			else second = std::max(second, far);
		}
		float dice = Noise::dot(own, 3, 5);
		// At an edge two planes are equally near, so the difference is 0 and edge is 1; it fades
		// out by 0.03.
		const float edge = float(smoothstep(0.03, 0.0, first - second));
		if (planes[own].out.z > 0.9999f) {
			// Through the table one sees the facets below it.
			const double turn = std::atan2(p.y, p.x) / TAU * 8, far = std::hypot(p.x, p.y) * 3.4;
			dice = Noise::dot(int(std::floor(turn + (int(far) & 1) * 0.5)), int(far), 9);
		}
		stuff.color = lerp(color * (0.45 + 0.75 * wild * dice), WHITE, 0.42 * edge + (dice > 0.86f ? 0.45 * wild : 0));
		stuff.glow = float(glow * (0.3 + 1.2 * dice) + 0.12 * edge * (glow > 0));
	});
}
