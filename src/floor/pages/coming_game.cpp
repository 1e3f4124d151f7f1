/*
 * Lays out one page in enter(): a title sign, the game's picture, a help key and the way to the
 * lobby. For the pusher it first settles which machine is meant and takes the title from that. The
 * finished layout gives the height at which show_help() puts its lines, on arrival and at each tap
 * on the help key.
 */
#include "src/floor/pages/coming_game.h"

#include "engine/base/text.h"
#include "engine/ui/layout.h"
#include "src/common/lobby.h"
#include "src/online/duels/duel_gate.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/ui/first_visit.h"
#include "src/ui/home_art/screen.h"
#include "src/ui/home_button.h"
#include "src/ui/safe_area.h"
#include "src/ui/ui_feel.h"

void ComingGame::enter() {
	Control::enter();
	fill();
	std::string name = Games::name_of(game_);
	if (game_.id == "pusher") {
		// Resolved once and stored in both places, so that the title, machine_to_keep() and
		// Machines::playing name the same machine.
		machine_ = Machines::playing = Machines::resolve(Machines::playing);
		Machines::pending = {};
		name = Machines::title(machine_);
	}
	make<HomeArt::Backdrop>();
	make<HomeArt::Shade>();
	const SafeArea::Insets margins = SafeArea::page_insets(90, 60);
	Column& column = make<Column>(40);
	column.fill({48, margins.top, 48, std::max(margins.bottom, HomeButton::reserve())});
	column.add(HomeArt::sign_title(Text::upper(name), 78));
	HomeArt::Screen& picture = column.add(HomeArt::screen(game_.id));
	picture.set_share(0);
	picture.set_least({0, 760});
	add(HomeButton::create()).pressed.connect(*this, [this] { Lobby::open_lobby(*tree()); });
	Button& help = UiFeel::add(add(FirstVisit::help_button(HomeButton::SIZE.y)));
	help.pin({1, 1}, {-HomeButton::SIDE, -SafeArea::insets().bottom - HomeButton::GAP});
	help.pressed.connect(*this, [this] { show_help(); });
	// Read after settling, as the picture has its place only then; 40 is the gap below it.
	below_picture_ = Layout::settle(column).y > 0 ? picture.page_rect().end().y + 40 : 0;
	show_help();
}

void ComingGame::show_help() {
	const std::vector<std::string> lines = {"Still being bolted together. Mind the wet paint.", "HOME takes you back to the other cabinets."};
	FirstVisit::show_on(*this, lines, below_picture_);
}

void ComingGame::notice(Notice notice) {
	// Back leads to the lobby only where the duel gate hasn't used the gesture itself.
	if (notice == Notice::BACK && !DuelGate::takes_back(*tree())) Lobby::open_lobby(*tree());
}
