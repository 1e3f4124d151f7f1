#include "src/claw/screen/butter_hud.h"

#include "engine/base/text.h"
#include "engine/canvas/page_cover.h"
#include "src/common/games.h"
#include "src/prizes/prizes.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled;

static constexpr Color BUTTER{1.0, 0.8, 0.3};
static constexpr double GAP = 14, STATUS = 124, DECK = 470, EDGE = 76;
static constexpr double CALL_SIZE = 84, CALL_HIGH = 120, CLOCK_SIZE = 72, CHASE_SIZE = 44, CLOCK_ROOM = 400;
static constexpr int HURRY = 5;  // seconds

static double status_top() { return TopBar::top() + TopBar::HEIGHT + GAP; }

double ButterHud::top_share() { return (status_top() + STATUS + 4) / Page::size().y; }
double ButterHud::bottom_share() { return (DECK + TopBar::bottom() - 10) / Page::size().y; }

// Between the glass and the deck words hide neither the claw nor the plush. From the page's end.
static double words_end() { return DECK + TopBar::bottom() + GAP; }

ButterHud::ButterHud(Visit& visit) : Control("Hud") {
	fill();
	bar = &make<TopBar>(visit);
	bar->add_help([this]() -> FirstVisit& { return show_help(); });
	bar->set_title(Text::upper(Games::name_of(*Games::find("vuzaredadarod"))), BUTTER);
	build_status();
	build_deck(!visit.autoplay());

	call_ = &lit(add(label("", CALL_SIZE)));
	call_->place({0, Page::size().y - words_end() - CALL_HIGH, Page::WIDTH, CALL_HIGH});
	call_->set_pivot({Page::WIDTH / 2, CALL_HIGH / 2});
	call_->set_alpha(0);
}

void ButterHud::build_status() {
	Panel& strip = make<Panel>(glass(22, 16), "Status");
	strip.place({TopBar::SIDE, status_top(), Page::WIDTH - 2 * TopBar::SIDE, STATUS});
	Row& row = strip.make<Row>(18);
	Column& tries = row.make<Column>(4);
	tries.add(label("TRIES", 28, CREAM_DIM, display(), Across::LEFT));
	pips_ = &tries.make<Pips>();
	clock_ = &lit(row.add(label("--", CLOCK_SIZE)), 0.3);
	clock_->set_share(1);
	Column& won = row.make<Column>();
	won.set_pack(Fit::CENTER);
	prizes_ = &lit(won.add(label("", 40, GOLD, display(), Across::RIGHT)), 0.3);
	best_ = &won.add(label("", 30, CYAN, display(), Across::RIGHT));
	won.set_least({220, 0});
	mute(strip);
}

void ButterHud::build_deck(bool can_swap) {
	BoxStyle ground = plate(CLEAR, BUTTER.darkened(0.25), 40, 12, 0);  // the board fills it
	ground.shadow_size = 0;
	Panel& deck = make<Panel>(ground, "Deck");
	Control& board = deck.make<Veneer>();
	deck.place({18, Page::size().y - DECK - TopBar::bottom(), Page::WIDTH - 36, DECK});
	board.make<PageCover>(Rect(12, 12, Page::WIDTH - 60, DECK - 24));
	stick_hint_ = &board.add(label("STEER", 30, CREAM_DIM));
	drop_hint_ = &board.add(label("DROP", 30, CREAM_DIM));
	stick = &board.make<Stick>();
	drop = &board.make<DropButton>();
	swap_ = &UiFeel::add(board.add(button("SWAP", 72, NIGHT, 30)));
	swap_->set_acts_on_press(true);
	swap_->pressed.connect(*this, [this] { swapped(); });
	swap_->set_visible(can_swap);
	swap_->pin({0.5, 0}, {0, 14});
	set_swapped(false);
}

void ButterHud::set_swapped(bool on) {
	const double width = Page::WIDTH - 36, edge = EDGE - 18;
	const auto stand = [&](Control& widget, Label& hint, double side, bool right) {
		const double x = right ? width - side - edge : edge;
		widget.place({x, (DECK - side) / 2 + 14, side, side});
		hint.place({x, 14, side, 40});
	};
	stand(*stick, *stick_hint_, Stick::SIZE, on);
	stand(*drop, *drop_hint_, DropButton::SIZE, !on);
}

void ButterHud::make_way(const Control& card) { swap_->set_visible(!card.visible() || !card.page_rect().meets(swap_->page_rect())); }

void ButterHud::show(const ButterMachine& machine, int64_t best) {
	pips_->set_left(machine.tries);
	prizes_->set_text(filled("PRIZES  %d", machine.prizes));
	best_->set_text(filled("BEST  %d", best));
	if (machine.state == ButterMachine::AIM) {
		const int left = static_cast<int>(std::ceil(machine.aim_left));
		clock_->set_text((left < 10 ? "0:0" : "0:") + Text::of(left));
		clock_->set_font_size(CLOCK_SIZE);
		clock_->set_color(left <= HURRY ? PINK : CREAM);
	} else {
		const std::string chase = machine.chase.empty() ? "" : "CHASE: " + Text::upper(Prizes::info(machine.chase).name);
		clock_->set_text(chase);
		clock_->set_font_size(fit(display(), chase, CHASE_SIZE, CLOCK_ROOM));
		clock_->set_color(GOLD);
	}
}

void ButterHud::call(const std::string& text, const Color& color) {
	if (calling_) calling_->stop();
	TextStyle style = call_->style();
	style.size = fit(display(), text, CALL_SIZE, Page::WIDTH - 72);
	style.color = color;
	style.outline = 14;
	style.outline_color = {0.05, 0.04, 0.08, 0.85};
	style.shadow_color = color.with_alpha(0.4);
	call_->set_style(style);
	call_->set_text(text);
	call_->set_alpha(1);
	calling_ = call_->tween();
	calling_->run(0.18, [this](double share) { call_->set_scale(Vec2(lerp(1.15, 1.0, share))); }, Ease::QUAD_OUT);
	calling_->wait(1.1).to(*call_, &Control::alpha, &Control::set_alpha, 0, 0.4);
}

FirstVisit& ButterHud::show_help() {
	if (calling_) calling_->stop();
	call_->set_alpha(0);
	help_ = FirstVisit::show_on(*this, {"Steer with the stick,\nthen press DROP over a plush.",
	                                    filled("%d tries. Get a plush into the chute and it is yours.", ButterMachine::TRIES)},
	                            0);
	help_->pin_y(1, -words_end());
	return *help_;
}
