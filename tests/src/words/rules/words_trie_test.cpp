/*
 * Checks the word tree and the dictionary built on it. from_list() takes a sorted list and lays
 * its nodes out in flat arrays, which find() walks, write() and read() carry to a file and back,
 * and WordsHouse::fill() completes with the figures the house plays by. The last tests ask the
 * shipped dictionary for words it must know and words it must not.
 */
#include "src/words/rules/words_trie.h"

#include "src/words/rules/words_dict.h"
#include "src/words/rules/words_house.h"

#include <gmock/gmock.h>

using testing::Each;
using testing::ElementsAre;

// Takes the result without a look, so the words must already pass list_problem().
static WordsTrie trie_of(const std::vector<std::string>& words) { return *WordsTrie::from_list(words); }

TEST(WordsTrie, LaysOutAListNodeByNode) {
	const WordsTrie none = trie_of({});
	EXPECT_THAT(none.sizes, ElementsAre(1));
	EXPECT_EQ(none.word_count, 0);

	// A node stands before all that grows from it: root, C, CA, CAT, CATS, CO, COT, D, DO, DOG. A
	// size counts the node itself and all below it, so C at 1 with size 6 leads past its branch to
	// D at 7. longers counts the words that go on from a node: three from C, but one from D,
	// however many letters it still needs.
	const WordsTrie trie = trie_of({"cat", "cats", "cot", "dog"});
	EXPECT_THAT(trie.letters, ElementsAre(0, 'c', 'a', 't', 's', 'o', 't', 'd', 'o', 'g'));
	EXPECT_THAT(trie.depths, ElementsAre(0, 1, 2, 3, 4, 2, 3, 1, 2, 3));
	EXPECT_THAT(trie.sizes, ElementsAre(10, 6, 3, 2, 1, 2, 1, 3, 2, 1));
	EXPECT_THAT(trie.pays, ElementsAre(0, 0, 0, 4, 10, 0, 4, 0, 0, 4));
	EXPECT_THAT(trie.longers, ElementsAre(4, 3, 2, 1, 0, 1, 0, 1, 1, 0));
	struct Row {
		const char* text;
		int node;
	};
	// An empty text is the root, node 0. A text that leaves the tree gives -1, whether its letter
	// falls before, between or after the ones there, or goes on past a leaf.
	for (const Row& row : {Row{"", 0}, {"ca", 2}, {"cats", 4}, {"dog", 9}, {"catsup", -1}, {"b", -1}, {"ce", -1}, {"x", -1}, {"Cat", -1}})
		EXPECT_EQ(trie.find(row.text), row.node) << row.text;
}

TEST(WordsTrie, RefusesAListWithAProblem) {
	struct Row {
		std::vector<std::string> words;
		const char* problem;
	};
	for (const Row& row : {Row{{"cat", "cats"}, ""},
	                       {{"cat", "cat"}, "'cat' does not come after 'cat'"},
	                       {{"cat", "bat"}, "'bat' does not come after 'cat'"},
	                       {{"at"}, "'at' is not three to seven letters"},
	                       {{"cat", "category"}, "'category' is not three to seven letters"},
	                       {{"Cat"}, "'Cat' is not lower-case a to z"}}) {
		EXPECT_EQ(WordsTrie::list_problem(row.words), row.problem);
		// An empty problem means a good list, and from_list() must agree with that in each case.
		EXPECT_EQ(WordsTrie::from_list(row.words).has_value(), row.problem[0] == '\0');
	}
}

TEST(WordsTrie, HoldsWhatTheHouseHopesFor) {
	const std::vector<std::string> words = {"cat", "cats", "cot", "dog"};
	WordsTrie trie = trie_of(words);
	WordsHouse::fill(trie, words);
	EXPECT_EQ(trie.vocab_size, 1) << "it knows only the cat";
	// The next letter is the one wanted with chance p, else the wait goes on, and each step keeps
	// 0.88 of the worth: v = 0.88 * (p * next + (1 - p) * v), solved for v. T, A and C are 3, 4
	// and 1 of a tin's 50 letters, hence 0.06, 0.08 and 0.02. From CAT's pay of 4 that gives about
	// 1.222 at CA, 0.452 at C and 0.058 at the root.
	const double ca = 0.88 * 0.06 * 4 / (1 - 0.88 * 0.94), c = 0.88 * 0.08 * ca / (1 - 0.88 * 0.92), root = 0.88 * 0.02 * c / (1 - 0.88 * 0.98);
	EXPECT_NEAR(trie.conts[2], ca, 1e-12);
	EXPECT_NEAR(trie.conts[1], c, 1e-12);
	EXPECT_NEAR(trie.conts[0], root, 1e-12);
	// CAT itself hopes for nothing more, since CATS is not in the vocabulary.
	EXPECT_THAT(std::vector<double>(trie.conts.begin() + 3, trie.conts.end()), Each(0));
}

