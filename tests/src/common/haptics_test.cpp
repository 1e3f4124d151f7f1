/*
 * Checks which vibration effects may play and what then reaches the motor. The fixture puts a
 * ScriptedPhone that notes its calls in place of a real one and sets the clock by hand; a test
 * asks through plays() or Haptics itself, then compares Haptics::played with what felt() reads
 * from the phone. The phone is probed only when something is first needed of it, so motor, answers
 * and failures must be arranged after android() and before the first play. Settings, phone and
 * clock are shared by the whole process, which is why the fixture sets them up around each test.
 */
#include "src/common/haptics.h"

#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/phone/scripted_phone.h"
#include "src/common/haptics/effects.h"
#include "src/common/settings.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using Words = std::vector<std::string>;

// Every test begins as a process does, with the clock in hand.
class Vibrating : public testing::Test {
protected:
	UserFolder folder;
	std::shared_ptr<ScriptedPhone> phone;

	Vibrating() {
		Settings::forget();
		Haptics::forget_phone();
		Haptics::reset();
		Haptics::recording = true;
		Haptics::now_ms = 0;
	}
	// What is set here outlives the fixture, so a phone or a "mobile" switch left behind would
	// leak into whichever test runs next.
	~Vibrating() override {
		Haptics::recording = false;
		Haptics::now_ms = -1;
		Haptics::forget_phone();
		Phone::set(nullptr);
		BuildFeatures::set("mobile", false);
		Settings::forget();
	}

	// The phone and the "mobile" switch come first, then Haptics forgets what it knew, so the next
	// use probes this phone and not the one before. The reset lets one test call this repeatedly
	// and start from time 0 each time.
	ScriptedPhone& android(int api_level) {
		phone = std::make_shared<ScriptedPhone>(api_level);
		Phone::set(phone);
		BuildFeatures::set("mobile", true);
		Haptics::forget_phone();
		Haptics::reset();
		return *phone;
	}
	// What the motor got, as "vibrate(ms, amplitude)", "Composition[...]" or "Envelope[...]".
	Words felt() {
		// Needs a phone from android(). The prefix "Vibrator.vibrate(" has 17 characters, and one
		// more goes for the closing bracket, hence the 18; what is left is the effect as the phone
		// describes it. Probing and building calls are passed over, and all calls are then
		// forgotten, so a second felt() tells only what came since.
		Words all;
		for (std::string& call : phone->calls()) {
			if (call.starts_with("vibrate(")) all.push_back(call);
			if (call.starts_with("Vibrator.vibrate(")) all.push_back(call.substr(17, call.size() - 18));
		}
		phone->forget_calls();
		return all;
	}
	// Judges by whether the list of played effects grew, not by what the phone got, so it works
	// without a phone too. The clock stays at the given time afterwards.
	static bool plays(const std::string& effect, int64_t at) {
		Haptics::now_ms = at;
		size_t before = Haptics::played.size();
		Haptics::play(effect);
		return Haptics::played.size() > before;
	}
};

}  // namespace

// ---- Who may play

TEST_F(Vibrating, EffectsKeepTheirDistance) {
	struct Row {
		const char* name;
		std::vector<std::pair<const char*, int>> asked;  // effect, ms
		Words played;
	};
	// The times sit on both sides of a limit where one is being pinned down: tap is refused after
	// 50 ms and plays after 70, and level_up lasts 657 ms, so pop is refused at 656 and plays at
	// 657.
	const Row ROWS[] = {
		{"its own gap", {{"tap", 0}, {"tap", 50}, {"tap", 70}}, {"tap", "tap"}},
		{"light ones keep clear of any other", {{"coin_1", 0}, {"drop", 20}, {"special", 20}}, {"coin_1", "special"}},
		{"weaker ones wait until a strong one is over", {{"level_up", 0}, {"pop", 656}, {"pop", 657}}, {"level_up", "pop"}},
		{"equals and stronger ones cut in", {{"reveal", 0}, {"boss", 10}}, {"reveal", "boss"}},
		{"another name for the same", {{"combo", 0}}, {"combo_3"}},
		{"no such effect", {{"sneeze", 0}}, {}},
	};
	for (const Row& row : ROWS) {
		Haptics::reset();
		Words played;
		for (auto [effect, at] : row.asked) plays(effect, at);
		for (const Haptics::Played& one : Haptics::played) played.push_back(one.effect);
		EXPECT_EQ(played, row.played) << row.name;
	}
	// A tap 1 ms after another would fall within its gap; it plays because the reset forgets when
	// the last one was.
	Haptics::reset();
	EXPECT_TRUE(plays("tap", 0));
	Haptics::reset();
	EXPECT_TRUE(plays("tap", 1));
}

