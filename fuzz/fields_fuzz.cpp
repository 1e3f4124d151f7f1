/*
 * Feeds arbitrary data to `Fields` by way of a sample save with many kinds of members.
 * `Save::fields` names each member with its bounds, and `holds` states those bounds a second time
 * in plain code, so that the two check each other. Whoever changes a bound in one must change it
 * in the other.
 */
#include "engine/base/binary.h"
#include "engine/base/fields.h"
#include "fuzz/require.h"

namespace {

enum Mood { CALM, WILD, ASLEEP };

struct Nest {
	Vec2i place{0, 0};
	double warmth = 0.5;

	template <class V>
	void fields(V& visit) {
		visit("place", place);
		visit("warmth", warmth, 0, 1);
	}
};

// A save as games have them. The seeds hold one.
struct Save {
	static constexpr int VERSION = 2;
	int8_t tier = -1;
	int64_t best = 0, streak = 0, best_streak = 0;
	float share = 0;
	Mood mood = CALM;
	Id kind = "fox";
	std::vector<Mood> past;
	std::vector<int64_t> top;
	std::array<int, 3> tax{9, 9, 9};
	std::map<Id, int> prizes;
	std::map<int, Vec3> marks;
	std::set<std::string> tips;
	std::vector<Nest> nests;

	template <class V>
	void fields(V& visit) {
		visit("version", VERSION);
		visit("tier", tier, -1, 10);
		visit("best", best, 0);
		visit("streak", streak, 0);
		// The lower bound is the `streak` read just before, so the two visits must keep this
		// order.
		visit("best_streak", best_streak, streak);
		visit("share", share);
		// For an enum a single bound is the highest value, while for the numbers above it is the
		// lowest.
		visit("mood", mood, ASLEEP);
		visit("kind", kind, [](Id id) { return id != "cat"; });
		visit("past", past, WILD, ASLEEP);
		visit("top", top, 1);
		visit("tax", tax, 0, 20);
		visit("prizes", prizes, [](Id id, int count) { return id != "cat" && count > 0; });
		visit("marks", marks);
		visit("tips", tips);
		visit("nests", nests);
	}

	bool holds() const {
		auto within = [](auto v, auto low, auto high) { return low <= v && v <= high; };
		// `best >= 0` is tested first, so `best - 1` can't overflow. The sum asks that the doubled
		// value still fits: for 0 it compares 0 with -1.
		return within(tier, -1, 10) && best >= 0 && best + best > best - 1 && best_streak >= streak && std::isfinite(share) && within(mood, CALM, ASLEEP) &&
		       kind != "cat" && std::ranges::all_of(past, [&](Mood m) { return within(m, WILD, ASLEEP); }) &&
		       std::ranges::all_of(top, [](int64_t n) { return n >= 1; }) && std::ranges::all_of(tax, [&](int n) { return within(n, 0, 20); }) &&
		       !prizes.contains("cat") && std::ranges::all_of(nests, [&](const Nest& n) { return within(n.warmth, 0.0, 1.0); });
	}
};

}  // namespace

// Whatever a file says, a save is within its bounds afterwards, and comes back as it is written.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	std::optional<Value> file = Json::parse({data, size});
	if (!file) file = Binary::read({data, size});
	if (!file) return 0;
	Save save, strict;
	Map others = Fields::read(save, file->map());
	require(save.holds());
	// The strict way may refuse the file, but what it accepts has to be within bounds too.
	require(!Fields::restore(strict, file->map()) || strict.holds());

	std::string written = Json::print(Fields::save(save, others));
	Save again;
	// Both texts are made with the same `others`, so a difference can only come from the fields.
	require(Fields::restore(again, Json::parse(written)->map()) && Json::print(Fields::save(again, others)) == written);
	return 0;
}
