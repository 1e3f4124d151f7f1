/*
 * Builds one line of a standings list straight into the caller's node: a place, a name that takes
 * the spare width and is cut with an ellipsis, and the score above an optional caption. add() asks
 * disc() for a badge only when the place is above 0.
 */
#include "src/pages/service/score_row.h"

#include "engine/base/text.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr double DISC = 76;

std::unique_ptr<Panel> ScoreRow::disc(int64_t place) {
	const bool first = place == 1;
	auto made = std::make_unique<Panel>(first ? plate(GOLD, LIP, DISC / 2, 4, 0) : plate(NIGHT, NIGHT.darkened(0.42), DISC / 2, 4, 0));
	made->set_least({DISC, DISC});
	made->set_fit(Fit::FILL, Fit::CENTER);
	made->set_touch_manner(TouchManner::LETS_THROUGH);
	const std::string text = std::to_string(place);
	// Four digits and more start from the smaller size. The text gets 76 - 14 = 62 units, which
	// keeps it off the rim.
	made->add(label(text, fit(display(), text, place < 1000 ? 36 : 26, DISC - 14), first ? INK : CREAM));
	return made;
}

void ScoreRow::add(Node& list, const Entry& entry) {
	Row& row = list.make<Row>(20, entry.own ? "OwnRow" : "Row");
	if (entry.place > 0) row.add(disc(entry.place));
	Label& name = row.add(label(Text::upper(entry.name), 40, entry.place == 1 ? GOLD : CREAM, display(), Across::LEFT));
	name.set_share(1);
	name.set_cut(Label::ELLIPSIS);
	Column& reached = row.make<Column>(-6);
	reached.set_pack(Fit::CENTER);
	lit(reached.add(label(entry.score, 42, CYAN, display(), Across::RIGHT)), 0.25);
	if (!entry.caption.empty()) reached.add(label(entry.caption, 26, CREAM_DIM, body(600), Across::RIGHT));
}
