/*
 * Lists the yard's single pictures and its numbered rows, then lets Easel::paint work through the
 * list.
 */
#include "art/paint/easel.h"
#include "yard.h"

int main(int count, char** arguments) {
	std::vector<Painting> all = {
		{"dig/look/jar.webp", Yard::jar},
		{"dig/look/shelf.webp", Yard::shelf},
		{"dig/look/wall.webp", Yard::wall, 0.85},
		{"dig/look/sign.webp", Yard::sign},
		{"dig/look/garage.webp", Yard::garage},
	};
	auto row = [&](const std::string& name, int many, Picture (*paint)(int)) {
		// Numbers start at 0, so six give paint0 to paint5. The lambda copies i and paint because
		// it is called after this loop has ended.
		for (int i = 0; i < many; ++i) all.push_back({"dig/look/" + name + std::to_string(i) + ".webp", [=] { return paint(i); }});
	};
	row("paint", 6, Yard::paint);
	row("horn", 4, Yard::horn);
	row("mark", 8, Yard::mark);
	return Easel::paint(count, arguments, all);
}
