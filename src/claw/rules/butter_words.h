#pragma once

#include "src/claw/rules/butter_keep.h"

// What the claw machine has to say.
namespace ButterWords {

// About a run that ended.
std::vector<std::string> ledger(const ButterSave::Facts& facts, const std::string& chase_name);
std::string verdict(int64_t prizes, int64_t pick);  // `pick` takes turns with its sentences
// For a player who is alone on the house's board.
inline constexpr const char* ALONE = "You are the house board for now. Nobody else has touched the claw.";

// Called out in play: the claw closed, a plush slipped.
std::string grip_call(int count, int64_t pick);
std::string slip_call(int64_t pick);
// Under a plush that was won.
std::string tag(const ButterKeep::Win& win);

}  // namespace ButterWords
