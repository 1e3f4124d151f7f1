#pragma once

#include "src/dig/game/state/dig_state.h"

// What the yard says. Money stands with a "$" and commas.
namespace YardWords {

std::string money(int64_t amount);

// ---- The head of the page
std::string sold(int64_t count, int64_t value);
std::string towed(int64_t fee);
std::string handout(int taken);
std::string shaves_line(int count, int64_t pay);                   // empty without any
std::string rush_line(int64_t paid, const std::string& headline);  // likewise
std::string claim_line(const DigRecord& record);                       // empty on a plain first claim

// ---- The counter
std::string offer(const DigRecord& record, int64_t cost, std::string_view done, std::string_view verb);
// What a part of that tier does.
std::string effect(DigData::Line line, int tier);
std::string_view maxed(DigData::Line line);
std::string the_drill(int tier);  // "the Rock Biter"

// ---- Claims
std::string clock_words(double seconds);
std::string ending_lines(const DigRecord::Card& claim);
std::string trade_words(int64_t deeds, std::string_view between);
std::string trade_terms(const DigRecord& record);

// ---- The Survey. A take of -1: not dug today.
std::string sign_words(int64_t take);
std::string sign_rules(bool taken);

}  // namespace YardWords
