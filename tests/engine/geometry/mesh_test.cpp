/*
 * Checks meshes by measuring them instead of comparing lists of corners: whether the surface is
 * closed, which volume it holds and how well its normals agree with its triangles. Triangles run
 * clockwise seen from outside and the measures rely on it, so a body turned inside out has a
 * negative volume. That volume means something only for a closed surface, which is why the two are
 * mostly checked together. The same measures serve ready shapes, simplified forms, appended meshes
 * and raised letters, while files are checked by reading back what was written.
 */
#include "engine/geometry/letters.h"

#include <gtest/gtest.h>

#include <map>

namespace {

// Orders by x, then y, then z, without any tolerance: corners meet only where their coordinates
// are exactly equal.
struct Less {
	bool operator()(const Vec3& a, const Vec3& b) const { return std::tie(a.x, a.y, a.z) < std::tie(b.x, b.y, b.z); }
};

// Every side of a triangle that no neighbour shares, the other way round.
int open_sides(const Mesh& mesh) {
	std::map<Vec3, int, Less> places;
	// A place that is already known keeps its first number. Corners doubled for the sake of their
	// normals or uv thus count as one, and a hard edge is no gap.
	auto place = [&](uint32_t index) { return places.try_emplace(mesh.positions[index], places.size()).first->second; };
	std::map<std::pair<int, int>, int> sides;
	for (size_t i = 0; i < mesh.indices.size(); i += 3)
		for (int k = 0; k < 3; ++k) {
			int a = place(mesh.indices[i + k]), b = place(mesh.indices[i + (k + 1) % 3]);
			// A neighbour that runs the right way uses the same side from b to a and brings both
			// counts back to zero. A triangle on its own leaves three sides open; a neighbour that
			// runs the wrong way leaves a count of two.
			++sides[{a, b}];
			--sides[{b, a}];
		}
	return std::count_if(sides.begin(), sides.end(), [](const auto& side) { return side.second > 0; });
}

// Above zero when its triangles run clockwise seen from outside.
double volume(const Mesh& mesh) {
	double sum = 0;
	for (size_t i = 0; i < mesh.indices.size(); i += 3) {
		glm::dvec3 a = mesh.positions[mesh.indices[i]], b = mesh.positions[mesh.indices[i + 1]], c = mesh.positions[mesh.indices[i + 2]];
		// Adds the signed volume of the tetrahedron between the triangle and the origin. Parts
		// outside the body cancel out, so the origin may lie anywhere as long as the surface is
		// closed.
		sum += glm::dot(a, glm::cross(c, b)) / 6;
	}
	return sum;
}

// The worst agreement between a triangle's own front and its corners' normals: 1 is perfect.
double normals_agree(const Mesh& mesh) {
	double worst = 1;
	for (size_t i = 0; i < mesh.indices.size(); i += 3) {
		uint32_t a = mesh.indices[i], b = mesh.indices[i + 1], c = mesh.indices[i + 2];
		// The third corner comes first in the product because the triangles run clockwise; the
		// other order would give the back. A mesh without triangles passes with 1.
		Vec3 front = normalized(glm::cross(mesh.positions[c] - mesh.positions[a], mesh.positions[b] - mesh.positions[a]));
		for (uint32_t corner : {a, b, c}) worst = std::min<double>(worst, glm::dot(front, mesh.normals[corner]));
	}
	return worst;
}

void expect_near(const Vec3& a, const Vec3& b) { EXPECT_LT(glm::length(a - b), 1e-5) << a.x << " " << a.y << " " << a.z; }

// Runs counterclockwise with y pointing up, or clockwise when backwards, which is how the rows
// below make a hole.
Contours square(double size, double x = 0, bool backwards = false) {
	std::vector<Vec2> round{{x, 0}, {x + size, 0}, {x + size, size}, {x, size}};
	if (backwards) std::reverse(round.begin(), round.end());
	return {round};
}

Contours operator+(Contours a, const Contours& b) {
	a.insert(a.end(), b.begin(), b.end());
	return a;
}

Contours moved(Contours contours, const Vec2& by) {
	for (auto& contour : contours)
		for (Vec2& p : contour) p += by;
	return contours;
}

}  // namespace

