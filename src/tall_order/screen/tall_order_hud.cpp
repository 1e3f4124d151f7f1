#include "src/tall_order/screen/tall_order_hud.h"

#include "engine/base/text.h"
#include "engine/tree/tween.h"
#include "engine/ui/page.h"
#include "src/tall_order/rules/tall_order_words.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled;

static constexpr double STRIP_HEIGHT = 92, STRIP_GAP = 14, SCORE_WIDTH = 360;
static constexpr double HELP_DOWN = 0.4, INVITATION_DOWN = 0.74;  // shares of the page
static constexpr double PULSE = 0.7, FAINT = 0.35;
static const std::vector<std::string> HOW_TO = {"Tap anywhere to stop the sliding row. Whatever hangs over the edge falls off.",
                                                "Twenty rows wins the plush. At row twelve you can take a thousand and go."};

double TallOrderHud::bottom() { return TopBar::top() + TopBar::HEIGHT + STRIP_GAP + STRIP_HEIGHT; }

TallOrderHud::TallOrderHud(Visit& visit) : Control("Hud"), visit_(visit) {
	fill();
	bar = &make<TopBar>(visit);
	help_ = &bar->add_help([this]() -> FirstVisit& { return show_help(); });
	score_ = &lit(add(label("0", 84)), 0.3);
	score_->place({(Page::WIDTH - SCORE_WIDTH) / 2, TopBar::top() - 8, SCORE_WIDTH, TopBar::HEIGHT + 16});

	BoxStyle ground = glass(22, 14);
	ground.margins.left = ground.margins.right = 30;
	Panel& strip = make<Panel>(ground, "Strip");
	strip.place({TopBar::SIDE, bottom() - STRIP_HEIGHT, Page::WIDTH - 2 * TopBar::SIDE, STRIP_HEIGHT});
	Row& figures = strip.make<Row>(20);
	row_ = &figures.add(label("", 40, GOLD, display(), Across::LEFT));
	best_ = &figures.add(label("", 40, CYAN, display(), Across::RIGHT));
	for (Label* figure : {row_, best_}) figure->set_share(1);
	mute(strip);
	pops = &make<Pops>();
}

void TallOrderHud::show(const TallOrderGame& game, int64_t best) {
	const bool over = game.state == game.OVER;
	score_->set_text(Text::of(game.score));
	score_->set_color(game.minor_at_risk() ? PINK : CREAM);
	row_->set_text(filled("ROW %d / %d", game.height, game.TOP));
	best_->set_text(filled("BEST %d", std::max(best, over ? game.score : 0)));
	help_->set_visible(!visit_.autoplay() && (game.height == 0 || over));
	if (help_card_ && game.height > 0) help_card_->close();
}

static std::string order_lines(const TallOrderSave& save, const std::string& day) {
	const int64_t streak = save.day_streak_on(day);
	return TallOrderWords::todays_order(save, day) + (streak >= 2 ? filled("\n%d DAYS RUNNING", streak) : "");
}

void TallOrderHud::invite(const TallOrderSave& save, const std::string& day) {
	Column& invitation = make<Column>(6, "Invitation");
	invitation_ = invitation;
	invitation.fill_x();
	invitation.pin_y(0, INVITATION_DOWN * Page::size().y);
	Label& hint = invitation.add(label("TAP ANYWHERE TO STACK", 40));
	hint.tween()->to(hint, &Control::alpha, &Control::set_alpha, FAINT, PULSE).to(hint, &Control::alpha, &Control::set_alpha, 1, PULSE).repeat();
	Label& order = invitation.add(label("", 36));
	for (Label* line : {&hint, &order}) {
		TextStyle style = line->style();
		style.outline = 10;
		style.outline_color = INK;
		line->set_style(style);
	}
	order_ = order;
	tell_order(save, day);
}

void TallOrderHud::tell_order(const TallOrderSave& save, const std::string& day) {
	if (!order_) return;
	order_->set_text(order_lines(save, day));
	order_->set_color(save.order_done_on(day) ? GOLD : CREAM);
}

void TallOrderHud::invited() {
	if (invitation_) invitation_->free();
	invitation_ = nullptr;
}

// Over the card of a game that ended, too.
FirstVisit& TallOrderHud::show_help() {
	help_card_ = FirstVisit::show_on(*parent(), HOW_TO, HELP_DOWN * Page::size().y);
	return *help_card_;
}
