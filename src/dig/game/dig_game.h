#pragma once

#include "engine/base/random.h"
#include "engine/tree/node.h"
#include "src/dig/game/dig_state.h"
#include "src/dig/world/dig_daily.h"
#include "src/dig/world/dig_world.h"

// The rules of the dig: a rig goes down into a claim, brings finds up, and the yard makes it a better one. It draws
// nothing. Each tick is one step of DT, and equal seeds with equal inputs give equal games.
//
// Drive it by the pad (`press`, `release`, `steer`), or write `stick` before each tick, as the autopilot does. Read the
// state freely; what happens is told by signals at once, in the middle of a step, and who hears one may call back. What
// isn't allowed answers false, 0 or nothing, and has changed nothing.
class DigGame : public Node, public DigRecord, public DigTrip, public DigPad {
public:
	static constexpr double DT = 1.0 / 60.0;
	static constexpr double GRAVITY = 16.0;
	static constexpr double MAX_FALL = 14.0;
	static constexpr double RIG_W = 0.78;
	static constexpr double RIG_H = 0.74;
	static constexpr double SURFACE = -0.3705;  // the rig's centre on the ground line
	static constexpr double MOUTH = -0.12;      // down to here the ground line catches it
	static constexpr double STORE_HIGH = -1.5;  // the store is reached below this,
	static constexpr double STORE_REACH = 1.1;  // and so far to either side
	static constexpr int CEILING = -9;          // solid above
	static constexpr double BURN_IDLE = 0.1;    // litres a second
	static constexpr double BURN_DRIVE = 0.22;
	static constexpr double BURN_THRUST = 0.7;
	static constexpr double BURN_DIG = 0.55;
	static constexpr double THRUST_AT = 0.3;  // of the stick
	static constexpr double DIG_AT = 0.5;
	static constexpr double DEAD = 0.18;
	static constexpr double SKYHOOK_TIME = 1.6;
	static constexpr double HOME_SLACK = 1.3;

	static constexpr double SAFE_LAND = 10.0;  // tiles/s
	static constexpr double LAND_HIT = 2.5;    // hull points for each beyond
	static constexpr double SLIP = 5.0;        // round corners
	static constexpr double AIR_BRAKE = 40.0;
	static constexpr int SEEK = 3;  // columns to either side for an opening overhead
	static constexpr double CENTRE = 1.5;
	static constexpr double HOLD_PAUSE = 0.3;  // until a held arrow goes on
	static constexpr double UNDO = 3.0;        // a dig runs back so much faster
	static constexpr double HOVER = 0.6;
	static constexpr double RUN_ON = 0.45;
	static constexpr double OWED_AIR = 1.0;
	static constexpr double LINGER = 0.8;
	static constexpr double GLIDE_EASE = 54.0;

	static constexpr double STREAK_TIME = 1.0;
	static constexpr double STREAK_STEP = 0.1;
	static constexpr double STREAK_CAP = 1.5;
	static constexpr double WEAR_EVERY = 0.5;

	static constexpr int ROCKS = 32;
	enum { ROCK_NOBODY, ROCK_RIG, ROCK_TRAP, ROCK_QUAKE, ROCK_ROOF };  // who loosened it
	static constexpr double ROCK_REACH = RIG_W * 0.5 + 0.42;
	static constexpr double LOOSE_WAIT = 0.55;
	static constexpr int GAS_TELL = 6;  // ticks
	static constexpr int CREATURE_TELL = 6;
	enum { HOLLOW_SEALED, HOLLOW_OPEN, HOLLOW_DOWN, HOLLOW_NONE };
	static constexpr int HANDOUTS = 3;  // on each claim

	explicit DigGame(int64_t seed = 1, int claim = 1, int twist = -1);
	using DigRecord::marks;  // nodes have other ones

