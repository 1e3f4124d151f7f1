#pragma once

#include "src/words/pantry/pantry_stage.h"
#include "src/words/screen/words_hud.h"
#include "src/words/sound/words_sfx.h"

// Answers what one sees in the pantry with sound, a buzz and a word: a biscuit that lands, every bite, the swallow.
// What a new move cuts short is not heard any more, but the swallow and the scrape are.
class WordsFeel : public Node {
public:
	WordsFeel(WordsStage& stage, WordsHud& hud, bool buzzes);

	void play(const std::string& sound, const char* buzz);
	// What the moves that run now will come to.
	void note_landing(int row, ShelfStatus::Kind kind) { landing_.at(row) = kind; }
	void note_pay(int row, int coins) { pay_.at(row) = coins; }

	enum Hush { HEARD, CUT_SHORT, SILENT };
	// Calls something of the stage that may end other shows at once.
	template <class F>
	void hushed(Hush hush, F call) {
		const Hush before = std::exchange(hush_, std::max(hush, hush_));
		call();
		hush_ = before;
	}

private:
	WordsStage& stage_;
	WordsHud& hud_;
	WordsSfx& sfx_;
	const bool buzzes_;
	Hush hush_ = HEARD;
	std::array<ShelfStatus::Kind, WordsGame::ROWS> landing_{};
	std::array<int, WordsGame::ROWS> pay_{};

	void landed(int row, int slot);
	void bitten(int place, int letters);
	void swallowed(int row, int letters);
};
