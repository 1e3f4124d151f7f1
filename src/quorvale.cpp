#include "engine/app/app.h"
#include "src/idle_sleep.h"
#include "src/lobby/lobby.h"
#include "src/lobby/pages/coming_game.h"

// Where everything comes together: the scenes by the names that saves and openers use, and the
// nodes that live as long as the app.
int main(int count, char** arguments) {
	App app(count, arguments);
	Scenes::add(Lobby::SCENE, [] { return std::make_unique<Lobby>(); });
	// A game that is there has a line of its own instead.
	for (const char* game : {"pusher", "jar", "tall_order", "vuzaredadarod", "words", "dig", "city", "picnic"})
		Scenes::add(Games::find(game)->scene, [game] { return std::make_unique<ComingGame>(game); });
	app.tree().root().make<Spot>();
	app.tree().root().make<IdleSleep>();
	return app.run(Lobby::SCENE);
}
