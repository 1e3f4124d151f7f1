#include "src/words/screen/coach.h"

#include "engine/base/text.h"

#include <algorithm>

using Text::filled;
using Text::upper;
using Text::word_for;

static std::string dud(const std::string& letters) { return filled("No word starts with %s. That shelf is a dud.", upper(letters)); }

std::string Coach::placed(const std::string& letters, const ShelfStatus& status) {
	const std::string word = upper(letters);
	if (status.kind == ShelfStatus::DUD) return dud(letters);
	if (status.kind == ShelfStatus::OPEN) return filled("%s can still become %d %s.", word, status.more, word_for(status.more, "words"));
	if (status.more == 0) return filled("%s pays %d and can't grow. Feed the beast.", word, status.pay);
	return filled("%s pays %d. %d longer %s still %s.", word, status.pay, status.more, word_for(status.more, "words"),
	              status.more == 1 ? "fits" : "fit");
}

std::string Coach::fed(const WordsGame::Eaten& word, bool earned_scrape) {
	return filled("%s eaten for %d.", upper(word.word), word.pay) + (earned_scrape ? " Six letters or more earns a scrape." : "");
}

std::string Coach::left(const WordsGame& game) { return Text::counted(game.left(), "biscuits") + " left in the tin."; }

std::string Coach::no_room(const WordsGame& game) {
	const bool room = std::ranges::any_of(game.rows, [](const std::string& row) { return row.size() < WordsGame::CAP; });
	return room ? "That shelf is full." : "Every shelf is full. Feed a beast or scrape a shelf.";
}

std::string Coach::no_word(const std::string& letters, const ShelfStatus& status) {
	if (letters.empty()) return "Nothing on that shelf to eat.";
	return status.kind == ShelfStatus::DUD ? dud(letters) : filled("%s isn't a word yet.", upper(letters));
}

std::string Coach::no_scrape(const std::string& letters) {
	return letters.empty() ? "Nothing on that shelf to scrape." : filled("%s is a word. Feed it to the beast instead.", upper(letters));
}

std::string Coach::tin_name(const WordsGame& game, int64_t today) {
	static constexpr const char* MONTHS[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
	if (!game.daily) return "A fresh tin";
	if (game.tin_seed == today) return "Today's tin";
	const uint32_t month = game.tin_seed / 100 % 100;
	return month >= 1 && month <= 12 ? filled("The tin of %d %s", game.tin_seed % 100, MONTHS[month - 1]) : "An old tin";
}

std::string Coach::tin_sign(const WordsGame& game, int64_t today) {
	const std::string name = upper(tin_name(game, today));
	for (std::string_view article : {"A ", "THE "})
		if (name.starts_with(article)) return name.substr(article.size());
	return name;
}
