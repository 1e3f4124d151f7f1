#include "src/pages/boards/board_cover.h"

#include "engine/tree/tree.h"
#include "src/ui/home_art.h"
#include "src/ui/home_button.h"
#include "src/ui/ui_kit.h"

void BoardCover::enter() {
	ColorBox::enter();
	fill();
	if (gesture_ == Gesture::HOSTS) return;
	join(DuelGate::BOARD_PAGES);
	back_.take(*tree());
}

void BoardCover::leave() {
	if (gesture_ == Gesture::OWN) back_.give_back(*tree());
}

void BoardCover::notice(Notice notice) {
	if (notice == Notice::BACK && gesture_ == Gesture::OWN) later([this] { go_back(); });
}

BoardCover::Body BoardCover::begin(const std::string& title) {
	if (!home_) {
		make<HomeArt::Backdrop>();
		make<HomeArt::Shade>();
	}
	content_ = SignPage::renew(*this, content_, title, 700, 22);
	Row& keys = content_->add_foot().make<Row>(24, "Keys");
	if (!home_) {
		Button& home = add(HomeButton::create());
		home.pressed.connect(*this, [this] { home_pressed_(); });
		home_ = home;
	}
	return {content_->list(), keys};
}

void BoardCover::add_key(Body& body, const std::string& text, const char* color, const Object& owner, std::function<void()> press) {
	Button& key = body.keys.add(HomeArt::key_button(text, 110, color, 42));
	key.set_share(1);
	key.pressed.connect(owner, std::move(press));
}

void BoardCover::add_note(Column& list, const std::string& text, const Color& color, const std::string& title) {
	Panel& panel = list.make<Panel>(HomeArt::plate(24));
	panel.set_touch_manner(TouchManner::LETS_THROUGH);
	Column& column = panel.make<Column>(8);
	if (!title.empty()) UiKit::lit(column.add(UiKit::label(title, 44, UiKit::GOLD)), 0.3);
	column.add(UiKit::prose(text, 30, color));
}

void BoardCover::show_content(bool shown) {
	if (content_) content_->set_visible(shown);
	if (home_) home_->set_visible(shown);
}
