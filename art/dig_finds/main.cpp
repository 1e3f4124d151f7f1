/*
 * Paints the sheets of the dig's icons and hands them to Easel::paint with their file names. An
 * icon draws itself into a fresh Thing, a Look turns that into a picture, and sheet lays it into
 * its cell. Finds and shadows take the same relics, cells and margin, so a shadow fits its find at
 * half the size.
 */
#include "finds.h"

#include "art/paint/flat.h"
#include "art/paint/parallel.h"

#include <cstdlib>

namespace {

constexpr int CELL = 256, GRID = 8;

// As it lies in the wall: the rock around it is dark.
Picture bedded(const Picture& thing) {
	constexpr int REACH = 13;
	Picture result(CELL, CELL);
	in_parallel(CELL, [&](int y) {
		for (int x = 0; x < CELL; ++x) {
			double near = 0, all = 0;
			for (int dy = -REACH; dy <= REACH; dy += 2)
				for (int dx = -REACH; dx <= REACH; dx += 2) {
					const double weight = std::max(0.0, 1 - std::hypot(dx, dy) / REACH);
					// Sampling up and to the left moves the shade 2 to the right and 3 down.
					const int u = x + dx - 2, v = y + dy - 3;  // it falls away from the light
					all += weight;
					if (u >= 0 && v >= 0 && u < CELL && v < CELL) near += weight * thing.at(u, v)[3] / 255;
				}
			result.set(x, y, Flat::over(thing.color(x, y), Color(0.04, 0.02, 0.03, 0.72 * smoothstep(0.0, 0.6, near / all))));
		}
	});
	return result;
}

// Ore must be told from any ground at arm's length: it has a rim of its own colour, brightest towards the light.
Picture rimmed(const Picture& thing) {
	constexpr int WIDE = 5;
	const auto there = [&](int x, int y) { return x >= 0 && y >= 0 && x < CELL && y < CELL ? thing.at(x, y)[3] / 255.0 : 0; };
	Color own(0, 0, 0);
	for (int y = 0; y < CELL; ++y)
		for (int x = 0; x < CELL; ++x) {
			const Color seen = thing.color(x, y);
			// Weighted by alpha and by brightness squared, so dark rock in the picture hardly
			// tints the rim.
			own = own + seen * (there(x, y) * std::pow(std::max({seen.r, seen.g, seen.b}), 2));  // by what gleams
		}
	own = lerp(own * (1 / std::max({own.r, own.g, own.b})), WHITE, 0.2);
	Picture result(CELL, CELL);
	in_parallel(CELL, [&](int y) {
		for (int x = 0; x < CELL; ++x) {
			// The rim is full to 4.5 pixels from the thing and gone at 5.5.
			double near = 0;
			for (int dy = -WIDE; dy <= WIDE; ++dy)
				for (int dx = -WIDE; dx <= WIDE; ++dx)
					near = std::max(near, there(x + dx, y + dy) * clamped(WIDE + 0.5 - std::hypot(dx, dy), 0, 1));
			// Compares what lies down right with what lies up left: 1 on the rim's upper left,
			// 0.55 on the opposite side, 0.775 where both are alike.
			const double lit = 0.775 + 0.225 * (there(x + 5, y + 7) - there(x - 5, y - 7));
			result.set(x, y, Flat::over(thing.color(x, y), (own * lit).with_alpha(near)));
		}
	});
	return result;
}

// FINDS=ruby,coal paints these alone, on a sheet without the others: for whoever works on them.
bool wanted(const std::string& name) {
	const char* only = std::getenv("FINDS");
	// Commas around both make only whole names match. Unset paints everything; set but empty
	// paints nothing.
	return !only || ("," + std::string(only) + ",").find("," + name + ",") != std::string::npos;
}

constexpr double IN_WALL = 0.06, ON_CARD = 0.03;  // the margins

using Look = std::function<Picture(Thing&)>;
Picture sheet(int rows, int side, const Look& look, std::initializer_list<std::vector<Finds::Icon>> lists) {
	Picture sheet(GRID * side, rows * side);
	for (const auto& icons : lists)
		for (const Finds::Icon& icon : icons) {
			if (!wanted(icon.name)) continue;
			Thing thing;
			icon.make(thing);
			// With eight to a row, cell 20 goes to column 4, row 2.
			sheet.lay(look(thing), icon.cell % GRID * side, icon.cell / GRID * side);
		}
	return sheet;
}

Picture finds() {
	Picture all = sheet(8, CELL, [](Thing& thing) { return bedded(thing.photo(CELL, IN_WALL)); }, {Finds::upper_relics(), Finds::lower_relics()});
	// The ores take the top three rows, cells 0 to 23, so relics belong from 24 on. The rim comes
	// before the bedding, which then darkens the rock around the rim too.
	all.lay(sheet(3, CELL, [](Thing& thing) { return bedded(rimmed(thing.photo(CELL, IN_WALL))); }, {Finds::ores()}), 0, 0);
	return all;
}
Picture shadows() {
	return sheet(8, CELL / 2, [](Thing& thing) { return thing.shadow(CELL / 2, IN_WALL); }, {Finds::upper_relics(), Finds::lower_relics()});
}
Picture pics() {
	return sheet(10, CELL, [](Thing& thing) { return thing.photo(CELL, ON_CARD); }, {Finds::minerals(), Finds::stock(), Finds::parts()});
}

}  // namespace

int main(int count, char** arguments) {
	return Easel::paint(count, arguments, {
		{"dig/finds.webp", finds, 0.94},
		{"dig/museum/shadows.webp", shadows},
		{"dig/pics.webp", pics, 0.94},
	});
}
