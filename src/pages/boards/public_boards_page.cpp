#include "src/pages/boards/public_boards_page.h"

#include "engine/base/text.h"
#include "engine/ui/layout.h"
#include "src/online/rules/rules_print.h"
#include "src/ui/home_art.h"
#include "src/ui/home_art/screen.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled, Text::grouped, Text::upper;

static constexpr double CARD_H = 172, PICTURE_W = 220;

void PublicBoardsPage::enter() {
	BoardCover::enter();
	home_pressed_.connect(*this, [this] { home(); });
	if (client_)
		client_->changed.connect(*this, [this] {
			if (!board_open()) build();
		});
	build();
}

void PublicBoardsPage::go_back() {
	if (board_page_) board_page_->go_back();
	else closed();
}

PublicBoardPage& PublicBoardsPage::open_board(const std::string& board) {
	if (board_page_) return *board_page_;
	show_content(false);
	board_page_ = PublicBoardPage::show_on(*this, std::make_unique<PublicBoardPage>(board, client_.get(), Gesture::HOSTS), [this] { home(); });
	board_page_->closed.connect(*this, [this] {
		board_page_ = nullptr;
		build();
		show_content(true);
	});
	return *board_page_;
}

std::string PublicBoardsPage::player_line() const {
	if (!client_) return "The public boards aren't open in this build.";
	if (!client_->joined) return "Your scores stay on this phone. SETTINGS can put them on the public boards.";
	return client_->player_name.empty() ? "You get a name with your first score." : filled("You play as %s.", upper(client_->player_name));
}

std::string PublicBoardsPage::place_line(const PublicBoard::Info& board) const {
	if (!client_) return "";
	const std::string rules = RulesPrint::of(board.id);
	if (const Map place = client_->place(board.id, rules); !place.empty()) {
		const int64_t players = place["players"].whole();
		return filled("#%s%s. Your %s: %s", grouped(place["rank"].whole()), players > 0 ? " of " + grouped(players) : "", board.caption,
		              Text::lower(PublicBoardPage::score_text(board.id, place["score"].whole())));
	}
	return client_->joined && client_->waiting_score(board.id, rules) >= 0 ? "Your score is waiting for a signal." : "Not on this board yet.";
}

void PublicBoardsPage::build() {
	const double rolled = content() ? content()->scroll().offset() : 0;
	Body body = begin("PUBLIC BOARDS");
	body.list.add(prose(player_line(), 34));
	add_note(body.list, PublicBoard::RESET_LINE, CREAM_DIM);
	for (const PublicBoard::Info& board : PublicBoard::boards()) add_card(body.list, board);
	add_key(body, "BACK", HomeArt::TEAL, *this, [this] { later([this] { go_back(); }); });
	Layout::settle(*content());
	content()->scroll().set_offset(rolled);
}

void PublicBoardsPage::add_card(Column& list, const PublicBoard::Info& board) {
	Button& card = list.make<TouchButton>();
	card.set_name("Board_" + board.id);
	HomeArt::dress(card, HomeArt::key(HomeArt::STEEL));
	card.set_least({0, CARD_H});
	Row& row = card.make<Row>(26);
	row.fill({18, 18, 26, 18 + HomeArt::KEY_KICK});
	row.make<Panel>(HomeArt::window("screen_" + board.art, HomeArt::screen_art(board.art).focus.middle)).set_least({PICTURE_W, 0});
	Column& words = row.make<Column>(4);
	words.set_share(1);
	words.set_pack(Fit::CENTER);
	const std::string name = upper(board.name), line = place_line(board);
	words.add(label(name, fit(display(), name, 44, 640), CREAM, display(), Across::LEFT));
	if (!line.empty()) words.add(prose(line, 30, line.starts_with("#") ? CYAN : CREAM_DIM, 600, Across::LEFT));
	mute(row);
	card.pressed.connect(*this, [this, id = board.id] { open_board(id); });
}
