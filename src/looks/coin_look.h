#pragma once

#include "engine/geometry/material.h"
#include "engine/geometry/mesh.h"
#include "src/looks/coin_facts.h"

// How coins look: one mesh for all of them, and one material for each kind, whose faces are tiles of
// an atlas. What tells one coin from another of its kind is given with each copy.
//
// A coin drawn alone takes its values from the node (`Drawn::set`): "wear" from 0 to 1, and on a
// revealed prize coin "prize", the place of its picture, and "finish" (1 bronze, 2 silver, 3 gold).
class CoinLook {
public:
	static constexpr int PRIZE_COUNT = 22;
	static constexpr const char* SHADER = "coin";
	static constexpr int SEGMENTS = 36;
	static constexpr double BEVEL = 0.022;
	static constexpr double FACE_SCALE = 0.96;  // the coin's share of a tile's width
	// The atlas, in tiles from the top left.
	static constexpr const char* ALBEDO = "assets/coins/albedo.png";
	static constexpr const char* NORMAL = "assets/coins/normal.png";
	static constexpr const char* SURFACE = "assets/coins/surface.png";
	static inline const Vec2 GRID{6, 6};
	static constexpr int PRIZE_TILE = 6, PRIZE_BACK_TILE = 28, MYSTERY_TILE = 29, LODESTONE_TILE = 30, POPPER_TILE = 31,
						 SPLITTER_TILE = 32, SHARD_TILE = 33;

	static constexpr Color GOLD{1.0, 0.73, 0.27}, SILVER{0.9, 0.92, 0.95}, IRON{0.5, 0.5, 0.56};
	static constexpr Color MAGNET_TINT{0.5, 0.85, 1.0};  // of what glints when a coin falls straight
	static constexpr int PRIZE_REVEALED = 100;           // stands for a kind where materials are asked for

	// The colour of a kind in sparks, flashes and glows.
	static Color tint(int kind);
	static MaterialRef material(int kind);
	static MaterialRef prize_material() { return material(PRIZE_REVEALED); }
	static MeshRef mesh();
	// The front as a flat picture; null without one.
	static TextureRef face(int kind);
	// Whether its light beats; the node is told the "time" then.
	static bool pulses(int kind);

	// "mirror", "full", "subtle" or "plain": how much is done for the metal. False for another name.
	static bool set_look(Id name);
	static Id look();
	static std::vector<Id> looks();

	// How worn this one of all coins is.
	static double wear(CoinFacts::Kind kind, uint64_t number);
};
