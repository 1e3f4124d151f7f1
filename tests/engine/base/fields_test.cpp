#include "engine/base/fields.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

enum class Mood { CALM, WILD, ASLEEP };
enum Phase { BUILD = 1, WAVE, DONE };

struct Nest {
	Vec2i place{0, 0};
	std::array<double, 2> warmth{0.5, 0.5};

	template <class V>
	void fields(V& visit) {
		visit("place", place);
		visit("warmth", warmth, 0, 1);
	}
	bool operator==(const Nest&) const = default;
};

// One field of every sort that a save may have.
struct Beast {
	static constexpr int VERSION = 3;
	int8_t age = 1;
	int64_t eaten = 0, most_eaten = 0;
	double weight = 0.5;
	float since_meal = INFINITY;
	Mood mood = Mood::CALM;
	Phase phase = BUILD;
	Id kind = "fox";
	std::string born;
	std::vector<Mood> past;
	std::vector<int64_t> top;
	std::vector<float> steps;
	std::set<Id> friends;
	std::map<Id, int> prizes;
	std::map<int, bool> settled;
	Transform at;
	Color color;
	std::vector<Nest> nests;
	Value extra;

	template <class V>
	void fields(V& visit) {
		visit("version", VERSION);
		visit("age", age, 0, 100);
		visit("eaten", eaten, 0);
		visit("most_eaten", most_eaten, eaten);
		visit("weight", weight);
		visit("since_meal", since_meal, 0, INFINITY);
		visit("mood", mood, Mood::ASLEEP);
		visit("phase", phase, BUILD, WAVE);
		visit("kind", kind, [](Id id) { return id != "cat"; });
		visit("born", born);
		visit("past", past, Mood::ASLEEP);
		visit("top", top, 1, 99);
		visit("steps", steps);
		visit("friends", friends);
		visit("prizes", prizes, [](Id id, int count) { return id != "cat" && count > 0; });
		visit("settled", settled);
		visit("at", at);
		visit("color", color);
		visit("nests", nests);
		visit("extra", extra);
	}
};

Beast lively() {
	Beast beast;
	beast.age = 7;
	beast.eaten = 1LL << 38;
	beast.most_eaten = 1LL << 39;
	beast.weight = 12;
	beast.since_meal = 0.1f;
	beast.mood = Mood::WILD;
	beast.phase = WAVE;
	beast.kind = "hen";
	beast.born = "2026-01-01";
	beast.past = {Mood::CALM, Mood::ASLEEP};
	beast.top = {9, 3};
	beast.steps = {1, 0.3f};
	beast.friends = {"ant", "bee"};
	beast.prizes = {{"duck", 2}};
	beast.settled = {{-3, true}, {12, false}};
	beast.at = Transform::at({1, 2.5f, 3});
	beast.color = {0.1, 0.2, 0.3};
	beast.nests = {{{3, -4}, {0, 1}}, {}};
	beast.extra = List{1, "x"};
	return beast;
}

}  // namespace

TEST(Fields, ComeBackAsTheyWereSavedAndThroughJsonToo) {
	const Map record = Fields::save(lively());
	EXPECT_EQ(record.get("version"), Value(3));
	EXPECT_EQ(record.get("mood"), Value(1));
	EXPECT_EQ(Fields::get(lively(), "kind"), Value(Id("hen")));
	EXPECT_TRUE(Fields::get(lively(), "wings").is_nothing());
	const Map printed = Json::parse(Json::print(record))->map();
	for (const Map& form : {record, printed}) {
		Beast restored, read;
		EXPECT_TRUE(Fields::restore(restored, form));
		EXPECT_EQ(Fields::save(restored), record);
		EXPECT_THAT(Fields::read(read, form), IsEmpty());
		EXPECT_EQ(Fields::save(read), record);
	}
}