TEST(Mesh, ReadyShapesAreClosedAndRunClockwiseSeenFromOutside) {
	struct Row {
		const char* name;
		MeshRef mesh;
		double volume;  // of the true body; the mesh has corners
	};
	// The volumes show what the arguments mean. The capsule's 2 is its whole height: caps of
	// radius 0.5 leave a cylinder of height 1, so PI * 0.25 plus a ball of PI / 6. The torus takes
	// its inner and outer radius: a tube of radius 0.5 around a ring of 1.5 holds 2 * PI² * 1.5 *
	// 0.25. The tapered cylinder holds PI * 3 / 3 * (1 + 2 + 4).
	for (const Row& row : {
			 Row{"box", Mesh::box({1, 2, 3}), 6},
			 Row{"sphere", Mesh::sphere(0.5), PI / 6},
			 Row{"cylinder", Mesh::cylinder(0.5, 0.5, 2), PI / 2},
			 Row{"tapered cylinder in rings", Mesh::cylinder(1, 2, 3, 64, 5), PI * 7},
			 Row{"cone", Mesh::cylinder(0, 1, 3, 64), PI},
			 Row{"capsule", Mesh::capsule(0.5, 2, 48), PI * (0.25 + 1 / 6.0)},
			 Row{"ball-like capsule", Mesh::capsule(0.5, 1, 48), PI / 6},
			 Row{"torus", Mesh::torus(1, 2), PI * PI * 0.75},
		 }) {
		SCOPED_TRACE(row.name);
		const Mesh& mesh = *row.mesh;
		EXPECT_EQ(open_sides(mesh), 0);
		EXPECT_NEAR(volume(mesh) / row.volume, 1, 0.04);
		EXPECT_GT(normals_agree(mesh), 0.9);
		EXPECT_EQ(mesh.uv.size(), mesh.positions.size());
	}
}

TEST(Mesh, FlatShapesShowTheirFrontWhereTheyLook) {
	struct Row {
		const char* name;
		MeshRef mesh;
		Vec3 looks;
	};
	for (const Row& row : {
			 Row{"plane", Mesh::plane({2, 3}), {0, 1, 0}},
			 Row{"quad", Mesh::quad({2, 3}), {0, 0, 1}},
			 Row{"disc", Mesh::disc(1), {0, 1, 0}},
		 }) {
		SCOPED_TRACE(row.name);
		EXPECT_FLOAT_EQ(normals_agree(*row.mesh), 1);
		for (const Vec3& normal : row.mesh->normals) EXPECT_EQ(normal, row.looks);
	}
}

TEST(Mesh, TangentsFollowThePictureOnEveryShape) {
	for (const MeshRef& mesh : {Mesh::box({1, 2, 3}), Mesh::sphere(1, 64, 32), Mesh::cylinder(1, 2, 3, 64), Mesh::torus(1, 2, 64, 64)}) {
		Mesh found;
		found.append(*mesh);
		// Works the tangents out anew on a copy, to compare them with those the shape was made
		// with.
		found.find_tangents();
		double worst = 1;
		for (size_t i = 0; i < mesh->positions.size(); ++i) {
			// On the axis the picture's direction is not settled by the position, so there the
			// tangent need only be at right angles to the normal.
			bool pole = std::hypot(mesh->positions[i].x, mesh->positions[i].z) < 1e-3;
			if (!pole) worst = std::min<double>(worst, glm::dot(Vec3(found.tangents[i]), Vec3(mesh->tangents[i])));
			ASSERT_NEAR(glm::dot(Vec3(mesh->tangents[i]), mesh->normals[i]), 0, 1e-5);
			ASSERT_TRUE(pole || found.tangents[i].w == mesh->tangents[i].w);
		}
		EXPECT_GT(worst, 0.99);
	}
}

