#pragma once

#include "engine/geometry/picture.h"
#include "face.h"

#include <array>
#include <optional>
#include <string>

// The pictures that the coins' shader reads, a tile for each face: the colour; the normal (red and
// green) with how open the place is (blue); metal, roughness and what shines by itself.
class Atlas {
public:
	static constexpr int COLUMNS = 6, ROWS = 6, SIDE = COLUMNS * Face::SIDE;
	static constexpr std::array FILES = {"albedo.png", "normal.png", "surface.png"};

	Atlas();
	// What lies in the folder; one with fewer rows is filled up. Nothing when a picture is missing or unfit.
	static std::optional<Atlas> load(const std::string& folder);
	// All files or none take their places. Answers the one that could not be written, or nothing.
	std::string save(const std::string& folder) const;

	void put(int tile, const Face& face);
	// As if lit by a lamp, to look at.
	Picture proof() const;

private:
	std::array<Picture, FILES.size()> pictures_;
};
