#pragma once

#include "engine/geometry/world.h"
#include "src/run/album_sets.h"

// The small picture of a prize at a finish, as pages and messages show it: its painted portrait where there is
// one, else the minted coin of an animal or the object itself on a metal plate. All coins of a finish, or all
// members of an object set, are drawn together, once, when the first of them is seen.
class PrizeTokens : public View {
public:
	static constexpr int TILE = 256;  // pixels

	static TextureRef picture(Tree& tree, Id prize, int finish = AlbumSets::GOLD_FINISH);

private:
	PrizeTokens(const std::string& name, const Vec2i& tiles);
	void see_from(double pitch, double rows);
	void light(double pitch, double yaw, double energy);
	void show_coins(int finish);
	void show_objects(const AlbumSets::Set& set, int finish);
};
