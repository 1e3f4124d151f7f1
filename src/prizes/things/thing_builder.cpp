/*
 * Turns shapes given in unit space into one indexed triangle mesh. Vertices go through v, which
 * scales them and stores the current material beside them, so a material has to be set before the
 * vertices it is meant for. Faces and strips get their winding from the stored normals in
 * turn_outward, while surface takes it from which grid samples lie inside the solid. For that, the
 * grid is grown around the solid, each crossed cell yields one vertex, and crossed grid edges
 * become quads. Finally commit copies the columns into a mesh.
 */
#include "src/prizes/things/thing_builder.h"

#include "src/looks/kit.h"

#include <map>
#include <tuple>

namespace {

// The inverse transpose keeps normals square to a surface under uneven scaling: with x doubled,
// (1, 1, 0) becomes (0.5, 1, 0). The length changes, so callers rely on v to normalise.
Basis normal_basis(const Basis& basis) { return glm::transpose(glm::inverse(basis)); }

Vec4 linear_with(const Color& color, double alpha) {
	Color linear = color.to_linear();
	return {linear.r, linear.g, linear.b, static_cast<float>(alpha)};
}

}  // namespace

void ThingBuilder::mat(const Color& color, double metal, double rough, double kind, double glow) {
	color_ = linear_with(color, metal);
	uv_ = Vec2(rough, glow);
	kind_ = kind;
	gem_mode_ = false;
}

void ThingBuilder::gem(const Color& stone, const Vec3& centre, const Vec3& axis, double radius) {
	// Radius and centre are scaled here to match the positions v stores; the axis is a direction
	// and stays as given.
	color_ = linear_with(stone, radius * size);
	gem_mode_ = true;
	gem_centre_ = centre * size;
	gem_axis_ = axis;
	kind_ = GEM;
}

uint32_t ThingBuilder::v(const Vec3& point, const Vec3& normal) {
	// Each call adds one entry to every column, so a single index fits them all.
	verts.push_back(point * size);
	normals.push_back(normalized(normal));
	colors.push_back(color_);
	uvs.push_back(gem_mode_ ? Vec2(gem_centre_.x, gem_centre_.y) : uv_);
	uv2s.push_back(Vec2(kind_, gem_mode_ ? gem_centre_.z : cav));
	tangents.push_back(gem_mode_ ? Vec4(gem_axis_, 1) : Vec4(1, 0, 0, 1));
	return static_cast<uint32_t>(verts.size() - 1);
}

void ThingBuilder::triangle(uint32_t a, uint32_t b, uint32_t c) { indices.insert(indices.end(), {a, b, c}); }

void ThingBuilder::face(uint32_t a, uint32_t b, uint32_t c) {
	triangle(a, b, c);
	turn_outward(indices.size() - 3);
}

