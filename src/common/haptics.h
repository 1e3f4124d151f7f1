#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// Everything the app says through the hand. Games name an effect and that is all: the phone's finest
// way to play it is found out once, and a crowd of requests becomes few clear buzzes. Weaker effects
// don't cut into stronger ones. Silent while the player's vibration switch is off.
//
//	Haptics::play("coin");
//	Haptics::level("combo", 4);
class Haptics {
public:
	static void play(std::string_view effect);
	// For effects with steps ("merge", "combo", "jar_land" ...): held to the first and last.
	static void level(std::string_view base, int level);
	// Makes all effects ready; when a game begins, so that its first one doesn't wait.
	static void warm();
	static void tick(double strength);

	// In ms.
	static int length(std::string_view effect);

	// What tests and tools look at.
	static void reset();  // as if nothing had played yet; what is known of the phone stays
	static void forget_phone();
	struct Played {
		int64_t at;
		std::string effect, asked;
	};
	inline static bool recording = false;
	inline static std::vector<Played> played;
	inline static std::map<std::string, int> held;  // back, by the name asked for
	inline static int64_t now_ms = -1;              // instead of the clock's time, from 0 on
	inline static std::string status = "not started";
};
