/*
 * Pins the rules of a tin: how a seed makes letters, what words pay, which moves are refused, when
 * a tin ends and what a stored record must prove. Several tests write a position straight into a
 * WordsGame through standing(), make a move and look at coins and scrapes. The record tests play
 * real games, because from_dict() checks the rows and the eaten words against the seed's letters.
 */
#include "src/words/rules/words_game.h"

#include "src/words/rules/words_bot.h"
#include "src/words/rules/words_dict.h"

#include <gmock/gmock.h>

#include <functional>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Seven letters, so the shelf is full, and no word, so it can't be fed. pay() still gives it 420,
// as it goes by letters and length alone.
constexpr const char* DUD = "zzzzzzz";

// Sets rows and scrapes only; the tin, the letters out and the words eaten stay those of a new
// game, so the position need not pass as a record.
WordsGame standing(const std::array<std::string, 5>& rows, int scrapes = WordsGame::START_SCRAPES) {
	WordsGame game;
	game.rows = rows;
	game.scrapes = scrapes;
	return game;
}

std::vector<std::string> words(const std::vector<WordsGame::Eaten>& eaten) {
	std::vector<std::string> words;
	for (const WordsGame::Eaten& one : eaten) words.push_back(one.word);
	return words;
}

}  // namespace

// ---- The tin

TEST(WordsGame, EqualSeedsAreEqualTins) {
	EXPECT_EQ(WordsGame(1).tin, "rprimsefasdncliejlaoetwgsanoiedgrkeobaoenuhultiyzt");
	// The seed counts by its low 32 bits: adding 2^32 changes nothing, and -1 becomes 4294967295.
	EXPECT_EQ(WordsGame(1 + (int64_t(1) << 32)).tin, WordsGame(1).tin);
	EXPECT_EQ(WordsGame(-1).tin_seed, 4294967295);
	EXPECT_EQ(WordsGame(-1).tin, WordsGame(4294967295).tin);
}

TEST(WordsGame, LongerWordsPayMore) {
	struct Row {
		const char* word;
		int pay;
	};
	for (const Row& row : {Row{"cat", 4}, {"beasts", 49}, {DUD, 420}, {"at", 0}, {"category", 0}, {"Cat", 0}, {"c-t", 0}, {"", 0}})
		EXPECT_EQ(WordsGame::pay(row.word), row.pay) << row.word;
}

TEST(WordsGame, AShelfIsAWordTheStartOfOneOrADud) {
	EXPECT_EQ(WordsGame::status(""), ShelfStatus());
	EXPECT_EQ(WordsGame::status("xq"), (ShelfStatus{ShelfStatus::DUD}));
	EXPECT_EQ(WordsGame::status("biscui").kind, ShelfStatus::OPEN);
	EXPECT_EQ(WordsGame::status("biscui").more, 1);
	EXPECT_EQ(WordsGame::status("biscuit"), (ShelfStatus{ShelfStatus::WORD, 0, 108}));
}

// ---- Moves

TEST(WordsGame, WhatMayNotBeDoneChangesNothing) {
	WordsGame game = standing({DUD, "cat", "", "ca", ""});
	const WordsGame before = game;
	EXPECT_FALSE(game.place(0)) << "it is full";
	EXPECT_FALSE(game.place(5));
	EXPECT_FALSE(game.place(-1));
	EXPECT_EQ(game.feed(3), 0);
	EXPECT_FALSE(game.scrape(1)) << "it is a word";
	EXPECT_FALSE(game.scrape(2)) << "nothing is there";
	EXPECT_THAT(game.finish(), IsEmpty());
	EXPECT_EQ(game, before);
	EXPECT_TRUE(game.scrape(3));
	EXPECT_TRUE(game.scrape(0));
	// A letter goes back on the scraped shelf, so the refusal below comes from having no scrape
	// and not from an empty shelf.
	game.place(0);
	EXPECT_FALSE(game.scrape(0)) << "no scrape is left";
}

