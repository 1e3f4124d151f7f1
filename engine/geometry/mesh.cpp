/*
 * Works on the columns of a mesh: finds normals and tangents, fills flat faces, joins and moves
 * meshes, and picks simpler forms. Triangles are clockwise from the front throughout, and whatever
 * mirrors a mesh has to turn them round again. Tangents are built on the normals, so those must be
 * there first.
 */
#include "engine/geometry/mesh.h"

#include <array>

namespace {

// Turns with the surface however unevenly it is scaled. Mirrored or flat placements included.
Basis normal_basis(const Basis& b) {
	// Cross products of the columns need no division, so flat scales work too. Scaled by 2 along
	// x, the normal (1, 1, 0) becomes (1, 2, 0) before normalizing.
	Basis of_areas{glm::cross(b[1], b[2]), glm::cross(b[2], b[0]), glm::cross(b[0], b[1])};
	return glm::determinant(b) < 0 ? of_areas * -1.0f : of_areas;
}

// Keeps a column either empty or as long as the positions: whichever mesh lacks it gets the
// missing value for its corners.
template <class T, class F>
void append_column(std::vector<T>& to, const std::vector<T>& from, size_t before, size_t added, const T& missing, F&& placed) {
	if (to.empty() && from.empty()) return;
	to.resize(before, missing);
	if (from.empty()) to.resize(before + added, missing);
	else
		for (const T& v : from) to.push_back(placed(v));
}

}  // namespace

void Mesh::find_normals() {
	normals.assign(positions.size(), Vec3(0));
	for (size_t i = 0; i + 2 < indices.size(); i += 3) {
		uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
		// The order c, then b makes the normal of a clockwise triangle point to its front.
		Vec3 front = normalized(glm::cross(positions[c] - positions[a], positions[b] - positions[a]));
		// By its angle at the corner, so that it doesn't matter how a flat side is cut up.
		for (auto [corner, next, last] : {std::array{a, b, c}, {b, c, a}, {c, a, b}}) {
			// Rounding can push the product slightly past 1, where acos gives no number.
			double along = glm::dot(normalized(positions[next] - positions[corner]), normalized(positions[last] - positions[corner]));
			normals[corner] += front * std::acos(clamped(along, -1, 1));
		}
	}
	for (Vec3& n : normals) n = normalized(n);
}

// Needs normals and uv for every position.
void Mesh::find_tangents() {
	std::vector<Vec3> right(positions.size(), Vec3(0)), up(positions.size(), Vec3(0));
	for (size_t i = 0; i + 2 < indices.size(); i += 3) {
		uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
		Vec3 ab = positions[b] - positions[a], ac = positions[c] - positions[a];
		Vec2 uv_ab = uv[b] - uv[a], uv_ac = uv[c] - uv[a];
		double area = uv_ab.x * uv_ac.y - uv_ab.y * uv_ac.x;
		if (area == 0) continue;
		// Multiplying by the sign instead of dividing by the area keeps the direction right for
		// mirrored pictures and gives larger triangles more weight.
		double sign = area < 0 ? -1 : 1;
		for (uint32_t corner : {a, b, c}) {
			right[corner] += (ab * uv_ac.y - ac * uv_ab.y) * sign;
			up[corner] += (ab * uv_ac.x - ac * uv_ab.x) * sign;
		}
	}
	tangents.resize(positions.size());
	for (size_t i = 0; i < positions.size(); ++i) {
		const Vec3& n = normals[i];
		// Takes away the part along the normal, so that the tangent lies in the surface.
		Vec3 t = normalized(right[i] - n * glm::dot(n, right[i]));
		// Where the picture tells nothing, any direction along the surface.
		if (t == Vec3(0)) t = normalized(glm::cross(std::abs(n.y) < 0.9f ? Vec3(0, 1, 0) : Vec3(0, 0, -1), n));
		tangents[i] = Vec4(t, glm::dot(glm::cross(n, t), up[i]) < 0 ? -1 : 1);
	}
}

void Mesh::fill_round(uint32_t first, uint32_t count, bool backwards) {
	// Cuts off every other corner, then does the same with those left. Of 8 corners: 012, 234,
	// 456, 670, then 024, 460.
	for (uint32_t step = 1; step < count; step *= 2)
		for (uint32_t i = 0; i + step < count; i += 2 * step) {
			uint32_t next = i + step, last = i + 2 * step < count ? i + 2 * step : 0;
			if (last == i) continue;
			if (backwards) std::swap(next, last);
			indices.insert(indices.end(), {first + i, first + next, first + last});
		}
}

void Mesh::append(const Mesh& other, const Transform& at) {
	// Read before any column grows, as all columns and the indices count from here.
	size_t before = positions.size(), added = other.positions.size();
	Basis for_normals = normal_basis(at.basis);
	bool mirrored = glm::determinant(at.basis) < 0;
	auto as_it_is = [](const auto& v) { return v; };
	append_column(positions, other.positions, before, added, Vec3(0), [&](const Vec3& p) { return at * p; });
	append_column(normals, other.normals, before, added, Vec3(0), [&](const Vec3& n) { return normalized(for_normals * n); });
	append_column(tangents, other.tangents, before, added, Vec4(0), [&](const Vec4& t) {
		// Tangents lie along the surface and so turn with the basis itself, unlike normals.
		return Vec4(normalized(at.basis * Vec3(t)), mirrored ? -t.w : t.w);
	});
	append_column(colors, other.colors, before, added, Vec4(1), as_it_is);
	append_column(uv, other.uv, before, added, Vec2(0), as_it_is);
	append_column(uv2, other.uv2, before, added, Vec2(0), as_it_is);
	size_t first = indices.size();
	for (uint32_t index : other.indices) indices.push_back(static_cast<uint32_t>(before + index));
	// Mirroring turns clockwise into counterclockwise; swapping two corners turns it back.
	if (mirrored)
		for (size_t i = first; i + 2 < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
}

void Mesh::move(const Vec3& by) {
	for (Vec3& p : positions) p += by;
	for (Simpler& form : simpler) {
		// The simpler forms are const and may be shared, so each is replaced by a moved copy.
		const auto moved = std::make_shared<Mesh>();
		moved->append(*form.mesh, Transform::at(by));
		form.mesh = moved;
	}
}

const Mesh& Mesh::within(double stray) const {
	const Mesh* best = this;
	// The last one that fits wins, which relies on the list running from finest to simplest. With
	// 0.01, 0.05 and 0.2, a stray of 0.1 gives the second.
	for (const Simpler& form : simpler)
		if (form.strays <= stray) best = form.mesh.get();
	return *best;
}

void Mesh::bounds(Vec3& low, Vec3& high) const {
	// Starts at a real point, so that the origin isn't included by mistake; an empty mesh gives
	// zero for both.
	low = high = positions.empty() ? Vec3(0) : positions[0];
	for (const Vec3& p : positions) {
		low = glm::min(low, p);
		high = glm::max(high, p);
	}
}
