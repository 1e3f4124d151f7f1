#pragma once

#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "engine/ui/inspect.h"
#include "engine/ui/touches.h"
#include "src/common/store.h"
#include "src/online/boards/public_board.h"
#include "src/online/rules/rules_print.h"
#include "tests/support/user_folder.h"
#include "tools/services/service_stand_in.h"

#include <gmock/gmock.h>

#include <thread>

// A phone with a store build, and boards that answer.
class OnTheBoards : public testing::Test {
protected:
	static inline const std::string RULES = "0123456789ab", OLD_RULES = "ba9876543210";
	UserFolder folder;
	ServiceStandIn service;
	Tree tree;
	PublicBoard* boards = nullptr;

	OnTheBoards() {
		Clock::take("2026-03-12");
		Store::set_for_test(true);
		RulesPrint::set_for_test("pusher", RULES);
		RulesPrint::set_for_test("dig", RULES);
		service.start();
		start_app();
	}
	~OnTheBoards() override {
		RulesPrint::reset();
		Store::reset();
		Clock::release();
	}
	void start_app() {
		if (boards) boards->free_now();
		boards = PublicBoard::for_tree(tree);
		boards->base_url = service.url();
	}
	void step(double seconds = 1 / 60.0) {
		Clock::advance(seconds);
		tree.step(seconds);
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	}
	template <class F>
	bool until(F comes_true) {
		for (int i = 0; i < 5000 && !comes_true(); ++i) step();
		return comes_true();
	}
	void settle() {
		for (int i = 0; i < 60; ++i) step();
	}
	bool join() {
		boards->join();
		return until([this] { return boards->queue.empty(); });
	}
	template <class T>
	T ask(Flow<T> question) {
		std::optional<T> answer;
		auto asking = std::make_shared<Flow<T>>(std::move(question));
		tree.root().start([&answer, asking]() -> Flow<> { answer = co_await std::move(*asking); });
		until([&] { return answer.has_value(); });
		return answer.value_or(T());
	}
	// Other players' scores on a board.
	void others(const std::string& rules, int count);

	void tap(std::string_view what) {
		EXPECT_EQ(Touches::tap(tree, what), "");
		settle();
	}
	std::vector<std::string> texts() {
		std::vector<std::string> shown;
		for (const Inspect::Seen& seen : Inspect::list(tree.root()))
			if (seen.visible && !seen.text.empty()) shown.push_back(seen.text);
		return shown;
	}
};

inline void OnTheBoards::others(const std::string& rules, int count) {
	for (int i = 1; i <= count; ++i) {
		PublicBoard& other = tree.root().make<PublicBoard>();
		other.base_url = service.url();
		other.player_id = other.token = "";
		other.queue.clear();
		other.joined = other.asked = true;
		other.submit("pusher", rules, i * 10);
		until([&] { return other.queue.empty(); });
		other.free_now();
	}
	Files::remove(PublicBoard::PATH);
}
