#pragma once

#include <functional>
#include <memory>
#include <string>

// The pool of threads that synthesize sounds, build meshes and decode pictures beside the main
// loop. Results come back by polling `done` or by `on_main`.
namespace Workers {
class Task {
public:
	bool done() const;
	void wait() const;

	struct State;
	std::shared_ptr<State> state;
};

Task start(const std::string& what, std::function<void()> work, bool urgent = false);
// Calls work(0) to work(count - 1) here and on whatever threads are free, in no fixed order, and waits for all. Tasks may do
// so, too.
void in_parallel(const std::string& what, int count, const std::function<void(int)>& work);
int threads();
void set_threads(int count);  // 0: as many as the machine has processors
// Simulated time waits for real work: until all is done, or so much real time has passed (then false).
bool settle(double most_seconds);
// What is at work ends, and what hasn't begun never will unless somebody waits for it.
void finish();
}  // namespace Workers

// Runs at the end of the main loop's present frame. May be called from any thread.
void on_main(std::function<void()> call);
// The main loop runs what has gathered; calls made meanwhile run too.
void run_main_calls();
