/*
 * Tests which clips the game's events set off, and at what pitch and volume, without capturing
 * audio. The fixture attaches the effects to a game that does not tick and notes what the played
 * signal reports; after() wraps one action and returns just what that action caused. Some sounds
 * are held back for a while once played, so tests call run() to let the wait pass, or stop just
 * short of it to prove it is there. Engine loops are judged by their own volume instead, and
 * rendered clips by their length.
 */
#include "src/dig/sound/dig_sfx.h"

#include "engine/base/clock.h"
#include "engine/tree/tree.h"
#include "src/dig/game/dig_game.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using Dig = DigData;

namespace {

class DigSfxTest : public testing::Test {
protected:
	// Pitch and volume are compared with a small tolerance, as they may be computed. An
	// expectation that names only a clip means pitch 1 at 0 dB.
	struct Sound {
		std::string clip;
		double pitch = 1, volume = 0;
		bool operator==(const Sound& o) const { return clip == o.clip && std::abs(pitch - o.pitch) < 1e-6 && std::abs(volume - o.volume) < 1e-5; }
		friend void PrintTo(const Sound& sound, std::ostream* out) { *out << sound.clip << " x" << sound.pitch << " " << sound.volume << " dB"; }
	};
	Tree tree;
	DigGame& game = tree.root().make<DigGame>();
	DigSfx& sfx = tree.root().make<DigSfx>();
	std::vector<Sound> heard;

	DigSfxTest() {
		Clock::take();
		Workers::settle(10);
		tree.step(0);
		game.set_ticks(false);
		sfx.attach(game);
		sfx.played.connect(sfx, [this](const std::string& clip, Db volume, Pitch pitch) { heard.push_back({clip, pitch.value, volume.value}); });
	}
	~DigSfxTest() override { Clock::release(); }

	std::vector<Sound> after(auto&& what) {
		// Sounds noted during an earlier run() are dropped first, so that they are not taken for
		// this action's.
		heard.clear();
		what();
		return std::exchange(heard, {});
	}
	void run(double seconds) {
		for (int i = 0; i < std::lround(seconds * 60); ++i) {
			Clock::advance(1.0 / 60);
			tree.step(1.0 / 60);
		}
	}
	void go_below() {
		game.state = DigGame::DRIVE;
		game.on_trip = true;
		game.pos = Vec2(15.5, 100.5);
	}
};

}  // namespace

TEST_F(DigSfxTest, HearsTheRules) {
	using Sounds = std::vector<Sound>;
	go_below();
	// The rows share one game, so their order matters: the lamp is silent at 0, drains at 0.5,
	// comes back at the next 0 and is silent at the last. Horn numbers are held to the ends of
	// their range: 7 gives horn3 and -1 gives horn0.
	const std::pair<std::function<void()>, Sounds> ROWS[] = {
		{[&] { game.gas_lit(0, Vec2(), 4); }, {{"whoomph", 1.1}}},
		{[&] { game.gas_lit(0, Vec2(), 20); }, {{"whoomph", 0.7}}},
		{[&] { game.submerged(true); }, {{"submerge"}}},
		{[&] { game.submerged(false); }, {}},
		{[&] { game.quake_struck(0.5); }, {{"quake_fall", 1.15}}},
		{[&] { game.strain(DigGame::Hurt::HEAT, 0), game.strain(DigGame::Hurt::HEAT, 1); }, {{"heat_tick"}}},
		{[&] { game.strain(DigGame::Hurt::PRESSURE, 1); }, {{"pressure_groan"}}},
		{[&] { game.plug_pulled(); }, {{"plug_rush"}, {"plug"}}},
		{[&] { game.honked(7); }, {{"horn3"}}},
		{[&] { game.honked(-1); }, {{"horn0"}}},
		{[&] { game.creature_hit(Dig::DIMMER, 0.1, "lamp"); }, {{"dimmer_hit"}}},
		{[&] { game.creature_fled(0, Dig::BURROWER); }, {{"creature_flee", 1.1}}},
		{[&] { game.cache_gave("patch", 3); }, {{"cache_gave", 1.14}}},
		{[&] { game.hollow_breached(0, 1, 1, 5); }, {{"breach"}}},
		{[&] { game.close_shave(DigGame::Shave::ROCK, 0.1, 50); }, {{"shave"}}},
		{[&] { game.lamp_eaten(0); }, {}},
		{[&] { game.lamp_eaten(0.5); }, {{"lamp_drain", 1}}},
		{[&] { game.lamp_eaten(0); }, {{"lamp_back"}}},
		{[&] { game.lamp_eaten(0); }, {}},
	};
	for (const auto& [what, sounds] : ROWS) {
		EXPECT_EQ(after(what), sounds);
		run(2);
	}
	sfx.enabled = false;
	EXPECT_THAT(after([&] { game.plug_pulled(); }), IsEmpty());
}

TEST_F(DigSfxTest, ARoofThatComesDownIsHeardWhereTheRigIsBelow) {
	EXPECT_THAT(after([&] { game.hollow_fell(0, false); }), IsEmpty());
	go_below();
	EXPECT_THAT(after([&] { game.hollow_fell(0, false); }), ElementsAre(Sound{"roof_fall", 0.85, -6}));
	EXPECT_THAT(after([&] { game.hollow_fell(0, true); }), ElementsAre(Sound{"roof_fall"}));
}