	std::unique_ptr<DigWorld> world;
	Random rng;
	Vec2 stick{0, 0};     // -1 to 1, down is positive
	Vec2 prev_pos{0, 0};  // a tick ago
	Vec2 stood{0, 0};     // where the rig counts as standing while a dig may still run back
	std::string day;      // today; empty for leases and the autopilot, which have no rush

	void advance(double dt);  // one step; the node does it on every tick

	// ---- The pad: one of the directions (0, -1), (0, 1), (-1, 0), (1, 0)

	void press(const Vec2i& dir, bool held = false);  // held: it was down before the rules could hear it
	void release();

	// ---- The rig

	int tier(DigData::Line line) const { return tiers[int(line)]; }
	double tank() const { return DigData::TANK[tier(DigData::Line::TANK)]; }
	double max_hull() const { return DigData::HULL[tier(DigData::Line::HULL)]; }
	int capacity() const;
	double drill_speed() const { return DigData::DRILL_SPEED[tier(DigData::Line::DRILL)]; }
	int radar_tier() const { return std::min(tier(DigData::Line::RADAR) + has_mark(PROSPECTOR), DigData::TOP_TIER); }
	double radar() const { return DigData::RADAR[radar_tier()]; }
	double cooler() const { return DigData::COOLER[tier(DigData::Line::COOLER)] + has_mark(COLD_BLOOD); }
	double quake_warning() const { return DigData::QUAKE_WARN * (has_mark(LIGHT_SLEEPER) ? 2 : 1); }
	double lamp() const;
	double danger() const { return DigData::claim_scale(claim).danger; }
	bool has_gadget(Gadget gadget) const { return gadgets[gadget]; }
	int row() const { return static_cast<int>(std::floor(pos.y)); }
	int col() const { return static_cast<int>(std::floor(pos.x)); }
	int depth_m() const { return std::max(0, row()) * DigData::METRES; }
	bool underground() const { return pos.y > 0; }
	bool working() const { return state == DRIVE || state == DIG; }
	bool can_dig(int c, int r) const;
	int64_t cargo_value() const;
	double streak_mult() const { return std::min(1 + STREAK_STEP * std::max(streak - 1, 0), STREAK_CAP); }
	Vec2 hover_stick() const;  // holds the rig's height

	// ---- The way home

	std::vector<Vec2> way_home();  // to the store, or as far up as it goes
	bool home_blocked = false;     // the latest
	double fuel_home(const std::vector<Vec2>& way) const;
	std::vector<std::string_view> ways_out() const;  // of a blocked one: ids of items, then "tow"
	bool at_store() const;
	bool on_grass() const { return state == DRIVE && !underground() && (on_trip || cargo_count > 0); }
	bool bank();  // ends the trip above ground

	// ---- Items

	bool can_use(Item item) const;
	bool use_item(Item item);
	bool can_ride_to_beacon() const;
	bool ride_to_beacon();

	// ---- The yard. Where it doesn't say so, nothing asks whether the rig is there: its page does.

	int64_t tow_cost() const;
	void tow_home();
	void park_home();
	void leave_topside();
	int64_t lost_count = 0, lost_value = 0;  // by the last wreck and tow
	Wreck wreck_cause = Wreck::HULL;

	int64_t sell();
	int64_t last_sale = 0, last_sale_count = 0;
	int64_t refuel_cost() const;
	int64_t repair_cost() const;
	int64_t refuel();  // as far as the money goes; the price paid
	int64_t repair();
	double fuel_floor() const { return tank() * DigData::TOW_SHARE; }
	double hull_floor() const { return max_hull() * DigData::TOW_SHARE; }
	int handouts_left() const { return std::max(0, HANDOUTS - handouts); }
	bool on_house() const;  // a broke player may have a handout now
	bool take_handout();
	bool washed_up() const;  // nothing is left to go on with

