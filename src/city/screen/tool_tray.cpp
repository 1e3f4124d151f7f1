#include "src/city/screen/tool_tray.h"

#include "engine/tree/tween.h"
#include "engine/ui/page.h"
#include "engine/ui/picture_box.h"
#include "src/city/screen/city_page.h"
#include "src/city/screen/city_stage.h"

#include <map>

using namespace UiKit;
using D = CityData;

static constexpr double KEY_WIDTH = (Page::WIDTH - 2 * ToolTray::SIDE - (ToolTray::COLUMNS - 1) * ToolTray::GAP) / ToolTray::COLUMNS;

namespace {

// A tool's key: what it builds, over its name.
class ToolKey : public TouchButton {
public:
	ToolKey(const D::Tool& tool, const CityView& view) : tool_(tool), view_(view) {
		constexpr double LETTERS = 21, MARGIN = 8;
		const Color& paint = ToolTray::paint_of(tool.id);
		BoxStyle face = plate(paint, paint.darkened(0.42), 24, 10, MARGIN);
		face.margins.top = LETTERS_FROM;
		set_name(std::string(tool.name));
		set_text(std::string(tool.name));
		set_style({.size = fit(display(), tool.name, LETTERS, KEY_WIDTH - 2 * MARGIN), .color = CREAM});
		set_face(*this, face);
		set_acts_on_press(true);
	}

protected:
	void draw(Canvas& canvas) override {
		TouchButton::draw(canvas);
		const Rect room((KEY_WIDTH - PICTURE) / 2, (LETTERS_FROM - PICTURE) / 2 + 2 + (held() ? 6 : 0), PICTURE, PICTURE);
		if (const TextureRef picture = view_.picture(picture_name())) {
			const Vec2 size = picture->size();
			const Vec2 shown = size * (PICTURE / std::max(size.x, size.y));
			canvas.picture(picture, Rect(room.center() - shown / 2.0f, shown));
		} else if (tool_.id == "look") {
			draw_glass(canvas, room);
		} else if (tool_.id == "road") {
			draw_road(canvas, room);
		} else {
			draw_plot(canvas, room);
		}
	}

private:
	static constexpr double PICTURE = 84, LETTERS_FROM = 70;  // pictures have some air around them
	const D::Tool& tool_;
	const CityView& view_;

	std::string_view picture_name() const {
		static const std::map<std::string_view, std::string_view> NAMES = {
			{"res", "res_plain_1_a"}, {"com", "com_plain_1_a"}, {"ind", "ind_1_a"}, {"doze", "rubble_a"}, {"power", "power_a"}, {"park", "park_a"},
			{"fire", "fire"}, {"police", "police"}, {"mark", "landmark_clock_tower"}, {"civic", "civic_school"}};
		const auto name = NAMES.find(tool_.id);
		return name == NAMES.end() ? "" : name->second;
	}
	static void draw_glass(Canvas& canvas, const Rect& room) {
		const Vec2 lens = room.center() + Vec2(-5, -5);
		canvas.line(lens + Vec2(12, 12), lens + Vec2(30, 30), LIP, 11);
		canvas.circle(lens, 20, Color(0.6, 0.86, 1, 0.35));
		canvas.ring(lens, 20, CREAM, 7);
		canvas.arc(lens, 12, PI, 1.5 * PI, WHITE.with_alpha(0.8), 4);
	}
	static std::array<Vec2, 4> diamond(const Vec2& at, double half) {
		return {at + Vec2(0, -half / 2), at + Vec2(half, 0), at + Vec2(0, half / 2), at + Vec2(-half, 0)};
	}
	static void draw_road(Canvas& canvas, const Rect& room) {
		const Vec2 at = room.center() + Vec2(0, 4);
		canvas.polygon(diamond(at + Vec2(0, 5), 46), Color(0.12, 0.12, 0.16));
		canvas.polygon(diamond(at, 46), Color(0.42, 0.42, 0.5));
		for (const double way : {-0.62, 0.0, 0.62}) {
			const Vec2 dash = at + Vec2(23, 11.5) * way;
			canvas.line(dash - Vec2(6, 3), dash + Vec2(6, 3), Color(1, 0.86, 0.45), 4);
		}
	}
	static void draw_plot(Canvas& canvas, const Rect& room) {
		const Vec2 at = room.center() + Vec2(0, 8);
		canvas.polygon(diamond(at + Vec2(0, 7), 46), Color(0.34, 0.22, 0.12));
		canvas.polygon(diamond(at, 46), Color(0.46, 0.72, 0.3));
		canvas.line(at, at + Vec2(0, -34), CREAM, 5);
		const Vec2 flag[] = {at + Vec2(2, -35), at + Vec2(28, -27), at + Vec2(2, -17)};
		canvas.polygon(flag, RED);
	}
};

}  // namespace

