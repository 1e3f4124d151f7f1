#include "engine/base/switches.h"
#include "fuzz/require.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	BuildSettings::load({data, size});
	for (const std::string& name : BuildSettings::names()) require(!BuildSettings::get(name).is_nothing());
	return 0;
}
