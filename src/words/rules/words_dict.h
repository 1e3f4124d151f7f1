#pragma once

#include "src/words/rules/words_trie.h"

// The dictionary that came with the app, read once. Where it is missing or damaged there are no words at all: every
// shelf is a dud, and whoever keeps or books games asks `is_there` first.
namespace WordsDict {
inline constexpr const char* PATH = "assets/words/dict/words";

const WordsTrie& trie();
// So that the first tap needn't wait for it.
void warm();
bool is_there();
bool is_word(std::string_view text);
const std::string& notice();

// Another one, for tests; answers what was there.
WordsTrie exchange(WordsTrie other);
}  // namespace WordsDict
