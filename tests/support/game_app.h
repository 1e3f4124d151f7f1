#pragma once

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/ui/button.h"
#include "engine/ui/inspect.h"
#include "engine/ui/label.h"
#include "engine/ui/touches.h"
#include "src/common/lobby.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

// One process of the app that opens a game, without a display. Ending it kills the process.
class GameApp {
public:
	Tree tree;

	// The scene that makes the game's visits.
	template <std::invocable Maker>
	explicit GameApp(Maker make) {
		Files::set_user_folder(Files::user_folder());  // nothing is known of its files yet
		Scenes::add(Lobby::SCENE, [] { return std::make_unique<Node>("Lobby"); });
		tree.change_scene("game", std::move(make));
		run(1 / 60.0);
	}

	void run(double seconds) {
		for (int frames = static_cast<int>(std::lround(seconds * 60)); frames > 0; --frames) {
			Clock::advance(1 / 60.0);
			tree.step(1 / 60.0);
		}
	}
	template <class Scene>
	Scene& scene() { return dynamic_cast<Scene&>(*tree.scene()); }
	bool at_home() const { return tree.scene_id() == Lobby::SCENE; }

	void touch(Touch::Phase phase, const Vec2& at, int finger = 0) {
		Touches::deliver(tree, {.phase = phase, .finger = finger, .position = at});
	}
	// Like a person, who sees a page before tapping on it.
	void tap_at(const Vec2& at) {
		while (tree.page_is_new()) run(1 / 60.0);
		touch(Touch::PRESS, at);
		touch(Touch::LIFT, at);
	}
	// Faster than anybody sees what the first tap did.
	void tap_twice(const Vec2& at) {
		for (int taps = 0; taps < 2; ++taps)
			for (const Touch::Phase phase : {Touch::PRESS, Touch::LIFT}) {
				touch(phase, at);
				run(0.07);
			}
	}
	// The middle of the key in sight with that text.
	Vec2 place_of(std::string_view text) { return place_of(text, tree.root()); }
	static Vec2 place_of(std::string_view text, Node& branch) {
		Vec2 place{0, 0};
		branch.each_in_branch([&](Node& node) {
			const auto* key = dynamic_cast<Button*>(&node);
			if (key && key->visible_in_tree() && key->text() == text) place = key->page_rect().center();
		});
		return place;
	}
	// As soon as the page takes touches.
	void tap(std::string_view text_or_name) {
		while (tree.page_is_new()) run(1 / 60.0);
		EXPECT_EQ(Touches::tap(tree, text_or_name), "");
	}
	void back() {
		tree.notify(Notice::BACK);
		run(1 / 60.0);
	}
	// Whether a text stands anywhere on the screen.
	bool reads(std::string_view text) { return std::ranges::count(Inspect::texts(tree.root()), text) > 0; }
};

// The same day, the same draws, and an empty user data folder.
class GameTest : public testing::Test {
protected:
	UserFolder folder;
	explicit GameTest(uint64_t seed = 11) {
		Clock::take("2026-03-12");
		Seeds::fix(seed);
	}
	~GameTest() override {
		Seeds::release();
		Clock::release();
	}
};
