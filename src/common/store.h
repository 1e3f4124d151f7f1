#pragma once

#include <string>
#include <string_view>

// Whether this is the edition sold in a store, and what games are called there. It has no link
// to the companion service and offers public boards instead.
namespace Store {
bool on();
void set_for_test(bool value);  // for the whole process
void reset();                   // the build decides again
std::string game_name(std::string_view id, std::string_view family_name);
std::string game_name_caps(std::string_view id, std::string_view family_name);
}  // namespace Store
