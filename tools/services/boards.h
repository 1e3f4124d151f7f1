#pragma once

#include "engine/base/fields.h"
#include "tools/services/desk.h"

// The public boards: players without an account, who are handed a name, and one board for each game
// and fingerprint of its rules. The first score under a new fingerprint ends the season before it.
class Boards {
public:
	void serve(Desk& desk);
	// Their tokens stop working; the player is gone.
	bool forget(const std::string& name);

	template <class V>
	void fields(V& v) { v("players", players_), v("seasons", seasons_), v("next", next_); }

private:
	struct Player {
		std::string id, name, delete_code, key;
		template <class V>
		void fields(V& v) { v("id", id), v("name", name), v("delete_code", delete_code), v("key", key); }
	};
	struct Score {
		std::string player;
		int64_t best = 0;
		template <class V>
		void fields(V& v) { v("player", player), v("best", best); }
	};
	struct Season {
		std::string board, rules;
		int64_t started = 0, ended = 0;  // 0: it still runs
		std::vector<Score> scores;       // best first; who came first stands higher
		template <class V>
		void fields(V& v) { v("board", board), v("rules", rules), v("started", started), v("ended", ended), v("scores", scores); }
		int64_t rank_of(const Score& score) const;
		const Score* score_of(const std::string& player) const;
	};
	std::vector<Player> players_;
	std::vector<Season> seasons_;  // oldest first
	int64_t next_ = 1;

	Player* known(const Call& call);
	std::string free_name() const;
	void remove(const std::string& player);
	Season* season(const std::string& board, const std::string& rules);
	Season* season_to_score(const std::string& board, const std::string& rules);
	Answer join();
	Answer post(const Call& call);
	Answer show(const Call& call);
	Answer list(const Call& call) const;
	Answer rename(const Call& call);
	Answer leave(const Call& call);
};
