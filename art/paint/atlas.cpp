#include "art/paint/atlas.h"


static constexpr int ROOM = 4;  // nothing of a neighbour is seen when sprites are drawn smaller
static constexpr int WIDEST = 4096;  // what every phone takes

// Gives each sprite its place and answers how tall the whole is.
static int lay_out(const std::vector<Sprite>& sprites, int width, std::vector<Vec2i>& places) {
	places.clear();
	int x = 0, y = 0, row = 0;
	for (const auto& [name, picture] : sprites) {
		if (x > 0 && x + picture.width + ROOM > width) {
			x = 0;
			y += row;
			row = 0;
		}
		places.emplace_back(x, y);
		x += picture.width + ROOM;
		row = std::max(row, picture.height + ROOM);
	}
	return y + row;
}

Painted atlas_of(std::vector<Sprite> sprites) {
	std::ranges::stable_sort(sprites, std::greater(), [](const Sprite& sprite) { return sprite.picture.height; });
	int width = ROOM;
	for (const Sprite& sprite : sprites) width = std::max(width, sprite.picture.width + ROOM);
	std::vector<Vec2i> places;
	while (width < WIDEST && lay_out(sprites, width, places) > width) width += 16;

	Picture whole(width, lay_out(sprites, width, places));
	std::string list;
	for (size_t i = 0; i < sprites.size(); ++i) {
		const Picture picture = sprites[i].picture.with_channels(4);
		const Vec2i at = places[i];
		whole.lay(picture, at.x, at.y);
		for (int part : {at.x, at.y, picture.width, picture.height}) list += std::to_string(part) + " ";
		list += sprites[i].name + "\n";
	}
	return {std::move(whole), std::move(list)};
}
