#pragma once

#include "engine/ui/page.h"

// What a phone's notch, status bar and gesture strip take from the page, in page pixels. Nothing
// off a phone.
namespace SafeArea {

inline constexpr double GESTURE_STRIP = 64;                    // kept free at the foot of every phone
inline constexpr double MOST_TOP = 0.09, MOST_BOTTOM = 0.06;   // of the page's height

struct Insets {
	double top = 0, bottom = 0;
	bool operator==(const Insets&) const = default;
};
Insets insets(const Vec2& page = Page::size());
// What a full page keeps free above and below its content.
Insets page_insets(double least_top, double least_bottom, double clear = 24, const Vec2& page = Page::size());
// What is left of the page between them.
Rect rect(const Vec2& page = Page::size());

}  // namespace SafeArea
