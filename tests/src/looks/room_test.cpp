/*
 * Tests what surrounds a 3D scene: the camera that fits it to the page, flash and dimmer, the
 * shared sky, and the governor that lowers World::scale when pictures come too slowly. The phone
 * test sets the frame rate directly. The computer tests simulate the cost of a picture from the
 * current scale, so the governor's choice changes the very times it measures next. Scale, page,
 * clock, build features and bench flags are global, so tests have to put back what they change
 * where it would disturb others.
 */
#include "src/looks/room.h"

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/geometry/screen.h"
#include "engine/tree/redraw.h"
#include "engine/tree/tree.h"
#include "src/common/phone_bench.h"
#include "src/looks/fitted_camera.h"
#include "src/looks/scale_governor.h"
#include "tests/support/user_folder.h"

#include <gtest/gtest.h>

namespace {

class RoomTest : public testing::Test {
protected:
	Tree tree;
	World& world = tree.root().make<World>();

	void wait(double seconds) {
		for (double left = seconds; left > 1e-6; left -= 1 / 60.0) tree.step(1 / 60.0);
	}
};

// The corners of a cabinet that stands beside the middle.
std::vector<Vec3> cabinet() {
	std::vector<Vec3> corners;
	for (double x : {-1.0, 4.0})
		for (double y : {-2.0, 7.0})
			for (double z : {-3.0, 3.0}) corners.emplace_back(x, y, z);
	return corners;
}

}  // namespace

// Nearer than needed would crop it, farther would waste the picture.
TEST_F(RoomTest, TheCameraFitsWhatMustBeSeenIntoEveryPage) {
	for (double yaw : {0.0, 15.0, -40.0})
		for (const Vec2& page : {Vec2(1080, 2400), Vec2(1080, 1440), Vec2(1080, 608)}) {
			const FittedCamera::View view{.points = cabinet(), .looking = turned({radians(-20), radians(yaw), 0}), .top = 0.2, .bottom = 0.1, .side = 0.03, .angle = 38};
			FittedCamera& camera = world.make<FittedCamera>(view);
			World::set_page(page);
			// The new page reaches the camera only as the tree steps, so it is given a few frames
			// before anything is measured.
			wait(0.1);
			// The least room left between any corner and the allowed frame, as a share of the
			// page. Below zero, a corner sticks out.
			double left = 1, right = 1, above = 1, below = 1;
			for (const Vec3& point : view.points) {
				const Vec2 at = camera.to_page(point) / page;
				left = std::min<double>(left, at.x - view.side);
				right = std::min<double>(right, 1 - at.x - view.side);
				above = std::min<double>(above, at.y - view.top);
				below = std::min<double>(below, 1 - at.y - view.bottom);
			}
			EXPECT_GT(std::min({left, right, above, below}), -1e-3);
			// If the room on two opposite sides adds up to nothing, the scene fills that
			// direction. Only one direction can be asked for, as page and cabinet differ in shape.
			EXPECT_LT(std::min(left + right, above + below), 2e-3) << "it touches both sides, or top and bottom";
			camera.free_now();
		}
}

TEST_F(RoomTest, AKickShakesThePictureButNotTheAim) {
	FittedCamera& camera = world.make<FittedCamera>(FittedCamera::View{.points = cabinet()});
	wait(0.1);
	Vec3 from, way, shaken_from, shaken_way;
	// Aimed before the kick, for comparison. The rays must be exactly equal while the picture
	// shakes, or a touch would land elsewhere than meant.
	camera.aim({300, 900}, from, way);
	camera.kick(1);
	camera.kick(0.2);
	wait(0.05);
	EXPECT_FALSE(camera.transform() == camera.rest());
	camera.aim({300, 900}, shaken_from, shaken_way);
	EXPECT_EQ(from, shaken_from);
	EXPECT_EQ(way, shaken_way);
	wait(2);
	EXPECT_TRUE(camera.transform() == camera.rest());
}

