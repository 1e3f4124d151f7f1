#include "engine/base/json.h"
#include "fuzz/require.h"

// Whatever can be read is written in a form that reads and writes the same again: the cloud save
// would send for ever otherwise.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	std::optional<Value> value = Json::parse({data, size});
	if (!value) return 0;
	std::string text = Json::print(*value);
	std::optional<Value> again = Json::parse(text);
	require(again && Json::print(*again) == text);
	return 0;
}
