#pragma once

#include "engine/ui/boxes.h"

// A page over the yard's: a dim that takes every touch, and a column between the sides. Hidden until it is opened.
class YardOverlay : public Control {
public:
	static constexpr double SIDE = 72;

	// `top`: where the column begins. Without a panel, whoever fills the column brings its own.
	YardOverlay(std::string name, double dim, double top, bool panel = true);
	bool is_open() const { return visible(); }
	void open();
	bool close();  // false when it wasn't open

protected:
	Column* column_;

private:
	Control* body_;
	std::shared_ptr<Tween> entering_;
	void turned();
};
