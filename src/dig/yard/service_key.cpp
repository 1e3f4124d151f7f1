#include "src/dig/yard/service_key.h"

#include "engine/base/text.h"
#include "src/ui/home_art.h"
#include "src/ui/ui_kit.h"

ServiceKey::ServiceKey(const std::string& name, const Color& color) : color_(color) {
	set_name(name);
	HomeArt::Box face = HomeArt::key(HomeArt::TEAL);
	face.margins = {20, 12, 20, 38};
	HomeArt::paint(*this, face);
	set_ground(DISABLED, face.dimmed(0.5));
	set_style(HomeArt::key_text(HomeArt::TEAL, 30));
	set_text_color(DISABLED, UiKit::CREAM_DIM);
	set_share(1);
}

void ServiceKey::show(double level, double full, const std::string& unit, const std::string& offer, bool enabled) {
	set_text(Text::filled("%s %d/%d%s\n%s", Text::upper(name()), rounded(level), rounded(full), unit, offer));
	set_enabled(enabled);
	if (std::exchange(share_, clamped(level / full, 0, 1)) != share_) redraw();
}

void ServiceKey::draw(Canvas& canvas) {
	constexpr double HIGH = 9, SIDE = 26, UP = 32, SINKS = 3;
	TouchButton::draw(canvas);
	const double sunk = state() == PRESSED || state() == HOVER_PRESSED ? SINKS : 0;
	const Rect bar(SIDE, size().y - UP + sunk, size().x - 2 * SIDE, HIGH);
	canvas.box({.fill = BLACK.with_alpha(0.45), .radius = HIGH / 2}, bar);
	if (share_ > 0) canvas.box({.fill = color_, .radius = HIGH / 2}, {bar.position, {std::max(HIGH, bar.size.x * share_), HIGH}});
}
