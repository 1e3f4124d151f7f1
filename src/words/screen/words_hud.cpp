#include "src/words/screen/words_hud.h"

#include "engine/base/text.h"
#include "engine/tree/tween.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/ui/home_art.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"
#include "src/words/rules/words_game.h"

using namespace UiKit;
using Text::filled;

static constexpr double SIDE = TopBar::SIDE, GAP = 14, WIDTH = Page::WIDTH - 2 * SIDE;
static constexpr double STRIP_HEIGHT = 126, COACH_HEIGHT = 116, SCRAPE_HEIGHT = 132, SCRAPE_WIDTH = 330;
static constexpr double COACH_SIZE = 36, COACH_LEAST = 26, COACH_MARGIN = 15;
static const std::vector<std::string> HOW_TO = {"Tap a shelf to drop the biscuit in your hand on it. Each shelf spells left to right.",
                                                "Tap a shelf's beast to feed it the word. Longer words pay far more, and there is no clock."};

static double strip_top() { return TopBar::top() + TopBar::HEIGHT + GAP; }
static double scrape_top() { return Page::size().y - TopBar::bottom() - SCRAPE_HEIGHT; }
static double coach_top() { return scrape_top() - GAP - COACH_HEIGHT; }

double WordsHud::top_share() { return (strip_top() + STRIP_HEIGHT + 12) / Page::size().y; }
double WordsHud::bottom_share() { return (Page::size().y - coach_top() + 10) / Page::size().y; }

WordsHud::WordsHud(Visit& visit) : Control("Hud") {
	fill();
	build_strip();
	build_foot();
	std::vector<Control*> figures;
	for (const auto& child : children()) figures.push_back(dynamic_cast<Control*>(child.get()));
	praise_ = &make<Control>("Praise");
	praise_->fill();

	ColorBox& dim = make<ColorBox>(Color(0.03, 0.02, 0.05, 0.5), "Dim");
	dim.fill({0, TopBar::top() + TopBar::HEIGHT + 8, 0, 0});
	dim.set_visible(false);
	dim.join(Touches::PLAYS_ON);  // the card's keys know by themselves when they answer
	Control& pages = make<Control>("Pages");
	pages.fill();
	card = &pages.make<WordsCard>(visit, strip_top());
	// What the card would cut through is put away.
	const auto card_stands = [this, &dim, figures] {
		dim.set_visible(card->visible());
		for (Control* one : figures) one->set_visible(!card->visible() || !card->rect().meets(one->rect()));
	};
	card->visibility_changed.connect(dim, card_stands);
	card->resized.connect(dim, card_stands);
	new_tin = &pages.make<NewTinPage>();
	held = &pages.make<HeldPage>();

	bar = &make<TopBar>(visit);
	bar->add_help([this]() -> FirstVisit& { return show_how_to(); });
	tin = &bar->add_key("", bar->room(), TIN_RED);
	tin->set_name("Tin");
	tin->set_acts_on_press(false);
}

// ---- Building

void WordsHud::build_strip() {
	Panel& strip = make<Panel>(glass(22, 12), "Strip");
	strip.place({SIDE, strip_top(), WIDTH, STRIP_HEIGHT});
	Row& figures = strip.make<Row>();
	const auto stand = [&](const std::string& caption, std::unique_ptr<Label> figure, Label** captioned = nullptr) {
		Column& column = figures.make<Column>(-8);
		column.set_share(1);
		Label& above = column.add(label(caption, 26, CREAM_DIM));
		if (captioned) *captioned = &above;
		return &column.add(std::move(figure));
	};
	coins_ = static_cast<RollingNumber*>(stand("COINS", RollingNumber::create(62, GOLD)));
	left_ = &lit(*stand("IN THE TIN", label("50", 62)), 0.3);
	house_ = stand("TO BEAT", label("0", 62, PINK), &house_caption_);
	mute(strip);
}

void WordsHud::build_foot() {
	scrape = &UiFeel::add(add(button("SCRAPE ×2", SCRAPE_HEIGHT, TEAL, 46)));
	scrape->set_name("Scrape");
	scrape->set_acts_on_press(true);
	squeeze(*scrape, {SCRAPE_WIDTH, SCRAPE_HEIGHT});
	scrape->set_position({SIDE, scrape_top()});
	const double from = SIDE + SCRAPE_WIDTH + 16;
	build_ladder({from, scrape_top(), SIDE + WIDTH - from, SCRAPE_HEIGHT});

	Control& said = make<Control>();
	said.place({SIDE, coach_top(), WIDTH, COACH_HEIGHT});
	Panel& ground = said.make<Panel>(BoxStyle{.fill = {0.06, 0.04, 0.09, 0.78}, .border = 2, .border_color = CREAM.with_alpha(0.2), .radius = 26});
	ground.fill();
	mute(ground);
	coach_ = &said.add(prose("", COACH_SIZE, CREAM, 520));
	coach_->set_name("Coach");
	coach_->place(Sides(28, COACH_MARGIN, 28, COACH_MARGIN).inside({0, 0, WIDTH, COACH_HEIGHT}));
}

