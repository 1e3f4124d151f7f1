#pragma once

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/ui/label.h"
#include "engine/ui/touches.h"
#include "src/common/lobby.h"
#include "src/online/arcade.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/scene/pusher_loader.h"
#include "src/pusher/surprises/all_surprises.h"
#include "tests/support/user_folder.h"

#include <gtest/gtest.h>

// One process of the app that opens the coin pusher, without a display. Ending it kills the process.
class PusherApp {
public:
	Tree tree;

	explicit PusherApp(Id machine = {}) {
		Scenes::add(Lobby::SCENE, [] { return std::make_unique<Node>("Lobby"); });
		Scenes::add("main", [] { return std::make_unique<PusherLoader>(); });
		AllSurprises::hand_in();
		Machines::pending = machine;
		Lobby::open_game(tree, "pusher");
		run(1 / 60.0);
	}

	void run(double seconds) {
		for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames) {
			Clock::advance(1 / 60.0);
			tree.step(1 / 60.0);
		}
	}
	PusherLoader& scene() { return dynamic_cast<PusherLoader&>(*tree.scene()); }
	PusherLoader& play() {
		for (int frames = 0; frames < 300 && !scene().handed_over(); ++frames) run(1 / 60.0);
		run(0.5);  // the card goes
		return scene();
	}
	bool at_home() const { return tree.scene_id() == Lobby::SCENE; }

	void touch(Touch::Phase phase, const Vec2& at = {540, 1400}, int finger = 0) {
		Touches::deliver(tree, {.phase = phase, .finger = finger, .position = at});
	}
	void tap(std::string_view text_or_name) { EXPECT_EQ(Touches::tap(tree, text_or_name), ""); }
	void back() { tree.notify(Notice::BACK); }
	bool reads(std::string_view text) {
		bool found = false;
		tree.root().each_in_branch([&](Node& node) {
			if (auto* label = dynamic_cast<Label*>(&node)) found = found || (label->visible_in_tree() && label->text() == text);
		});
		return found;
	}
};

// The same day, the same draws, and an empty user data folder.
class PusherTest : public testing::Test {
protected:
	UserFolder folder;
	PusherTest() {
		Clock::take("2026-03-12");
		Seeds::fix(11);
		Arcade::pending_daily.clear();
		Arcade::pending_duel_id.clear();
	}
	~PusherTest() override {
		Seeds::release();
		Clock::release();
	}
};
