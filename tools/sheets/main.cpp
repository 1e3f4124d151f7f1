/*
 * Runs all registered sheets and writes their pictures as PNG files into the folder given as the
 * only argument. A Sheet object registers its function under a name as the program starts; main()
 * then makes one Booth and calls the functions in the order of their names. A sheet calls fresh()
 * for a new tree, fills it, lets it run with wait() and draws it with take().
 */
#include "engine/base/files.h"
#include "tools/sheets/sheet.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

namespace {
auto& sheets() {
	// Made by the first call, so it exists whichever file's Sheet is constructed first.
	static std::map<std::string, std::function<void(Booth&)>> all;
	return all;
}
}  // namespace

// A second sheet of the same name would replace the first.
Sheet::Sheet(const std::string& name, std::function<void(Booth&)> make) { sheets()[name] = std::move(make); }

Node& Booth::fresh() {
	tree_ = std::make_unique<Tree>();
	return tree_->root();
}

void Booth::wait(double seconds) {
	// The small margin keeps a rest left by rounding from adding one more tick.
	for (double left = seconds; left > 1e-6; left -= tree_->tick_length()) tree_->step(tree_->tick_length());
}

// SHEET_SCALE=0.4 takes smaller pictures, for whoever works on what they show.
void Booth::take(const std::string& name, const Vec2i& full_size, double page_width) {
	static const char* scale = std::getenv("SHEET_SCALE");
	Vec2i size = scale ? Vec2i(Vec2(full_size) * std::atof(scale)) : full_size;
	// The height follows the picture's own proportions: 1080 by 1920 at a scale of 0.4 is 432 by
	// 768, and the page stays 1920 high.
	Vec2 page(page_width, page_width * size.y / size.x);
	World::set_page(page);
	Picture picture = gpu_->picture(*tree_, page, size);
	keep(name, picture);
	const DrawCounts& counts = gpu_->counts();
	std::printf("%s: %d draw calls (%d seen, %d shadows, %d page, %d developing), %lld triangles, %.0f ms\n", name.c_str(),
				counts.all(), counts.visible, counts.shadow, counts.page, counts.developing,
				static_cast<long long>(counts.triangles), counts.msec);
}

void Booth::keep(const std::string& name, const Picture& picture) { Files::write_whole(folder_ + "/" + name + ".png", picture.png()); }

int main(int count, char** arguments) {
	if (count != 2) {
		std::fprintf(stderr, "%s FOLDER   writes pictures there\n", arguments[0]);
		return 1;
	}
	std::string folder = std::filesystem::absolute(arguments[1]).string();
	std::filesystem::create_directories(folder);
	// What scenes remember of this computer is no business of the player's own copy.
	std::string passing = (std::filesystem::temp_directory_path() / "quorvale-XXXXXX").string();
	// mkdtemp writes the real name into the string, which is what remove_all() needs at the end.
	Files::set_user_folder(mkdtemp(passing.data()));
	// Stays 1 if no off-screen Gpu can be had.
	int failed = 1;
	if (std::unique_ptr<Gpu> gpu = Gpu::off_screen()) {
		Booth booth(folder, std::move(gpu));
		for (const auto& [name, make] : sheets()) make(booth);
		failed = 0;
	}
	std::filesystem::remove_all(passing);
	return failed;
}
