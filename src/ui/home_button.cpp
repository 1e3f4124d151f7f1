/*
 * Builds the button that leads home and marks such buttons by group; its place and the room kept
 * for it come from the same bottom inset and gap.
 */
#include "src/ui/home_button.h"

#include "src/ui/safe_area.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"

std::unique_ptr<TouchButton> HomeButton::create(const Vec2& size, double font_size) {
	auto made = UiKit::button("HOME", size.y, UiKit::NIGHT, font_size);
	made->set_name("Home");
	UiKit::squeeze(*made, size);
	made->pin({0, 1}, {SIDE, -SafeArea::insets().bottom - GAP});
	made->join(WAY_HOME);
	UiFeel::add(*made);
	return made;
}

Button& HomeButton::confirms(Button& button) {
	button.join(CONFIRM);
	return button;
}

Vec2 HomeButton::bottom_left(const Vec2& page) { return {SIDE, page.y - SafeArea::insets(page).bottom - GAP - SIZE.y}; }

// Without an inset this is 16 + 96 + 16 = 128.
double HomeButton::reserve(const Vec2& page) { return SafeArea::insets(page).bottom + GAP + SIZE.y + GAP; }
