#include "engine/tree/flow.h"
#include "engine/tree/process.h"

void Timer::restart(double seconds) {
	if (seconds >= 0) seconds_ = seconds;
	left_ = seconds_;
}

bool Timer::step(double delta) {
	left_ -= delta;
	// A long frame owes a repeating timer all its calls.
	while (left_ <= 1e-9 && call_ && !over()) {
		auto call = call_;  // it may end the timer
		if (!again_) {
			call();
			return left_ > 1e-9;  // unless it was restarted meanwhile
		}
		left_ += std::max(seconds_, 1e-3);
		call();
	}
	return true;
}

FlowRun::~FlowRun() { drop(); }

void FlowRun::begin(std::coroutine_handle<> root) {
	root_ = root;
	go_on(root);
}

void FlowRun::wait(std::coroutine_handle<> waiting, std::function<bool(double)> ready) {
	waiting_ = waiting;
	ready_ = std::move(ready);
}

void FlowRun::go_on(std::coroutine_handle<> waiting) {
	auto alive = weak_from_this().lock();
	waiting_ = {};
	ready_ = nullptr;
	running_ = true;
	waiting.resume();
	running_ = false;
	if (finished_) stop();
	// Whoever ended the flow from inside it could not destroy what was running.
	if (finished_ || doomed_) drop();
}

bool FlowRun::step(double delta) {
	if (ready_ && waiting_) {
		auto ready = std::move(ready_);
		auto waiting = waiting_;
		if (ready(delta)) go_on(waiting);
		else ready_ = std::move(ready);
	}
	return !finished_;
}

void FlowRun::drop() {
	if (running_) {
		doomed_ = true;
		return;
	}
	waiting_ = {};
	ready_ = nullptr;
	if (root_) std::exchange(root_, {}).destroy();
}
