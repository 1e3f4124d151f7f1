/*
 * Checks how sets of prizes are levelled and worded, and how SaveData keeps bests, prizes and
 * booked runs in one JSON file. The set tests hand AlbumSets made-up counts and compare levels and
 * texts. The SaveData tests each start with a UserFolder and pass results from one object to
 * another through "save.json", so an object has to load again before it sees what another has
 * written.
 */
#include "engine/base/json.h"
#include "src/common/safe_json.h"
#include "src/prizes/prizes.h"
#include "src/prizes/save_data.h"
#include "tests/support/user_folder.h"

#include <gtest/gtest.h>

#include <set>

namespace {

// Makes one member the odd one out: all get `others`, then the first is overwritten with `first`.
// The set has to exist, as the result of info() is used without a check.
AlbumSets::Counts counts_of(Id set, int64_t first, int64_t others) {
	AlbumSets::Counts counts;
	for (Id prize : AlbumSets::info(set)->members) counts[prize] = others;
	counts[AlbumSets::info(set)->members.front()] = first;
	return counts;
}

}  // namespace

TEST(Album, ASetIsAsGoodAsItsPoorestMember) {
	const AlbumSets::Set& night = *AlbumSets::info("night_shift");
	// The lowest count decides: 2 falls short of the 3 that silver takes, however many the others
	// have, and a single 0 leaves no finish at all.
	EXPECT_EQ(AlbumSets::level_of(night, counts_of("night_shift", 2, 9)), AlbumSets::BRONZE_FINISH);
	EXPECT_EQ(AlbumSets::level_of(night, counts_of("night_shift", 0, 9)), AlbumSets::NONE);
	EXPECT_EQ(AlbumSets::next_step(night, 1), "SILVER WHEN ALL 6 HAVE 3: 8 COINS TO START");
	EXPECT_EQ(AlbumSets::levelled_up({}, counts_of("night_shift", 3, 9)), (std::map<Id, int>{{"night_shift", 2}}));
	EXPECT_EQ(AlbumSets::newly_finished({}, counts_of("night_shift", 1, 1)), std::vector<Id>{"night_shift"});
}

TEST(Album, PerksAreToldInWords) {
	// Half steps are put in words, so the article and the number change with the level: "half an",
	// then "one", then "a ... and a half".
	struct { const char* set; int level; const char* blurb; } blurbs[] = {
		{"wings", 1, "One nudge charge every round, from round one. The table can be shoved by birds."},
		{"toy_box", 2, "The pusher reaches as if you had one Overlong Piston, free, every run. Somebody wound it too tight."},
		{"toy_box", 1, "The pusher reaches as if you had half an Overlong Piston, free, every run. Somebody wound it too tight."},
		{"yard_sale", 3, "The side glass starts as if you had a Council Glass Extension and a half. Bought on a lawn. Still has the sticker on."},
		{"arcade_floor", 1, "Every 25th drop is on the house. The house is not thrilled."},
		{"ocean", 1, "8% of lost coins wash back. The gutter has a current now."},
	};
	for (auto [set, level, blurb] : blurbs) EXPECT_EQ(AlbumSets::perk_blurb(*AlbumSets::info(set), level), blurb);
	// The windup gains 0.5 a level, hence +1.5 at level 3. Level 0 still gives a text, and one
	// nudge is told in the singular.
	struct { const char* perk; int level; const char* brief; } briefs[] = {
		{"windup", 3, "+1.5 PISTON"}, {"lean_to", 2, "+1 GLASS"}, {"free_play", 3, "EVERY 12TH DROP FREE"}, {"deposit", 0, "0 COINS TO START"},
		{"updraft", 1, "1 NUDGE A ROUND"}, {"updraft", 2, "2 NUDGES A ROUND"}, {"heft", 3, "12% BIG"}};
	for (auto [perk, level, brief] : briefs) EXPECT_EQ(AlbumSets::amount_short(perk, level), brief);
	// The count plus what is missing gives the step: 3 + 5 = 8 for gold, 0 + 1 = 1 for bronze.
	EXPECT_EQ(AlbumSets::progress_line(3), "5 MORE TO GOLD");
	EXPECT_EQ(AlbumSets::progress_line(0), "1 MORE TO BRONZE");
	EXPECT_EQ(AlbumSets::progress_line(8), "GOLD. DONE");
}

TEST(Album, HoldsEveryPrizeOnce) {
	std::vector<Id> all = Prizes::collection();
	EXPECT_EQ(all.size(), 158u);
	// The set drops duplicates, so the same size as the list means that no prize stands in it
	// twice.
	EXPECT_EQ(std::set<Id>(all.begin(), all.end()).size(), 158u);
	for (Id prize : all) EXPECT_NE(AlbumSets::family_of(prize), nullptr) << prize.text();
	EXPECT_EQ(Prizes::info("soy_sauce_packet").name, "Soy Sauce Packet");
	EXPECT_EQ(Prizes::info("duck").name, "Rubber Duck");
	// An unknown id gets an entry with an empty id, not a failure.
	EXPECT_TRUE(Prizes::info("nothing").id.empty());
}