// Closed and as large as the thing itself, in far fewer triangles, whatever parted its corners.
TEST(Mesh, AShapeForShadowsKeepsTheOuterForm) {
	// Three separate balls in one mesh: the simpler shape must neither join them nor lose one.
	const auto many = std::make_shared<Mesh>();
	for (int i = 0; i < 3; ++i) many->append(*Mesh::sphere(0.3), Transform::at({i * 2.0, 0, 0}));
	for (const MeshRef& mesh : {Mesh::box({1, 2, 3}), Mesh::sphere(0.5), Mesh::cylinder(0.5, 0.5, 0.14, 36), many}) {
		const MeshRef shape = mesh->shape(0.01);
		EXPECT_EQ(open_sides(*shape), 0);
		EXPECT_NEAR(volume(*shape) / volume(*mesh), 1, 0.06);
		// A closed box needs twelve triangles, which are 36 indices, so nothing is asked of a mesh
		// that is already that small.
		EXPECT_LE(shape->indices.size(), std::max<size_t>(36, mesh->indices.size() * 2 / 3));
		EXPECT_TRUE(shape->normals.empty());
		Vec3 low, high, shape_low, shape_high;
		mesh->bounds(low, high);
		shape->bounds(shape_low, shape_high);
		EXPECT_LT(glm::length(low - shape_low) + glm::length(high - shape_high), 0.05);
	}
	// An empty mesh gives an empty shape, not a null reference.
	EXPECT_TRUE(Mesh().shape(0.01)->indices.empty());
}

TEST(Mesh, TheSimplestFormThatNobodyTellsApartStandsIn) {
	Mesh mesh;
	// The boxes differ just to be told apart; what counts is how far each form strays.
	for (double strays : {0.1, 0.5}) mesh.simpler.push_back({strays, Mesh::box(Vec3(1, 1, strays))});
	// The coarsest form that strays no further than allowed is chosen, and the limit itself is
	// allowed: 0.09 leaves the mesh itself, 0.1 and 0.4 give the first form, 9 the second.
	for (const auto& [stray, form] : {std::pair(0.0, -1), {0.09, -1}, {0.1, 0}, {0.4, 0}, {9.0, 1}})
		EXPECT_EQ(&mesh.within(stray), form < 0 ? &mesh : mesh.simpler[form].mesh.get()) << stray;
}

TEST(Mesh, RoundFacesAreFilledOnceWhicheverWayTheyRun) {
	for (int corners : {3, 4, 7, 16, 20, 36})
		for (bool backwards : {false, true}) {
			Mesh face;
			for (int i = 0; i < corners; ++i) face.positions.emplace_back(std::cos(TAU * i / corners), std::sin(TAU * i / corners), 0);
			face.fill_round(0, corners, backwards);
			EXPECT_EQ(face.indices.size(), 3u * (corners - 2));
			double area = 0;
			for (size_t i = 0; i < face.indices.size(); i += 3) {
				const Vec3 &a = face.positions[face.indices[i]], &b = face.positions[face.indices[i + 1]], &c = face.positions[face.indices[i + 2]];
				area += glm::cross(b - a, c - a).z / 2;
			}
			// A regular polygon in the unit circle has the area n / 2 * sin(TAU / n), 2 for four
			// corners. The sum is signed, so it also tells the direction, and a spot filled twice
			// would make it too large.
			EXPECT_NEAR(area, (backwards ? -1 : 1) * corners / 2.0 * std::sin(TAU / corners), 1e-5);
		}
}

TEST(Mesh, NormalsAreSmoothWhereFacesShareCornersAndFlatWhereNot) {
	Mesh shared;
	shared.positions = {{-1, -1, -1}, {1, -1, -1}, {-1, 1, -1}, {1, 1, -1}, {-1, -1, 1}, {1, -1, 1}, {-1, 1, 1}, {1, 1, 1}};
	// The faces are split unevenly on purpose of the check: corner 0 has one triangle in the back
	// face but two in the left and two in the lower one. Counting triangles or their areas would
	// tilt its normal to (-2, -2, -1); the expected diagonal needs the angles at the corner as
	// weights.
	shared.indices = {4, 6, 7, 4, 7, 5, 1, 3, 2, 1, 2, 0, 5, 7, 3, 5, 3, 1, 0, 2, 6, 0, 6, 4, 6, 2, 3, 6, 3, 7, 0, 4, 5, 0, 5, 1};
	ASSERT_GT(volume(shared), 0);
	shared.find_normals();
	for (int i = 0; i < 8; ++i) expect_near(shared.normals[i], normalized(shared.positions[i]));
	MeshRef box = Mesh::box({1, 2, 3});
	std::vector<Vec3> flat = box->normals;
	// The box has separate corners for its faces, so working its normals out again must leave them
	// flat.
	box->find_normals();
	for (size_t i = 0; i < flat.size(); ++i) expect_near(box->normals[i], flat[i]);
}

