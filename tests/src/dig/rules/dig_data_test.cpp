#include "src/dig/rules/dig_data.h"

#include "engine/base/constants.h"

#include <gmock/gmock.h>

using Line = DigData::Line;

TEST(DigData, AFindIsToldByItsByte) {
	struct Row {
		int find;
		const char* name;
		int value;
	};
	for (auto [find, name, value] : {Row{0, "", 0}, {-3, "", 0}, {1, "Coal", 12}, {5, "Rose Quartz", 120}, {133, "Flawless Rose Quartz", 600},
	                                 {142, "Flawless Ruby", 7550}, {146, "Flawless Hushstone", 15700}, {19, "Geode", 0}, {20, "", 0},
	                                 {32, "Car Key", 20}, {44, "Quorvale Token", 500}, {71, "Postcard Home", 8000}, {72, "", 0}, {128, "", 0},
	                                 {147, "", 0}, {160, "", 0}, {255, "", 0}}) {
		EXPECT_EQ(DigData::find_name(find), name) << find;
		EXPECT_EQ(DigData::find_value(find), value) << find;
	}
	EXPECT_TRUE(DigData::is_flawless(128));
	EXPECT_FALSE(DigData::is_relic(160));
	EXPECT_EQ(DigData::relic_set(44), 2);
}

TEST(DigData, IdsAreFoundAndOthersAreNot) {
	EXPECT_EQ(DigData::mineral_index("copper"), 2);
	EXPECT_EQ(DigData::mineral_index("custard"), 0);
	EXPECT_EQ(DigData::relic_index("postcard"), 39);
	EXPECT_EQ(DigData::item_index("beacon"), 5);
	EXPECT_EQ(DigData::gadget_index("refiner"), 2);
	EXPECT_EQ(DigData::mark_index("head_start"), 7);
	for (int none : {DigData::relic_index("custard"), DigData::item_index(""), DigData::gadget_index("beacon"), DigData::mark_index("dock"),
	                 DigData::twist_index("custard"), DigData::twist_index(""), DigData::twist_index(3), DigData::twist_index({})})
		EXPECT_EQ(none, -1);
	EXPECT_EQ(DigData::twist_index("quiet"), 4);
	EXPECT_EQ(DigData::twist_index(Id("drowned")), 0);
}

TEST(DigData, RowsBeyondATableAreItsEnds) {
	EXPECT_EQ(DigData::stratum_tint(-3), DigData::STRATA[0].tint);
	EXPECT_EQ(DigData::stratum_tint(40), DigData::STRATA[11].tint);
	EXPECT_EQ(DigData::creature(9).id, "dimmer");
	EXPECT_EQ(DigData::tier_name(Line::DRILL, 15), "Earth's Problem");
	EXPECT_EQ(DigData::price(Line::LAMP, -1), 0);
	EXPECT_EQ(DigData::line_stats(Line::ENGINE), DigData::THRUST);
	EXPECT_EQ(DigData::twist_id(-1), "");
	EXPECT_EQ(DigData::twist_id(5), "");
}

TEST(DigData, ClaimsGrowUpToTheirCaps) {
	struct Row {
		int claim;
		double ore, value, danger, creatures, gems;
	};
	for (const Row& row : {Row{-3, 1, 1, 1, 1, 1}, {0, 1, 1, 1, 1, 1}, {5, 1.36, 4.5, 2.2, 2.5, 2.0}, {6, 1.39, 5.7, 2.4, 2.7, 2.1},
	                       {10, 1.51, 10.5, 3.2, 3.5, 2.5}, {14, 1.63, 15.3, 4, 4, 2.9}, {27, 2, 30.9, 4, 4, 4}}) {
		const DigData::Claim claim = DigData::claim_scale(row.claim);
		EXPECT_NEAR(claim.ore, row.ore, 1e-9) << row.claim;
		EXPECT_NEAR(claim.value, row.value, 1e-9) << row.claim;
		EXPECT_NEAR(claim.danger, row.danger, 1e-9) << row.claim;
		EXPECT_NEAR(claim.creatures, row.creatures, 1e-9) << row.claim;
		EXPECT_NEAR(claim.gems, row.gems, 1e-9) << row.claim;
	}
	for (auto [claim, look] : {std::pair{0, 0}, {1, 0}, {4, 3}, {5, 0}}) EXPECT_EQ(DigData::claim_look(claim), look);
}

TEST(DigData, EachSetHasItsFiveRelicsAndEachRelicABlurbThatFits) {
	for (size_t i = 0; i < DigData::RELICS.size(); ++i) {
		EXPECT_EQ(DigData::RELICS[i].set, int(i) / DigData::SET_SIZE);
		EXPECT_GE(DigData::RELICS[i].blurb.size(), 25u);
		EXPECT_LE(DigData::RELICS[i].blurb.size(), 81u);
	}
}

// Its public board knows of each what is its own, and not what it has in common with the others.
TEST(DigData, IsTheRulesOfItsBoard) {
	const Map rules = Constants::of("dig/dig_data");
	EXPECT_EQ(rules["TWISTS"].list()[2], Value(Map{{"id", "narrow"}, {"cols", List{5, 25}}, {"ore", 1.6}}));
	EXPECT_EQ(rules["TWISTS"].list()[4], Value(Map{{"id", "quiet"}, {"quakes", false}, {"dark_row", 300}, {"dark", 0.45}}));
	EXPECT_FALSE(rules["MINERALS"].list()[0].map().has("rare"));
	EXPECT_EQ(rules["LEASE_KIT"], Value(Map{{"balloon", 1}, {"dynamite", 2}}));
}
