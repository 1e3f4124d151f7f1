#include "engine/base/json.h"

#include <gtest/gtest.h>

#include <limits>

namespace {
constexpr double INFINITE = std::numeric_limits<double>::infinity();
std::string nested(int levels) { return std::string(levels, '[') + std::string(levels, ']'); }
}  // namespace

TEST(Json, PrintsCompactWithSortedKeys) {
	struct Row {
		Value value;
		const char* text;
	};
	for (const auto& [value, text] : std::vector<Row>{
			 {Value(), "null"},
			 {true, "true"},
			 {INT64_MIN, "-9223372036854775808"},
			 {14.0, "14"},
			 {-0.0, "0"},
			 {0.1, "0.1"},
			 {1.0 / 3, "0.3333333333333333"},
			 {8999999999999999.0, "8999999999999999"},
			 {1e16, "1e+16"},
			 {1e-7, "1e-07"},
			 {INFINITE, "null"},
			 {-INFINITE, "null"},
			 {std::nan(""), "null"},
			 {"a\"b\\c/\n\t\x01 é", R"("a\"b\\c/\n\t\u0001 é")"},
			 {Id("fox"), "\"fox\""},
			 {List{1, List{}, Map{}}, "[1,[],{}]"},
			 {Map{{"b", 1}, {"a", 2}, {"ab", 3}, {"é", 4}, {"Z", 5}, {"😀", 6}}, R"({"Z":5,"a":2,"ab":3,"b":1,"é":4,"😀":6})"},
			 {Map{{3, "x"}, {Id("y"), 1}, {Vec2i(1, 2), 0}}, R"({"3":"x","[1,2]":0,"y":1})"},
			 {Vec3(0.1, 2, -3.5), "[0.1,2,-3.5]"},
			 {Vec2i(1, -2), "[1,-2]"},
			 {Color(1, 0.5, 0), "[1,0.5,0,1]"},
			 {Rect(1, 2, 3, 4), "[1,2,3,4]"},
			 {Transform::at({1, 2, 3}), "[1,0,0,0,1,0,0,0,1,1,2,3]"},
			 {Bytes{0, 255}, "[0,255]"},
			 {std::vector<Vec2>{{1, 2}, {3, 4}}, "[[1,2],[3,4]]"},
			 {std::vector<std::string>{"a", "b"}, R"(["a","b"])"},
		 })
		EXPECT_EQ(Json::print(value), text);
}

TEST(Json, KeepsWholeNumbersAndRealsApart) {
	struct Row {
		const char* text;
		Value value;
	};
	for (const auto& [text, value] : std::vector<Row>{
			 {"1", 1},
			 {"1.0", 1.0},
			 {"1e2", 100.0},
			 {"-9223372036854775808", INT64_MIN},
			 {"9223372036854775808", 9223372036854775808.0},
			 {"-9223372036854775809", -9223372036854775808.0},
			 {" [ true , null ] ", List{true, Value()}},
			 {R"({"b":1,"a":{"x":"\u00e9\ud83d\ude00"},"b":2})", Map{{"b", 2}, {"a", Map{{"x", "é😀"}}}}},
			 {"\"\\u0000\"", std::string(1, '\0')},
		 }) {
		std::optional<Value> parsed = Json::parse(text);
		ASSERT_TRUE(parsed) << text;
		EXPECT_EQ(*parsed, value) << text;
	}
	EXPECT_EQ(Json::parse(R"({"b":1,"a":2})")->map().begin()->first, Value("b"));
}

TEST(Json, RefusesWhatIsNoJson) {
	using namespace std::string_view_literals;
	for (std::string_view text : {""sv, " "sv, "{"sv, "[1,]"sv, "{\"a\":1,}"sv, "{1:2}"sv, "[1] x"sv, "nul"sv, "01"sv, "+1"sv, "1."sv, "NaN"sv,
	                              "'a'"sv, "\"\xff\""sv, "\"\xc0\x80\""sv, "\"\xed\xa0\x80\""sv, "\"\\ud800\""sv, "\"a\nb\""sv, "[1]\0"sv,
	                              "[1]\0\0\0"sv, "\0[1]"sv, "// a\n1"sv})
		EXPECT_FALSE(Json::parse(text)) << text;
	EXPECT_TRUE(Json::parse(nested(200)));
	EXPECT_FALSE(Json::parse(nested(201)));
	EXPECT_FALSE(Json::parse(std::string(5'000'000, '[')));
}

// The cloud save compares texts: what was read and is written again must not change.
TEST(Json, RealsComeBackExactly) {
	for (double v : {0.1, 1.0 / 3, 5e-324, 1.7976931348623157e308, 123456789.123456789, 9007199254740993.5, 1e22, 2.5e-5, -1e17, 9.5e18}) {
		std::string text = Json::print(v);
		std::optional<Value> back = Json::parse(text);
		ASSERT_TRUE(back) << text;
		EXPECT_EQ(back->real(), v);
		EXPECT_EQ(Json::print(*back), text);
	}
	for (float v : {0.1f, 1.0f / 3, 3e38f, 1e-45f}) EXPECT_EQ(static_cast<float>(Json::parse(Json::print(Vec2(v)))->list()[0].real()), v);
}

TEST(Json, WrongBytesInATextStillGiveReadableJson) {
	EXPECT_EQ(Json::parse(Json::print(Map{{"a\xff", "b\xc3"}})), Value(Map{{"a\uFFFD", "b\uFFFD"}}));
}
