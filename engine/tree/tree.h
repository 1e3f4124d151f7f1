#pragma once

#include "engine/tree/node.h"

class Spatial;

// Something stepped after all ticks: a physics world.
class Simulation {
public:
	virtual ~Simulation() = default;
	virtual void step(double delta) = 0;
};

// The one tree of nodes with its time. Nodes that live as long as the app are children of the
// root and come before the scene. `step` runs one frame: ticks with their physics steps, frames,
// processes (timers, tweens, flows), then the calls put off to the end, the scene switch last.
class Tree {
public:
	Tree();
	~Tree();
	Tree(const Tree&) = delete;

	Node& root() { return *root_; }

	// `delta` is the real time since the last frame.
	void step(double delta);
	void notify(Notice notice) { notify(*root_, notice); }
	// To one branch only.
	static void notify(Node& branch, Notice notice);
	bool early_touch(const Touch& touch) { return offer(touch, &Node::early_touch); }
	bool late_touch(const Touch& touch) { return offer(touch, &Node::touch); }

	// The scene: a child of the root that is replaced as a whole.
	Node* scene() const { return scene_.get(); }
	Id scene_id() const { return scene_ ? scene_id_ : Id(); }
	// At the end of the frame; of several requests in one frame the last wins.
	void change_scene(Id id);
	void change_scene(Id id, std::function<std::unique_ptr<Node>()> make);
	bool changes_scene() const { return static_cast<bool>(switch_scene_); }
	// Marks a node that is already in the tree as the scene.
	void set_scene(Node* scene, Id id);
	Signal<> scene_changed;
	Signal<Node&> node_added;
	// After everything else in a frame, the scene switch too: layout does its work here.
	Signal<> frame_over;
	// Whether it was asked to end the app (a back gesture on the home screen, say).
	void quit(int exit_code = 0) {
		quitting_ = true;
		exit_code_ = exit_code;
	}
	bool quitting() const { return quitting_; }
	int exit_code() const { return exit_code_; }
	bool back_quits = true;

	// Another page stands on the screen, or will at the end of this frame. Nobody can have meant it yet:
	// fingers that are down let go, but for those on the game's own controls (Touches::PLAYS_ON), and for a moment new ones
	// reach neither controls nor the scene (see Touches, which notices whatever covers the page, and scenes). Only what comes,
	// goes or changes beside that is said here.
	// A second tap of the same finger takes up to this long, and so does seeing what one taps on.
	static constexpr double NEW_SECONDS = 0.4;
	void page_turned(double seconds = NEW_SECONDS);
	bool page_is_new() const { return new_for_ > 0; }
	// Of a longer frame only so many seconds count as time to see a page: one that built a whole scene was seen by nobody.
	static constexpr double LONGEST_SEEN = 0.1;
	Signal<> turned;

	std::vector<Ref<Node>> group(const std::string& name);

	bool paused() const { return paused_; }
	void set_paused(bool paused);
	// Game time per real time, frames and ticks alike.
	double time_scale = 1.0;
	int ticks_per_second() const { return ticks_per_second_; }
	void set_ticks_per_second(int count) { ticks_per_second_ = count; }
	double tick_length() const { return 1.0 / ticks_per_second_; }
	// So many ticks may follow each other in one frame; time beyond them is let go.
	int most_ticks = 8;
	// How far the present tick has passed when this frame is shown, 0 to 1.
	double tick_share() const { return tick_share_; }
	uint64_t frame_number() const { return frames_; }
	uint64_t tick_number() const { return ticks_; }
	// Milliseconds of the last frame spent in frames, and in ticks with their physics.
	double frame_msec() const { return frame_msec_; }
	double tick_msec() const { return tick_msec_; }

	// Runs at the end of this frame, in the order asked; calls made there run as well.
	void later(std::function<void()> call) { later_.push_back(std::move(call)); }
	void add(Simulation& simulation) { simulations_.push_back(&simulation); }
	void remove(Simulation& simulation) { std::erase(simulations_, &simulation); }
	// The tree's own simulation of this kind, made when it is first asked for.
	template <class T>
	T& simulation() {
		for (const auto& own : own_simulations_)
			if (T* found = dynamic_cast<T*>(own.get())) return *found;
		own_simulations_.push_back(std::make_unique<T>());
		add(*own_simulations_.back());
		return static_cast<T&>(*own_simulations_.back());
	}

private:
	friend class Node;
	friend class Spatial;

	std::unique_ptr<Node> root_;
	Ref<Node> scene_;
	Id scene_id_;
	std::function<void()> switch_scene_;
	// The nodes in the order in which they get their turns; made anew when the tree changed.
	std::shared_ptr<const std::vector<Ref<Node>>> turns_;
	bool turns_stale_ = true;
	std::vector<std::function<void()>> later_;
	std::vector<std::function<void()>> freeing_;
	std::vector<Simulation*> simulations_;
	std::vector<std::unique_ptr<Simulation>> own_simulations_;
	std::vector<Ref<Spatial>> moved_;  // since the last tick began
	bool paused_ = false, quitting_ = false;
	int ticks_per_second_ = 60, exit_code_ = 0;
	double new_for_ = 0;  // seconds
	double owed_ = 0, tick_share_ = 1, frame_msec_ = 0, tick_msec_ = 0;
	uint64_t frames_ = 0, ticks_ = 0;

	void tick_once();
	template <class F>
	void give_turns(F&& turn);
	void refresh_turns();
	void end_frame();
	bool offer(const Touch& touch, bool (Node::*taker)(const Touch&));
};

// How scenes are made, by the name that saves and openers use: "lobby", "main", "jar" ...
namespace Scenes {
using Maker = std::function<std::unique_ptr<Node>()>;
void add(Id id, Maker make);
bool exists(Id id);
std::unique_ptr<Node> make(Id id);  // null when unknown
std::vector<Id> all();
}  // namespace Scenes
