#pragma once

#include "engine/base/value.h"

#include <functional>

// The fingerprint of the rules that a public board's scores were played under: 12 hexadecimal digits from a
// record of everything that shapes play there. Changing any of it begins a new season; names, texts, colours
// and the layout of saves don't count. It is the same in every build and on every phone, so each leaf of the
// record is a text, written by fixed rules. Main loop only.
//
// The constants come from the headers that a game's folder names (`rule_constants` in src/CMakeLists.txt). A
// board opens by itself once all of its modules are there.
class RulesPrint {
public:
	// Empty while the board isn't open.
	static std::string of(const std::string& board);
	// "pusher=1a2b... tower=... jar=": all of them, for the log.
	static std::string line();

	// What a record needs besides constants, from those who know it: "things", "surprises" (coin pushers) and
	// "plush_radii" (the claw machine), in canonical form. Said when the app starts.
	static void add(const std::string& part, std::function<Value()> make);

	static Map rules(const std::string& board);  // the record
	static std::string hash_of(const Map& record);
	static std::vector<std::string> scripts_for(const std::string& board);
	static Map script_rules(const std::string& module);

	// A value as text, or as lists and maps of texts. Numbers have so many decimals at most.
	static constexpr int DIGITS = 6, GEOMETRY_DIGITS = 3;
	static Value canon(const Value& value, int digits = DIGITS);
	static std::string num(double value, int digits = DIGITS);

	static void reset();  // fingerprints are made anew
	static void set_for_test(const std::string& board, const std::string& print);
};
