#pragma once

#include "engine/tree/tree.h"

// The public boards as this phone's player stands on them, in a store build. Each game has one, and a new one
// (a season) whenever its rules change: `rules` is their fingerprint. The player is anonymous, with a name that
// is handed out. Scores wait here until the player has agreed to send them, and until there is a signal.
// A child of the tree's root, made when it is first asked for.
class PublicBoard : public Node {
public:
	PublicBoard();
	// Null where there are no boards.
	static PublicBoard* for_tree(Tree& tree);
	static bool active();

	struct Info {
		std::string id, name;  // as people write it
		std::string art;      // of the cabinet's screen
		std::string unit;     // of its scores
		std::string caption;  // of the player's own
	};
	static const std::vector<Info>& boards();
	static const Info* board_info(std::string_view id);  // null for what is no board
	static constexpr const char* RESET_LINE =
		"Scores start over whenever this game's rules change, so everyone on a board played the same game.";
	static bool valid_rules(std::string_view text);
	// "Mon Feb 3, 2025" of a moment that the service tells; empty for what is none.
	static std::string day_label(const std::string& moment);

	static constexpr const char* PATH = "public_board.json";
	static constexpr size_t QUEUE_MAX = 40;
	static constexpr double RETRY_MIN = 15, RETRY_MAX = 300;  // seconds

	std::string base_url;
	std::string player_id, token;
	std::string player_name, delete_code;  // handed out; the code deletes the scores on the web
	bool joined = false;                   // scores are sent
	bool asked = false;                    // the player has answered whether they are
	bool asks_soon = false;                // a game is over, and the question comes with its card
	bool owed_delete = false;              // the service must still be told to forget the player
	List queue;                            // scores that wait: "board", "rules", "score", "build"
	Signal<> changed;                      // any of these, or the player's place on a board

	bool has_player() const { return !token.empty(); }
	bool wants_asking() const { return !asked; }
	void open_privacy() const;

	// The two answers to whether scores go on the boards.
	void join();
	void decline();
	// Makes sure that there is a player.
	Flow<bool> register_player();

	void submit(const std::string& board, const std::string& rules, int64_t score);
	int64_t waiting_score(const std::string& board, const std::string& rules) const;  // -1: none
	void flush();

	// Notes that the board's page was opened; true when it was under other rules the last time.
	bool look(const std::string& board, const std::string& rules);
	// What the service said, or else what it said last; `data` is nothing when it never did.
	struct Seen {
		bool ok = false;
		Value data;
		bool stale() const { return !ok; }
	};
	Flow<Seen> fetch_board(std::string board, std::string rules);
	Flow<Seen> fetch_seasons(std::string board, std::string rules);
	// "rank", "score" and "players"; empty while the player isn't known to be on it.
	Map place(const std::string& board, const std::string& rules) const;

	struct Answer {
		bool ok = false;
		std::string message;  // a sentence for the player
	};
	Flow<Answer> new_name();
	Flow<Answer> delete_all();

	struct Reply {
		bool ok = false;
		int status = 0;  // 0: no usable answer
		Value data;
		std::string error, message;
		bool unknown_player = false;  // the service no longer knows the player that we still are
	};
	Flow<Reply> request(std::string method, std::string endpoint, Value body, bool authenticated = false);

	template <class V>
	void fields(V& visit) {
		visit("player_id", player_id);
		visit("token", token);
		visit("name", player_name);
		visit("delete_code", delete_code);
		visit("joined", joined);
		visit("asked", asked);
		visit("owed_delete", owed_delete);
		visit("queue", queue);
		visit("seen", seen_);
		visit("mine", mine_);
		visit("cache", cache_);
	}

protected:
	void enter() override;
	void notice(Notice notice) override;

private:
	Map seen_;   // by board: the rules under which its page was opened last
	Map mine_;   // by board: "rules", "rank", "score", "players"
	Map cache_;  // by "board|rules" and "seasons|board": what the service said last
	bool flushing_ = false, registering_ = false, settling_ = false;
	// Rises when the player says no, deletes everything or is no longer known: what was begun before stops.
	int generation_ = 0;
	double retry_ = RETRY_MIN;
	std::shared_ptr<Timer> retry_timer_;

	void load_file();
	void save();
	void tell();  // saves too
	Flow<> send_all();
	Flow<> make_player();
	Flow<> settle_owed();
	void sent(const Map& entry, const Reply& reply);
	void retry_later();
	void forget_player();
	void player_vanished();
	void remember_place(const std::string& board, const std::string& rules, const Value& of, const Value& score, const Value& players);
	Flow<Answer> ask_for_name();
	Flow<Answer> ask_for_deletion();
	// Goes on here whatever becomes of the page that waits for it.
	Flow<Answer> see_through(Flow<Answer> question);
};
