#include "src/words/screen/words_card.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "engine/ui/picture_box.h"
#include "src/common/store.h"
#include "src/game/top_bar.h"
#include "src/pages/boards/board_wiring.h"
#include "src/ui/rolling_number.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"
#include "src/words/screen/tiers.h"

using namespace UiKit;
using Text::filled;
using Text::upper;

static constexpr double SPACING = 20, MARGIN = 30;
static constexpr double WIDTH = Page::WIDTH - 2 * (TopBar::SIDE + MARGIN);  // of what it tells
static constexpr double SHARE_ABOVE = 0.4;  // of the room that it leaves free
static constexpr Color SCORE_RIM{0.25, 0.1, 0.02, 0.85};

static Label& rimmed(Label& label, double width) {
	TextStyle style = label.style();
	style.outline = width;
	style.outline_color = SCORE_RIM;
	label.set_style(style);
	return label;
}

// A word in cream on painted wood.
static std::unique_ptr<Panel> pill(const std::string& text, double size, const Color& color) {
	BoxStyle ground = plate(color, color.darkened(0.45), 40, 8, 18);
	ground.margins.left = ground.margins.right = 48;
	const TextStyle letters = {.size = size, .color = CREAM, .shadow_color = BLACK.with_alpha(0.35), .shadow_offset = {0, 4}};
	auto made = std::make_unique<Panel>(ground);
	made->make<Label>(text, letters).set_align(Across::CENTER);
	made->set_fit(Fit::CENTER, Fit::CENTER);
	mute(*made);
	return made;
}

WordsCard::WordsCard(Visit& visit, double top) : top_(top), scroll_(&column().make<Scroll>()) {
	set_ground(glass(30, MARGIN));
	fill_x(TopBar::SIDE, TopBar::SIDE);
	column().set_spacing(SPACING);
	if (std::unique_ptr<Button> board = BoardWiring::key(visit, "words", 110, 44)) adopt_key(column().add(std::move(board)));
	Row& keys = column().make<Row>(16);
	const auto add = [&](const char* text, const Color& color, Signal<>& said) {
		Button& key = adopt_key(UiFeel::add(keys.add(button(text, 132, color, 44))));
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

static void heading(Column& column, const std::string& text) {
	Column& heading = column.make<Column>(6);
	heading.make<ColorBox>(CREAM.with_alpha(0.16)).set_least({0, 2});
	heading.add(label(text, 34, GOLD));
	mute(heading);
}

void WordsCard::tell(const WordsGame& game, const WordsHouse::Played& house, const WordsSave::Facts& facts) {
	if (content_) content_->free_now();
	Column& content = scroll_->make<Column>(SPACING);
	content_ = content;
	scroll_->set_offset(0);
	content.least_size_changed.connect(*this, [this] { fit(); });

	const int tier = tier_of(game.coins);
	content.add(title_sign(game.choked ? "NO ROOM LEFT" : "TIN'S EMPTY", RED, 66)).set_fit(Fit::CENTER, Fit::CENTER);
	RollingNumber& coins = content.add(RollingNumber::create(150, GOLD));
	rimmed(lit(coins, 0.45), 10);
	coins.set_value(game.coins);
	content.add(pill(upper(WORDS_TIERS[tier].name), 56, WORDS_TIERS[tier].color));
	if (tier + 1 < static_cast<int>(WORDS_TIERS.size()))
		content.add(prose(filled("%s starts at %d.", WORDS_TIERS[tier + 1].name, WORDS_TIERS[tier + 1].from), 32, CREAM_DIM));
	const int64_t ahead = game.coins - house.score;
	content.add(prose(ahead > 0 ? filled("You beat the house by %d.", ahead)
	                  : ahead == 0 ? "Dead level with the house." : filled("The house wins by %d.", -ahead), 44, CREAM, 600));
	if (facts.before > 0) content.add(prose(filled("Your best on this tin was %d.", facts.before), 34, CREAM_DIM));
	if (facts.new_best) content.add(pill("NEW BEST", 44, PINK));
	home_ = content.make<Column>(18, "AtHome");
	home_->set_visible(false);

	heading(content, "EATEN");
	std::vector<std::string> eaten;
	for (const WordsGame::Eaten& one : game.eaten) eaten.push_back(one.word);
	if (eaten.empty()) content.add(prose("Nothing. The beasts are furious.", 36));
	else words(eaten, true);
	const std::vector<WordsGame::Missed> got_away = game.got_away();
	if (!got_away.empty()) heading(content, "GOT AWAY");
	for (const WordsGame::Missed& one : got_away)
		content.add(prose(filled("You fed %s. %s was coming, worth %d more.", upper(one.had), upper(one.could), one.gain), 36));
	heading(content, filled("THE HOUSE MADE %d", house.score));
	if (house.words.empty()) content.add(prose("Nothing at all.", 36));
	else words(house.words, false);
}

// The player's own shine.
void WordsCard::words(const std::vector<std::string>& words, bool own) {
	FlowRow& chips = content_->make<FlowRow>(Vec2(12, 12));
	const BoxStyle ground = {.fill = own ? GOLD.with_alpha(0.16) : WHITE.with_alpha(0.06), .border = 2,
	                         .border_color = own ? GOLD.with_alpha(0.8) : CREAM.with_alpha(0.25), .radius = 18, .margins = {20, 8, 20, 10}};
	for (const std::string& word : words) {
		Row& chip = chips.make<Panel>(ground).make<Row>(14);
		chip.add(label(upper(word), 40, own ? CREAM : CREAM_DIM));
		chip.add(label(Text::of(WordsGame::pay(word)), 40, own ? GOLD : GOLD.with_alpha(0.7)));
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
	heading(*home_, Store::on() ? "TODAY'S TIN" : "TODAY'S TIN AT HOME");
	if (Store::on() || home.linked) {
		const double count = 1.0 + static_cast<double>(home.others.size());
		const double width = std::min(400.0, (WIDTH - SPACING * (count - 1)) / count);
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
