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
					const int u = x + dx - 2, v = y + dy - 3;  // it falls away from the light
					all += weight;
					if (u >= 0 && v >= 0 && u < CELL && v < CELL) near += weight * thing.at(u, v)[3] / 255;
				}
			result.set(x, y, Flat::over(thing.color(x, y), Color(0.04, 0.02, 0.03, 0.72 * smoothstep(0.0, 0.6, near / all))));
		}
	});
	return result;
}

// FINDS=ruby,coal paints these alone, on a sheet without the others: for whoever works on them.
bool wanted(const std::string& name) {
	const char* only = std::getenv("FINDS");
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
			sheet.lay(look(thing), icon.cell % GRID * side, icon.cell / GRID * side);
		}
	return sheet;
}

Picture finds() {
	return sheet(8, CELL, [](Thing& thing) { return bedded(thing.photo(CELL, IN_WALL)); }, {Finds::ores(), Finds::upper_relics(), Finds::lower_relics()});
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
