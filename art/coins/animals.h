#pragma once

#include "relief.h"

// The prizes' pictures.
namespace Animals {
inline const Color SNOW(0.97, 0.94, 0.88), COAL(0.09, 0.07, 0.08), ROSE(0.95, 0.5, 0.5), HORN(0.93, 0.82, 0.6);

// Faces that look at you.
Relief fox();
Relief owl();
Relief otter();
Relief raccoon();
Relief red_panda();
Relief corgi();
Relief tabby();
Relief opossum();
Relief highland_cow();

// Seen from the side.
Relief bison();
Relief cardinal();
Relief hedgehog();
Relief capybara();
Relief hummingbird();
Relief narwhal();

// Spread out.
Relief octopus();
Relief axolotl();
Relief honeybee();
Relief luna_moth();
Relief sea_turtle();
Relief koi();
Relief peacock();
}  // namespace Animals
