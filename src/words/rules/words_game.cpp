/*
 * Plays a tin of letters from a seed, scores the words and turns a game into a record and back.
 * The tin follows wholly from the seed; `place` moves its next letter to a shelf, and `out` counts
 * how far it has come. `feed` and `scrape` clear a shelf, and both lean on the dictionary for what
 * is a word. `finish` closes the game, after which no move is taken. `from_dict` rebuilds the tin
 * and accepts a record only if its shelves, words, coins and scrapes agree with it.
 */
#include "src/words/rules/words_game.h"

#include "src/words/rules/words_dict.h"

#include <algorithm>
#include <cmath>

// ---- The tin

namespace {

// Mulberry32: small, and the same everywhere.
class Mulberry {
public:
	explicit Mulberry(uint32_t seed) : state_(seed) {}

	// From 0 to below `count`.
	uint32_t below(uint32_t count) { return static_cast<uint32_t>(uint64_t(next()) * count >> 32); }

private:
	uint32_t state_;

	// Unsigned 32-bit sums wrap by the rules of the language, which is what makes the numbers
	// equal on every phone.
	uint32_t next() {
		state_ += 0x6D2B79F5;
		uint32_t t = (state_ ^ state_ >> 15) * (state_ | 1);
		t = (t + (t ^ t >> 7) * (t | 61)) ^ t;
		return t ^ t >> 14;
	}
};

}  // namespace

// Only the low 32 bits of the seed count, and `tin_seed` is declared before `tin`, which is made
// from it.
WordsGame::WordsGame(int64_t seed, bool daily) : tin_seed(static_cast<uint32_t>(seed)), daily(daily), tin(make_tin(tin_seed)) {}

std::string WordsGame::make_tin(uint32_t seed) {
	Mulberry dice(seed);
	std::string tin(BASE), spicy(SPICY);
	// BASE has 48 letters, so two are drawn; taking each out of `spicy` keeps them different.
	while (tin.size() < TIN) {
		const uint32_t at = dice.below(static_cast<uint32_t>(spicy.size()));
		tin += spicy[at];
		spicy.erase(at, 1);
	}
	// Shuffles from the back, where a letter may also stay in place. Another order of draws would
	// give the seeds different tins, and records keep only the seed.
	for (uint32_t last = TIN - 1; last > 0; --last) std::swap(tin[last], tin[dice.below(last + 1)]);
	return tin;
}

// ---- Words

static bool is_letter(char c) { return c >= 'a' && c <= 'z'; }

int WordsGame::multiplier(size_t letters) {
	const auto found = MULT.find(static_cast<int>(letters));
	return found == MULT.end() ? 0 : found->second;
}

int WordsGame::pay(std::string_view letters) {
	// Must come first, as `value` throws for anything outside a to z. For "bread" the sum is 2 + 1
	// + 1 + 1 + 1 = 6, times 4 for five letters: 24.
	if (!std::ranges::all_of(letters, is_letter)) return 0;
	int sum = 0;
	for (char letter : letters) sum += value(letter);
	return sum * multiplier(letters.size());
}

ShelfStatus WordsGame::status(std::string_view letters) {
	if (letters.empty()) return {};
	const WordsTrie& trie = WordsDict::trie();
	const int node = trie.find(letters);
	if (node < 0) return {ShelfStatus::DUD};
	return {trie.pays[node] > 0 ? ShelfStatus::WORD : ShelfStatus::OPEN, trie.longers[node], trie.pays[node]};
}

// ---- Moves

bool WordsGame::can_place(int row) const { return is_row(row) && !tin_empty() && rows[row].size() < CAP; }
bool WordsGame::can_feed(int row) const { return is_row(row) && WordsDict::is_word(rows[row]); }
bool WordsGame::can_scrape(int row) const { return is_row(row) && scrapes > 0 && !rows[row].empty() && !WordsDict::is_word(rows[row]); }

bool WordsGame::place(int row) {
	if (!can_place(row)) return false;
	rows[row] += tin[out++];
	return true;
}

int WordsGame::feed(int row) { return can_feed(row) ? eat(row) : 0; }

