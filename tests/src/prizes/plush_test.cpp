/*
 * Builds the mesh of each plush animal and holds it against its radii, a limit of triangles and
 * the winding of its faces. A last test asks PlushBuild alone for points and normals on a body's
 * skin.
 */
#include "src/prizes/plush/butter_art.h"
#include "src/prizes/plush/plush_kinds.h"
#include "src/prizes/prizes.h"

#include <gtest/gtest.h>

// Claws and chutes go by the radii; what stands out of them is soft.
TEST(Plush, EveryAnimalHasABodyOfItsSize) {
	ASSERT_EQ(PLUSH_KINDS.size(), Prizes::ids().size());
	for (Id animal : Prizes::ids()) {
		const Vec3 radii = ButterArt::radii(animal);
		const MeshRef mesh = ButterArt::plush_mesh(animal);
		EXPECT_EQ(mesh, ButterArt::plush_mesh(animal));
		Vec3 low, high;
		mesh->bounds(low, high);
		for (int axis = 0; axis < 3; ++axis) {
			// A full body spans twice its radius. The duck's 0.48 along x allows from 0.816 to
			// 1.86, which leaves room for what stands out.
			EXPECT_GT(high[axis] - low[axis], 1.7 * radii[axis]) << animal.text();
			EXPECT_LT(high[axis] - low[axis], 2 * radii[axis] + 0.9) << animal.text();
		}
		EXPECT_LT(mesh->indices.size() / 3, 5500u) << animal.text() << ": dozens of them lie in a heap";
		// The coarser mesh has to save more than 35% of the indices.
		EXPECT_LT(mesh->within(0.02).indices.size(), 0.65 * mesh->indices.size()) << animal.text() << ": from afar";
	}
	EXPECT_EQ(ButterArt::radii("duck"), Vec3(0.48, 0.38, 0.44));
}

// Front faces run clockwise seen from outside; a part inside out would show its back.
TEST(Plush, NoPartIsSewnInsideOut) {
	for (const PlushKind& kind : PLUSH_KINDS) {
		for (const double stray : {0.0, 0.02}) {
			const Mesh& mesh = ButterArt::plush_mesh(kind.animal)->within(stray);
			int wrong = 0;
			for (size_t i = 0; i < mesh.indices.size(); i += 3) {
				const uint32_t a = mesh.indices[i], b = mesh.indices[i + 1], c = mesh.indices[i + 2];
				const Vec3 across = glm::cross(mesh.positions[b] - mesh.positions[a], mesh.positions[c] - mesh.positions[a]);
				// With clockwise fronts the cross product points inwards, against the normals, so
				// a positive dot product marks a wrong triangle. The small threshold lets
				// collapsed ones pass.
				wrong += glm::dot(across, mesh.normals[a] + mesh.normals[b] + mesh.normals[c]) > 1e-7f;
			}
			EXPECT_EQ(wrong, 0) << kind.animal.text() << ", within " << stray;
		}
	}
}

TEST(Plush, ThingsSitOnTheSkin) {
	PlushBuild plush({0.5, 0.4, 0.45});
	for (const Vec3& toward : {Vec3(0, 0, 1), Vec3(1, 0.2, 0), Vec3(-0.4, 0.6, 0.7)}) {
		const Vec3 at = plush.on(toward);
		// Divided by the radii, the body becomes a ball of radius 1.
		EXPECT_NEAR(glm::length(at / plush.r), 1, 0.08);
		EXPECT_GT(glm::dot(glm::normalize(at), glm::normalize(toward)), 0.99);
		EXPECT_GT(glm::dot(plush.normal(at), at), 0);
	}
}
