#pragma once

#include "src/pages/boards/public_board_page.h"

// All public boards, with the player's place on each. Its host gives it the back gesture.
class PublicBoardsPage : public BoardCover {
public:
	explicit PublicBoardsPage(PublicBoard* client) : BoardCover("PublicBoardsPage", Gesture::HOSTS), client_(client) {}

	Signal<> closed, home;
	PublicBoardPage& open_board(const std::string& board);  // or the one that is open
	bool board_open() const { return static_cast<bool>(board_page_); }
	void go_back() override;

protected:
	void enter() override;

private:
	Ref<PublicBoard> client_;
	Ref<PublicBoardPage> board_page_;

	void build();
	std::string player_line() const;
	std::string place_line(const PublicBoard::Info& board) const;
	void add_card(Column& list, const PublicBoard::Info& board);
};