// A rain of coins becomes few buzzes, stronger the more coins lie behind each.
TEST_F(Vibrating, ManyCoinsBecomeFewStrongerBuzzes) {
	// Twenty asks, 10 ms apart: "win" at 0, 20, 40 and so on, "coin" at 10, 30, 50. Both feed the
	// same burst, so the pauses below are measured across the two names.
	for (int at = 0; at < 200; at += 10) plays(at % 20 ? "coin" : "win", at);
	ASSERT_GE(Haptics::played.size(), 3u);
	EXPECT_THAT(Haptics::played[0].effect, testing::AnyOf("coin_1", "coin_2"));
	// The first buzz has nothing behind it and is a light one; each later one stands for the asks
	// held back since, and has reached coin_4.
	for (size_t i = 1; i < Haptics::played.size(); ++i) {
		EXPECT_EQ(Haptics::played[i].effect, "coin_4");
		int64_t pause = Haptics::played[i].at - Haptics::played[i - 1].at;
		EXPECT_TRUE(pause >= 55 && pause <= 90) << pause;
	}
	// No ask may get lost: each one was either played or counted as held under the name it was
	// asked by.
	EXPECT_EQ(Haptics::held["coin"] + Haptics::held["win"] + int(Haptics::played.size()), 20);
	plays("coin", 1000);
	EXPECT_THAT(Haptics::played.back().effect, testing::AnyOf("coin_1", "coin_2")) << "the burst is long over";
}

TEST_F(Vibrating, LevelsAreHeldToTheirLadder) {
	struct Row {
		const char* base;
		int level;
		const char* effect;
	};
	// A level outside the ladder is moved to its nearest end: combo runs from 2 to 6, so 0 gives
	// combo_2 and 9 gives combo_6. An unknown base gives an empty name.
	for (const Row& row : {Row{"combo", 0, "combo_2"}, {"combo", 2, "combo_2"}, {"combo", 3, "combo_3"}, {"combo", 9, "combo_6"}, {"merge", 0, "merge_1"},
	                       {"merge", 12, "merge_10"}, {"jar_chain", 1, "jar_chain_2"}, {"jar_chain", 4, "jar_chain_4"}, {"stack_perfect", 1, "stack_perfect_1"}, {"nothing", 1, ""}}) {
		EXPECT_EQ(HapticEffect::of_level(row.base, row.level), row.effect) << row.base << row.level;
		// The second value asks whether the name has a first character, so a name must be found in
		// the table exactly when it isn't empty.
		EXPECT_NE(HapticEffect::find(row.effect) == nullptr, *row.effect != 0) << row.effect;
	}
	Haptics::level("nothing", 1);
	EXPECT_THAT(Haptics::played, IsEmpty());
}

TEST_F(Vibrating, TheTableIsWhole) {
	EXPECT_EQ(HapticEffect::all().size(), 110u);
	for (const HapticEffect& effect : HapticEffect::all()) {
		// Comparing addresses also catches a name used twice, since find() can return only one of
		// the two entries.
		EXPECT_EQ(HapticEffect::find(effect.name), &effect);
		// An effect either has steps of its own or is a burst that picks among others, never both
		// and never neither.
		EXPECT_NE(effect.steps.empty(), !effect.is_burst()) << effect.name;
		for (const auto& level : effect.burst.levels)
			for (const std::string& member : level) EXPECT_TRUE(HapticEffect::find(member)) << member;
	}
	// Lengths without a phone; on a phone they follow from what it can play, as coin_3 shows with
	// 31 ms further down. A burst such as coin has no length itself.
	for (auto [name, msec] : {std::pair("tap", 5), {"coin_3", 48}, {"warn", 368}, {"level_up", 657}, {"jar_release", 858}, {"coin", 0}})
		EXPECT_EQ(Haptics::length(name), msec) << name;
}

// ---- What each phone can do

TEST_F(Vibrating, OffAPhoneNothingBuzzesAndTheGatesStillWork) {
	Log::Ear ear;
	// warn lasts 368 ms even where nothing buzzes, so the weaker coin_1 is refused at 367 and
	// plays at 368.
	EXPECT_TRUE(plays("warn", 0));
	EXPECT_FALSE(plays("coin_1", 367));
	EXPECT_TRUE(plays("coin_1", 368));
	EXPECT_EQ(Haptics::status, "off: not a phone");
	EXPECT_THAT(ear.lines(), IsEmpty());
}

