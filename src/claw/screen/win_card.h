#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/label.h"
#include "src/claw/rules/butter_keep.h"

// A plush that came down the chute: its picture, its name, and what it means for the album. It comes and goes by itself.
class WinCard : public Panel {
public:
	explicit WinCard(double top);
	void show(const ButterKeep::Win& win, const std::string& heading);
	void vanish();

private:
	Row* row_;
	Column* words_;
	Label *heading_, *name_, *blurb_, *tag_;
	Ref<Node> picture_;
	std::shared_ptr<Tween> showing_;
};
