#pragma once

#include "engine/geometry/world.h"
#include "src/words/pantry/pantry_stage.h"
#include "tests/support/game_app.h"

// The pantry by itself, with these letters on its shelves.
struct PantryApp : GameApp {
	WordsStage& stage;

	explicit PantryApp(const std::array<std::string, 5>& rows)
		: GameApp([] {
			auto world = std::make_unique<World>();
			world->make<WordsStage>();
			return world;
		}), stage(*scene<World>().child_of_kind<WordsStage>()) {
		WordsGame game;
		game.rows = rows;
		stage.show_state(game);
	}
};
