/*
 * Writes values to bytes and reads them back, first whole, then cut short, then spoilt. One list
 * with a value of each kind serves most of the tests, and a reader that refuses its input answers
 * with an empty optional. The exact bytes are pinned as well, since a round trip alone would still
 * pass if writer and reader changed together.
 */
#include "engine/base/binary.h"
#include "engine/base/random.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

// Each value stands at the index of its kind, so a new kind needs its example at the same place.
// Awkward ones are chosen on purpose: the lowest integers, infinities, a string with a zero byte
// inside.
const std::vector<Value>& one_of_each() {
	constexpr double INFINITE = std::numeric_limits<double>::infinity();
	static const std::vector<Value> all{
		Value(), true, INT64_MIN, -INFINITE, std::string("a\0b\xff", 4), Id("fox"), Vec2(1, 2), Vec2i(-1, 2), Vec3(1, 2, 3), Vec4(1, 2, 3, 4),
		Quat(1, 2, 3, 4), Color(1, 2, 3, 4), Rect(1, 2, 3, 4), turned(Vec3(1, 2, 3)), Transform(turned(Vec3(1, 2, 3)), Vec3(4, 5, 6)),
		Bytes{1, 255}, std::vector<int32_t>{INT32_MIN, 7}, std::vector<float>{0.1f}, std::vector<double>{0.1, INFINITE},
		std::vector<Vec2>{{1, 2}, {3, 4}}, std::vector<Vec3>{{1, 2, 3}}, std::vector<std::string>{"", "a"}, List{1, List{2.0, "x"}},
		Map{{"z", 1}, {2, List{}}, {Id("a"), Map{{Vec2i(1, 2), "deep"}}}},
	};
	return all;
}

// With 0 levels it is the empty value itself; each level wraps one more list around it.
Value nested(int levels) {
	Value v;
	for (int i = 0; i < levels; ++i) v = List{v};
	return v;
}

}  // namespace

TEST(Binary, EveryKindComesBackExactly) {
	ASSERT_EQ(one_of_each().size(), Value::MAP + 1);
	for (size_t kind = 0; kind < one_of_each().size(); ++kind) {
		const Value& v = one_of_each()[kind];
		EXPECT_EQ(v.kind(), kind);
		std::optional<Value> back = Binary::read(Binary::write(v));
		ASSERT_TRUE(back) << kind;
		EXPECT_EQ(*back, v) << kind;
	}
	// A map keeps the order in which it was filled: "b" stays before "a".
	EXPECT_EQ(Binary::read(Binary::write(Map{{"b", 1}, {"a", 2}}))->map().begin()->first, Value("b"));
	// NaN differs from itself and -0.0 equals 0.0, so comparing values could check neither.
	EXPECT_TRUE(std::isnan(Binary::read(Binary::write(std::nan("")))->real()));
	EXPECT_TRUE(std::signbit(Binary::read(Binary::write(-0.0))->real()));
}

// Players' files hold these bytes: this test may only ever gain lines.
TEST(Binary, TheFormatIsFrozen) {
	using namespace std::string_literals;
	// Numbers are stored with the lowest byte first: 258 is 2, 1 and six zeros. The s suffix keeps
	// the zero bytes, at which a plain literal would end.
	EXPECT_EQ(Binary::write(Map{{"ab", 258}, {Id("c"), List{true, 1.0, Value()}}}),
	          "\x17\2\0\0\0" "\4\2\0\0\0ab" "\2\2\1\0\0\0\0\0\0" "\5\1\0\0\0c" "\x16\3\0\0\0" "\1\1" "\3\0\0\0\0\0\0\xf0\x3f" "\0"s);
	EXPECT_EQ(Binary::write(std::vector<float>{1}), "\x11\1\0\0\0\0\0\x80\x3f"s);
	EXPECT_EQ(Binary::write(Vec2i(1, -1)), "\7\1\0\0\0\xff\xff\xff\xff"s);
}

TEST(Binary, RefusesWhatIsCutDeepUnknownOrBoastful) {
	using namespace std::string_literals;
	for (const Value& v : one_of_each()) {
		std::string bytes = Binary::write(v);
		// Every shorter beginning is refused, down to no bytes at all, but bytes after a whole
		// value are ignored.
		for (size_t length = 0; length < bytes.size(); ++length) EXPECT_FALSE(Binary::read(bytes.substr(0, length)));
		EXPECT_EQ(Binary::read(bytes + "more"), v);
	}
	EXPECT_TRUE(Binary::read(Binary::write(nested(64))));
	// Writing has no such limit: the 65 levels are written and only reading refuses them.
	EXPECT_FALSE(Binary::read(Binary::write(nested(65))));
	// Some of these announce far more content than follows. The "ab" is a literal of its own
	// because the hex escape before it would swallow both letters.
	for (const std::string& bytes : {"\x18"s, "\xff"s, "\1\2"s, "\4\xff\xff\xff\xff" "ab"s, "\x16\xff\xff\xff\x7f\0\0"s, "\x13\xff\xff\xff\xff"s,
	                                 "\x17\1\0\0\0\3\0\0\0\0\0\0\xf8\x7f\0"s})
		EXPECT_FALSE(Binary::read(bytes));
}

TEST(Binary, SpoiltBytesDoNoHarm) {
	// A fixed seed, so that a failure comes again in the same round.
	Random random(1);
	std::string whole = Binary::write(one_of_each());
	for (int i = 0; i < 20000; ++i) {
		std::string bytes = whole;
		for (int64_t n = random.whole(1, 4); n > 0; --n) bytes[random.whole(0, std::ssize(bytes) - 1)] = static_cast<char>(random.bits());
		// Nothing is expected of the result. Whatever is still accepted must only be sound enough
		// to be written again.
		if (std::optional<Value> v = Binary::read(bytes)) Binary::write(*v);
	}
}
