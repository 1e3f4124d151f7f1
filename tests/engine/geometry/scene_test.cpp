/*
 * Steps a small tree by hand and checks what its world would show: cameras, groups of instances,
 * lights and particles. Cameras are tested by turning points into page positions and back. Moving
 * things are tested by stepping known spans of time and comparing with places worked out from
 * speed and age. A counter of requested redraws runs through several tests: a change must raise
 * it, and a scene at rest must leave it alone.
 */
#include "engine/geometry/particles.h"
#include "engine/geometry/world.h"
#include "engine/tree/redraw.h"
#include "engine/tree/tree.h"

#include <gtest/gtest.h>

namespace {

// A tree with one world, stepped by hand.
struct Stage {
	Tree tree;
	// Made from the tree's root, so the tree has to be declared first.
	World& world = tree.root().make<World>("world");
	void frames(int count, double delta = 1 / 60.0) {
		for (int i = 0; i < count; ++i) tree.step(delta);
	}
};

void expect_near(const Vec3& a, const Vec3& b, double by) { EXPECT_LT(glm::length(a - b), by) << a.x << " " << a.y << " " << a.z; }

}  // namespace

TEST(Camera, PointsOnThePageAndRaysIntoSpaceAreEachOthersReverse) {
	for (bool orthographic : {false, true})
		for (const Vec2& page : {Vec2(1080, 2400), Vec2(1536, 1024)}) {
			Stage stage;
			Camera& camera = stage.world.make<Spatial>().make<Camera>();
			camera.orthographic = orthographic;
			camera.page = page;
			camera.set_position({3, 8, 11});
			camera.look_at({0, 1, 0});
			EXPECT_LT(glm::length(camera.to_page({0, 1, 0}) - page * 0.5), 0.01);
			for (const Vec3& point : {Vec3(0, 1, 0), Vec3(1, 0, 2), Vec3(-2, 3, -4)}) {
				Vec3 from, direction;
				camera.ray(camera.to_page(point), from, direction);
				// Goes along the ray to the spot nearest to the point, which must be the point
				// itself. This holds only if the direction has length 1.
				expect_near(from + direction * glm::dot(point - from, direction), point, 1e-4);
				EXPECT_FALSE(camera.behind(point));
				// The picture is drawn by the same rule.
				Vec4 clip = camera.projection() * camera.global_transform().inverse().matrix() * Vec4(point, 1);
				// Clip space runs from -1 to 1 with y up, the page from 0 to its size with y down;
				// hence the minus, the half and the shift.
				Vec2 drawn = (Vec2(clip.x, -clip.y) / clip.w * 0.5 + Vec2(0.5)) * page;
				EXPECT_LT(glm::length(drawn - camera.to_page(point)), 0.05);
			}
			// The camera stands at (3, 8, 11), and this point lies twice as far out, at its back.
			EXPECT_TRUE(camera.behind({6, 15, 22}));
		}
}

TEST(Camera, SeesItsAngleOrExtentFromTopToBottom) {
	Camera camera;
	camera.angle = 90;
	// Half of 90 degrees is 45, so at a distance of 10 the view reaches 10 up: the point is at the
	// top edge, in the middle of a page 1080 wide.
	EXPECT_LT(glm::length(camera.to_page({0, 10, -10}) - Vec2(540, 0)), 0.01);
	camera.orthographic = true;
	camera.extent = 4;
	// Without perspective the distance of 10 has no effect: half the extent of 4 reaches down to
	// -2, the lower edge.
	EXPECT_LT(glm::length(camera.to_page({0, -2, -10}) - Vec2(540, 2400)), 0.01);
}

TEST(Camera, LooksStraightDownToo) {
	Camera camera;
	// Straight up and down run along the usual upward direction, which then cannot settle how the
	// camera is turned. The basis must still be a proper rotation, with determinant 1.
	for (const Vec3& target : {Vec3(0, -5, 0), Vec3(0, 5, 0)}) {
		camera.look_at(target);
		expect_near(camera.transform().basis * Vec3(0, 0, -1), normalized(target), 1e-5);
		EXPECT_NEAR(glm::determinant(camera.transform().basis), 1, 1e-5);
	}
}

