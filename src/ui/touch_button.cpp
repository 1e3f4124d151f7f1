#include "src/ui/touch_button.h"

#include "src/ui/ui_kit.h"

bool TouchButton::hit(const Vec2& at) const { return UiKit::hit_rect(*this).holds(at); }
