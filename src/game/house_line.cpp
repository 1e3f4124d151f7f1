#include "src/game/house_line.h"

#include "src/online/score_board.h"
#include "src/ui/ui_kit.h"

HouseLine::HouseLine(Visit& visit, std::string board, std::string alone)
	: Label("", {.font = &UiKit::body(560), .size = 34, .color = UiKit::GOLD}, "HouseLine"), visit_(visit), board_(std::move(board)),
	  alone_(std::move(alone)) {
	set_align(Across::CENTER);
	set_wrap(true);
	set_visible(false);
	if (ArcadeClient* client = visit.client())
		for (Signal<>* news : {&client->queue_changed, &client->state_updated}) news->connect(*this, [this] { tell(); });
}

Map HouseLine::run_of(int64_t score) {
	const ArcadeClient* client = visit_.client();
	posted_ = client && client->is_linked() && score > 0;
	tell();
	return posted_ ? ScoreBoard::make_run(*client, board_, score) : Map();
}

void HouseLine::tell() {
	set_text(posted_ ? ScoreBoard::house_line(visit_.client(), board_, alone_) : "");
	set_visible(!text().empty());
}
