#include "engine/base/binary.h"
#include "fuzz/require.h"
#include "src/dig/game/dig_bot.h"

#include <cmath>

// Whatever the dig's resume file says: a trip that is taken back can be driven on, and left again at any time.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	const std::optional<Value> held = Binary::read({data, size});
	const std::unique_ptr<DigGame> game = held ? DigGame::take_back(held->map()) : nullptr;
	if (!game) return 0;
	DigBot bot;
	for (int i = 0; i < 120; ++i) {
		bot.step(*game);
		game->advance(DigGame::DT);
		require(std::isfinite(game->fuel) && std::isfinite(game->hull));
	}
	if (game->trip_held()) require(DigGame::take_back(game->hold()) != nullptr);
	return 0;
}
