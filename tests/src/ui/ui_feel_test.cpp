/*
 * Presses a button that UiFeel has been added to and checks the tick it plays, the tap for the
 * hand and the samples of the tone. The fixture turns on the recording of haptics and forgets the
 * settings before and after, so a test that turns the sound off does not affect the next.
 */
#include "src/ui/ui_feel.h"

#include "engine/sound/player.h"
#include "engine/tree/tree.h"
#include "engine/ui/touches.h"
#include "src/common/haptics.h"
#include "src/common/settings.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

namespace {

class Feeling : public testing::Test {
protected:
	UserFolder folder;
	Tree tree;
	Button& button = tree.root().make<Button>("GO");

	Feeling() {
		Settings::forget();
		Haptics::reset();
		Haptics::recording = true;
		button.place({0, 0, 200, 100});
		UiFeel::add(button);
	}
	~Feeling() override {
		Haptics::recording = false;
		Settings::forget();
	}
	void press() {
		Touches::deliver(tree, {Touch::PRESS, 0, {50, 50}});
		// Cancelled, not lifted: what is heard and felt must come from the finger going down
		// alone.
		Touches::deliver(tree, {Touch::CANCEL, 0, {50, 50}});
	}
	Player* ticker() { return dynamic_cast<Player*>(tree.root().child("UiFeelTick")); }
};

}  // namespace

TEST_F(Feeling, AButtonTicksOnceAsTheFingerGoesDown) {
	// With the constructor's call this makes three, yet there is one listener.
	UiFeel::add(UiFeel::add(button));
	EXPECT_EQ(button.down.listeners(), 1u);
	press();
	ASSERT_TRUE(ticker());
	EXPECT_TRUE(ticker()->playing());
	EXPECT_EQ(ticker()->bus(), "Sfx");
	EXPECT_EQ(ticker()->volume(), Db(-14));
	ASSERT_EQ(Haptics::played.size(), 1u);
	EXPECT_EQ(Haptics::played[0].effect, "tap");
}

TEST_F(Feeling, AllButtonsShareOneVoice) {
	press();
	Player* first = ticker();
	press();
	EXPECT_EQ(ticker(), first);
	// From here on first must not be used; the next press has to make a new voice.
	first->free_now();
	press();
	EXPECT_TRUE(ticker()->playing());
}

TEST_F(Feeling, WithSoundOffOnlyTheHandFeelsIt) {
	Settings::set_sound(false);
	press();
	EXPECT_FALSE(ticker());
	EXPECT_EQ(Haptics::played.size(), 1u);
}

TEST_F(Feeling, TheTickIsAShortDyingTone) {
	const std::vector<int16_t>& samples = UiFeel::tick_sound()->samples;
	// 25 ms at 32000 samples a second.
	EXPECT_EQ(samples.size(), 800u);
	// 1800 Hz at 32000 samples a second; full volume after 3 ms, then it dies away.
	for (int i : {0, 4, 40, 96, 300, 799}) {
		double t = i / 32000.0;
		EXPECT_EQ(samples[i], int(std::sin(TAU * 1800 * t) * std::min(1.0, t / 0.003) * std::exp(-140 * t) * 30000)) << i;
	}
}