const Color& ToolTray::paint_of(std::string_view tool) {
	static const std::map<std::string_view, Color> PAINT = {
		{"look", NIGHT}, {"road", {0.3, 0.3, 0.38}}, {"res", {0.2, 0.52, 0.2}}, {"com", {0.16, 0.4, 0.74}}, {"ind", {0.62, 0.4, 0.06}},
		{"power", {0.08, 0.44, 0.48}}, {"park", {0.12, 0.42, 0.28}}, {"doze", {0.7, 0.14, 0.14}}, {"fire", {0.78, 0.3, 0.08}},
		{"police", {0.2, 0.24, 0.62}}, {"land", {0.46, 0.34, 0.2}}, {"mark", {0.66, 0.46, 0.06}}, {"civic", {0.5, 0.28, 0.62}}};
	return PAINT.at(tool);
}

Vec2 ToolTray::place_of(int tool) { return {SIDE + tool % COLUMNS * (KEY_WIDTH + GAP), HELP + tool / COLUMNS * (KEY + GAP)}; }

ToolTray::ToolTray(const CityStage& stage, double below) : Control("Tray") {
	const double height = HEIGHT + below;
	place({0, Page::size().y - height, Page::WIDTH, height});
	make<ColorBox>(GLASS.with_alpha(0.92)).fill();
	make<ColorBox>(CREAM.with_alpha(0.5)).place({0, 0, Page::WIDTH, 3});
	help_ = &add(label("", 28, CREAM, body(600)));
	help_->place({SIDE, 4, Page::WIDTH - 2 * SIDE, 56});
	for (int n = 0; n < static_cast<int>(D::TOOLS.size()); ++n) {
		Button& key = make<ToolKey>(D::TOOLS[n], stage.view);
		key.place({place_of(n), {KEY_WIDTH, KEY}});
		key.pressed.connect(*this, [this, n] { picked(n); });
		keys_.push_back(&key);
	}
	const BoxStyle ring{.border = 6, .border_color = BULB, .radius = 26};
	beacon_ = &make<Panel>(ring, "Beacon");
	mute(*beacon_);
	Tween& pulse = *beacon_->tween();
	for (const double alpha : {0.2, 1.0}) pulse.to(*beacon_, &Control::alpha, &Control::set_alpha, alpha, 0.5, Ease::SINE_IN_OUT);
	pulse.repeat();
	point_at(-1);
}

void ToolTray::point_at(int tool) {
	pointed_ = tool;
	beacon_->set_visible(tool >= 0 && tool != chosen_);
	if (tool >= 0) beacon_->place(Rect(place_of(tool), {KEY_WIDTH, KEY}).grown(4));
}

void ToolTray::show_tool(int chosen) {
	chosen_ = chosen;
	point_at(pointed_);
	constexpr double RAISED = 10;
	constexpr Color LIT{1.25, 1.25, 1.25}, DIM{0.94, 0.94, 0.96};
	for (int n = 0; n < static_cast<int>(keys_.size()); ++n) {
		keys_[n]->set_tint(n == chosen ? LIT : DIM);
		keys_[n]->set_position(place_of(n) - Vec2(0, n == chosen ? RAISED : 0));
	}
}

void ToolTray::say(const std::string& text, const Color& color) {
	help_->set_text(text);
	help_->set_font_size(fit(body(600), text, 28, help_->size().x));
	help_->set_color(color);
}

Button& ToolTray::show_way_back() {
	for (Button* key : keys_) key->set_visible(false);
	Button& back = add(CityPage::key("BACK TO MY TOWN", KEY, TEAL, 40));
	back.set_name("BackToMine");
	back.place({SIDE, HELP + (KEY + GAP) / 2, Page::WIDTH - 2 * SIDE, KEY});
	return back;
}
