#pragma once

#include "engine/base/random.h"
#include "engine/tree/signal.h"
#include "src/picnic/rules/picnic_run.h"

#include <array>

// The picnic's rules: bugs walk a trail to a cake, bought towers and the player's thumb stop them, and the run lasts
// until the last slice is eaten. It needs no picture. Time goes in fixed ticks whatever the frames do, and all chance
// comes from `rng`, so equal seeds and equal moves give equal runs.
//
// Whoever shows it calls `update`, reads the run and empties `events`. What the player may not do answers false, and
// nothing has changed.
class PicnicGame : public PicnicRun {
public:
	static constexpr int COLS = 9, ROWS = 13;
	static constexpr double TICK = 1.0 / 30.0;
	static constexpr int SLICES = 8;
	static constexpr int START_CRUMBS = 70;
	static constexpr int REFUND_TENTHS = 7;
	static constexpr int MAX_LEVEL = 3;
	// Its corners in walking order, from above the lawn to the cake.
	static constexpr std::array<Vec2i, 10> TRAIL = {{{1, -1}, {1, 2}, {7, 2}, {7, 5}, {1, 5}, {1, 8}, {7, 8}, {7, 11}, {4, 11}, {4, 12}}};
	static constexpr Vec2i CAKE{4, 12};

	using Levels = std::array<double, MAX_LEVEL>;
	struct TowerKind {
		Id id;
		const char* name;
		const char* blurb;
		std::array<int, MAX_LEVEL> cost;  // to build it, then to level it up
		Levels reach, hit;
		Levels every;      // seconds between two actions
		Levels slow = {};  // mustard: what it leaves of a bug's speed,
		double stick = 0;  // and for how long
		Levels splash = {};  // soda
		double flight = 0;

		Id key() const { return id; }
		template <class V>
		void fields(V& visit) {
			visit("cost", cost);
			visit("reach", reach);
			visit("hit", hit);
			visit("every", every);
			if (slow != Levels()) visit("slow", slow);
			if (stick != 0) visit("stick", stick);
			if (splash != Levels()) visit("splash", splash);
			if (flight != 0) visit("flight", flight);
		}
	};
	static const std::vector<TowerKind> TOWERS;
	static const std::vector<Id> TOWER_ORDER;  // in the shop

	struct BugKind {
		Id id;
		const char* name;
		double hp, speed;  // hit points at toughness 1; cells a second
		int crumbs, bite;
		double points;  // of a wave's budget
		int from;       // the first wave that may have it
		double gap;     // seconds between two of a group
		std::array<int, 2> group;  // the fewest and the most that come together
		bool flies = false;  // soda can't touch it
		double shell = 0;    // taken off every hit but smoke
		bool slimy = false;  // mustard doesn't slow it
		double rolls = 0;    // its speed once it is hurt

		Id key() const { return id; }
		template <class V>
		void fields(V& visit) {
			visit("hp", hp);
			visit("speed", speed);
			visit("crumbs", crumbs);
			visit("bite", bite);
			visit("points", points);
			visit("from", from);
			visit("gap", gap);
			visit("group", group);
			if (flies) visit("flies", flies);
			if (shell != 0) visit("shell", shell);
			if (slimy) visit("slimy", slimy);
			if (rolls != 0) visit("rolls", rolls);
		}
	};
	static const std::vector<BugKind> BUGS;
	static const std::vector<Id> WAVE_BUGS;  // that are drawn; the queen comes by a rule of her own

	static constexpr double STOMP_EVERY = 4.0;
	static constexpr double STOMP_REACH = 0.75;
	static constexpr double STOMP_HIT = 10.0;

	static constexpr int GIFT_EVERY = 5;  // waves
	struct Gift {
		Id id;
		const char* name;
		const char* blurb;

		Id key() const { return id; }
		template <class V>
		void fields(V&) {}
	};
	static const std::vector<Gift> GIFTS;

