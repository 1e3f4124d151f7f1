#pragma once

#include "engine/tree/tree.h"

// A page that can come over whatever the player is at, like a duel invite or the bug report. It waits at
// the tree's root under a name of its own.
class OverPage : public Node {
public:
	using Node::Node;
	virtual bool open() = 0;
	virtual bool takes_back() const = 0;

	static OverPage* named(Tree& tree, std::string_view name) { return dynamic_cast<OverPage*>(tree.root().child(name)); }
};

// A game that a duel may end at any moment. It is the scene, or a child of it.
class Leavable {
public:
	virtual ~Leavable() = default;
	// Keeps or clears its run, and asks for the home screen; whoever wants another scene asks after it.
	virtual void walk_out() = 0;

	static Leavable* here(Tree& tree) {
		Node* scene = tree.scene();
		if (!scene) return nullptr;
		if (auto* leavable = dynamic_cast<Leavable*>(scene)) return leavable;
		for (const auto& child : scene->children())
			if (auto* leavable = dynamic_cast<Leavable*>(child.get())) return leavable;
		return nullptr;
	}
};

// Every scene asks here before it acts on the back gesture.
namespace DuelGate {
inline bool takes_back(Tree& tree) {
	return std::ranges::any_of(tree.root().children(), [](const auto& child) {
		const OverPage* page = dynamic_cast<const OverPage*>(child.get());
		return page && page->takes_back();
	});
}
}  // namespace DuelGate
