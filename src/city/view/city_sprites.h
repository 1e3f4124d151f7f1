#pragma once

#include "engine/base/workers.h"
#include "engine/canvas/canvas.h"

#include <map>

// The town's painted pictures, by name: buildings, trees, ducks and grounds. anchors.json beside them tells where each
// lies on its tile. All that stand on the map are put together in one texture, so that a whole town is drawn at once, and
// their pictures by night in a second one, in the same places.
class CitySprites {
public:
	struct Sprite {
		Vec2 centre{0, 0};       // the pixel that lies in the tile's middle
		double scale = 1;        // of a pixel, on the map
		TextureRef day, night;   // the latter null for what has no lights
		TextureRef place;        // where both lie, for shaders that read them by themselves
		std::vector<bool> seen;  // pixel by pixel

		// `at` is the tile's middle. Any of the three will do for a picture.
		void draw(Canvas& canvas, const TextureRef& picture, const Vec2& at, const Color& tint = WHITE, double size = 1, bool mirrored = false) const;
		void draw_afloat(Canvas& canvas, const Vec2& at, const Color& tint, double size, bool mirrored) const;  // without its feet
		bool solid(const Vec2& from_middle) const;  // whether something is seen there, on the map
	};

	// Shared by all who ask, and gone with the last of them.
	static std::shared_ptr<const CitySprites> load();
	explicit CitySprites(const std::string& folder);
	~CitySprites() { packing_.wait(); }
	bool ready() const { return packing().done(); }  // nobody has to wait for any but the grounds

	bool has(std::string_view name) const { return records_.contains(name); }
	const Sprite* find(std::string_view name) const;  // null when there is none
	std::vector<std::string> grounds() const;         // their files
	TextureRef ground(std::string_view name) const;   // runs on without a seam; null when there is none
	// Oddities that may stand in for a kind of building, "res" or "park", sorted.
	const std::vector<std::string>& oddities(const std::string& kind) const;

	const TextureRef& days() const;
	const TextureRef& nights() const;  // put together only when they are drawn, or fetched before
	const TextureRef& white() const;  // the place of a plain spot in both

private:
	struct Record {
		std::string day, night;  // files; the latter empty for what has no lights
		Sprite sprite;
	};
	mutable std::map<std::string, Record, std::less<>> records_;
	mutable TextureRef days_, nights_, white_;
	mutable Workers::Task packing_;
	std::map<std::string, std::string, std::less<>> grounds_;
	std::map<std::string, std::vector<std::string>> oddities_;

	void read(const std::string& folder, const std::string& name, const Value& record);
	const Workers::Task& packing() const;
	void pack() const;
};
