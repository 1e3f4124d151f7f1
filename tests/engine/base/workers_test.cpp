/*
 * Tests the pool of worker threads and the queue of calls for the main thread. Tasks are started
 * by name and waited for through a handle, and a waiter runs a task itself if no thread has begun
 * it. To make the order certain, the fixture cuts the pool to one thread and parks it on a
 * semaphore while tasks pile up behind it. The parked task must be released before its test ends,
 * or it would block that thread for good.
 */
#include "engine/base/workers.h"

#include "engine/base/log.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <atomic>
#include <mutex>
#include <semaphore>
#include <thread>
#include <vector>

using testing::ElementsAre;

namespace {

// Leaves one thread, which stands still until told.
class Workshop : public testing::Test {
protected:
	std::counting_semaphore<> go{0}, busy{0};
	std::vector<std::string> did;
	std::mutex lock;

	Workshop() { Workers::set_threads(1); }
	~Workshop() override { Workers::set_threads(0); }
	// Returns once the thread is inside the task. Without the wait on busy, later tasks could be
	// queued before the thread is held, and an urgent one could overtake the parked one.
	Workers::Task park() {
		Workers::Task parked = Workers::start("parked", [this] {
			busy.release();
			go.acquire();
		});
		busy.acquire();
		return parked;
	}
	// Keeps the pointer, not a copy, so the text must outlive the task; literals do.
	std::function<void()> note(const char* what) {
		return [this, what] {
			std::lock_guard hold(lock);
			did.push_back(what);
		};
	}
};

}  // namespace

TEST_F(Workshop, UrgentTasksGoFirst) {
	Workers::Task parked = park();
	Workers::start("a", note("a"));
	Workers::start("b", note("b"));
	Workers::start("c", note("c"), true);
	EXPECT_FALSE(parked.done());
	go.release();
	// Watched with done() rather than wait(), because wait() could make this thread run d itself,
	// ahead of the others.
	Workers::Task last = Workers::start("d", note("d"));
	while (!last.done()) std::this_thread::yield();
	EXPECT_TRUE(parked.done());
	EXPECT_THAT(did, ElementsAre("c", "a", "b", "d"));
}

// Or a task that waits for another would hold up the only thread for ever.
TEST_F(Workshop, WhoWaitsForATaskThatHasNotBegunDoesItHimself) {
	Workers::Task parked = park();
	// The one thread is parked, so this returns only because the caller does the work.
	Workers::start("a", note("a")).wait();
	EXPECT_THAT(did, ElementsAre("a"));
	go.release();
	parked.wait();
	Workers::start("outer", [this] { Workers::start("inner", note("inner")).wait(); }).wait();
	EXPECT_THAT(did, ElementsAre("a", "inner"));
}

// A waiting saver or screen gets on, and the app lives.
TEST(Workers, ATaskThatFailsIsOver) {
	// Must listen before the task starts, as the failure may be logged on another thread straight
	// away.
	Log::Ear ear;
	Workers::Task task = Workers::start("huge picture", [] { throw std::bad_alloc(); });
	task.wait();
	EXPECT_TRUE(task.done());
	EXPECT_TRUE(ear.heard("huge picture failed"));
}

TEST(Workers, ManyTasksAreEachDoneOnce) {
	Workers::set_threads(6);
	EXPECT_EQ(Workers::threads(), 6);
	std::atomic<int> count = 0;
	std::vector<Workers::Task> tasks;
	for (int i = 0; i < 2000; ++i) tasks.push_back(Workers::start("count", [&count] { ++count; }));
	// Shrinks the pool while tasks may still be queued; none may be lost or done twice.
	Workers::set_threads(2);
	for (const Workers::Task& task : tasks) task.wait();
	EXPECT_EQ(count, 2000);
	Workers::set_threads(0);
	EXPECT_TRUE(Workers::Task().done());
}

// Nobody waits for a thread that is busy elsewhere, not even a task that shares out its own work.
TEST_F(Workshop, SharedWorkIsDoneOnceHoweverFewAreFree) {
	// Counts the places visited exactly once, so 300 rules out both gaps and repeats. The counters
	// are local, so in_parallel must not return while a worker still uses them.
	const auto share_out = [] {
		std::vector<std::atomic<int>> done(300);
		Workers::in_parallel("count", 300, [&](int at) { ++done[at]; });
		return std::count(done.begin(), done.end(), 1);
	};
	EXPECT_EQ(share_out(), 300);
	for (const int threads : {1, 2, 5}) {
		Workers::set_threads(threads);
		// With one thread, the caller is left to do all 300 itself; with five, four can help.
		Workers::Task parked = park();
		EXPECT_EQ(share_out(), 300) << threads;
		Workers::in_parallel("outer", 7, [&](int) { EXPECT_EQ(share_out(), 300) << threads; });
		go.release();
		parked.wait();
	}
	Workers::in_parallel("nothing", 0, [](int) { FAIL(); });
}

TEST(MainCalls, RunInOrderWhenTheLoopAsksAndSoDoTheirOwn) {
	std::vector<int> did;
	// The join makes sure that 1 is queued before 2. The call that 1 adds goes behind 2, yet still
	// runs within the same run_main_calls().
	std::thread([&did] {
		on_main([&did] {
			did.push_back(1);
			on_main([&did] { did.push_back(3); });
		});
	}).join();
	on_main([&did] { did.push_back(2); });
	EXPECT_THAT(did, ElementsAre());
	run_main_calls();
	EXPECT_THAT(did, ElementsAre(1, 2, 3));
}
