/*
 * Keeps the tree of nodes whole while callbacks change it. Adding a child to a node in the tree
 * makes the branch enter, parent first; taking it out makes it leave, children first, before
 * ownership passes to the caller. Processes belong to a node, are stepped by it and are dropped
 * when it withers. Since nearly any callback may add, remove or free nodes, loops here recheck
 * their place, work on copies or watch a Ref to the node itself.
 */
#include "engine/tree/node.h"

#include "engine/base/workers.h"
#include "engine/tree/tree.h"

#include <cxxabi.h>

std::string class_name_of(const Object& object) {
	int status = 0;
	// The demangled text is allocated with malloc and belongs to the caller, hence the `free`
	// below; on failure it is null, which `free` accepts.
	char* text = abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, &status);
	std::string name = status == 0 ? text : typeid(object).name();
	std::free(text);
	return name;
}

Node::~Node() { wither(); }

std::string Node::class_name() const { return class_name_of(*this); }

void Node::adopt(std::unique_ptr<Node> child, int place) {
	Node& added = *child;
	added.parent_ = this;
	auto at = place < 0 || place >= static_cast<int>(children_.size()) ? children_.end() : children_.begin() + place;
	children_.insert(at, std::move(child));
	children_changed();
	// A child added while this node is leaving stays outside, since its parent is about to be
	// outside too.
	if (tree_ && !leaving_) added.enter_tree(*tree_);
}

std::unique_ptr<Node> Node::take(Node& child) {
	auto at = std::find_if(children_.begin(), children_.end(), [&](const auto& c) { return c.get() == &child; });
	if (at == children_.end()) return nullptr;
	// It leaves while still attached, so its `leave` can reach its parent and the tree.
	if (child.tree_) child.leave_tree();
	// Leaving may have changed the list.
	at = std::find_if(children_.begin(), children_.end(), [&](const auto& c) { return c.get() == &child; });
	std::unique_ptr<Node> taken = std::move(*at);
	children_.erase(at);
	taken->parent_ = nullptr;
	children_changed();
	return taken;
}

void Node::move_to(Node& parent, bool) { parent.add(parent_->take(*this)); }

int Node::place() const {
	const auto& all = parent_->children_;
	return static_cast<int>(std::find_if(all.begin(), all.end(), [&](const auto& c) { return c.get() == this; }) - all.begin());
}

void Node::place_among_siblings(int place) {
	auto& all = parent_->children_;
	auto self = all.begin() + this->place();
	auto target = place < 0 || place >= static_cast<int>(all.size()) ? all.end() - 1 : all.begin() + place;
	// Rotating shifts only the nodes in between: in A B C D, moving A to 2 gives B C A D, and
	// moving D to 1 gives A D B C.
	if (self < target) std::rotate(self, self + 1, target + 1);
	else std::rotate(target, self, self + 1);
	if (tree_) tree_->turns_stale_ = true;
	parent_->children_changed();
}

void Node::enter_tree(Tree& tree) {
	tree_ = &tree;
	entering_ = true;
	tree.turns_stale_ = true;
	for (const auto& process : processes_) process->from_next_frame();
	enter();
	entered_tree.emit();
	tree.node_added.emit(*this);
	// If the child is no longer at its index, the walk starts over from 0; children already in the
	// tree are passed over, so none enters twice. It ends early when this node itself is taken out
	// on the way.
	for (size_t i = 0; i < children_.size() && tree_;) {
		Node* child = children_[i].get();
		if (!child->tree_) child->enter_tree(tree);
		// Entering may have changed the list.
		i = i < children_.size() && children_[i].get() == child ? i + 1 : 0;
	}
	entering_ = false;
}

void Node::leave_tree() {
	leaving_ = true;
	// Counts down and checks the bound again, because a leaving child may remove its siblings.
	for (size_t i = children_.size(); i-- > 0;)
		if (i < children_.size() && children_[i]->tree_) children_[i]->leave_tree();
	leaving_tree.emit();
	leave();
	tree_->turns_stale_ = true;
	// Cleared only after `leave`, which may still need the tree.
	tree_ = nullptr;
	leaving_ = false;
}

// Ends what goes on for the branch and empties the Refs to it, before any destructor runs.
void Node::wither() {
	for (const auto& child : children_) child->wither();
	// The list is emptied first, so withering again, as the destructor does after `free_now`,
	// finds no process to end twice.
	for (const auto& process : std::exchange(processes_, {})) {
		process->stop();
		process->drop();
	}
	expire();
}

