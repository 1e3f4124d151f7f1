/*
 * Turns the phone's safe rectangle, in window pixels, into insets of a page, scaled by the ratio
 * of their widths. Without the "mobile" feature or a window width there is nothing to measure, and
 * default insets are returned.
 */
#include "src/ui/safe_area.h"

#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/geometry/screen.h"
#include "engine/phone/phone.h"

static std::string of(const Vec2& v) { return Text::filled("(%s, %s)", v.x, v.y); }
static std::string of(const Rect& r) { return Text::filled("[%s, %s]", of(r.position), of(r.size)); }

SafeArea::Insets SafeArea::insets(const Vec2& page) {
	if (!BuildFeatures::has("mobile") || Screen::pixels.x <= 0) return {};
	const Vec2 window = Screen::pixels;
	const Rect safe = Phone::here().safe_area();
	const double to_page = page.x / window.x;
	Insets insets;
	insets.top = clamped(safe.position.y * to_page, 0, MOST_TOP * page.y);
	// With an empty safe rectangle the whole window height could count as inset.
	if (safe.size.y > 0) insets.bottom = (window.y - safe.end().y) * to_page;
	// The upper bound is raised to the strip, so that on a low page it can't fall below the lower
	// one.
	insets.bottom = clamped(insets.bottom, GESTURE_STRIP, std::max(GESTURE_STRIP, MOST_BOTTOM * page.y));

	static bool told = false;
	if (!std::exchange(told, true))
		Log::line(Text::filled("SAFE_AREA window=%s safe=%s page=%s insets=%s", of(window), of(safe), of(page), of(Vec2(insets.top, insets.bottom))));
	return insets;
}

Rect SafeArea::rect(const Vec2& page) {
	Insets free = insets(page);
	return {0, free.top, page.x, page.y - free.top - free.bottom};
}

SafeArea::Insets SafeArea::page_insets(double least_top, double least_bottom, double clear, const Vec2& page) {
	// With 20 at least and 8 clear, an inset of 30 gives 38 and one of 5 gives 20.
	auto kept = [clear](double least, double inset) { return inset > 0 ? std::max(least, inset + clear) : least; };
	const Insets taken = insets(page);
	return {kept(least_top, taken.top), kept(least_bottom, taken.bottom)};
}
