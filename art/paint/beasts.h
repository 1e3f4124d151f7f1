#pragma once

#include "art/paint/felt.h"

// The house's round beasts, about 1 in radius, as the jar, the claw machine and the pantry know them.
namespace Beasts {
Felt fox();
Felt cardinal();
Felt hedgehog();
Felt tabby(const Color& fur = {0.98, 0.64, 0.28}, const Color& stripe = {0.72, 0.34, 0.1});
Felt corgi(const Color& fur = {0.95, 0.58, 0.22});
Felt capybara(const Color& fur = {0.7, 0.46, 0.27});
Felt sea_turtle(const Color& skin = {0.5, 0.78, 0.42}, const Color& shell = {0.16, 0.46, 0.3});
Felt narwhal(const Color& skin);
inline Felt narwhal() { return narwhal({0.42, 0.62, 0.86}); }
Felt honeybee();
Felt hummingbird();
Felt bison();
Felt owl();
Felt octopus();
Felt axolotl();
Felt raccoon();
}  // namespace Beasts
