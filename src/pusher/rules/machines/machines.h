#pragma once

#include "src/pusher/rules/machines/machine_layout.h"

// The machines there are, the one that the next pusher scene opens, and the one being played.
class Machines {
public:
	static inline const Id DEFAULT = "pusher";

	struct Listed {
		Id id;
		std::string name;  // before its layout exists
		Id stand_in;       // decor of a neighbour that draws none of its own
	};
	static const std::vector<Listed> ALL;

	// Whoever opens the pusher sets it; the pusher clears it. Empty: none.
	static Id pending;
	static Id playing;

	static std::vector<Id> ids();
	static bool is_known(Id id);
	static bool is_ready(Id id);
	static std::shared_ptr<MachineLayout> make(Id id);  // a new one each time; null when not ready
	static std::string coming_name(Id id);
	static std::string title(Id id);

	struct Board {
		std::string id;
		Id machine;
		std::string name;
	};
	static std::vector<Board> boards();
	static Id by_board(const std::string& board_id);
	// The first of `pending` and `last` that is ready, else the default.
	static Id resolve(Id last);
};