TEST_F(RoomTest, AFlashFadesAndTheDimmerGivesTheLightBack) {
	FlashLight& light = world.make<FlashLight>(Vec3(0, 1, 0), 9);
	Dimmer& dimmer = world.make<Dimmer>(0.4);
	light.flash(Color(1, 0, 0), 5);
	dimmer.set_dim(true);
	wait(0.1);
	EXPECT_NEAR(light.energy(), 5 * (1.6 - 0.32), 0.02) << "held to the brightest";
	wait(0.9);
	EXPECT_EQ(light.energy(), 0);
	EXPECT_NEAR(world.air.exposure, 0.4, 1e-6);
	dimmer.set_dim(false);
	wait(1);
	EXPECT_NEAR(world.air.exposure, 1, 1e-6);
}

TEST_F(RoomTest, EqualColoursShareOneSky) {
	const Surface::Inputs colors = {{"neon_left", Color(0, 1, 0)}};
	// This compares the references, so equal colours must give the same object and not just a
	// similar one.
	EXPECT_EQ(Room::sky(colors), Room::sky(colors));
	EXPECT_NE(Room::sky(colors), Room::sky());
}

TEST_F(RoomTest, OnlyASlowPhoneIsDrawnCoarserAndOnlyStepByStep) {
	struct Row {
		const char* what;
		double frames, seconds, scale;
	};
	// The governor is to act as on a phone here. This and the other globals are put back at the
	// end.
	BuildFeatures::set("mobile", true);
	// 54 of 60 frames is still good enough, 40 is not. Nothing happens up to 5.9 seconds, then the
	// scale falls by 0.1 at a time: once by 6.5 seconds, twice by 9.5, and it stops at 0.6.
	for (const Row& row : {Row{"nine tenths of its best", 54, 30, 1}, {"slow, but just begun", 40, 5.9, 1}, {"slow", 40, 6.5, 0.9},
	                       {"slow for longer", 40, 9.5, 0.8}, {"never below", 40, 60, 0.6}}) {
		World::scale = 1;
		ScaleGovernor& governor = tree.root().make<ScaleGovernor>();
		// One frame at 60 shows the governor the best rate, against which the row's own rate is
		// then judged.
		Screen::frames = 60;
		wait(1 / 60.0);
		Screen::frames = row.frames;
		wait(row.seconds);
		EXPECT_NEAR(World::scale, row.scale, 1e-6) << row.what;
		governor.free_now();
	}
	World::scale = 1;
	Screen::frames = 0;
	BuildFeatures::set("mobile", false);
}

// Visits to a 3D scene on a computer, whose pictures take as long as the test says.
class ComputerTest : public RoomTest {
protected:
	const UserFolder folder;
	Ref<ScaleGovernor> governor;
	double even = 0.01, by_pixels = 0.115;  // seconds that a picture takes, at full size; this is without a GPU

	ComputerTest() { Clock::take(); }
	~ComputerTest() override {
		PhoneBench::active = PhoneBench::governed = false;
		Clock::release();
	}
	// As after another start of the app.
	void begin() {
		// Drops what is remembered in memory, so that a scale found again must have been kept
		// elsewhere.
		ScaleGovernor::forget_scenes();
		governor = tree.root().make<ScaleGovernor>();
	}
	void leave() { governor->free_now(); }
	void frame(double seconds) {
		tree.step(seconds);
		Clock::advance(seconds);  // drawing comes last
	}
	void picture() {
		// Marks this frame as a real picture. Calling frame() alone passes time in which nothing
		// was asked to be drawn.
		Redraw::ask();
		// The cost by pixels grows with the square of the scale. With the default values a picture
		// takes 0.125 seconds at full size and 0.01 + 0.115 * 0.49 = 0.066 at 0.7, but never less
		// than one frame of the screen.
		frame(std::max(1 / 60.0, even + by_pixels * World::scale * World::scale));
	}
	void play(double seconds) {
		// Runs by the clock and not by a count of pictures, as their length changes with the
		// scale.
		for (const int64_t end = Clock::usec() + static_cast<int64_t>(seconds * 1e6); Clock::usec() < end;) picture();
	}
};

