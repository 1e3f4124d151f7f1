#pragma once

#include "src/ui/screens.h"

class ArcadeClient;
class HouseScreens;

// Every page of a duel: sending an invite, waiting for an answer, being invited, leaving, and the result. They keep
// nothing themselves: the service's record of the duel says which page fits, and its status leads from one to the next.
class DuelPages {
public:
	using Action = Screens::Action;
	static constexpr const char* MACHINE = "municipal";  // the board of the machine that duels are played on

	DuelPages(HouseScreens& host, ArcadeClient& net) : s_(host), net_(net) {}

	void confirm_send(Action back);
	void open(Action back, Value opponent = {});  // sends an invite; to nobody in particular, the service sees to it
	// The page for that record's status, or for the client's.
	void route(Action back, const Map& record);
	void route(Action back);
	void waiting(Action back);
	void incoming(Action back);
	bool answering() const { return answering_; }  // an ACCEPT is on its way

	void leave(Action keep_playing, Action leave_now);
	// The duel ended while both still tapped on the table.
	void result(const Map& duel, Action back);
	void notice(const std::string& title, const std::string& text, Action back);

	// Said below the verdict.
	static const char* quip(const Map& duel, const std::string& me);

private:
	HouseScreens& s_;
	ArcadeClient& net_;
	bool answering_ = false;

	void note(const std::string& text, Action back);
	void verdict(const Map& duel, Action back);
	void unsettled(const std::string& id, Action back);
	// Asks how things stand while the page is up, until that leads on from it.
	void watch(std::function<bool()> leads_on, Action next);
	std::string other_name(const Map& duel, const char* otherwise) const;
};
