/*
 * Tests the kit that things are made with: distance functions, collision hulls, profiles and
 * outlines, and the meshing of solids. The mesh tests build into a B and then read its corners,
 * normals, colours and indices directly. loose_edges() is their common test for a closed surface.
 * The Snowman puts the parts together as a whole thing, from listed pieces to a lifted mesh.
 */
#include "src/prizes/things/kit/kit.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

using namespace SkinKit;
using namespace MeshKit;

namespace {

constexpr Color RED(0.9, 0.1, 0.1), GREEN(0.1, 0.9, 0.1);

void expect_at(const Vec3& point, const Vec3& expected) { EXPECT_LT(glm::distance(point, expected), 1e-6) << point.x << " " << point.y << " " << point.z; }

// Edges where the mesh is open, or where one triangle looks another way than the next.
int loose_edges(const B& b) {
	// Corners are told apart by place, not by index, since one place may have several corners with
	// other normals or colours. Rounding to a ten-thousandth makes them equal.
	auto place = [&](uint32_t corner) {
		Vec3 p = b.verts[corner] * 1e4;
		return std::array{rounded(p.x), rounded(p.y), rounded(p.z)};
	};
	std::map<std::set<std::array<int64_t, 3>>, int> there_and_back;
	for (size_t i = 0; i < b.indices.size(); i += 3)
		for (int k = 0; k < 3; ++k) {
			const auto from = place(b.indices[i + k]), to = place(b.indices[i + (k + 1) % 3]);
			// Both directions of an edge share one key and cancel out: a closed mesh sums to 0, an
			// open edge to 1 or -1, and two neighbours wound against each other to 2 or -2. Edges
			// shorter than the rounding have no direction and are left out.
			if (from != to) there_and_back[{from, to}] += from < to ? 1 : -1;
		}
	return std::ranges::count_if(there_and_back, [](const auto& edge) { return edge.second != 0; });
}

}  // namespace

