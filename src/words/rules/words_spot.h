#pragma once

#include "src/common/resume_file.h"
#include "src/words/rules/words_game.h"

// The tin that was left open.
namespace WordsSpot {
inline constexpr const char* PATH = "words_spot.bin";
inline constexpr int VERSION = 1;
inline ResumeFile file() { return ResumeFile(PATH, "WSP1"); }

inline Value of(const WordsGame& game) { return Map{{"v", VERSION}, {"game", game.to_dict()}}; }
// Nothing when it is no tin that can be played on.
inline std::optional<WordsGame> game_of(const Value& held) {
	std::optional<WordsGame> game;
	if (held["v"].whole() == VERSION) game = WordsGame::from_dict(held["game"]);
	return game && !game->over ? game : std::nullopt;
}
}  // namespace WordsSpot
