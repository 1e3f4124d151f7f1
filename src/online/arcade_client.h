#pragma once

#include "engine/tree/node.h"

// What this phone knows of its player and of the house: a child of the tree's root, found by
// Arcade::client. Without a token the phone is not linked.
class ArcadeClient : public Node {
public:
	ArcadeClient() : Node("ArcadeClient") {}

	std::string token;
	Map player;  // "id", "name", "guest"
	Map state;   // the house as last told; empty before the first answer
	bool state_fresh = false;  // the house was heard since the phone was linked
	List queue;  // finished runs that are not sent yet
	List news;   // of the house, not shown yet; each has a "key"
	std::vector<std::string> played_dates;  // days whose daily machine the house has
	std::string daily_started;              // the day whose daily machine was begun last
	List others_live;  // players at a coin pusher now: "name" or "player_id", "daily", "round", "coins"
	Map duel;          // the one that this phone is in: "id", "seed" ...
	// The copy of the saves that the house keeps.
	struct Sync {
		std::string untold;  // a line for the player on what was restored; whoever shows it clears it
		std::string saved_text;
		bool healed = false;  // saves were mended when the app started
	} sync;

	bool is_linked() const { return !token.empty(); }
	bool is_guest() const { return is_linked() && player["guest"].flag(); }
	std::string player_name() const { return player["name"].text(); }
	// "you" for this phone's own player.
	std::string name_of(const Value& player_id) const;
	// How ids are compared: 42, 42.0 and "42" are one player.
	static std::string key_of(const Value& id);
	// The daily machine: "open", "started", "waiting" (played, not sent yet), "played" or "unknown".
	std::string daily_status() const;
	struct Take {
		std::string who;
		int64_t take;
	};
	// The other players' takes of the dig's survey, best first; nothing before this phone's own is there.
	std::vector<Take> survey_others(const std::string& day) const;
	virtual void mark_news_seen(const std::string& key);
	// The record of a finished run at a coin pusher; `daily_date` is empty for any other run.
	virtual Map make_run(const std::string& board, int64_t rounds, int64_t coins, const std::vector<Id>& prizes, const std::string& daily_date) const {
		(void)board, (void)rounds, (void)coins, (void)prizes, (void)daily_date;
		return {};
	}
	virtual void unlink();

	// These take a service at the other end.
	virtual void start() {}    // sends the queue, then asks for the house and the saves
	virtual void refresh() {}  // asks for the house
	virtual void cancel_pairing() {}
	virtual void submit_run(const Map& record) { (void)record; }
	// Where the coin pusher stands. Unless forced, it is told now and then only.
	virtual void send_progress(const Map& progress, bool force) { (void)progress, (void)force; }
	virtual void fetch_live() {}  // asks who else plays
	virtual Flow<> settle_before_game(double most_seconds = 2.5);

	Signal<const Map&> linked;  // the player
	Signal<> unlinked, state_updated, queue_changed, live_updated;
	Signal<> came_back;                  // to the front, and up to date again
	Signal<const std::string&> restored;  // a line for the player
	Signal<const std::vector<std::string>&> replaced;  // the kinds of save that another phone's took the place of
};
