#include "src/words/pantry/biscuit_shapes.h"

#include "engine/canvas/font.h"

// ---- Dough

MeshRef BiscuitShapes::plate(const Vec3& size) {
	constexpr int WAVES = 26, PER_WAVE = 4, AROUND = WAVES * PER_WAVE;
	constexpr double CORNER = 0.17, DEEP = 0.035;
	// From the rim inward, and toward the player as a share of half the thickness.
	static constexpr double MIDDLE = 0.5;
	static constexpr Vec2 RINGS[] = {{MIDDLE, 0.9}, {0.1, 0.9}, {0.065, 1}, {0.03, 0.9}, {0.008, 0.7}, {0, 0.25}, {0, -0.35}, {0.015, -0.8}, {0.06, -1}, {MIDDLE, -1}};
	const Vec2 half = Vec2(size) * 0.5, straight = half - Vec2(CORNER);
	const double bend = CORNER * PI / 2, length = 4 * (straight.x + straight.y + bend);
	// So far around, from the middle of the right-hand side on; `out` is where the rim looks there.
	const auto rim = [&](double way, Vec2& out) {
		for (int quarter = 0;; ++quarter) {
			const Vec2 end = quarter % 2 ? Vec2(straight.y, straight.x) : straight;
			const double angle = clamped((way - end.y) / CORNER, 0, PI / 2), round = std::min(way, end.y + bend);
			const Basis turn = turned(Vec3(0, 0, 1), quarter * PI / 2);
			if (way <= end.x + end.y + bend) {
				out = Vec2(turn * Vec3(std::cos(angle), std::sin(angle), 0));
				return Vec2(turn * Vec3(end.x - (way - round), std::min<double>(way, end.y), 0)) + out * CORNER;
			}
			way -= end.x + end.y + bend;
		}
	};
	auto mesh = std::make_shared<Mesh>();
	for (const Vec2& ring : RINGS)
		for (int i = 0; i <= AROUND; ++i) {
			Vec2 out;
			const Vec2 edge = rim(length * (i % AROUND) / AROUND, out);
			const double wave = DEEP * (1 - std::abs(std::sin(PI * i / PER_WAVE))) * smoothstep(0.1, 0, ring.x);
			const Vec2 at = ring.x < MIDDLE ? edge - out * (ring.x + wave) : Vec2(0);
			mesh->positions.emplace_back(at.x, at.y + half.y, ring.y * size.z / 2);
			mesh->uv.push_back(at / half);
			mesh->uv2.emplace_back(ring.x, 0);
		}
	for (uint32_t ring = 0; ring + 1 < std::size(RINGS); ++ring)
		for (uint32_t i = 0; i < AROUND; ++i) {
			const uint32_t a = ring * (AROUND + 1) + i, b = a + 1, c = a + AROUND + 1, d = c + 1;
			mesh->indices.insert(mesh->indices.end(), {a, b, c, b, d, c});
		}
	mesh->find_normals();
	return mesh;
}

// ---- Icing

namespace {

using Edge = std::vector<Vec2>;

// The text's edges around the origin, without points that are as good as the same.
Contours edges_of(const std::string& text, double height) {
	constexpr double TYPE = 64;
	const auto same = [](const Vec2& a, const Vec2& b) { return glm::length(a - b) < 0.05f; };
	Contours edges = Letters::merged(Font::display().outlines(text, TYPE));
	Vec2 low(1e9f), high(-1e9f);
	for (Edge& edge : edges) {
		edge.erase(std::unique(edge.begin(), edge.end(), same), edge.end());
		while (edge.size() > 1 && same(edge.front(), edge.back())) edge.pop_back();
		for (const Vec2& p : edge) low = glm::min(low, p), high = glm::max(high, p);
	}
	for (Edge& edge : edges)
		for (Vec2& p : edge) p = (p - (low + high) * 0.5) * (height / TYPE);
	return edges;
}

// Whether solid areas run counterclockwise; the holes in them run the other way.
bool counterclockwise(const Contours& edges) {
	double area = 0;
	for (const Edge& edge : edges)
		for (size_t i = 0; i < edge.size(); ++i) {
			const Vec2 &p = edge[i], &next = edge[(i + 1) % edge.size()];
			area += p.x * next.y - p.y * next.x;
		}
	return area > 0;
}

// Away from the letter at each point, so long that an edge moved along it stays beside itself.
Edge outward(const Edge& edge, bool left_is_solid) {
	Edge out;
	const size_t count = edge.size();
	for (size_t i = 0; i < count; ++i) {
		const Vec2 before = normalized(edge[i] - edge[(i + count - 1) % count]), after = normalized(edge[(i + 1) % count] - edge[i]);
		const Vec2 way = normalized(before + after);
		out.push_back(Vec2(way.y, -way.x) * (left_is_solid ? 1.0 : -1.0) / std::max<double>(0.5, glm::dot(way, after)));
	}
	return out;
}

}  // namespace

MeshRef BiscuitShapes::letter(const std::string& text, double height, double depth, double wider) {
	struct Ring {
		double inward, high, up;  // shares of the shoulder and the depth; how much it looks up, as an angle
	};
	static constexpr Ring RINGS[] = {{0, 0, 0}, {0, 0.4, 0}, {0.3, 0.8, PI / 4}, {1, 1, PI / 2.4}, {1, 1, PI / 2}};
	constexpr uint32_t LAST = std::size(RINGS) - 1;
	const double shoulder = 0.045 * height;
	Contours edges = edges_of(text, height);
	const bool left_is_solid = counterclockwise(edges);
	for (Edge& edge : edges) {
		const Edge out = outward(edge, left_is_solid);
		for (size_t i = 0; i < edge.size(); ++i) edge[i] += out[i] * float(wider);
	}

	auto mesh = std::make_shared<Mesh>();
	std::vector<uint32_t> top;  // where the face's points came to lie
	for (const Edge& edge : edges) {
		const auto first = static_cast<uint32_t>(mesh->positions.size()), count = static_cast<uint32_t>(edge.size());
		const Edge out = outward(edge, left_is_solid);
		for (const Ring& ring : RINGS)
			for (uint32_t i = 0; i < count; ++i) {
				mesh->positions.emplace_back(edge[i] - out[i] * (shoulder * ring.inward), depth * ring.high);
				mesh->normals.emplace_back(normalized(out[i]) * std::cos(ring.up), std::sin(ring.up));
			}
		for (uint32_t i = 0; i < count; ++i) top.push_back(first + LAST * count + i);
		for (uint32_t ring = 0; ring + 1 < LAST; ++ring)
			for (uint32_t i = 0; i < count; ++i) {
				uint32_t a = first + ring * count + i, b = first + ring * count + (i + 1) % count;
				if (!left_is_solid) std::swap(a, b);
				mesh->indices.insert(mesh->indices.end(), {a, a + count, b, b, a + count, b + count});
			}
	}
	// Filled as it was before its shoulders took some: in narrow corners they cross.
	for (uint32_t index : Letters::fill(edges)) mesh->indices.push_back(top[index]);
	return mesh;
}
