#pragma once

#include "engine/base/value.h"

#include <array>
#include <map>
#include <string_view>

// Everything of the dig that a designer would change: the ground and what lies in it, the rig and what the yard
// sells, the claims and their dangers. Tables and questions about them, no state. The ground's rows stand in
// dig_ground.cpp, the yard's in dig_yard.cpp.
//
// Worlds are carved from these figures: once people dig in them, no figure that shapes the ground may change.
//
// Rows count downward from 0, the first below the surface; one is METRES deep. "Layer" and "stratum" are the same
// number, 0 to 11. Distances are in tiles, times in seconds.
class DigData {
public:
	// ---- The grid

	static constexpr int COLS = 30;
	static constexpr int FLOOR_ROW = 1200;  // nobody digs from here on
	static constexpr int ROWS = 1202;
	static constexpr int METRES = 2;
	static constexpr int HOME_COL = 16;       // where the rig parks
	static constexpr double SHOP_COL = 13.6;  // who stops beside it above ground comes up

	// A byte for each tile, in saves too.
	enum : uint8_t {
		EMPTY,
		ROCK,  // the stratum's own
		GRANITE,
		GRAVEL,
		GAS,
		LAVA,
		FLOOR,  // can't be dug; all that is beside and below the grid as well
		WATER,
		TIMBER,
		CACHE,
		CRYSTAL,
		BONE,
		PLUG,    // at the bottom of the claim
		RIGGED,  // timber that is a trap
		HOLLOW,  // the shell of one
		KINDS
	};

	// ---- The strata

	static constexpr int LAYERS = 12;
	struct Stratum {
		std::string_view name;
		int top;      // its first row, before the border's wander
		int need;     // the drill's tier for its rock
		double hard;  // seconds for a tile of its rock at drill speed 1
		Color tint;
		int heat, pressure;  // wear begins above the cooler's rating, and above the hull's tier
		double dark;         // what it leaves of the lamp's reach
		double quake;        // seconds between two, about; 0: none
		std::string_view line;

		template <class V>
		void fields(V& visit) {
			visit("top", top);
			visit("need", need);
			visit("hard", hard);
			visit("heat", heat);
			visit("pressure", pressure);
			visit("dark", dark);
			visit("quake", quake);
		}
	};
	static const std::array<Stratum, LAYERS> STRATA;

	// What becomes of a tile of rock: the chance of each kind. Geodes lie in rock without a find.
	static constexpr std::array<double, LAYERS> GRANITE_P = {0.0, 0.03, 0.045, 0.055, 0.05, 0.08, 0.04, 0.03, 0.05, 0.07, 0.09, 0.1};
	static constexpr std::array<double, LAYERS> GRAVEL_P = {0.0, 0.03, 0.04, 0.04, 0.05, 0.06, 0.08, 0.03, 0.05, 0.04, 0.03, 0.05};
	static constexpr std::array<double, LAYERS> GAS_P = {0.0, 0.0, 0.008, 0.035, 0.01, 0.015, 0.02, 0.01, 0.025, 0.02, 0.03, 0.03};
	static constexpr std::array<uint8_t, LAYERS> SPECIAL_KIND = {ROCK, ROCK, ROCK, ROCK, ROCK, ROCK, BONE, CRYSTAL, TIMBER, ROCK, ROCK, ROCK};
	static constexpr std::array<double, LAYERS> SPECIAL_P = {0.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.14, 0.12, 0.08, 0.0, 0.0, 0.0};
	static constexpr std::array<double, LAYERS> CACHE_P = {0.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.0, 0.004, 0.0, 0.0, 0.0};
	static constexpr std::array<double, LAYERS> GEODE_P = {0.0, 0.0006, 0.001, 0.0012, 0.0014, 0.0016, 0.002, 0.004, 0.002, 0.002, 0.0024, 0.003};
	// How open it is, and how much of its caves is wet or burns.
	static constexpr std::array<double, LAYERS> CAVE_P = {0.0, 0.0, 0.08, 0.1, 0.14, 0.1, 0.12, 0.24, 0.16, 0.12, 0.08, 0.1};
	static constexpr std::array<double, LAYERS> WATER_P = {0.0, 0.0, 0.05, 0.0, 0.7, 0.05, 0.1, 0.1, 0.15, 0.0, 0.2, 0.1};
	static constexpr std::array<double, LAYERS> LAVA_P = {0.0, 0.0, 0.0, 0.0, 0.0, 0.006, 0.0, 0.0, 0.0, 0.07, 0.02, 0.04};