TEST(WordsTrie, ComesBackFromItsFileUnlessAByteIsWrong) {
	WordsTrie trie = trie_of({"cat", "cats"});
	trie.notice = "Whose list it is.";
	std::string file = trie.write();
	const std::optional<WordsTrie> read = WordsTrie::read(file);
	ASSERT_TRUE(read);
	EXPECT_EQ(read->letters, trie.letters);
	EXPECT_EQ(read->sizes, trie.sizes);
	EXPECT_EQ(read->notice, trie.notice);
	for (const size_t at : {size_t(0), size_t(70), file.size() - 1}) {
		std::string damaged = file;
		// Flipping one bit changes the byte whatever it was, so the damage is real at each place.
		damaged[at] ^= 1;
		EXPECT_FALSE(WordsTrie::read(damaged)) << at;
	}
	EXPECT_FALSE(WordsTrie::read(""));
	EXPECT_FALSE(WordsTrie::read(file.substr(0, file.size() - 1)));
}

// ---- The one that comes with the app

static std::vector<std::string> words_in(const char* text) {
	std::vector<std::string> words;
	// Each round adds an empty string and reads into it; the read that fails leaves one behind,
	// which pop_back() takes away.
	for (std::istringstream in(text); in >> words.emplace_back();) {}
	words.pop_back();
	return words;
}

TEST(WordsDict, KnowsEverydayWordsInBothSpellings) {
	for (const std::string& word : words_in(R"(
		act add age air all ant app arm art ask axe bag bat bed bee big box boy bus buy cab can car cat cow cry cup cut day den did dog dry
		ear eat egg end eye fan far fig fit fly fox fun gas get gum hat hay hen hit hot hug ice ink jam jar jet job joy key kid kit lap leg lip
		able acid army aunt baby back ball band bath bean bear beef bell bike bird bite blue boat bone book boot bowl busy cage camp card cave
		chin city clay club coat coin cold cook corn crab dark dawn desk dice duck dust easy exam farm fish frog game gift goat gold grew hair
		about above actor alarm angry apple bacon beach berry black bread brick broom bunny candy chair chalk cheek cliff clock cloud crumb daisy
		dream eagle eight fairy fence flour fruit ghost grape green happy heart honey horse house juice kneel lemon light lunch magic money music
		animal answer banana basket beaver bitten bottle branch bridge bucket butter candle carrot castle cheese cherry circle cookie donkey
		dragon famous finger flower forest friend garden guitar hammer island jacket jungle kitten ladder letter lizard monkey mother muffin
		airport another balloon bedroom bicycle biscuit blanket brother cabbage captain chicken chimney coconut diamond dolphin evening factory
		giraffe grandma holiday hundred kitchen lantern leopard library monster morning mustard penguin picture popcorn pumpkin
		colour color grey gray theatre theater centre center tyre favour pyjamas tonight unicorn emoji selfie wifi donut telly auntie bestie ramen
		corgi koi axolotl meerkat hotdog risotto cyan widget drug
		admin alps conman glugged intro joey loch refold unbox viking yurt)"))
		EXPECT_TRUE(WordsDict::is_word(word)) << word;
}

TEST(WordsDict, LeavesOutAbbreviationsNamesAndRudeWords) {
	// CATERS is the one word here that must be known: what keeps the others out may not cut it
	// too.
	for (const char* word : {"etc", "mrs", "adj", "tel", "usa", "ltd", "xyz", "qed", "monday", "james", "fuck", "shit", "cunts", "nigger", "arse", "sex", "gypsy", "wench", "ca", "hoc", "mkay", "hes", "scotchs", "kinked", "sissy", "caters"})
		EXPECT_EQ(WordsDict::is_word(word), std::string(word) == "caters") << word;
	EXPECT_NE(WordsDict::notice().find("Kevin Atkinson"), std::string::npos);
}
