#pragma once

#include "engine/base/maths.h"

// Where the jar's beasts have their eyes, for their painter and for the app, which moves them. A beast is measured in
// radii of its body, from the body's middle; y points down.
namespace BeastSheet {

inline constexpr const char* ATLAS = "assets/jar/beasts.webp";

// A beast's picture is a square that reaches this far from its middle: there is room for ears, horns and tails.
inline constexpr double REACH = 1.8;

// The piece of fur that hides an eye is so many times as large.
inline constexpr double FUR_REACH = 1.6;

struct Eye {
	Vec2 at;
	double r;
};
struct Beast {
	Eye eyes[2];  // the left one in the picture first
	Color fur;    // what flies when it pops
};
// By tier, the smallest first. Many look to one side.
inline const Beast BEASTS[] = {
	{{{{-0.3022, 0.1455}, 0.1418}, {{0.541, 0.1418}, 0.1343}}, {0.98, 0.74, 0.2}},       // honeybee
	{{{{-0.6657, -0.3609}, 0.1302}, {{0.1154, -0.1598}, 0.1479}}, {0.16, 0.66, 0.44}},   // hummingbird
	{{{{-0.2528, -0.4275}, 0.1264}, {{0.5613, -0.4275}, 0.1264}}, {0.88, 0.14, 0.12}},   // cardinal
	{{{{-0.2486, -0.0492}, 0.082}, {{0.3306, -0.041}, 0.0765}}, {0.72, 0.52, 0.36}},     // hedgehog
	{{{{0.2128, -0.1246}, 0.1155}, {{0.8146, -0.383}, 0.0821}}, {0.56, 0.46, 0.36}},     // tabby
	{{{{-0.7639, -0.3934}, 0.0918}, {{-0.0164, -0.2984}, 0.1213}}, {0.96, 0.45, 0.14}},  // fox
	{{{{-0.3677, -0.3806}, 0.0935}, {{0.3806, -0.3935}, 0.0968}}, {0.86, 0.58, 0.32}},   // corgi
	{{{{-0.5739, -0.3986}, 0.1237}, {{0.5601, -0.4089}, 0.1237}}, {0.88, 0.69, 0.48}},   // capybara
	{{{{0.1155, -0.1782}, 0.1254}, {{0.8284, -0.2475}, 0.1122}}, {0.56, 0.5, 0.26}},     // sea_turtle
	{{{{-0.0637, -0.133}, 0.1108}, {{0.626, -0.1579}, 0.0942}}, {0.4, 0.25, 0.18}},      // bison
	{{{{-0.8029, -0.2088}, 0.1029}, {{-0.0882, -0.1471}, 0.1118}}, {0.78, 0.79, 0.83}},  // narwhal
};

}  // namespace BeastSheet
