#pragma once

#include "engine/base/value.h"
#include "engine/tree/tree.h"
#include "src/common/games.h"

// Remembers which game was on screen when the app was left, so that the next cold start goes straight back into
// it. After a sudden end, which may have been the game's fault, the home screen opens and tells what waits. So it does
// where a game was gone back into and never played again: no game can lock the player out. What was on its table each
// game keeps itself. One of these lives at the tree's root.
class Spot : public Node {
public:
	static constexpr int VERSION = 1;
	static constexpr const char* PATH = Games::OPEN_GAME_FILE;
	static constexpr int64_t MAX_AGE = 12 * 3600;  // seconds
	static constexpr int64_t SUDDEN = 0;  // stands in the file until the app is left in good order
	static constexpr int PLAYS_AFTER = 60;  // frames in which nothing held the game that came back

	Spot() : Node("Spot") { set_in_pause(InPause::GOES_ON); }
	static Spot* of(Tree& tree) { return tree.root().child_of_kind<Spot>(); }

	std::string path = PATH;
	bool leads_back() const;  // the first home screen will go straight on into a game
	// True when it did. Only the first question of a process can be answered so.
	bool take_cold_start();
	// The game that waits and was not gone back into, until the player has been told or opens it.
	std::string waiting();
	void waiting_told() { waiting_.clear(); }

	void remember(int64_t at);  // Unix time, or SUDDEN
	void clear();
	Map read() const;        // empty unless it leads somewhere
	Map spot_here() const;   // of the present scene, likewise
	static bool fresh_enough(const Map& spot, int64_t now);

protected:
	void enter() override;
	void frame(double delta) override;
	void notice(Notice notice) override;

private:
	bool cold_ = true;  // no home screen of this process has asked yet whether to go back into a game
	bool jumping_ = false;
	std::string waiting_;

	// Lies beside the record from the way back into a game until it plays.
	std::string trial() const { return path + ".trial"; }
	bool on_trial_ = false;
	int played_ = 0;  // frames of it
	bool begin_trial(const Map& spot);
	void end_trial();
	bool within_reach() const;
	bool plays() const;
};
