// Bakes the meshes of one album set's prize objects with the code that models them: `PROGRAM OUTPUT_FOLDER ART_FOLDER`.
// The build names the set: THING_SET is its function. Last comes the list of what is there.
#include "engine/base/files.h"
#include "engine/geometry/mesh.h"
#include "src/prizes/things/packs/packs.h"

#include <cstdio>

int main(int count, char** arguments) {
	if (count != 3) {
		std::fprintf(stderr, "usage: %s OUTPUT_FOLDER ART_FOLDER\n", arguments[0]);
		return 2;
	}
	auto write = [folder = std::string(arguments[1]) + "/things/"](const std::string& name, const std::string& content) {
		if (Files::write_whole(folder + name, content)) return;
		std::fprintf(stderr, "BAKE_FAIL cannot write %s%s\n", folder.c_str(), name.c_str());
		std::exit(1);
	};
	const ThingList things = THING_SET();
	std::string list;
	for (const auto& thing : things) {
		const MeshRef mesh = thing->modelled();
		mesh->simplify({0.004});  // as the coin pusher shows it
		write(thing->id.text() + ".mesh", mesh->write());
		list += thing->id.text() + "\n";
	}
	write(things.front()->set_id.text() + ".txt", list);
}
