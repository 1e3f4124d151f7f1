#include "engine/app/app.h"
#include "src/common/idle_sleep.h"
#include "src/common/lobby.h"
#include "src/floor/home_screen.h"
#include "src/floor/pages/coming_game.h"
#include "src/floor/spot.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/scene/pusher_loader.h"

// Where everything comes together: the scenes by the names that saves and openers use, and the
// nodes that live as long as the app.
int main(int count, char** arguments) {
	App app(count, arguments);
	Scenes::add(Lobby::SCENE, [] { return std::make_unique<HomeScreen>(); });
	// A game that is there has a line of its own instead.
	for (const char* game : {"jar", "tall_order", "vuzaredadarod", "words", "dig", "city", "picnic"})
		Scenes::add(Games::find(game)->scene, [game] { return std::make_unique<ComingGame>(game); });
	Dresser::hang_in();
	Scenes::add(Games::find("pusher")->scene, [] { return std::make_unique<PusherLoader>(); });
	app.tree().root().make<Spot>();
	app.tree().root().make<IdleSleep>();
	return app.run(Lobby::SCENE);
}
