#pragma once

#include "engine/canvas/canvas.h"
#include "src/dig/view/rig/rig_frame.h"

// What turns on one rig: its tread and its drill.
struct RigGears {
	MaterialRef tread, drill;
	RigGears();
};

// Draws the rig once, part by part from the back to the front, as its tiers, looks, marks, load and damage have it.
// The canvas' origin is the middle of its underside.
class RigDrawing {
public:
	RigDrawing(Canvas& canvas, const DigMine& game, const RigMotion& motion, const RigGears& gears);
	void draw();

private:
	static constexpr double T = RigFrame::T;
	Canvas& canvas_;
	const DigMine& game_;
	const RigMotion& motion_;
	const RigGears& gears_;
	const RigFrame at_;
	const Color metal_;  // what the whole rig is multiplied by; the body flashes besides
	const Color tint_;
	const Color light_;  // of its lamps; clear while they are out

	int tier(DigData::Line line) const { return game_.tier(line); }
	bool wrecked() const { return game_.state == DigMine::WRECK; }
	void picture(const TextureRef& picture, const Rect& r) { canvas_.picture(picture, r, tint_); }
	void glow(const Vec2& at, const Vec2& size, const Color& color);
	void triangle(const Vec2& a, const Vec2& b, const Vec2& tip, const Color& base, const Color& end);

	// Behind it
	void shadow();
	void balloon();
	void trailer();
	void heap(const Rect& bay, int stage);
	std::array<Color, 5> load() const;
	void thrusters();
	void flames(const std::vector<double>& xs, double y);

	void tread();

	// The arm
	void arm();
	void ram();
	void hoses();
	void drill();

	// The body
	void driver();
	void hull();
	double grown(DigData::Line line) const;
	void tank();
	void roof();
	void lamp(const TextureRef& picture, double x, double y, double width, double reach);
	void glare(const Vec2& at, double radius);
	void ornament();
	void drawn_ornament(int which, const Vec2& foot);
	void badges();
	void badge(int mark, const Vec2& at);
	void painted_flames();
	void radar();
};
