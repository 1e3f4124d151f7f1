#pragma once

#include "art/paint/felt.h"

// The house's round beasts, about 1 in radius, as the jar, the claw machine and the pantry know them.
namespace Beasts {
Felt fox();
Felt cardinal();
Felt hedgehog();
Felt tabby();
Felt corgi();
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
