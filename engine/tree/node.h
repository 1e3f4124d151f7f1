#pragma once

#include "engine/base/value.h"
#include "engine/tree/flow.h"
#include "engine/tree/touch.h"
#include "engine/tree/tween.h"

#include <set>

class Tree;

// A member of the scene tree. It owns its children, is told when it enters and leaves the
// tree, and gets a `tick` (60 a second, before the physics step) and a `frame` (once a
// picture), parents before children. Everyone else holds a Ref to it.
class Node : public Object {
public:
	explicit Node(std::string name = "") : name_(std::move(name)) {}
	~Node() override;

	// Names are for finding; siblings may share one.
	const std::string& name() const { return name_; }
	void set_name(std::string name) { name_ = std::move(name); }
	// The C++ class, as tools show and match it.
	std::string class_name() const;

	Node* parent() const { return parent_; }
	const std::vector<std::unique_ptr<Node>>& children() const { return children_; }
	Tree* tree() const { return tree_; }  // null outside
	bool in_tree() const { return tree_ != nullptr; }

	template <class T>
	T& add(std::unique_ptr<T> child, int place = -1) {
		T& added = *child;
		adopt(std::move(child), place);
		return added;
	}
	// Makes a child of class T and adds it.
	template <class T, class... A>
	T& make(A&&... args) { return add(std::make_unique<T>(std::forward<A>(args)...)); }
	// Out of the tree, into the caller's hands.
	std::unique_ptr<Node> take(Node& child);
	// Under another parent; placed nodes can stay where they are seen.
	virtual void move_to(Node& parent, bool keep_place = true);
	void place_among_siblings(int place);  // -1: last, drawn on top
	int place() const;

	// At the end of this frame, or now. Refs are empty from then on. Where something of the branch is
	// just entering or leaving, now is at the end of the frame too.
	void free();
	void free_now();

	// The first child, or the first below in tree order, of that name.
	Node* child(std::string_view name) const;
	Node* find(std::string_view name) const;
	template <class T>
	T* child_of_kind() const {
		for (const auto& c : children_)
			if (T* t = dynamic_cast<T*>(c.get())) return t;
		return nullptr;
	}
	template <class T>
	T* above_of_kind() const {
		for (Node* n = parent_; n; n = n->parent_)
			if (T* t = dynamic_cast<T*>(n)) return t;
		return nullptr;
	}
	// The node itself first, then everything below in tree order.
	template <class F>
	void each_in_branch(F&& what) {
		what(*this);
		for (size_t i = 0; i < children_.size(); ++i) children_[i]->each_in_branch(what);
	}

	void join(const std::string& group) { groups_.insert(group); }
	void quit(const std::string& group) { groups_.erase(group); }
	bool in_group(const std::string& group) const { return groups_.contains(group); }

	// Named simple values that others keep on this node.
	Map& marks() { return marks_; }
	const Map& marks() const { return marks_; }

	// Four ways to stand still, apart from each other: no frames or ticks for this node alone;
	// a held branch (its bodies too); the paused tree (see Tree); the stopped simulation.
	void set_frames(bool on) { frames_ = on; }
	void set_ticks(bool on) { ticks_ = on; }
	bool has_frames() const { return frames_; }
	bool has_ticks() const { return ticks_; }
	void set_held(bool held);
	bool held() const { return held_; }
	enum class InPause { INHERIT, STOPS, GOES_ON };
	void set_in_pause(InPause mode) { in_pause_ = mode; }
	// Whether time passes for it now: in the tree, not held, not paused, nor anything above.
	bool running() const;
	// Among frames and ticks, lower ones come first; equals keep tree order.
	void set_priority(int priority);

	// Things that go on for this node and end with it.
	std::shared_ptr<Timer> after(double seconds, std::function<void()> call);
	std::shared_ptr<Timer> every(double seconds, std::function<void()> call);
	std::shared_ptr<Tween> tween();
	std::shared_ptr<FlowRun> start(Flow<> flow);
	// A lambda that is a flow is kept, with what it captured, for as long as it runs.
	template <std::invocable F>
	std::shared_ptr<FlowRun> start(F flow) { return start(kept(std::move(flow))); }
	// At the end of the frame, unless the node is gone by then.
	void later(std::function<void()> call);

	Signal<> entered_tree, leaving_tree;

protected:
	// Parents enter before their children, children leave before their parents. Children
	// added while entering enter at once.
	virtual void enter() {}
	virtual void leave() {}
	virtual void tick(double delta) { (void)delta; }
	virtual void frame(double delta) { (void)delta; }
	virtual void notice(Notice notice) { (void)notice; }
	// Sees every touch before the controls do; true takes it from everybody else.
	virtual bool early_touch(const Touch& touch) { (void)touch; return false; }
	// What no control took; true ends the round.
	virtual bool touch(const Touch& touch) { (void)touch; return false; }
	// `held` changed here or above.
	virtual void running_changed() {}
	// A child came, went or changed its place among its siblings.
	virtual void children_changed() {}

private:
	friend class Tree;
	std::string name_;
	Node* parent_ = nullptr;
	Tree* tree_ = nullptr;
	std::vector<std::unique_ptr<Node>> children_;
	std::vector<std::shared_ptr<Process>> processes_;
	std::set<std::string> groups_;
	Map marks_;
	bool frames_ = true, ticks_ = true, held_ = false, freeing_ = false, entering_ = false, leaving_ = false;
	InPause in_pause_ = InPause::INHERIT;
	int priority_ = 0;

	void adopt(std::unique_ptr<Node> child, int place);
	void enter_tree(Tree& tree);
	void leave_tree();
	bool on_the_way() const;
	void wither();
	void begin(std::shared_ptr<Process> process);
	void step_processes(double delta);
	void show_starts();
	void tell_running_changed();
};

std::string class_name_of(const Object& object);
