/*
 * Starts the pusher scene for a test, optionally on a chosen machine, and runs frames until the
 * loader has handed over.
 */
#pragma once

#include "src/online/arcade.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/scene/pusher_loader.h"
#include "src/pusher/surprises/all_surprises.h"
#include "tests/support/game_app.h"

// The app as it opens the coin pusher.
class PusherApp : public GameApp {
public:
	explicit PusherApp(Id machine = {}) : GameApp([machine] { return open(machine); }) {}

	PusherLoader& scene() { return GameApp::scene<PusherLoader>(); }
	PusherLoader& play() {
		// Gives up after 300 frames, five seconds of app time, and returns the scene even if it
		// has not handed over.
		for (int frames = 0; frames < 300 && !scene().handed_over(); ++frames) run(1 / 60.0);
		run(0.5);  // the card goes
		return scene();
	}
	void touch(Touch::Phase phase, const Vec2& at = {540, 1400}, int finger = 0) { GameApp::touch(phase, at, finger); }

private:
	static std::unique_ptr<Node> open(Id machine) {
		Scenes::add("main", [] { return std::make_unique<PusherLoader>(); });
		AllSurprises::hand_in();
		// Set before the scene is made, so that the loader finds the machine waiting.
		Machines::pending = machine;
		return Scenes::make("main");
	}
};

class PusherTest : public GameTest {
protected:
	PusherTest() {
		// These are static and outlive a test, so one test's leftovers would reach the next in the
		// same process.
		Arcade::pending_daily.clear();
		Arcade::pending_duel_id.clear();
	}
};
