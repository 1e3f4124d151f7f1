#include "engine/base/json.h"
#include "fuzz/require.h"
#include "src/city/rules/city_world.h"

#include <cmath>

// Whatever a town's record says, also that of a neighbour: it lives on, and reads as it was written.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	const std::optional<Value> file = Json::parse({data, size});
	if (!file) return 0;
	const std::unique_ptr<CityWorld> town = CityWorld::from_dict(file->map());
	require(CityWorld::from_dict(town->to_dict())->to_dict() == town->to_dict());
	for (int i = 0; i < 40; ++i) town->advance(1);
	require(town->pop >= 0);
	return 0;
}
