#pragma once

#include "engine/canvas/canvas.h"

#include <map>

// The town's painted pictures, by name: buildings, trees, ducks and grounds. anchors.json beside them tells where each
// lies on its tile. All that stand on the map are put together in one texture, so that a whole town is drawn at once; the
// night has one of its own, made when it is first needed.
class CitySprites {
public:
	struct Sprite {
		Vec2 centre{0, 0};      // the pixel that lies in the tile's middle
		double scale = 1;       // of a pixel, on the map
		bool lights = false;    // has a picture by night
		TextureRef day, night;  // without lights the night's is the day's

		void draw(Canvas& canvas, const Vec2& at, const Color& tint = WHITE, double size = 1, bool mirrored = false) const;
		void draw_by_night(Canvas& canvas, const Vec2& at, const Color& tint = WHITE, double size = 1, bool mirrored = false) const;
		void draw_afloat(Canvas& canvas, const Vec2& at, const Color& tint, double size, bool mirrored) const;  // without its feet
		bool solid(const Vec2& from_middle) const;  // whether something is seen there, on the map

	private:
		void draw(Canvas& canvas, const TextureRef& picture, const Vec2& at, const Color& tint, double size, bool mirrored, double cut = 0) const;
	};

	// Shared by all who ask, and gone with the last of them.
	static std::shared_ptr<const CitySprites> load(const std::string& folder = "assets/city/sprites/");
	explicit CitySprites(const std::string& folder);

	bool has(std::string_view name) const { return records_.contains(name); }
	const Sprite* find(std::string_view name) const;  // null when there is none
	TextureRef ground(std::string_view name) const;   // runs on without a seam; null when there is none
	// Oddities that may stand in for a kind of building, "res" or "park", sorted.
	const std::vector<std::string>& oddities(const std::string& kind) const;

	void fetch_nights() const;  // soon they are needed
	void ready_nights() const;  // before anything is drawn by night

private:
	struct Record {
		std::string day, night;  // files
		Sprite sprite;
	};
	mutable std::map<std::string, Record, std::less<>> records_;
	mutable bool days_ready_ = false, nights_ready_ = false;
	std::map<std::string, std::string, std::less<>> grounds_;
	std::map<std::string, std::vector<std::string>> oddities_;

	void read(const std::string& folder, const std::string& name, const Value& record);
	void ready_days() const;
};
