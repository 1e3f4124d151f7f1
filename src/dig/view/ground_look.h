#pragma once

#include "engine/canvas/item.h"
#include "src/dig/view/dig_maps.h"

// The solid part of the claim. It stands still, so it is drawn in pieces that the GPU keeps as pictures (shaders/dig/
// ground.glsl), and only those in which something changed are drawn anew. They are moved along with the camera, and the
// next ones are ready before they come into sight.
class GroundLook : public CanvasItem {
public:
	// `seen` is what shows the pieces.
	GroundLook(const DigMaps& maps, const MaterialRef& seen);

	const MaterialRef material;

	bool cover(const Vec2& from, const Vec2& to);  // in tiles; answers whether others are covered now
	// Those that are, first and last.
	Vec2i first() const;
	Vec2i last() const;
	void renew(const Vec2i& tile);
	void renew();
	// Other strata are at hand from now on than these: what reaches into others has to be drawn anew.
	void renew_beyond(const Vec2i& strata);

private:
	class Piece;
	const DigMaps& maps_;
	const MaterialRef sparkle_;
	std::vector<Piece*> pieces_;
	Vec2i first_{0, 0}, last_{-1, -1};  // of those that are covered
};