// Doesn't check the row; `feed`, and through it `finish`, does that. The entry keeps `out`, from
// which `got_away` knows which letters were still to come.
int WordsGame::eat(int row) {
	const std::string word = std::exchange(rows[row], "");
	eaten.push_back({word, pay(word), out});
	coins += eaten.back().pay;
	if (word.size() >= SCRAPE_LEN) scrapes = std::min(scrapes + 1, MAX_SCRAPES);
	return eaten.back().pay;
}

bool WordsGame::scrape(int row) {
	if (!can_scrape(row)) return false;
	rows[row].clear();
	--scrapes;
	return true;
}

// ---- The end

bool WordsGame::stuck() const {
	// A gap, a word or a scrape would each still allow a move.
	return !tin_empty() && scrapes == 0 &&
	       std::ranges::all_of(rows, [](const std::string& row) { return row.size() == CAP && !WordsDict::is_word(row); });
}

std::vector<WordsGame::Eaten> WordsGame::finish() {
	if (over || !ended()) return {};
	choked = !tin_empty();
	const size_t before = eaten.size();
	// Before `over` is set, because `feed` refuses every row once it is.
	for (int row = 0; row < ROWS && !choked; ++row) feed(row);
	over = true;
	return {eaten.begin() + static_cast<ptrdiff_t>(before), eaten.end()};
}

// The dearest word below the node whose further letters come in this order.
static void look_further(const WordsTrie& trie, int node, std::string_view coming, std::string& word, WordsGame::Eaten& best) {
	// A node's subtree lies right behind it, and `sizes` counts the node too: with node 10 of size
	// 6 and a child 11 of size 3, the next child is 14 and the loop ends at 16.
	for (int child = node + 1; child < node + trie.sizes[node]; child += trie.sizes[child]) {
		const char letter = static_cast<char>(trie.letters[child]);
		// The earliest match leaves the most letters for the rest of the word.
		const size_t at = coming.find(letter);
		if (at == std::string_view::npos) continue;
		word += letter;
		if (trie.pays[child] > best.pay) best = {word, trie.pays[child]};
		look_further(trie, child, coming.substr(at + 1), word, best);
		word.pop_back();
	}
}

std::vector<WordsGame::Missed> WordsGame::got_away() const {
	const WordsTrie& trie = WordsDict::trie();
	std::vector<Missed> missed;
	for (const Eaten& had : eaten) {
		const int node = trie.find(had.word);
		if (node < 0) continue;
		std::string word = had.word;
		Eaten best;
		look_further(trie, node, std::string_view(tin).substr(had.at), word, best);
		if (best.pay > had.pay) missed.push_back({had.word, best.word, best.pay - had.pay});
	}
	std::ranges::stable_sort(missed, std::greater(), &Missed::gain);
	if (missed.size() > 2) missed.resize(2);
	return missed;
}

// ---- As a record

Map WordsGame::to_dict() const {
	List shelves, words;
	for (const std::string& row : rows) shelves.emplace_back(row);
	for (const Eaten& one : eaten) words.emplace_back(Map{{"w", one.word}, {"p", one.pay}, {"at", one.at}});
	return {{"seed", tin_seed}, {"daily", daily}, {"i", out}, {"rows", shelves}, {"coins", coins},
	        {"scrapes", scrapes}, {"eaten", words}, {"over", over}, {"choked", choked}};
}

namespace {

constexpr double EXACT = 9007199254740992;  // from here on reals skip whole numbers

// JSON makes reals of whole numbers.
std::optional<int64_t> whole(const Value& v, int64_t from, int64_t to) {
	const double real = v.real();
	// 12.0 passes as 12, while 12.5 is refused.
	if (!v.is(Value::INT) && !(v.is(Value::REAL) && std::abs(real) < EXACT && real == std::trunc(real))) return {};
	const int64_t number = v.whole();
	return from <= number && number <= to ? std::optional(number) : std::nullopt;
}

bool is_flag(const Map& record, const char* key) { return !record.has(key) || record[key].is(Value::FLAG); }

bool is_row_of_letters(const Value& v, size_t least) {
	const std::string text = v.text();
	return v.is(Value::TEXT) && text.size() >= least && text.size() <= WordsGame::CAP && std::ranges::all_of(text, is_letter);
}

// What was spelled with the letters of a tin: all in the order in which they came, and none used twice.
class Spelled {
public:
	explicit Spelled(std::string_view tin) : tin_(tin) {}

