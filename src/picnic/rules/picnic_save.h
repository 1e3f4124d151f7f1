#pragma once

#include "src/common/resume_file.h"
#include "src/online/saves/game_record.h"

// What outlives one picnic.
class PicnicSave {
public:
	static constexpr const char* PATH = "picnic_save.json";
	static constexpr int VERSION = 1;

	explicit PicnicSave(std::string path = PATH) : path(std::move(path)) {}

	std::string path;  // without one nothing is read or written
	int64_t best = 0;  // waves cleared in one run
	bool fast = false;  // the player's choice of double speed
	std::string over;   // the last run that is booked here, see Visit::finish

	void load_file();
	bool save_file() const;  // false when the disk didn't take it

	template <class V>
	void fields(V& visit) {
		visit("version", VERSION);
		visit("best", best, 0);
		visit("fast", fast);
		visit("over", over);
	}

private:
	Map others_;  // keys of another version, kept as they are
};

// The run that was left open.
namespace PicnicSpot {
inline constexpr const char* PATH = "picnic_spot.bin";
inline ResumeFile file() { return ResumeFile(PATH, "PSP1"); }
}  // namespace PicnicSpot

// What the companion service keeps of the picnic.
GameRecord picnic_record();
