/*
 * Runs the phone interface against a scripted phone, so that no device is needed. The fixture
 * installs a ScriptedPhone as the global Phone; calls made through Phone::here(), or through
 * objects got from it, end in that instance, which answers them and writes them down. A test first
 * sets answers, failures or an API level, then makes its calls and compares results, calls() and
 * last_exception(). Events of plugins go another way: tell() puts them in a queue and
 * run_main_calls() delivers them.
 */
#include "engine/phone/scripted_phone.h"

#include "engine/base/workers.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {
struct PhoneTest : testing::Test {
	// The fixture holds a share of its own beside the global one. A test that wants the phone gone
	// has to call Phone::set(nullptr) and reset this too.
	std::shared_ptr<ScriptedPhone> phone = std::make_shared<ScriptedPhone>(36);
	PhoneTest() { Phone::set(phone); }
	// Without this the next test would find the phone of this one. It does no harm after a test
	// that has already set nullptr.
	~PhoneTest() override { Phone::set(nullptr); }

	// Leaves a line "Activity.getSystemService(name)" in calls(), which tests that compare the
	// whole record must count in.
	static PhoneObject service(const char* name) { return Phone::here().activity().call("getSystemService", name).object(); }
};
using ScriptedPhoneTest = PhoneTest;
}  // namespace

TEST_F(PhoneTest, AComputerNamesItsSystemAndRests) {
	Phone::set(nullptr);
	Phone& here = Phone::here();
	EXPECT_EQ(here.os_name(), "Linux");
	EXPECT_FALSE(here.is_android());
	EXPECT_FALSE(here.open_address("https://example.org"));
	EXPECT_EQ(here.plugin("QuorvaleUpdater"), nullptr);
	// Whole roads of calls may be written without a look at each step.
	PhoneObject vibrator = here.context().call("getSystemService", "vibrator").object();
	EXPECT_FALSE(vibrator.has("vibrate"));
	EXPECT_TRUE(vibrator.call("vibrate", 20).is_nothing());
	// The class isn't there, so its field holds nothing and whole() returns the fallback it was
	// given.
	EXPECT_EQ(here.find_class("android.os.Build$VERSION").field("SDK_INT").whole(-1), -1);
	// Number 0 means that nothing was raised: all the misses above are quiet ones.
	EXPECT_EQ(here.last_exception().number, 0);
}

TEST_F(PhoneTest, EventsOfPluginsFromAnyThreadAreHeardOnTheMainLoop) {
	std::shared_ptr<PhonePlugin> updater = phone->add_plugin("QuorvaleUpdater");
	ASSERT_EQ(Phone::here().plugin("QuorvaleUpdater"), updater);
	// Answers are kept under "Plugin.method", without arguments, so this one serves whatever path
	// is passed to stage.
	phone->answer("QuorvaleUpdater.stage", true);
	EXPECT_TRUE(updater->call("stage", {"/data/next.apk"}).flag());
	EXPECT_THAT(phone->calls(), ElementsAre("QuorvaleUpdater.stage(/data/next.apk)"));

	std::vector<std::string> heard;
	updater->event.connect([&](const std::string& name, const PhoneList& with) {
		heard.push_back(name + " " + text_of(with));
	});
	// Joined before the check, so the event has surely been told: the empty list then shows that
	// it waits for the main loop, and not that the thread was slow.
	std::thread([&] { updater->tell("update_event", {"{}"}); }).join();
	EXPECT_THAT(heard, ElementsAre());
	run_main_calls();
	EXPECT_THAT(heard, ElementsAre("update_event {}"));

	// This event is still queued when the global, the fixture and the test let go of phone and
	// plugin. Running the queue afterwards must drop it, so the count stays at 1.
	updater->tell("update_event", {"late"});
	Phone::set(nullptr);
	phone.reset();
	updater.reset();
	run_main_calls();
	EXPECT_EQ(heard.size(), 1u);
}

TEST_F(ScriptedPhoneTest, HasTheServicesOfItsApiLevel) {
	struct Row {
		int api_level;
		bool compositions, durations, hints, envelopes;
	};
	// The first row names its type because bare braces would give the compiler nothing to deduce
	// the list's type from.
	for (Row row : {Row{29, 0, 0, 0, 0}, {30, 1, 0, 0, 0}, {31, 1, 1, 1, 0}, {36, 1, 1, 1, 1}}) {
		SCOPED_TRACE(row.api_level);
		phone->api_level = row.api_level;
		EXPECT_EQ(phone->find_class("android.os.Build$VERSION").field("SDK_INT").whole(), row.api_level);
		// Fetched anew in each round, after the level has changed.
		PhoneObject vibrator = service("vibrator");
		EXPECT_EQ(vibrator.has("arePrimitivesSupported"), row.compositions);
		EXPECT_EQ(phone->find_class("android.os.VibrationEffect").has("startComposition"), row.compositions);
		EXPECT_EQ(vibrator.has("getPrimitiveDurations"), row.durations);
		EXPECT_EQ(bool(service("performance_hint")), row.hints);
		EXPECT_EQ(vibrator.has("areEnvelopeEffectsSupported"), row.envelopes);
		// "<init>" asks for the constructor. Below level 36 the answer is a plain false, with no
		// error to handle.
		EXPECT_EQ(phone->find_class("android.os.VibrationEffect$BasicEnvelopeBuilder").has("<init>"), row.envelopes);
	}
}

