/*
 * Pairs output paths with the functions that paint them and hands the list to Easel::paint, whose
 * result becomes the exit code. Single parts are listed by hand, and families of numbered variants
 * are appended by a loop.
 */
#include "rig.h"

int main(int count, char** arguments) {
	std::vector<Painting> all = {
		{"dig/rig/damage.webp", Rig::damage},
		{"dig/rig/tread.webp", Rig::tread},
		{"dig/rig/wheel.webp", [] { return Rig::wheel(Rig::ROAD); }},
		{"dig/rig/sprocket.webp", [] { return Rig::wheel(Rig::SPROCKET); }},
		{"dig/rig/idler.webp", [] { return Rig::wheel(Rig::IDLER); }},
		{"dig/rig/drivehead.webp", Rig::drive_head},
		{"dig/rig/ram.webp", Rig::ram},
		{"dig/rig/nozzle.webp", Rig::nozzle},
		{"dig/rig/cooler.webp", Rig::cooler},
		{"dig/rig/dish.webp", Rig::dish},
		{"dig/rig/lamp.webp", Rig::lamp},
		{"dig/rig/driver.webp", [] { return Rig::driver(false); }},
		{"dig/rig/driver_shut.webp", [] { return Rig::driver(true); }},
		{"dig/look/lightbar.webp", Rig::light_bar},
	};
	auto row = [&](const std::string& name, int many, Picture (*paint)(int)) {
		// Index and painter are captured by value because the entry outlives the loop: "look/bay"
		// with 3 gives dig/look/bay0.webp to bay2.webp.
		for (int i = 0; i < many; ++i) all.push_back({"dig/" + name + std::to_string(i) + ".webp", [=] { return paint(i); }});
	};
	row("rig/body", 10, Rig::body);
	row("rig/drill", 10, Rig::drill);
	row("look/bay", 3, Rig::bay);
	row("look/tank", 3, Rig::tank);
	row("look/orn", 8, Rig::ornament);
	return Easel::paint(count, arguments, all);
}