// All or none of the triangles from there on: a single one may lie where its corners' normals mislead.
void ThingBuilder::turn_outward(size_t first) {
	// Larger triangles weigh more, as the cross product is not normalised. A positive sum means
	// counter-clockwise from outside: (0, 0, 0), (1, 0, 0), (0, 1, 0) with +z normals gives 3, so
	// the last two corners change places.
	double inward = 0;
	for (size_t i = first; i < indices.size(); i += 3) {
		const uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
		inward += glm::dot(glm::cross(verts[b] - verts[a], verts[c] - verts[a]), normals[a] + normals[b] + normals[c]);
	}
	if (inward <= 0) return;
	for (size_t i = first; i < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
}

void ThingBuilder::flat_tri(const Vec3& a, const Vec3& b, const Vec3& c) {
	Vec3 normal = normalized(glm::cross(b - a, c - a));
	// Compared before v scales anything, so the builder's centre has to be in unit space too.
	if (glm::dot(normal, (a + b + c) / 3.0 - centre) < 0) normal = -normal;
	uint32_t first = v(a, normal);
	v(b, normal);
	v(c, normal);
	face(first, first + 1, first + 2);
}

void ThingBuilder::strip_rows(const std::vector<Row>& rows, bool wrap, bool close) {
	const size_t first = indices.size();
	// Closing adds a band from the last row to the first: 4 wrapped rows of 8 give 64 triangles
	// when closed, 48 when open.
	for (size_t r = 0; r < (close ? rows.size() : rows.size() - 1); ++r) {
		const Row &row = rows[r], &next = rows[(r + 1) % rows.size()];
		for (size_t c = 0; c < (wrap ? row.size() : row.size() - 1); ++c) {
			size_t d = (c + 1) % row.size();
			triangle(row[c], row[d], next[d]);
			triangle(row[c], next[d], next[c]);
		}
	}
	turn_outward(first);
}

void ThingBuilder::revolve(const std::vector<Vec2>& profile, int sides, const Transform& at, const std::vector<double>& cavities, bool closed) {
	Vec2 middle(0, 0);
	for (const Vec2& point : profile) middle += point / double(profile.size());
	Basis turn = normal_basis(at.basis);
	std::vector<Row> rows;
	for (size_t k = 0, n = profile.size(); k < n; ++k) {
		Vec2 before = profile[closed ? (k + n - 1) % n : k > 0 ? k - 1 : 0];
		Vec2 after = profile[closed ? (k + 1) % n : std::min(k + 1, n - 1)];
		// The slope between the neighbours, turned a quarter: from (r, 0) to (r, 2) it gives (2,
		// 0), straight out. An open profile therefore has to run upward along an outer wall; a
		// closed one may run either way, as its normals are flipped away from the mean point.
		Vec2 normal = normalized(Vec2(after.y - before.y, before.x - after.x));
		if (closed && glm::dot(normal, profile[k] - middle) < 0) normal = -normal;
		// There must be one cavity for each profile point; v reads it from cav.
		cav = cavities[k];
		Row& row = rows.emplace_back();
		for (int i = 0; i < sides; ++i) {
			double angle = TAU * i / sides;
			Vec3 out(std::cos(angle), 0, std::sin(angle));
			row.push_back(v(at * (out * profile[k].x + Vec3(0, profile[k].y, 0)), turn * (out * normal.x + Vec3(0, normal.y, 0))));
		}
	}
	strip_rows(rows, true, closed);
	// A value the caller had set before is not brought back.
	cav = 1.0;
}

void ThingBuilder::rod(const Vec3& from, const Vec3& to, double radius, int sides) {
	// Two points at the same radius make a tube without end caps.
	revolve({{radius, 0}, {radius, glm::length(to - from)}}, sides, {ThingShapes::upright_on(to - from), from}, {1.0, 1.0});
}

void ThingBuilder::sphere(const Transform& at, int segments) { arrays(*Mesh::sphere(1.0, segments, std::max(segments / 2, 4)), at); }

void ThingBuilder::arrays(const Mesh& primitive, const Transform& at) {
	// The primitive counts its vertices from 0, so its indices are shifted past those already
	// stored.
	auto base = static_cast<uint32_t>(verts.size());
	Basis turn = normal_basis(at.basis);
	for (size_t i = 0; i < primitive.positions.size(); ++i) v(at * primitive.positions[i], turn * primitive.normals[i]);
	for (size_t i = 0; i < primitive.indices.size(); i += 3)
		face(base + primitive.indices[i], base + primitive.indices[i + 1], base + primitive.indices[i + 2]);
}

// The kit gives each face of a box its own vertices; here the ones on shared edges become one.
void ThingBuilder::kit_box(const Vec3& a, const Vec3& b, double radius, int steps) {
	Kit kit;
	kit.box(a, b, nullptr, radius, {}, false, steps);
	const Kit::Batch& batch = kit.batch();
	std::map<std::array<int64_t, 6>, uint32_t> welded;
	std::vector<uint32_t> of;
	for (size_t i = 0; i < batch.verts.size(); ++i) {
		std::array<int64_t, 6> key;
		for (int axis = 0; axis < 3; ++axis) {
			// Positions are told apart to 1/20000 of a unit and normals to 1/500. Vertices at one
			// place with clearly different normals stay separate, which keeps hard edges hard.
			key[axis] = rounded(batch.verts[i][axis] * 20000.0);
			key[axis + 3] = rounded(batch.normals[i][axis] * 500.0);
		}
		auto [at, fresh] = welded.try_emplace(key);
		if (fresh) at->second = v(batch.verts[i], batch.normals[i]);
		of.push_back(at->second);
	}
	for (size_t i = 0; i < batch.indices.size(); i += 3) {
		uint32_t p = of[batch.indices[i]], q = of[batch.indices[i + 1]], r = of[batch.indices[i + 2]];
		// Welding can make two corners of a triangle the same vertex; what is left has no area and
		// is dropped.
		if (p != q && q != r && r != p) face(p, q, r);
	}
}

namespace {

// Samples of a solid on a grid, grown by whole cells until the solid ends inside it.
struct Grid {
	Vec3 corner;
	// Has to be declared before the counts, because cells() reads it while they are initialised.
	double cell;
	int nx, ny, nz;
	std::vector<float> samples;

	Grid(const ThingBuilder::Solid& solid, const ThingBuilder::Region& region, double cell)
		: corner(region.corner), cell(cell), nx(cells(region.size.x)), ny(cells(region.size.y)), nz(cells(region.size.z)) {
		constexpr int MOST_GROWTH = 40;
		for (int i = 0; i < MOST_GROWTH; ++i) {
			sample(solid);
			if (!grow()) break;
		}
	}

	// A side of n cells has n + 1 samples, and i runs fastest: with nx = ny = 2, (1, 1, 1) is at
	// (1 * 3 + 1) * 3 + 1 = 13.
	size_t at(int i, int j, int k) const { return (size_t(k) * (ny + 1) + j) * (nx + 1) + i; }
	float sample_at(int i, int j, int k) const { return samples[at(i, j, k)]; }
	bool inside(int i, int j, int k) const { return sample_at(i, j, k) < 0; }
	Vec3 point(double i, double j, double k) const { return corner + Vec3(i, j, k) * cell; }

private:
	// The small allowance stops rounding noise from adding a cell: 3.0000000001 gives 3, not 4.
	int cells(double length) const { return static_cast<int>(std::ceil(length / cell - 1e-6)); }

	void sample(const ThingBuilder::Solid& solid) {
		samples.resize(size_t(nx + 1) * (ny + 1) * (nz + 1));
		for (int k = 0; k <= nz; ++k)
			for (int j = 0; j <= ny; ++j)
				for (int i = 0; i <= nx; ++i) samples[at(i, j, k)] = static_cast<float>(solid(point(i, j, k)));
	}

	// Adds two cells on each side whose two outermost layers hold something of the solid.
	bool grow() {
		const int counts[] = {nx, ny, nz};
		int low[3] = {0, 0, 0}, high[3] = {0, 0, 0};
		for (int k = 0; k <= nz; ++k)
			for (int j = 0; j <= ny; ++j)
				for (int i = 0; i <= nx; ++i) {
					if (!inside(i, j, k)) continue;
					const int place[] = {i, j, k};
					for (int axis = 0; axis < 3; ++axis) {
						// With 10 cells along an axis, layers 0, 1, 9 and 10 ask for growth.
						if (place[axis] < 2) low[axis] = 2;
						if (place[axis] > counts[axis] - 2) high[axis] = 2;
					}
				}
		corner -= Vec3(low[0], low[1], low[2]) * cell;
		nx += low[0] + high[0];
		ny += low[1] + high[1];
		nz += low[2] + high[2];
		return std::max({low[0], low[1], low[2], high[0], high[1], high[2]}) > 0;
	}
};

// The mean of where the surface crosses the cell's edges; false when it doesn't.
bool crossing(const Grid& grid, int i, int j, int k, Vec3& middle) {
	Vec3 sum(0, 0, 0);
	int count = 0;
	for (int axis = 0; axis < 3; ++axis) {
		for (int corner = 0; corner < 4; ++corner) {
			int from[3], to[3];
			from[axis] = 0;
			from[(axis + 1) % 3] = corner & 1;
			from[(axis + 2) % 3] = corner >> 1;
			std::copy(from, from + 3, to);
			to[axis] = 1;
			float f = grid.sample_at(i + from[0], j + from[1], k + from[2]), g = grid.sample_at(i + to[0], j + to[1], k + to[2]);
			// Zero counts as outside, just as in inside(), so vertices and quads agree on which
			// edges are crossed. Differing signs also mean that f - g below is not zero.
			if ((f < 0) == (g < 0)) continue;
			Vec3 at(i + from[0], j + from[1], k + from[2]);
			// Linear between the two samples: f = -1 and g = 3 cross at -1 / -4 = 0.25 of the
			// edge.
			at[axis] += f / (f - g);
			sum += at;
			++count;
		}
	}
	if (count == 0) return false;
	middle = grid.point(sum.x / count, sum.y / count, sum.z / count);
	return true;
}

}  // namespace

void ThingBuilder::surface(const Solid& solid, const Region& region, double cell, const Paint& paint) {
	Grid grid(solid, region, cell);
	constexpr uint32_t NO_VERTEX = 0xffffffff;
	std::vector<uint32_t> vertex_of(grid.samples.size(), NO_VERTEX);
	for (int k = 0; k < grid.nz; ++k)
		for (int j = 0; j < grid.ny; ++j)
			for (int i = 0; i < grid.nx; ++i) {
				Vec3 at, normal;
				if (!crossing(grid, i, j, k, at)) continue;
				// The mean of the crossings lies only near the surface. Each pass moves it along
				// the normal by the distance there, so a point 0.02 outside goes 0.02 inward.
				for (int pass = 0; pass < 3; ++pass) {
					normal = ThingShapes::outward(solid, at);
					at -= normal * solid(at);
				}
				// Runs before v, so a material or cav that it sets on this builder already applies
				// to this vertex.
				paint(at, normal);
				vertex_of[grid.at(i, j, k)] = v(at, normal);
			}

	// On a thin rim the normals look everywhere: what lies inside tells which way the surface looks.
	auto quad = [&](bool clockwise, uint32_t p, uint32_t q, uint32_t r, uint32_t t) {
		if (p == NO_VERTEX || q == NO_VERTEX || r == NO_VERTEX || t == NO_VERTEX) return;
		if (!clockwise) std::swap(q, t);
		triangle(p, q, r);
		triangle(p, r, t);
	};
	auto cell_at = [&](int i, int j, int k) { return vertex_of[grid.at(i, j, k)]; };
	// Starting at 1 gives every edge four cells around it, including those at index - 1.
	for (int k = 1; k < grid.nz; ++k)
		for (int j = 1; j < grid.ny; ++j)
			for (int i = 1; i < grid.nx; ++i) {
				bool in = grid.inside(i, j, k);
				if (in != grid.inside(i + 1, j, k)) quad(!in, cell_at(i, j - 1, k - 1), cell_at(i, j, k - 1), cell_at(i, j, k), cell_at(i, j - 1, k));
				// The flag is the reverse of the other two axes: these cells go round by x then z,
				// which is clockwise seen from +y, while the others go counter-clockwise seen from
				// their own axis.
				if (in != grid.inside(i, j + 1, k)) quad(in, cell_at(i - 1, j, k - 1), cell_at(i, j, k - 1), cell_at(i, j, k), cell_at(i - 1, j, k));
				if (in != grid.inside(i, j, k + 1)) quad(!in, cell_at(i - 1, j - 1, k), cell_at(i, j - 1, k), cell_at(i, j, k), cell_at(i - 1, j, k));
			}
}

MeshRef ThingBuilder::commit() const {
	auto mesh = std::make_shared<Mesh>();
	mesh->positions = verts;
	mesh->normals = normals;
	mesh->tangents = tangents;
	mesh->colors = colors;
	mesh->uv = uvs;
	mesh->uv2 = uv2s;
	mesh->indices = indices;
	return mesh;
}
