#pragma once

#include "engine/base/fields.h"
#include "src/dig/game/state/dig_figures.h"
#include "src/dig/world/dig_daily.h"

// What a game of the dig knows, in two parts: what the save keeps, and the trip under way. Reals of the pools are stored
// in 32 bits and reckoned in 64; some times come out a tick longer or shorter by that.

// The player, the rig and the claim. A game is always opened again from these, parked in the yard. Flags are 0 or 1.
struct DigRecord {
	// Rows of DigData's tables of these names.
	enum Item { DYNAMITE, BALLOON, CHARGE, PATCH, FUEL_CAN, BEACON, ITEM_KINDS };
	enum Gadget { DOCK, MAGNET, REFINER, GADGET_KINDS };
	enum Mark { PACKER, OLD_HAND, LIGHT_SLEEPER, PROSPECTOR, GEOLOGIST, COLD_BLOOD, WINCHMAN, HEAD_START, MARK_KINDS };
	enum class JobKind { NONE = -1, HAUL, REACH, GEODE, RELIC, TAKE, FLAWLESS, COUNT };
	static_assert(DigData::ITEMS.size() == ITEM_KINDS && DigData::GADGETS.size() == GADGET_KINDS);
	static_assert(DigData::MARKS.size() == MARK_KINDS && DigData::JOBS.size() == size_t(JobKind::COUNT));
	static constexpr size_t FINDS = DigData::MINERALS.size() + 1;  // minerals count from 1
	static constexpr int last(const auto& table) { return int(table.size()) - 1; }

	struct Job {
		JobKind kind = JobKind::NONE;  // none: its place waits for one
		int64_t count = 1;             // pieces, or money
		int target = 0;                // a mineral's find, or a stratum
		int64_t bonus = 0;
		std::string text;

		template <class V>
		void fields(V& visit) {
			visit("count", count, 1);
			visit("target", target);
			visit("bonus", bonus, 0);
			visit("text", text);
		}
	};
	struct Tally {  // what a claim has brought
		int64_t earned = 0, relics = 0, wrecks = 0, trips = 0;

		template <class V>
		void fields(V& visit) {
			visit("earned", earned, 0);
			visit("relics", relics, 0);
			visit("wrecks", wrecks, 0);
			visit("trips", trips, 0);
		}
	};
	struct Card : Tally {  // as it is shown
		int claim = 0;
		double time = 0;
		int deepest = 0;  // metres

		template <class V>
		void fields(V& visit) {
			Tally::fields(visit);
			visit("claim", claim, 0);
			visit("time", time, 0);
			visit("deepest", deepest, 0);
		}
	};
	struct Look {
		int paint = 0, ornament = -1, horn = 0;  // -1: none
		bool operator==(const Look&) const = default;

		template <class V>
		void fields(V& visit) {
			visit("paint", paint, 0, last(DigData::PAINTS));
			visit("ornament", ornament, -1, last(DigData::ORNAMENTS));
			visit("horn", horn, 0, last(DigData::HORNS));
		}
	};

	std::array<int, DigData::LINES> tiers{};  // by DigData::Line
	double fuel = DigData::TANK[0], hull = DigData::HULL[0];
	std::array<int, DigData::ITEMS.size()> items{};
	std::array<uint8_t, DigData::GADGETS.size()> gadgets{};
	Vec2i beacon{-1, -1};  // -1: none is left below

	int64_t money = 0;
	int64_t earned = 0, bonuses = 0;  // of all time; bonuses are part of what was earned
	int trips = 0, wrecks = 0;
	int deepest = 0;              // row, on all claims
	int geodes = 0;               // on the counter, to be cracked
	std::array<int, FINDS> found{};  // by mineral's find
	std::array<uint8_t, DigData::RELICS.size()> relics{};
	std::array<uint8_t, DigData::SETS.size()> sets_paid{};

	int claim = 1, twist = -1;
	bool plug_out = false;
	int handouts = 0;  // used on this claim
	double claim_time = 0;
	int claim_deepest = 0;
	Tally claim_base;   // when it began
	Card plug_summary;  // once the plug is out
	std::array<Job, DigData::JOBS_POSTED> jobs;

	int deeds = 0;
	std::array<uint8_t, DigData::MARKS.size()> marks{};
	Look look;
	std::array<uint8_t, DigData::HORNS.size()> horns{1};

