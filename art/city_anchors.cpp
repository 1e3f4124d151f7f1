/*
 * Writes the list of sprites as JSON: main() collects the .webp files, leaves out those ending in
 * _night, and joins what record_of() returns for each. The first argument names the output
 * directory, the second the one from which ../assets is found.
 */
#include "art/town/site.h"

#include "engine/base/files.h"

#include <cstdio>
#include <filesystem>
#include <map>
#include <set>

// Says of each picture of the town where its tile lies, and what it may stand for: the town's anchors.json.
namespace {

const std::map<std::string, std::string> STANDS_FOR = {
	{"egg_01", "res_"}, {"egg_02", "park"}, {"egg_03", "res_"}, {"egg_04", "res_"}, {"egg_05", "res_"},
	{"egg_06", "res_"}, {"egg_07", "park"}, {"egg_08", "res_"}, {"egg_09", "res_"}, {"egg_10", "res_"},
};

std::string record_of(const std::filesystem::path& file) {
	const std::string name = file.stem().string();
	std::string record = "\"" + name + "\": {\"file\": \"" + file.filename().string() + "\"";
	// Ground tiles are textures without anchors, so they are not decoded at all.
	if (name.starts_with("ground_")) return record + ", \"texture\": true}";
	const auto picture = Picture::decode(Files::read(file.string()).value_or(""));
	// main() skips an empty record, so a picture that does not decode drops out of the list
	// without stopping the run.
	if (!picture) return "";
	const int x = picture->width / 2, y = picture->height - Frame::FOOT;
	auto place = [&](int down) { return "[" + std::to_string(x) + ", " + std::to_string(y + down) + "]"; };
	record += ", \"centre\": " + place(0) + ", \"bottom\": " + place(int(Frame::HALF * zoom_of(name)));
	if (auto kind = STANDS_FOR.find(name); kind != STANDS_FOR.end()) record += ", \"stands_for\": \"" + kind->second + "\"";
	return record + "}";
}

}  // namespace

int main(int count, char** arguments) {
	if (count < 3) return 2;
	// The set sorts the paths; a directory is walked in no fixed order, and the output would vary
	// with it.
	std::set<std::filesystem::path> files;
	for (const auto& entry : std::filesystem::directory_iterator(std::filesystem::path(arguments[2]) / "../assets/city/sprites"))
		if (entry.path().extension() == ".webp" && !entry.path().stem().string().ends_with("_night")) files.insert(entry.path());
	std::string all;
	for (const auto& file : files)
		if (const std::string record = record_of(file); !record.empty()) all += (all.empty() ? "\t" : ",\n\t") + record;
	return Files::write_whole(std::string(arguments[1]) + "/city/sprites/anchors.json", "{\n" + all + "\n}\n") ? 0 : 1;
}
