#include "src/dig/hud/signs.h"

#include "src/dig/art/dig_art.h"
#include "src/ui/ball.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

namespace DigWidgets {

// ---- The surveyor's board

LeaseSign::LeaseSign(double width) : Control("LeaseSign") { set_least({width, PLANK_H + 70}); }

void LeaseSign::set_words(const std::string& band, const std::string& foot) {
	band_ = band;
	foot_ = foot;
	redraw();
}

void LeaseSign::draw(Canvas& canvas) {
	canvas.picture(DigArt::look("survey"), own_rect());
	const double w = size().x;
	const auto line = [&](const std::string& text, double size, const Color& color, double y) {
		const TextStyle style{.size = fit(display(), text, size, w - 110), .color = color, .outline = 8, .outline_color = Color(0.16, 0.08, 0.03)};
		canvas.text(text, {w / 2, y}, style, Across::CENTER);
	};
	const double down = foot_.empty() ? 14 : 0;
	line("THE SURVEY", 36, GOLD, 58 + down);
	line(band_, 62, CREAM, 122 + down);
	if (!foot_.empty()) line(foot_, 28, CREAM.with_alpha(0.85), 168);
}

// ---- Twists

static const std::pair<std::string_view, Color> TINTS[] = {
	{"drowned", {0.36, 0.78, 1.0}},  {"furnace", {1.0, 0.5, 0.18}}, {"narrow", {0.95, 0.8, 0.4}},
	{"old_works", {0.78, 0.52, 0.3}}, {"quiet", {0.68, 0.62, 1.0}},
};

Color TwistEmblem::tint_for(std::string_view kind) {
	const auto* tint = std::ranges::find(TINTS, kind, &std::pair<std::string_view, Color>::first);
	return tint == std::end(TINTS) ? CREAM : tint->second;
}

TwistEmblem::TwistEmblem(std::string kind) : Control("TwistEmblem"), kind_(std::move(kind)) { set_least({SIDE, SIDE}); }

void TwistEmblem::show(const std::string& kind) {
	kind_ = kind;
	redraw();
}

void TwistEmblem::draw(Canvas& canvas) {
	const double side = std::min(size().x, size().y);
	const Rect square(size() / 2.0f - Vec2(side / 2), Vec2(side));
	if (const TextureRef badge = DigArt::look("twist_" + kind_)) return canvas.picture(badge, square);
	draw_ball(canvas, square.center(), side / 2, CREAM, 0.9);
	canvas.circle(square.center(), side / 2 - 7, GLASS);
	canvas.rect(square.grown(-0.3 * side), CREAM);
}

}  // namespace DigWidgets
