#include "src/words/screen/words_card.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "engine/ui/picture_box.h"
#include "src/common/store.h"
#include "src/game/top_bar.h"
#include "src/online/boards/board_wiring.h"
#include "src/ui/rolling_number.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"
#include "src/words/screen/tiers.h"

using namespace UiKit;
using Text::filled;
using Text::upper;

static constexpr double SPACING = 24;
static constexpr double SHARE_ABOVE = 0.4;  // of the room that it leaves free
static constexpr Color SCORE_RIM{0.25, 0.1, 0.02, 0.85};

static Label& rimmed(Label& label, double width) {
	TextStyle style = label.style();
	style.outline = width;
	style.outline_color = SCORE_RIM;
	label.set_style(style);
	return label;
}

WordsCard::WordsCard(Visit& visit, double top) : top_(top), scroll_(&column().make<Scroll>()) {
	column().set_spacing(SPACING);
	if (std::unique_ptr<Button> board = BoardWiring::key(visit, "words", 110, 44)) adopt_key(column().add(std::move(board)));
	Row& keys = column().make<Row>(16);
	const auto add = [&](const char* text, const Color& color, Signal<>& said) {
		Button& key = adopt_key(UiFeel::add(keys.add(button(text, 132, color, 40))));
		key.set_share(1);
		key.pressed.connect(*this, [&said] { said(); });
	};
	add("SAME TIN AGAIN", RED, same_again);
	add("FRESH TIN", TEAL, fresh_again);
}

// As high as what it tells, as far as there is room.
void WordsCard::fit() {
	const double room = Page::size().y - TopBar::bottom() - top_, keys = least_size().y - scroll_->least().y;
	const double height = std::min<double>(content_->least_size().y, room - keys);
	scroll_->set_least({0, height});
	pin_y(0, top_ + SHARE_ABOVE * (room - keys - height));
}

void WordsCard::tell(const WordsGame& game, const WordsHouse::Played& house, const WordsSave::Facts& facts) {
	if (content_) content_->free_now();
	Column& content = scroll_->make<Column>(SPACING);
	content_ = content;
	scroll_->set_offset(0);
	content.least_size_changed.connect(*this, [this] { fit(); });

	const int tier = tier_of(game.coins);
	content.add(label(game.choked ? "NO ROOM LEFT" : "TIN'S EMPTY", 46, CREAM_DIM));
	Column& score = content.make<Column>(-6);
	RollingNumber& coins = score.add(RollingNumber::create(170, GOLD));
	rimmed(lit(coins, 0.45), 10);
	coins.set_value(game.coins);
	lit(score.add(label(upper(WORDS_TIERS[tier].name), 72, WORDS_TIERS[tier].color.lightened(0.35))), 0.3);
	if (facts.new_best) lit(content.add(label("NEW BEST", 48, PINK)), 0.4);
	const int64_t ahead = game.coins - house.score;
	content.add(prose(ahead > 0 ? filled("You beat the house by %d.", ahead)
	                  : ahead == 0 ? "Dead level with the house." : filled("The house wins by %d.", -ahead), 44, CREAM, 600));
	if (tier + 1 < static_cast<int>(WORDS_TIERS.size()))
		content.add(prose(filled("%s starts at %d.", WORDS_TIERS[tier + 1].name, WORDS_TIERS[tier + 1].from), 34, CREAM_DIM));
	if (facts.before > 0) content.add(prose(filled("Your best on this tin was %d.", facts.before), 34, CREAM_DIM));
	home_ = content.make<Column>(18, "AtHome");
	home_->set_visible(false);

	heading("EATEN");
	std::vector<std::string> eaten;
	for (const WordsGame::Eaten& one : game.eaten) eaten.push_back(one.word);
	if (eaten.empty()) content.add(prose("Nothing. The beasts are furious.", 36));
	else words(eaten);
	const std::vector<WordsGame::Missed> got_away = game.got_away();
	if (!got_away.empty()) heading("GOT AWAY");
	for (const WordsGame::Missed& one : got_away)
		content.add(prose(filled("You fed %s. %s was coming, worth %d more.", upper(one.had), upper(one.could), one.gain), 36));
	heading(filled("THE HOUSE MADE %d", house.score));
	std::string made;
	for (const std::string& word : house.words) made += filled("%s%s\u00A0%d", made.empty() ? "" : " · ", upper(word), WordsGame::pay(word));
	content.add(prose(made.empty() ? "Nothing at all." : made, 34, CREAM_DIM));
}

