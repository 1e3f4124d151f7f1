#pragma once

#include "engine/canvas/text3d.h"

// A won prize, held up to the player: it rises out of the tray, turns its face to the camera and tells how
// far it has got in the album. One at a time; a new one takes its place.
class PrizeReveal : public Spatial {
public:
	static constexpr double THING_SIZE = 1.1;  // greatest length of a prize object

	PrizeReveal();

	// `count`: times won, this one included. `facing`: the camera's turn.
	void show(Id prize, int64_t count, bool is_new, const Basis& facing);

	// Whether this win lifted the prize to a better finish.
	static bool promoted(int64_t count, bool is_new);
	static std::string line(int64_t count, bool is_new);

protected:
	void frame(double delta) override;

private:
	Sprite& rays_;  // of light, behind it
	Spatial& spindle_;
	MeshNode &coin_, &thing_;
	Text3D& line_;
	std::shared_ptr<Tween> moves_;
};
