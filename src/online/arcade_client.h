#pragma once

#include "engine/tree/node.h"
#include "src/online/fenk.h"

class SaveSync;
class SetAside;

// The phone's line to the companion service: a child of the tree's root, found by Arcade::client. It knows whose phone
// this is (the link: a token and a player), keeps finished runs until the service has them, and remembers the house as
// last told. Without a token the phone is not linked and nothing is asked.
//
// Nobody waits for it: whoever wants to know connects to its signals or awaits one of its flows, on a node of their
// own. What must outlive the process stands in two files, written at every change.
class ArcadeClient : public Node {
public:
	static constexpr const char* SURVEY = "the_dig_survey";  // the dig's daily board; no daily machine

	ArcadeClient();

	// Set before `load_files`, which is called once, before anything else.
	std::string base_url = Fenk::address();
	std::string link_path = "quorvale_link.json", queue_path = "quorvale_queue.json";
	void load_files();

	// ---- The link

	std::string token;
	Map player;  // "id", "name", "guest"
	bool is_linked() const { return !token.empty(); }
	bool is_guest() const { return is_linked() && player["guest"].flag(); }
	std::string player_name() const { return player["name"].text(); }
	std::string player_key() const { return player["id"].is_nothing() ? "" : key_of(player["id"]); }
	Fenk::Link link() const { return {base_url, token}; }
	// How ids are compared: 42, 42.0 and "42" are one player.
	static std::string key_of(const Value& id);

	// Asks for a code that the companion app confirms; `pairing_code`, then `linked` or `pair_failed` tell the rest.
	void begin_pairing();
	void cancel_pairing() { ++pairing_; }
	bool code_ran_out = false;  // that is why the last pairing failed
	void adopt(const std::string& new_token, const Map& new_player);
	// The player's own wish: runs that are not sent yet are set aside.
	void unlink();
	static std::string device_name();

	// Nothing is sent when the phone must be linked for it and isn't. An answer that comes after the link changed says
	// that it is `unlinked`, and nothing else.
	Flow<Fenk::Answer> request(std::string method, std::string path, Value body = {}, bool authed = false);
	// The service no longer knows this token; whatever came since stays.
	void revoke(const std::string& refused_token);

	// ---- Runs

	List queue;               // finished runs that are not sent yet
	std::string queue_owner;  // the player who won them
	List refused;             // the newest of those that the service never takes
	// `daily_date` is empty for any run but that of a daily board.
	Map make_run(const std::string& board, int64_t rounds, int64_t coins, const std::vector<Id>& prizes = {},
	             const std::string& daily_date = "") const;
	void submit_run(Map run);  // once, whoever is in doubt and calls again
	void flush();
	List untold_refusals() const;
	void mark_refusals_told(const List& entries);

	// ---- The house

	Map state;                 // as last told; empty before the first answer
	bool state_fresh = false;  // it was heard since the start, or since the phone was linked
	std::string state_day;     // the phone's, as it was heard
	void refresh();
	Flow<bool> fetch_state();
	std::string my_id() const;
	// "you" for this phone's own player.
	std::string name_of(const Value& player_id) const;

	List news;  // of the house, still true and not shown yet; each has a "key"
	void mark_news_seen(const std::string& key);

	std::vector<std::string> played_dates;  // days whose daily machine the house has
	std::string daily_started;              // the day whose daily machine was begun last
	void mark_daily_started(const std::string& date);
	// The daily machine: "open", "started", "waiting" (played, not sent yet), "played" or "unknown".
	std::string daily_status() const;
	Map queued_daily() const;  // the run that waits; empty when none does

	Map make_survey_run(const std::string& day, int64_t take) const;
	bool survey_queued(const std::string& day) const;
	struct Take {
		std::string who;
		int64_t take;
	};
	// The other players' takes of the dig's survey, best first; nothing before this phone's own is there.
	std::vector<Take> survey_others(const std::string& day) const;

	List live;  // who was at a coin pusher lately: "player_id", "name", "daily", "round", "coins" ...
	void fetch_live();
	List others_live() const;  // those who play now, without this phone's player
	// Where the coin pusher stands. Unless forced, it is told now and then only.
	void send_progress(const Map& progress, bool force);

	// ---- Duels

