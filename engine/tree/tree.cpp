/*
 * Runs the frame and hands out turns, notices and touches to the nodes. Each walk first gathers
 * Refs and only then calls the nodes, so a callee may free nodes or change the tree without
 * upsetting the loop. Work that would be risky in the middle of a walk, such as freeing nodes or
 * switching the scene, is queued and done in end_frame. Moved spatial nodes wait in moved_ for the
 * next tick.
 */
#include "engine/tree/tree.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/workers.h"
#include "engine/tree/redraw.h"
#include "engine/tree/spatial.h"

#include <map>

Tree::Tree() : root_(std::make_unique<Node>("root")) { root_->enter_tree(*this); }

Tree::~Tree() {
	// Calls still waiting are discarded, not run. The loop below ends only because free_now takes
	// the child off the root's list.
	later_.clear();
	if (scene_) scene_->free_now();
	while (!root_->children().empty()) root_->children().back()->free_now();
	root_->leave_tree();
}

void Tree::refresh_turns() {
	if (!turns_stale_) return;
	turns_stale_ = false;
	std::vector<Ref<Node>> turns;
	root_->each_in_branch([&turns](Node& node) { turns.push_back(node); });
	// A stable sort keeps nodes of equal priority in branch order.
	std::stable_sort(turns.begin(), turns.end(), [](const auto& a, const auto& b) { return a->priority_ < b->priority_; });
	turns_ = std::make_shared<std::vector<Ref<Node>>>(std::move(turns));
}

// Nodes may come, go, stop and start while the turns are given: a newcomer gets its first turn
// in the next round.
template <class F>
void Tree::give_turns(F&& turn) {
	refresh_turns();
	// Sharing the list keeps it alive when a rebuild replaces turns_ during the round.
	auto round = turns_;
	for (const Ref<Node>& node : *round)
		if (node && node->tree_ && node->running()) turn(*node);
}

void Tree::tick_once() {
	++ticks_;
	// Settling comes before the turns, so last_ holds the place at the start of this tick. The
	// list is emptied first, and moves made from here on wait for the next tick.
	for (const Ref<Spatial>& node : std::exchange(moved_, {}))
		if (node) node->settle();
	double delta = tick_length();
	give_turns([delta](Node& node) {
		if (node.ticks_) node.tick(delta);
	});
	if (!paused_)
		for (size_t i = 0; i < simulations_.size(); ++i) simulations_[i]->step(delta);
}

void Tree::step(double delta) {
	++frames_;
	// A frame of 0.25 s takes only 0.1 s off the time for which the page counts as new.
	new_for_ = std::max(0.0, new_for_ - std::min(delta, LONGEST_SEEN));
	// What moved lately is still on its way or arrives now.
	if (!moved_.empty()) Redraw::ask();
	const double began = Clock::real_seconds();
	// Counted in ticks, not seconds: at 60 ticks per second a frame of 0.025 s owes 1.5, so one
	// tick runs and 0.5 stays owed, which becomes the tick share. The small addition in the next
	// line keeps rounding from losing a tick that is due.
	owed_ += delta * time_scale * ticks_per_second_;
	int ticks = static_cast<int>(std::floor(owed_ + 1e-6));
	// Takes off all whole ticks, even those above most_ticks: of 10 owed, 8 run and 2 are dropped,
	// so a slow frame does not burden the next ones.
	owed_ = std::max(0.0, owed_ - ticks);
	for (int i = 0; i < std::min(ticks, most_ticks); ++i) tick_once();
	tick_share_ = std::min(owed_, 1.0);
	const double ticked = Clock::real_seconds();
	tick_msec_ = (ticked - began) * 1000;

	double passed = delta * time_scale;
	give_turns([passed](Node& node) {
		if (node.frames_) node.frame(passed);
	});
	give_turns([passed](Node& node) {
		if (!node.processes_.empty()) node.step_processes(passed);
	});
	end_frame();
	frame_msec_ = (Clock::real_seconds() - ticked) * 1000;
}

void Tree::end_frame() {
	run_main_calls();
	// Goes by index because a call may append to later_, and moves each function out first because
	// that growth may relocate the vector while it runs.
	for (size_t i = 0; i < later_.size(); ++i) std::exchange(later_[i], nullptr)();
	later_.clear();
	// Both the frees and the switch are taken out before they run, so what is asked for meanwhile
	// waits for the next frame's end.
	for (const auto& free : std::exchange(freeing_, {})) free();
	if (auto change = std::exchange(switch_scene_, nullptr)) change();
	// After the switch, so that processes begun by the new scene show their start in the first
	// picture too.
	give_turns([](Node& node) {
		if (!node.processes_.empty()) node.show_starts();
	});
	frame_over.emit();
}

void Tree::change_scene(Id id) {
	if (!Scenes::exists(id)) return Log::error("there is no scene named " + id.text());
	change_scene(id, [id] { return Scenes::make(id); });
}

void Tree::page_turned(double seconds) {
	new_for_ = std::max(new_for_, seconds);  // a scene may have said more as it entered
	turned.emit();
}

void Tree::change_scene(Id id, std::function<std::unique_ptr<Node>()> make) {
	page_turned();
	// The old scene is freed before the new one is made, so the two never stand side by side. The
	// page counts as new from the request, and again from the moment the new scene has entered.
	switch_scene_ = [this, id, make = std::move(make)] {
		if (scene_) scene_->free_now();
		std::unique_ptr<Node> next = make();
		// Already the current scene while it enters: some start differently when they are not.
		scene_ = next.get();
		scene_id_ = id;
		root_->add(std::move(next));
		page_turned();
		scene_changed.emit();
	};
}

void Tree::set_scene(Node* scene, Id id) {
	scene_ = scene;
	scene_id_ = id;
	scene_changed.emit();
}

void Tree::set_paused(bool paused) {
	if (paused == paused_) return;
	paused_ = paused;
	root_->tell_running_changed();
}

void Tree::notify(Node& branch, Notice notice) {
	std::vector<Ref<Node>> all;
	branch.each_in_branch([&](Node& node) { all.push_back(node); });
	// Unlike turns and touches, notices also reach nodes that are not running.
	for (const Ref<Node>& node : all)
		if (node && node->tree_) node->notice(notice);
}

// Children before parents, what is drawn later first.
bool Tree::offer(const Touch& touch, bool (Node::*taker)(const Touch&)) {
	std::vector<Ref<Node>> all;
	root_->each_in_branch([&](Node& node) { all.push_back(node); });
	for (size_t i = all.size(); i-- > 0;)
		if (all[i] && all[i]->running() && ((*all[i]).*taker)(touch)) return true;
	return false;
}

std::vector<Ref<Node>> Tree::group(const std::string& name) {
	std::vector<Ref<Node>> members;
	root_->each_in_branch([&](Node& node) {
		if (node.in_group(name)) members.push_back(node);
	});
	return members;
}

namespace {
// Built on first use, so scenes can be registered from static initialisers in whatever order those
// run.
std::map<Id, Scenes::Maker>& makers() {
	static std::map<Id, Scenes::Maker> all;
	return all;
}
}  // namespace

void Scenes::add(Id id, Maker make) { makers()[id] = std::move(make); }
bool Scenes::exists(Id id) { return makers().contains(id); }
std::unique_ptr<Node> Scenes::make(Id id) { return exists(id) ? makers()[id]() : nullptr; }
std::vector<Id> Scenes::all() {
	std::vector<Id> ids;
	for (const auto& [id, make] : makers()) ids.push_back(id);
	return ids;
}
