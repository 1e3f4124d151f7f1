#pragma once

#include "engine/ui/control.h"

// A screen as tools and tests see it.
namespace Inspect {
struct Seen {
	Node* node;
	std::string path;  // names from below the root on; nameless nodes show their class
	std::string text;
	Rect rect;         // on the page; empty for what is no control
	bool visible, enabled;
};
std::vector<Seen> list(Node& branch);
std::vector<std::string> texts(Node& branch);  // that can be read there now
std::string path(const Node& node);

// What no screen should have, one line each: labels that don't show all of their text, buttons, lists and
// texts that stick out of the page or of the panel or button they stand on, and buttons of which
// another control takes a part.
std::vector<std::string> problems(Tree& tree);
}  // namespace Inspect
