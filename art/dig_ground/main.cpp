/*
 * Gives the easel one sheet of fills and two variants of each of twelve layers; KEYS must keep the
 * order of STRATA, since only the index joins them.
 */
#include "ground.h"

int main(int count, char** arguments) {
	std::vector<Painting> paintings = {
		{"dig/fills.webp", Ground::fills, 0.94},
	};
	const char* KEYS[] = {"topsoil", "clay", "sandstone", "slate", "sump", "basalt", "bonebeds", "glimmer", "oldworks", "furnace", "hush", "basement"};
	for (int layer = 0; layer < 12; ++layer)
		for (int variant : {0, 1})
			paintings.push_back({std::string("dig/layers/") + KEYS[layer] + "_" + std::to_string(variant) + ".webp", [=] { return Ground::stratum(layer, variant); }});
	return Easel::paint(count, arguments, paintings);
}