	// What just happened, in order; `n` is one of
	//	build upgrade sell wave pepper mustard soda swat smoke tick fizz stomp squash bite clear perfect gift over
	struct Event {
		Id n;
		Vec2 at;
		Vec2 to{0, 0};   // mustard: its target
		double r = 0;    // fizz: the splash
		Id kind{};       // squash: the bug's; gift: the one taken
		int streak = 0;  // perfect
	};

	Random rng;
	int64_t best = 0;  // waves cleared in one run
	bool new_best = false;
	std::vector<Event> events;
	Signal<> finished;
	Signal<> traded;  // a tower was bought, raised or sold, or a gift taken

	// ---- The lawn

	static const TowerKind* tower_kind(Id id);  // null when there is none, as with the others
	static const BugKind* bug_kind(Id id);
	static const Gift* gift_of(Id id);
	static const std::vector<Vec2i>& trail_cells();
	static bool on_trail(const Vec2i& cell);
	static bool on_lawn(const Vec2i& cell);
	static double trail_length();
	static Vec2 trail_pos(double d);
	static Vec2 trail_dir(double d);
	static Vec2 centre(const Vec2i& cell) { return Vec2(cell) + Vec2(0.5f); }

	// ---- The player's part

	void start_run();
	void to_menu();
	bool playing() const { return state == BUILD || state == WAVE; }

	int tower_at(const Vec2i& cell) const;  // its place in `towers`, or -1
	bool can_build(const Vec2i& cell) const;
	static int build_cost(Id kind) { return tower_kind(kind)->cost[0]; }
	bool build(Id kind, const Vec2i& cell);
	int upgrade_cost(int i) const;  // 0: it is at the top
	bool upgrade(int i);
	int64_t sell_value(int i) const;
	bool sell(int i);
	bool stomp(const Vec2& at);

	// A tower's figure at its level: stat(tower, &TowerKind::every).
	static double stat(const Tower& tower, Levels TowerKind::*what) { return (tower_kind(tower.kind)->*what)[tower.level - 1]; }
	// With the gifts taken. Towers that are yet to be built need a kind and a level only.
	double reach_of(const Tower& tower) const;
	double hit_of(const Tower& tower) const;
	double stomp_every() const;
	// Whom a tower would hit now: of the bugs that it reaches the one furthest along, of equals the one that came first.
	const Bug* target_of(const Tower& tower) const;
	static bool rolls(const Bug& bug);  // it was hurt, and hurries
	int perk(Id id) const;

	bool send_wave();
	void update(double delta);
	const char* rating() const;

	// ---- Waves and gifts

	static double toughness(int w);
	static int wave_bonus(int w) { return 12 + 2 * w; }
	static int perfect_bonus(int run) { return 3 * std::min(run, 5); }
	std::vector<Row> plan(int w);  // draws from `rng`
	// What the coming wave holds, in the order of BUGS.
	std::vector<std::pair<Id, int>> preview() const;
	bool take_gift(int i);

	// Lets a bug onto the trail that no wave has planned.
	Bug& let_in(Id kind, double d = 0);

	// ---- Coming back to a run

	Value snapshot() const;  // nothing unless a run is in play
	// What can't be one is refused whole, and nothing has changed.
	bool restore(const Value& snapshot);

private:
	double acc_ = 0;  // time that was handed in and is no whole tick yet

	bool stands(int i) const { return playing() && i >= 0 && i < static_cast<int>(towers.size()); }
	void tell(Event event) { events.push_back(event); }
	void tick();
	void walk();
	void eat(Bug& bug);
	void shoot();
	void smoke(const Tower& candle);
	void fire(const Tower& tower, Bug& target);
	void fly_shots();
	bool fly_pepper(Shot& shot);  // false: it is over
	bool fly_soda(Shot& shot);
	static void hurt(Bug& bug, double amount, bool through_shell = false);
	void clear_dead();
	void end();
	void wave_done();
	void offer();
};
