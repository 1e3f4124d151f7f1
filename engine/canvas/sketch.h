#pragma once

#include "engine/canvas/item.h"

#include <functional>

// Draws what it is told, where a class of its own would say no more.
class Sketch : public CanvasItem {
public:
	explicit Sketch(std::function<void(Canvas&)> paint) : paint_(std::move(paint)) {}

protected:
	void draw(Canvas& canvas) override { paint_(canvas); }

private:
	const std::function<void(Canvas&)> paint_;
};
