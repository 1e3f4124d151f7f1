#pragma once

#include "engine/tree/flow.h"

#include <functional>
#include <string>

class ArcadeClient;
class Screens;

// Joining a house as a guest: with a code that somebody there was given, and a name for its board.
namespace GuestJoin {

inline constexpr int CODE_LENGTH = 8, MOST_LETTERS = 16;

std::string clean_code(std::string_view typed);        // letters and digits only, "ABCD2345"
std::string shown_code(const std::string& code);       // "ABCD-2345"
std::string clean_name(std::string_view typed);        // one space between words, none around them
std::string name_problem(const std::string& name);     // a sentence; empty when there is none
std::string said(int status, const std::string& error);  // why the service didn't take it

struct Result {
	bool ok = false;
	std::string message;  // a sentence for the player when it failed
};
Flow<Result> join(ArcadeClient* net, std::string typed_code, std::string typed_name);

void page(Screens& host, ArcadeClient& net, std::function<void()> back);

}  // namespace GuestJoin