TEST_F(ScriptedPhoneTest, WritesDownEveryCallWithWhatItWasGiven) {
	PhoneObject vibrator = service("vibrator");
	// The motor knows primitives 1 and 7. So 8 is reported as unsupported below and gets a
	// duration of 0.
	phone->motor.primitives = {1, 7};
	EXPECT_EQ(vibrator.call("arePrimitivesSupported", 8).text(), "[false]");
	EXPECT_EQ(vibrator.call("getPrimitiveDurations", std::vector<int>{1, 7, 8}).text(), "[12, 5, 0]");
	PhoneObject composition = phone->find_class("android.os.VibrationEffect").call("startComposition").object();
	// Each call in the chain goes on with the object that the one before returned. The last
	// argument, 14, shows up as "+14" in the record.
	composition = composition.call("addPrimitive", 1, 0.7, 0).object().call("addPrimitive", 7, 0.55, 14).object();
	vibrator.call("vibrate", composition.call("compose"));
	PhoneObject envelope = phone->find_class("android.os.VibrationEffect$BasicEnvelopeBuilder").make();
	envelope = envelope.call("setInitialSharpness", 0.9).object().call("addControlPoint", 1.0, 0.9, 20).object();
	vibrator.call("vibrate", envelope.call("build"));
	phone->vibrate(20, 0.6);
	// The list must match whole and in order. An effect handed to vibrate is written out with its
	// contents, so the record tells what was played; find_class leaves no line, and the phone's
	// own vibrate has no class before its name.
	EXPECT_THAT(phone->calls(), ElementsAre(
		"Activity.getSystemService(vibrator)",
		"Vibrator.arePrimitivesSupported(8)",
		"Vibrator.getPrimitiveDurations([1, 7, 8])",
		"VibrationEffect.startComposition()",
		"Composition.addPrimitive(1, 0.7, 0)",
		"Composition.addPrimitive(7, 0.55, 14)",
		"Composition.compose()",
		"Vibrator.vibrate(Composition[1 0.7 +0, 7 0.55 +14])",
		"BasicEnvelopeBuilder.<init>()",
		"BasicEnvelopeBuilder.setInitialSharpness(0.9)",
		"BasicEnvelopeBuilder.addControlPoint(1, 0.9, 20)",
		"BasicEnvelopeBuilder.build()",
		"Vibrator.vibrate(Envelope[0.9, 1 0.9 20])",
		"vibrate(20, 0.6)"));
}

TEST_F(ScriptedPhoneTest, AFailedCallRaisesANewExceptionEachTime) {
	PhoneObject vibrator = service("vibrator");
	// The two failures set next go before this answer, which is heard once they are used up.
	phone->answer("Vibrator.vibrate", "well");
	phone->fail("Vibrator.vibrate", "dead motor", 2);
	for (int number : {1, 2}) {
		EXPECT_TRUE(vibrator.call("vibrate").is_nothing());
		// Both failures have the same text; the number alone tells the second from the first.
		EXPECT_EQ(phone->last_exception(), (PhoneException{number, "dead motor"}));
	}
	EXPECT_EQ(vibrator.call("vibrate").string(), "well");
	// A call that succeeds doesn't clear the last exception. To learn whether a call failed,
	// compare the number before and after it.
	EXPECT_EQ(phone->last_exception().number, 2);
	vibrator.call("sing");
	EXPECT_EQ(phone->last_exception(), (PhoneException{3, "NoSuchMethodError: Vibrator.sing"}));
	phone->lack("Vibrator.vibrate");
	EXPECT_FALSE(vibrator.has("vibrate"));
}

TEST_F(ScriptedPhoneTest, ItsDisplayTakesTheRateAskedOfTheSurfaceThatIsDrawnOn) {
	PhoneObject view = phone->activity().call("getWindow").object().call("getDecorView").object();
	// The surface view lies three levels down: first child, then second, then first.
	for (int place : {0, 1, 0}) view = view.call("getChildAt", place).object();
	ASSERT_EQ(view.class_name(), "RenderSurfaceView");
	PhoneObject surface = view.call("getHolder").object().call("getSurface").object();
	PhoneObject display = phone->activity().call("getDisplay").object();
	EXPECT_EQ(display.call("getSupportedModes").list().size(), 3u);
	// Asked for 75, which it lacks, the display takes the higher 90; 0 gives 120. The rate and the
	// current mode must both report what was granted.
	for (auto [asked, granted] : {std::pair{90.0, 90.0}, {75.0, 90.0}, {120.0, 120.0}, {0.0, 120.0}}) {
		surface.call("setFrameRate", asked, 0);
		EXPECT_EQ(phone->screen.asked, asked);
		EXPECT_EQ(display.call("getRefreshRate").real(), granted);
		EXPECT_EQ(display.call("getMode").object().call("getRefreshRate").real(), granted);
	}
}

// Static state may keep the vibrator of a phone that a test has put away.
TEST_F(ScriptedPhoneTest, ItsObjectsOutliveItAndAnswerNothing) {
	PhoneObject vibrator = service("vibrator");
	// Both shares have to go, or the phone would live on and the checks below would prove nothing.
	Phone::set(nullptr);
	phone.reset();
	EXPECT_FALSE(vibrator.has("vibrate"));
	EXPECT_TRUE(vibrator.call("hasVibrator").is_nothing());
}