void WordsHud::build_ladder(const Rect& place) {
	Panel& panel = make<Panel>(glass(22, 12), "Ladder");
	panel.place(place);
	Column& column = panel.make<Column>(6);
	column.add(label("LONGER WORDS PAY MORE", 24, CREAM_DIM));
	Row& chips = column.make<Row>(8);
	chips.set_share(1);
	const double width = (place.size.x - 24 - 8 * 4) / 5 - 12;
	for (const auto& [letters, times] : WordsGame::MULT) {
		const std::string text = filled("%d ×%d", letters, times);
		ladder_.push_back(&chips.add(label(text, fit(display(), text, 36, width))));
		ladder_.back()->set_share(1);
	}
	mute(panel);
	light_ladder(0);
}

// ---- Figures

void WordsHud::set_tin(const std::string& name) {
	const Vec2 size = tin->least();
	tin->set_text(name);
	tin->set_font_size(fit(display(), name, 40, size.x - 44));
	squeeze(*tin, size);
}

void WordsHud::set_left(int count) { left_->set_text(Text::of(count)); }

void WordsHud::set_house(int64_t score, bool beaten) {
	house_caption_->set_text(beaten ? "BEATEN" : "TO BEAT");
	house_caption_->set_color(beaten ? GOLD : CREAM_DIM);
	house_->set_text(Text::of(score));
	house_->set_color(beaten ? GOLD : PINK);
	lit(*house_, 0.35);
}

void WordsHud::set_scrapes(int count, bool armed) {
	const Color fill = armed ? GOLD : count > 0 ? TEAL : Color(0.2, 0.19, 0.25);
	scrape->set_text(filled("SCRAPE ×%d", count));
	set_face(*scrape, plate(fill, armed ? LIP : fill.darkened(0.42)));
	squeeze(*scrape, {SCRAPE_WIDTH, SCRAPE_HEIGHT});
	scrape->set_style(HomeArt::key_text(armed ? HomeArt::GOLD : HomeArt::TEAL, scrape->style().size));
	for (Button::State state : {Button::REST, Button::PRESSED}) scrape->set_text_color(state, armed ? INK : count > 0 ? CREAM : CREAM_DIM);
}

void WordsHud::light_ladder(int letters) {
	const int lit = letters - WordsGame::MULT.begin()->first;
	for (int i = 0; i < static_cast<int>(ladder_.size()); ++i) {
		const bool on = i == lit;
		ladder_[i]->set_ground(BoxStyle{.fill = on ? GOLD : WHITE.with_alpha(0.07), .border = 2, .border_color = on ? CREAM : GOLD.with_alpha(0.35), .radius = 14});
		ladder_[i]->set_color(on ? INK : CREAM);
	}
}

// ---- What is said

// As large as it fits. The same line again is seen to be said again.
void WordsHud::say(const std::string& line) {
	if (line != coach_->text()) {
		coach_->set_text(line);
		double size = COACH_SIZE;
		for (coach_->set_font_size(size); size > COACH_LEAST && coach_->lines().size().y > COACH_HEIGHT - 2 * COACH_MARGIN;) coach_->set_font_size(size -= 2);
	}
	if (flash_) flash_->stop();
	coach_->set_tint({1, 0.95, 0.75, 0.4});
	flash_ = tween();
	flash_->to(*coach_, &Control::tint, &Control::set_tint, WHITE, 0.18, Ease::QUAD_OUT);
}

void WordsHud::float_pay(const Vec2& at, int coins, bool big) {
	const TextStyle letters = {.size = big ? 96.0 : 74.0, .color = GOLD, .outline = 12, .outline_color = {0.22, 0.09, 0.02, 0.92}};
	Label& pay = lit(praise_->make<Label>(filled("+%d", coins), letters), 0.55);
	constexpr double ASIDE = 12;  // from the page's edges
	const Vec2 size = pay.least_size(), from(clamped(at.x - size.x / 2, ASIDE, Page::WIDTH - ASIDE - size.x), at.y - size.y / 2);
	pay.set_position(from);
	pay.set_pivot(size / 2.0f);
	pay.set_scale(0.55);
	pay.tween()->to(pay, &Control::scale, &Control::set_scale, Vec2(1), 0.24, Ease::BACK_OUT);
	pay.tween()->to(pay, &Control::position, &Control::set_position, from - Vec2(0, 170), 1, Ease::QUAD_OUT);
	pay.tween()->wait(0.7).to(pay, &Control::alpha, &Control::set_alpha, 0, 0.35).call([&pay] { pay.free(); });
}

void WordsHud::banner(const std::string& text, const Color& color) {
	if (banner_) banner_->free_now();
	Panel& sign = praise_->add(title_sign(text, color, 78));
	banner_ = sign;
	sign.pin({0.5, 0.38});
	sign.set_pivot(sign.least_size() / 2.0f);
	sign.set_scale(0.45);
	sign.set_angle(-0.07);
	std::shared_ptr<Tween> show = sign.tween();
	show->to(sign, &Control::scale, &Control::set_scale, Vec2(1), 0.3, Ease::BACK_OUT);
	show->together().to(sign, &Control::angle, &Control::set_angle, -0.025, 0.3);
	show->wait(0.8).to(sign, &Control::alpha, &Control::set_alpha, 0, 0.3).call([&sign] { sign.free(); });
}

// Over the figures, which can wait: every shelf is seen.
FirstVisit& WordsHud::show_how_to() {
	how_to_ = FirstVisit::show_on(*this, HOW_TO, strip_top());
	how_to_->set_least({WIDTH, 0});
	how_to_->set_position({SIDE, strip_top()});
	return *how_to_;
}

bool WordsHud::close_how_to() {
	if (!FirstVisit::is_up(how_to_)) return false;
	how_to_->close();
	return true;
}
