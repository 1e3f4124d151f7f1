// Bakes the coins' atlas: `coins OUTPUT_FOLDER ART_FOLDER`. `tiles=6,9-12` paints only these anew, into
// the atlas that is there; `proof=FILE` also writes a picture to look at.
#include "art/paint/parallel.h"
#include "atlas.h"

#include "engine/base/files.h"

#include <charconv>
#include <cstdio>
#include <filesystem>
#include <set>

namespace {

int fail(const std::string& why) {
	std::fprintf(stderr, "BAKE_FAIL %s\n", why.c_str());
	return 1;
}

// Text without the separator comes back as one piece, even when empty, so there is always a front
// and a back. The views point into the caller's text.
std::vector<std::string_view> pieces(std::string_view text, char at) {
	std::vector<std::string_view> found;
	for (size_t end; (end = text.find(at)) != text.npos; text.remove_prefix(end + 1)) found.push_back(text.substr(0, end));
	found.push_back(text);
	return found;
}

// The number must fill the text: an empty one or 12x gives nothing.
std::optional<int> whole(std::string_view text) {
	int number = 0;
	auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
	return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

std::set<int> tiles_of(std::string_view list) {
	std::set<int> tiles;
	for (std::string_view part : pieces(list, ',')) {
		auto ends = pieces(part, '-');
		// A lone number is both ends, so 6 gives 6 to 6; 9-12 gives four tiles and 12-9 none. A
		// part without a number at either end is skipped.
		auto from = whole(ends.front()), to = whole(ends.back());
		if (!from || !to) continue;
		// 30-99 stops at 35, the last tile.
		for (int tile = std::max(*from, 0); tile <= std::min(*to, Faces::COUNT - 1); ++tile) tiles.insert(tile);
	}
	return tiles;
}

}  // namespace

int main(int count, char** arguments) {
	if (count < 3) {
		std::fprintf(stderr, "usage: %s OUTPUT_FOLDER ART_FOLDER [tiles=6,9-12] [proof=FILE]\n", arguments[0]);
		return 2;
	}
	const std::string folder = std::string(arguments[1]) + "/coins";
	std::set<int> tiles;
	std::string proof;
	Atlas atlas;
	for (int i = 3; i < count; ++i) {
		std::string_view argument = arguments[i];
		// A relative path counts from the parent of ART_FOLDER; an absolute one replaces it.
		if (argument.starts_with("proof=")) proof = (std::filesystem::absolute(arguments[2]).parent_path() / argument.substr(6)).string();
		if (!argument.starts_with("tiles=")) continue;
		tiles = tiles_of(argument.substr(6));
		if (tiles.empty()) return fail("tiles= wants numbers and ranges, like tiles=6,9-12");
		// The tiles that are not named come from the saved atlas; only the named ones are painted
		// over.
		auto there = Atlas::load(folder);
		if (!there) return fail("tiles= needs the whole atlas in assets/coins/ first; bake without it once");
		atlas = std::move(*there);
	}
	if (tiles.empty()) tiles = tiles_of("0-35");

	std::vector<int> wanted(tiles.begin(), tiles.end());
	// The set leaves each tile in the list once, so no two calls paint the same one.
	in_parallel(static_cast<int>(wanted.size()), [&](int i) {
		int tile = wanted[i];
		bool prize = tile >= Faces::FIRST_PRIZE && tile <= Faces::LAST_PRIZE;
		// Tile 6 is prize 0 and tile 27 is prize 21.
		Face face = prize ? Faces::prize(tile - Faces::FIRST_PRIZE) : Faces::coin(tile);
		atlas.put(tile, face);
	});
	for (int tile : wanted) std::printf("tile %d\n", tile);

	// An empty name means that nothing failed.
	if (std::string file = atlas.save(folder); !file.empty()) return fail("cannot write " + file);
	if (!proof.empty()) {
		Files::make_folder(std::filesystem::path(proof).parent_path().string());
		if (!Files::write_whole(proof, atlas.proof().png())) return fail("cannot write " + proof);
	}
	std::printf("BAKE_DONE\n");
}