TEST(SaveData, KeepsBestsForEachMachineAndOneAlbum) {
	UserFolder folder;
	SaveData pusher("save.json"), tower("save.json", "tower");
	EXPECT_TRUE(pusher.record_run(3, 100, 5, 60));
	// Fewer rounds make no new best, even with more coins won. The 200 is kept all the same, as
	// best_won() shows below.
	EXPECT_FALSE(pusher.record_run(2, 200, 5, 60));
	EXPECT_TRUE(pusher.record_prize("fox"));
	EXPECT_FALSE(pusher.record_prize("fox"));
	// The pusher has written since this object was made, so it must load first; later the pusher
	// must do the same after the tower's run.
	ASSERT_TRUE(tower.load_file());
	EXPECT_EQ(tower.best_rounds(), 0);
	EXPECT_EQ(tower.best_rounds_of("pusher"), 3);
	EXPECT_EQ(tower.prize_count("fox"), 2);
	tower.record_run(7, 1, 1, 1);
	ASSERT_TRUE(pusher.load_file());
	EXPECT_EQ(pusher.best_won(), 200);
	// Three runs are booked by now, but the tower's is not among the pusher's two.
	EXPECT_EQ(pusher.lifetime("runs"), 2);
	EXPECT_EQ(pusher.best_rounds_of("tower"), 7);
}

// A run that was killed comes back as it was some seconds before, and wins the same things again.
TEST(SaveData, APieceOfARunCountsOnceAndARunIsBookedOnce) {
	UserFolder folder;
	const RunId claw{"vuzaredadarod", "a"}, next_claw{"vuzaredadarod", "b"}, pusher{"pusher", "c"};
	// Every call starts from a new object, so what the checks see can't come from an earlier
	// object's own fields.
	const auto reopened = [] {
		SaveData save("save.json");
		save.load_file();
		return save;
	};
	EXPECT_TRUE(reopened().record_prize("fox", {claw, 7}, 2));
	EXPECT_FALSE(reopened().record_prize("fox", {claw, 7}, 2));
	EXPECT_FALSE(reopened().record_prize("fox", {claw, 8})) << "two of a kind are two";
	EXPECT_FALSE(reopened().record_prize("fox", {pusher, 7})) << "runs of two games may be open at once";
	// Piece 7 brought 2, its repeat nothing, piece 8 one, and the other game's piece 7 one: 2 + 0
	// + 1 + 1 = 4.
	EXPECT_EQ(reopened().prize_count("fox"), 4);
	// The run says it still holds piece 7, so only piece 8 is handed back to it.
	const std::vector<SaveData::Won> missed = reopened().missed(claw, {7});
	ASSERT_EQ(missed.size(), 1u);
	EXPECT_EQ(missed[0].piece, 8);
	EXPECT_EQ(missed[0].prize, Id("fox"));
	EXPECT_TRUE(reopened().missed(next_claw, {}).empty());
	// Piece numbers count within a run: 7 in the next run is a new piece.
	reopened().record_prize("fox", {next_claw, 7});
	EXPECT_EQ(reopened().prize_count("fox"), 5);

	// The killed round has to leave neither the owl nor the note of piece 9 behind, or the second
	// round's record_prize would not find it new.
	for (const bool killed : {true, false}) {  // on a full disk the note goes the way of the count
		SafeJson::fault_write_share = 0;
		EXPECT_TRUE(reopened().record_prize("owl", {pusher, 9}));
		EXPECT_EQ(reopened().prize_count("owl"), 1) << "who opens it now finds it there";
		SafeJson::fault_write_share = -1;
		// Only the round that isn't killed makes up for the failed write, which is why its owl
		// outlasts the folder being set again.
		if (!killed) { EXPECT_TRUE(SafeJson::write_owed()); }
		Files::set_user_folder(Files::user_folder());
		EXPECT_EQ(reopened().prize_count("owl"), killed ? 0 : 1);
	}

	for (const char* run : {"c", "c", "d"}) reopened().record_run(3, 1, 1, 1, run);
	EXPECT_EQ(reopened().lifetime("runs"), 2);
	EXPECT_TRUE(reopened().is_over("d"));
	EXPECT_FALSE(reopened().is_over(""));
}

TEST(SaveData, TakesOnlyWhatIsOfTheRightKind) {
	UserFolder folder;
	// A whole 7.0 passes as 7 and the string "7" counts as nothing. Of the prizes only the fox is
	// left: the others are too many, unknown, a string or negative.
	Files::write_whole("save.json", R"({"best_rounds": 7.0, "best_won": "7", "lifetime": {"runs": 3, "coins_won": "x"},
		"prizes": {"fox": 2, "duck": 1e300, "nobody": 4, "owl": "3", "otter": -1}, "machines": {"tower": 5, "pegs": {"best_rounds": 2}},
		"last_machine": "tower", "more": 1})");
	SaveData save("save.json");
	ASSERT_TRUE(save.load_file());
	EXPECT_EQ(save.best_rounds(), 7);
	EXPECT_EQ(save.best_won(), 0);
	EXPECT_EQ(save.prizes_found(), 1) << "nobody wins that many ducks";
	EXPECT_EQ(save.best_rounds_of("pegs"), 2);
	EXPECT_FALSE(save.data.get("machines").map().has("tower"));
	EXPECT_EQ(save.last_machine(), Id("tower"));
	EXPECT_FALSE(save.coach_wanted());  // played before there was coaching
	// An array, an empty file and a broken one are all refused, and what was loaded before stays
	// as it was.
	for (const char* other : {"[]", "", "{"}) {
		Files::write_whole("save.json", other);
		EXPECT_FALSE(save.load_file());
		EXPECT_EQ(save.best_rounds(), 7);
	}
}
