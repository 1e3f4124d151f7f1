/*
 * Puts the credits on a scrolling plate between a title and a BACK key, and adds HOME. Fixed
 * sections and the word list's notice go through the same lambda, which makes a heading and its
 * text. The page doesn't remove itself: BACK and HOME only raise closed and home, and whoever
 * opened it has to act on them.
 */
#include "src/floor/pages/credits_page.h"

#include "engine/base/text.h"
#include "engine/ui/scroll.h"
#include "src/common/lobby.h"
#include "src/ui/home_art.h"
#include "src/ui/home_button.h"
#include "src/ui/safe_area.h"
#include "src/ui/ui_kit.h"
#include "src/words/rules/words_dict.h"

static constexpr double SIDE = 48;

struct Section {
	const char *title, *text;
};
// Shown in the order of this table; a new entry needs no other change, as enter() runs through all
// of them.
static constexpr Section SECTIONS[] = {
	{"TYPEFACES", "Bungee (The Bungee Project Authors) and Fredoka (The Fredoka Project Authors), both under the SIL Open Font "
	              "License 1.1. Bungee is used unmodified; of Fredoka the app holds the Latin letters only. Signs that both lack "
	              "are drawn in DejaVu Sans (Bitstream, Inc. and the DejaVu authors)."},
	{"PAINTINGS AND MODELS", "The paintings and the 3D models in this game were made with AI tools."},
};

CreditsPage::CreditsPage() : Control("CreditsPage") { set_touch_manner(TouchManner::TAKES); }

void CreditsPage::enter() {
	Control::enter();
	fill();
	make<HomeArt::Backdrop>();
	make<HomeArt::Shade>();
	const SafeArea::Insets margins = SafeArea::page_insets(90, 60);
	Column& column = make<Column>(26, "Credits");
	// The larger of the two bottom margins is taken, so that neither the safe area nor HOME is
	// short of room.
	column.fill({SIDE, margins.top, SIDE, std::max(margins.bottom, HomeButton::reserve())});
	column.add(HomeArt::sign_title("CREDITS", 78));
	Panel& glass = column.make<Panel>(HomeArt::plate(22));
	glass.set_share(1);
	Scroll& scroll = glass.make<Scroll>(Scroll::DOWN, "Scroll");
	Column& sections = scroll.make<Column>(26);
	const auto show = [&](const std::string& title, const std::string& text) {
		Column& part = sections.make<Column>(8);
		part.add(UiKit::label(title, 28, UiKit::CREAM_DIM));
		part.add(UiKit::prose(text, 28));
	};
	for (const Section& section : SECTIONS) show(section.title, section.text);
	// Asked on entering, so that without a dictionary the section is left out together with its
	// heading.
	if (WordsDict::is_there()) show("WORD LIST", WordsDict::notice());
	Button& back = column.add(HomeArt::key_button("BACK", 96, HomeArt::STEEL, 40));
	back.set_name("Back");
	back.pressed.connect(*this, [this] { closed(); });
	add(HomeButton::create()).pressed.connect(*this, [this] { home(); });
}
