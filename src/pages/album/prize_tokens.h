#pragma once

#include "engine/geometry/world.h"
#include "engine/ui/picture_box.h"
#include "src/prizes/album_sets.h"

// The small picture of a prize at a finish, as pages and messages show it: its painted portrait where there is
// one, else the minted coin of an animal or the object itself on a metal plate. All coins of a finish, and all
// members of an object set at a finish, are tiles of one picture. It can be used at once and fills in over the
// next frames, an object in each, so that a page full of them opens without a halt.
class PrizeTokens : public View {
public:
	static constexpr int TILE = 256;  // pixels

	static TextureRef picture(Tree& tree, Id prize, int finish = AlbumSets::GOLD_FINISH);

protected:
	void enter() override;
	void frame(double delta) override;

private:
	const AlbumSets::Set* set_;  // null: the animals' coins
	const int finish_;
	const Vec2i tiles_;
	Spatial& stand_;
	std::vector<int> asked_;  // tiles with objects, in the order in which they were asked for
	size_t shown_ = 0;        // of these

	PrizeTokens(const AlbumSets::Set* set, int finish, const Vec2i& tiles);
	TextureRef tile(Id prize);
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
