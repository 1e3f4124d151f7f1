#pragma once

#include "src/dig/art/dig_art.h"
#include "src/dig/view/rig/rig_motion.h"

// Where the rig's parts are now, in pixels of the figure before it is scaled: from the middle of its underside, x
// forward, y down. Sizes follow the pictures.
struct RigFrame {
	static constexpr double T = DigArt::TILE;
	// In tiles.
	static constexpr double BODY_W = 1.22, TREAD_W = 1.1;
	static constexpr double OVERLAP = 0.12;  // of body and tread
	static constexpr double DRILL_L = 0.66;  // at tier 0
	static constexpr double HEAD_L = 0.3;    // what drives the drill
	static constexpr double RAM_L = 0.34;

	static constexpr double GIRTH = 1.2;  // of the drill
	static constexpr double DRAW_SCALE = 1.32;

	RigFrame(const DigMine& game, const RigMotion& motion);

	Vec2 tread;   // its size
	Rect body;    // as high as the hull's picture
	double tall;  // of the first hull: what joins the body hangs by this
	double top;   // of a body so high

	Transform2D mount;  // of the arm, where drill and drive head lie along x
	Rect bit, head;
	bool arm_behind;  // it points down, behind tread and body
	Vec2 tip() const { return mount * Vec2(bit.position.x + bit.size.x * DigArt::DRILL_TIP, 0); }

	// A place on the body, in shares of its size.
	Vec2 on_body(double x, double y) const { return body.position + body.size * Vec2(x, y); }
	// A picture of this width (in shares of the body's) whose foot's middle stands there.
	Rect stood(const TextureRef& picture, double x, double y, double width) const;

	static double aspect(const TextureRef& picture);  // height to width
	// How far the springs are pressed by the ground and a running engine; `behind` by so many treads.
	static double jolt(const DigMine& game, const RigMotion& motion, double behind);
};
