#pragma once

#include "engine/geometry/drawn.h"
#include "engine/geometry/world.h"
#include "src/game/visit.h"
#include "src/prizes/save_data.h"
#include "src/pusher/pages/run_pages.h"
#include "src/pusher/rules/picks.h"
#include "src/pusher/rules/run_host.h"
#include "src/pusher/rules/surprises/surprise_clock.h"
#include "src/pusher/scene/talk.h"

struct Opening;
class DuelPlay;
class Feel;
class PauseCard;
class PusherOnline;
class Shake;
class Stage;

// The coin pusher's scene: it puts a machine, a run and everything around them together, connects them, and turns
// touches into coins. It decides nothing about money (Run) or coins (Table); it decides when: whether a drop may
// come now, when a page opens, what stands still, and what is left on the disk. A new run, a daily machine and a
// duel each begin with a new scene.
class PusherScene : public World, public RunHost, public Playable, public Leavable {
public:
	static constexpr double DROP_INTERVAL = 0.15;    // seconds, least between two of the player's coins
	static constexpr double CLEAR_HOLD = 1.5;        // from a cleared round to its upgrade page
	static constexpr double SPECIAL_INTERVAL = 0.7;  // between two special coins
	static constexpr double SPECIAL_REACH = 2.2;     // how far from the middle they fall
	static constexpr double NUDGE_GAP = 1.0;         // from any jolt to the next nudge
	static constexpr int64_t TILT_FINE = 3;          // coins
	static constexpr double COACH_QUIET = 60;        // seconds of play until knocking is explained

	PusherScene();
	~PusherScene() override;

	// All of it is there once the run has begun, and lives as long as the scene.
	Visit* visit = nullptr;
	std::shared_ptr<MachineLayout> machine;
	std::unique_ptr<SaveData> save;
	std::unique_ptr<Run> run;
	Ref<ArcadeClient> net;
	Stage* stage = nullptr;
	Table* table = nullptr;
	Picks* picks = nullptr;
	Feel* feel = nullptr;
	Shake* shake = nullptr;
	Hud* hud = nullptr;
	RunPages* pages = nullptr;

	bool is_duel() const { return !duel_.empty(); }
	const Map& daily() const { return notes_.daily; }  // of a bench too
	bool is_bench() const;
	// What falls off the table changes nothing in the run from here on, for a bench.
	void stop_scoring();
	Run* current_run() override { return run.get(); }
	Id machine_to_keep() const override;

	bool in_play() const override;
	void hold(bool still) override;
	Value held_game() const override;
	bool take_back(const Value&) override { return true; }  // what can't be one never became this scene's, see Opening
	bool back_first() override;
	void cut_short() override;
	void records_replaced() override { save->load_file(); }

	// Asks first when there is something to lose.
	void go_home();
	void walk_out() override;

	bool paused() const override { return visit && visit->paused(); }
	double aim_x() const { return notes_.aim_x; }

protected:
	// Puts everything together and begins, or goes on with, a run.
	void begin();
	bool leaving() const { return leaving_; }

	void enter() override { begin(); }
	void leave() override;
	void frame(double delta) override;
	bool touch(const Touch& touch) override;
	void notice(Notice notice) override;

private:
	PusherSpot::Notes notes_;  // what a resumed run needs of the scene
	Map record_;               // of the run that is over, as the house gets it
	Map duel_;
	Connection scoring_[2];
	std::unique_ptr<Talk> talk_;
	PusherOnline* online_ = nullptr;
	DuelPlay* duel_play_ = nullptr;
	PauseCard* pause_card_ = nullptr;
	MeshNode* guide_ = nullptr;
	bool touching_ = false, tap_pending_ = false;
	bool page_hold_ = false, leaving_ = false;

	void choose(const Opening& opening);
	void begin_visit(const Opening& opening);
	void build_table(const Opening& opening);
	void build_run(const Opening& opening);
	void build_display();
	void come_back();
	void name_for_tools();
	void begin_duel();

	void connect_client();
	void connect_scoring();
	void connect_run();
	void connect_surprises();
	void connect_round_end();
	void connect_pages();
	void connect_buttons();
	void connect_cards();
	void connect_shake();
	void connect_pause();

	bool page_open() const { return pages->is_open(); }
	bool is_playing() const;
	void drop_coins(bool playing);
	void run_on(double delta);
	void release_special(double delta);
	void nudge();
	void let_go();
	void aim_at(const Vec2& on_page);
	void keep_aim();
	void stand_still();

	void show_jolt();
	void show_cards();
	void show_all();
	void show_banner();
	void cleared();
	void open_upgrades();
	void keep_playing();
	void announce();
	void over(int rounds);
	void found(Id prize, bool is_new);
	void last_coins(bool active);
	void house_rule(Id rule, double side);
	void knocked(double strength);
	void tilted();

	bool can_hold() const;
	void book();
	void end_run();
	void carry_on();
	void open_again();
	bool asks_before_leaving() const;
};
