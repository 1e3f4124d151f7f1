// Bakes the meshes of the prize objects, with the code that models them: `things OUTPUT_FOLDER ART_FOLDER`.
// Files of those that come out the same stay untouched. Last it writes the list of what is there.
#include "art/paint/parallel.h"
#include "engine/base/files.h"
#include "engine/geometry/mesh.h"
#include "src/prizes/things/packs/packs.h"

#include <cstdio>

int main(int count, char** arguments) {
	if (count != 3) {
		std::fprintf(stderr, "usage: %s OUTPUT_FOLDER ART_FOLDER\n", arguments[0]);
		return 2;
	}
	const std::string folder = std::string(arguments[1]) + "/things/";
	ThingList things;
	for (auto make : THING_SETS)
		for (auto& thing : make()) things.push_back(std::move(thing));

	std::atomic<bool> written = true;
	in_parallel(static_cast<int>(things.size()), [&](int i) {
		std::string file = folder + things[i]->id.text() + ".mesh", mesh = things[i]->modelled()->write();
		if (Files::read(file) == mesh || Files::write_whole(file, mesh)) return;
		std::fprintf(stderr, "BAKE_FAIL cannot write %s\n", file.c_str());
		written = false;
	});
	if (!written) return 1;
	std::string list;
	for (const auto& thing : things) list += thing->id.text() + "\n";
	if (Files::write_whole(folder + "list.txt", list)) return 0;
	std::fprintf(stderr, "BAKE_FAIL cannot write %slist.txt\n", folder.c_str());
	return 1;
}