	std::string rush_day;  // the day whose loads are counted
	int rush_used = 0;

	// Never saved
	std::string day;      // today; empty for leases and the autopilot, which have no rush
	bool leased = false;  // the rig is on loan for the day's Survey
	std::string lease_day, lease_name;
	int64_t lease_closed = -1;  // what it took, once it is over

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
	bool has_gadget(Gadget gadget) const { return gadgets[gadget]; }
	bool rides_free(int mineral) const { return gadgets[REFINER] && mineral <= DigData::REFINER_FREE; }
	bool has_mark(int mark) const { return mark >= 0 && mark < int(marks.size()) && marks[mark]; }
	bool has_all_marks() const { return std::ranges::count(marks, 0) == 0; }

	bool paint_open(int i) const;
	bool ornament_open(int i) const;
	bool horn_owned(int i) const { return i >= 0 && i < int(horns.size()) && horns[i]; }

	// ---- What it costs, and what is owed to a broke player

	int next_price(DigData::Line line) const;
	bool locked(DigData::Line line) const;  // the drill leads all others
	int64_t refuel_cost() const;
	int64_t repair_cost() const;
	double fuel_floor() const { return tank() * DigData::TOW_SHARE; }
	double hull_floor() const { return max_hull() * DigData::TOW_SHARE; }
	int handouts_left() const { return std::max(0, DigFigures::HANDOUTS - handouts); }
	bool on_house() const;  // a broke player may have a handout now
	int64_t rig_worth() const;
	int64_t trade_value() const { return rig_worth() / DigData::DEED_PRICE; }  // deeds

	// ---- The claim and the day

	double danger() const { return DigData::claim_scale(claim).danger; }
	Tally tally() const;  // of all time
	Card claim_summary() const;
	void update_card();
	void earn(int64_t bonus);  // money that is no sale

	void set_day(const std::string& today);
	const DigDaily::Rush* rush() const;  // null when none pays any more
	int rush_left() const;
	int rush_ore() const { return DigDaily::ore_for_row(claim_deepest) + 1; }  // a find
	int64_t lease_take() const { return !leased ? 0 : lease_closed >= 0 ? lease_closed : earned; }

	template <class V>
	void fields(V& visit) {
		constexpr int LAST_ROW = DigData::FLOOR_ROW - 1;
		visit("tiers", tiers, 0, DigData::TOP_TIER);
		visit("fuel", fuel, 0, DigData::TANK[tiers[int(DigData::Line::TANK)]]);
		visit("hull", hull, 0, DigData::HULL[tiers[int(DigData::Line::HULL)]]);
		visit("items", items, 0);
		visit("gadgets", gadgets, 0, 1);
		visit("beacon", beacon);
		visit("money", money, 0);
		visit("earned", earned, 0);
		visit("bonuses", bonuses, 0, earned);
		visit("trips", trips, 0);
		visit("wrecks", wrecks, 0);
		visit("deepest", deepest, 0, LAST_ROW);
		visit("geodes", geodes, 0, 999);
		visit("found", found, 0);
		visit("relics", relics, 0, 1);
		visit("sets_paid", sets_paid, 0, 1);
		visit("plug_out", plug_out);
		visit("handouts", handouts, 0, DigFigures::HANDOUTS);
		visit("claim_time", claim_time, 0);
		visit("claim_deepest", claim_deepest, 0, LAST_ROW);
		visit("claim_base", claim_base);
		visit("plug_summary", plug_summary);
		visit("deeds", deeds, 0);
		visit("marks", marks, 0, 1);
		visit("look", look);
		visit("horns", horns, 0, 1);
		visit("rush_day", rush_day);
		visit("rush_used", rush_used, 0, DigData::RUSH_LOADS);
	}
};

