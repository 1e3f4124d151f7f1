#pragma once

// What the rest of the app asks of the benchmark harness, which plays the games unattended.
class PhoneBench {
public:
	// This process was started to measure: by an argument or by the phone's launcher.
	static bool requested();
	inline static bool active = false;
	// Frame rate and heat are governed as in play.
	inline static bool governed = false;
};
