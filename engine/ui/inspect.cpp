/*
 * Describes a branch of the tree as plain data and looks for faults in a screen's layout. `list`
 * settles the layout and records every node with its path, text, place and state. `problems` goes
 * through that list for the whole tree and reports cut-off labels, things that stick out of what
 * holds them, and buttons partly covered by something else.
 */
#include "engine/ui/inspect.h"

#include "engine/tree/tree.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "engine/ui/scroll.h"
#include "engine/ui/touches.h"

namespace {

bool within(const Rect& inner, const Rect& outer) {
	// Half a pixel of slack on each side keeps rounding from being reported.
	Rect around = outer.grown(0.5);
	return inner.position.x >= around.position.x && inner.position.y >= around.position.y && inner.end().x <= around.end().x &&
	       inner.end().y <= around.end().y;
}

// Where it should stay; nothing for what scrolls.
std::optional<Rect> bounds(const Control& control) {
	// The nearest one above decides: inside a panel that itself scrolls, the panel still counts.
	for (const Node* n = control.parent(); n; n = n->parent()) {
		if (dynamic_cast<const Scroll*>(n)) return {};
		if (dynamic_cast<const Panel*>(n) || dynamic_cast<const Button*>(n)) return static_cast<const Control*>(n)->page_rect();
	}
	return Rect({0, 0}, Page::size());
}

// A list shows only a part of what it holds.
bool cut_off(const Control& control, const Vec2& on_page) {
	for (const Node* n = control.parent(); n; n = n->parent())
		if (auto* above = dynamic_cast<const CanvasItem*>(n); above && above->clip() && !above->clip()->holds(above->from_page(on_page))) return true;
	return false;
}

// Another control that gets the touches on a part of the button. A whole one may well be covered.
Control* takes_part(Tree& tree, const Button& button) {
	constexpr int STEPS = 5;
	int seen = 0, lost = 0;
	Control* other = nullptr;
	for (int i = 0; i < STEPS * STEPS; ++i) {
		// Samples the centres of a 5 by 5 raster. For i = 7 that is column 2, row 1, a point at
		// 0.5 of the width and 0.3 of the height.
		Vec2 share((i % STEPS + 0.5) / STEPS, (i / STEPS + 0.5) / STEPS), at = button.to_page(button.size() * share);
		if (cut_off(button, at)) continue;
		++seen;
		Control* front = Touches::at(tree, at);
		bool own = false;
		// A touch that meets a child of the button counts as the button's own.
		for (Node* n = front; n; n = n->parent()) own |= n == &button;
		if (own) continue;
		++lost;
		if (front) other = front;
	}
	// With 25 points seen and 10 lost, the last control met on a lost point is returned. With all
	// 25 lost, or none seen, nothing is.
	return lost < seen ? other : nullptr;
}

}  // namespace

std::string Inspect::path(const Node& node) {
	// The topmost node adds nothing, so paths begin with its children. Nodes without a name appear
	// under their class name.
	if (!node.parent()) return "";
	std::string above = path(*node.parent());
	return (above.empty() ? "" : above + "/") + (node.name().empty() ? node.class_name() : node.name());
}

std::vector<Inspect::Seen> Inspect::list(Node& branch) {
	// Without this the rectangles could date from before the latest changes.
	Layout::settle();
	std::vector<Seen> all;
	branch.each_in_branch([&](Node& node) {
		// Nodes that are no canvas items count as visible when they are in the tree, and those
		// that are no controls as enabled.
		Seen seen{&node, path(node), "", {}, node.in_tree(), true};
		if (auto* item = dynamic_cast<CanvasItem*>(&node)) seen.visible = item->visible_in_tree();
		if (auto* control = dynamic_cast<Control*>(&node)) {
			seen.text = control->shown_text();
			seen.rect = control->page_rect();
			seen.enabled = control->enabled();
		}
		all.push_back(std::move(seen));
	});
	return all;
}

std::vector<std::string> Inspect::texts(Node& branch) {
	std::vector<std::string> all;
	branch.each_in_branch([&](Node& node) {
		const auto* control = dynamic_cast<Control*>(&node);
		if (control && control->visible_in_tree() && !control->shown_text().empty()) all.push_back(control->shown_text());
	});
	return all;
}

std::vector<std::string> Inspect::problems(Tree& tree) {
	std::vector<std::string> problems;
	for (const Seen& seen : list(tree.root())) {
		Control* control = dynamic_cast<Control*>(seen.node);
		if (!control || !seen.visible) continue;
		std::string what = seen.path + (seen.text.empty() ? "" : " (\"" + seen.text + "\")");
		if (auto* label = dynamic_cast<Label*>(control); label && label->overflows()) problems.push_back(what + " does not show all of its text");
		Button* button = dynamic_cast<Button*>(control);
		// Controls without text that are neither button nor scroll may reach out of bounds
		// unreported.
		if (!button && seen.text.empty() && !dynamic_cast<Scroll*>(control)) continue;
		if (auto outer = bounds(*control); outer && !within(seen.rect, *outer)) problems.push_back(what + " sticks out");
		if (!button) continue;
		if (Control* other = takes_part(tree, *button)) problems.push_back(what + " lies partly under " + path(*other));
	}
	return problems;
}
