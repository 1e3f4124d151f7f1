#include "src/floor/home/game_tile.h"

#include "engine/base/text.h"
#include "src/ui/ui_kit.h"

static constexpr double INSET = 12;                              // of the screen in the body
static constexpr double PAD = 14;                                // around words and figures in the picture
static constexpr double EDGE = HomeArt::BEZEL_RING + PAD;        // from the screen's edge to them
static constexpr double FOOT = 16;                               // below the words
static constexpr double TEXT_W = 422, TITLE_PX = 46, LINE_PX = 25;
static constexpr double KEY_H = 78, KEY_W = 382;

GameTile::GameTile(const Games::Game& game, const std::string& line, bool daily, const std::string& best)
	: Button("", {}, "Cabinet_" + game.id) {
	set_least({0, MIN_H});
	set_share(1);
	HomeArt::dress(*this, HomeArt::body(game.color));
	down.connect([this] { set_tint(Color(0.82, 0.82, 0.82)); });
	up.connect([this] { set_tint(WHITE); });

	screen_ = &add(HomeArt::screen(game.id));
	screen_->fill({INSET, INSET, INSET, INSET + HomeArt::BODY_KICK});
	words_ = &screen_->make<Column>(0, "Words");
	words_->fill_x(EDGE, EDGE);
	words_->pin_y(1, -FOOT);
	words_->add(HomeArt::title(Text::upper(Games::name_of(game)), TITLE_PX, TEXT_W)).set_name("Title");
	line_ = &words_->add(UiKit::label("", LINE_PX, UiKit::CREAM, UiKit::body(daily ? 700 : 500)));
	line_->set_name(daily ? "Today" : "Line");
	line_->set_cut(Label::ELLIPSIS);
	TextStyle style = line_->style();
	style.shadow_color = BLACK.with_alpha(0.6);
	style.shadow_offset = {0, 2};
	line_->set_style(style);
	line_->set_least({0, std::ceil(style.font->line_height(LINE_PX))});  // titles of a row stay level
	set_line(line);
	if (!best.empty()) add_best(game.best_caption, best);

	screen_->resized.connect([this] {
		fit_line();
		place_best();
	});
	words_->resized.connect([this] {
		screen_->set_words(words_->size().y + 8);
		place_best();
	});
}

void GameTile::add_best(const std::string& caption, const std::string& best) {
	HomeArt::Box glass = HomeArt::plate();
	glass.margins = {16, 4, 16, 6};
	best_ = &screen_->make<Panel>(glass, "Best");
	Column& column = best_->make<Column>(-6);
	caption_ = &column.add(UiKit::label(caption, 18, UiKit::CREAM_DIM, UiKit::body(700)));
	UiKit::lit(column.add(UiKit::label(best, UiKit::fit(UiKit::display(), best, 28, 240), UiKit::CYAN)));
	UiKit::mute(*best_);
	place_best();
}

// Where a key leaves little of a low picture, the figure stands by itself in its corner, clear of the title.
void GameTile::place_best() {
	constexpr double MARGIN = 18, CHIP_H = 64;
	if (!best_) return;
	const bool low = screen_->size().y - FOOT - words_->size().y < MARGIN + CHIP_H;
	caption_->set_visible(!low);
	best_->pin({1, 0}, {-MARGIN, low ? HomeArt::BEZEL_RING + 1 : MARGIN});
}

void GameTile::set_line(const std::string& text) {
	line_->set_text(text);
	line_->set_visible(!text.empty() && !key_);
	fit_line();
}

void GameTile::fit_line() {
	const double width = std::max(100.0, screen_->size().x - 2 * EDGE);
	line_->set_font_size(UiKit::fit(*line_->style().font, line_->text(), LINE_PX, width));
}

void GameTile::set_key(const std::string& text, const std::string& color) {
	if (key_ ? key_->text() == text : text.empty()) return;
	if (key_) key_->free_now();
	if (!text.empty()) {
		key_ = words_->add(HomeArt::key_button(text, KEY_H, color, 32, KEY_W));
		key_->set_name("Daily");
		key_->pressed.connect(*this, [this] { key_pressed(); });
	}
	line_->set_visible(!key_ && !line_->text().empty());
}
