#pragma once

#include "engine/base/value.h"

class ArcadeClient;

// Today's tin beside those of the other linked players.
class WordsBoard {
public:
	static constexpr const char* MACHINE = "eat_your_words";
	static constexpr int OTHERS_SHOWN = 2;
	static constexpr int NOT_YET = -1;  // the player hasn't had it
	static constexpr int HIDDEN = -2;   // has had it, and the service doesn't tell the score yet

	struct Other {
		std::string name;
		int64_t score;
	};
	struct Home {
		bool linked = false, heard = false;
		int64_t mine = NOT_YET;
		bool sending = false;  // this phone's score waits for a signal
		std::vector<Other> others;
	};
	// `client` may be null.
	static Home at_home(const ArcadeClient* client, const std::string& day, int64_t mine);
	// How the player stands with the first of the others, for the end of a tin.
	static std::string card_line(const Home& home);
	static Map make_run(const ArcadeClient& client, int64_t score, const std::string& day);
};
