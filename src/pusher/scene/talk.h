#pragma once

#include "engine/base/text.h"
#include "src/prizes/album_sets.h"
#include "src/pusher/hud/hud.h"
#include "src/pusher/rules/pusher_spot.h"

// What the coin pusher says to its player, and when it has said it often enough. One counter runs through all
// pools of lines, so that a run hears them in turn; some things are said once a run, and the first steps are
// explained until a run was finished.
class Talk {
public:
	// Both outlive it; the notes go on with a resumed run.
	Talk(Hud& hud, PusherSpot::Notes& notes) : hud_(hud), notes_(notes) {}

	bool coaching = false;

	// The next line of a pool, with its figures: "shock", "frenzy", "rush", "drain" (coins), "rain",
	// "last_coins" (pocket, still to clear).
	template <class... Figures>
	void say(Id pool, const Figures&... figures) {
		say_line(pool, Text::filled(next(pool), figures...));
	}
	// "lodestone", "lucky", "combo" ...; what has no line of its own is passed over.
	void say_once(const std::string& what);
	// "coach_tap", "coach_clear", "coach_pocket", "coach_knock"; the last one has words of its own when nobody knocked.
	void coach(const std::string& what, double seconds = 4.0);
	void coach_quiet();

	void round_cleared(int round, double seconds, bool new_best = false);
	void tilt(int64_t fined, int64_t bank);
	void house_rule(Id rule, double side);
	void perk(Id perk, int64_t amount);
	void prize(Id prize, bool is_new);
	void set_complete(const AlbumSets::Set& set);
	// The first of its kind in this run.
	void surprise(Id kind, const std::string& title, const std::string& line);

	static const char* broke(int round);  // for the banner

private:
	Hud& hud_;
	PusherSpot::Notes& notes_;

	const char* next(Id pool);
	void say_line(Id pool, const std::string& text);
	// Unless `told` knows of it; it does once the player could read it.
	void say_once(std::map<std::string, bool>& told, const std::string& what, MessageWindow::Message message);
	void coach(const std::string& what, const char* text, double seconds);
};
