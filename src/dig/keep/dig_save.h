#pragma once

#include "src/common/days.h"
#include "src/common/resume_file.h"

class DigGame;

// The dig's file: the player's game as it stands in the yard, and what belongs to the phone and the day beside it.
class DigSave {
public:
	static constexpr const char* PATH = "the_dig_save.json";
	static constexpr int VERSION = 2;

	explicit DigSave(std::string path = PATH) : path(std::move(path)) {}

	std::string path;        // without one nothing is read or written
	bool sound = true;       // a switch of old, see `move_sound_to_settings`
	bool pad_right = false;  // the arrows are on the right
	int64_t posted = 0;      // the deepest row that the house board knows
	std::string over;        // the last result that went there, see RunResult
	int64_t era = 0;         // fresh starts: the newest one wins over deeper ones of before
	std::string survey_day;  // of the latest lease, and what it took
	int64_t survey_take = 0, survey_best = 0;
	Map game;  // DigGame's record; empty: there is none

	void load_file();
	void save_file() const;
	bool written() const { return written_; }  // the file holds what it should; a full disk may have kept it from that

	std::unique_ptr<DigGame> make_game(int64_t fresh_seed) const;  // the saved one, or a new one
	void keep(const DigGame& played);                              // writes the file, as the next two do
	void clear();
	bool move_sound_to_settings();  // true when it was off there

	bool record_survey(const std::string& day, int64_t take);  // a day's first; the file is the caller's
	int64_t survey_on(const std::string& day) const { return !day.empty() && day == survey_day ? survey_take : -1; }

	// A game's record from before there were nine tiers and forty relics; it goes on in a new world.
	static Map upgrade_v1(const Map& old);

	// The trip under way, with the game as it has changed on it: nothing but this file is written while somebody plays.
	// It goes on only as long as the saved game is the one that it set out from.
	Map hold(const DigGame& played) const;                       // empty where there is no trip
	std::unique_ptr<DigGame> take_back(const Map& held) const;  // null where it is of no use
	Map latest(const Map& held) const;                           // the record as it stands on the trip, without the world
	static ResumeFile spot(const std::string& path = SPOT) { return ResumeFile(path, "DSP1"); }
	static constexpr const char* SPOT = "the_dig_spot.bin";

	template <class V>
	void fields(V& visit) {
		visit("version", VERSION);
		visit("sound", sound);
		visit("pad_right", pad_right);
		visit("posted", posted, 0);
		visit("over", over);
		visit("era", era, 0);
		visit("survey_day", survey_day, Days::is_day);
		visit("survey_take", survey_take, 0);
		visit("survey_best", survey_best, 0);
		visit("game", game);
	}

private:
	Map others_;  // keys of another version, kept as they are
	mutable bool written_ = true;
};
