#pragma once

#include "engine/base/log.h"
#include "engine/canvas/sketch.h"
#include "engine/geometry/drawn.h"
#include "engine/geometry/world.h"
#include "engine/gpu/gpu.h"

#include <gtest/gtest.h>

// Small pictures of small trees, all by one GPU: its shaders take a while to build.
class GpuTest : public testing::Test {
protected:
	static constexpr int SIZE = 64;
	Tree tree;

	static Gpu& gpu() {
		static std::unique_ptr<Gpu> gpu = Gpu::off_screen();
		return *gpu;
	}
	Picture picture(int width = SIZE, int height = SIZE) {
		World::set_page({width, height});
		return gpu().picture(tree, {width, height}, {width, height});
	}

	// Looks along -z at a square of 2 x 2 units around the origin; colours come out as they go in.
	World& world() {
		World& world = tree.root().make<World>("World");
		world.air.glow = 0;
		world.air.white = 1;
		Camera& camera = world.make<Camera>();
		camera.orthographic = true;
		camera.extent = 2;
		camera.near = 1;
		camera.far = 20;
		camera.set_position({0, 0, 10});
		return world;
	}
};

// What most of the light at a point is.
enum Hue { DARK, RED, GREEN, BLUE, LIGHT };
inline Hue hue(const Picture& picture, double x, double y) {
	const uint8_t* p = picture.at(static_cast<int>(x * picture.width), static_cast<int>(y * picture.height));
	int high = std::max({p[0], p[1], p[2]}), low = std::min({p[0], p[1], p[2]});
	if (high < 40) return DARK;
	if (low > high * 0.8) return LIGHT;
	return p[0] == high ? RED : p[1] == high ? GREEN : BLUE;
}
