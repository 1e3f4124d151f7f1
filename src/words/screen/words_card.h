#pragma once

#include "engine/ui/scroll.h"
#include "src/game/end_card.h"
#include "src/words/rules/words_board.h"
#include "src/words/rules/words_game.h"
#include "src/words/rules/words_house.h"
#include "src/words/rules/words_save.h"

// What a tin came to: its coins and how the house did, what was eaten, and what got away. What is longer than the page
// scrolls between the title and the keys.
class WordsCard : public EndCard {
public:
	// `top`: the highest that it may stand.
	WordsCard(Visit& visit, double top);

	Signal<> same_again, fresh_again;
	void tell(const WordsGame& game, const WordsHouse::Played& house, const WordsSave::Facts& facts);
	// Today's tin beside those of the other players; only after `tell` of today's.
	void set_home(const WordsBoard::Home& home);

private:
	const double top_;
	Scroll* scroll_;
	Ref<Column> content_, home_;

	void fit();
	void words(const std::vector<std::string>& words, bool own);
};