	// Hull points on claim 1: a full cloud bursting at the rig, a second in lava, a rock on the roof.
	static constexpr std::array<double, LAYERS> GAS_HIT = {0.0, 0.0, 14.0, 18.0, 22.0, 28.0, 34.0, 40.0, 48.0, 56.0, 64.0, 72.0};
	static constexpr std::array<double, LAYERS> LAVA_HIT = {0.0, 0.0, 0.0, 0.0, 0.0, 40.0, 46.0, 52.0, 58.0, 66.0, 76.0, 86.0};
	static constexpr std::array<double, LAYERS> ROCK_HIT = {6.0, 8.0, 10.0, 12.0, 14.0, 17.0, 20.0, 23.0, 26.0, 30.0, 34.0, 38.0};

	// Hollows are sealed pockets of air lined with ore: how many are tried, their air, how long an opened roof holds.
	static constexpr std::array<int, LAYERS> HOLLOWS = {1, 1, 2, 2, 2, 2, 2, 2, 2, 2, 2, 1};
	static constexpr std::array<Vec2i, LAYERS> HOLLOW_SIZE = {
		{{2, 1}, {2, 1}, {2, 1}, {2, 2}, {2, 2}, {2, 2}, {3, 2}, {3, 2}, {3, 2}, {3, 2}, {3, 2}, {3, 2}}};
	static constexpr std::array<double, LAYERS> HOLLOW_ROOF = {4.5, 4.5, 4.5, 5.0, 5.0, 5.0, 5.5, 5.5, 5.5, 5.5, 5.5, 5.5};
	static constexpr double HOLLOW_SHARE = 0.16;       // of its row's mineral weight: what may line one
	static constexpr int HOLLOW_FLAWLESS_ONE_IN = 25;  // of its gems
	static constexpr double HOLLOW_GEODE_P = 0.25;
	static constexpr double HOLLOW_HARD = 0.5;        // the shell against the stratum's rock
	static constexpr double HOLLOW_ROOF_KEEP = 0.35;  // of a full hull is left by a roof, and a point at least
	static constexpr std::array<double, 5> HOLLOW_CREAKS = {0.75, 0.5, 0.3, 0.16, 0.07};  // shares of the roof's time left
	static constexpr double HOLLOW_HUM = 5.0;  // heard from so far while sealed

	// ---- Finds
	//
	// A tile's find is a byte: 0 for none, 1 to 18 a mineral, the same + FLAWLESS a perfect gem, GEODE, or
	// RELIC_BASE and on a relic. Other bytes can stand in a damaged save; they have no name and no worth.

	static constexpr int FLAWLESS = 128;
	static constexpr int GEODE = 19;
	static constexpr int RELIC_BASE = 32;

	struct Mineral {
		std::string_view id, name;
		int value;                // on claim 1
		std::array<int, 3> rows;  // the first, the best, the last
		bool gem = false;         // gems can be flawless
		int rare = 0;             // what a gem weighs by instead of its value

