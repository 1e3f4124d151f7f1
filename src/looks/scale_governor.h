#pragma once

#include "src/common/picture_timer.h"

#include <memory>

// Draws the 3D picture coarser where it comes too seldom; every 3D scene has one. On a phone that goes a step at a time and
// never back, for it also saves heat. A computer without a GPU goes straight to what it can hold, tries something finer
// now and then, and begins there at the next visit to the same scene, tomorrow's too. Benches begin at the
// finest each time, and leave nothing behind.
class ScaleGovernor : public Node {
public:
	ScaleGovernor();
	~ScaleGovernor() override;

	static constexpr const char* PATH = "quorvale_picture.json";
	static void forget_scenes();  // they are read again from there

protected:
	void enter() override;
	void leave() override;
	void frame(double delta) override;
	void notice(Notice notice) override;

private:
	class Rule;
	class OfPhone;
	class OfComputer;
	std::unique_ptr<Rule> rule_;  // while it is in the tree
	PictureTimer pictures_;
};
