#pragma once

#include "engine/base/maths.h"

#include <cstdint>
#include <vector>

// What one tower is made of, as its resume file holds it.
struct TallOrderState {
	static constexpr int VERSION = 1;
	static constexpr const char *SPOT = "tall_order_spot.bin", *SPOT_LETTERS = "TOS1";

	enum State { READY, SLIDING, BEAT, CHOICE, OVER };
	enum End { NONE, MISS, CASHED, TOPPED };

	// Blocks from left to right, each from x to y, counted from the middle of their row.
	using Segments = std::vector<Vec2>;
	struct Row {
		double x = 0, w = 0;
		Segments segments;

		template <class V>
		void fields(V& visit) {
			visit("x", x);
			visit("w", w);
			visit("segments", segments);
		}
	};

	State state = READY;
	End reason = NONE;
	int height = 0;  // rows that stand on the plinth
	int64_t score = 0, row_points = 0;
	bool past_minor = false;  // climbed on instead of taking the minor prize
	int perfects = 0, streak = 0, best_streak = 0;
	double elapsed = 0;     // seconds of play since the first row began to slide
	std::vector<Row> rows;  // the tower, the plinth first

	// The sliding row; between rows, the top of the tower.
	double x = 0, width = 0;
	Segments segments;
	double dir = 1, speed = 0;

	double wait = 0;       // seconds until the next row
	bool begun = false;      // the first row has started
	double clock = 0;      // seconds since this row began
	std::vector<double> hist_t, hist_x, hist_dir;  // where it was at these times of that clock
	double physics_t = 0, last_bang = -1;          // seconds of ticks; when a piece was last heard to land

	template <class V>
	void fields(V& visit) {
		visit("version", VERSION);
		visit("state", state, OVER);
		visit("reason", reason, TOPPED);
		visit("height", height);
		visit("score", score, 0);
		visit("row_points", row_points, 0);
		visit("past_minor", past_minor);
		visit("perfects", perfects, 0, height);
		visit("streak", streak, 0, perfects);
		visit("best_streak", best_streak, streak, perfects);
		visit("elapsed", elapsed);
		visit("x", x);
		visit("width", width);
		visit("segments", segments);
		visit("dir", dir);
		visit("speed", speed);
		visit("rows", rows);
		visit("wait", wait);
		visit("running", begun);
		visit("clock", clock);
		visit("hist_t", hist_t);
		visit("hist_x", hist_x);
		visit("hist_dir", hist_dir);
		visit("physics_t", physics_t);
		visit("last_bang", last_bang);
	}
};
