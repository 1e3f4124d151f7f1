/*
 * Paints the wanted paintings one after the other and writes each before the next is begun. It
 * returns 2 if arguments are lacking, 1 at the first file that cannot be written, and otherwise 0.
 */
#include "art/paint/easel.h"

#include "engine/base/files.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <span>

int Easel::paint(int count, char** arguments, const std::vector<Painting>& paintings) {
	if (count < 3) {
		std::fprintf(stderr, "usage: %s OUTPUT_FOLDER ART_FOLDER [NAME]...\n", arguments[0]);
		return 2;
	}
	const std::filesystem::path folder = arguments[1];
	const std::span names(arguments + 3, count - 3);
	Files::set_asset_folder(folder.parent_path());  // names of assets begin with "assets/"
	auto write = [&](const std::string& file, const std::string& bytes) {
		if (!Files::write_whole((folder / file).string(), bytes)) {
			std::fprintf(stderr, "%s: could not write\n", file.c_str());
			return false;
		}
		std::printf("%s\n", file.c_str());
		std::fflush(stdout);
		return true;
	};
	for (const auto& [file, paint, quality] : paintings) {
		auto named = [&](const char* name) { return file.find(name) != std::string::npos; };
		// Any part of the path will do: "cup" picks "home/cup.png", and "home/" all in that
		// folder.
		if (!names.empty() && std::ranges::none_of(names, named)) continue;
		const auto [picture, list] = paint();
		// Only .webp heeds the quality.
		if (!write(file, file.ends_with(".webp") ? picture.webp(quality) : picture.png())) return 1;
		if (!list.empty() && !write(std::filesystem::path(file).replace_extension(".txt").string(), list)) return 1;
	}
	return 0;
}
