/*
 * Lays the game's display over the picture and passes what it is told on to the part that shows
 * it: scoreboard, banner, ticker, gauges or buttons. Presses go the other way, out through
 * home_pressed, menu_pressed, jolt_pressed and rain_pressed. lay_out() places the parts by the
 * page's size and the camera's view of the machine, on entering and whenever that size changes.
 * Banner and ticker remember their text, so that a repeated call changes nothing, and each keeps
 * one tween, which a new text stops first.
 */
#include "src/pusher/hud/hud.h"

#include "engine/base/text.h"
#include "engine/geometry/world.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "src/pages/album/prize_tokens.h"
#include "src/prizes/prizes.h"
#include "src/pusher/hud/nudge_button.h"
#include "src/pusher/hud/pick_gauges.h"
#include "src/pusher/hud/rain_button.h"
#include "src/pusher/looks/table_look.h"
#include "src/ui/home_button.h"
#include "src/ui/safe_area.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr double TOP = 122;  // where the scoreboard hangs, with room enough
static constexpr double LEAST_SCALE = 0.7, ABOVE_ROOF = 10;
static constexpr double GAP = 18, TICKER_GAP = 8;
static constexpr double BANNER_AT = 0.36;  // of the page's height

static BoxStyle banner_ground() {
	BoxStyle made = glass(26, 26);
	made.margins.left = made.margins.right = 44;
	made.shadow_size = 12;
	return made;
}

static BoxStyle ticker_ground() {
	BoxStyle made = glass(20, 12);
	made.margins.left = made.margins.right = 20;
	made.fill.a = 0.78;
	return made;
}

Hud::Hud()
	: CanvasLayer("Hud", 5), board_(make<Scoreboard>()), banner_(make<Panel>(banner_ground())),
	  banner_text_(banner_.add(label("", 60, GOLD))), ways_(make<Row>(GAP)), charges_(make<Row>(GAP)),
	  menu_(ways_.add(button("MENU", HomeButton::SIZE.y, NIGHT, 36))), rain_(charges_.make<RainButton>()),
	  nudge_(charges_.make<NudgeButton>()), gauges_(make<PickGauges>()), ticker_(make<Panel>(ticker_ground())),
	  ticker_text_(ticker_.add(label("", 26, CREAM, body(600)))) {
	lit(banner_text_);
	mute(banner_);
	mute(ticker_);
	for (Panel* line : {&banner_, &ticker_}) {
		line->set_visible(false);
		line->set_alpha(0);
	}
	// These wait for show_menu_button(), set_rain() and set_jolt(); the home button isn't hidden
	// here.
	for (TouchButton* hidden : std::initializer_list<TouchButton*>{&menu_, &rain_, &nudge_}) hidden->set_visible(false);
	squeeze(menu_, HomeButton::SIZE);

	ways_.add(HomeButton::create(), 0).pressed.connect(*this, [this] { home_pressed(); });
	menu_.pressed.connect(*this, [this] { menu_pressed(); });
	nudge_.pressed.connect(*this, [this] { jolt_pressed(); });
	rain_.pressed.connect(*this, [this] { rain_pressed(); });
}

// ---- Where things stand

// Of the picture below; it has followed the page by the time of our frame.
static const Camera* picture_camera() {
	// Answers null while no world in the tree has a camera, or only a View does; lay_out() then
	// goes by the page alone.
	for (const World* world : World::all())
		if (world->in_tree() && world->camera() && !dynamic_cast<const View*>(world)) return world->camera();
	return nullptr;
}

void Hud::enter() { lay_out(); }

void Hud::frame(double) {
	if (Page::size() != laid_out_for_) lay_out();
}

// Everything keeps clear of where coins fall: the scoreboard hangs above the cabinet and the ticker from it,
// the gauges stand beside the glass, above the house rule's plate, and the buttons lie on the apron.
void Hud::lay_out() {
	laid_out_for_ = Page::size();
	// What holds without a camera: the page's lower end stands in for the roof, and the gauges end
	// at 0.6 of the page's height.
	double roof = laid_out_for_.y, glass_x = 0, glass_end = 0.6 * laid_out_for_.y;
	if (const Camera* camera = picture_camera()) {
		for (const Vec3& point : MachineLook::played().frame_points()) roof = std::min<double>(roof, camera->to_page(point).y);
		const Vec2 glass = camera->to_page({-Table::BED_HALF_WIDTH - Table::WALL_THICKNESS, Table::WALL_HEIGHT, Table::WALL_END_Z});
		glass_x = glass.x;
		glass_end = std::min(glass.y, camera->to_page({-TableLook::OUTER, TableLook::COUNTER_Y, TableLook::RULES_FROM_Z}).y);
	}

	// On a short page it hangs higher before it gets smaller.
	const SafeArea::Insets insets = SafeArea::insets();
	const double room = roof - ABOVE_ROOF;
	// Say the board is 200 high and the inset 40. With room 300 it hangs at min(122, 100) = 100 in
	// full size; with room 200 it can't go above 50 and shrinks to 150 / 200 = 0.75. It gets no
	// smaller than LEAST_SCALE, whatever the room.
	const double top = std::max(insets.top + 10, std::min(TOP, room - Scoreboard::SIZE.y));
	const double scale = clamped((room - top) / Scoreboard::SIZE.y, LEAST_SCALE, 1);
	board_.pin({0.5, 0}, {0, top});
	board_.set_scale(scale);
	ticker_.pin({0.5, 0}, {0, top + Scoreboard::SIZE.y * scale + TICKER_GAP});
	banner_.pin({0.5, 0}, {0, BANNER_AT * laid_out_for_.y});
	// Centred between the page's side and the glass, but at least 8 in. The height counts from the
	// page's bottom, hence the subtraction: on a page 1000 high, an end at 700 gives -300.
	gauges_.pin({0, 1}, {std::max(8.0, (glass_x - PickGauges::WIDTH) / 2), glass_end - laid_out_for_.y});
	ways_.pin({0, 1}, {HomeButton::SIDE, -insets.bottom - HomeButton::GAP});
	charges_.pin({1, 1}, {-HomeButton::SIDE, -insets.bottom - HomeButton::GAP});
}

