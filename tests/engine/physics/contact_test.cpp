/*
 * Puts coins, balls and a plank through small scenes and checks when a body is told that it
 * touches another, how well collide measures the gap between two solids, and what rays, cast
 * shapes and overlap questions find. In the contact scenes a body of a CoinTable asks for reports,
 * the table ticks, and counted signals or touching() are compared. The gap test needs no table: it
 * places random pairs and holds collide against true_gap, a slow search written for that.
 */
#include "engine/base/random.h"
#include "engine/physics/collide.h"
#include "tests/engine/physics/table.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

// Told once when it begins, and again only after the two had parted.
TEST(Contacts, BeginOnce) {
	CoinTable table;
	table.metal = physics_material(0.24, 0.4, false, true);  // doesn't bounce
	RigidBody& coin = table.coin(Transform{turned(Vec3(0.2, 0, 0.1)), {0, 1, 0}});
	coin.report_contacts(2);
	int begun = 0;
	coin.touched.connect([&](Body& other) { begun += &other == table.bed; });
	table.seconds(2);
	EXPECT_EQ(begun, 1);
	EXPECT_THAT(coin.touching(), ElementsAre(Ref<Body>(table.bed)));
	coin.set_position({0, 1, 0});
	table.ticks(2);
	EXPECT_TRUE(coin.touching().empty());
	table.seconds(1);
	EXPECT_EQ(begun, 2);
}

// Not when a coin slides from one of its boxes to the next.
TEST(Contacts, WithABodyOfManyPartsBeginOnce) {
	CoinTable table;
	table.bed->free_now();
	auto bed = std::make_unique<StaticBody>();
	// Seventeen boxes, one deep each, with their tops at 0. From -5 the coin crosses the seams at
	// -4.5, -3.5, -2.5 and -1.5 before it is past -1, and none of them may count as a new touch.
	for (int i = -8; i <= 8; ++i) bed->add_shape(Shape::box({7, 1, 1}), Transform::at({0, -0.5, i}));
	table.tree.root().add(std::move(bed));
	RigidBody& coin = table.coin(Vec3(0, 0.07, -5));
	coin.report_contacts(2);
	coin.set_velocity({0, 0, 9});
	int begun = 0;
	coin.touched.connect([&](Body&) { ++begun; });
	table.seconds(1);
	EXPECT_GT(coin.position().z, -1);
	EXPECT_EQ(begun, 1);
}

// Even if the boxes around them still meet.
TEST(Contacts, EndWhenABodyIsPutALittleAside) {
	CoinTable table;
	auto ball = [&]<class B>(std::unique_ptr<B> body) -> B& {
		body->add_shape(Shape::ball(1));
		return table.tree.root().add(std::move(body));
	};
	ball(std::make_unique<StaticBody>()).set_position({0, 5, 0});
	RigidBody& thing = ball(std::make_unique<RigidBody>());
	thing.set_gravity_scale(0);
	thing.report_contacts(2);
	// The balls have radius 1, so they meet at 1.999 and are apart at 2.3. On the diagonal 2.3 is
	// just 1.63 along x and along y, less than 2, so the upright boxes around them still overlap.
	for (auto [distance, touches] : {std::pair{1.999, 1u}, {2.3, 0u}, {1.999, 1u}}) {
		thing.set_position(Vec3(0, 5, 0) + normalized(Vec3(1, 1, 0)) * float(distance));
		table.ticks(2);
		EXPECT_EQ(thing.touching().size(), touches);
	}
}

TEST(Contacts, AreReportedUpToTheNumberAskedFor) {
	CoinTable table;
	for (double x : {-1.0, 0.0, 1.0}) table.block<StaticBody>({0.9f, 0.5f, 0.9f}, {x, 0.25f, 0});
	auto plank = std::make_unique<RigidBody>();
	plank->add_shape(Shape::box({3, 0.2f, 0.5f}));
	plank->report_contacts(2);
	plank->set_position({0, 0.65f, 0});
	RigidBody& body = table.tree.root().add(std::move(plank));
	table.seconds(1);
	EXPECT_EQ(body.touching().size(), 2u);
	body.report_contacts(5);
	body.wake();
	table.ticks(1);
	EXPECT_EQ(body.touching().size(), 3u);
}

