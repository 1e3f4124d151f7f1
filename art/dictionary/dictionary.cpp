// Makes the word game's dictionary of its list of words: `dictionary OUTPUT_FOLDER ART_FOLDER`. What the house hopes for
// from each beginning is worked out here, so that no phone has to.
#include "engine/base/files.h"
#include "engine/base/text.h"
#include "src/words/rules/words_dict.h"
#include "src/words/rules/words_house.h"

#include <cstdio>

int main(int count, char** arguments) {
	if (count != 3) {
		std::fprintf(stderr, "usage: %s OUTPUT_FOLDER ART_FOLDER\n", arguments[0]);
		return 2;
	}
	const std::string from = std::string(arguments[2]) + "/dictionary/";
	const std::string to = std::string(arguments[1]) + std::string(WordsDict::PATH).substr(std::string("assets").size());
	std::vector<std::string> words = Text::split(Files::read(from + "words.txt").value_or(""), '\n');
	std::erase(words, "");
	const std::string problem = words.empty() ? "there are no words" : WordsTrie::list_problem(words);
	if (!problem.empty()) {
		std::fprintf(stderr, "DICTIONARY_FAIL %s\n", problem.c_str());
		return 1;
	}
	WordsTrie trie = *WordsTrie::from_list(words);
	WordsHouse::fill(trie, words);
	trie.notice = Files::read(from + "notice.txt").value_or("");
	trie.notice.erase(trie.notice.find_last_not_of('\n') + 1);
	if (Files::write_whole(to, trie.write())) return 0;
	std::fprintf(stderr, "DICTIONARY_FAIL cannot write %s\n", to.c_str());
	return 1;
}
