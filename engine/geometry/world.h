#pragma once

#include "engine/geometry/camera.h"
#include "engine/geometry/light.h"
#include "engine/geometry/material.h"

// The air of a world: what is behind everything, the light from everywhere, and how the
// finished picture is developed. The sky is a shader that is never seen; it is drawn once into
// a small blurred cube and lights and mirrors from there.
struct Air {
	Color background{0, 0, 0};
	MaterialRef sky;                  // null: even light of the ambient colour
	// What the sky shows is as far as this from its middle, so that mirrors show it from where they are.
	Vec3 sky_middle{0, 0, 0};
	double sky_distance = 0;          // 0: endlessly far
	Color ambient{1, 1, 1};
	double ambient_energy = 0.4, reflection_energy = 1;
	double exposure = 1, white = 4;   // filmic curve
	double glow = 0.3, glow_strength = 0.9, glow_bloom = 0, glow_threshold = 1.5;
	double saturation = 1, contrast = 1, brightness = 1;
};

// A place to be seen in 3D: everything below it is drawn with its lights, its air and its
// current camera. The scene's own is drawn to the whole page under the 2D layers.
class World : public Node {
public:
	explicit World(std::string name = "");
	~World() override;
	Air air;
	Camera* camera() const { return camera_.get(); }
	void set_camera(Camera* camera);
	// Whoever owns the window tells its page; the cameras of all worlds but the views' follow.
	static void set_page(const Vec2& size);
	// Of the page's size; 2D stays sharp. Read and set by whoever governs the frame rate.
	static double scale;
	static int samples;  // softens edges; 0 or 4
	static bool shown;   // benches draw without any 3D

	static World* of(const Node& node);  // the nearest above, or null
	static const std::vector<World*>& all();  // in or out of a tree, oldest first

protected:
	void fit(const Vec2& page);

private:
	Ref<Camera> camera_;
	Vec2 page_;
};

// A world that is drawn into a texture of its own, every frame until it is frozen.
class View : public World {
public:
	View(std::string name, int width, int height);
	// Its picture has a size but no pixels.
	TextureRef texture() const { return texture_; }
	bool transparent = true;
	enum Update { ALWAYS, ONCE, FROZEN } update = ALWAYS;
	const int width, height;

private:
	TextureRef texture_;
};