	int next_price(DigData::Line line) const;
	bool locked(DigData::Line line) const;  // the drill leads all others
	bool can_buy(DigData::Line line) const;
	bool buy(DigData::Line line);
	bool can_buy_item(Item item) const;
	bool buy_item(Item item);
	bool can_buy_gadget(Gadget gadget) const;
	bool buy_gadget(Gadget gadget);

	struct Cracked {
		int find = 0;  // a flawless gem, or 0
		int64_t paid = 0;
		std::string_view line;
	};
	std::optional<Cracked> open_geode();

	// ---- Claims, marks and looks

	Tally tally() const;  // of all time
	Card claim_summary() const;
	bool can_new_claim() const { return plug_out && state == TOPSIDE; }
	bool new_claim(int twist = -1);
	std::vector<int> claim_offers() const;  // three twists, the same however often one asks
	int64_t rig_worth() const;
	int64_t trade_value() const { return rig_worth() / DigData::DEED_PRICE; }  // deeds
	bool trade_in(int twist = -1);  // may be worth none

	bool has_mark(int mark) const { return mark >= 0 && mark < int(marks.size()) && marks[mark]; }
	bool can_buy_mark(int mark) const;
	bool buy_mark(int mark);

	bool paint_open(int i) const;
	bool ornament_open(int i) const;
	bool horn_owned(int i) const { return i >= 0 && i < int(horns.size()) && horns[i]; }
	bool set_look(const Look& wanted);  // all of it must be open
	bool can_buy_horn(int i) const;
	bool buy_horn(int i);
	bool honk();  // scares drifters

	// ---- The day's rush and the Survey lease

	void set_day(const std::string& today);
	const DigDaily::Rush* rush() const;  // null when none pays any more
	int rush_left() const;
	int rush_ore() const { return DigDaily::ore_for_row(claim_deepest) + 1; }  // a find
	int64_t rush_paid = 0;  // on this trip

	// A game of its own on a rig on loan; it ends with its first sale or tow.
	static std::unique_ptr<DigGame> lease(const std::string& day);
	bool leased = false;
	std::string lease_day, lease_name;
	int64_t lease_closed = -1;  // what it took, once it is over
	int64_t lease_take() const { return !leased ? 0 : lease_closed >= 0 ? lease_closed : earned; }
	int64_t pay_survey_fee();  // on the player's own claim

	// ---- Hollows, by their number in the world

	int hollow_at(int c, int r) const;
	bool hollow_hidden(int c, int r) const;  // it looks like any rock
	double hollow_clock(int i) const;        // seconds; 0 once it is down, -1 for others
	double roof_time(int i) const;           // seconds that it holds in all
	double hollow_hum() const;               // 0 to 1: how near a sealed one is

	// ---- Keeping it. The record is the player's game in the yard; a trip under way is held beside it, and only goes on
	// with the very record it was taken from.

	Map to_dict() const;
	// Takes what is usable; a damaged record still gives a game.
	static std::unique_ptr<DigGame> from_dict(const Map& record);
	bool trip_held() const;  // there is one worth holding
	Map trip_snapshot() const;
	bool apply_trip(const Map& held);  // all of it or nothing
	void show_held();                  // tells a new listener of gas and traps that are there
	// The trip and the record as the trip has changed it, put together quickly enough for the middle of play.
	Map hold() const;
	static std::unique_ptr<DigGame> take_back(const Map& held);  // null where it is damaged

	// ---- For benches and tests

	int spawn_creature(int kind, const Vec2& at);  // its place among `beasts`, or -1
	bool arm_trap(int c, int r);
	void release_gas(int c, int r);
	void loosen(int c, int r, int from = ROCK_NOBODY);  // gravel and bone without a footing

	// ---- Signals. Tiles are column, row; `changed` comes last: readouts refresh.

