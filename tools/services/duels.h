#pragma once

#include "tools/services/players.h"

// Duels from invite to result. They live in memory: whoever restarts the service calls them off.
//
//	invited ---- accepted ----> countdown -> running -> finishing -> finished
//	  |  |  `--- 2 minutes ---> expired     both final counts, or 15 s after the end
//	  |  `------ by the other > declined
//	  `--------- by the sender, or by either in the countdown > cancelled
class Duels {
public:
	explicit Duels(Players& players) : players_(players) {}
	void serve(Desk& desk);

	// Everything also goes without a phone, for scripted players. `opponent` 0: whoever takes it.
	Answer invite(const HousePlayer& player, int64_t opponent, const std::string& machine);
	Answer accept(const HousePlayer& player, const std::string& id);
	Answer cancel(const HousePlayer& player, const std::string& id);
	Answer count(const HousePlayer& player, const std::string& id, int64_t count, bool final);
	// The newest duel that concerns this player; {"duel": null} for none. Another's invite waits until one's own is over
	// and its end was seen.
	Answer current(const HousePlayer& player);

	// From now on this player accepts every invite and wins coins steadily; 0 ends that.
	void play_by_itself(int64_t player, int64_t coins_per_minute) { rivals_[player] = coins_per_minute; }
	double countdown = 8, length = 180;  // seconds, of duels accepted from now on

private:
	struct Side {
		int64_t player = 0, count = 0;
		bool final = false;
	};
	struct Duel {
		std::string id, machine, status = "invited";
		Side challenger, opponent;
		int64_t seed = 0;
		int64_t invited = 0, starts = 0, ends = 0, over = 0;  // milliseconds
		double length = 0;

		bool active() const { return status == "invited" || status == "countdown" || playing(); }
		bool playing() const { return status == "running" || status == "finishing"; }
		void end(const char* how);
		bool concerns(const HousePlayer& player) const;
		Side* side_of(const HousePlayer& player);
		bool holds(const HousePlayer& player);  // it is told before others' invites
	};
	Players& players_;
	std::vector<Duel> duels_;
	std::map<int64_t, int64_t> rivals_;

	Duel* find(const HousePlayer& player, const std::string& id);
	Duel* newest(const HousePlayer& player);
	// For 0 while an invite to whoever takes it is out: two who ask that way would wait for each other.
	bool busy(int64_t player);
	void begin(Duel& duel, int64_t opponent);
	void settle(Duel& duel);
	void play_rival(Duel& duel, Side& side);
	static Answer told(const Duel& duel);
};
