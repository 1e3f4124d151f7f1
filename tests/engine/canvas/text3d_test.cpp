/*
 * Measures flat and raised text placed in a scene and checks that it lies centred on the origin,
 * that flat text is drawn again only after a real change, and that equal requests for raised text
 * share one mesh.
 */
#include "engine/canvas/text3d.h"

#include <gtest/gtest.h>

TEST(Text3D, IsCentredAndMeasuredInSceneUnits) {
	Text3D sign("", "TILT!\nAGAIN", 64, 0.01);
	sign.set_color({0.45, 2.1, 2.4});
	Vec2 extent = sign.extent();
	EXPECT_NEAR(extent.x, Font::plain().width("AGAIN", 64) * 0.01, 1e-4);
	EXPECT_NEAR(extent.y, Font::plain().line_height(64) * 2 * 0.01, 1e-4);
	Vec2 low(1e9f), high(-1e9f);
	for (const auto& v : sign.drawing().vertices) {
		low = glm::min(low, v.position), high = glm::max(high, v.position);
		// Blue stays at 2.4: a colour above 1 must not be clamped on its way into the vertices.
		EXPECT_EQ(v.color.b, 2.4f);
	}
	EXPECT_NEAR(low.x + high.x, 0, 8);
	// Vertices are in the drawing's own units, so the extent is divided by 0.01 before the two are
	// compared.
	EXPECT_NEAR(high.x - low.x, extent.x / 0.01, 20);
}

TEST(Text3D, DrawsAgainOnlyWhenSomethingChanged) {
	Text3D sign("", "x2");
	for (int i = 0; i < 3; ++i) sign.drawing();
	sign.set_text("x2");
	sign.drawing();
	EXPECT_EQ(sign.drawings(), 1);
	sign.set_text("x3");
	sign.drawing();
	EXPECT_EQ(sign.drawings(), 2);
}

TEST(SolidText, IsOneMeshForEachTextAndCentred) {
	MeshRef mesh = solid_text("VUVO · 8", 0.5, 0.1);
	// The references are compared, not the shapes, so an equal request must yield the same object.
	EXPECT_EQ(mesh, solid_text("VUVO · 8", 0.5, 0.1));
	EXPECT_NE(mesh, solid_text("VUVO · 8", 0.5, 0.2));
	EXPECT_NE(mesh, solid_text("VUVO · 8", 0.5, 0.1, Font::display()));
	Vec3 low, high;
	mesh->bounds(low, high);
	for (int axis = 0; axis < 3; ++axis) EXPECT_NEAR(low[axis] + high[axis], 0, 1e-4);
	EXPECT_NEAR(high.z - low.z, 0.1, 1e-5);
	EXPECT_NEAR(high.y - low.y, 0.5 * 0.76, 0.02);  // capitals
	// Seven gaps of 3/64 between the eight glyphs.
	EXPECT_NEAR(high.x - low.x, Font::plain().width("VUVO · 8", 0.5) + 7 * 3 * 0.5 / 64, 0.05);
}
