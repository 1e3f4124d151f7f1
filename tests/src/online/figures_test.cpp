#include "src/online/figures.h"

#include "engine/base/json.h"

#include <gtest/gtest.h>

TEST(Figures, WhatNobodyReachesIsNone) {
	EXPECT_EQ(Figures::of(900'000'000'000), 900'000'000'000);
	for (const Value& told : {Value(1e308), Value(-1e308), Value(INT64_MAX), Value(-1), Value("7"), Value()}) EXPECT_EQ(Figures::of(told), 0);

	Value house = *Json::parse(R"({"daily":{"seed":9e300,"mine":{"coins":4}},"board":[{"player_id":1e18,"best_coins":1e308,"best_rounds":3}],"players":[{"id":2}]})");
	Figures::believe(house);
	EXPECT_EQ(Json::print(house), R"({"board":[{"best_rounds":3,"player_id":1e+18}],"daily":{"mine":{"coins":4},"seed":9e+300},"players":[{"id":2}]})");
}
