#pragma once

#include "engine/tree/process.h"
#include "engine/tree/signal.h"

#include <coroutine>
#include <exception>
#include <optional>

// A function that waits: a frame, a time, an answer, a signal, another flow.
//
//	Flow<> Scene::finish() {
//		co_await seconds(0.9);
//		show_result(co_await client.ask(...));
//	}
//	node.start(finish());
//
// It belongs to the node that starts it and is destroyed with it, so nothing after a wait can
// reach an owner that is gone. Code that frees the owner itself must return at once.
template <class T = void>
class Flow;

// One started flow with everything it awaits.
class FlowRun : public Process, public std::enable_shared_from_this<FlowRun> {
public:
	~FlowRun() override;
	void begin(std::coroutine_handle<> root);

	// What the innermost wait is for; its handle goes on when the answer is true.
	void wait(std::coroutine_handle<> waiting, std::function<bool(double)> ready);
	void go_on(std::coroutine_handle<> waiting);
	bool finished() const { return finished_; }
	void finish() { finished_ = true; }

protected:
	bool step(double delta) override;
	void drop() override;

private:
	std::coroutine_handle<> root_, waiting_;
	std::function<bool(double)> ready_;
	bool running_ = false, doomed_ = false, finished_ = false;
};

namespace flow_detail {

struct PromiseBase {
	FlowRun* run = nullptr;
	std::coroutine_handle<> after;  // who awaits this flow

	std::suspend_always initial_suspend() noexcept { return {}; }
	struct Final {
		bool await_ready() noexcept { return false; }
		template <class P>
		std::coroutine_handle<> await_suspend(std::coroutine_handle<P> h) noexcept {
			if (h.promise().after) return h.promise().after;
			if (h.promise().run) h.promise().run->finish();
			return std::noop_coroutine();
		}
		void await_resume() noexcept {}
	};
	Final final_suspend() noexcept { return {}; }
	void unhandled_exception() { std::terminate(); }
};

template <class T>
struct Promise : PromiseBase {
	std::optional<T> result;
	Flow<T> get_return_object();
	void return_value(T value) { result = std::move(value); }
};
template <>
struct Promise<void> : PromiseBase {
	Flow<void> get_return_object();
	void return_void() {}
};

}  // namespace flow_detail

template <class T>
class [[nodiscard]] Flow {
public:
	using promise_type = flow_detail::Promise<T>;
	using Handle = std::coroutine_handle<promise_type>;

	explicit Flow(Handle handle) : handle_(handle) {}
	Flow(Flow&& o) noexcept : handle_(std::exchange(o.handle_, {})) {}
	Flow& operator=(Flow&&) = delete;
	~Flow() {
		if (handle_) handle_.destroy();
	}

	bool await_ready() const { return false; }
	template <class P>
	std::coroutine_handle<> await_suspend(std::coroutine_handle<P> awaiting) {
		handle_.promise().run = awaiting.promise().run;
		handle_.promise().after = awaiting;
		return handle_;
	}
	T await_resume() {
		if constexpr (!std::is_void_v<T>) return std::move(*handle_.promise().result);
	}

	// For Node::start: hands the coroutine over to its run.
	Handle release(FlowRun& run) {
		handle_.promise().run = &run;
		return std::exchange(handle_, {});
	}

private:
	Handle handle_;
};

template <class T>
Flow<T> flow_detail::Promise<T>::get_return_object() { return Flow<T>(Flow<T>::Handle::from_promise(*this)); }
inline Flow<void> flow_detail::Promise<void>::get_return_object() { return Flow<void>(Flow<void>::Handle::from_promise(*this)); }

// Keeps a lambda that is a flow beside its own run.
template <class F>
Flow<> kept(F flow) { co_await flow(); }

// Waits that ask once a frame. `co_await` answers whether the condition came true (and not the
// time limit).
class Until {
public:
	Until(std::function<bool()> condition, double at_most) : condition_(std::move(condition)), left_(at_most) {}
	bool await_ready() { return condition_ && (met_ = condition_()); }
	template <class P>
	void await_suspend(std::coroutine_handle<P> h) {
		h.promise().run->wait(h, [this](double delta) {
			left_ -= delta;
			met_ = condition_ && condition_();
			return met_ || left_ <= 1e-9;
		});
	}
	bool await_resume() const { return met_; }

private:
	std::function<bool()> condition_;
	double left_;
	bool met_ = false;
};
// g++ 12 destroys twice what a lambda inside a co_await has captured by copy.
template <class F>
concept AwaitableCondition = std::is_lvalue_reference_v<F> || std::is_trivially_destructible_v<F>;
template <class F>
Until until(F&& condition, double at_most = 1e18) {
	static_assert(AwaitableCondition<F>, "what this condition copies (a text, a Ref) would be freed twice: "
	              "keep it in a variable of the flow and capture that with [&]");
	return {std::forward<F>(condition), at_most};
}
inline Until seconds(double time) { return {nullptr, time}; }
inline Until next_frame() { return {nullptr, 0.0}; }

// Goes on inside the emission, with what was sent (as a tuple when it is more than one thing).
// Objects sent by reference stay references: don't hold them across the next wait.
template <class... Args>
class Fired {
	template <class Arg>
	using Kept = std::conditional_t<std::is_lvalue_reference_v<Arg> && !std::is_const_v<std::remove_reference_t<Arg>>, Arg, std::decay_t<Arg>>;
	using Sent = std::tuple<Kept<Args>...>;
	using Answer = typename std::conditional_t<sizeof...(Args) == 1, std::tuple_element<0, std::tuple<Kept<Args>..., void>>,
	                                           std::type_identity<std::conditional_t<sizeof...(Args) == 0, void, Sent>>>::type;

public:
	explicit Fired(Signal<Args...>& signal) : signal_(signal) {}
	bool await_ready() const { return false; }
	template <class P>
	void await_suspend(std::coroutine_handle<P> h) {
		FlowRun* run = h.promise().run;
		run->wait(h, nullptr);
		heard_ = signal_.connect([this, run = run->weak_from_this(), h](Args... args) {
			heard_.cut();
			sent_.emplace(std::forward<Args>(args)...);
			if (auto alive = run.lock()) alive->go_on(h);
		});
	}
	Answer await_resume() {
		if constexpr (sizeof...(Args) == 1) return std::get<0>(std::move(*sent_));
		else if constexpr (sizeof...(Args) > 1) return std::move(*sent_);
	}
	~Fired() { heard_.cut(); }

private:
	Signal<Args...>& signal_;
	Connection heard_;
	std::optional<Sent> sent_;
};
template <class... Args>
Fired<Args...> fired(Signal<Args...>& signal) { return Fired<Args...>(signal); }
