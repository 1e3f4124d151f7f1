#pragma once

#include "engine/base/value.h"

#include <map>

// What belongs to one run, and with that what its resume file holds. Points are in cells: x from the lawn's left edge,
// y down from its top edge, so that the middle of a cell is the cell + (0.5, 0.5). Times are seconds.
struct PicnicRun {
	enum State { MENU, BUILD, WAVE, OVER };  // their numbers stand in files

	struct Tower {
		Id kind;
		Vec2i cell{0, 0};
		int level = 1;      // to MAX_LEVEL
		int64_t spent = 0;  // crumbs: built and levelled up
		double wait = 0;    // until it may act; at or below 0 it is ready
		double aim = 0;     // from its middle to what it last fired at, in radians from +x to +y

		template <class V>
		void fields(V& visit) {
			visit("kind", kind);
			visit("cell", cell);
			visit("level", level);
			visit("spent", spent);
			visit("wait", wait);
			visit("aim", aim);
		}
	};
	struct Bug {
		int64_t id = 0;
		Id kind;
		double d = 0;  // the way it has come along the trail
		double hp = 0, hp_max = 0;
		double stuck = 0;  // of mustard left
		double slow = 1;   // its speed is multiplied by this while stuck
		Vec2 at{0, 0};     // where `d` is; nothing but a copy
		bool ate = false;  // it reached the cake in this tick

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("kind", kind);
			visit("d", d);
			visit("hp", hp);
			visit("hp_max", hp_max);
			visit("stuck", stuck);
			visit("slow", slow);
		}
	};
	struct Shot {
		Id kind;          // "pepper" follows its bug, "soda" flies to where it was thrown
		Vec2 at{0, 0};
		double hit = 0;
		int64_t to = 0;   // pepper: the bug's id
		Vec2 from{0, 0}, land{0, 0};
		double left = 0, flight = 0;  // soda: until it lands, and the whole way
		double splash = 0;

		template <class V>
		void fields(V& visit) {
			visit("kind", kind);
			visit("at", at);
			visit("hit", hit);
			visit("to", to);
			visit("from", from);
			visit("land", land);
			visit("left", left);
			visit("flight", flight);
			visit("splash", splash);
		}
	};
	// One bug to come.
	struct Row {
		double t = 0;  // after the wave was sent
		Id kind;

		template <class V>
		void fields(V& visit) {
			visit("t", t);
			visit("kind", kind);
		}
	};

	State state = MENU;
	int64_t crumbs = 0;
	int slices = 8;  // of the cake
	int wave = 0;    // the one that runs, or the last one; 0 before the first
	int cleared = 0;  // waves: the score
	int64_t squashed = 0;
	std::vector<Tower> towers;  // in the order built
	std::vector<Bug> bugs;      // in the order in which they came
	std::vector<Shot> shots;
	std::vector<Row> queue;      // still to come in this wave, the next one last
	std::vector<Row> next_plan;  // the coming wave, the first one first; empty while one runs
	double wave_t = 0;           // since the wave was sent
	std::map<Id, int> perks;     // how often each lasting gift was taken
	std::vector<Id> gift;        // on offer; until one is taken no wave can be sent
	double stomp_wait = 0;       // until the thumb is ready again; runs in waves only
	int streak = 0;              // waves in a row without a bite
	int wave_bites = 0;          // bugs that reached the cake in this wave
	int64_t next_id = 1;

	template <class V>
	void fields(V& visit) {
		visit("state", state, OVER);
		visit("crumbs", crumbs);
		visit("slices", slices);
		visit("wave", wave);
		visit("cleared", cleared);
		visit("squashed", squashed);
		visit("towers", towers);
		visit("bugs", bugs);
		visit("shots", shots);
		visit("queue", queue);
		visit("wave_t", wave_t);
		visit("next_id", next_id);
		visit("next_plan", next_plan);
		visit("perks", perks);
		visit("gift", gift);
		visit("stomp_wait", stomp_wait);
		visit("streak", streak);
		visit("wave_bites", wave_bites);
	}
};
