#pragma once

#include "engine/base/value.h"

#include <optional>

// The dictionary as a tree of letters laid out flat: each node is followed by its whole branch, children in the order
// of the alphabet. Node 0 is the empty text, and a node is a word where it pays.
class WordsTrie {
public:
	// One entry for each node.
	Bytes letters = {0}, depths = {0};
	std::vector<int32_t> sizes = {1};    // nodes of the branch, itself included
	std::vector<int32_t> pays = {0};
	std::vector<int32_t> longers = {0};  // words further down
	std::vector<double> conts = {0};     // what the house hopes for from here: see WordsHouse

	int word_count = 0;
	int vocab_size = 0;  // words that the house knows
	std::string notice;  // whose list it is, for the credits

	int node_count() const { return static_cast<int>(letters.size()); }
	int child(int node, char letter) const;  // -1: none
	int find(std::string_view text) const;   // -1: no word starts like that

	// What keeps a list from becoming a dictionary; empty when nothing does. It must be sorted.
	static std::string list_problem(const std::vector<std::string>& words);
	static std::optional<WordsTrie> from_list(const std::vector<std::string>& words);

	std::string write() const;
	static std::optional<WordsTrie> read(std::string_view file);  // nothing when a byte is wrong

	template <class V>
	void fields(V& visit) {
		visit("letters", letters);
		visit("depths", depths);
		visit("sizes", sizes);
		visit("pays", pays);
		visit("longers", longers);
		visit("conts", conts);
		visit("word_count", word_count);
		visit("vocab_size", vocab_size);
		visit("notice", notice);
	}
};
