/*
 * Assembles a page from top to bottom in the column that the host's begin() returns. Pieces that
 * pass through enters() are also noted in order, and show() hands that list to the host, so it has
 * to be called last. The title is added without being noted.
 */
#include "src/pages/service/service_page.h"

#include "src/ui/home_art/screen.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr double PICTURE_H = 380;

ServicePage::ServicePage(Screens& host, const std::string& title, Action back, bool with_home, double title_size)
	: host_(host), pieces_(host.begin(with_home)) {
	pieces_.add(page_title(title, title_size));
	if (back) host.set_back(std::move(back));
}

Column& ServicePage::glass(double spacing) { return Screens::column(enters(Screens::panel(pieces_, UiKit::glass(28, 34))), spacing); }

Column& ServicePage::cream(double spacing) {
	return Screens::column(enters(Screens::panel(pieces_, plate(CREAM, LIP, 34, 10, 30))), spacing);
}

void ServicePage::picture(const std::string& line) {
	const HomeArt::ScreenArt& art = HomeArt::screen_art("pusher");
	Panel& screen = enters(Screens::panel(pieces_, HomeArt::window("screen_pusher", art.focus.middle, 16)));
	screen.set_least({0, PICTURE_H});
	if (line.empty()) return;
	Control& sign = screen.add(HomeArt::marquee_title(line, 76, WIDTH - 60));
	sign.set_fit(Fit::FILL, Fit::END);
}

void ServicePage::say(const std::string& text) { glass().add(prose(text, 38)); }

Button& ServicePage::key(const std::string& text, const char* color, Action press, bool large) {
	// key_in() only adds the button; the entrance is added here. Keys inside a row or grid come in
	// with their parent instead.
	return enters(key_in(pieces_, text, color, std::move(press), large ? 156 : 116));
}

Button& ServicePage::key_in(Node& parent, const std::string& text, const char* color, Action press, double height, double width) {
	// The height picks the text size: 156 gives 60, 116 gives 46. A key of the default width
	// leaves 840 for its text.
	Button& key = parent.add(HomeArt::key_button(text, height, color, height > 120 ? 60 : 46, width - 60));
	if (press) key.pressed.connect(host_, std::move(press));
	return key;
}