// ---- The scoreboard

void Hud::set_bank(int64_t bank, bool pop) { board_.set_bank(bank, pop); }
void Hud::set_round(int round, int64_t collected, int64_t quota, bool pop) {
	board_.set_round(round, pop);
	board_.set_progress(collected, quota);
}
void Hud::set_squeeze(bool active) { board_.set_squeeze(active); }
void Hud::set_house_rule(const std::string& title) { board_.set_house_rule(title); }
void Hud::set_frenzy(double seconds) { board_.set_frenzy(seconds); }
void Hud::set_rush(double seconds) { board_.set_rush(seconds); }
void Hud::owe_quota() { board_.owe_quota(); }
void Hud::pay_quota() { board_.pay_quota(); }
Vec2 Hud::bank_position() const { return board_.left_center(); }
void Hud::pulse_quota(const Color& tint, double strength) { board_.pulse_left(tint, strength); }
void Hud::set_duel(const std::string& opponent) { board_.set_duel(opponent); }
void Hud::set_duel_numbers(int64_t mine, int64_t theirs, int seconds_left, double elapsed, bool pop_mine) {
	board_.set_duel_numbers(mine, theirs, seconds_left, elapsed, pop_mine);
}

// Reads the first line only, and what follows the sign there must be a prize's full name;
// otherwise the answer is an empty Id. Without a line break find() gives npos, and substr() takes
// the whole text.
static Id prize_named_in(const std::string& text) {
	static constexpr std::string_view SIGN = "PRIZE: ";
	const std::string headline = text.substr(0, text.find('\n'));
	const size_t at = headline.find(SIGN);
	if (at == std::string::npos) return {};
	const std::string name = headline.substr(at + SIGN.size());
	for (Id prize : Prizes::collection())
		if (Prizes::info(prize).name == name) return prize;
	return {};
}

void Hud::say(MessageWindow::Message message) {
	const Id prize = prize_named_in(message.text);
	// A picture that the message brought stays unless its headline names a prize.
	if (!prize.empty() && tree()) message.picture = PrizeTokens::picture(*tree(), prize);
	board_.say(std::move(message));
}

// ---- Lines over the picture

void Hud::set_banner(const std::string& text, double fades) {
	if (text == banner_says_) return;
	banner_says_ = text;
	// A fade-out left running would hide the new text at its end.
	if (banner_moves_) banner_moves_->stop();
	banner_moves_ = banner_.tween();
	if (text.empty()) {
		// `fades` counts only here. The words stay in the panel until it is gone, so that they can
		// be seen fading.
		banner_moves_->to(banner_, &Control::alpha, &Control::set_alpha, 0, fades).call([this] { banner_.set_visible(false); });
		return;
	}
	banner_text_.set_text(text);
	banner_.set_visible(true);
	// Settled with the new text first, so that the pivot is the middle of the new size and the
	// panel grows from there.
	banner_.set_pivot(Layout::settle(banner_) / 2.0f);
	if (!running()) return banner_.set_alpha(1);
	banner_.set_scale(0.8);
	banner_moves_->to(banner_, &Control::alpha, &Control::set_alpha, 1, 0.2);
	banner_moves_->together().to(banner_, &Control::scale, &Control::set_scale, Vec2(1), 0.3, Ease::BACK_OUT);
}

void Hud::set_ticker(const std::string& text) {
	if (text == ticker_says_) return;
	ticker_says_ = text;
	if (ticker_fades_) ticker_fades_->stop();
	ticker_fades_ = ticker_.tween();
	if (!text.empty()) {
		ticker_text_.set_text(text);
		// At most 26, and less for a text that would run too wide; the 40 are the panel's own
		// margins, 20 on either side.
		ticker_text_.set_font_size(fit(body(600), text, 26, Page::WIDTH - 2 * HomeButton::SIDE - 40));
		ticker_.set_visible(true);
	}
	ticker_fades_->to(ticker_, &Control::alpha, &Control::set_alpha, text.empty() ? 0 : 1, 0.4);
	if (text.empty()) ticker_fades_->call([this] { ticker_.set_visible(false); });
}

// ---- Buttons and gauges

void Hud::set_jolt(int charges) {
	nudge_.set_charges(std::max(charges, 0));
	// 0 charges leave an empty button in its place; a negative count takes it away.
	nudge_.set_visible(charges >= 0);
}

void Hud::set_rain(int charges, int coins) {
	// With coins at 0 or less the button keeps the number it had.
	rain_.set_charges(std::max(charges, 0), coins > 0 ? coins : rain_.coins());
	rain_.set_visible(charges >= 0);
}

void Hud::set_combo(int multiplier) { gauges_.set_combo(multiplier, true); }
void Hud::show_combo(bool owned) { gauges_.set_combo(gauges_.combo(), owned); }
void Hud::set_lucky(int count, int every) { gauges_.set_lucky(count, every); }
void Hud::set_catcher(int count, int size) { gauges_.set_catcher(count, size); }

void Hud::show_menu_button() { menu_.set_visible(true); }
void Hud::hide_menu_button() { menu_.set_visible(false); }
void Hud::set_menu_text(const std::string& text) { menu_.set_text(text); }
