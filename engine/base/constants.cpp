/*
 * Keeps functions by module name; Module objects enter them, and `of` runs the wanted one anew
 * each time.
 */
#include "engine/base/constants.h"

namespace {

// Inside a function, so that it exists before the first Module registers, whichever source file
// that is in.
std::map<std::string, void (*)(Map&), std::less<>>& tables() {
	static std::map<std::string, void (*)(Map&), std::less<>> all;
	return all;
}

}  // namespace

Constants::Module::Module(const char* name, void (*list)(Map& into)) { tables()[name] = list; }

std::vector<std::string> Constants::modules() {
	std::vector<std::string> names;
	for (const auto& [name, list] : tables()) names.push_back(name);
	return names;
}

Map Constants::of(std::string_view module) {
	Map constants;
	if (auto at = tables().find(module); at != tables().end()) at->second(constants);
	return constants;
}
