/*
 * Builds the end card once with empty texts, then fills it for a finished game. The constructor
 * stacks the lines and keys in one column and keeps pointers to those that change. tell() writes
 * them from the table and the prepared end lines, and calls stand() last, because the card's
 * height depends on what was just filled in.
 */
#include "src/jar/screen/jar_card.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "src/game/visit.h"
#include "src/jar/look/jar_glass.h"
#include "src/pages/boards/board_wiring.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr double COUNTS_AFTER = 0.75;  // seconds: it can be seen then

JarCard::JarCard(Visit& visit) {
	Column& lines = column();
	// The size is worked out from this sentence, not from the title that tell() sets later.
	title_ = &lines.add(label("", fit(display(), "THE LID WILL NOT CLOSE", 60, inner_width()), JarGlass::BRASS));
	score_ = &lines.add(RollingNumber::create(150, CREAM));
	lit(*score_, 0.3);
	score_->set_form(Text::grouped);
	best_ = &lines.add(label("", 46, CYAN));
	beast_ = &lines.make<JarTokenView>();
	beast_->set_least({0, 250});
	biggest_ = &lines.add(label("", 42, GOLD));
	note_ = &lines.add(prose("", 40));
	note_->set_wrap(true);
	note_->set_least({0, 110});
	add_key("AGAIN", 150, GOLD, 60).pressed.connect(*this, [this] { again(); });
	if (std::unique_ptr<Button> board = BoardWiring::key(visit, "jar")) adopt_key(lines.add(std::move(board)));
	add_home(visit);
}

void JarCard::tell(const JarTable& table, const JarKeep::EndLines& end) {
	title_->set_text(end.title);
	score_->set_value(0);
	// The score is captured by value, so the count ends at this game's result whatever the table
	// holds by then.
	tween()->wait(COUNTS_AFTER).call([this, score = table.score] { score_->set_value(score, true); });
	best_->set_text(end.best);
	best_->set_color(end.new_best ? PINK : CYAN);
	// A biggest below 0 means that there is no beast to show; the tier is still held to 0, so the
	// hidden view keeps a valid one.
	beast_->set_visible(table.biggest >= 0);
	beast_->set_tier(std::max(0, table.biggest));
	biggest_->set_text(end.biggest);
	set_note(end.note);
	stand();
}

// Below the best score, which it would cut through, unless the page is too short for that.
void JarCard::stand() {
	constexpr double DOWN = 0.24, BELOW = 24;
	shrink();
	// On a page 1600 high, a card of 1300 would start at 384 and run over the foot, so it starts
	// at 1600 - 24 - 1300 = 276.
	pin_y(0, std::min(DOWN * Page::size().y, Page::size().y - BELOW - size().y));
}