TEST(Camera, TheFirstInAWorldIsCurrentUnlessAnotherIsTold) {
	Stage stage;
	Camera& first = stage.world.make<Camera>("first");
	Camera& second = stage.world.make<Camera>("second");
	EXPECT_TRUE(first.current());
	second.make_current();
	EXPECT_EQ(stage.world.camera(), &second);
	second.free_now();
	// The first camera does not step in by itself when the current one is gone.
	EXPECT_EQ(stage.world.camera(), nullptr);
	auto wants = std::make_unique<Camera>();
	// The wish is made before there is a world. It is kept and takes effect on joining, even over
	// a camera made current in the meantime.
	wants->make_current();
	first.make_current();
	Camera& third = stage.world.add(std::move(wants));
	EXPECT_TRUE(third.current());

	// A view is a world of its own, so a camera inside it becomes current there and leaves the
	// outer one alone.
	View& view = stage.world.make<View>("tokens", 1536, 1024);
	Camera& inside = view.make<Spatial>().make<Camera>();
	EXPECT_TRUE(inside.current());
	EXPECT_TRUE(third.current());
	EXPECT_EQ(World::of(inside), &view);
}

TEST(Camera, KnowsThePageOfItsWorld) {
	Stage stage;
	View& view = stage.world.make<View>("tokens", 300, 200);
	World::set_page({1080, 1920});
	Camera& camera = stage.world.make<Camera>();
	Camera& in_view = view.make<Camera>();
	EXPECT_EQ(camera.page, Vec2(1080, 1920));
	World::set_page({1080, 2400});
	EXPECT_EQ(camera.page, Vec2(1080, 2400));
	// The page set for all worlds doesn't reach a view, which keeps the size it was made with.
	EXPECT_EQ(in_view.page, Vec2(300, 200));
	EXPECT_EQ(view.texture()->size(), Vec2(300, 200));
}

TEST(Instances, KeepTheirPlacesWhenTheyGrow) {
	Instances many;
	many.set_count(2);
	many.set_placement(1, Transform::at({1, 2, 3}));
	many.set_data(1, {0.5, 0, 0, 0});
	// Growing keeps the old places, gives new ones the identity and shows them all until set_shown
	// says otherwise.
	many.set_count(512);
	EXPECT_EQ(many.placement(1).origin, Vec3(1, 2, 3));
	EXPECT_EQ(many.data(1).x, 0.5f);
	EXPECT_EQ(many.placement(2), Transform());
	EXPECT_EQ(many.shown(), 512);
	many.set_shown(3);
	EXPECT_EQ(many.shown(), 3);
}

TEST(Instances, GlideBetweenTicksOnlyInASmoothBranch) {
	for (bool smooth : {false, true}) {
		Stage stage;
		Instances& many = stage.world.make<Instances>();
		if (smooth) many.set_smooth(Spatial::Smooth::ON);
		many.set_count(2);
		many.set_placement(0, Transform::at({1, 0, 0}));
		stage.frames(2);
		many.set_placement(0, Transform::at({2, 0, 0}));
		many.set_placement(1, Transform::at({8, 0, 0}));
		// Tells this instance to jump: it must stand at 8 at once, without gliding there from the
		// origin.
		many.reset_smooth(1);
		stage.frames(1, 0.25 / 60);
		// A quarter of a sixtieth of a second has passed, so a smooth branch shows a quarter of
		// the way from 1 to 2.
		EXPECT_NEAR(many.shown_placement(0).origin.x, smooth ? 1.25 : 2, 1e-4);
		EXPECT_EQ(many.shown_placement(1).origin.x, 8);
		uint64_t asked = Redraw::asked();
		stage.frames(1);
		EXPECT_GT(Redraw::asked(), asked) << "it arrives in this picture";
		EXPECT_EQ(many.shown_placement(0).origin.x, 2);
		asked = Redraw::asked();
		stage.frames(5);
		EXPECT_EQ(Redraw::asked(), asked) << "a world at rest draws nothing";
	}
}

