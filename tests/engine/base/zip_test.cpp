/*
 * Round-trips packing and unpacking, with the size limit that the caller gives, and then spoils
 * streams to see them refused. The samples run from empty through highly repetitive to random
 * bytes, which hardly shrink. A refusal shows as an empty optional, not as shortened text.
 */
#include "engine/base/random.h"
#include "engine/base/zip.h"

#include <gtest/gtest.h>

TEST(Zip, GivesBackWhatWasPackedAndNotAByteMoreThanAllowed) {
	Random random(4);
	std::string noise;
	for (int i = 0; i < 5000; ++i) noise += static_cast<char>(random.bits());
	for (const std::string& bytes : {std::string(), std::string("coin"), std::string(1'000'000, '\0'), noise}) {
		std::string stream = Zip::pack(bytes);
		EXPECT_EQ(Zip::pack(bytes), stream);
		EXPECT_EQ(Zip::unpack(stream, bytes.size()), bytes);
		EXPECT_EQ(Zip::unpack(stream, SIZE_MAX), bytes);
		// Empty input has no smaller limit: 0 - 1 would wrap round to SIZE_MAX.
		if (bytes.size()) {
			EXPECT_FALSE(Zip::unpack(stream, bytes.size() - 1));
		}
	}
	EXPECT_LT(Zip::pack(std::string(72121, '\1')).size(), 200u);
	// The limit here is SIZE_MAX, so room must be taken by need and not by limit.
	EXPECT_LT(Zip::unpack(Zip::pack(noise), SIZE_MAX)->capacity(), 10 * noise.size());  // room costs time
}

TEST(Zip, RefusesDamagedStreams) {
	std::string stream = Zip::pack("a coin, a coin, a coin and a pigeon");
	// Starts at 0, so an empty stream is refused too, unlike the packed form of empty text.
	for (size_t cut = 0; cut < stream.size(); ++cut) EXPECT_FALSE(Zip::unpack(stream.substr(0, cut), 1000)) << cut;
	for (size_t at = 0; at < stream.size(); ++at) {
		std::string spoilt = stream;
		spoilt[at] ^= 0x55;
		EXPECT_FALSE(Zip::unpack(spoilt, 1000)) << at;
	}
	EXPECT_FALSE(Zip::unpack(stream + "x", 1000));
}