TEST(WordsGame, ALongWordEarnsAScrapeUpToThree) {
	struct Row {
		const char* word;
		int before, after;
	};
	for (const Row& row : {Row{"beast", 2, 2}, {"beasts", 2, 3}, {"beasts", 3, 3}, {"biscuit", 0, 1}}) {
		WordsGame game = standing({row.word}, row.before);
		EXPECT_EQ(game.feed(0), WordsGame::pay(row.word));
		EXPECT_EQ(game.scrapes, row.after) << row.word;
		EXPECT_EQ(game.coins, WordsGame::pay(row.word));
	}
}

// ---- The end

TEST(WordsGame, IsOverWhenTheShelvesAreJammedAndNothingIsLeftToScrapeWith) {
	EXPECT_FALSE(standing({DUD, DUD, DUD, DUD, DUD}, 1).ended());
	// BISCUIT fills its shelf too, but it can be fed, and that makes room.
	EXPECT_FALSE(standing({DUD, DUD, DUD, DUD, "biscuit"}, 0).ended());
	WordsGame game = standing({DUD, DUD, DUD, DUD, DUD}, 0);
	EXPECT_TRUE(game.ended());
	EXPECT_THAT(game.finish(), IsEmpty());
	EXPECT_TRUE(game.choked);
	EXPECT_FALSE(game.place(0));
}

TEST(WordsGame, TheBeastsEatWhatStandsThereWhenTheTinIsEmpty) {
	WordsGame game = standing({"ca", "cat", "", "beasts", DUD});
	game.out = WordsGame::TIN;
	EXPECT_THAT(words(game.finish()), ElementsAre("cat", "beasts"));
	EXPECT_TRUE(game.over);
	EXPECT_FALSE(game.choked);
	EXPECT_EQ(game.coins, 4 + 49);
	// Two scrapes to begin with and one more for BEASTS, which earns it here as it would in a
	// move.
	EXPECT_EQ(game.scrapes, 3);
	EXPECT_THAT(game.got_away(), IsEmpty()) << "nothing was coming any more";
}

TEST(WordsGame, TellsTheDearestWordsThatWereStillComing) {
	const WordsTrie dictionary = WordsDict::exchange(*WordsTrie::from_list({"can", "cane", "cat", "cats", "dog", "dogs", "dogz", "pan"}));
	WordsGame game;
	game.tin = "zzzzzzesznz";
	// Each entry is a word, its pay and how many letters were out when it was eaten, so it could
	// still have used the tin from that index on. CAN and DOG, eaten at 3, had the E at 6 and the
	// Z at 8 to come. The first CAT had the S at 7, the second had none, and PAN has no longer
	// word here.
	game.eaten = {{"pan", 4, 0}, {"can", 4, 3}, {"dog", 4, 3}, {"cat", 4, 6}, {"cat", 4, 8}};
	// "cane" and "cats" gain as much; "dogz" pays more than "dogs".
	EXPECT_THAT(game.got_away(), ElementsAre(WordsGame::Missed{"dog", "dogz", WordsGame::pay("dogz") - 4}, WordsGame::Missed{"can", "cane", 6}));
	WordsDict::exchange(dictionary);
}

// ---- As a record

// Plays a tin and scrapes, feeds and jams on the way.
static void play(int64_t seed, int feed_at, const std::function<void(const WordsGame&)>& look) {
	// Odd seeds are daily tins. look() sees the position before the first move, after each move
	// that was made and after finish().
	WordsGame game(seed, seed % 2);
	for (look(game); !game.ended(); look(game))
		if (!WordsBot::play(game, WordsBot::choose(game, feed_at))) break;
	game.finish();
	look(game);
}

