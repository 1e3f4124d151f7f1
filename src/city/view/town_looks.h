#pragma once

#include "src/city/rules/city_world.h"
#include "src/city/view/city_sprites.h"

// Which picture stands on which tile of a town. Homes look like what lies around them, each thing varies by its tile's
// `look`, and here and there stands an oddity.
class TownLooks {
public:
	explicit TownLooks(const CityWorld& town) : town(town) {}

	const CityWorld& town;
	const std::shared_ptr<const CitySprites> sprites = CitySprites::load();

	// Names; empty where there is none.
	std::string painting(int x, int y) const;  // the building, park or oddity that belongs there
	std::string drawn_as(int x, int y) const;  // what is seen: trees and empty lots as well, and only what there is a picture of
	const CitySprites::Sprite* sprite(int x, int y) const;  // of a tile on the map

	std::string hood(int x, int y) const;
	void forget() { hoods_known_ = sprites_known_ = false; }  // something else stands there

	// Reeds and rocks along the banks of a water tile.
	struct Prop {
		const CitySprites::Sprite* sprite;
		Vec2 at;  // on the map
		bool mirrored;
	};
	std::vector<Prop> bank_props(int x, int y) const;

private:
	enum Hood : uint8_t { PLAIN, WOODS, RIVER, PARK, WORKS, HOOD_KINDS };  // the later one wins
	mutable std::array<Hood, CityTown::TILES> hoods_{};
	mutable std::array<const CitySprites::Sprite*, CityTown::TILES> sprites_{};
	mutable bool hoods_known_ = false, sprites_known_ = false;

	Hood hood_at(int i) const;
	void survey_hoods() const;
	std::string building(int i) const;
	std::string painted(const std::string& what, int look) const;
};
