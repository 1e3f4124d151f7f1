#include "engine/tree/flow.h"
#include "engine/tree/tree.h"

void Process::from_next_frame() {
	if (owner_ && owner_->tree()) begun_ = owner_->tree()->frame_number();
}

void Timer::restart(double seconds) {
	from_next_frame();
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
	from_next_frame();
}

void FlowRun::go_on(std::coroutine_handle<> waiting) {
	if (over()) return;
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
	if (!ready_) return !finished_;
	// The question lives in the flow, and whoever answers it may end the flow.
	auto ready = std::move(ready_);
	auto waiting = waiting_;
	running_ = true;
	bool now = ready(delta);
	running_ = false;
	if (doomed_) drop();
	else if (now) go_on(waiting);
	else ready_ = std::move(ready);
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
