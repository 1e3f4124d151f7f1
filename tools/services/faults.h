#pragma once

#include "engine/base/random.h"

#include <iosfwd>

// What goes wrong on purpose between the phones and the service. Faults add up: a late answer
// may be cut as well.
class Faults {
public:
	enum Kind {
		NONE,
		CUT,     // the call is carried out, its answer breaks off
		LOST,    // the call is not carried out, and the line goes dead
		WRONG,   // carried out, but somebody else's page comes back
		REFUSE,  // not carried out, answered with a status and an error code
		AWAY,    // redirected
	};
	struct Strike {
		Kind kind = NONE;
		double late = 0;  // seconds that the answer is held back
		int status = 0;
		std::string text;  // the error code, or where to
	};

	// What meets this call; counts down the faults that last for some calls only.
	Strike strike(const std::string& path);

	// "late 3", "cut", "lost", "wrong", "refuse 503 CODE", "away URL"; then any of "on PART" (of the
	// path), "times N", "share 0.1", "seed 7". Answers what is wrong with it, or nothing.
	std::string add(std::istream& words);
	void mend() { faults_.clear(); }

	static const char* const HELP;

private:
	struct Fault {
		Strike strike;
		std::string on;
		int64_t left = -1;  // -1: until it is mended
		double share = 1;
		Random dice;
	};
	std::vector<Fault> faults_;
};
