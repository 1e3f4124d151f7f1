#pragma once

#include "engine/ui/boxes.h"

// The gold tag on the edge of every HOME button while an update can be installed.
class UpdatePip : public Panel {
public:
	static constexpr const char* TEXT = "UPDATE";

	// Hangs one on every HOME button there is and will be. The updater calls it when it starts.
	static void watch(Tree& tree);
	// Prints where on the screen a test on this machine has to press, while there is one.
	static void tell_place(const char* what, const Control& button);

protected:
	void enter() override;

private:
	UpdatePip();
	static void hang(Node& button);
	void update();
};
