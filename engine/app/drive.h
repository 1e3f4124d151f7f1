#pragma once

#include "engine/base/id.h"

#include <iosfwd>
#include <string>

class App;

// The app by hand: commands as text, a line each, in simulated time. Every command answers "ok",
// or what was asked for as JSON lines, or "error: ..." with the reason.
class Drive {
public:
	// `start`: the scene that the app begins with.
	Drive(App& app, Id start) : app_(app), start_(start) {}

	// Until "quit" or the end of the input; 1 when any command failed.
	int run(std::istream& commands, std::ostream& answers);
	std::string obey(const std::string& line);

	static const char* const HELP;

private:
	App& app_;
	Id start_;

	void wait(double seconds);
	std::string tap(std::istream& words);
	std::string record(std::istream& words);
};
