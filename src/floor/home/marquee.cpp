#include "src/floor/home/marquee.h"

#include "engine/base/text.h"
#include "engine/tree/tree.h"
#include "engine/ui/touches.h"
#include "src/common/days.h"
#include "src/pages/update_pip.h"
#include "src/ui/ui_kit.h"

static constexpr const char* TAGLINES[] = {
	"Eight games. Nobody here is keeping score of your time.",
	"Eight games. All of them rigged, lovingly.",
	"Open late. Closes when your thumb gives out.",
	"Eight games, zero refunds, one very tired claw.",
	"Please do not tap the glass. It upsets the coins.",
	"Est. recently. Licensed by nobody in particular.",
	"Eight games and a pump that remembers you.",
	"The claw is honest. Your aim isn't.",
	"Stack it high. Gravity is taking notes.",
	"Two alike become one bigger problem.",
};

std::string Marquee::tagline(std::string_view day) { return TAGLINES[floor_mod(Days::number(day), int64_t(std::size(TAGLINES)))]; }

Marquee::Marquee(const std::string& title, const std::string& line) {
	set_name("Marquee");
	HomeArt::Box sign = HomeArt::window("marquee_sign", {0.5, 0.5}, 0);
	sign.margins = {14, 6, 14, 6};
	set_ground(sign);
	set_touch_manner(TouchManner::LETS_THROUGH);
	Column& stack = make<Column>();
	upper_ = &stack.make<HomeArt::Bulbs>(0);
	stack.add(HomeArt::marquee_title(title, 74, 700, HomeArt::SIGN_OUTLINE));
	place_ = &stack.make<MarginBox>();
	lower_ = &stack.make<HomeArt::Bulbs>(1);
	set_line(line);
}

void Marquee::pose(double seconds) {
	upper_->pose(seconds);
	lower_->pose(seconds);
}

// ---- The line

static constexpr double LINE_H = 40;        // however small a long line is written
static constexpr double MAKES_ROOM = 0.25;  // seconds

// On a strip of glass.
static std::unique_ptr<CenterBox> strip(const std::string& text) {
	HomeArt::Box glass = HomeArt::plate();
	glass.margins = {26, 2, 26, 4};
	auto made = std::make_unique<CenterBox>();
	made->set_least({0, LINE_H});
	const Font& font = UiKit::body(600);
	made->make<Panel>(glass).add(UiKit::label(text, UiKit::fit(font, text, 28, 720), UiKit::CREAM, font));
	UiKit::mute(*made);
	return made;
}

// What is higher or lower than the last one comes in while the cabinets below make room: they would jump.
void Marquee::put_up(std::unique_ptr<Control> strip) {
	const double before = place_->size().y;
	if (strip_) strip_->free_now();
	strip_ = &place_->add(std::move(strip));
	const double more = strip_->least_size().y - before;
	place_->set_margins(0);
	if (before == 0 || more == 0) return;
	strip_->tween()->run(MAKES_ROOM, [this, more](double share) {
		const double lacks = more * (1 - share) / 2;
		place_->set_margins({0, -lacks, 0, -lacks});
		strip_->set_alpha(share);
	}, Ease::QUAD_OUT);
}

void Marquee::set_line(const std::string& line) {
	line_ = line;
	message_.reset();
	if (update_.empty()) put_up(strip(line_));
}

// ---- Messages

void Marquee::frame(double delta) {
	if (!update_.empty() || away_) return;
	if (message_ && up_for_ < HOLD) return go_on(std::min(delta / tree()->time_scale, Tree::LONGEST_SEEN));
	std::optional<Message> more = next ? next() : std::nullopt;
	if (!more || !in_sight()) return;
	message_ = std::move(more);
	up_for_ = 0;
	put_up(strip(message_->text));
}

void Marquee::go_on(double seconds) {
	if (!in_sight()) return take_back();
	up_for_ += seconds;
	if (up_for_ >= READ && message_->read) std::exchange(message_->read, nullptr)();
}

// Pages keep touches from what lies behind them, and nothing on the sign takes any.
bool Marquee::in_sight() const { return !Touches::at(*tree(), strip_->page_rect().center()); }

// It is asked for again, if it still holds by then.
void Marquee::take_back() {
	if (message_ && message_->read) set_line(line_);
}

void Marquee::notice(Notice notice) {
	const bool goes = notice == Notice::PAUSED || notice == Notice::FOCUS_OUT;
	if (goes) take_back();
	if (goes || notice == Notice::RESUMED || notice == Notice::FOCUS_IN) away_ = goes;
}

// An invite holds the floor still, and lies over it.
void Marquee::running_changed() {
	if (!running()) take_back();
}

// ---- An update

void Marquee::offer_update(const std::string& version) {
	const std::string text = version.empty() ? "UPDATE READY: TAP TO INSTALL" : Text::filled("UPDATE READY %s: TAP TO INSTALL", version);
	if (std::exchange(update_, text) == text) return;
	message_.reset();
	auto box = std::make_unique<MarginBox>(Sides(60, 4, 60, 8));
	Button& key = box->add(HomeArt::key_button(text, 78, HomeArt::GOLD, 32, 760));
	key.set_name("Update");
	key.pressed.connect(*this, [this] { install(); });
	put_up(std::move(box));
	start([key = Ref<Button>(key)]() -> Flow<> {
		co_await next_frame();
		if (key) UpdatePip::tell_place("card", *key);
	});
}

void Marquee::tell_of_update(const std::string& text) {
	if (std::exchange(update_, text) == text) return;
	message_.reset();
	put_up(strip(text));
}

void Marquee::withdraw_update() {
	if (!std::exchange(update_, "").empty()) set_line(line_);
}