	Signal<int, int, int, int> dug;                         // its kind and stratum before
	Signal<int, int, int> picked, relic_found, cargo_full;  // find, tile; picked comes after the more particular ones
	Signal<double, Hurt> hurt;                              // wear is gathered for half a second
	Signal<int, int, int> too_hard;                         // the drill's tier it needs
	Signal<int, int> blasted, gas_burst, rock_loose;
	Signal<int, int, bool> rock_landed;  // on the rig
	Signal<double> landed;
	Signal<int> deeper;
	Signal<Wreck> wrecked;
	Signal<> topside, lifted, changed;
	Signal<int, int, int> flawless_picked;
	Signal<int, int> geode_picked;
	Signal<int, int64_t, std::string_view> geode_opened;
	Signal<int, Vec2> gas_released;
	Signal<int, Vec2, double> gas_moved, gas_lit;
	Signal<int> gas_faded;
	Signal<int, int> water_reached, lava_reached;
	Signal<bool> submerged;
	Signal<double> quake_warned;  // seconds
	Signal<double> quake_struck;  // 0 to 1
	Signal<Hurt, double> strain;  // heat or pressure: points a second from now on
	Signal<int> layer_changed;
	Signal<int, int, double, int64_t> cache_opened;  // fuel, cash
	Signal<int, int64_t> job_done;
	Signal<> jobs_changed;
	Signal<int, int64_t> set_whole;
	Signal<Item> item_used;
	Signal<int, int> beacon_set, beacon_used;
	Signal<int64_t> towed;
	Signal<> plug_pulled;
	Signal<int> claim_changed;
	Signal<int, int, Vec2> creature_spawned;
	Signal<int, Vec2, int, int> creature_moved;          // facing, mood
	Signal<int, double, std::string_view> creature_hit;  // kind, amount, "hull" or "lamp"
	Signal<int, int> creature_fled, creature_gone;       // place, kind
	Signal<int, int> burrow_dug;
	Signal<double> lamp_eaten;  // the dimming, 0 to 0.9
	Signal<int, int> trap_armed, trap_sprung;
	Signal<std::string_view, int> cache_gave;
	Signal<int, int> lingered;  // something worth a stop is there
	Signal<int64_t> traded;
	Signal<int> mark_bought;
	Signal<> look_changed;
	Signal<int> honked;
	Signal<int, int, int, double> hollow_breached;  // seconds
	Signal<int, double> hollow_creaked;
	Signal<int, bool> hollow_fell;  // on the rig
	Signal<Shave, double, int64_t> close_shave;
	Signal<std::string_view, int64_t, int> rushed;  // the rush's kind, money, loads left

private:
	void tick(double) override { advance(DT); }
	void cut(int64_t seed);
	void watch(double dt);
	void lift(double dt);
	void burn(double litres);
	void earn(int64_t bonus);  // money that is no sale

	// Driving and drilling
	void drive(double dt);
	void drill(double dt);
	int move_x(double dx, double dt);     // the side that blocked it
	double move_y(double dy, double dt);  // the speed of a landing
	bool slip_side(const Vec2& to, int dir, double dt);
	bool slip_up(const Vec2& to, double dt);
	bool box_hits(const Vec2& at) const;
	void make_room(double dt);
	bool stands() const { return box_hits(pos + Vec2(0, 0.03)); }
	bool touching(int dir) const;
	bool in_lava() const;
	bool pushing_down() const { return stick.y > DIG_AT && stick.y > std::abs(stick.x); }
	int pushing_aside() const;  // -1, 0, 1
	bool start_dig(const Vec2i& tile, const Vec2i& dir);
	void chain();
	bool can_undo() const { return !box_hits(dig_from); }  // no rock came down behind the rig

	// The pad
	void step_pad(double dt);
	void steps();
	void extend_glide();
	bool busy_other(const Vec2i& dir) const;
	void let_go();
	void glide_to(double x, bool first);
	void glide_watch(int blocked, double dt);
	void pad_stick(double dt);
	void stand_level();
	bool worth_a_stop(int c, int r) const;
	int stop_worth() const;
	void forget_steps();

