/*
 * Loads arbitrary text as build settings and checks that each name is one line and finds itself
 * first.
 */
#include "engine/base/switches.h"
#include "fuzz/require.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	BuildSettings::clear();
	BuildSettings::load({data, size});
	for (const std::string& name : BuildSettings::names()) require(name.find('\n') == name.npos && name == BuildSettings::names(name)[0]);
	return 0;
}
