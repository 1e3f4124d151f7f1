#include "engine/base/binary.h"
#include "engine/base/json.h"
#include "fuzz/require.h"

// Whatever can be read comes back byte for byte once it was written.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	std::optional<Value> value = Binary::read({data, size});
	if (!value) return 0;
	std::string bytes = Binary::write(*value);
	std::optional<Value> again = Binary::read(bytes);
	require(again && Binary::write(*again) == bytes);
	require(Json::parse(Json::print(*value)).has_value());
	return 0;
}
