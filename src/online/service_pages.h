#pragma once

#include "engine/base/value.h"

#include <functional>
#include <memory>
#include <string>

class ArcadeClient;
class Screens;

// The pages of the companion service, as a page host opens them. Whoever offers the service says how they
// are made; where nobody does, hosts have none of them.
class ServicePages {
public:
	using Action = std::function<void()>;
	inline static std::function<std::unique_ptr<ServicePages>(Screens& host, ArcadeClient& client)> make;

	virtual ~ServicePages() = default;
	std::string duel_machine;  // that a duel from these pages is played on

	virtual void menu(Action back) = 0;
	virtual void link(Action back) = 0;
	virtual void guest_join(Action back) = 0;
	virtual void board(Action back) = 0;
	virtual void daily(Action back) = 0;
	virtual void daily_result(const Map& run, Action menu, Action new_run) = 0;
	virtual void duel_invite(Action back) = 0;
	virtual void duel_result(const Map& duel, Action back) = 0;
	virtual void duel_leave(Action keep_playing, Action leave_now) = 0;
};
