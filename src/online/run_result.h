#pragma once

#include "engine/base/value.h"
#include "src/common/run_id.h"

class Tree;

// What a run came to, for the boards. They get it once, though the process may die at any moment: it is noted before the
// game's save counts the run, and posted after that. What a process left noted the next one posts, if the save counts
// that run; else the run goes on, and this is forgotten.
struct RunResult {
	static constexpr const char* PATH = "quorvale_result.json";

	Map house = {};          // what the house gets, see ArcadeClient::make_run; empty: nothing
	std::string board = {};  // the public one, see PublicBoard; empty: none
	int64_t score = 0;       // there

	// Answers what the house will get: the run's name is on it.
	Map note(const RunId& run) const;
	static void post(Tree& tree, const std::string& run);
	static void post_left(Tree& tree);
};