	struct DuelAnswer {
		bool ok = false;
		int status = 0;
		std::string error;
		bool busy = false, gone = false;
		Map duel;  // as it stands after the call
	};
	Map duel;  // the newest that concerns this player
	// The one that was asked for or accepted on this phone and isn't entered yet; outlives the process. The player may
	// have another phone.
	std::string duel_here;
	void set_duel_here(const std::string& id);
	Flow<DuelAnswer> open_duel(std::string machine, Value opponent = {});
	Flow<DuelAnswer> fetch_duel();
	Flow<DuelAnswer> accept_duel(Value id);
	// Said again before anything else is asked about duels, until the service has heard it: the other could accept an
	// invite that nobody waits for, and would play alone.
	Flow<DuelAnswer> cancel_duel(Value id);
	bool calls_off() const;  // it hasn't yet, and it still matters
	Flow<DuelAnswer> send_duel_count(Value id, int64_t count, bool final = false);
	void take_duel(const Map& record);
	std::string duel_status() const { return duel["status"].text(); }
	bool duel_active() const;
	static bool is_over(const Map& record);  // settled, or called off by whomever
	bool duel_on() const;  // it is played, or about to be
	Map incoming_invite() const;
	// Seconds from now; endless while nobody knows.
	double duel_starts_in() const { return duel_moment("starts_in_ms"); }
	double duel_ends_in() const { return duel_moment("ends_in_ms"); }
	int64_t duel_count_of(const Value& player_id) const;
	Value duel_other() const { return other_in(duel); }  // the other side's id
	Value other_in(const Map& record) const;

	// ---- Bringing things up to date

	using Node::start;
	void start();         // sends the runs, then asks for the house and the saves
	Flow<> catch_up();    // the same, for who waits for it
	Flow<> settle_before_game(double most_seconds = 2.5);
	SaveSync& sync;       // the copy of the saves that the service keeps

	Signal<const Map&> linked;  // the player
	Signal<> unlinked;
	Signal<const std::string&, const std::string&> pairing_code;  // and when it ends, as the service puts it
	Signal<const std::string&> pair_failed;                       // a sentence for the player
	Signal<> state_updated, queue_changed, live_updated, duel_changed, run_refused;
	Signal<> came_back;                   // to the front, and up to date again
	Signal<const std::string&> restored;  // a line for the player
	Signal<const std::vector<std::string>&> replaced;  // the kinds of save that an older copy took the place of

protected:
	void notice(Notice notice) override;

private:
	std::vector<std::string> seen_news_;
	List players_;  // the others, as last told: news of them is read without a signal, too
	std::string days_of_;  // the player who played and started those days
	int pairing_ = 0;  // counts up; who began under another number has nothing to say any more
	bool flushing_ = false, coming_back_ = false;
	double backoff_ = 0;  // seconds
	std::shared_ptr<Timer> retry_;
	// Moments are in msec.
	int64_t progress_at_, back_at_, duel_at_ = 0;
	int duels_asked_ = 0, duel_heard_ = 0;
	Map called_off_;  // the "duel" of which the service hasn't heard it, the "player", and when, "at"; outlives the process
	std::string met_;  // the rival whose name was asked for last

	void save_link();
	void save_queue();
	SetAside aside() const;
	void set_queue_aside(const SetAside& place);
	void take_queue_back();
	bool is_queued(const Map& run) const;
	void forget_link(bool with_queue);
	Flow<> pair(int round);
	std::string pair_answered(const Fenk::Answer& answer);
	Flow<> send_runs();
	bool run_answered(const Map& run, const Fenk::Answer& answer);
	void run_accepted(const Map& run);
	void run_was_refused(const Map& run, const Fenk::Answer& answer);
	void retry_later();
	void take_state(const Map& told);
	bool take_news(const List& told);
	static constexpr char READS = '>';  // in the keys of news, behind the player who does
	std::string rounds_key(const Value& item) const;
	bool is_told(const Value& item) const;
	bool leads_again(const Value& item) const;
	Flow<> ask_who_plays();
	Flow<DuelAnswer> call_duel(std::string method, std::string path, Value body = {});
	void set_called_off(const Map& what);
	Flow<bool> call_off_again();
	Flow<> meet_rival();
	double duel_moment(const char* key) const;
	Flow<> come_back();
};
