#pragma once

#include "engine/tree/object.h"

#include <functional>
#include <memory>

class Node;

// Something that goes on over several frames for a node: a timer, a tween, a waiting flow. It
// stands still while its node does (out of the tree, held, paused) and ends with it.
class Process {
public:
	virtual ~Process() = default;
	void stop() { over_ = true; }
	bool over() const { return over_; }

protected:
	// What begins, or begins to wait, in this frame has its first step in the next one.
	void from_next_frame();
	friend class Tree;
	// False when it is done.
	virtual bool step(double delta) = 0;
	// At the end of the frame in which it began: the picture that follows shows how it starts.
	virtual void show_start() {}
	// The node is about to go: let go of whatever may touch it.
	virtual void drop() {}

private:
	friend class Node;
	bool over_ = false;
	uint64_t begun_ = 0;
	Ref<Node> owner_;
};

class Timer : public Process {
public:
	Timer(double seconds, bool again, std::function<void()> call) : seconds_(seconds), left_(seconds), again_(again), call_(std::move(call)) {}
	// Counts anew from here, with another length if one is given. One that is over stays over.
	void restart(double seconds = -1);
	double left() const { return left_; }

protected:
	bool step(double delta) override;
	void drop() override { call_ = nullptr; }

private:
	double seconds_, left_;
	bool again_;
	std::function<void()> call_;
};