TEST(Contacts, BodiesMayComeAndGoInAReport) {
	CoinTable table;
	int shards = 0;
	for (int i = 0; i < 3; ++i) {
		RigidBody& coin = table.coin(Vec3(i, 0.5, 0));
		coin.report_contacts(2);
		coin.touched.connect([&](Body& other) {
			// The new coins ask for no reports, which ends the chain: three coins shed three each,
			// and once those three are freed the tree holds the bed and 9 shards.
			for (int k = 0; k < 3; ++k, ++shards) table.coin(coin.position() + Vec3(0, 0.3 + 0.2 * k, 0));
			if (other.parent() && &other != table.bed) other.free_now();
			coin.free_now();
		});
	}
	table.seconds(2);
	EXPECT_EQ(shards, 9);
	EXPECT_EQ(table.tree.root().children().size(), 1u + 9u);
}

// The widest gap between two solids that any direction shows; below zero how deep they overlap.
// Slow, simple, and the measure for what the solver is told (which may know a better one).
namespace {

double true_gap(const Placed& a, const Placed& b) {
	using Wide = glm::dvec3;
	// How far b begins beyond the end of a along the unit vector n. For balls of radius 1 with
	// centres 3 apart on x, +x gives 2 - 1 = 1 and -x gives -5. No direction shows more than the
	// real gap, so the largest value is the closest.
	auto gap = [&](const Wide& n) { return glm::dot(Wide(b.farthest(Vec3(-n))) - Wide(a.farthest(Vec3(n))), n); };
	std::vector<std::pair<double, Wide>> tries;
	auto add = [&](Wide n) {
		if (glm::length(n) > 1e-6) tries.emplace_back(gap(glm::normalize(n)), glm::normalize(n));
	};
	Random dice(3);
	for (int i = 0; i < 80; ++i) add({dice.real(-1, 1), dice.real(-1, 1), dice.real(-1, 1)});
	Wide way(b.at - a.at);
	for (const Placed* solid : {&a, &b})
		for (int i = 0; i < 3; ++i) {
			Wide axis(solid->turn[i]);
			for (double side : {-1, 1}) add(axis * side);
			// The part of the way between the centres that is square to the axis, as the round
			// side of a cylinder faces. It vanishes if the way runs along the axis, and add then
			// drops it.
			add(way - axis * glm::dot(way, axis));
		}
	std::sort(tries.begin(), tries.end(), [](const auto& x, const auto& y) { return x.first > y.first; });
	double widest = tries[0].first;
	// The axes alone give twelve tries, so four starts exist. A gap of 0.05 ends the search early,
	// since the test below drops pairs more than 0.01 apart.
	for (int i = 0; i < 4 && widest < 0.05; ++i) {
		auto [best, n] = tries[i];
		for (double stride = 0.2; stride > 1e-5; stride /= 2)
			for (bool better = true; better;) {
				better = false;
				Wide u = glm::normalize(glm::cross(n, std::abs(n.x) < 0.5 ? Wide(1, 0, 0) : Wide(0, 1, 0))), v = glm::cross(n, u);
				for (int turn = 0; turn < 16; ++turn) {
					Wide other = glm::normalize(n + (u * std::cos(turn * PI / 8) + v * std::sin(turn * PI / 8)) * stride);
					// Without the margin, rounding could go on finding better directions and keep
					// the loop from ending.
					if (gap(other) <= best + 1e-9) continue;
					best = gap(other);
					n = other;
					better = true;
				}
			}
		widest = std::max(widest, best);
	}
	return widest;
}

}  // namespace