// The rig on its way, its bay, and all that may hit it.
struct DigTrip {
	enum State { DRIVE, DIG, WRECK, LIFT, TOPSIDE };
	enum class Hurt { NOTHING, FALL, ROCK, GAS, CREATURE, LAVA, HEAT, PRESSURE };
	enum class Wreck { HULL, FUEL };
	enum class Shave { ROCK, GAS, QUAKE, TRAP, COUNT };
	static int tile(double at) { return static_cast<int>(std::floor(at)); }
	static Vec2i tile(const Vec2& at) { return glm::floor(at); }
	static bool inside(const Vec2i& tile) { return tile.x >= 0 && tile.x < DigData::COLS && tile.y >= 0 && tile.y < DigData::ROWS; }
	static bool one_step(const Vec2i& way) { return std::abs(int64_t{way.x}) + std::abs(int64_t{way.y}) <= 1; }
	static bool near_claim(const Vec2& at) { return std::abs(at.x) < 100 && at.y > -1000 && at.y < 2000; }

	struct Rock {
		bool live = false;
		Vec2 at{0, 0};      // its centre
		float speed = 0;    // downward
		float wait = 0;     // until it falls; so long its tile is still there
		uint8_t layer = 0;  // where it came from: how hard it hits
		uint8_t from = 0;   // who loosened it, DigFigures::ROCK_...

		template <class V>
		void fields(V& visit) {
			visit("live", live);
			visit("at", at, near_claim);
			visit("speed", speed, 0, 100);
			visit("wait", wait);
			visit("layer", layer, 0, DigData::LAYERS - 1);
			visit("from", from, 0, 4);
		}
	};
	struct Cloud {
		bool live = false;
		Vec2 at{0, 0};
		float size = 0, age = 0;

		double radius() const { return 0.5 + size * 0.45; }
		template <class V>
		void fields(V& visit) {
			visit("live", live);
			visit("at", at, near_claim);
			visit("size", size, 0, DigData::GAS_SIZE);
			visit("age", age, 0, DigData::GAS_LIFE);
		}
	};
	struct Beast {
		bool live = false;
		uint8_t kind = 0;  // DigData::Creature
		uint8_t mood = 0;  // DigData::Mood
		int facing = 1;
		Vec2 at{0, 0}, prev{0, 0};  // now and a tick ago
		float flee = 0;             // seconds of it left
		float rest = 0;             // until it may bite again
		float age = 0;              // leads its wandering

		template <class V>
		void fields(V& visit) {
			visit("live", live);
			visit("kind", kind, 0, DigData::CREATURE_KINDS - 1);
			visit("mood", mood, 0, int(DigData::BURROWING));
			visit("facing", facing, -1, 1);
			visit("at", at, near_claim);
			visit("prev", prev, near_claim);
			visit("flee", flee);
			visit("rest", rest, 0);
			visit("age", age, 0);
		}
	};
	struct Trap {
		bool live = false;
		Vec2i tile{0, 0};
		float left = 0;

		template <class V>
		void fields(V& visit) {
			visit("live", live);
			visit("tile", tile, inside);
			visit("left", left, 0, DigData::TRAP_BEAT);
		}
	};
	struct Roof {  // of a hollow
		uint8_t state = 0;  // DigFigures::HOLLOW_...
		float left = 0;     // seconds, once it is open
		uint8_t creaks = 0;

		template <class V>
		void fields(V& visit) {
			visit("state", state, 0, 3);
			visit("left", left);
			visit("creaks", creaks, 0, int(DigData::HOLLOW_CREAKS.size()));
		}
	};

	State state = TOPSIDE;
	int64_t ticks = 0;

	// The rig, by its centre: x to the right, y down, 0 the ground line.
	Vec2 pos{0, 0}, vel{0, 0};
	int facing = -1;
	bool grounded = true;
	double thrusting = 0;  // 0 to 1
	double lift_t = 0;

	Vec2i dig_tile{0, 0}, dig_dir{0, 0};
	double dig_t = 0;     // 0 to 1
	double dig_time = 1;  // seconds for all of it
	Vec2 dig_from{0, 0}, dig_to{0, 0};

	// The bay. Flawless pieces are among the others.
	std::array<int, DigRecord::FINDS> cargo{}, cargo_flawless{};
	int cargo_geodes = 0;
	int cargo_count = 0;       // room taken
	int64_t cargo_bonus = 0;   // of its worth, a gift
	int64_t cargo_streak = 0;  // on top of its worth
	int streak = 0;            // finds in quick succession
	double streak_left = 0;
	int64_t streak_paid = 0;  // for the latest; never saved

