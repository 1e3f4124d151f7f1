// The word game's pages: a tin in play, what a long word gets, the pages over it, and the card at its end on a tall and a
// short phone.
#include "engine/base/clock.h"
#include "engine/ui/page.h"
#include "src/words/screen/words.h"
#include "tests/support/user_folder.h"
#include "tools/sheets/sheet.h"

namespace {

// A visit whose game stands as it is told.
struct Pantry {
	Booth& booth;
	const Vec2i page;
	Words& words;

	explicit Pantry(Booth& booth, int height = 2400) : booth(booth), page(1080, height), words(make(booth, height)) { booth.wait(0.5); }

	// Writes straight into the game, so the stage and the count on the hud have to be told by
	// hand; left() is asked once the new count is in.
	void stand(const std::array<std::string, 5>& rows, int out) {
		words.game.rows = rows;
		words.game.out = out;
		words.stage->show_state(words.game);
		words.hud->set_left(words.game.left());
	}
	void take(const std::string& name) { booth.take(name, page); }

private:
	// Static, as it runs while the Pantry is still being built. Both heights go in before the
	// screen is made, so that it finds the right page from the start.
	static Words& make(Booth& booth, int height) {
		Page::set_height(height);
		World::set_page({1080, height});
		return booth.fresh().make<Words>();
	}
};

void take_card(Booth& booth, const std::string& name, int height) {
	Pantry pantry(booth, height);
	Words& words = pantry.words;
	words.hud->close_how_to();
	// The coins grow by the same pay() that each word is listed with, so the total and the rows
	// follow one rule.
	for (const char* word : {"beasts", "biscuit", "rain", "giraffe", "cat", "stone", "tea", "garden"}) {
		words.game.eaten.push_back({word, WordsGame::pay(word), 12});
		words.game.coins += WordsGame::pay(word);
	}
	words.hud->card->tell(words.game, words.house, {.before = 120, .new_best = true});
	// A draw with a long name, beside somebody who has no score yet.
	words.hud->card->set_home({.linked = true, .heard = true, .mine = 391, .others = {{"Maximilian", 391}, {"Bo", WordsBoard::NOT_YET}}});
	words.hud->card->appear(0);
	booth.wait(0.6);
	pantry.take(name);
}

static Sheet sheet("words", [](Booth& booth) {
	const UserFolder folder;
	// Set before any screen is made, so that what depends on the day comes out alike each time.
	Clock::take("2026-03-12");
	{
		Pantry pantry(booth);
		pantry.take("first_visit");
		pantry.words.hud->close_how_to();
		pantry.stand({"beast", "ca", "", "giraffe", "zq"}, 18);
		// Counted from zero, this is the row with the giraffe.
		pantry.words.stage->beast_tapped(3);
		booth.wait(3.1);
		pantry.take("mouthful");
		pantry.words.hud->scrape->pressed();
		booth.wait(0.3);
		pantry.take("armed");
		pantry.words.hud->tin->pressed();
		booth.wait(0.3);
		pantry.take("new_tin");
		pantry.words.hud->new_tin->left();
		pantry.words.hud->held->open("Today's tin, 37 biscuits left, 12 coins.");
		booth.wait(0.3);
		pantry.take("held");
	}
	take_card(booth, "card", 2400);
	take_card(booth, "card_short", 1920);
});

}  // namespace
