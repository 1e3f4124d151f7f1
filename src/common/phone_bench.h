#pragma once

#include <string>

// What the rest of the app asks of the phone's bench (src/bench), which plays the games unattended.
class PhoneBench {
public:
	// What this process was started to measure: told by code, by an argument or, in builds made for measuring
	// (cmake -DMEASURING=ON), by another app of the phone. Empty: nothing.
	static std::string request();
	static bool requested() { return !request().empty(); }

	inline static bool active = false;
	// Frame rate and heat are governed as in play.
	inline static bool governed = false;

	// For code that runs a bench: set it before the bench's node is made.
	inline static std::string request_override;
	// Otherwise the app stays when all is measured.
	inline static bool quit_when_done = true;
};
