#pragma once

#include "engine/base/fields.h"

#include <array>
#include <string_view>

// Everything of the town that a designer would change: what can be built and what it costs, who moves in and why, what
// goes wrong. Tables and questions about them, no state. Every figure here belongs to the rules of the town's board.
//
// Distances are in tiles, money in dollars, days are the town's own.
class CityData {
public:
	// ---- The map

	static constexpr int W = 32, H = 32;
	static constexpr int PLOT = 8;   // land is sold in squares of so many tiles,
	static constexpr int PLOTS = 4;  // so many each way

	// A byte for each tile, in saves too.
	enum Kind : uint8_t { GRASS, WATER, TREES, ROAD, RES, COM, IND, POWER, PARK, FIRE, POLICE, RUBBLE, LANDMARK, CIVIC, KINDS };
	// What the two tools that build nothing have for a kind.
	static constexpr int LOOK = -1, LAND = -2;

	static constexpr bool is_zone(int kind) { return kind == RES || kind == COM || kind == IND; }
	static constexpr bool grows_big(int kind) { return kind == POWER || kind == FIRE || kind == POLICE; }
	static constexpr bool conducts(int kind) { return kind >= ROAD && kind != RUBBLE; }
	static constexpr bool burns(int kind, int level) { return kind == TREES || kind == POWER || (is_zone(kind) && level > 0); }

	// ---- The tools, in the tray's order