TEST(Fields, OfAnotherKindOrRangeSpoilASnapshotAndLeaveASaveItsDefaults) {
	struct Row {
		const char* json;   // of the field below
		const char* field;
		const char* read;   // what a save makes of it
	};
	for (const Row& row : std::initializer_list<Row>{
			 {"300", "age", "100"}, {"-1", "age", "0"}, {"7.9", "age", "7"}, {"\"7\"", "age", "1"}, {"true", "age", "1"}, {"1e300", "age", "100"},
			 {"-5", "eaten", "0"}, {"1e300", "eaten", "0"}, {"null", "eaten", "0"},
			 {"\"0.1\"", "weight", "0.5"}, {"null", "weight", "0.5"}, {"-0.5", "since_meal", "0"},
			 {"3", "mood", "0"}, {"-1", "mood", "0"}, {"1.5", "mood", "0"}, {"0", "phase", "1"}, {"3", "phase", "1"}, {"4000000000000", "phase", "1"},
			 {"\"cat\"", "kind", "\"fox\""}, {"5", "born", "\"\""},
			 {"[1,7,2]", "past", "[1,2]"}, {"[5,\"x\",0,200]", "top", "[5,1,99]"}, {"{}", "top", "[]"}, {"[1,null]", "steps", "[1]"},
			 {"{\"cat\":1,\"duck\":2,\"hen\":0,\"ox\":\"x\"}", "prizes", "{\"duck\":2}"}, {"{\"x\":true,\"4\":true}", "settled", "{\"4\":true}"},
			 {"[1,2,3]", "color", "[0,0,0,1]"}, {"[1,2,3,null]", "color", "[0,0,0,1]"},
			 {"[{\"place\":[1],\"warmth\":[0.25,\"x\"]},5]", "nests", "[{\"place\":[0,0],\"warmth\":[0.25,0.5]}]"}}) {
		Map record{{row.field, *Json::parse(row.json)}};
		Beast restored, read;
		EXPECT_FALSE(Fields::restore(restored, record)) << row.field << row.json;
		EXPECT_EQ(Fields::save(restored), Fields::save(Beast())) << row.field << row.json;
		Fields::read(read, record);
		EXPECT_EQ(Json::print(Fields::get(read, row.field)), row.read) << row.field << row.json;
	}
	// Reals may be infinite only where their line says so.
	Beast beast;
	EXPECT_TRUE(Fields::restore(beast, {{"since_meal", INFINITY}}));
	for (const char* field : {"weight", "at"}) {
		for (double wrong : {double(INFINITY), double(NAN)}) {
			EXPECT_FALSE(Fields::restore(beast, {{field, wrong}}));
			EXPECT_FALSE(Fields::restore(beast, {{field, Transform::at({0, wrong, 0})}}));
		}
	}
	EXPECT_FALSE(Fields::restore(beast, {{"since_meal", NAN}}));
}

TEST(Fields, ABoundMayBeAFieldFurtherUp) {
	Beast beast;
	Fields::read(beast, {{"eaten", 5}, {"most_eaten", 3}});
	EXPECT_EQ(beast.most_eaten, 5);
	EXPECT_FALSE(Fields::restore(beast, {{"eaten", 5}, {"most_eaten", 3}}));
	Beast missing;
	EXPECT_FALSE(Fields::restore(missing, {{"eaten", 5}}));
	Fields::read(missing, {{"eaten", 5}});
	EXPECT_EQ(missing.most_eaten, 5);
}

// An older version of the app writes back what a newer one has put into its save.
TEST(Fields, KeepWhatTheyDontKnow) {
	Beast beast;
	const Map others = Fields::read(beast, {{"wings", 2}, {"version", 9}, {"age", 4}});
	EXPECT_EQ(others, (Map{{"wings", 2}}));
	const Map saved = Fields::save(beast, others);
	EXPECT_EQ(saved.get("wings"), Value(2));
	EXPECT_EQ(saved.get("version"), Value(3));
	EXPECT_EQ(saved.get("age"), Value(4));
	EXPECT_TRUE(Fields::restore(beast, {{"wings", 2}}));
}
