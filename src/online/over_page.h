#pragma once

#include "engine/tree/tree.h"

// A page that can come over whatever the player is at, like a duel invite or the bug report. It waits at
// the tree's root under a name of its own.
class OverPage : public Node {
public:
	using Node::Node;
	virtual bool open() = 0;
	virtual bool is_open() const = 0;
	// It had this frame's back gesture.
	bool takes_back() const { return back_frame_ > 0 && back_frame_ == tree()->frame_number(); }

	// The group of what lies over these pages too, like a loading card. None may open under it: the scene would stand
	// still and nobody could see why.
	static constexpr const char* LIES_OVER = "lies_over_pages";
	static bool hidden(Tree& tree) { return !tree.group(LIES_OVER).empty(); }

	static bool any_open(Tree& tree) {
		return std::ranges::any_of(tree.root().children(), [](const auto& child) {
			const OverPage* page = dynamic_cast<const OverPage*>(child.get());
			return page && page->is_open();
		});
	}

	static OverPage* named(Tree& tree, std::string_view name) { return dynamic_cast<OverPage*>(tree.root().child(name)); }

protected:
	void take_back() { back_frame_ = tree()->frame_number(); }

private:
	uint64_t back_frame_ = 0;
};

// Keeps the back gesture from ending the app while a page lies over the scene.
class HeldBack {
public:
	void take(Tree& tree) {
		scene_ = tree.scene();
		quits_ = std::exchange(tree.back_quits, false);
	}
	// The gesture that closed the page is over by the time it may end the app again. Another scene decides for itself.
	void give_back(Tree& tree) const {
		tree.later([&tree, scene = scene_, quits = quits_] {
			if (scene == tree.scene()) tree.back_quits = quits;
		});
	}
	Node* scene() const { return scene_.get(); }

private:
	Ref<Node> scene_;
	bool quits_ = false;
};

// Keeps the scene still as well.
class HeldTree {
public:
	void take(Tree& tree) {
		if (std::exchange(tree_, &tree)) return;
		back_.take(tree);
		was_paused_ = tree.paused();
		tree.set_paused(true);
	}
	void give_back() {
		Tree* tree = std::exchange(tree_, nullptr);
		if (!tree) return;
		tree->set_paused(was_paused_);
		back_.give_back(*tree);
	}
	bool scene_gone() const { return tree_ && back_.scene() != tree_->scene(); }

private:
	Tree* tree_ = nullptr;
	HeldBack back_;
	bool was_paused_ = false;
};

// A game that a duel may end at any moment. It is the scene, or a child of it.
class Leavable {
public:
	virtual ~Leavable() = default;
	// Keeps or clears its run, and asks for the home screen; whoever wants another scene asks after it.
	virtual void walk_out() = 0;
	// Of a game that is one world (GameRecord::world): it may close and open again, and its save has whatever the player ordered.
	// False while something is under way.
	virtual bool put_down() { return false; }
	// HOME on a page that lies over the game. What is over already may have to be settled first.
	virtual void go_home() { walk_out(); }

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
inline constexpr const char* BOARD_PAGES = "public_board_pages";  // the group of those that lie over a game

inline bool takes_back(Tree& tree) {
	return !tree.group(BOARD_PAGES).empty() || std::ranges::any_of(tree.root().children(), [](const auto& child) {
		const OverPage* page = dynamic_cast<const OverPage*>(child.get());
		return page && page->takes_back();
	});
}
}  // namespace DuelGate
