#pragma once

#include "src/jar/rules/jar_table.h"

// Plays a table by itself. The careful one weighs every place for its beast and sorts the big ones to the left; the
// careless one drops anywhere.
class JarBot {
public:
	enum Kind { CAREFUL, CARELESS, KINDS };

	explicit JarBot(Kind kind = CAREFUL, uint64_t seed = 1);

	// After `delta` more seconds; true when it dropped a beast.
	bool step(JarTable& table, double delta);
	double choose(const JarTable& table);
	// What dropping a beast of this tier at x promises.
	static double value(const JarTable& table, int tier, double x);

private:
	const Kind kind_;
	Random rng_;
	double wait_;  // seconds until the next drop

	double think();
	double aim_error();
};