TEST(Drawn, AsksForANewPictureWhenSomethingChangesAndOnlyThen) {
	MeshNode node("", Mesh::quad({1, 1}), Material::plain(WHITE));
	Light light;
	// Tells whether the change raised the counter of redraws, by however much.
	auto asks = [](auto&& change) {
		uint64_t before = Redraw::asked();
		change();
		return Redraw::asked() > before;
	};
	EXPECT_TRUE(asks([&] { node.set("wear", 0.5); }));
	EXPECT_FALSE(asks([&] { node.set("wear", 0.5); }));
	EXPECT_EQ(node.value("wear"), 0.5);
	// A value that was never set reads as 0.
	EXPECT_EQ(node.value("prize"), 0);
	EXPECT_TRUE(asks([&] { node.set_opacity(0.5); }));
	EXPECT_TRUE(asks([&] { node.material()->set("roughness", 0.1); }));
	EXPECT_FALSE(asks([&] { node.material()->set("roughness", 0.1); }));
	EXPECT_TRUE(asks([&] { node.material()->unset("roughness"); }));
	EXPECT_EQ(node.material()->get("roughness"), nullptr);
	EXPECT_TRUE(asks([&] { light.set_dimmer(0.5); }));
	light.set_energy(3);
	// The dimmer scales the energy: 3 * 0.5.
	EXPECT_EQ(light.shown_energy(), 1.5);
}

// Confetti: let go over the first part of its life, each bit in one of the colours, gone at the end.
TEST(Particles, AreThrownFlyAndVanishAndCanBeThrownAnew) {
	Stage stage;
	Camera& camera = stage.world.make<Camera>();
	camera.set_position({0, 9, 9});
	camera.look_at({0, 0, 0});
	const std::vector<Color> colors{{1, 0, 0}, {0, 1, 0}};
	Particles::Throw confetti{.count = 100, .life = 1, .release = 0.2, .box = {4, 0.2, 0.2}, .direction = {0, 1, 0}, .spread = 40};
	confetti.speed = {5, 12};
	confetti.gravity = {0, -11, 0};
	confetti.damping = {1, 2.5};
	confetti.size = {2, 2};
	confetti.size_over_life = {{0, 1}, {1, 0}};
	confetti.colors = colors;
	Particles& bits = stage.world.make<Particles>("confetti", Mesh::quad({0.2, 0.12}), nullptr, confetti);
	stage.frames(3);
	// Making the particles throws nothing; that takes a restart.
	EXPECT_EQ(bits.shown(), 0);
	bits.restart();
	stage.frames(6);
	// Six frames are 0.1 seconds, half of the release time, so about half of the hundred are out.
	EXPECT_NEAR(bits.shown(), 50, 5);
	stage.frames(18);
	EXPECT_EQ(bits.shown(), 100);
	for (int i = 0; i < bits.shown(); ++i) {
		// The box reaches 4 to either side. The fastest bit flies 12 * 0.4 further, tilted by 40
		// degrees at most, which makes about 7.1 in all.
		EXPECT_LE(std::abs(bits.placement(i).origin.x), 4 + 12 * 0.4 * std::sin(radians(40)));
		EXPECT_GT(bits.placement(i).origin.y, 0);
		EXPECT_NE(std::find(colors.begin(), colors.end(), bits.color(i)), colors.end());
		EXPECT_GT(glm::dot(normalized(bits.placement(i).basis[2]), camera.transform().basis[2]), 0.999) << "it faces the camera";
		double size = glm::length(bits.placement(i).basis[0]);
		// Size 2 shrinks evenly to 0 over one second. After 0.4 seconds the oldest bits are at
		// 1.2, and the last, released at 0.2, at 1.6.
		EXPECT_TRUE(size > 1.1 && size < 1.7) << size;
	}
	bits.restart();
	EXPECT_LE(bits.shown(), 1);
	// 80 frames are 1.33 seconds, longer than the release of 0.2 and the life of 1 together.
	stage.frames(80);
	EXPECT_EQ(bits.shown(), 0);
	uint64_t asked = Redraw::asked();
	stage.frames(2);
	EXPECT_EQ(Redraw::asked(), asked);
}

TEST(Particles, PaperTurnsItsEdgeOnTheWay) {
	Stage stage;
	Particles& paper = stage.world.make<Particles>("paper", Mesh::quad({1, 1}), nullptr, Particles::Throw{.count = 1, .life = 2, .flips = {1, 1}});
	paper.restart();
	double thinnest = 1, widest = 0;
	for (int i = 0; i < 60; ++i, stage.frames(1)) {
		// The length of this axis is the height the sheet appears to have: near 0 when it is edge
		// on, 1 when it is flat to the view. The life of 2 seconds outlasts the 60 frames.
		const double height = glm::length(paper.placement(0).basis[1]);
		thinnest = std::min(thinnest, height);
		widest = std::max(widest, height);
	}
	EXPECT_LT(thinnest, 0.1);
	EXPECT_NEAR(widest, 1, 1e-6);
}