void WordsCard::heading(const std::string& text) {
	Column& heading = content_->make<Column>(14);
	heading.make<ColorBox>(CREAM.with_alpha(0.16)).set_least({0, 2});
	heading.add(label(text, 34, GOLD));
	mute(heading);
}

void WordsCard::words(const std::vector<std::string>& words) {
	FlowRow& chips = content_->make<FlowRow>(Vec2(12, 12));
	const BoxStyle ground = {.fill = GOLD.with_alpha(0.16), .border = 2, .border_color = GOLD.with_alpha(0.8), .radius = 18, .margins = {20, 8, 20, 10}};
	for (const std::string& word : words) {
		Row& chip = chips.make<Panel>(ground).make<Row>(14);
		chip.add(label(upper(word), 40));
		chip.add(label(Text::of(WordsGame::pay(word)), 40, GOLD));
	}
	mute(chips);
}

// ---- At home

static void add_tile(Row& row, double width, const std::string& name, int64_t score, const std::string& note, bool leads) {
	const BoxStyle ground = {.fill = leads ? GOLD.with_alpha(0.14) : WHITE.with_alpha(0.05), .border = leads ? 3.0 : 2.0,
	                         .border_color = leads ? GOLD.with_alpha(0.9) : CREAM.with_alpha(0.22), .radius = 26, .margins = {16, 14, 16, 18}};
	Panel& tile = row.make<Panel>(ground);
	tile.set_least({width, 0});
	Column& lines = tile.make<Column>(2);
	const std::string figure = score >= 0 ? Text::of(score) : score == WordsBoard::HIDDEN ? "?" : "—";
	lines.add(label(name, fit(display(), name, 36, width - 40), leads ? CREAM : CREAM_DIM)).set_least({0, display().line_height(36)});
	Label& shown = lines.add(label(figure, fit(display(), figure, 96, width - 40), score < 0 ? CREAM.with_alpha(0.4) : leads ? GOLD : GOLD.with_alpha(0.75)));
	if (leads) rimmed(lit(shown, 0.4), 8);
	lines.add(label(note, 24, CREAM_DIM, body(700)));
	mute(tile);
}

void WordsCard::set_home(const WordsBoard::Home& home) {
	if (!home_) return;
	while (!home_->children().empty()) home_->children().back()->free_now();
	home_->set_visible(true);
	if (!Store::on() && !home.linked) home_->place_among_siblings(-1);  // nobody to be compared with: it can wait
	home_->add(label(Store::on() ? "TODAY'S TIN" : "TODAY'S TIN AT HOME", 34, GOLD));
	if (Store::on() || home.linked) {
		const double count = 1.0 + static_cast<double>(home.others.size());
		const double width = std::min(400.0, (inner_width() - SPACING * (count - 1)) / count);
		int64_t top = home.mine;
		for (const WordsBoard::Other& other : home.others) top = std::max(top, other.score);
		Row& tiles = home_->make<Row>(SPACING);
		tiles.set_pack(Fit::CENTER);
		add_tile(tiles, width, "YOU", home.mine, home.sending ? "SENDING" : "BEST TODAY", !home.others.empty() && home.mine >= 0 && home.mine == top);
		for (const auto& [name, score] : home.others)
			add_tile(tiles, width, upper(name), score, score == WordsBoard::NOT_YET ? "NOT YET" : score == WordsBoard::HIDDEN ? "HAS HAD IT" : "BEST TODAY",
			         score >= 0 && score == top);
	}
	if (!Store::on()) home_->add(prose(WordsBoard::card_line(home), 36));
}
