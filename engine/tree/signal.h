#pragma once

#include "engine/tree/object.h"

#include <algorithm>
#include <functional>
#include <tuple>
#include <utility>
#include <vector>

// One listener of one signal. Copies speak of the same connection.
class Connection {
public:
	struct Link {
		bool cut = false;
		std::shared_ptr<Object::Life> owner;  // null: lives as long as the signal
		bool live() const { return !cut && (!owner || owner->alive); }
	};

	Connection() = default;
	explicit Connection(std::shared_ptr<Link> link) : link_(std::move(link)) {}
	void cut() {
		if (link_) link_->cut = true;
	}
	bool connected() const { return link_ && link_->live(); }

private:
	std::shared_ptr<Link> link_;
};

// Calls its listeners at once, inside `emit`, in the order in which they connected: rules and
// looks rely on that order. Listeners may connect, cut, emit again or die meanwhile, and the
// signal's own object may die; who connects during a delivery hears the next one. A listener
// may take fewer arguments than are sent.
template <class... Args>
class Signal {
public:
	Signal() : slots_(std::make_shared<Slots>()) {}
	Signal(const Signal&) = delete;
	Signal& operator=(const Signal&) = delete;

	// Ends when the owner dies.
	template <class F>
	Connection connect(const Object& owner, F listener) { return add(owner.life(), std::move(listener), false); }
	template <class T, class Kind, class R, class... Taken>
		requires std::derived_from<T, Kind>
	Connection connect(T& owner, R (Kind::*method)(Taken...)) {
		return add(owner.life(), [&owner, method](Taken... taken) { (owner.*method)(std::forward<Taken>(taken)...); }, false);
	}
	template <class F>
	Connection connect_once(const Object& owner, F listener) { return add(owner.life(), std::move(listener), true); }
	// Lives as long as the signal.
	template <class F>
	Connection connect(F listener) { return add(nullptr, std::move(listener), false); }

	void emit(Args... args) const {
		std::shared_ptr<Slots> slots = slots_;  // the signal may die on the way
		++slots->depth;
		for (size_t i = 0, count = slots->list.size(); i < count; ++i) {
			std::shared_ptr<Slot> slot = slots->list[i];
			if (!slot->link->live()) continue;
			if (slot->once) slot->link->cut = true;
			slot->call(args...);
		}
		if (--slots->depth == 0) sweep(*slots);
	}
	void operator()(Args... args) const { emit(args...); }

	size_t listeners() const {
		return std::count_if(slots_->list.begin(), slots_->list.end(), [](const auto& slot) { return slot->link->live(); });
	}

private:
	struct Slot {
		std::shared_ptr<Connection::Link> link;
		std::function<void(Args...)> call;
		bool once;
	};
	struct Slots {
		std::vector<std::shared_ptr<Slot>> list;
		int depth = 0;
	};
	std::shared_ptr<Slots> slots_;

	static void sweep(Slots& slots) {
		std::erase_if(slots.list, [](const auto& slot) { return !slot->link->live(); });
	}
	template <size_t N, class F>
	static std::function<void(Args...)> taking_first(F listener) {
		if constexpr (std::is_invocable_v<F&, Args&...> && N == sizeof...(Args)) {
			return std::function<void(Args...)>(std::move(listener));
		} else {
			static_assert(N > 0 || std::is_invocable_v<F&>, "the listener takes other arguments than the signal sends");
			return first_of(std::move(listener), std::make_index_sequence<N>());
		}
	}
	template <class F, size_t... I>
	static std::function<void(Args...)> first_of(F listener, std::index_sequence<I...>) {
		using Sent = std::tuple<Args&...>;
		if constexpr (std::is_invocable_v<F&, std::tuple_element_t<I, Sent>...>) {
			return [listener = std::move(listener)](Args... args) mutable {
				Sent sent(args...);
				listener(std::get<I>(sent)...);
			};
		} else {
			return taking_first<sizeof...(I) - 1>(std::move(listener));
		}
	}
	template <class F>
	Connection add(std::shared_ptr<Object::Life> owner, F listener, bool once) {
		if (slots_->depth == 0) sweep(*slots_);
		auto link = std::make_shared<Connection::Link>(Connection::Link{false, std::move(owner)});
		slots_->list.push_back(std::make_shared<Slot>(Slot{link, taking_first<sizeof...(Args)>(std::move(listener)), once}));
		return Connection(link);
	}
};
