#include "cabinet.h"

#include "engine/base/files.h"

#include <cstdio>

// With names behind the two folders it paints only these.
int main(int count, char** arguments) {
	if (count < 3) {
		std::fprintf(stderr, "usage: %s OUTPUT_FOLDER ART_FOLDER [NAME]...\n", arguments[0]);
		return 2;
	}
	const struct {
		const char* file;
		Picture (*paint)();
	} PICTURES[] = {{"felt.webp", Cabinet::felt},
	                {"wood.webp", Cabinet::wood},
	                {"grime.png", Cabinet::grime},
	                {"carpet.webp", Cabinet::carpet},
	                {"print_backwall.webp", Cabinet::back_wall},
	                {"print_apron.webp", Cabinet::apron}};
	Files::set_asset_folder(arguments[1]);
	for (const auto& [file, paint] : PICTURES) {
		bool wanted = count == 3;
		for (int i = 3; i < count; ++i) wanted = wanted || std::string_view(file).find(arguments[i]) != std::string_view::npos;
		if (!wanted) continue;
		Picture picture = paint();
		std::string name = file, bytes = name.ends_with(".png") ? picture.png() : picture.webp(name.starts_with("print") ? 1 : 0.9);
		if (!Files::write_whole(std::string(arguments[1]) + "/cabinet/" + name, bytes)) {
			std::fprintf(stderr, "%s: could not write\n", file);
			return 1;
		}
	}
}
