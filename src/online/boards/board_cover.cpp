/*
 * Builds a full page with a title, a scrolling list, a row of keys and a home button over a
 * backdrop. begin() may be called again: it replaces the content, keeps backdrop and home button,
 * and hands back the list and the keys for add_note() and add_key() to fill.
 */
#include "src/online/boards/board_cover.h"

#include "engine/tree/tree.h"
#include "src/online/duels/duel_gate.h"
#include "src/ui/home_art.h"
#include "src/ui/home_button.h"
#include "src/ui/safe_area.h"
#include "src/ui/ui_kit.h"

static constexpr double SIDE = 48;
static constexpr double GLOW = 24;  // room that the keys' light takes beside them

void BoardCover::enter() {
	ColorBox::enter();
	fill();
	// With HOSTS the page neither joins the group nor touches the tree's back setting.
	if (gesture_ == Gesture::HOSTS) return;
	join(DuelGate::BOARD_PAGES);
	back_quit_ = std::exchange(tree()->back_quits, false);
}

void BoardCover::leave() {
	// Runs later, when this page may be gone, so the tree and the old value are captured instead
	// of `this`.
	if (gesture_ == Gesture::OWN) tree()->later([tree = tree(), quit = back_quit_] { tree->back_quits = quit; });
}

void BoardCover::notice(Notice notice) {
	if (notice == Notice::BACK && gesture_ == Gesture::OWN) later([this] { go_back(); });
}

// A key that is pressed may ask for this, so the old page stays until the frame is over.
BoardCover::Body BoardCover::begin(const std::string& title) {
	if (!home_) {
		make<HomeArt::Backdrop>();
		make<HomeArt::Shade>();
	}
	if (content_) {
		// Hidden at once, or it would still show beside the new page until it is freed.
		content_->set_visible(false);
		content_->free();
	}
	const SafeArea::Insets margins = SafeArea::page_insets(90, 60);
	// The list brings GLOW / 2 of its own above, so 14 + 12 gives the 26 between title and list.
	content_ = make<Column>(26 - GLOW / 2, "Content");
	// SIDE - GLOW out here and GLOW in each box inside add up to SIDE: 24 + 24 = 48.
	content_->fill({SIDE - GLOW, margins.top, SIDE - GLOW, std::max(margins.bottom, HomeButton::reserve())});
	content_->make<MarginBox>(Sides(GLOW, 0, GLOW, 0)).add(HomeArt::sign_title(title, 78, 700));
	Scroll& scroll = content_->make<Scroll>(Scroll::DOWN, "List");
	scroll.set_share(1);
	Column& list = scroll.make<MarginBox>(Sides(GLOW, GLOW / 2, GLOW, GLOW / 2)).make<Column>(22, "Column");
	Row& keys = content_->make<MarginBox>(Sides(GLOW, GLOW / 2, GLOW, GLOW / 2)).make<Row>(24, "Keys");
	if (!home_) {
		Button& home = add(HomeButton::create());
		home.pressed.connect(*this, [this] { home_pressed_(); });
		home_ = home;
	}
	return {list, keys};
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
