#pragma once

#include "art/paint/felt.h"

// The house's round beasts, about 1 in radius, as the jar, the claw machine and the pantry know them.
namespace Beasts {
Felt fox();
Felt cardinal();
Felt hedgehog();
Felt tabby(const Color& fur = {0.98, 0.64, 0.28}, const Color& stripe = {0.72, 0.34, 0.1});
Felt corgi(const Color& fur = {0.95, 0.58, 0.22});
Felt capybara();
Felt sea_turtle();
Felt narwhal();
Felt honeybee();
Felt hummingbird();
Felt bison();
Felt owl();
Felt octopus();
Felt axolotl();
Felt raccoon();
}  // namespace Beasts
