#pragma once

#include "src/online/boards/public_board.h"
#include "src/pages/boards/board_cover.h"

// One game's public board: the running season with the player's place, the seasons before it, and how one of
// those ended. An answer that comes after another view was opened changes nothing.
class PublicBoardPage : public BoardCover {
public:
	// Without rules it shows the game's present board; without a client there is none.
	PublicBoardPage(std::string board, PublicBoard* client, Gesture gesture = Gesture::OWN, std::string rules = "");
	// It goes when it is closed, or on the way home.
	static PublicBoardPage& show_on(Node& parent, std::unique_ptr<PublicBoardPage> page, std::function<void()> go_home = {});

	Signal<> closed, home;
	void show_board();
	void show_seasons();
	void show_season(const Value& season);
	void go_back() override;  // one step

	static std::string score_text(const std::string& board, int64_t score);  // "7 ROUNDS"
	static std::string season_span(const Value& season);                     // "MON FEB 3 TO TUE MAR 4, 2025"

protected:
	void enter() override;

private:
	enum View { BOARD, SEASONS, SEASON };
	const PublicBoard::Info* info_;
	std::string board_, rules_;
	Ref<PublicBoard> client_;
	View view_ = BOARD;
	int views_ = 0;  // opened so far
	bool loading_ = false, stale_ = false;
	Value data_;     // what the service said for this view
	Value season_;   // the past one shown
	bool new_season_ = false;  // since the player last looked
	int64_t waiting_ = -1;     // the score that the page said is waiting

	bool open() const { return client_ && PublicBoard::valid_rules(rules_); }
	void load(View view, std::function<Flow<PublicBoard::Seen>()> ask);
	void build();
	void build_board(Column& list);
	void build_seasons(Column& list);
	void build_season(Column& list);
	void add_state(Column& list, const char* loading) const;
	void add_waiting(Column& list);
	void add_rows(Column& list) const;
	void add_row(Column& list, int64_t rank, const std::string& name, int64_t score, bool own) const;
};