TEST(Contacts, TellHowFarTwoSolidsAreApartOrInEachOther) {
	Random dice(1);
	std::vector<Vec3> points;
	auto anywhere = [&] { return Vec3(dice.real(-1, 1), dice.real(-1, 1), dice.real(-1, 1)); };
	for (int i = 0; i < 40; ++i) points.push_back(normalized(anywhere()) * 0.45);
	const ShapeRef COIN = Shape::cylinder(0.5, 0.14), HULL = Shape::hull(points);
	struct Row {
		const char* what;
		ShapeRef a, b;
		double lean;  // the most that the second leans against the first
		double room;
	};
	const Row ROWS[] = {
		{"coins that lie", COIN, COIN, 0.02, 1},
		{"coins that lean a little", COIN, COIN, 0.15, 1},
		{"coins anyhow", COIN, COIN, 1.5, 1},
		{"coin and bed", COIN, Shape::box({7, 1, 7}), 1.5, 4},
		{"coin and ice cube", COIN, Shape::box({0.6f, 0.6f, 0.6f}), 1.5, 1},
		{"coin and ball", COIN, Shape::ball(0.5), 1.5, 1},
		{"coin and prong", COIN, Shape::capsule(0.055, 0.73), 1.5, 1},
		{"coin and prize", COIN, HULL, 1.5, 1},
		{"prizes", HULL, HULL, 1.5, 1},
	};
	for (const Row& row : ROWS) {
		int looked_at = 0, wrong = 0;
		while (looked_at < 150) {
			auto any = [&] { return dice.real(-PI, PI); };
			Placed a{&row.a->solid(), Vec3(0), turned(Vec3(any(), any(), any()))};
			Vec3 at(dice.real(-row.room, row.room), dice.real(-1.1, 1.1), dice.real(-row.room, row.room));
			Vec3 lean(dice.real(-row.lean, row.lean), any(), dice.real(-row.lean, row.lean));
			Placed b{&row.b->solid(), at, a.turn * turned(lean)};
			if (glm::length(at) > a.solid->reach + b.solid->reach) continue;
			double truth = true_gap(a, b);
			if (truth < -0.015 || truth > 0.01) continue;
			++looked_at;
			Manifold contact;
			bool near = collide(a, b, {-at * 0.03f, 0.03f}, contact);
			Vec3 told = contact.normal;
			// The gap along any direction is a lower bound, so where the normal from collide shows
			// a wider one than the search did, that is the truer measure.
			if (near) truth = std::max<double>(truth, glm::dot(told, b.farthest(-told) - a.farthest(told)));
			wrong += !near || std::abs(contact.lowest() - truth) > 0.006;
		}
		EXPECT_LE(wrong, 3) << row.what;
	}
}

// Corners that a contact hasn't room for are left out all around, or a drum would lean.
TEST(Contacts, VeryRoundFacesStandOnAllSides) {
	std::vector<Vec3> drum;
	for (int i = 0; i < 40; ++i)
		for (double y : {-0.5, 0.5}) drum.emplace_back(std::cos(TAU * i / 40), y, std::sin(TAU * i / 40));
	const Facet foot = Shape::hull(drum)->solid().facing({0, -1, 0});
	Vec3 middle(0);
	// The mean of the corners gives away a lopsided choice: corners from one half of the rim would
	// put it about 0.64 off the middle.
	for (int i = 0; i < foot.count; ++i) middle += foot.points[i] / float(foot.count);
	EXPECT_LT(glm::length(middle - Vec3(0, -0.5, 0)), 0.05);
}

TEST(Questions, RaysAndShapesFindTheFirstThingOnTheirLayers) {
	CoinTable table;
	StaticBody& plate = table.block<StaticBody>({2, 0.1f, 2}, {0, 2, 0});
	plate.set_layer(4);
	// The plate's top is at 2.05, so the ray has gone 2.95 of its 10 there, a share of 0.295.
	// Asked for layer 1, it passes the plate and meets the bed at 0.
	auto hit = table.world.cast_ray({0.3f, 5, 0.2f}, {0.3f, -5, 0.2f});
	ASSERT_TRUE(hit);
	EXPECT_EQ(hit->body, &plate);
	EXPECT_NEAR(hit->point.y, 2.05, 0.002);
	EXPECT_NEAR(hit->normal.y, 1, 1e-3);
	EXPECT_NEAR(hit->share, 0.295, 0.001);
	EXPECT_NEAR(table.world.cast_ray({0.3f, 5, 0.2f}, {0.3f, -5, 0.2f}, 1)->point.y, 0, 0.002);
	EXPECT_FALSE(table.world.cast_ray({0, 3, 3}, {0, 3, -3}));

	ShapeRef box = Shape::box({1, 1, 1});
	// The box's underside starts at 3.5 and has 1.45 to go to the plate: 1.45 / 4 = 0.3625. A way
	// of 1.4 ends before that and gives 1, and a start inside the plate gives 0.
	EXPECT_NEAR(table.world.cast_shape(*box, Transform::at({0, 4, 0}), {0, -4, 0}), (4 - 0.5 - 2.05) / 4, 0.001);
	EXPECT_NEAR(table.world.cast_shape(*box, Transform::at({0, 4, 0}), {0, -4, 0}, 1), 3.5 / 4, 0.001);
	EXPECT_EQ(table.world.cast_shape(*box, Transform::at({0, 4, 0}), {0, -1.4f, 0}), 1);
	EXPECT_EQ(table.world.cast_shape(*box, Transform::at({0, 2, 0}), {0, -1, 0}), 0);

	ShapeRef disc = Shape::cylinder(0.24, 0.08);
	EXPECT_THAT(table.world.bodies_at(*disc, Transform::at({0, 2.08f, 0})), ElementsAre(Ref<Body>(&plate)));
	EXPECT_TRUE(table.world.bodies_at(*disc, Transform::at({0, 2.1f, 0})).empty());
}
