#pragma once

#include "engine/geometry/texture.h"
#include "src/dig/game/dig_game.h"

// The claim as the shaders read it: small pictures with a texel for each tile. They are painted whole for a new
// claim; after that only tiles that changed are.
class DigMaps {
public:
	// What a tile looks like. Gas lies hidden in plain rock, traps in plain timber.
	enum Mat : uint8_t { OPEN, ROCK, GRANITE, GRAVEL, LAVA, FLOOR, WATER, TIMBER, CRYSTAL, BONE, CACHE, PLUG, HOLLOW, HOLLOW_LIT, SKY };
	static Mat material(int kind);
	static constexpr double LIGHT_R = 2.6;  // tiles: how far a glowing one shines

	explicit DigMaps(const DigGame& game);

	// Red: its Mat. Green: its stratum. Blue: the cell of its find in DigArt::finds + 1, and FLAWLESS for such a one. Alpha:
	// the Side it just flowed in from.
	const TextureRef tiles;
	static constexpr int FLAWLESS = 128, FALLS = 16;
	// The Mats of the four tiles that meet in each corner, as they are seen, with a corner more on each side. What falls has
	// FALLS on top.
	const TextureRef corners;
	const TextureRef light;  // warm and cool, 0 to 255; the same again as it reaches around corners
	const TextureRef rock;   // 255 where something solid is: light passes it badly

	enum Side : uint8_t { NOWHERE, LEFT, RIGHT };

	void paint();
	// Answers where solid things look different now.
	std::vector<Vec2i> repaint(const std::vector<Vec2i>& changed);
	void flows_from(const Vec2i& tile, Side side);
	static constexpr float NEAR = 0.25;    // tiles: how far a rough edge may lie from where it belongs, and more
	bool open_near(const Vec2& at) const;  // some tile as near as that isn't solid

private:
	const DigGame& game_;

	Mat look_of(int c, int r) const;
	bool set_tile(int c, int r);
	void set_corners(int c, int r);
	void set_corners_around(int c, int r);  // of all tiles whose fall hangs on this one
	bool falls(int c, int r) const;
	Vec2 emits(int c, int r) const;  // warm, cool
	void shine(int c, int r);
	void spread(int c, int r);
	bool relight(int c, int r);  // whether there was or is any light
};
