#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/label.h"
#include "src/claw/rules/butter_keep.h"

// A plush that came down the chute: its picture, its name, and what it means for the album. It comes and goes by itself.
// The cabinet's sign celebrates above it; where it would hide a claw at work, it moves up over the sign.
class WinCard : public Panel {
public:
	explicit WinCard(double over_sign);
	void show(const ButterKeep::Win& win, const std::string& heading);
	void make_way();
	void vanish();

private:
	const double over_sign_;
	bool made_way_ = false;
	Row* row_;
	Column* words_;
	Label *heading_, *name_, *blurb_, *tag_;
	Ref<Node> picture_;
	std::shared_ptr<Tween> showing_;
};
