#include "src/game/top_bar.h"

#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/ui/home_button.h"
#include "src/ui/safe_area.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr double LEAST_TOP = 40, LEAST_BOTTOM = 30;

double TopBar::top() { return std::max(LEAST_TOP, SafeArea::insets().top + 10); }
double TopBar::bottom() { return std::max(LEAST_BOTTOM, SafeArea::insets().bottom + 12); }

TopBar::TopBar(Visit& visit, double home_width, double sound_width)
	: Control("TopBar"), visit_(visit), free_from_(SIDE + home_width + GAP), free_to_(Page::WIDTH - SIDE) {
	place({0, top(), Page::WIDTH, HEIGHT});
	Button& home = add(button("HOME", HEIGHT, NIGHT, 42));
	home.set_name("Home");
	home.join(HomeButton::WAY_HOME);
	home.join(Touches::ALWAYS_LIVE);
	home.set_acts_on_press(true);
	UiFeel::add(home).pressed.connect(visit, [&visit] { visit.home(); });
	squeeze(home, {home_width, HEIGHT});
	home.set_position({SIDE, 0});
	sound_ = &stand(add(sound_toggle(sound_width, 40, [this] { sound_switched(); })), sound_width);
}

Button& TopBar::stand(Button& key, double width) {
	squeeze(key, {width, HEIGHT});
	key.set_position({free_to_ - width, 0});
	free_to_ -= width + GAP;
	return UiFeel::add(key);
}

Button& TopBar::add_key(const std::string& text, double width, const Color& color, double font_size) {
	Button& key = stand(add(button(text, HEIGHT, color, font_size)), width);
	key.set_acts_on_press(true);
	return key;
}

Button& TopBar::add_help(std::function<FirstVisit&()> show) {
	Button& key = stand(add(FirstVisit::help_button(HEIGHT)), HEIGHT);
	key.pressed.connect(*this, [this, show = std::move(show)] { visit_.explained_by(show()); });
	return key;
}

Label& TopBar::set_title(const std::string& text, const Color& color, double size) {
	Label& title = add(label(text, fit(display(), text, size, room() - 8), color));
	title.place({free_from_, 0, room(), HEIGHT});
	return lit(title, 0.25);
}
