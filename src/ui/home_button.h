#pragma once

#include "engine/ui/page.h"
#include "src/ui/touch_button.h"

// The HOME button, at the bottom left of every page. Whoever needs to know finds all of them by
// their group.
namespace HomeButton {

inline constexpr Vec2 SIZE{230, 96};
inline constexpr double SIDE = 36, GAP = 16;  // from the page's edge, above the bottom inset
inline constexpr const char* WAY_HOME = "way_home";         // every button that takes the player home
inline constexpr const char* CONFIRM = "way_home_confirm";  // one that does it from a question

// Stands at the page's bottom left already; in a container it stands as that says.
std::unique_ptr<TouchButton> create(const Vec2& size = SIZE, double font_size = 36);
// Marks the button of a question that leads home, and answers it.
Button& confirms(Button& button);

Vec2 bottom_left(const Vec2& page = Page::size());
// What a page keeps free at its foot for the button.
double reserve(const Vec2& page = Page::size());

}  // namespace HomeButton