// It goes at once to what it can hold, and finer again as soon as that holds, too. The next visit begins there.
TEST_F(ComputerTest, IsDrawnAsFineAsItHolds) {
	struct Row {
		const char* what;
		double even, by_pixels, scale;
	};
	// The third row takes 0.045 seconds at full size and about 0.031 at 0.8, where it settles. In
	// the last, fewer pixels hardly help: 0.06 seconds become 0.055, and it still ends at 0.7.
	for (const Row& row : {Row{"with a GPU", 0.005, 0.005, 1}, {"without one", 0.01, 0.115, 0.7}, {"nearly quick enough", 0.005, 0.04, 0.8}, {"busy with something else", 0.05, 0.01, 0.7}}) {
		SCOPED_TRACE(row.what);
		const Log::Ear ear;
		// The first visit of each row must not begin with the scale that the row before it left
		// behind.
		Files::remove(ScaleGovernor::PATH);
		begin();
		even = row.even, by_pixels = row.by_pixels;
		play(7);
		EXPECT_NEAR(World::scale, row.scale, 1e-6);
		play(60);
		EXPECT_NEAR(World::scale, row.scale, 1e-6) << "it stays there";
		leave();
		EXPECT_EQ(World::scale, 1) << "for scenes that are quick";
		begin();
		EXPECT_NEAR(World::scale, row.scale, 1e-6) << "the next visit";
		for (int i = 0; i < 1000; ++i) {
			// Six frames without a picture before each one, so no two pictures follow each other
			// directly and their slowness must not count.
			for (int still = 0; still < 6; ++still) frame(1 / 60.0);
			picture();
		}
		EXPECT_NEAR(World::scale, row.scale, 1e-6) << "single pictures say nothing";
		// Now a full picture takes 0.01 seconds, less than a frame, so the scale has to climb all
		// the way back.
		even = by_pixels = 0.005;
		play(60);
		EXPECT_EQ(World::scale, 1) << "nothing else keeps the processor busy any more";
		leave();
		// Counted over both visits of the row: more than one such line would mean that it went
		// back and forth.
		EXPECT_LE(std::ranges::count_if(ear.lines(), [](const std::string& line) { return line.starts_with("Stage: 3D drawn at 0.70"); }), 1);
	}
}

TEST_F(ComputerTest, AGapBetweenPicturesIsNoSlowPicture) {
	even = by_pixels = 0.005;
	// Each gap lets much time pass in a different way, between two stretches of quick pictures.
	// None of it may be taken for a slow picture.
	const std::pair<const char*, std::function<void()>> gaps[] = {
		{"a page lies over the game", [this] {
			governor->set_held(true);
			play(20);
			governor->set_held(false);
		}},
		{"the app is away", [this] {
			tree.notify(Notice::PAUSED);
			Clock::advance(20);
			tree.notify(Notice::RESUMED);
		}},
		{"the computer sleeps", [] { Clock::advance(8 * 3600); }},
		{"a bench measures at full size", [this] {
			// While the bench is active but not governed, the scale must stay alone; governed then
			// lets the governor work again.
			PhoneBench::active = true;
			play(20);
			PhoneBench::governed = true;
		}},
	};
	begin();
	for (const auto& [what, gap] : gaps) {
		play(5);
		gap();
		play(5);
		EXPECT_EQ(World::scale, 1) << what;
	}
	leave();
	EXPECT_FALSE(Files::exists(ScaleGovernor::PATH));
}

TEST_F(ComputerTest, OneLightMomentMakesNothingFiner) {
	begin();
	by_pixels = 0.2;
	play(60);
	EXPECT_NEAR(World::scale, 0.7, 1e-6);
	// At 0.7 a picture now takes about 0.015 seconds, quick enough for full size, but four seconds
	// of that are too short to make it finer.
	by_pixels = 0.01;
	play(4);
	EXPECT_NEAR(World::scale, 0.7, 1e-6);
	leave();
}

// Else the next one would begin where this one left off.
TEST_F(ComputerTest, ABenchRemembersNothing) {
	PhoneBench::active = PhoneBench::governed = true;
	// The second visit shows whether the first left anything behind: it must begin at 1 again,
	// although the first ended at 0.7.
	for (int visit = 0; visit < 2; ++visit) {
		begin();
		EXPECT_EQ(World::scale, 1);
		play(7);
		EXPECT_NEAR(World::scale, 0.7, 1e-6);
		leave();
	}
	EXPECT_FALSE(Files::exists(ScaleGovernor::PATH));
}
