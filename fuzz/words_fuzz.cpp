#include "engine/base/binary.h"
#include "fuzz/require.h"
#include "src/words/rules/words_dict.h"
#include "src/words/rules/words_spot.h"

// Whatever the resume file says: a tin that is taken back can be played to its end.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	require(WordsDict::is_there());
	const std::optional<Value> held = Binary::read({data, size});
	std::optional<WordsGame> game = held ? WordsSpot::game_of(*held) : std::nullopt;
	if (!game) return 0;
	for (int i = 0; i < 80 && !game->ended(); ++i) {
		require(WordsGame::from_dict(game->to_dict()).has_value());
		const int row = i % WordsGame::ROWS;
		if (!game->place(row) && !game->feed(row)) game->scrape(row);
	}
	game->finish();
	return 0;
}
