#pragma once

#include "src/common/games.h"
#include "src/pusher/rules/run_host.h"
#include "src/ui/screens.h"

// What stands in for a game that isn't there yet: its name, its picture and the way home. The coin pusher's
// tells which machine was chosen.
class ComingGame : public Control, public RunHost {
public:
	explicit ComingGame(std::string_view game) : Control("ComingGame"), game_(*Games::find(game)) {}
	Run* current_run() override { return nullptr; }
	Id machine_to_keep() const override { return machine_; }

protected:
	void enter() override;
	void notice(Notice notice) override;

private:
	const Games::Game& game_;
	Id machine_;
	double below_picture_ = 0;

	void show_help();
};
