/*
 * Runs coroutines on a node and checks in which frame each of them gets how far. The tree is
 * stepped by hand, a tenth of a second at a time, and the flows write into `did`, mostly through
 * `note`, which adds the frame number: "time4" is a wait that ended in frame 4. A flow runs inside
 * `start` up to its first wait and goes on inside a step or a signal's `emit`. A `Guard` among its
 * variables shows when its frame is destroyed.
 */
#include "engine/tree/tree.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class FlowTest : public testing::Test {
protected:
	Tree tree;
	// Made from `tree`, which therefore has to stay declared above it: members are initialized in
	// the order of declaration.
	Node& node = tree.root().make<Node>();
	std::vector<std::string> did;

	void note(const std::string& what) { did.push_back(what + std::to_string(tree.frame_number())); }
	void frames(int count) {
		for (int i = 0; i < count; ++i) tree.step(0.1);
	}
};

// Shows when a flow's own variables are taken down.
struct Guard {
	std::vector<std::string>& did;
	~Guard() { did.push_back("destroyed"); }
};

}  // namespace

TEST_F(FlowTest, WaitsForFramesTimesAndConditions) {
	bool open = false;
	auto flow = [&]() -> Flow<> {
		note("begins");
		co_await next_frame();
		note("frame");
		co_await seconds(0.3);
		note("time");
		// The limit counts from here: begun in frame 4, 0.2 seconds are over in frame 6, and the
		// answer is false.
		bool came = co_await until([&] { return open; }, 0.2);
		note(came ? "open" : "limit");
		open = true;
		// True already, so it answers without waiting for another frame: "limit6" and "open6"
		// share their number.
		came = co_await until([&] { return open; });
		note(came ? "open" : "limit");
		open = false;
		co_await until([&] { return open; });
		note("ends");
	};
	auto run = node.start(flow());
	EXPECT_THAT(did, ElementsAre("begins0"));
	frames(9);
	EXPECT_THAT(did, ElementsAre("begins0", "frame1", "time4", "limit6", "open6"));
	EXPECT_FALSE(run->over());
	open = true;
	frames(1);
	EXPECT_EQ(did.back(), "ends10");
	EXPECT_TRUE(run->over());
}

// What a lambda copies dies with the flow's frame, and once more with the lambda: see `until`.
TEST_F(FlowTest, ConditionsThatWouldBeFreedTwiceDoNotCompile) {
	std::string text = "a text that is too long for the place inside";
	Ref<Node> ref = node;
	int number = 1;
	auto by_reference = [&] { return text.empty() && ref; };
	auto with_a_number = [number, this] { return number == 1 && tree.paused(); };
	auto with_a_text = [text] { return text.empty(); };
	auto with_a_ref = [ref] { return ref.gone(); };
	// A closure may hold references, numbers and pointers, which need no destruction. A copied
	// string or `Ref` is refused.
	static_assert(AwaitableCondition<decltype(by_reference)> && AwaitableCondition<decltype(with_a_number)>);
	static_assert(!AwaitableCondition<decltype(with_a_text)> && !AwaitableCondition<decltype(with_a_ref)>);
	// One that has a name is no trouble.
	node.start([&, with_a_text]() -> Flow<> {
		co_await until(with_a_text, 0.2);
		note("waited");
	});
	frames(2);
	EXPECT_THAT(did, ElementsAre("waited2"));
}

// A flow started by a frame or a signal meets the next frame, not the rest of this one.
TEST_F(FlowTest, TheNextFrameIsNeverThisOne) {
	struct Starter : Node {
		std::function<void()> then;
		void frame(double) override {
			if (then) std::exchange(then, nullptr)();
		}
	};
	Signal<> bell;
	auto flow = [&]() -> Flow<> {
		co_await next_frame();
		note("started");
		co_await fired(bell);
		note("rung");
		co_await seconds(0.1);
		note("after");
	};
	auto& starter = tree.root().make<Starter>();
	// Frame 1 starts the flow, so `next_frame` is frame 2. The bell rings within frame 3 and takes
	// the flow on at once; the tenth of a second begun there ends in frame 4.
	starter.then = [&] { starter.start(flow()); };
	frames(2);
	starter.then = [&] { bell.emit(); };
	frames(2);
	EXPECT_THAT(did, ElementsAre("started2", "rung3", "after4"));
}

TEST_F(FlowTest, StandsStillWithItsNode) {
	auto flow = [&]() -> Flow<> {
		co_await seconds(0.2);
		note("done");
	};
	node.start(flow());
	frames(1);
	// One tenth has passed. The pause covers frames 2 to 4 and the hold frames 5 to 7, so the
	// second tenth comes in frame 8.
	tree.set_paused(true);
	frames(3);
	tree.set_paused(false);
	node.set_held(true);
	frames(3);
	node.set_held(false);
	frames(1);
	EXPECT_THAT(did, ElementsAre("done8"));
}

