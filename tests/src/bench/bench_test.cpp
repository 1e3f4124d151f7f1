#include "src/bench/bench.h"

#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/geometry/screen.h"
#include "src/common/idle_sleep.h"
#include "src/common/phone_bench.h"
#include "src/online/arcade.h"
#include "src/pusher/rules/run.h"
#include "tests/support/pusher_app.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

// The app as its start makes it, with the home screen to come.
struct BenchTest : PusherTest {
	Log::Ear ear;

	BenchTest() { BuildSettings::set("bench/boot", "default"); }
	~BenchTest() override {
		PhoneBench::request_override.clear();
		PhoneBench::active = Screen::timed = Screen::by_processor = false;
		PhoneBench::quit_when_done = true;
		Flags::remove(IdleSleep::AUTOPLAY);
		Arcade::enabled = true;
		BuildSettings::clear();
	}
	std::unique_ptr<GameApp> start(const std::string& request) {
		PhoneBench::request_override = request;
		auto app = std::make_unique<GameApp>([] { return std::make_unique<Node>("Home"); });
		Scenes::add("main", [] { return std::make_unique<PusherLoader>(); });
		Scenes::add("toy", [] { return std::make_unique<Node>("Toy"); });
		app->tree.root().make<Bench>();
		return app;
	}
	// The lines' beginnings that tell the story.
	std::vector<std::string> story() const {
		std::vector<std::string> told;
		for (const std::string& line : ear.lines()) told.push_back(line.substr(0, line.find(' ', line.starts_with("QUORVALE_BENCH ") ? 15 : 0)));
		return told;
	}
};

}  // namespace

TEST_F(BenchTest, BadRequestsEndTheAppWithTheirLine) {
	for (const auto& [request, last, status] : {std::tuple("cleanup", "QUORVALE_BENCH_CLEAN", 0),
	                                            {"boot=pace0+fast", "QUORVALE_BENCH_SKIP boot=pace0+fast", 1},
	                                            {"boot=pace0", "QUORVALE_BENCH_RELAUNCH boot=pace0 (running default)", 0},
	                                            {"game=../toy", "QUORVALE_BENCH_SKIP game=../toy", 0},
	                                            {"game=chess,machine=slots", "QUORVALE_BENCH_SKIP game=chess", 0},
	                                            {"machine=slots,rule=tilt", "QUORVALE_BENCH_SKIP machine=slots", 1},
	                                            {"rule=tilt", "QUORVALE_BENCH_SKIP rule=tilt", 1}}) {
		Files::remove("bench_boot.cfg");
		const auto app = start(request);
		EXPECT_EQ(std::tuple(app->tree.quitting(), app->tree.exit_code(), ear.lines().back()), std::tuple(true, status, last));
	}
}

TEST_F(BenchTest, APresetCountsForOneBench) {
	const auto ends = [&](const std::string& request) { return start(request)->tree.exit_code(); };
	ends("boot=pace1+pace0+nopace,game=toy");
	const std::string file = Files::read("bench_boot.cfg").value();
	BuildSettings::clear();
	BuildSettings::load(file);
	EXPECT_EQ(BuildSettings::get("display/pacing_mode").whole(-1), 1);  // the first one's
	EXPECT_FALSE(BuildSettings::get("display/frame_pacing").flag(true));
	EXPECT_FALSE(start("boot=pace1+pace0+nopace,game=toy")->tree.quitting());

	// The next start without it goes back; one that doesn't take it ends.
	EXPECT_EQ(ends("game=toy"), 0);
	EXPECT_FALSE(Files::exists("bench_boot.cfg"));
	BuildSettings::clear();
	ends("boot=nopace");
	EXPECT_EQ(ends("boot=nopace"), 1);
	EXPECT_TRUE(ear.heard("boot=nopace was written but the engine did not take it (running default)"));
	EXPECT_FALSE(Files::exists("bench_boot.cfg"));
	ends("boot=nopace");
	EXPECT_FALSE(start("")->tree.quitting());
	EXPECT_FALSE(Files::exists("bench_boot.cfg"));
}

TEST_F(BenchTest, TellsThatNoGpuDraws) {
	for (const bool by_processor : {false, true}) {
		Screen::by_processor = by_processor;
		const auto app = start("game=toy,base");
		EXPECT_EQ(ear.heard("drawn_by=processor"), by_processor);
	}
}

TEST_F(BenchTest, AGameIsMeasuredPartByPart) {
	PhoneBench::quit_when_done = false;
	const auto app = start("game=toy,seconds=3.5,base,fps60+wrong");
	std::vector<std::string> results;
	dynamic_cast<Bench*>(app->tree.root().child("Bench"))->finished.connect([&](const std::vector<std::string>& lines) { results = lines; });
	app->run(1);
	EXPECT_TRUE(PhoneBench::active && Flags::on(IdleSleep::AUTOPLAY) && !Arcade::enabled);
	EXPECT_EQ(app->tree.scene()->name(), "Toy");
	app->run(15);
	EXPECT_THAT(story(), ElementsAre("QUORVALE_BENCH start", "QUORVALE_BENCH playing", "QUORVALE_BENCH open", "QUORVALE_BENCH begin", "QUORVALE_BENCH sec",
	                                 "QUORVALE_BENCH part=base", "QUORVALE_BENCH unknown", "QUORVALE_BENCH begin", "QUORVALE_BENCH sec",
	                                 "QUORVALE_BENCH part=fps60+wrong", "QUORVALE_BENCH summary", "QUORVALE_BENCH part=base", "QUORVALE_BENCH part=fps60+wrong",
	                                 "BENCH_END", "QUORVALE_BENCH_DONE"));
	EXPECT_THAT(results, ElementsAre(StartsWith("QUORVALE_BENCH part=base             fps=60 proc_cpu="), HasSubstr(" cap=60 warm=0 scale3d=1.00 worst_ms=16.7 over2x=0")));
	EXPECT_EQ(Screen::most_frames, 0);
	EXPECT_FALSE(PhoneBench::active || app->tree.quitting());
}

TEST_F(BenchTest, TheCoinPusherIsKeptFullAndScoresNothing) {
	constexpr const char *HELD = "pusher_spot.bin", *SAVE = "quorvale_save.json";
	Files::write_whole(HELD, "the player's");
	const auto app = start("machine=tower,rule=big,seconds=6,base,coins120");
	app->run(0.1);
	const auto& scene = dynamic_cast<PusherScene&>(*app->tree.scene());
	EXPECT_EQ(std::tuple(scene.machine->id, scene.table->house_rule), std::tuple(Id("tower"), HouseRules::BIG));
	while (!ear.heard("begin part=base") && app->tree.frame_number() < 10000) app->run(0.1);
	app->run(5.5);
	app->tree.notify(Notice::PAUSED);
	EXPECT_GT(scene.table->coins_on_table(), 150);
	EXPECT_EQ(std::tuple(scene.run->won, scene.run->lost, scene.run->dropped), std::tuple(0, 0, 0));
	app->run(5);
	EXPECT_LE(scene.table->coins_on_table(), 120);
	app->tree.change_scene("toy");  // somebody tapped on HOME
	app->run(3);
	EXPECT_TRUE(app->tree.quitting());
	EXPECT_THAT(story(), Contains("QUORVALE_BENCH rule"));
	EXPECT_EQ(Files::read(HELD), "the player's");
	EXPECT_FALSE(Files::exists(SAVE));
}
