#pragma once

#include "src/common/games.h"
#include "src/common/lobby.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/run_host.h"

// A game as far as the arcade floor sees one: a scene, and in the coin pusher's the machine that was chosen.
class StandInGame : public Node, public RunHost {
public:
	static void all() {
		for (const Games::Game& game : Games::ALL) Scenes::add(game.scene, [&game] { return std::make_unique<StandInGame>(game.id == "pusher"); });
	}
	explicit StandInGame(bool pusher) : Node("StandInGame") {
		if (!pusher) return;
		machine_ = Machines::playing = Machines::resolve(Machines::playing);
		Machines::pending = {};
	}
	Run* current_run() override { return nullptr; }
	Id machine_to_keep() const override { return machine_; }
	bool paused() const override { return held; }
	inline static bool held = false;  // comes back behind a pause card

private:
	Id machine_;

	void notice(Notice notice) override {
		if (notice == Notice::BACK) Lobby::open_lobby(*tree());
	}
};