TEST_F(Vibrating, SwitchedOffItDoesNotEvenAskThePhone) {
	android(36);
	Settings::set_vibration(false);
	Haptics::warm();
	Haptics::level("combo", 3);
	EXPECT_FALSE(plays("special", 0));
	// Not even the probing calls may appear, so the setting has to be looked at before the phone
	// is. An ask refused this way doesn't count as held either.
	EXPECT_THAT(phone->calls(), IsEmpty());
	EXPECT_THAT(Haptics::held, IsEmpty());
	Settings::set_vibration(true);
	EXPECT_TRUE(plays("special", 1));
	EXPECT_THAT(felt(), ElementsAre("Composition[4 0.55 +0, 1 1 +0, 2 0.5 +15]"));
}

TEST_F(Vibrating, EveryPhoneGetsTheFinestThatItCanPlay) {
	struct Row {
		const char* name;
		std::function<void()> phone;
		const char* effect;
		std::string felt, told;
	};
	// Primitive ids with their lengths in ms. A step in "Composition[...]" reads as id, strength
	// and the pause before it.
	const std::string DURATIONS = "ms {1: 12, 2: 300, 3: 150, 4: 150, 5: 500, 6: 100, 7: 5, 8: 12}";
	// Each phone is made by a function that runs inside the loop, because android() replaces the
	// phone of the row before. The rows go down from envelopes to compositions to a plain vibrate,
	// and the log must name what was lacking. A lack can also concern one effect alone: with
	// primitives 1 and 7, boing is still composed while lose falls back to plain.
	const Row ROWS[] = {
		{"Android 10", [&] { android(29); }, "tilt", "vibrate(450, 1)", "HAPTICS plain: Android SDK 29"},
		{"Android 11 knows no durations", [&] { android(30); }, "coin_3", "Composition[1 0.7 +0, 7 0.55 +14]", "HAPTICS compositions, envelopes off (SDK), SDK 30, ms {1: 29, 2: 300,"},
		{"Android 12", [&] { android(31); }, "tilt", "Composition[3 1 +0, 3 1 +60, 3 1 +60]", "HAPTICS compositions, envelopes off (SDK), SDK 31, " + DURATIONS},
		{"Android 16", [&] { android(36); }, "calm", "Envelope[0.6, 0.6 0.5 20, 0.25 0.25 140, 0 0.1 140]", "HAPTICS compositions, envelopes on 1, 1000, 16, 1000, SDK 36, " + DURATIONS},
		{"no envelopes in the motor", [&] { android(36).motor.envelopes = false; }, "calm", "Composition[6 0.5 +0]", "envelopes off (motor)"},
		{"no envelope builder", [&] { android(36).lack("BasicEnvelopeBuilder.<init>"); }, "calm", "Composition[6 0.5 +0]", "envelopes off (no constructor)"},
		{"no envelope limits told", [&] { android(36).lack("Vibrator.getEnvelopeEffectInfo"); }, "calm", "Composition[6 0.5 +0]", "envelopes off (no info)"},
		{"useless envelope limits", [&] { android(36).motor.most_points = 1; }, "calm", "Composition[6 0.5 +0]", "envelopes off (limits 1, 1000, 1, 1000)"},
		{"two primitives", [&] { android(31).motor.primitives = {1, 7}; }, "boing", "Composition[1 0.6 +0]", "HAPTICS compositions without [THUD, SPIN, QUICK_RISE, SLOW_RISE, QUICK_FALL, LOW_TICK] (asked CLICK=[true] THUD=[false]"},
		{"not the primitives of this effect", [&] { android(31).motor.primitives = {1, 7}; }, "lose", "vibrate(10, 0.3)", "HAPTICS compositions: lose fell back to plain"},
		{"no primitives", [&] { android(31).motor.primitives = {}; }, "tap", "vibrate(4, 0.2)", "HAPTICS plain: no primitive answered (asked CLICK=[false]"},
		{"no vibrator", [&] { android(31).motor.present = false; }, "tap", "vibrate(4, 0.2)", "HAPTICS plain: no vibrator"},
		{"no effect class", [&] { android(31).lack("android.os.VibrationEffect"); }, "tap", "vibrate(4, 0.2)", "HAPTICS plain: no VibrationEffect class"},
	};
	for (const Row& row : ROWS) {
		// The ear is there before the phone, so the first line it hears is this row's own probing,
		// which is logged whatever the probe then finds.
		Log::Ear ear;
		row.phone();
		EXPECT_TRUE(plays(row.effect, 0)) << row.name;
		EXPECT_THAT(felt(), ElementsAre(row.felt)) << row.name;
		EXPECT_THAT(ear.lines(), Contains(HasSubstr(row.told))) << row.name;
		EXPECT_EQ(ear.lines().front(), "HAPTICS plain: probing");
	}
}