TEST(ThingKits, SolidsTellHowFarTheirSurfaceIs) {
	// A quarter turn about z lays a cylinder along x. The point 0.8 above it is then 0.5 from its
	// side (radius 0.3), where the upright one has its top only 0.3 away.
	const Basis lying = turned(Vec3(0, 0, 1), PI / 2);
	// Distances are negative inside. For the round corner, the inner box ends at 0.3, so the point
	// is 0.3 and 0.4 beyond it on two axes: 0.5, less the rounding of 0.1, is 0.4.
	struct { const char* what; Solid solid; Vec3 at; double distance; } cases[] = {
		{"above a ball", sd_sphere({0, 1, 0}, 0.5), {0, 2, 0}, 0.5},
		{"in an ellipsoid's very middle", sd_ellipsoid({1, 0, 0}, {0.5, 0.5, 0.5}), {1, 0, 0}, -0.499},
		{"beside a box", sd_box({0, 0, 0}, {0.4, 0.2, 0.2}, 0.1), {0.9, 0, 0}, 0.5},
		{"off a box's round corner", sd_box({0, 0, 0}, {0.4, 0.4, 0.4}, 0.1), {0.6, 0.7, 0.3}, 0.4},
		{"beyond a capsule's end", sd_capsule({0, 0, 0}, {1, 0, 0}, 0.1), {1.5, 0, 0}, 0.4},
		{"by a capsule without length", sd_capsule({1, 0, 0}, {1, 0, 0}, 0.1), {1, 0.5, 0}, 0.4},
		{"at a cone's thick end", sd_cone({0, 0, 0}, {0, 1, 0}, 0.3, 0.1), {0, -1, 0}, 0.7},
		{"at its thin end", sd_cone({0, 0, 0}, {0, 1, 0}, 0.3, 0.1), {0, 2, 0}, 0.9},
		{"in a ring's hole", sd_torus({0, 0, 0}, 0.5, 0.1), {0, 0, 0}, 0.4},
		{"on top of a cylinder", sd_cyl({0, 0, 0}, 0.3, 0.5, 0.05), {0, 0.8, 0}, 0.3},
		{"on top of one that lies", sd_cyl({0, 0, 0}, 0.3, 0.5, 0.05, lying), {0, 0.8, 0}, 0.5},
		{"above what was turned", sd_spun([](double y) { return 0.2 + 0.1 * y; }, 0, 1), {0, 1.5, 0}, 0.5},
		{"on its slope", sd_spun([](double y) { return 0.2 + 0.1 * y; }, 0, 1), {0.25, 0.5, 0}, 0},
		{"beside a plate", sd_plate({{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}, 0, 0.1), {1.5, 0, 0}, 0.5},
		{"on the far side of a mirrored ball", mirrored(sd_sphere({0, 0, 1}, 0.5), 2), {0, 0, -2}, 0.5},
	};
	for (const auto& [what, solid, at, distance] : cases) EXPECT_NEAR(solid(at), distance, 1e-5) << what;
	// One point makes no link, so there is no surface to be near.
	EXPECT_EQ(sd_chain({{0, 0, 0}}, 0.1)({0, 0, 0}), std::numeric_limits<double>::infinity());
	// Times 10, both points fall into the cell 1, 2, 3, and a cell has one value.
	EXPECT_EQ(hash3({0.11, 0.21, 0.31}, 10), hash3({0.19, 0.29, 0.39}, 10));
}

// The order and the places of hull points are part of the boards' rules.
TEST(ThingKits, CollisionHullsListTheirPointsInOrder) {
	// A rod of 12 sides steps by TAU / 12 and starts half a step off the axis. A frustum starts
	// right on it, at 1 + 0.3 = 1.3 below.
	const double half_step = TAU / 24;
	auto points = [](const Part& part) { return part.shape->points(); };
	ASSERT_EQ(points(rod_hull(0, 0.2, 0.5)).size(), 24u);
	expect_at(points(rod_hull(0, 0.2, 0.5))[0], Vec3(-0.5, 0.2 * std::cos(half_step), 0.2 * std::sin(half_step)));
	// Points come in pairs, one from each end at the same angle, so index 1 is the far end, here
	// with its own radius of 0.1.
	expect_at(points(rod_hull(0, 0.2, 0.5, {0, 0, 0}, 12, 0.1))[1], Vec3(0.5, 0.1 * std::cos(half_step), 0.1 * std::sin(half_step)));
	EXPECT_EQ(points(disc_hull(0.36, 0.11, {0, 0, 0}, 16)).size(), 32u);
	ASSERT_EQ(points(hull_frustum(0.3, -0.5, 0.1, 0.5)).size(), 24u);
	expect_at(points(hull_frustum(0.3, -0.5, 0.1, 0.5, 12, {1, 0, 0}))[0], {1.3, -0.5, 0});
	expect_at(points(hull_frustum(0.3, -0.5, 0.1, 0.5, 12, {1, 0, 0}))[1], {1.1, 0.5, 0});
	ASSERT_EQ(points(hull_ellipsoid({0.3, 0.2, 0.1})).size(), 52u);
	expect_at(points(hull_ellipsoid({0.3, 0.2, 0.1}))[51], {0, -0.2, 0});
	// Lifting adds to the height only: -0.31 + 0.2 = -0.11, and the turn stays.
	auto lifted = lift_parts({box_part({1, 1, 1}, {0, -0.31, 0}, turned(Vec3(0, 1, 0), 1))}, 0.2);
	expect_at(lifted[0].at.origin, {0, -0.11, 0});
	EXPECT_EQ(lifted[0].at.basis, turned(Vec3(0, 1, 0), 1));
}

TEST(ThingKits, ProfilesAndPathsPassThroughTheirPoints) {
	const Profile profile = {{0, 0.1}, {1, 0.3}, {2, 0.2}};
	// Between two points the radius runs straight, so 0.5 gives 0.2, halfway from 0.1 to 0.3.
	// Beyond the ends the last radius holds.
	for (auto [y, r] : {std::pair(-1.0, 0.1), {0.5, 0.2}, {1.0, 0.3}, {1.5, 0.25}, {3.0, 0.2}}) EXPECT_NEAR(prof(profile, y), r, 1e-6) << y;
	// One span becomes four steps. A Catmull-Rom curve with doubled end points gives these values:
	// at a quarter, (0.25 + 3 * 0.0625 - 2 * 0.015625) / 2 = 13/64.
	Points path = smooth({{0, 0, 0}, {1, 0, 0}});
	ASSERT_EQ(path.size(), 5u);
	for (auto [at, x] : {std::pair(0, 0.0), {1, 13 / 64.0}, {2, 0.5}, {3, 51 / 64.0}, {4, 1.0}}) EXPECT_NEAR(path[at].x, x, 1e-6);
	EXPECT_EQ(smooth({{1, 2, 3}}).size(), 1u);
	EXPECT_LT(glm::distance(star(5, 0.4, 0.2)[0], Vec2(0, 0.4)), 1e-6);
	B b;
	spin(b, turned_by(profile), 0, 2, 4, 40);
	EXPECT_EQ(b.verts.size(), 360u);
}

// A gingerbread man's armpit doesn't see his middle.
TEST(ThingKits, OutlinesOfAnyFormAreFilledAndClosed) {
	B b;
	// A U whose notch is 1.6 wide and 1.8 deep. Triangles fanned out from its middle would cover
	// the notch and make the front larger than 4 - 2.88 = 1.12.
	extrude(b, {{-1, -1}, {1, -1}, {1, 1}, {0.8, 1}, {0.8, -0.8}, {-0.8, -0.8}, {-0.8, 1}, {-1, 1}}, 0.1);
	EXPECT_EQ(loose_edges(b), 0);
	double front = 0;
	for (size_t i = 0; i < b.indices.size(); i += 3) {
		Vec3 p = b.verts[b.indices[i]], q = b.verts[b.indices[i + 1]], r = b.verts[b.indices[i + 2]];
		if (b.normals[b.indices[i]].z > 0.9) front += glm::length(glm::cross(q - p, r - p)) / 2;
	}
	EXPECT_NEAR(front, 4 - 1.6 * 1.8, 1e-5);
}

TEST(ThingKits, ALineAroundAPieceIsSeenFromWithinOnly) {
	B b;
	line_around(b, [&] { blob(b, {0, 0, 0}, Vec3(0.3)); });
	for (size_t i = 0; i < b.indices.size(); i += 3) {
		const Vec3 p = b.verts[b.indices[i]], way = glm::cross(b.verts[b.indices[i + 1]] - p, b.verts[b.indices[i + 2]] - p);
		// The blob is centred on the origin, so p points outwards. Here the cross product does
		// too, the reverse of a face seen from outside.
		EXPECT_GE(glm::dot(way, p), -1e-9);  // clockwise is seen
		EXPECT_LT(glm::dot(b.normals[b.indices[i]], p), 0);
	}
}

// However coarse its cells are, colours meet where the rule says, and nothing else gets a corner there.
TEST(ThingKits, ColoursOfASkinMeetInASharpLine) {
	B b(2);
	solid(b, {{sd_sphere({0, 0, 0}, 0.3), gloss([](const Vec3& p) { return p.y > 0.0123 ? RED : GREEN; })}}, {Vec3(-0.4), Vec3(0.8)}, 0.05);
	EXPECT_EQ(loose_edges(b), 0);
	int on_the_line = 0;
	for (size_t i = 0; i < b.verts.size(); ++i) {
		// Corners are scaled by the size of the B, 2 here, while the colour rule works in unscaled
		// places.
		double above = b.verts[i].y / b.size - 0.0123;
		// A corner on the line may have either colour, so it is only counted; the count shows that
		// the mesh was really split along the line.
		if (std::abs(above) < 0.001) ++on_the_line;
		else EXPECT_EQ(b.colors[i].r > b.colors[i].g, above > 0) << above;
	}
	EXPECT_GT(on_the_line, 40);
}

TEST(ThingKits, ACutShowsTheFirstPieceOrItsOwnLook) {
	for (bool own : {false, true}) {
		B b;
		// The cut takes away the whole white ball and a hollow of the box. Without a look of its
		// own the hollow must be red like the first piece.
		const Pieces pieces = {{sd_box({0, 0, 0}, {0.3, 0.3, 0.3}), vinyl(RED)}, {sd_sphere({0, 0.3, 0}, 0.1), vinyl(WHITE)},
		                       carved(sd_sphere({0, 0.3, 0}, 0.2), own ? LookAt(vinyl(GREEN)) : LookAt())};
		solid(b, pieces, {Vec3(-0.4), Vec3(0.8)}, 0.05, 0.01);
		int cut = 0;
		for (size_t i = 0; i < b.verts.size(); ++i) {
			// Only corners on the cutting ball count, and those near the box's top are left out,
			// where the rim of the hollow runs.
			if (b.verts[i].y > 0.28 || std::abs(glm::distance(b.verts[i], Vec3(0, 0.3, 0)) - 0.2) > 0.002) continue;
			EXPECT_EQ(b.colors[i].g > b.colors[i].r, own);
			++cut;
		}
		EXPECT_GT(cut, 20);
	}
}

// Where normals look everywhere, triangles that followed them would leave holes.
TEST(ThingKits, ThinRimsAndTightFoldsAreClosed) {
	B sheet, folded;
	// Shifting by a sine spoils the distance: its slope reaches 0.03 * 20 = 0.6, so the value may
	// grow 1.17 times too fast. The factor 0.7 brings that below 1.
	auto wavy = [](const Vec3& p) { return 0.7 * sd_cyl({0, 0.03 * std::sin(20 * p.x), 0}, 0.3, 0.02)(p); };
	solid(sheet, {{wavy, vinyl(RED)}}, {Vec3(-0.4), Vec3(0.8)}, 0.03);
	EXPECT_EQ(loose_edges(sheet), 0);
	std::vector<B::Row> rows(2);
	// Each row runs around a flat sleeve, out on the front and back on the rear, 0.004 apart with
	// opposite normals.
	for (size_t i = 0; i < rows.size(); ++i)
		for (int side : {1, -1})
			for (int end : {-1, 1}) rows[i].push_back(folded.v({0.1 * end * side, 0.3 * i, 0.002 * side}, {0, 0, side}));
	folded.strip_rows(rows, true);
	// Four edges at each end, and none along the sides.
	EXPECT_EQ(loose_edges(folded), 8) << "its two open ends";
}

namespace {

// A thing with one collision ball and two pieces. The lift of 0.5 has to move both the parts and
// the mesh.
class Snowman : public SkinThing {
public:
	Snowman() : SkinThing({.lift = 0.5, .cell = 0.04}, {.id = "snowman"}) {}

protected:
	std::vector<Part> own_parts() const override { return {ball_part(0.3)}; }
	void pieces(Pieces& add) const override {
		add(ball({0, 0, 0}, 0.3), vinyl(WHITE));
		// The upper ball would reach 0.6 but is clipped at 0.5. The last 0 joins it to the lower
		// one without softness.
		add(ripple(clip(ball({0, 0.4, 0}, 0.2), {0, 0.5, 0}, {0, 1, 0}), {1, 0, 0}, 0.2, 0.01), vinyl(ramp(RED, GREEN, {0, 1, 0}, 0.2, 0.5)), 0);
	}
};

}  // namespace

TEST(ThingKits, AThingOfListedPiecesFindsItsRegionAndIsLifted) {
	Snowman snowman;
	expect_at(snowman.parts()[0].at.origin, {0, 0.5, 0});
	B b(2);
	snowman.build(b);
	EXPECT_EQ(loose_edges(b), 0);
	auto [low, high] = std::ranges::minmax(b.verts, {}, &Vec3::y);
	// The lower ball ends at -0.3 + 0.5 = 0.2 and the clipped top at 0.5 + 0.5 = 1.0; the wider
	// tolerance there leaves room for the ripple of 0.01.
	EXPECT_NEAR(low.y / 2, 0.2, 0.005);
	EXPECT_NEAR(high.y / 2, 1.0, 0.015);
}

// Two pieces that join without softness meet in one line, and each keeps its own slope up to it.
TEST(ThingKits, HardJoinsLeaveACleanEdge) {
	B b;
	solid(b, {{sd_sphere({0, 0, 0}, 0.3), vinyl(RED)}, {sd_cyl({0, 0, 0}, 0.1, 0.5), vinyl(RED), 0}}, {Vec3(-0.55), Vec3(1.1)}, 0.05);
	EXPECT_EQ(loose_edges(b), 0);
	// The cylinder of radius 0.1 leaves the ball of radius 0.3 at this height, about 0.283, above
	// and below.
	const double edge = std::sqrt(0.3 * 0.3 - 0.1 * 0.1);
	int upright = 0, sloping = 0;
	for (size_t i = 0; i < b.verts.size(); ++i) {
		const Vec3& p = b.verts[i];
		if (std::abs(std::abs(p.y) - edge) > 1e-3 || std::abs(std::hypot(p.x, p.z) - 0.1) > 1e-3) continue;
		(std::abs(b.normals[i].y) < 0.01 ? upright : sloping) += 1;
	}
	EXPECT_GT(upright, 20);
	// Places on the edge have one corner for the cylinder, with a level normal, and one for the
	// ball, so both kinds are equally many.
	EXPECT_EQ(upright, sloping);
}
