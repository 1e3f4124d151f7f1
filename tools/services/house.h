#pragma once

#include "tools/services/players.h"

// The house board and all that follows from runs: news, the daily machine, the dig's survey, the
// word game's days, the shared album and the weekly cup. Kept are the runs alone, each once by its
// "client_run_id"; everything else is counted up from them.
class House {
public:
	explicit House(Players& players) : players_(players) {}
	void serve(Desk& desk);

	Map state_for(const HousePlayer& me) const;
	// What a phone would send; false when the service refuses it.
	bool take_run(const HousePlayer& player, const Value& run);
	// Of one player, or of all (0).
	Map sums(int64_t player) const;
	const std::vector<Value>& reports() const { return reports_; }
	void recount();  // after the runs were read from a file

	template <class V>
	void fields(V& v) { v("runs", runs_), v("reports", reports_); }

private:
	struct Run {
		std::string id, machine;
		int64_t player = 0, rounds = 0, coins = 0;
		std::set<std::string> prizes;
		std::string daily, tin;   // the day it was played for, if any
		int64_t finished = 0;
		template <class V>
		void fields(V& v) {
			v("id", id), v("machine", machine), v("player", player), v("rounds", rounds), v("coins", coins);
			v("prizes", prizes), v("daily", daily), v("tin", tin), v("finished", finished);
		}
	};
	struct Best {
		int64_t rounds = 0, coins = 0;
		auto operator<=>(const Best&) const = default;
	};
	using Row = std::map<int64_t, Best>;         // by player
	using Board = std::map<std::string, Row>;    // by machine
	struct Find {
		std::string prize;
		List by;
		int64_t first = 0;
	};
	struct Live {
		Value told;
		int64_t at = 0;
	};

	Players& players_;
	std::vector<Run> runs_;
	std::vector<Value> reports_;

	std::set<std::string> counted_;
	Board board_;
	std::map<std::string, Board> weeks_;          // by their Monday
	std::map<std::string, Row> dailies_, surveys_, tins_;  // by day
	std::vector<Find> album_;
	std::map<int64_t, List> news_;
	std::map<int64_t, Live> live_;

	void count(const Run& run);
	void tell_beaten(const Run& run, const Best& before, const Best& after);
	Map cup() const;
	Map shared_day(const std::map<std::string, Row>& days, const std::string& day, int64_t me) const;
	List tins(int64_t me) const;
	List live_players() const;
	Answer take_report(const Value& report);
};