// Squashed, turned, mirrored: the light must still fall on it from the right side.
TEST(Mesh, AppendedMeshesKeepTheirFrontsAndNormalsUnderAnyPlacement) {
	// The last two scales have an odd number of negative factors and mirror the ball. Mirroring
	// reverses the triangles, so append has to turn them back or the volume would be negative.
	for (const Vec3& scale : {Vec3(1, 1, 1), Vec3(3, 0.2, 1), Vec3(-1, 1, 1), Vec3(-2, -0.5, -1)}) {
		Mesh mesh;
		mesh.append(*Mesh::sphere(1, 64, 32), {scaled(turned(Vec3(0.3, 1, 0.2)), scale), {5, 0, 0}});
		EXPECT_GT(volume(mesh), 0);
		EXPECT_GT(normals_agree(mesh), 0.7);
		EXPECT_EQ(open_sides(mesh), 0);
	}
}

TEST(Mesh, ColumnsThatOnlyOneOfTwoMeshesHasAreFilledUp) {
	Mesh mesh;
	mesh.append(*Mesh::quad({1, 1}));
	Mesh other;
	other.append(*Mesh::quad({1, 1}));
	other.colors.assign(4, Vec4(0.5));
	mesh.append(other);
	// The first quad came without colours and is filled up with white once a coloured one joins
	// it; the third, added later, is filled up likewise.
	EXPECT_EQ(mesh.colors[0], Vec4(1));
	EXPECT_EQ(mesh.colors[7], Vec4(0.5));
	mesh.append(*Mesh::quad({1, 1}));
	EXPECT_EQ(mesh.colors.size(), 12u);
	// The quad's own last index, 3, is moved on by the eight corners before it.
	EXPECT_EQ(mesh.indices.back(), 11u);
}

TEST(Mesh, APlainBoxKnowsItsSize) {
	MeshRef box = Mesh::box({1, 2, 0.08});
	EXPECT_EQ(box->box_size(), Vec3(1, 2, 0.08));
	EXPECT_FALSE(Mesh::sphere(1)->box_size());
	// Once anything is appended the size must be forgotten, or the mesh would still pass for a
	// plain box.
	box->append(*Mesh::box({1, 1, 1}));
	EXPECT_FALSE(box->box_size());
}

// How far any of these lies from its counterpart.
template <class V>
double furthest(const std::vector<V>& a, const std::vector<V>& b) {
	// Different counts are infinitely far apart, so a lost column fails whatever the limit is.
	double most = a.size() == b.size() ? 0 : INFINITY;
	for (size_t i = 0; i < a.size() && i < b.size(); ++i) most = std::max<double>(most, glm::distance(a[i], b[i]));
	return most;
}

