#pragma once

#include "engine/ui/boxes.h"
#include "src/dig/yard/yard.h"

// A page over the yard's: a dim that takes every touch, and a column between the sides. Hidden until it is opened.
class YardOverlay : public Control {
public:
	static constexpr double SIDE = 72;

	// `top`: where the column begins. Without a panel, whoever fills the column brings its own.
	YardOverlay(const Yard& yard, std::string name, double dim, double top, bool panel = true);
	bool is_open() const { return visible(); }
	void open();
	bool close();  // false when it wasn't open

protected:
	const Yard yard_;
	Column* column_;

	void add_way_back(const std::string& text);  // a key that closes it

private:
	Control* body_;
	std::shared_ptr<Tween> entering_;
};