void Node::free() {
	if (freeing_) return;
	freeing_ = true;
	// Both checks are made when the call runs: by then the node may be gone, or taken out and
	// owned by somebody else.
	auto go = [self = Ref<Node>(this)] {
		if (self && self->parent_) self->free_now();
	};
	if (tree_) tree_->freeing_.push_back(go);
	else on_main(go);
}

// Who enters or leaves is still at work in there.
bool Node::on_the_way() const {
	return entering_ || leaving_ || std::ranges::any_of(children_, [](const auto& child) { return child->on_the_way(); });
}

void Node::free_now() {
	if (on_the_way()) return free();
	std::unique_ptr<Node> self = parent_->take(*this);
	self->wither();
}

Node* Node::child(std::string_view name) const {
	for (const auto& c : children_)
		if (c->name_ == name) return c.get();
	return nullptr;
}

// Depth first: everything below one child is searched before its next sibling, so a deep match can
// come before a shallow one.
Node* Node::find(std::string_view name) const {
	for (const auto& c : children_) {
		if (c->name_ == name) return c.get();
		if (Node* below = c->find(name)) return below;
	}
	return nullptr;
}

void Node::set_held(bool held) {
	if (held == held_) return;
	held_ = held;
	tell_running_changed();
}

void Node::tell_running_changed() {
	each_in_branch([](Node& node) { node.running_changed(); });
}

bool Node::running() const {
	if (!tree_) return false;
	InPause mode = InPause::INHERIT;
	// A hold anywhere above counts, but for the pause the nearest node that doesn't inherit
	// decides: GOES_ON on the parent beats STOPS on the grandparent. If all inherit, the node
	// stops.
	for (const Node* n = this; n; n = n->parent_) {
		if (n->held_) return false;
		if (mode == InPause::INHERIT) mode = n->in_pause_;
	}
	return !tree_->paused() || mode == InPause::GOES_ON;
}

void Node::set_priority(int priority) {
	priority_ = priority;
	if (tree_) tree_->turns_stale_ = true;
}

void Node::begin(std::shared_ptr<Process> process) {
	process->owner_ = this;
	process->from_next_frame();
	processes_.push_back(std::move(process));
}

// Any of them may stop others, start new ones, or end the node.
void Node::step_processes(double delta) {
	Ref<Node> self = this;
	// Walks a copy, as a step may add to the list. The copy also keeps each process alive until
	// its turn is done.
	for (const auto& process : std::vector(processes_)) {
		// One begun in this very frame waits for the next.
		if (!process->over() && process->begun_ < tree_->frame_number() && !process->step(delta)) process->stop();
		// The Ref is asked first: once the node is gone, `running` must not be called on it.
		if (!self || !running()) return;
	}
	std::erase_if(processes_, [](const auto& process) {
		if (process->over()) process->drop();
		return process->over();
	});
}

void Node::show_starts() {
	std::vector<std::shared_ptr<Process>> begun;
	std::ranges::copy_if(processes_, std::back_inserter(begun), [this](const auto& one) { return one->begun_ == tree_->frame_number(); });
	Ref<Node> self = this;
	for (const auto& process : begun) {
		if (!process->over()) process->show_start();
		if (!self || !running()) return;
	}
}

std::shared_ptr<Timer> Node::after(double seconds, std::function<void()> call) {
	auto timer = std::make_shared<Timer>(seconds, false, std::move(call));
	begin(timer);
	return timer;
}

std::shared_ptr<Timer> Node::every(double seconds, std::function<void()> call) {
	auto timer = std::make_shared<Timer>(seconds, true, std::move(call));
	begin(timer);
	return timer;
}

std::shared_ptr<Tween> Node::tween() {
	auto tween = std::make_shared<Tween>();
	begin(tween);
	return tween;
}

std::shared_ptr<FlowRun> Node::start(Flow<> flow) {
	auto run = std::make_shared<FlowRun>();
	// The run gets its owner before the flow is handed to it.
	begin(run);
	run->begin(flow.release(*run));
	return run;
}

void Node::later(std::function<void()> call) {
	auto unless_gone = [self = Ref<Node>(this), call = std::move(call)] {
		if (self) call();
	};
	if (tree_) tree_->later(unless_gone);
	else on_main(unless_gone);
}
