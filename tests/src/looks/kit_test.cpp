/*
 * Builds boxes, rods and lathed shapes with Kit and checks the raw geometry: counts of vertices
 * and indices, normals, winding and the edge values kept in the red channel. Shapes gather in
 * batches, which commit turns into mesh nodes under a given parent. A cached kit that was built
 * before under the same key hands out the same meshes again.
 */
#include "src/looks/kit.h"

#include "engine/tree/tree.h"

#include <gtest/gtest.h>

namespace {

std::vector<MeshNode*> parts_of(const Node& node) {
	std::vector<MeshNode*> parts;
	// The cast is unchecked, so this suits only a parent whose children are all mesh nodes, as
	// commit leaves it.
	for (const auto& child : node.children()) parts.push_back(static_cast<MeshNode*>(child.get()));
	return parts;
}

// Front faces run clockwise seen from outside.
void expect_faces_outward(const Kit::Batch& batch) {
	for (size_t i = 0; i < batch.indices.size(); i += 3) {
		const Vec3 &a = batch.verts[batch.indices[i]], &b = batch.verts[batch.indices[i + 1]], &c = batch.verts[batch.indices[i + 2]];
		// With clockwise faces this product points into the body, so against an outward normal it
		// must come out negative.
		Vec3 across = glm::cross(b - a, c - a);
		// A triangle without area, such as one at the tip of a lathe, has no direction to check.
		if (glm::length(across) > 1e-7f) {
			EXPECT_LT(glm::dot(across, batch.normals[batch.indices[i]]), 0);
		}
	}
}

}  // namespace

TEST(Kit, ASharpBoxHasFourCornersAFace) {
	Kit kit;
	// The corners are given in the wrong order on purpose; the box must still face outward. Six
	// faces of 4 corners and 2 triangles give 24 vertices and 36 indices.
	kit.box(Vec3(1, 1, 1), Vec3(-1, -2, -3), nullptr, 0);
	const Kit::Batch& batch = kit.batch();
	ASSERT_EQ(batch.verts.size(), 24u);
	EXPECT_EQ(batch.indices.size(), 36u);
	expect_faces_outward(batch);
	for (size_t i = 0; i < 24; ++i) {
		EXPECT_EQ(batch.colors[i].r, 0);
		EXPECT_FLOAT_EQ(glm::length(batch.normals[i]), 1);
		// For a normal of length 1 this sum is 1 only if it lies along an axis.
		EXPECT_FLOAT_EQ(std::abs(batch.normals[i].x) + std::abs(batch.normals[i].y) + std::abs(batch.normals[i].z), 1);
	}
}

TEST(Kit, ARoundedBoxTellsHowNearEachEdgeIs) {
	Kit kit;
	kit.box(Vec3(-1, -1, -1), Vec3(1, 1, 1), nullptr, 0.2);
	const Kit::Batch& batch = kit.batch();
	// Each face is a grid of 6 by 6 points: 6 * 36 = 216 vertices, and 6 * 25 squares * 6 = 900
	// indices.
	ASSERT_EQ(batch.verts.size(), 216u);
	EXPECT_EQ(batch.indices.size(), 900u);
	expect_faces_outward(batch);
	int rims = 0, flats = 0;
	for (size_t i = 0; i < 216; ++i) {
		// The nearest point of the inner box, which is smaller by the radius. Every vertex must
		// lie exactly one radius away from it, on flats, edges and corners alike.
		Vec3 core = glm::clamp(batch.verts[i], Vec3(-0.8f), Vec3(0.8f));
		EXPECT_NEAR(glm::distance(batch.verts[i], core), 0.2, 1e-5);
		rims += batch.colors[i].r > 0.999;
		flats += batch.colors[i].r == 0;
	}
	EXPECT_EQ(rims, 6 * 20);  // each face's outer ring of 6 by 6
	EXPECT_EQ(flats, 6 * 4);
}

TEST(Kit, TheSameKeyReplaysWhatWasBuilt) {
	auto build = [](Node& under) {
		// Static, so that both builds pass the very same materials.
		static const MaterialRef red = Material::plain(Color(1, 0, 0)), blue = Material::plain(Color(0, 0, 1));
		Kit kit = Kit::cached("kit test", 3);
		kit.box(Vec3(0, 0, 0), Vec3(1, 1, 1), red, 0.04, {}, true);
		kit.rod(Vec3(0, 0, 0), Vec3(0, 3, 0), 0.1, blue);
		kit.rod(Vec3(0, 0, 0), Vec3(0, 0.0005, 0), 0.1, blue);  // too short to be there
		kit.commit(under);
		return std::pair(kit.is_replay(), kit.occluders.size());
	};
	Node first, second;
	EXPECT_EQ(build(first), std::pair(false, size_t(1)));
	EXPECT_EQ(build(second), std::pair(true, size_t(1)));
	std::vector<MeshNode*> once = parts_of(first), again = parts_of(second);
	ASSERT_EQ(once.size(), 3u);  // two materials and their shadow
	ASSERT_EQ(again.size(), 3u);
	for (int i = 0; i < 3; ++i) {
		EXPECT_EQ(once[i]->mesh(), again[i]->mesh());
		EXPECT_EQ(once[i]->shadow, i < 2 ? Drawn::NO_SHADOW : Drawn::ONLY_SHADOW);
	}
	EXPECT_EQ(once[1]->mesh()->positions.size(), 6u * 11);
}

TEST(Kit, BoxesThatDarkenFollowTheirTurn) {
	Kit kit;
	kit.offset = Vec3(10, 0, 0);
	kit.box(Vec3(-2, -1, -1), Vec3(2, 1, 1), nullptr, 0.04, {turned(Vec3(0, PI / 2, 0)), Vec3(0, 5, 0)}, true);
	ASSERT_EQ(kit.occluders.size(), 1u);
	// The quarter turn swaps x and z, so half sizes (2, 1, 1) become (1, 1, 2). The centre moves
	// by (0, 5, 0) and the kit's offset to (10, 5, 0), which puts the lowest corner at (9, 4, -2).
	Vec3 expected_corner(9, 4, -2), expected_size(2, 2, 4);
	EXPECT_LT(glm::distance(kit.occluders[0].corner, expected_corner), 1e-5);
	EXPECT_LT(glm::distance(kit.occluders[0].size, expected_size), 1e-5);
}

TEST(Kit, ARepeatedPointOfAProfileIsAHardCrease) {
	Kit::Batch batch;
	Kit::append_lathe(batch, {{0, 0}, {1, 0}, {1, 0}, {1, 2}}, 8, {}, 0.5);
	// Eight sides need nine columns, as the seam is there twice. The two equal points have no band
	// between them, which leaves two bands of 8 squares.
	EXPECT_EQ(batch.verts.size(), 4u * 9);
	EXPECT_EQ(batch.indices.size(), 2u * 8 * 6);
	expect_faces_outward(batch);
	// Vertex 9 begins the first of the equal points and belongs to the floor; vertex 18 begins the
	// second and belongs to the wall.
	EXPECT_LT(glm::distance(batch.normals[9], Vec3(0, -1, 0)), 1e-5);
	EXPECT_LT(glm::distance(batch.normals[18], Vec3(1, 0, 0)), 1e-5);
}
