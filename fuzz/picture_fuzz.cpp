/*
 * Decodes arbitrary bytes as a picture and checks that its sides, channels and number of pixel
 * values fit together.
 */
#include "engine/geometry/picture.h"
#include "fuzz/require.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	std::optional<Picture> picture = Picture::decode({data, size});
	if (!picture) return 0;
	require(picture->width > 0 && picture->height > 0 && picture->channels >= 1 && picture->channels <= 4);
	require(picture->pixels.size() == size_t(picture->width) * picture->height * picture->channels);
	return 0;
}