TEST_F(FlowTest, GoesOnInsideTheEmissionWithWhatWasSent) {
	Signal<> bare;
	Signal<const std::string&> one;
	Signal<int, Id> two;
	Signal<Node&> object;
	auto flow = [&]() -> Flow<> {
		co_await fired(bare);
		// Copied, since the flow goes on inside `emit` and the text sent may not outlive that
		// call.
		std::string text = co_await fired(one);
		note(text);
		auto [n, id] = co_await fired(two);
		note(std::to_string(n) + id.text());
		Node& sent = co_await fired(object);
		note(&sent == &node ? "node" : "copy");
	};
	node.start(flow());
	// Nobody waits for `one` yet, and an emission isn't kept for a later wait.
	one.emit("too early");
	bare.emit();
	one.emit("text");
	EXPECT_THAT(did, ElementsAre("text0"));
	one.emit("too late");
	two.emit(5, "fox");
	object.emit(node);
	EXPECT_THAT(did, ElementsAre("text0", "5fox0", "node0"));
	EXPECT_EQ(one.listeners() + two.listeners() + bare.listeners() + object.listeners(), 0u);
}

TEST_F(FlowTest, AwaitsOtherFlowsAndTheirAnswers) {
	auto inner = [&](int n) -> Flow<int> {
		Guard guard{did};
		co_await seconds(0.1);
		co_return n * 2;
	};
	auto outer = [&]() -> Flow<> {
		int sum = 0;
		// Each inner flow is over and its guard destroyed before the next begins: 2 + 4 + 6 = 12,
		// a tenth each, done in frame 3.
		for (int i = 1; i <= 3; ++i) sum += co_await inner(i);
		note(std::to_string(sum) + "@");
	};
	node.start(outer());
	frames(4);
	EXPECT_THAT(did, ElementsAre("destroyed", "destroyed", "destroyed", "12@3"));
}

TEST_F(FlowTest, KeepsTheLambdaThatItCameFrom) {
	auto held = std::make_shared<std::string>("a text that is too long for the place inside");
	// A coroutine reads captures from its closure, not from its own frame. This closure is a
	// temporary, so `start` gets the lambda itself and keeps it while the flow runs.
	node.start([this, held]() -> Flow<> {
		co_await seconds(0.2);
		did.push_back(*held);
	});
	EXPECT_EQ(held.use_count(), 2);
	frames(2);
	EXPECT_EQ(held.use_count(), 1);
	EXPECT_THAT(did, ElementsAre(*held));
}

TEST_F(FlowTest, IsDestroyedWithItsOwnerWhereverItWaits) {
	Signal<int> signal;
	auto inner = [&]() -> Flow<int> {
		Guard guard{did};
		co_return co_await fired(signal);
	};
	auto flow = [&]() -> Flow<> {
		Guard guard{did};
		note(std::to_string(co_await inner()));
	};
	auto run = node.start(flow());
	frames(1);
	// Takes down the inner flow that waits and the outer one that awaits it, hence two guards. The
	// emission below finds nobody.
	node.free_now();
	EXPECT_THAT(did, ElementsAre("destroyed", "destroyed"));
	signal.emit(1);
	frames(1);
	EXPECT_EQ(did.size(), 2u);
	EXPECT_TRUE(run->over());
}

TEST_F(FlowTest, NeverGoesOnOnceStopped) {
	Signal<> signal;
	auto flow = [&]() -> Flow<> {
		Guard guard{did};
		co_await fired(signal);
		note("never");
	};
	auto run = node.start(flow());
	run->stop();
	signal.emit();
	frames(1);
	EXPECT_THAT(did, ElementsAre("destroyed"));
}

TEST_F(FlowTest, MayEndItsOwnerFromWithin) {
	Signal<> signal;
	auto in_a_frame = [&]() -> Flow<> {
		Guard guard{did};
		co_await next_frame();
		// A flow that is running when its owner ends carries on to its next wait or its end, and
		// its frame is destroyed after that.
		node.free_now();
		did.push_back("freed");
	};
	node.start(in_a_frame());
	frames(2);
	EXPECT_THAT(did, ElementsAre("freed", "destroyed"));
	did.clear();
	Node& other = tree.root().make<Node>();
	auto in_a_question = [&]() -> Flow<> {
		Guard guard{did};
		co_await until([&] {
			if (tree.frame_number() < 4) return false;
			// The condition says yes, but the owner is gone by then, so the flow doesn't go on.
			other.free_now();
			return true;
		});
		did.push_back("never");
	};
	other.start(in_a_question());
	frames(3);
	EXPECT_THAT(did, ElementsAre("destroyed"));
	did.clear();
	Node& third = tree.root().make<Node>();
	auto in_a_signal = [&]() -> Flow<> {
		Guard guard{did};
		co_await fired(signal);
		third.free_now();
		// Reached although the owner is gone, but nothing resumes the flow from here.
		co_await next_frame();
		did.push_back("never");
	};
	third.start(in_a_signal());
	signal.emit();
	frames(1);
	EXPECT_THAT(did, ElementsAre("destroyed"));
	// At once, before the first wait.
	did.clear();
	Node& fourth = tree.root().make<Node>();
	auto at_once = [&]() -> Flow<> {
		Guard guard{did};
		fourth.free_now();
		co_return;
	};
	fourth.start(at_once());
	EXPECT_THAT(did, ElementsAre("destroyed"));
}
