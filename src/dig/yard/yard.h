#pragma once

#include "src/common/haptics.h"
#include "src/dig/game/trade/dig_counter.h"
#include "src/dig/game/trade/dig_post.h"
#include "src/dig/keep/dig_save.h"
#include "src/dig/sound/dig_sfx.h"

// What the yard's page asks of the scene that it lies over.
class YardKeeper {
public:
	virtual ~YardKeeper() = default;

	virtual std::string_view quip(std::string_view occasion) = 0;  // "topside", or "empty" for an empty bay
	virtual void keep() = 0;       // something was bought, mended or opened: save the game
	virtual void washed_up() = 0;  // nothing is left to go on with; told again as long as that is so
	virtual void ask_start_over() = 0;

	// These close the page.
	virtual void dig_again() = 0;
	virtual void ride_down() = 0;  // to the beacon
	virtual void start_lease() = 0;

	// And these open it anew. A twist of DigData's, or -1 for none.
	virtual void new_claim(int twist) = 0;
	virtual void trade_in(int twist) = 0;
};

// What all parts of the yard's page act on. They read the game, and ask its counter and its post for changes.
struct Yard {
	const DigMine& game;
	DigCounter& counter;
	DigPost& post;
	const DigSave& save;
	DigSfx& sfx;
	YardKeeper& keeper;
	bool autoplay = false;

	void buzz(std::string_view effect) const {
		if (!autoplay) Haptics::play(effect);
	}
	void feel(const std::string& sound, std::string_view effect = "", double pitch = 1) const {
		sfx.play(sound, Pitch(pitch));
		if (!effect.empty()) buzz(effect);
	}
};