// Android 30 answers for one primitive at a time; a phone may know durations and deny all support.
TEST_F(Vibrating, APrimitiveWithADurationIsThere) {
	android(31).answer("Vibrator.arePrimitivesSupported", false);
	plays("coin_1", 0);
	EXPECT_THAT(felt(), ElementsAre("Composition[7 0.7 +0]"));
	// Click, pause and tick, from the lengths that the phone told although it denied the
	// primitives.
	EXPECT_EQ(Haptics::length("coin_3"), 12 + 14 + 5);
}

TEST_F(Vibrating, EnvelopesAreFittedToTheMotor) {
	struct Row {
		int ramp, points, longest;
		const char* effect;
		int msec;
		bool envelope;
	};
	// Where no envelope fits, the length is that of the composition: tilt is three spins of 150 ms
	// with two pauses of 60, which makes 570. The envelope of "over" shrinks from 745 to 325 ms
	// when a ramp may last 100 ms and not 1000.
	for (const Row& row : {Row{1000, 16, 500, "shock", 500, true}, {1000, 16, 500, "tilt", 570, false}, {1000, 16, 500, "boss", 562, false},
	                       {100, 16, 1000, "over", 325, true}, {1000, 16, 1000, "over", 745, true}, {1000, 10, 1000, "tilt", 570, false}}) {
		// Set before the first play, because the limits are read when the phone is probed.
		android(36).motor = {.greatest_ramp = row.ramp, .most_points = row.points, .longest = row.longest};
		plays(row.effect, 0);
		EXPECT_EQ(felt()[0].starts_with("Envelope"), row.envelope) << row.effect;
		EXPECT_EQ(Haptics::length(row.effect), row.msec) << row.effect;
	}
}

// ---- When the phone misbehaves

TEST_F(Vibrating, AfterOneFailedPlayEverythingIsAPlainBuzz) {
	Log::Ear ear;
	// Only the first vibrate throws. The phone notes that call all the same, so special shows up
	// twice, composed and then plain, and reveal stays plain although the phone would take a
	// composition again.
	android(36).fail("Vibrator.vibrate", "SecurityException", 1);
	plays("special", 0);
	plays("reveal", 1000);
	EXPECT_THAT(felt(), ElementsAre("Composition[4 0.55 +0, 1 1 +0, 2 0.5 +15]", "vibrate(34, 1)", "vibrate(50, 1)"));
	EXPECT_TRUE(ear.heard("HAPTICS plain: vibrate threw on special"));
	// The gate goes by the buzz that was really played: 1000 + 50 lets the weaker coin_1 in at
	// 1050.
	EXPECT_FALSE(plays("coin_1", 1049)) << "the buzz lasts 50 ms";
	EXPECT_TRUE(plays("coin_1", 1050));
}

TEST_F(Vibrating, AnEnvelopeThatCantBeMadeIsComposed) {
	// A failed build costs only the effect being built, and shock still gets its envelope. A
	// failed constructor, in the second half, turns envelopes off for all that follow.
	android(36).fail("BasicEnvelopeBuilder.build", "IllegalArgumentException", 1);
	plays("calm", 0);
	plays("shock", 1000);
	Words all = felt();
	EXPECT_THAT(all, ElementsAre(HasSubstr("Composition"), HasSubstr("Envelope"))) << "only that one";

	Log::Ear ear;
	android(36).fail("BasicEnvelopeBuilder.<init>", "NoClassDefFoundError", 1);
	plays("calm", 0);
	plays("shock", 1000);
	all = felt();
	EXPECT_THAT(all, ElementsAre(HasSubstr("Composition"), HasSubstr("Composition"))) << "none from then on";
	EXPECT_TRUE(ear.heard("HAPTICS envelopes: constructor failed"));
}

TEST_F(Vibrating, WarmBuildsEachEffectOnceBeforePlay) {
	android(36);
	Haptics::warm();
	// An effect is built either as a composition or as an envelope, so the two counts are added.
	// An effect added to the table is likely to move this number along with the 110 in
	// TheTableIsWhole.
	EXPECT_EQ(phone->calls("Composition.compose").size() + phone->calls("BasicEnvelopeBuilder.build").size(), 107u);
	phone->forget_calls();
	Haptics::warm();
	plays("special", 0);
	// The second warm() builds nothing, and the play finds its effect ready: handing it to the
	// motor is the only call left.
	EXPECT_THAT(phone->calls(), ElementsAre(HasSubstr("Vibrator.vibrate")));
}
