#pragma once

#include "engine/base/id.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>
#include <string>
#include <vector>

// The number that the program was started with at this place, of games, minutes and the like, or the usual one where there is
// none. Anything else ends it with a sentence.
template <class Number>
Number given(int count, char** arguments, int place, Number usual) {
	if (count <= place) return usual;
	const std::string word = arguments[place];
	Number number = 0;
	const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
	if (error == std::errc() && end == word.data() + word.size() && number > 0) return number;
	std::fprintf(stderr, "\"%s\" is no number above 0\n", word.c_str());
	std::exit(2);
}

// The same for one of a few names; empty where there is none.
inline Id given(int count, char** arguments, int place, const std::vector<Id>& names) {
	if (count <= place) return {};
	const Id word(arguments[place]);
	if (std::ranges::count(names, word)) return word;
	std::fprintf(stderr, "\"%s\" is none of these:", word.text().c_str());
	for (const Id name : names) std::fprintf(stderr, " %s", name.text().c_str());
	std::fprintf(stderr, "\n");
	std::exit(2);
}
