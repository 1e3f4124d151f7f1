#pragma once

#include "art/paint/film.h"

#include <functional>

// A square of ground seen from the front, worked in relief and lit from the upper left. It goes on without a seam
// on every side. Places are in tiles from its top left corner, y downward; heights are in tiles too.
class Relief {
public:
	struct Spot {
		float height = 0;
		Color color;
		float gloss = 0.1f;  // 0 chalk, 1 wet
		float glow = 0;      // light of its own, in its colour
	};

	Relief(int side, int tiles, int seed);

	using Work = std::function<void(Spot& spot, const Vec2& at)>;
	// Every place.
	void cover(const Work& work);
	// A thing around this place, no larger than `reach`; the work sees how far it is from there. Turned clockwise.
	void stamp(const Vec2& at, double reach, double angle, const Work& work);

	// Chance that goes on without a seam. `grain` features to a tile; -1 to 1.
	float soft(const Vec2& at, const Vec2& grain, int kind = 0) const;
	float soft(const Vec2& at, double grain, int kind = 0) const { return soft(at, Vec2(grain), kind); }
	float clouds(const Vec2& at, double grain, int octaves = 4, int kind = 0) const { return clouds(at, Vec2(grain), octaves, kind); }
	float clouds(const Vec2& at, const Vec2& grain, int octaves = 4, int kind = 0) const;
	// The plane cut into cells, `grain` to a tile.
	struct Cell {
		Vec2 away;   // from its middle, in cells
		float edge;  // how far its border is, in cells
		float dice;  // 0 to 1, the same all over it
	};
	Cell cells(const Vec2& at, const Vec2& grain, int kind = 0, float order = 0) const;  // 1: honeycombs
	Cell cells(const Vec2& at, double grain, int kind = 0) const { return cells(at, Vec2(grain), kind); }

	struct Light {
		double relief = 0.85;  // how steep it looks
		double shade = 0.5;    // how dark the hollows are
		double exposure = 1;
		double color = 1;      // how rich
		double brush = 2.2;   // its strokes, in thousandths of the side
	};
	Picture lit(const Light& light) const;

private:
	int side_, tiles_, seed_;
	std::vector<Spot> spots_;

	Vec2i whole(const Vec2& grain) const;
};
