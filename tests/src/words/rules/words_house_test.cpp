/*
 * Checks the house, which plays a whole tin by itself, and the bot that picks single moves. The
 * same tin must give the same words and score each time, so some scores are pinned as plain
 * numbers. Tests that need a small dictionary swap one in with exchange() and put the old one back
 * at their end, because it is shared with the tests after them.
 */
#include "src/words/rules/words_house.h"

#include "engine/base/clock.h"
#include "src/online/rules/rules_print.h"
#include "src/words/rules/words_bot.h"
#include "src/words/rules/words_dict.h"

#include <gmock/gmock.h>

TEST(WordsHouse, PlaysEveryTinByTheRules) {
	for (int64_t seed = 1; seed <= 200; ++seed) {
		const WordsGame game(seed);
		const WordsHouse::Played played = WordsHouse::play(game.tin);
		int64_t score = 0;
		std::string letters = game.tin;
		for (const std::string& word : played.words) {
			EXPECT_TRUE(WordsDict::is_word(word)) << word;
			score += WordsGame::pay(word);
			for (char letter : word) {
				const size_t at = letters.find(letter);
				ASSERT_NE(at, std::string::npos) << word << " needs more letters than there are";
				// A letter is taken out once it is used, so a double letter needs two of them in
				// the tin.
				letters.erase(at, 1);
			}
		}
		EXPECT_EQ(played.score, score);
		EXPECT_EQ(played, WordsHouse::play(game.tin));
	}
}

// With the dictionary as it is shipped: another score here is another season on the public board.
TEST(WordsHouse, ComesToTheSameScoreOnEveryPhone) {
	std::vector<int64_t> scores;
	for (int64_t seed : {1, 2, 3, 20261231, 20270101, 2147483646}) scores.push_back(WordsHouse::play(WordsGame(seed).tin).score);
	EXPECT_THAT(scores, testing::ElementsAre(162, 109, 130, 111, 134, 88));
}

TEST(WordsHouse, GivesUpWhereNothingFits) {
	const WordsTrie dictionary = WordsDict::exchange(*WordsTrie::from_list({"cat"}));
	const WordsHouse::Played played = WordsHouse::play(std::string(50, 'z'));
	EXPECT_TRUE(played.choked) << "five shelves and two scrapes hold 49";
	EXPECT_EQ(played.score, 0);
	EXPECT_EQ(WordsHouse::play("cat").words, std::vector<std::string>{"cat"}) << "fed when the tin is empty";
	WordsDict::exchange(dictionary);
}

TEST(WordsBot, FeedsGrowsDumpsAndScrapes) {
	using namespace WordsBot;
	const WordsTrie dictionary = WordsDict::exchange(*WordsTrie::from_list({"beast", "beasts", "cat", "cats", "dog"}));
	struct Row {
		std::array<std::string, 5> rows;
		char letter;
		int scrapes;
		Move move;
	};
	const std::string zs = "zzzzzzz";
	// X fits no word here. It goes where a dud already lies, or else onto C, which loses one
	// letter where CA would lose two; but a finished CAT is fed before a shelf is spoiled. Of
	// equal duds the first is scraped, and with no scrape left the answer is an empty move.
	for (const Row& row : {
			 Row{{"", "dog", "cat", "", ""}, 's', 2, {FEED, 1}},      // it can't grow
			 {{"beasts", "ca", "", "", ""}, 't', 2, {FEED, 0}},       // long enough
			 {{"", "cat", "", "", ""}, 's', 2, {PLACE, 1}},
			 {{"", "cat", "ca", "", ""}, 't', 2, {PLACE, 2}},
			 {{"", "cat", "ca", "z", ""}, 'x', 2, {PLACE, 3}},        // on what is a dud already
			 {{"ca", "beas", "do", "c", "ca"}, 'x', 2, {PLACE, 3}},   // the least is lost there
			 {{"cat", "beas", "do", "c", "ca"}, 'x', 2, {FEED, 0}},
			 {{zs, zs, "zzz" + zs.substr(3), zs, zs}, 'x', 1, {SCRAPE, 0}},
			 {{zs, zs, zs, zs, zs}, 'x', 0, {}},
		 }) {
		WordsGame game;
		game.rows = row.rows;
		// Nothing is out yet, so the letter at index 0 is the one in hand.
		game.tin[0] = row.letter;
		game.scrapes = row.scrapes;
		EXPECT_EQ(choose(game), row.move) << testing::PrintToString(row.rows) << row.letter;
	}
	WordsDict::exchange(dictionary);
}

TEST(WordsHouse, IsKnownToItsBoardByTheseNames) {
	// A constant renamed, added or dropped there fails here; their order doesn't count.
	std::vector<std::string> names;
	for (const auto& [name, value] : RulesPrint::script_rules("words/rules/words_house")) names.push_back(name.text());
	EXPECT_THAT(names, testing::UnorderedElementsAre("KEEP", "GAMMA", "DELTA", "SIGMA", "LAM", "HORIZON", "LOOK", "_PUT", "_FEED", "_SCRAPE"));
}
