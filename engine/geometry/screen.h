#pragma once

#include "engine/geometry/picture.h"
#include "engine/tree/node.h"

#include <functional>

class Texture;

// What one picture took.
struct DrawCounts {
	int visible = 0, shadow = 0, page = 0;  // draw calls of the 3D picture, its shadows, the 2D items
	int developing = 0;                     // and of exposure, glow and skies
	int64_t triangles = 0, objects = 0;     // objects: copies of meshes, and stretches of the page
	double msec = 0;                        // that this thread worked, the driver's share included, waiting not
	double gpu_msec = 0;                    // the GPU's, of a picture just before; see Screen::timed
	size_t memory = 0;                      // bytes on the GPU
	int all() const { return visible + shadow + page + developing; }
};

// What the app is seen on, for those who govern it, measure it or want a picture of it. The running
// app fills it in; where nothing is drawn it stays empty.
class Screen {
public:
	inline static Vec2i pixels{0, 0};  // the window's
	// Frames a second at most; 0: as many as the display shows.
	inline static int most_frames = 0;
	inline static double frames = 0;   // measured over the last second
	// A picture follows this frame. Of several that make up for a slow picture only the last is seen.
	inline static bool seen = true;
	// A game in play is held: what moves by the time alone, in shaders, asks for no picture.
	inline static bool still = false;
	// No GPU works here, but the processor, which is quick at other things. Known once there is a context to draw in.
	inline static bool by_processor = false;

	inline static DrawCounts counts;   // of the last picture
	// Somebody measures: the GPU's share too, where it has a clock, and where there is no window as well.
	inline static bool timed = false;
	inline static bool drawing = true;  // off: frames go on, and nothing is drawn

	static std::optional<Picture> picture() { return take_picture ? take_picture() : std::nullopt; }
	// Builds what the branch needs to be drawn, so that nothing is built in play. Stops when the time
	// is over; true when all is done.
	static bool warm(Node& branch, double most_msec = 1e9) { return !warm_up || warm_up(branch, most_msec); }
	// The same for one large picture of the page, which nobody waits for: so much of a frame goes to it, until it is true.
	static bool send(const Texture& picture, double most_msec) { return !send_up || send_up(picture, most_msec); }

	inline static std::function<std::optional<Picture>()> take_picture;
	inline static std::function<bool(Node&, double)> warm_up;
	inline static std::function<bool(const Texture&, double)> send_up;
};