	// Order counts within a word, use across all calls: from "cabt" the word "cat" passes once, a
	// second "cat" fails for want of another c, and "bat" fails because no a follows the b.
	bool add(std::string_view word, size_t out) {
		const std::string_view came = tin_.substr(0, out);
		size_t from = 0;
		for (char letter : word) {
			from = came.find(letter, from);
			if (from++ == std::string_view::npos) return false;
			++used_[letter - 'a'];
		}
		for (char letter = 'a'; letter <= 'z'; ++letter)
			if (used_[letter - 'a'] > std::ranges::count(came, letter)) return false;
		return true;
	}

private:
	std::string_view tin_;
	std::array<int, 26> used_{};
};

}  // namespace

bool WordsGame::take_eaten(const Value& list) {
	int64_t last = 0;
	for (const Value& entry : list.list()) {
		const std::string word = entry["w"].text();
		// No earlier than the word before, no fewer than the word's own letters and no more than
		// are out.
		const std::optional<int64_t> at = whole(entry["at"], std::max<int64_t>(last, static_cast<int64_t>(word.size())), out);
		const int paid = pay(word);
		if (!is_row_of_letters(entry["w"], 3) || !WordsDict::is_word(word) || !whole(entry["p"], paid, paid) || !at) return false;
		eaten.push_back({word, paid, static_cast<int>(*at)});
		last = *at;
	}
	return list.is(Value::LIST);
}

// Whether the words, the shelves and the scrapes can have come of the letters that were out.
bool WordsGame::adds_up() const {
	Spelled spelled(tin);
	int64_t paid = 0;
	int letters = 0, long_words = 0;
	for (const Eaten& one : eaten) {
		if (!spelled.add(one.word, one.at)) return false;
		paid += one.pay;
		letters += static_cast<int>(one.word.size());
		long_words += one.word.size() >= SCRAPE_LEN;
	}
	for (const std::string& row : rows) {
		if (!spelled.add(row, out)) return false;
		letters += static_cast<int>(row.size());
	}
	// Letters that are neither eaten nor on a shelf were scraped, at most 7 at a time: 8 of them
	// took (8 + 6) / 7 = 2 scrapes. More may have been used, hence the `<=` below.
	const int shelves_scraped = (out - letters + CAP - 1) / CAP;  // at least
	return paid == coins && scrapes <= START_SCRAPES + long_words - shelves_scraped;
}

std::optional<WordsGame> WordsGame::from_dict(const Value& v) {
	constexpr int64_t MOST = std::numeric_limits<int64_t>::max();
	const Map& record = v.map();
	const auto seed = whole(record["seed"], -MOST, MOST), out = whole(record["i"], 0, TIN);
	const auto coins = whole(record["coins"], 0, MOST), scrapes = whole(record["scrapes"], 0, MAX_SCRAPES);
	const List& rows = record["rows"].list();
	if (!seed || !out || !coins || !scrapes || rows.size() != ROWS) return {};
	if (!is_flag(record, "daily") || !is_flag(record, "over") || !is_flag(record, "choked")) return {};
	if (!std::ranges::all_of(rows, [](const Value& row) { return is_row_of_letters(row, 0); })) return {};

	WordsGame game(*seed, record["daily"].flag());
	std::ranges::transform(rows, game.rows.begin(), [](const Value& row) { return row.text(); });
	game.out = static_cast<int>(*out);
	game.coins = *coins;
	game.scrapes = static_cast<int>(*scrapes);
	// Reads `out`, `rows`, `coins` and `scrapes`, so these are set before.
	if (!game.take_eaten(record["eaten"]) || !game.adds_up()) return {};

	game.over = record["over"].flag();
	game.choked = record["choked"].flag();
	if (game.choked && !(game.over && game.stuck())) return {};
	// Asks the dictionary and not `can_feed`, which says no to every row of a game that is over.
	// `finish` would have fed such a word, so none may stand at an end without choking.
	const bool left_standing = std::ranges::any_of(game.rows, WordsDict::is_word);
	if (game.over && !game.choked && (!game.tin_empty() || left_standing)) return {};
	return game;
}