	Hurt last_hurt = Hurt::NOTHING;
	bool under_water = false;
	int layer_now = -1;  // -1 above ground
	double heat_wear = 0, pressure_wear = 0;
	double wear_sum = 0, wear_t = 0;  // since it was last told
	Hurt wear_cause = Hurt::NOTHING;

	bool on_trip = false;
	bool by_store = false;  // a tick ago
	int trip_deepest = 0;
	int trip_shaves = 0;
	int64_t trip_shave_pay = 0;
	double shave_t = 2;   // since the last shave or blow
	int64_t tow_fee = 0;  // of the last tow

	double quake_in = 0;  // 0: none is coming
	std::array<Rock, DigFigures::ROCKS> rocks;
	std::array<Cloud, DigData::GAS_CLOUDS> clouds;
	std::array<Beast, DigData::CREATURE_POOL> beasts;
	std::array<Trap, DigData::TRAPS> traps;
	int rocks_live = 0, clouds_live = 0, beasts_live = 0, traps_live = 0;
	double spawn_t = 0;
	double lamp_dim = 0;                 // 0 to 0.9
	double lamp_told = 0, lamp_sum = 0;  // as last told; what dimmers took since
	std::vector<Roof> roofs;             // as the world's hollows

	int row() const { return tile(pos.y); }
	int col() const { return tile(pos.x); }
	int depth_m() const { return std::max(0, row()) * DigData::METRES; }
	bool underground() const { return pos.y > 0; }
	bool working() const { return state == DRIVE || state == DIG; }
	double streak_mult() const { return std::min(1 + DigFigures::STREAK_STEP * std::max(streak - 1, 0), DigFigures::STREAK_CAP); }

	template <class V>
	void fields(V& visit) {
		visit("state", state, DRIVE, LIFT);
		visit("ticks", ticks, 0);
		visit("pos", pos, [](const Vec2& at) { return at.x >= 0 && at.x <= DigData::COLS && at.y >= -20 && at.y <= DigData::ROWS; });
		visit("vel", vel, [](const Vec2& v) { return std::abs(v.x) < 100 && std::abs(v.y) < 100; });
		visit("facing", facing, -1, 1);
		visit("grounded", grounded);
		visit("thrusting", thrusting, 0, 1);
		visit("lift_t", lift_t, 0);
		visit("dig_tile", dig_tile, inside);
		visit("dig_dir", dig_dir, one_step);
		visit("dig_t", dig_t, 0, 1);
		visit("dig_time", dig_time, [](double seconds) { return seconds > 0 && seconds < 1000; });
		visit("dig_from", dig_from, near_claim);
		visit("dig_to", dig_to, near_claim);
		visit("cargo", cargo, 0, 1'000'000);  // what rides free has no other bound
		visit("cargo_flawless", cargo_flawless, 0);
		visit("cargo_geodes", cargo_geodes, 0, 100);
		visit("cargo_count", cargo_count, 0, 100);
		visit("cargo_bonus", cargo_bonus, 0);
		visit("cargo_streak", cargo_streak, 0);
		visit("streak", streak, 0);
		visit("streak_left", streak_left, 0, 1);
		visit("last_hurt", last_hurt, Hurt::PRESSURE);
		visit("under_water", under_water);
		visit("layer_now", layer_now, -1, DigData::LAYERS - 1);
		visit("heat_wear", heat_wear, 0);
		visit("pressure_wear", pressure_wear, 0);
		visit("wear_sum", wear_sum, 0);
		visit("wear_t", wear_t, 0);
		visit("wear_cause", wear_cause, Hurt::PRESSURE);
		visit("on_trip", on_trip);
		visit("by_store", by_store);
		visit("trip_deepest", trip_deepest, 0, DigData::ROWS);
		visit("trip_shaves", trip_shaves, 0);
		visit("trip_shave_pay", trip_shave_pay, 0);
		visit("shave_t", shave_t, 0);
		visit("tow_fee", tow_fee, 0);
		visit("quake_in", quake_in, 0);
		visit("rocks", rocks);
		visit("clouds", clouds);
		visit("beasts", beasts);
		visit("traps", traps);
		visit("spawn_t", spawn_t, 0);
		visit("lamp_dim", lamp_dim, 0, 0.9);
		visit("lamp_told", lamp_told, 0, 0.9);
		visit("lamp_sum", lamp_sum, 0);
		visit("roofs", roofs);
	}
};
