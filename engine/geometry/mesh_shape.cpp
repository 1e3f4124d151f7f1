/*
 * Derives lighter meshes from a mesh with meshoptimizer. `shape` keeps positions alone, joins
 * those that coincide and thins the triangles. `simplify` thins too, but spares triangles across
 * which colour or texture coordinates change, and stores each result in `simpler` by way of
 * `part`, which copies a set of triangles with the corners they use.
 */
#include "engine/geometry/mesh.h"

#include <meshoptimizer.h>

// Fewer triangles over the same corners.
static std::vector<uint32_t> fewer(const std::vector<uint32_t>& indices, const std::vector<Vec3>& places, double stray, int options = 0) {
	if (indices.empty()) return {};
	// The library takes the error as a share of the mesh's extent: a stray of 0.02 at a scale of 4
	// becomes 0.005. A mesh without extent has scale 0, hence the test before dividing.
	const float scale = meshopt_simplifyScale(&places[0].x, places.size(), sizeof(Vec3));
	std::vector<uint32_t> left(indices.size());
	// The wanted number of indices is 0, so the error alone decides where it stops. `left` starts
	// at full size, as the library needs room for the worst case.
	left.resize(meshopt_simplify(left.data(), indices.data(), indices.size(), &places[0].x, places.size(), sizeof(Vec3), 0,
	                             scale > 0 ? float(stray) / scale : 0, options, nullptr));
	return left;
}

std::shared_ptr<Mesh> Mesh::shape(double stray) const {
	// Corners that only differ in colour or normal, or by what sines leave over, are one.
	constexpr double SAME = 1e-5;
	auto shape = std::make_shared<Mesh>();
	std::vector<Vec3>& places = shape->positions;
	// The remap compares raw bytes, so places must be rounded to equal bits, and -0 and 0 would
	// count as two.
	for (const Vec3& p : positions) places.push_back(glm::round(p / float(SAME)) * float(SAME) + 0.0f);  // no zero below zero
	std::vector<uint32_t> to(places.size()), whole(indices.size());
	const size_t count = meshopt_generateVertexRemap(to.data(), indices.data(), indices.size(), places.data(), places.size(), sizeof(Vec3));
	meshopt_remapIndexBuffer(whole.data(), indices.data(), indices.size(), to.data());
	meshopt_remapVertexBuffer(places.data(), places.data(), places.size(), sizeof(Vec3), to.data());
	places.resize(count);
	if (places.empty()) return shape;

	shape->indices = fewer(whole, places, stray);
	// Thinning leaves corners that no triangle uses. This drops them and renumbers the indices in
	// place.
	places.resize(meshopt_optimizeVertexFetch(places.data(), shape->indices.data(), shape->indices.size(), places.data(), count, sizeof(Vec3)));
	return shape;
}

namespace {

template <class T>
std::vector<T> picked(const std::vector<T>& column, const std::vector<uint32_t>& to, size_t count) {
	if (column.empty()) return {};
	std::vector<T> left(count);
	meshopt_remapVertexBuffer(left.data(), column.data(), column.size(), sizeof(T), to.data());
	return left;
}

// A column that isn't there sets no corners apart. Otherwise each component counts alone: 0.2 and
// 0.25 are alike, 0.2 and 0.35 aren't.
template <class T>
bool alike(const std::vector<T>& column, uint32_t a, uint32_t b) {
	constexpr float TRACE = 0.1f;
	if (column.empty()) return true;
	for (int i = 0; i < T::length(); ++i)
		if (std::abs(column[a][i] - column[b][i]) > TRACE) return false;
	return true;
}

}  // namespace

std::shared_ptr<Mesh> Mesh::part(const std::vector<uint32_t>& triangles) const {
	std::vector<uint32_t> to(positions.size());
	// Corners are numbered by first use: triangles 7 2 9, 9 2 4 become 0 1 2, 2 1 3, and `count`
	// is 4. The same table then serves the indices and the columns, which keeps them in step.
	const size_t count = meshopt_optimizeVertexFetchRemap(to.data(), triangles.data(), triangles.size(), to.size());
	auto made = std::make_shared<Mesh>();
	made->indices.resize(triangles.size());
	meshopt_remapIndexBuffer(made->indices.data(), triangles.data(), triangles.size(), to.data());
	made->positions = picked(positions, to, count);
	made->normals = picked(normals, to, count);
	made->tangents = picked(tangents, to, count);
	made->colors = picked(colors, to, count);
	made->uv = picked(uv, to, count);
	made->uv2 = picked(uv2, to, count);
	return made;
}

void Mesh::simplify(std::initializer_list<double> strays) {
	std::vector<uint32_t> even, kept;
	// Being alike doesn't carry over: 0 and 0.08, 0.08 and 0.16 are alike, 0 and 0.16 aren't. So
	// all three sides are compared.
	const auto same = [this](uint32_t a, uint32_t b) { return alike(colors, a, b) && alike(uv, a, b) && alike(uv2, a, b); };
	for (size_t i = 0; i + 2 < indices.size(); i += 3) {
		const uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
		std::vector<uint32_t>& into = same(a, b) && same(b, c) && same(c, a) ? even : kept;
		into.insert(into.end(), {a, b, c});
	}
	// The size of the last form that was taken. From 1200 indices a form may have 900 at most, and
	// the next one 675.
	size_t before = indices.size();
	for (double stray : strays) {
		// Each form starts from `even` again, not from the one before. The locked border holds the
		// edge towards the `kept` triangles, where gaps would open otherwise.
		std::vector<uint32_t> left = fewer(even, positions, stray, meshopt_SimplifyLockBorder);
		left.insert(left.end(), kept.begin(), kept.end());
		// One that saves little isn't worth its memory.
		if (left.size() * 4 > before * 3) continue;
		before = left.size();
		simpler.push_back({stray, part(left)});
	}
}
