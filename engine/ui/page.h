#pragma once

#include "engine/base/maths.h"
#include "engine/tree/signal.h"

// What everything is laid out on: always 1080 wide, and as high as the window's shape asks.
class Page {
public:
	static constexpr double WIDTH = 1080;

	static const Vec2& size() { return size_; }
	// The app says it when the window changes; tests set what they like.
	static void set_height(double height) {
		if (std::exchange(size_.y, static_cast<float>(height)) != static_cast<float>(height)) resized.emit();
	}
	static void follow(const Vec2& window) { set_height(WIDTH * window.y / window.x); }
	inline static Signal<> resized;

private:
	inline static Vec2 size_{WIDTH, 2400};
};