	struct Tool {
		std::string_view id, name;
		int kind;
		std::string_view help;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("kind", kind);
		}
	};
	static const std::array<Tool, 13> TOOLS;
	static int tool_index(std::string_view id);  // LOOK for an id that none has

	// ---- Prices

	// By kind. Landmarks and civic buildings bring their own.
	struct Prices : std::array<int, 14> {
		operator Value() const;  // a map of the kinds that have one
	};
	static constexpr Prices COST = {{0, 0, 0, 15, 20, 20, 20, 500, 60, 400, 400, 0, 0, 0}};
	static constexpr Prices BIG_COST = {{0, 0, 0, 0, 0, 0, 0, 1500, 0, 1200, 1200, 0, 0, 0}};
	static_assert(COST.size() == KINDS);
	static constexpr int DOZE_COST = 5;
	static constexpr int DOZE_ASK = 2000;  // what cost so much isn't knocked down without a question
	static constexpr int BIG_POWER = 3;    // what a big plant or station does, against a plain one
	static constexpr double BIG_REACH = 1.6;
	static constexpr double BIG_KEEP = 2.0;
	static constexpr double LAND_BASE = 2000.0, LAND_RISE = 1.3;
	static constexpr int START_MONEY = 1500;
	static int64_t land_price(int bought);  // of the next plot, after so many

	// ---- Landmarks: one of each, and each changes the town

	struct Landmark {
		std::string_view id, name;
		int cost;
		int rank;  // the least that may build it
		int keep;  // a day
		std::string_view help;
		int value = 0, reach = 0;  // of the land around it
		std::array<double, 3> tax = {1.0, 1.0, 1.0};
		bool water = false;  // stands by the river
		double want = 0.0;   // how many more want to come, of every kind
		double power = 1.0;
		bool bank = false;  // it lends twice as much at half the interest

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("cost", cost);
			visit("rank", rank);
			visit("keep", keep);
			// Each has only the effects that are its own.
			if (value != 0) visit("value", value);
			if (reach != 0) visit("reach", reach);
			if (tax != Landmark().tax) visit("tax", tax);
			if (water) visit("water", water);
			if (want != 0) visit("want", want);
			if (power != 1) visit("power", power);
			if (bank) visit("bank", bank);
		}
	};
	static const std::array<Landmark, 8> LANDMARKS;

	// ---- Civic buildings help what stands near them

	struct Civic {
		std::string_view id, name;
		int cost, rank, keep;
		int reach;
		std::string_view does;  // two that do the same help no more than one
		std::string_view help;
		bool water = false;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("cost", cost);
			visit("rank", rank);
			visit("keep", keep);
			visit("reach", reach);
			visit("does", does);
			if (water) visit("water", water);
		}
	};
	static const std::array<Civic, 7> CIVICS;
	static int civic_index(std::string_view does);  // -1: none does that
	static constexpr int CIVIC_VALUE = 20;
	static constexpr int CIVIC_CALM = 25;  // less crime
	static constexpr double CIVIC_MORE = 1.25;
	static constexpr double CIVIC_DOUSE = 0.2;   // a fire goes out that much likelier,
	static constexpr double CIVIC_SPREAD = 0.3;  // and jumps so seldom

	// ---- Oddities to spot, for the album

	struct Oddity {
		std::string_view id, name, line;

		std::string_view key() const { return id; }
		template <class V>
		void fields(V&) {}
	};
	static const std::array<Oddity, 10> ODDITIES;
	static const Oddity* oddity(std::string_view id);  // null for what is none

	// ---- Ranks

	struct Rank {
		std::string_view name;
		int pop;  // reached with so many people
		int top;  // how high zones grow

		template <class V>
		void fields(V& visit) {
			visit("pop", pop);
			visit("top", top);
		}
	};
	static const std::array<Rank, 5> RANKS;
	static int rank_for(int64_t pop);

	// ---- Growth. Zones have levels from 0, empty, to 3

	static constexpr int TOP_LEVEL = 3;
	static constexpr std::array<double, 4> GROW_EASE = {0.0, 1.0, 0.12, 0.04};  // by the level to reach
	static constexpr std::array<int, 4> RES_POP = {0, 6, 16, 40};
	static constexpr std::array<int, 4> COM_JOBS = {0, 4, 10, 24};
	static constexpr std::array<int, 4> IND_JOBS = {0, 6, 14, 30};
	static int holds(int kind, int level, bool more);  // people or jobs; more: a civic building helps

	static constexpr int POWER_SUPPLY = 120;
	static constexpr std::array<int, 4> POWER_USE = {0, 1, 2, 4};
	static constexpr int ROAD_REACH = 2;  // steps, none of them slanting

	static constexpr int VALUE_BASE = 100;  // of land; what stands within NEAR changes it
	static constexpr int NEAR = 3;
	static constexpr int VALUE_PARK = 22;
	static constexpr int VALUE_WATER = 6;
	static constexpr int VALUE_TREES = 3;
	static constexpr int VALUE_IND = -16;                             // power plants as well
	static constexpr std::array<int, 4> VALUE_FOR = {0, 0, 95, 125};  // what homes of a level need

	// ---- Time, in seconds of play

	static constexpr double DAY = 8.0;
	static constexpr double STEP = 0.25;
	static constexpr int TRIES = 12;  // one zone in so many is looked after in a step

	// ---- Money, a day

	static constexpr double TAX_RES = 0.09, TAX_COM = 0.18, TAX_IND = 0.14;  // for each person or job, at the normal rate
	static constexpr double KEEP_ROAD = 0.08;
	static constexpr double KEEP_POWER = 5.0;
	static constexpr double KEEP_PARK = 1.5;
	static constexpr double KEEP_FIRE = 12.0, KEEP_POLICE = 12.0;
	static constexpr int TAX_NORMAL = 9, TAX_MAX = 20;  // per cent
	static constexpr double TAX_MOOD = 0.05;            // fewer want to come for each point above normal
	static constexpr int FUND_STEP = 10;
	static constexpr int LOAN_STEP = 1000;
	static constexpr int LOAN_BASE = 2000, LOAN_PER_RANK = 3000;
	static constexpr double LOAN_INTEREST = 0.003;
	static constexpr int BUST_DAYS = 40;  // in the red, in a row
	static constexpr int loan_limit(int rank) { return LOAN_BASE + LOAN_PER_RANK * rank; }

	// ---- Fire and crime

	static constexpr double COVER_REACH = 9.0;  // of a plain station at full pay
	static constexpr double FIRE_RISK = 0.00012;
	static constexpr double FIRE_RISK_IND = 3.0;
	static constexpr int FIRE_STEPS = 60;  // until nothing is left
	static constexpr double FIRE_OUT = 0.02, FIRE_OUT_COVER = 0.3;  // a step
	static constexpr double FIRE_SPREAD = 0.03;
	static constexpr int CRIME_BASE = 20, CRIME_LEVEL = 15, CRIME_JOBLESS = 40, CRIME_POLICE = 90;
	static constexpr int CRIME_BAD = 60;  // lots above it empty

	// ---- Troubles

	static constexpr int TROUBLE_RANK = 1;
	static constexpr int TROUBLE_FIRST = 40;
	static constexpr int TROUBLE_GAP = 30;
	static constexpr double TROUBLE_CHANCE = 0.06;
	static constexpr int OMEN_DAYS = 3;
	static constexpr int FLOOD_REACH = 2;
	static constexpr int FLOOD_SHELTER = 1;  // trees or a park so near keep a building dry
	static constexpr std::array<int, 2> STORM_STRIKES = {3, 6};
	static constexpr int RIOT_UNSAFE = 6;
	static constexpr int RIOT_FIRES = 5;
	static constexpr int DUCK_DAYS = 1;

	// ---- Time away, and what a bust town leaves the next one

	static constexpr double AWAY_CAP = 24.0 * 3600.0;
	static constexpr double AWAY_RATE = 0.06;
	static constexpr std::array<int, 5> LEGACY = {0, 250, 600, 1200, 2500};  // by rank
	static constexpr int LEGACY_MAX = 6000;
	static constexpr int LEGACY_MARK = 300;

	// ---- Names

	static constexpr int NAME_LENGTH = 14;  // characters
	static const std::array<std::string_view, 24> NAME_HEADS;
	static const std::array<std::string_view, 16> NAME_TAILS;
	static std::string town_name(int64_t n);  // equal numbers give equal names
	// A typed name made safe to show; empty when nothing is left of it.
	static std::string tidy_name(std::string_view typed);
};
