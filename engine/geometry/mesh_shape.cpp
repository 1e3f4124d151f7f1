#include "engine/geometry/mesh.h"

#include <meshoptimizer.h>

std::shared_ptr<Mesh> Mesh::shape(double stray) const {
	// Corners that only differ in colour or normal, or by what sines leave over, are one.
	constexpr double SAME = 1e-5;
	auto shape = std::make_shared<Mesh>();
	std::vector<Vec3>& places = shape->positions;
	for (const Vec3& p : positions) places.push_back(glm::round(p / float(SAME)) * float(SAME) + 0.0f);  // no zero below zero
	std::vector<uint32_t> to(places.size()), whole(indices.size());
	const size_t count = meshopt_generateVertexRemap(to.data(), indices.data(), indices.size(), places.data(), places.size(), sizeof(Vec3));
	meshopt_remapIndexBuffer(whole.data(), indices.data(), indices.size(), to.data());
	meshopt_remapVertexBuffer(places.data(), places.data(), places.size(), sizeof(Vec3), to.data());
	places.resize(count);
	if (places.empty()) return shape;

	const float scale = meshopt_simplifyScale(&places[0].x, count, sizeof(Vec3));
	shape->indices.resize(whole.size());
	shape->indices.resize(meshopt_simplify(shape->indices.data(), whole.data(), whole.size(), &places[0].x, count, sizeof(Vec3), 0,
	                                       scale > 0 ? float(stray) / scale : 0, 0, nullptr));
	places.resize(meshopt_optimizeVertexFetch(places.data(), shape->indices.data(), shape->indices.size(), places.data(), count, sizeof(Vec3)));
	return shape;
}
