#pragma once

#include "src/pusher/looks/stage.h"
#include "src/pusher/rules/table.h"

// A coin pusher in its room, lit and dressed as in play, for whoever takes pictures of it: its pile
// is fresh until somebody plays. Equal calls make equal pictures.
class Studio {
public:
	// In an empty tree, to be seen on such a page.
	Studio(Tree& tree, Id machine, const Vec2& page);

	void wait(double seconds);
	// Drops coins over the whole width, special ones of all kinds among them, and lets them settle.
	void play(int coins);
	// The camera looks at the target from where it stands, and sees this much from top to bottom. As
	// soon as time passes it stands as in play again, but keeps this angle.
	void look_at(const Vec3& target, double height);

	Stage& stage;
	Table& table;

private:
	Tree& tree_;
	Studio(Tree& tree, World& world, Id machine);
};