		int rarity() const { return gem ? rare : value; }
		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("value", value);
			visit("rows", rows);
			visit("gem", gem);
			if (gem) visit("rare", rare);
		}
	};
	static const std::array<Mineral, 18> MINERALS;

	static constexpr double ORE_TOP = 0.13;     // of the tiles that can hold ore, at row 0
	static constexpr double ORE_BOTTOM = 0.11;  // and at the floor
	static constexpr int VEIN_LEN = 5;          // steps, about
	static constexpr double GEM_MORE = 1.1;     // the veins that are gems only, against all others
	static constexpr int FLAWLESS_ONE_IN = 40;
	static constexpr int FLAWLESS_MULT = 5;

	// What a geode holds, and what a cache: by weight.
	struct GeodePrize {
		int weight;
		int pay;   // before the claim's value
		bool dud;  // grey
		bool gem;  // a flawless one instead of money
		std::string_view line;

		template <class V>
		void fields(V& visit) {
			visit("weight", weight);
			if (pay > 0) visit("pay", pay);
			visit("dud", dud);
			visit("gem", gem);
		}
	};
	static const std::array<GeodePrize, 5> GEODE_PRIZES;
	struct Loot {
		int weight;
		std::string_view id;  // an item's, or "cash", "geode", "gem"
		int count;

		template <class V>
		void fields(V& visit) {
			visit("weight", weight);
			visit("id", id);
			visit("count", count);
		}
	};
	static const std::array<Loot, 8> CACHE_LOOT;

	static constexpr int SET_SIZE = 5;
	struct Set {
		std::string_view id, name;
		int bonus;  // paid once, before the claim's value
		std::string_view line;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("bonus", bonus);
		}
	};
	static const std::array<Set, 8> SETS;
	struct Relic {
		std::string_view id;
		int set;
		std::string_view name;
		int fee;
		std::array<int, 2> rows;  // it lies in one of these, both ends included
		std::string_view blurb;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("set", set);
			visit("fee", fee);
			visit("rows", rows);
		}
	};
	static const std::array<Relic, 40> RELICS;  // SET_SIZE of each set, in the sets' order

	static constexpr int base_find(int find) { return find > 0 ? find & ~FLAWLESS : 0; }
	static constexpr bool is_flawless(int find) { return find > 0 && (find & FLAWLESS); }
	static constexpr bool is_mineral(int find) { return base_find(find) >= 1 && base_find(find) <= 18; }
	static constexpr bool is_geode(int find) { return find == GEODE; }
	static constexpr bool is_relic(int find) { return find >= RELIC_BASE && find < RELIC_BASE + 40; }
	// Ask for finds of their kind only.
	static const Mineral& mineral(int find) { return MINERALS[base_find(find) - 1]; }
	static const Relic& relic(int find) { return RELICS[find - RELIC_BASE]; }
	static int relic_set(int find) { return relic(find).set; }
	static std::string find_name(int find);
	static int find_value(int find);                // a relic's fee; 0 for a geode, which is worth what it holds
	static int mineral_index(std::string_view id);  // its find, or 0
	static int relic_index(std::string_view id);    // its row in RELICS, or -1
	static const Color& stratum_tint(int layer);    // held to the strata there are

	// ---- Who lives there

	enum Creature { DRIFTER, BURROWER, DIMMER, CREATURE_COUNT };
	enum Mood { DRIFTING, HUNTING, FLEEING, BURROWING };
	static constexpr int CREATURE_KINDS = CREATURE_COUNT;
	struct CreatureKind {
		std::string_view id, name;
		int layer;
		int count;              // at once, on claim 1
		double drift, hunt;     // tiles a second
		double notice;          // the rig, from so far
		std::string_view hits;  // "hull", or "lamp": then it bites nobody, but dims the light
		double hit;             // hull points a bite, or how much it dims
		std::string_view line;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("layer", layer);
			visit("count", count);
			visit("drift", drift);
			visit("hunt", hunt);
			visit("notice", notice);
			visit("hits", hits);
			visit("hit", hit);
		}
	};
	static const std::array<CreatureKind, CREATURE_KINDS> CREATURES;
	static const CreatureKind& creature(int kind);  // held to those there are

	static constexpr int CREATURE_POOL = 12;
	static constexpr double CREATURE_SPAWN = 3.0;  // between two tries
	static constexpr double CREATURE_NEAR = 6.0;   // they come no nearer to the rig,
	static constexpr double CREATURE_FAR = 10.0;   // and no farther from it,
	static constexpr double CREATURE_LOSE = 18.0;  // and are forgotten from here on
	static constexpr double FLEE_TIME = 3.0;
	static constexpr double FLEE_SPEED = 1.6;  // of their hunting speed
	static constexpr double STILL = 0.6;       // tiles a second: a slower rig counts as still, and one that digs
	static constexpr double NIP_EVERY = 1.2;
	static constexpr double DIM_RATE = 0.5;  // a second

	// ---- The rig: eight lines, each with a part of tier 0 to 9

	enum class Line { DRILL, ENGINE, TANK, HULL, CARGO, RADAR, COOLER, LAMP, COUNT };
	static constexpr int LINES = int(Line::COUNT);
	static constexpr int TOP_TIER = 9;
	template <class T>
	using Tiers = std::array<T, TOP_TIER + 1>;
	using Figures = Tiers<double>;

	static const std::array<std::string_view, LINES> LINE_NAMES;
	static const std::array<Tiers<std::string_view>, LINES> TIER_NAMES;
	static const std::array<Tiers<int>, LINES> PRICES;

	static constexpr Figures DRILL_SPEED = {1.0, 1.3, 1.65, 2.05, 2.5, 3.0, 3.4, 3.8, 4.2, 4.6};
	static constexpr Figures THRUST = {26.0, 29.0, 32.0, 36.0, 40.0, 45.0, 51.0, 57.0, 64.0, 72.0};       // tiles/s2
	static constexpr Figures RISE = {4.6, 5.4, 6.2, 7.0, 7.8, 8.6, 9.1, 9.6, 10.1, 10.6};                 // tiles/s
	static constexpr Figures DRIVE = {3.2, 3.6, 4.0, 4.5, 5.0, 5.5, 6.0, 6.5, 7.0, 7.6};                  // tiles/s
	static constexpr Figures TANK = {20.0, 30.0, 44.0, 62.0, 86.0, 116.0, 156.0, 205.0, 265.0, 340.0};    // litres
	static constexpr Figures HULL = {40.0, 60.0, 85.0, 115.0, 150.0, 200.0, 260.0, 330.0, 420.0, 530.0};  // points
	static constexpr Figures CARGO = {6, 9, 12, 13, 14, 15, 16, 17, 18, 19};                              // finds
	static constexpr Figures RADAR = {0.0, 3.0, 4.5, 6.0, 8.0, 10.0, 12.5, 15.0, 18.0, 22.0};
	static constexpr Figures COOLER = {0.0, 1.0, 2.0, 3.0, 4.0, 5.0, 6.0, 7.0, 8.0, 9.0};  // heat that it takes
	static constexpr Figures LAMP = {2.6, 3.2, 3.9, 4.6, 5.4, 6.3, 7.3, 8.4, 9.6, 11.0};
	static constexpr int RADAR_GAS = 2, RADAR_FLUIDS = 4;  // the tiers from which it shows them

	// Tiers are held to those there are.
	static std::string_view tier_name(Line line, int tier);
	static int price(Line line, int tier);
	static const Figures& line_stats(Line line);  // the engine's is its thrust

	// ---- What the yard sells

	struct Gadget {
		std::string_view id, name;
		int price;
		int need;  // the drill's tier
		std::string_view line;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("price", price);
			visit("need", need);
		}
	};
	static const std::array<Gadget, 3> GADGETS;
	static constexpr int REFINER_FREE = 3;  // minerals up to this one take no room with it
	static constexpr int MAGNET_REACH = 1;  // to either side

	struct Item {
		std::string_view id, name;
		int price;
		int max;  // on board
		std::string_view line;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("price", price);
			visit("max", max);
		}
	};
	static const std::array<Item, 6> ITEMS;
	static constexpr double PATCH_SHARE = 0.34;     // of the full hull
	static constexpr double FUEL_CAN_SHARE = 0.34;  // of the tank
	static constexpr int CHARGE_REACH = 2;          // tiles every way; dynamite has 1

	struct Horn {
		std::string_view id, name;
		int price;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("price", price);
		}
	};
	static const std::array<Horn, 4> HORNS;
	static constexpr double HONK_EVERY = 1.5;
	static constexpr double HONK_REACH = 5.0;  // drifters flee from it

	// Rows, or -1 for an id that nothing has.
	static int item_index(std::string_view id);
	static int gadget_index(std::string_view id);
	static int mark_index(std::string_view id);

	// ---- Looks that play unlocks

	struct Paint {
		std::string_view id, name;
		int layer;  // once the rig has been there

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("layer", layer);
		}
	};
	static const std::array<Paint, 6> PAINTS;
	struct Ornament {
		std::string_view id, name;
		int set;  // once that is whole

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("set", set);
		}
	};
	static const std::array<Ornament, 8> ORNAMENTS;

	// ---- Money

	static constexpr double FUEL_PRICE = 1.2;    // a litre
	static constexpr double REPAIR_PRICE = 1.6;  // a hull point
	static constexpr double TOW_SHARE = 0.35;    // of a full tank and hull: what a towed rig has at least
	static constexpr int TOW_BASE = 20;
	static constexpr double TOW_PER_M = 1.5;
	static constexpr int PLUG_FEE = 25000;     // before the claim's value
	static constexpr int DEED_PRICE = 100000;  // the rig's worth for each deed
	static constexpr int RUSH_LOADS = 3;       // paid by the day's rush

	struct Job {
		std::string_view kind;
		std::string_view text;  // a pattern
		double pay;             // of what it asks for

		template <class V>
		void fields(V& visit) {
			visit("kind", kind);
			visit("pay", pay);
		}
	};
	static const std::array<Job, 6> JOBS;
	static constexpr int JOBS_POSTED = 3;

	// The day's lease: finds are worth so much, about, whatever the depth.
	static constexpr double LEASE_FIND = 250.0;
	static constexpr int LEASE_ROWS = 12;  // below the strip's top: where the finds are measured
	static constexpr double LEASE_BAY = 15.0;
	static constexpr double LEASE_TOW_SAVE = 0.5;  // of a wrecked trip's cargo
	static constexpr int LEASE_GEODE = 500;
	static inline const std::map<std::string_view, int> LEASE_KIT = {{"balloon", 1}, {"dynamite", 2}};

	// ---- Claims: one world after the other

	struct Claim {
		double ore;        // how thick
		double value;      // of all that is sold
		double danger;     // hits, wear, quakes
		double creatures;  // how many
		double gems;       // flawless ones

		template <class V>
		void fields(V& visit) {
			visit("ore", ore);
			visit("value", value);
			visit("danger", danger);
			visit("creatures", creatures);
			visit("gems", gems);
		}
	};
	static const std::array<Claim, 5> CLAIMS;  // the first ones;
	static const Claim CLAIM_STEP, CLAIM_CAP;  // each later one adds a step, up to the cap
	static constexpr int CLAIM_LOOKS = 4;
	static Claim claim_scale(int claim);  // from 1 on
	static constexpr int claim_look(int claim) { return (std::max(1, claim) - 1) % CLAIM_LOOKS; }

	// One rule that reshapes a claim. What a twist doesn't speak of is as on any other claim, so nobody needs to
	// ask which one it is.
	struct Twist {
		std::string_view id, name, line;  // empty: no twist
		int water_to = -1;                // down to this stratum caves are at least so wet
		double water_p = 0;
		double gem_value = 1;
		int lava_from = LAYERS;  // from here to the works, at least so much lava
		double lava_p = 0;
		int lift = 0;  // rows that these minerals lie higher
		std::array<std::string_view, 2> lifted = {};
		std::array<int, 2> cols = {0, COLS};  // open ones: the first, and the one behind the last
		double ore = 1;
		int gallery_from = 8;      // the works' first stratum
		double cache = 1;          // against the works' own chance
		double rigged = RIGGED_P;  // of a gallery
		bool quakes = true;        // false: no new ones; one that was announced still comes
		int dark_row = ROWS;       // from here on the lamp's factor is `dark` at most, and dimmers live everywhere
		double dark = 1;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			const Twist none;
			auto own = [&](const char* name, auto& field, const auto& otherwise) {
				if (field != otherwise) visit(name, field);
			};
			own("water_to", water_to, none.water_to);
			own("water_p", water_p, none.water_p);
			own("gem_value", gem_value, none.gem_value);
			own("lava_from", lava_from, none.lava_from);
			own("lava_p", lava_p, none.lava_p);
			own("lift", lift, none.lift);
			own("lifted", lifted, none.lifted);
			own("cols", cols, none.cols);
			own("ore", ore, none.ore);
			own("gallery_from", gallery_from, none.gallery_from);
			own("cache", cache, none.cache);
			own("rigged", rigged, none.rigged);
			own("quakes", quakes, none.quakes);
			own("dark_row", dark_row, none.dark_row);
			own("dark", dark, none.dark);
		}
	};
	static const std::array<Twist, 5> TWISTS;
	static constexpr int CLAIM_OFFERS = 3;  // twists to choose from
	// By row in TWISTS; anything else is no twist, -1.
	static const Twist& twist(int i);
	static constexpr int twist_valid(int i) { return i >= 0 && i < 5 ? i : -1; }
	static std::string_view twist_id(int i) { return twist(i).id; }
	static int twist_index(const Value& id);  // as a save has it

	// Kept for good, bought with the deeds for a traded-in rig.
	struct Mark {
		std::string_view id, name;
		int cost;
		std::string_view line;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("cost", cost);
		}
	};
	static const std::array<Mark, 8> MARKS;
	static constexpr int PACKER_SLOTS = 3;
	static constexpr int OLD_HAND_M = 300;
	static constexpr int HEAD_START_DRILL = 2;

	// ---- The works' galleries

	static constexpr double RIGGED_P = 0.45;
	static constexpr double GALLERY_CACHE_P = 0.6;  // of a second one
	static constexpr int RIGGED_RUN = 3;            // tiles of the roof
	static constexpr double TRAP_BEAT = 1.4;        // between setting it off and its fall
	static constexpr int TRAPS = 8;

	// ---- Gas, water, lava

	static constexpr int GAS_CLOUDS = 8;
	static constexpr double GAS_SIZE = 3.0;  // of a fresh one; it shrinks to 0.3 of that
	static constexpr double GAS_DRIFT = 0.35;
	static constexpr double GAS_LIFE = 40.0;
	static constexpr double WATER_FLOW = 0.35;  // between two steps
	static constexpr double LAVA_CREEP = 4.0;
	static constexpr double WATER_THRUST = 0.6;  // what is left of thrust and climbing speed in it
	static constexpr double WATER_BURN = 1.6;    // of fuel, against the air
	static constexpr double WATER_DRAG = 0.55;   // four times this of the speed is lost a second

	// ---- Quakes and wear

	static constexpr double QUAKE_WARN = 2.5;
	static constexpr int QUAKE_ROCKS = 7;         // loosened on claim 1
	static constexpr double HEAT_WEAR = 0.9;      // a second for each level too hot
	static constexpr double PRESSURE_WEAR = 1.1;  // and for each too deep

	// ---- Close shaves, which pay

	static constexpr double SHAVE_NEAR = 1.0;  // a miss by less counts
	static constexpr double SHAVE_GAS = 1.2;   // and of a burst
	static constexpr double SHAVE_PAY = 0.5;   // of a find there
	static constexpr int SHAVE_CAP = 5;        // a trip
	static constexpr double SHAVE_GAP = 2.0;
};
