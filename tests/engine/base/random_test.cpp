#include "engine/base/hash.h"
#include "engine/base/random.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <numeric>

using testing::ElementsAre;

// Saved games go on with these draws, and worlds are laid again from their seeds.
TEST(Random, DrawsAreFrozen) {
	Random r(42);
	EXPECT_EQ(r.state(), 13679457532755275413u);
	EXPECT_EQ(r.bits(), 3831728766u);
	EXPECT_EQ(r.whole(1, 6), 6);
	EXPECT_EQ(r.whole(INT64_MIN, INT64_MAX), -2972004940847856940);
	EXPECT_EQ(r.real(), 0.8832435345044428);
	EXPECT_EQ(r.real(-2.2, 2.2), -1.398783545646483);
	std::vector<int> cards{1, 2, 3, 4, 5, 6, 7};
	r.shuffle(cards);
	EXPECT_THAT(cards, ElementsAre(1, 2, 4, 3, 6, 7, 5));
}

TEST(Random, SeedAndStateRestoreTheStream) {
	Random a(7), b;
	for (int i = 0; i < 10; ++i) a.bits();
	b.set_seed(a.seed());
	b.set_state(a.state());
	Random only_state;
	only_state.set_state(a.state());
	for (int i = 0; i < 10; ++i) {
		uint32_t next = a.bits();
		EXPECT_EQ(next, b.bits());
		EXPECT_EQ(next, only_state.bits());
	}
	a.set_seed(7);
	EXPECT_EQ(a.bits(), Random(7).bits());
}

TEST(Random, EveryDrawTakesOneStep) {
	Random a(1), b(1), c(1), d(1);
	a.bits();
	b.real();
	c.whole(5, 5);
	d.whole(INT64_MIN, INT64_MAX);
	for (const Random* r : {&b, &c, &d}) EXPECT_EQ(r->state(), a.state());
}

TEST(Random, RangesAreFilledEvenlyAndNeverLeft) {
	Random r(3);
	std::array<int, 6> faces{};
	double sum = 0, least = 1, most = 0;
	for (int i = 0; i < 60000; ++i) {
		++faces[r.whole(10, 15) - 10];
		double v = r.real();
		sum += v;
		least = std::min(least, v);
		most = std::max(most, v);
	}
	for (int count : faces) EXPECT_NEAR(count, 10000, 500);
	EXPECT_NEAR(sum / 60000, 0.5, 0.005);
	EXPECT_GE(least, 0);
	EXPECT_LT(most, 1);
	EXPECT_EQ(r.whole(3, 3), 3);
	EXPECT_EQ(r.whole(3, 1), 3);
	bool low = false, high = false;
	for (int i = 0; i < 100; ++i) {
		int64_t v = r.whole(INT64_MIN + 1, INT64_MAX);
		(v < 0 ? low : high) = true;
	}
	EXPECT_TRUE(low && high);
}

// Days' and claims' seeds lie close together; their games must not.
TEST(Random, NeighbouringSeedsDrawUnlike) {
	std::array<int, 64> differing{};
	for (uint64_t seed = 0; seed < 4000; ++seed) {
		auto both = [](Random r) { return uint64_t(r.bits()) << 32 | r.bits(); };
		uint64_t changed = both(Random(seed)) ^ both(Random(seed + 1));
		for (int bit = 0; bit < 64; ++bit) differing[bit] += changed >> bit & 1;
	}
	for (int count : differing) EXPECT_NEAR(count, 2000, 200);
}

TEST(Seeds, AreUnforeseenUnlessFixed) {
	EXPECT_NE(Random::unforeseen().seed(), Random::unforeseen().seed());
	Seeds::fix(5);
	uint64_t first = Seeds::next(), second = Seeds::next();
	EXPECT_NE(first, second);
	Seeds::fix(5);
	EXPECT_EQ(Random::unforeseen().seed(), first);
	Seeds::release();
	EXPECT_NE(Seeds::next(), second);
}

TEST(Hash, MatchesThePublishedValues) {
	EXPECT_EQ(fnv1a(""), 2166136261u);
	EXPECT_EQ(fnv1a("foobar"), 0xbf9cf968u);
	EXPECT_THAT(md5("abc"), ElementsAre(0x90, 0x01, 0x50, 0x98, 0x3c, 0xd2, 0x4f, 0xb0, 0xd6, 0x96, 0x3f, 0x7d, 0x28, 0xe1, 0x7f, 0x72));
	const char* abc = "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad";
	EXPECT_EQ(sha256_hex("abc"), abc);
	Sha256 sum;
	sum.feed("a", 1);
	sum.feed("bc", 2);
	EXPECT_EQ(sum.hex(), abc);
}

// Tables were dealt from these.
TEST(Hash, ShortOnesAreFrozen) {
	EXPECT_EQ(hash32(0), 3793791032u);
	EXPECT_EQ(hash32(-1), 3839455606u);
	EXPECT_EQ(hash32("pigeons"), 1380869795u);
	EXPECT_EQ(hash32(List{42, "pigeons"}), 1983136744u);
	EXPECT_NE(hash32(List{1, 2}), hash32(List{2, 1}));
	EXPECT_NE(hash32(List{"ab", "c"}), hash32(List{"a", "bc"}));
}

TEST(Base64, TellsBytesThereAndBack) {
	for (auto [bytes, text] : {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xff\xfe", "//4="}}) {
		EXPECT_EQ(base64(bytes), text);
		Bytes back;
		ASSERT_TRUE(from_base64(text, back));
		EXPECT_EQ(std::string(back.begin(), back.end()), bytes);
	}
	for (const char* text : {"Z", "Zg=", "Zg", "Zm9v=", "====", "Z===", "Zg==Zg==", "Zm 9", "Zm9v\n", " Zm9v", "Zm-_", "Zm9é"}) {
		Bytes back{1};
		EXPECT_FALSE(from_base64(text, back)) << text;
		EXPECT_THAT(back, ElementsAre(1));
	}
}

TEST(RandomBytes, DifferEachTime) {
	EXPECT_EQ(random_bytes(16).size(), 16u);
	EXPECT_NE(random_bytes(16), random_bytes(16));
}
