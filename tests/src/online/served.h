/*
 * Test fixture that runs game time and real time side by side: each step moves the taken clock and
 * the tree together, then sleeps a millisecond so that the service can answer.
 */
#pragma once

#include "engine/base/clock.h"
#include "engine/tree/tree.h"
#include "engine/ui/inspect.h"
#include "engine/ui/touches.h"
#include "src/common/store.h"
#include "tests/support/user_folder.h"
#include "tools/services/service_stand_in.h"

#include <gmock/gmock.h>

#include <thread>

// A phone on a known day, and services that answer it in real time.
class Served : public testing::Test {
protected:
	UserFolder folder;
	ServiceStandIn service;
	Tree tree;

	Served() {
		Clock::take("2026-03-12");
		service.start();
	}
	~Served() override {
		Store::reset();
		Clock::release();
	}
	void step(double seconds = 1 / 60.0) {
		Clock::advance(seconds);
		tree.step(seconds);
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	}
	template <class F>
	bool until(F comes_true) {
		// 5000 default steps are about 83 seconds of game time; then the condition gets one last
		// look.
		for (int i = 0; i < 5000 && !comes_true(); ++i) step();
		return comes_true();
	}
	std::vector<std::string> texts() { return Inspect::texts(tree.root()); }
};