TEST(WordsGame, EveryPositionOfATinComesBackFromItsRecord) {
	int choked = 0;
	for (int64_t seed = 1; seed <= 40; ++seed)
		play(seed, seed % 4 == 0 ? 3 : WordsBot::PATIENT, [&](const WordsGame& game) {
			const std::optional<WordsGame> back = WordsGame::from_dict(game.to_dict());
			ASSERT_TRUE(back) << seed << " after " << game.out;
			EXPECT_EQ(*back, game);
			choked += game.choked;
		});
	WordsGame jammed(3);
	// Fills the shelves from row 0 on, and scrapes or feeds the first when none has room. With no
	// word among them that takes 35 letters, and 14 more after two scrapes, so the fiftieth finds
	// no place.
	while (!jammed.stuck()) {
		int row = 0;
		while (row < 5 && !jammed.place(row)) ++row;
		if (row == 5 && !jammed.scrape(0) && jammed.feed(0) == 0) break;
	}
	jammed.finish();
	ASSERT_TRUE(jammed.choked);
	EXPECT_EQ(WordsGame::from_dict(jammed.to_dict()), jammed);
}

TEST(WordsGame, RefusesWhatNobodyCanHavePlayed) {
	// Of r p r i m s e f a s d: "rim" is eaten, and "pr", "sef", "ad" and "s" stand there.
	WordsGame game(1);
	for (int row : {0, 1, 1, 0, 0, 2, 2, 2, 3, 4, 3}) ASSERT_TRUE(game.place(row));
	ASSERT_GT(game.feed(0), 0);
	const Map good = game.to_dict();
	ASSERT_TRUE(WordsGame::from_dict(good));
	// Changes one key of a good record, so that each refusal below can be laid to that key.
	const auto with = [&](const char* key, Value value) {
		Map record = good;
		record.set(key, std::move(value));
		return WordsGame::from_dict(record).has_value();
	};
	const auto word = [](const char* word, int pay, int at) { return List{Map{{"w", word}, {"p", pay}, {"at", at}}}; };
	const int paid = WordsGame::pay("rim");

	EXPECT_TRUE(with("coins", static_cast<double>(paid))) << "as JSON has it";
	EXPECT_TRUE(with("seed", 1 + (int64_t(1) << 32)));
	struct Row {
		const char* key;
		Value value;
	};
	// Eleven letters are out: three went into RIM and eight stand on the shelves, so an i of 9
	// does not add up. FES has the letters of SEF in an order the tin did not give. RIM needed the
	// fifth letter, so it can't have been eaten with 4 out, nor at 12 when only 11 are.
	for (const Row& row : {
			 Row{"seed", "1"}, {"seed", 2}, {"seed", 1e300}, {"i", 51}, {"i", -1}, {"i", 9}, {"i", {}}, {"coins", paid + 0.5}, {"coins", paid + 1}, {"coins", -1},
			 {"scrapes", 3}, {"scrapes", -1}, {"daily", 1}, {"over", "no"}, {"choked", 0}, {"choked", true}, {"over", true},
			 {"rows", List{"", "pr", "sef", "ad", "s", ""}}, {"rows", List{"", "pr", "sef", "ad"}}, {"rows", List{"", "pr", "fes", "ad", "s"}},
			 {"rows", List{"", "pr", "sef", "ad", 5}}, {"rows", List{"", "PR", "sef", "ad", "s"}}, {"rows", List{"", "prr", "sef", "ad", "s"}},
			 {"rows", List{"", "primsefa", "", "", ""}}, {"eaten", {}}, {"eaten", List()}, {"eaten", List{5}}, {"eaten", word("rim", paid + 1, 11)},
			 {"eaten", word("rim", paid, 4)}, {"eaten", word("rim", paid, 12)}, {"eaten", word("mir", paid, 11)}, {"eaten", word("ri", paid, 11)},
		 })
		EXPECT_FALSE(with(row.key, row.value)) << row.key;
	EXPECT_FALSE(WordsGame::from_dict({}));
	EXPECT_FALSE(WordsGame::from_dict(List()));
}
