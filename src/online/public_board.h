#pragma once

#include "engine/phone/phone.h"
#include "engine/tree/tree.h"
#include "src/common/store.h"

// The public boards as this phone's player stands on them, in a store build: a child of the tree's root, put
// there by whoever offers the service.
class PublicBoard : public Node {
public:
	static constexpr const char* RESET_LINE =
		"Scores start over whenever this game's rules change, so everyone on a board played the same game.";

	PublicBoard() : Node("PublicBoard") {}
	// Null where there are none.
	static PublicBoard* for_tree(Tree& tree) { return Store::on() ? tree.root().child_of_kind<PublicBoard>() : nullptr; }

	std::string base_url;
	std::string player_name, delete_code;  // handed out; empty before there is a player
	bool joined = false;                   // scores are sent
	List queue;                            // scores that wait for a signal
	Signal<> changed;                      // any of these

	bool has_player() const { return !player_name.empty(); }
	void open_privacy() const { Phone::here().open_address(base_url + "/privacy"); }

	// At a game's end: sends the score, or asks once whether scores may be sent.
	virtual void finish(Node& scene, const std::string& board, int64_t score) { (void)scene, (void)board, (void)score; }
	// The player's answer to whether scores go on the boards.
	virtual void join() = 0;
	virtual void decline() = 0;
	// Makes sure that there is a player.
	virtual Flow<bool> register_player() = 0;
	struct Answer {
		bool ok = false;
		std::string message;  // a sentence for the player
	};
	virtual Flow<Answer> new_name() = 0;
	virtual Flow<Answer> delete_all() = 0;
};