	// Breaking and collecting
	void break_tile(int c, int r, bool drilled);
	void pull_finds(int c, int r);
	void collect(int find, int c, int r);
	void collect_relic(int find, int c, int r);
	void streak_on(int64_t worth);
	bool rides_free(int mineral) const { return gadgets[REFINER] && mineral <= DigData::REFINER_FREE; }
	bool has_room(int find) const;

	// Wear and watches
	void damage(double amount, Hurt cause);
	void wear(double amount, Hurt cause);
	void wear_report(double dt);
	void layer_watch();
	void water_watch();
	void lava_touch(double dt);
	void strain_watch(double dt);
	void set_strain(double& rate, double now, Hurt cause);
	void strain_off();
	void surface();  // out of the water

	// Quakes, gas, rocks
	void on_flowed(int c, int r, int k);
	void quake(double dt);
	void quake_strike();
	void step_gas(double dt);
	void drift(Cloud& cloud, int i, double dt);
	void light(int i);
	void step_rocks(double dt);
	void wait_to_fall(Rock& rock, double dt);
	void fall(Rock& rock, double dt);
	void strike(Rock& rock, int c, int r);
	void rock_shave(const Rock& rock, int r);
	void rock_gone(Rock& rock);
	void shave(Shave kind, double margin);

	// Creatures and traps
	bool lives_in(int kind, int layer) const;
	void creature_spawn(double dt);
	std::optional<Vec2> creature_place(int kind);
	bool creature_can(int kind, int c, int r) const;
	bool creature_go(Beast& beast, const Vec2& dir, double speed, double dt);
	void burrow(int c, int r);
	void set_mood(Beast& beast, int mood);
	void step_creatures(double dt);
	void hunt(Beast& beast, const Vec2& to_rig, bool still, double dt);
	void wander(Beast& beast, const Vec2& to_rig, bool still, double dt);
	double dimmer(Beast& beast, const Vec2& to_rig, double dt);
	void bite(Beast& beast);
	void dismiss(Beast& beast);
	void set_lamp_dim(double dim);
	void clear_creatures();
	void step_traps(double dt);
	void trap_watch();
	void spring(int c, int r);

	// Hollows
	void hollow_cut(int c, int r);
	void step_hollows(double dt);
	void hollow_fall(int i);
	void hollow_settle(int i);
	void settle_hollows();

	// Coming up and the yard
	void trip_begins(int from_row);
	void place_below(int c, int r);
	void come_up();
	void wreck(Wreck cause);
	struct Tow {
		int64_t fee, money;
		double fuel, hull;
		int handouts;
	};
	Tow after_tow() const;
	void end_hazards();
	void clear_rocks();
	void empty_bay();
	int64_t top_up(double& level, double full, double price, int64_t cost);

	// Items and what is found in boxes
	void blast(int reach);
	void open_cache(int c, int r);
	void set_check(int set);

	// Claims
	void pull_plug();
	void update_card();
	void next_claim(int twist);

	// Days and jobs
	int64_t rush_on_sale();
	int64_t rush_take(double extra);
	void rush_pay(int64_t extra);
	void lower_to(int top);
	void post_jobs();
	Job make_job(int slot);
	bool fill_job(Job& job);
	void finish_job(int slot);
	void job_event(JobKind kind, int value);
	void job_sale(int64_t total);
	int layer_reached() const;
	int reachable_bottom() const;

	// Keeping it
	std::string stamp(std::string_view world_text) const;
	Map record() const;  // without the world's tiles
	Map trip() const;    // without the stamp
	void read_jobs(const List& saved);
	void read_hollows(const Value& saved, const std::string& world_text);
	int read_hollow(int i) const;
	bool sound(const DigTrip& trip) const;

	double honk_t_ = 0;
	std::string old_text_;                                 // the save's world, where hollows were put back into it since
	std::vector<int> home_mark_, home_from_, home_queue_;  // by tile, kept from search to search
	int home_search_ = 0;
};
