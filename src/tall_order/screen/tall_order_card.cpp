#include "src/tall_order/screen/tall_order_card.h"

#include "engine/base/text.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "src/game/visit.h"
#include "src/pages/album/prize_tokens.h"
#include "src/pages/boards/board_wiring.h"
#include "src/prizes/prizes.h"
#include "src/tall_order/rules/tall_order_words.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled;

static constexpr double SHORT_PAGE = 2300;  // where a high card would leave the tower no room
static constexpr double TOKEN = 200, TOKEN_GAP = 20;

bool WonPlush::is_rise() const { return AlbumSets::finish_for(count) > AlbumSets::finish_for(before); }

TallOrderCard::TallOrderCard(Visit& visit) {
	FlowRow& head = column().make<FlowRow>(Vec2(40, 16));
	headline_ = &head.add(label("", fit(display(), "ORDER CANCELLED", 64, inner_width())));
	score_ = &lit(head.add(label("", 140)), 0.3);
	Row& figures = column().make<Row>();
	height_ = &figures.add(label("", 44, GOLD, display(), Across::LEFT));
	best_ = &figures.add(label("", 44, CYAN, display(), Across::RIGHT));
	for (Label* figure : {height_, best_}) figure->set_share(1);
	prize_ = &column().make<Row>(TOKEN_GAP, "Prize");
	verdict_ = &column().add(prose("", 38));
	set_ledger({});
	house_ = &column().make<HouseLine>(visit, BOARD, "You are the house board for now. Nobody else has stacked.");
	add_key("AGAIN", 150, GOLD, 60).pressed.connect(*this, [this] { again(); });
	if (auto board = BoardWiring::key(visit, BOARD)) adopt_key(column().add(std::move(board)));
	add_home(visit);
}

double TallOrderCard::foot() { return Layout::settle(*this).y + 2 * SIDE; }

void TallOrderCard::tell(const TallOrderGame& game, const TallOrderSave& save, const TallOrderSave::Facts& facts, const WonPlush& won) {
	const bool topped = game.reason == game.TOPPED;
	headline_->set_text(TallOrderWords::headline(game));
	headline_->set_color(game.reason == game.MISS ? PINK : GOLD);
	score_->set_text(Text::of(game.score));
	height_->set_text(Text::counted(game.height, "ROWS"));
	best_->set_text(facts.new_best ? "NEW BEST" : filled("BEST  %d", save.best));
	best_->set_color(facts.new_best ? PINK : CYAN);
	verdict_->set_text(TallOrderWords::verdict(game, save.games));
	tell_records(facts);
	prize_->set_visible(topped && !won.id.empty());
	if (prize_->visible()) show_prize(won);
	tighten(topped && Page::size().y < SHORT_PAGE);
	// The winning tower stands above it; any other end is told in the middle.
	if (topped) pin_y(1, -SIDE);
	else pin_y(0.5);
}

void TallOrderCard::tell_records(const TallOrderSave::Facts& facts) {
	std::vector<Line> lines;
	for (const auto& [text, proud] : TallOrderWords::ledger(facts)) lines.push_back({text, proud ? GOLD : CREAM});
	set_ledger(lines);
}

void TallOrderCard::keep_whole(const std::vector<Vec2>& lines) {
	constexpr double FREE = 14, STEP = 4, MOST = 72;  // pixels
	const double high = Layout::settle(*this).y, top = (Page::size().y - high) / 2;
	auto cuts = [&](double edge) {
		return std::ranges::any_of(lines, [&](const Vec2& line) { return edge > line.x - FREE && edge < line.y + FREE; });
	};
	for (double down = 0; down <= MOST; down += STEP)
		if (!cuts(top + down) && !cuts(top + down + high)) return pin_y(0.5, down);
}

// Headline and score side by side, and no joke.
void TallOrderCard::tighten(bool on) {
	headline_->set_least({on ? 0 : inner_width(), 0});
	TextStyle style = score_->style();
	style.size = on ? 110 : 140;
	score_->set_style(style);
	verdict_->set_visible(!on);
}

void TallOrderCard::show_prize(const WonPlush& won) {
	while (!prize_->children().empty()) prize_->children().back()->free_now();
	const Prizes::Info plush = Prizes::info(won.id);
	const int finish = won.count > 0 ? AlbumSets::finish_for(won.count) : AlbumSets::GOLD_FINISH;
	prize_->make<PrizeToken>(won.id, TOKEN, finish);
	Column& words = prize_->make<Column>(8);
	words.set_share(1);
	words.set_pack(Fit::CENTER);
	const std::string title = TallOrderWords::prize_title(plush.name, won.count, won.before);
	words.add(label(title, fit(display(), title, 44, inner_width() - TOKEN - TOKEN_GAP), GOLD, display(), Across::LEFT));
	words.add(prose(TallOrderWords::prize_line(won.count, plush.blurb), 32, CREAM, 500, Across::LEFT));
}
