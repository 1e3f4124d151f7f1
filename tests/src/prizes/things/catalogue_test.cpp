/*
 * Holds the catalogue of things against the album and against their own collision boxes. The first
 * test compares order and membership, the second measures each built mesh, and the last checks
 * which way things are turned for show.
 */
#include "src/prizes/album_sets.h"
#include "src/prizes/things/things.h"

#include <gtest/gtest.h>

// Album prizes that are not things are skipped, so they may stand anywhere between.
TEST(Things, StandInTheOrderOfTheAlbum) {
	std::vector<Id> album, catalogue;
	for (const AlbumSets::Set& set : AlbumSets::FAMILIES)
		for (Id id : set.members)
			if (Things::has(id)) album.push_back(id);
	for (const auto& thing : Things::all()) {
		catalogue.push_back(thing->id);
		EXPECT_TRUE(std::ranges::count(AlbumSets::info(thing->set_id)->members, thing->id)) << thing->id.text();
		EXPECT_GE(thing->blurb.size(), 20u) << thing->id.text();
	}
	EXPECT_EQ(catalogue, album);
}

// What is seen must be what touches: on each side the mesh ends near where the solid parts do.
TEST(Things, FillTheirPartsAndAreLean) {
	for (const auto& thing : Things::all()) {
		SCOPED_TRACE(thing->id.text());
		const MeshRef mesh = Things::build_mesh(*thing);
		// Low starts above high, so that the first corner sets both.
		Vec3 low(1e9f), high(-1e9f);
		for (size_t i = 0; i < mesh->positions.size(); ++i) {
			low = glm::min(low, mesh->positions[i]);
			high = glm::max(high, mesh->positions[i]);
			EXPECT_NEAR(glm::length(mesh->normals[i]), 1, 0.01);
		}
		// Gaps are shares of the thing's size on each axis, and a mesh that ends too early fails
		// like one that sticks out.
		const Vec3 below = (low - thing->box.corner) / thing->size, above = (high - thing->box.corner - thing->box.size) / thing->size;
		for (int axis = 0; axis < 3; ++axis) EXPECT_LT(std::max(std::abs(below[axis]), std::abs(above[axis])), 0.12) << "xyz"[axis];
		EXPECT_LT(mesh->indices.size() / 3, 15000u);
	}
}

TEST(Things, AreShownFromTheFront) {
	const Vec3 nose(1, 0, 0);
	// The gnome's nose is at +x and has to be turned to +z; the duck needs no turn.
	EXPECT_LT(glm::distance(Things::def(Things::index_of("garden_gnome"))->facing() * nose, Vec3(0, 0, 1)), 1e-6);
	EXPECT_EQ(Things::def(Things::DUCK)->facing(), Basis(1.0f));
}
