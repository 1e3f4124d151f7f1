#pragma once

#include "engine/base/text.h"
#include "src/online/boards/public_board.h"
#include "src/online/rules/rules_print.h"
#include "tests/src/online/served.h"

// A phone with a store build, and boards that answer.
class OnTheBoards : public Served {
protected:
	static inline const std::string RULES = "0123456789ab", OLD_RULES = "ba9876543210";
	PublicBoard* boards = nullptr;

	OnTheBoards() {
		Store::set_for_test(true);
		RulesPrint::set_for_test("pusher", RULES);
		RulesPrint::set_for_test("dig", RULES);
		start_app();
	}
	~OnTheBoards() override { RulesPrint::reset(); }
	void start_app() {
		if (boards) boards->free_now();
		boards = PublicBoard::for_tree(tree);
		boards->base_url = service.url();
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
