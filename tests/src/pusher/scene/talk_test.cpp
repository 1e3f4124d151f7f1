/*
 * Checks when the talk puts messages into the window of the hud and when it keeps quiet. The
 * fixture makes one Talk over a Hud and a set of notes; a test calls it, and heard() then steps
 * the tree until the window shows nothing, so the next reading starts from an empty window. Talk
 * and notes last for a whole test, so what was said once stays said until the test ends.
 */
#include "src/pusher/scene/talk.h"

#include "engine/tree/tree.h"

#include <gmock/gmock.h>

namespace {

class TalkTest : public testing::Test {
protected:
	Tree tree;
	Hud& hud = tree.root().make<Hud>();
	PusherSpot::Notes notes;
	Talk talk{hud, notes};
	MessageWindow& window = dynamic_cast<MessageWindow&>(*hud.find("Messages"));

	// What was said since, once it is all read.
	std::vector<std::string> heard() {
		// Gives up after 3000 frames, 50 simulated seconds. A text is noted when it differs from
		// the one before it, so the same message twice in a row counts once.
		std::vector<std::string> lines;
		for (int i = 0; i < 3000 && window.shown(); ++i) {
			if (lines.empty() || lines.back() != window.shown()->text) lines.push_back(window.shown()->text);
			tree.step(1 / 60.0);
		}
		return lines;
	}
};

}  // namespace

TEST_F(TalkTest, OneCounterRunsThroughAllPoolsAndGoesOnWithTheRun) {
	talk.say("shock");
	EXPECT_THAT(heard(), testing::ElementsAre("SHOCK! Every coin on the bed just had a very bad second."));
	talk.say("drain", 12);
	EXPECT_THAT(heard(), testing::ElementsAre("STORM DRAIN TIPPED\n12 coins return from the sewer, slightly changed."));
	EXPECT_EQ(notes.quip, 2);
	talk.tilt(0, 5);
	EXPECT_THAT(heard(), testing::ElementsAre("TILT!\nLanded soft: no fine. Shake it again and it calls your mother."));
}

TEST_F(TalkTest, SomeThingsAreSaidOnceARun) {
	for (int i = 0; i < 2; ++i) {
		talk.say_once("combo");
		talk.say_once("landed");  // has no words
		talk.surprise("pigeon", "PIGEON", "It lives here now.");
	}
	EXPECT_EQ(heard().size(), 2);

	// The first steps are explained to who never finished a run, and knocking in one way only.
	talk.coach("coach_clear");
	EXPECT_TRUE(heard().empty());
	talk.coaching = true;
	talk.coach("coach_clear");
	talk.coach_quiet();
	talk.coach("coach_knock");
	EXPECT_THAT(heard(), testing::ElementsAre(testing::StartsWith("TO CLEAR"), testing::StartsWith("KNOCK THE PHONE")));
}

TEST_F(TalkTest, WhatNobodyCouldReadWasNotSaid) {
	talk.coaching = true;
	auto say = [&] {
		talk.say_once("combo");
		talk.surprise("pigeon", "PIGEON", "It lives here now.");
		talk.coach("coach_clear");
	};
	say();
	for (bool covered : {true, false}) {  // a page comes and goes
		// Nothing has been read yet, for heard() was not called: the page covers messages that are
		// still waiting.
		hud.set_covered(covered);
		tree.step(1 / 60.0);
	}
	EXPECT_TRUE(heard().empty());
	say();
	EXPECT_EQ(heard().size(), 3);
	say();
	EXPECT_TRUE(heard().empty());
}
