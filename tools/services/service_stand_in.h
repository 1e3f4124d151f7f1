#pragma once

#include "engine/base/value.h"

#include <functional>
#include <memory>

// Stands in for what the app talks to: the companion service (Fenk), the public boards and the
// release feed, all at one address that only this computer reaches. Tests start it in their own
// process and people with `tools/service`; both play the other side (confirm a pairing code, duel as
// a scripted player, let answers come late or broken) with the same commands, see `HELP`.
//
//	ServiceStandIn service;
//	service.start();
//	client.base_url = service.url();
//	client.begin_pairing();
//	...
//	service.tell("confirm Ada");
//	service.tell("fault cut on /runs share 0.1 seed 7");
//	EXPECT_EQ(service.look("sums Ada")["count"], Value(3));
//
// It reads the time from `Clock`, so whoever takes the clock in hand moves its days, duels and
// time-outs along. Only late answers wait in real time.
//
// THE COMPANION SERVICE. JSON both ways; every answer is {"ok": true, "data": ...} or {"ok": false,
// "error": {"code"}}. All but the first three want "Authorization: Bearer TOKEN", else 401
// "arcade.token_invalid". "game" is "quorvale". Player ids are whole numbers, duel ids texts. Days are
// "YYYY-MM-DD" in local time, moments "YYYY-MM-DDTHH:MM:SSZ". Calls that come twice, since an answer
// got lost, do no harm: runs and reports count once, the rest answers as things stand. 413 (a body over
// 32 MiB) comes without JSON; 429 and 5xx only as faults.
//
//	POST /api/arcade/pair/start      {game, device_name} -> {code (6 signs), expires_at (in 10 minutes), poll_token}
//	POST /api/arcade/pair/poll       {poll_token} -> {status: "pending" | "expired"}, or {status: "paired", token,
//	                                 player: {id, name}}; each such answer has a new token and ends the one before
//	                                 404 arcade.code_invalid: no such pairing
//	POST /api/arcade/guest/join      {game, code (8 signs), name, device_name} -> {token, player: {id, name, guest}}
//	                                 404 arcade.code_invalid, 409 arcade.name_taken, 422 arcade.invalid (the name:
//	                                 1 to 16 plain letters, digits, spaces)
//	GET  /api/arcade/state?game=     -> the house, below
//	POST /api/arcade/runs            {client_run_id, game, machine, rounds_cleared, coins_won, prizes: [id], finished_at,
//	                                 daily_date?, day?} -> the house; 422 arcade.invalid
//	POST /api/arcade/progress        {game, machine, round, coins, round_collected, quota, daily, state} -> {}
//	GET  /api/arcade/live?game=      -> {players: [{player_id, name, live (told within 25 s), state, machine, daily, round, coins}]}
//	POST /api/arcade/duel/open       {game, machine, opponent?} -> {duel}; 409 arcade.duel_busy (either side is in one),
//	                                 403 arcade.guest, 422 arcade.invalid (no such opponent). Without an opponent it is
//	                                 the only other full player; where there are several, whoever accepts first
//	GET  /api/arcade/duel?game=      -> {duel}: one's own until it has been over for 30 s, else the newest of the last hour
//	                                 that concerns one, or null
//	POST /api/arcade/duel/ID/accept  (no body) -> {duel}; 409 arcade.duel_gone
//	POST /api/arcade/duel/ID/cancel  (no body) -> {duel}; 409 arcade.duel_gone once it runs
//	POST /api/arcade/duel/ID/count   {count, final?} -> {duel}; 409 arcade.duel_gone once it is over
//	GET  /api/arcade/save?game=      -> {revision (0: none yet), save, restored_revision (once the player brought an older copy back)}
//	PUT  /api/arcade/save            {game, save: {v: 1, ...}, revision (the one it builds on)} -> {revision};
//	                                 409 arcade.save_conflict, 422 arcade.invalid
//	POST /api/arcade/report          {client_report_id, ...} -> {}; 422 arcade.invalid
//	GET  /api/arcade/towns?game=     -> {towns: [{name, town: the other's city save}]}
//
//	The house:
//	  me       {id, name, guest}
//	  players  [{id, name, guest}]: the others
//	  board    [{player_id, machine, best_rounds, best_coins}]: each the best ever, not of one run
//	  news     [{kind: "beaten", by, machine, rounds, coins}]: the newest 20; rounds is 0 for score games
//	  daily    {date, seed, mine: {rounds, coins} or {}, others: [{player_id, name, rounds, coins}]}: the first
//	           run of a day counts; the others show once mine is there
//	  dailies  {the_dig_survey: {date, mine, others}}: as daily, without a seed; the best take counts
//	  days     [{machine: "eat_your_words", date, scores: [{player_id, score}]}]: three days, newest first; no
//	           "score" in them until one has played that day
//	  album    [{prize_id, found_by: [id], first_found_by, first_found_at}]
//	  cup      {start (a Monday), standings: [{player_id, points}], past: [{start, end, winner (null: level), standings}]}:
//	           each week the best run on each machine has 3 points, the next 2, the third 1
//
//	A duel: {id, status, machine, challenger, opponent (null: open to all), counts: [{player_id, count}], winner
//	(null until "finished", and in a tie), tie}, and once accepted seed, length_seconds, starts_in_ms, ends_in_ms.
//	Its statuses: see duels.h.
//
// THE PUBLIC BOARDS. As above, but an error is {"ok": false, "error": code, "message"}. "rules" is a
// fingerprint of 12 hexadecimal digits. A token that isn't known gets 401 "token_invalid".
//
//	POST   /v1/players                {} -> {player_id, token, name, delete_code}
//	POST   /v1/players/me/name        {} -> {name}                                                         with a token
//	DELETE /v1/players/me             -> {}                                                                with a token
//	POST   /v1/scores                 {game, rules, score, build} -> {rank, best, players}; 404 no_board,  with a token
//	                                  422 invalid, 422 season_over (newer rules have scores already)
//	GET    /v1/boards/BOARD?rules=    -> {players, started_at ("" before the first score), top: [{rank, name, score}] (50),
//	                                  you: {rank, score} (with a token, once one has a score)}
//	GET    /v1/seasons/BOARD?rules=   -> [{rules, started_at, ended_at (null: running), players, top_score}], newest first
//	GET    /privacy, /delete          web pages
//
// THE RELEASE FEED.
//
//	GET /app/release/latest?channel=quorvale  -> {channel, version_code, version_name, notes, apk_url (a path), sha256,
//	                                          size_bytes}; 404 app.no_build while nothing is published
//	GET /app/release/package.apk              the package, also by "Range"
class ServiceStandIn {
public:
	// What it knows is kept in this file, written before every answer that follows from a change (some
	// 10 ms); without one it is forgotten.
	explicit ServiceStandIn(std::string file = "");
	~ServiceStandIn();
	ServiceStandIn(const ServiceStandIn&) = delete;

	// 0: any free port. False when the port is taken or the file can't be read.
	bool start(int port = 0);
	int port() const;
	std::string url() const;  // "http://127.0.0.1:8740"

	// "ok", what was asked for as JSON, or "error: ..." with the reason.
	std::string tell(const std::string& command);
	// What was asked for; nothing when it failed.
	Value look(const std::string& command);
	// How often phones made it so far, say "PUT /api/arcade/save".
	int calls(const std::string& call) const;
	// Hears of each call and its status, 0 for an answer spoilt on purpose. Set before the start.
	void watch(std::function<void(const std::string& call, int status)> heard);

	static const char* const HELP;

private:
	struct Work;
	std::unique_ptr<Work> work_;
};