TEST_F(DigSfxTest, CreaturesAndFluidsFadeWithTheirDistance) {
	go_below();
	game.beasts[0].kind = game.beasts[1].kind = Dig::DRIFTER;
	const auto drift = [&](int i, float tiles) { return after([&] { game.creature_moved(i, game.pos + Vec2(tiles, 0), 1, Dig::DRIFTING); }); };
	EXPECT_THAT(drift(0, 18.5), IsEmpty());
	// Ten tiles at 1.1 dB each make -11, and two make -2.2. The unheard call at 18.5 tiles did not
	// start the wait, or this one would be silent too.
	EXPECT_THAT(drift(0, 10), ElementsAre(Sound{"drifter_hum", 1, -11}));
	EXPECT_THAT(drift(1, 2), IsEmpty());  // one voice for all
	run(2.5);
	EXPECT_THAT(drift(1, 2), ElementsAre(Sound{"drifter_hum", 1, -2.2}));

	// The centre of column 7 is 8 tiles from the rig at 15.5, and 3 dB for each tile makes -24.
	// The lava in column 6 is 9 tiles off and goes unheard.
	EXPECT_THAT(after([&] { game.water_reached(7, 100); }), ElementsAre(testing::Field(&Sound::volume, testing::DoubleEq(-24))));
	EXPECT_THAT(after([&] { game.lava_reached(6, 100); }), IsEmpty());
}

TEST_F(DigSfxTest, HollowsHumAndCreakMoreUrgentlyTheNearerTheyAre) {
	EXPECT_THAT(after([&] { sfx.hum(0.04); }), IsEmpty());
	for (auto [level, volume, gap] : {std::array{1.0, -3.0, 1.2}, {0.5, -13.5, 1.7}}) {
		EXPECT_THAT(after([&] { sfx.hum(level); }), ElementsAre(Sound{"hollow_hum", 1, volume}));
		// Rounded to whole steps, 1.18 seconds are 71 steps or about 1.183, still within the wait
		// of 1.2. The run of 3 seconds then clears the wait for the next row.
		run(gap - 0.02);
		EXPECT_THAT(after([&] { sfx.hum(level); }), IsEmpty());
		run(3);
	}
	for (auto [left, pitch, gap] : {std::array{5.0, 0.8, 0.8}, {0.0, 1.45, 0.175}}) {
		EXPECT_THAT(after([&] { sfx.creak(left, 5); }), ElementsAre(Sound{"roof_creak", pitch}));
		run(gap - 0.02);
		EXPECT_THAT(after([&] { sfx.creak(left, 5); }), IsEmpty());
		run(3);
	}
}

TEST_F(DigSfxTest, EnginesSwellAndDieDown) {
	sfx.drill.goal = 1;
	EXPECT_FALSE(sfx.drill.playing());
	run(5.0 / 60);
	// Half the amplitude is about 6 dB less, so the full -7 becomes -13.
	EXPECT_NEAR(sfx.drill.volume().value, -13, 0.1);  // half of it
	run(1);
	EXPECT_NEAR(sfx.drill.volume().value, -7, 1e-6);
	sfx.stop_loops();
	run(0.2);
	EXPECT_FALSE(sfx.drill.playing());
	sfx.enabled = false;
	sfx.drill.goal = 1;
	run(0.5);
	EXPECT_FALSE(sfx.drill.playing());
}

TEST(DigSounds, HaveTheirLengths) {
	// A map keeps only the first of two equal keys, so a new clip with a listed length must join
	// that row; a second row would silently go untested.
	const std::map<double, std::vector<const char*>> CLIPS = {
		{0.15, {"hard"}}, {0.17, {"deny", "land"}}, {0.18, {"item"}}, {0.19, {"hurt"}}, {0.2, {"drifter_hit"}}, {0.21, {"drifter_turn"}},
		{0.23, {"geode_pick", "burrow_dig", "creature_flee", "cache_gave"}}, {0.28, {"burrower_hit"}}, {0.33, {"rock", "fuel", "deeper", "lamp_drain"}},
		{0.34, {"full"}}, {0.39, {"mark"}}, {0.4, {"cache", "lamp_back"}}, {0.41, {"buy"}}, {0.43, {"dimmer_hit"}}, {0.53, {"rumble"}}, {0.61, {"sell"}},
		{0.63, {"gas", "balloon", "water_pour", "submerge"}}, {0.68, {"beacon_set"}},
		{0.73, {"lava", "drifter_hum", "burrow_rumble", "timber_fall"}}, {0.78, {"job_done"}},
		{0.83, {"whoomph", "lava_creep", "quake_fall", "dimmer_whisper"}}, {0.85, {"flawless"}}, {0.93, {"gas_hiss", "timber_creak"}}, {0.99, {"wreck"}},
		{1.03, {"tow"}}, {1.04, {"trade"}}, {1.13, {"pressure_groan", "beacon_ride", "boom"}}, {1.2, {"geode_crack"}}, {1.25, {"set_whole"}},
		{1.33, {"roof_fall", "hollow_hum"}}, {1.53, {"quake_warn"}}, {1.83, {"plug_rush"}}, {0.26, {"lbreak0", "lbreak12"}}, {0.14, {"lcrunch5"}},
	};
	for (const auto& [seconds, names] : CLIPS)
		for (const char* name : names) EXPECT_NEAR(DigSfx::render_named(name)->seconds(), seconds, 0.001) << name;
	// A numbered clip needs its number and nothing after it, and the drill loop cannot be rendered
	// by this name.
	for (const char* name : {"moo", "lbreak", "lcrunch3x", "drill"}) EXPECT_EQ(DigSfx::render_named(name), nullptr) << name;
}