TEST(Mesh, ComesBackFromItsFileWithoutAVisibleChange) {
	MeshRef mesh = Mesh::torus(1, 2, 64, 48);
	// Awkward columns: two are constant and outside 0 to 1, so their range has no width, one holds
	// only 0 and 1, and one varies.
	for (const Vec3& at : mesh->positions) mesh->colors.emplace_back(1.75, -3, at.y > 0, at.x);
	std::string bytes = mesh->write();
	// As plain floats the positions, normals, tangents and colours alone would take 56 bytes a
	// corner.
	EXPECT_LT(bytes.size(), mesh->positions.size() * 20);
	MeshRef back = Mesh::read(bytes);
	ASSERT_TRUE(back);
	EXPECT_EQ(back->indices, mesh->indices);
	EXPECT_EQ(back->uv2.size(), 0u);
	EXPECT_LT(furthest(back->positions, mesh->positions), 1e-4);
	EXPECT_LT(furthest(back->normals, mesh->normals), 1e-3);
	EXPECT_LT(furthest(back->tangents, mesh->tangents), 1e-3);
	EXPECT_LT(furthest(back->colors, mesh->colors), 1e-4);
	EXPECT_LT(furthest(back->uv, mesh->uv), 1e-4);
	for (size_t i = 0; i < mesh->colors.size(); ++i) ASSERT_EQ(Vec3(back->colors[i]), Vec3(mesh->colors[i]));  // ends of a range are exact
	EXPECT_TRUE(Mesh::read(Mesh().write()));
}

// Its colours stay where they are, in its file, too.
TEST(Mesh, IsSimplerFromAfar) {
	MeshRef ball = Mesh::sphere(1, 64, 32);
	// The upper half is red and the lower black, with a sharp border at the equator.
	for (const Vec3& at : ball->positions) ball->colors.emplace_back(at.y > 0, 0, 0, 1);
	ball->simplify({0.005, 0.02});
	for (const MeshRef& mesh : {ball, Mesh::read(ball->write())}) {
		SCOPED_TRACE(mesh == ball ? "made" : "read");
		ASSERT_EQ(mesh->simpler.size(), 2u);
		size_t before = ball->indices.size();
		for (const auto& [strays, form] : mesh->simpler) {
			// Each form must save more than a quarter of the triangles of the one before it.
			EXPECT_LT(form->indices.size() * 4, before * 3);
			before = form->indices.size();
			for (size_t i = 0; i < form->indices.size(); i += 3) {
				const uint32_t a = form->indices[i], b = form->indices[i + 1], c = form->indices[i + 2];
				// A flat triangle cuts below the round surface, here by less than three times the
				// distance the form may stray: 0.015 and 0.06.
				EXPECT_GT(glm::length((form->positions[a] + form->positions[b] + form->positions[c]) / 3.0f), 1 - 3 * strays);
				// A triangle between the two colours may lie only near the equator; elsewhere the
				// colours would have wandered.
				if (form->colors[a] != form->colors[b]) { EXPECT_LT(std::abs(form->positions[a].y), 0.1); }
			}
		}
	}
}

TEST(Mesh, BrokenFilesAreRefused) {
	MeshRef mesh = Mesh::torus(1, 2, 5, 4);
	const std::string bytes = mesh->write();
	for (size_t length = 0; length < bytes.size(); ++length) ASSERT_FALSE(Mesh::read(bytes.substr(0, length)));
	// Writing doesn't check the mesh, so reading has to refuse an index beyond the corners, a
	// column of the wrong length and a position that is not finite.
	mesh->indices[4] = 1000;
	EXPECT_FALSE(Mesh::read(mesh->write()));
	mesh = Mesh::quad({1, 1});
	mesh->uv.pop_back();
	EXPECT_FALSE(Mesh::read(mesh->write()));
	mesh = Mesh::quad({1, 1});
	mesh->positions[2].y = INFINITY;
	EXPECT_FALSE(Mesh::read(mesh->write()));
}

