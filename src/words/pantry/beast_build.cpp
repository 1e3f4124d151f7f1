/*
 * Makes one half of a puppet from a pillow shape. cut_at() finds where the mouth's curve crosses
 * the skin at one angle around; shell() stretches the skin from that cut to the pole and lines the
 * opening. edge() reads the same cut, so that what is sewn on can follow the lip. Two halves meet
 * only if they got the same radii and mouth. lid() needs neither.
 */
#include "src/words/pantry/beast_build.h"

static constexpr Color LINING(0.62, 0.07, 0.1), THROAT(0.2, 0.015, 0.03);

// Halves the range of angles 16 times, which needs the stuffed height to rise with the angle. With
// height -0.1 and smile 0.25 the cut lies at -0.1 where x is 0, and at 0.06 where x is 0.8.
double BeastBuild::cut_at(double around) const {
	double low = -PI / 2, high = PI / 2;
	for (int i = 0; i < 16; ++i) {
		const double middle = (low + high) / 2;
		const Vec3 p = stuffed(on_globe(middle, around));
		(p.y < mouth.height + mouth.smile * p.x * p.x ? low : high) = middle;
	}
	return (low + high) / 2;
}

Vec3 BeastBuild::edge(double aside) const {
	const double around = aside * PI / 2;
	return stuffed(on_globe(cut_at(around), around)) * r;
}

void BeastBuild::shell(const Color& color) {
	constexpr int RINGS = 12, AROUND = 44, LININGS = 6;
	const double pole = half == HEAD ? PI / 2 : -PI / 2;
	std::vector<double> cuts;
	for (int step = 0; step <= AROUND; ++step) cuts.push_back(cut_at(TAU * step / AROUND));
	const auto skin = [&](double ring, double step) {
		// Cuts are known at whole steps only, so those between are blended. Past the seam the cut
		// is held while the angle runs on, which keeps a width to measure there.
		const double near = clamped(step, 0, AROUND);
		const int left = std::min(static_cast<int>(near), AROUND - 1);
		return stuffed(on_globe(lerp(lerp(cuts[left], cuts[left + 1], near - left), pole, ring / RINGS), TAU * step / AROUND)) * r;
	};
	auto first = static_cast<uint32_t>(mesh_->positions.size());
	for (int ring = 0; ring <= RINGS; ++ring)
		for (int step = 0; step <= AROUND; ++step) {
			const Vec3 p = skin(ring, step), east = skin(ring, step + 0.5) - skin(ring, step - 0.5);
			const Vec3 north = skin(std::min(ring + 0.5, 1.0 * RINGS), step) - skin(std::max(ring - 0.5, 0.0), step);
			// At the pole all columns meet in one point: east vanishes, and the cross product with
			// it.
			Vec3 n = ring == RINGS ? Vec3(0, pole, 0) : normalized(glm::cross(north, east));
			// Rings climb in the head but descend in the belly, which turns the product round.
			if (glm::dot(n, p) < 0) n = -n;
			const Color here = color.lightened(0.25 * smoothstep(-0.25, -0.95, n.y)).darkened(0.12 * smoothstep(0.3, 1, n.y));
			corner(p, glm::normalize(n), here, BODY, {1, 0});
		}
	grid(first, AROUND, RINGS);

	// A hollow from the edge inward, darker toward the throat.
	first = static_cast<uint32_t>(mesh_->positions.size());
	const double deep = half == HEAD ? 0.3 : -0.24;
	for (int ring = 0; ring <= LININGS; ++ring)
		for (int step = 0; step <= AROUND; ++step) {
			const double share = 1 - ring / double(LININGS), wide = 0.985 * share;
			const Vec3 rim = skin(0, step);
			// share falls from 1 at the rim to 0 in the middle. Halfway in, 0.875 of the depth is
			// already reached, so the hollow has steep walls.
			const Vec3 p(rim.x * wide, lerp(mouth.height * r.y, rim.y, share) + deep * r.y * (1 - std::pow(share, 3)), rim.z * wide);
			const Vec3 n = glm::normalize(Vec3(-p.x, half == HEAD ? -0.5 : 0.5, -p.z));
			corner(p, n, lerp(THROAT, LINING, smoothstep(-0.5, 0.9, p.z / r.z)), FABRIC);
		}
	grid(first, AROUND, LININGS);
	if (half == BELLY) egg({0, -0.76f * r.y, 0}, r * Vec3(0.7, 0.13, 0.7), color.darkened(0.1));  // what it sits on
	solids_.push_back({{0, pole / PI * 1.1 * r.y, 0}, r * Vec3(0.95, 0.45, 0.95), Basis(1)});
}

void BeastBuild::lid(const Color& color) {
	constexpr int RINGS = 7, AROUND = 20;
	const auto first = static_cast<uint32_t>(mesh_->positions.size());
	for (int ring = 0; ring <= RINGS; ++ring)
		for (int step = 0; step <= AROUND; ++step) {
			const Vec3 p = on_globe(PI / 2 * (1 - ring / double(RINGS)), TAU * step / AROUND);
			corner(p, p, color, FABRIC);
		}
	grid(first, AROUND, RINGS);
	std::vector<Vec3> lashes;
	for (int i = -9; i <= 9; ++i) lashes.push_back(on_globe(0, i / 9.0 * 1.75) * 1.03f);
	thread(lashes, 0.13, DARK);
}
