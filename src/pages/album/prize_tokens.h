#pragma once

#include "engine/geometry/world.h"
#include "engine/ui/picture_box.h"
#include "src/prizes/album_sets.h"

// The small picture of a prize at a finish, as pages and messages show it: its painted portrait where there is
// one, else the minted coin of an animal or the object itself on a metal plate. All coins of a finish, and all
// members of an object set at a finish, are tiles of one picture. It can be used at once and fills in over the
// next frames, an object in each, so that a page full of them opens without a halt; those in view come first.
class PrizeTokens : public View {
public:
	static constexpr int TILE = 256;  // pixels

	static TextureRef picture(Tree& tree, Id prize, int finish = AlbumSets::GOLD_FINISH, Control* shown_by = nullptr);

	// All of an object set, or the animals' coins. `shown_by` is what waits for a tile: without it, it comes at once.
	static PrizeTokens& for_set(Tree& tree, const AlbumSets::Set* set, int finish);
	TextureRef tile(Id prize, Control* shown_by = nullptr);

protected:
	void enter() override;
	void frame(double delta) override;

private:
	const AlbumSets::Set* set_;  // null: the animals' coins
	const int finish_;
	const Vec2i tiles_;
	Spatial& stand_;
	std::set<int> drawn_;  // tiles with objects

	PrizeTokens(const AlbumSets::Set* set, int finish, const Vec2i& tiles);
	void see_from(double pitch, const Vec2& light, double energy);
	Vec3 spot(int tile, double row) const;
	void show_coins();
	void show_object(int tile);
};

// A prize's token on a page. It asks for its picture once time passes for it: not as long as it is held.
class PrizeToken : public PictureBox {
public:
	PrizeToken(Id prize, double side, int finish = AlbumSets::GOLD_FINISH) : prize_(prize), finish_(finish) { set_least(Vec2(side)); }

protected:
	void frame(double delta) override;

private:
	Id prize_;
	int finish_;
};