// A letter is as big as its outline without its holes, and a watertight body when it is raised.
TEST(Letters, FillTheOutlineAndLeaveTheHoles) {
	Contours pentagram(1);
	// Steps of two fifths of a turn make the line cross itself. The pentagon in the middle is gone
	// round twice and still has to be filled, once.
	for (int i = 0; i < 5; ++i) pentagram[0].push_back(Vec2(std::sin(TAU * 2 * i / 5), std::cos(TAU * 2 * i / 5)));
	struct Row {
		const char* name;
		Contours contours;
		double area;
	};
	Contours hole = moved(square(2, 0, true), {1, 1});
	// Areas follow from the squares: the hole takes 4 from 16, and two strokes of 16 that share a
	// strip of 1 by 4 cover 28. The stroke over a hole adds just the 1 by 1 piece that lay in the
	// hole, 12 + 1.
	for (const Row& row : {
			 Row{"square", square(4), 16},
			 Row{"square the other way round", square(4, 0, true), 16},
			 Row{"one hole", square(4) + hole, 12},
			 Row{"an island in the hole", square(4) + hole + moved(square(1), {1.5, 1.5}), 13},
			 Row{"two letters", square(4) + hole + square(1, 6), 13},
			 Row{"holes in a row", square(9) + hole + moved(hole, {2.5, 0}) + moved(hole, {5, 0}) + moved(hole, {2.5, 4}), 65},
			 Row{"holes that touch at a corner", square(9) + hole + moved(hole, {2, 2}), 73},
			 Row{"an island that touches its hole", square(4) + hole + Contours{{{1, 2}, {2, 1}, {2.5, 2}, {2, 2.5}}}, 13.125},
			 Row{"a hole that touches the edge", square(4) + Contours{{{0, 2}, {2, 3}, {2, 1}}}, 14},
			 Row{"overlapping strokes", square(4) + square(4, 3), 28},
			 Row{"strokes that share a side", square(4) + square(4, 4), 32},
			 Row{"a stroke over a hole", square(4) + hole + square(2, 0), 13},
			 Row{"a line that crosses itself", pentagram, 1.12257},
			 Row{"points that say nothing", {{{0, 0}, {0, 0}, {2, 0}, {4, 0}, {4, 4}, {4, 4}, {0, 4}, {0, 0}}, {{1, 1}, {2, 2}}}, 16},
			 Row{"nothing", {}, 0},
		 }) {
		SCOPED_TRACE(row.name);
		Contours merged = Letters::merged(row.contours);
		std::vector<Vec2> points;
		// The indices from fill count through all contours in order, so the points are strung
		// together the same way.
		for (const auto& contour : merged) points.insert(points.end(), contour.begin(), contour.end());
		std::vector<uint32_t> filled = Letters::fill(merged);
		double area = 0;
		for (size_t i = 0; i < filled.size(); i += 3) {
			Vec2 a = points[filled[i]], b = points[filled[i + 1]] - a, c = points[filled[i + 2]] - a;
			double clockwise = (b.y * c.x - b.x * c.y) / 2;
			// Rules out triangles without area as well as those the wrong way round.
			EXPECT_GT(clockwise, 0);
			area += clockwise;
		}
		EXPECT_NEAR(area, row.area, 1e-4);

		MeshRef solid = Letters::extrude(row.contours, 0.5, 2);
		EXPECT_EQ(open_sides(*solid), 0);
		// Scaling by 0.5 leaves a quarter of the area, and the depth of 2 is not scaled. The
		// contours go in unmerged, overlaps included.
		EXPECT_NEAR(volume(*solid), row.area * 0.25 * 2, 1e-4);
		EXPECT_GT(normals_agree(*solid), 0.9);
	}
}

TEST(Letters, HolesWithoutOverlapsMayRunEitherWay) {
	// Eight points with one hole take 8 + 2 - 2 = 8 triangles, and the direction of the hole must
	// not change that.
	for (bool backwards : {false, true}) EXPECT_EQ(Letters::fill(square(4) + moved(square(2, 0, backwards), {1, 1})).size(), 8u * 3);
}

TEST(Letters, OutlinesKeepTheirCornersWhenTheyAreThinned) {
	Contours round(1);
	for (int i = 0; i < 64; ++i) round[0].emplace_back(std::cos(TAU * i / 64), std::sin(TAU * i / 64));
	// Ten chords of a unit circle stray from it by about 0.049, so a limit of 0.05 leaves room for
	// far fewer than 64 points.
	const Contours fewer = Letters::thinned(round, 0.05);
	EXPECT_LE(fewer[0].size(), 16u);
	EXPECT_GE(fewer[0].size(), 8u);
	Contours straight = {{{0, 0}, {1, 0}, {2, 0}, {2, 1}, {2, 2}, {1, 2}, {0, 2}, {0, 1}}};
	EXPECT_EQ(Letters::thinned(straight, 0.01)[0], square(2)[0]);
}
