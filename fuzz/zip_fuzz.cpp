/*
 * Unpacks arbitrary bytes and checks that a result keeps to the limit and survives another round
 * trip.
 */
#include "engine/base/zip.h"
#include "fuzz/require.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	constexpr size_t MOST = 72121;
	std::optional<std::string> bytes = Zip::unpack({data, size}, MOST);
	require(!bytes || (bytes->size() <= MOST && Zip::unpack(Zip::pack(*bytes), MOST) == bytes));
	return 0;
}
