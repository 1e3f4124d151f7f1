#include "src/ui/ui_kit.h"

#include "src/common/settings.h"
#include "src/ui/home_art.h"

// ---- Texts

std::unique_ptr<Label> UiKit::label(const std::string& text, double size, const Color& color, const Font& font, Across across) {
	auto made = std::make_unique<Label>(text, TextStyle{.font = &font, .size = size, .color = color});
	made->set_align(across);
	return made;
}

std::unique_ptr<Label> UiKit::prose(const std::string& text, double size, const Color& color, double weight, Across across) {
	auto made = label(text, size, color, body(weight), across);
	made->set_wrap(true);
	return made;
}

Label& UiKit::lit(Label& label, double strength) {
	TextStyle style = label.style();
	style.shadow_color = style.color.with_alpha(strength);
	style.shadow_size = std::max(6.0, std::floor(style.size / 5));
	style.shadow_offset = {0, 0};
	label.set_style(style);
	return label;
}

double UiKit::fit(const Font& font, std::string_view text, double size, double width) {
	while (size > 16 && font.width(text, size) > width) size -= 2;
	return size;
}

// ---- Grounds

static constexpr double RIM = 3;  // border of plates and glass, lips apart

BoxStyle UiKit::plate(const Color& fill, const Color& lip, double radius, double lip_height, double margin) {
	return {
		.fill = fill,
		.gloss = 0.1,
		.border = {RIM, RIM, RIM, lip_height},
		.border_color = lip,
		.radius = radius,
		.shadow_color = BLACK.with_alpha(0.35),
		.shadow_size = 10,
		.shadow_offset = {0, 6},
		.soft_edge = 1.5,
		.margins = {margin, margin, margin, margin + lip_height - RIM},
	};
}

BoxStyle UiKit::glass(double radius, double margin) {
	BoxStyle made = plate(GLASS, CREAM, radius, RIM, margin);
	made.gloss = 0.04;
	made.shadow_size = 0;
	return made;
}

// ---- Signs

std::unique_ptr<Panel> UiKit::page_title(const std::string& text, double size) { return HomeArt::sign_title(text, size); }

std::unique_ptr<Panel> UiKit::title_sign(const std::string& text, const Color& color, double size) {
	BoxStyle box = plate(color, CREAM, 28, 6, 22);
	box.border = 6;
	auto sign = std::make_unique<Panel>(box);
	Label& title = sign->add(label(text, fit(display(), text, size, 880)));
	TextStyle style = title.style();
	style.shadow_color = BLACK.with_alpha(0.35);
	style.shadow_offset = {0, 4};
	title.set_style(style);
	mute(*sign);
	return sign;
}

// ---- Buttons

// Held down, the face sinks by so much and covers its lip.
static constexpr double TRAVEL = 6;

void UiKit::set_face(Button& button, const BoxStyle& face) {
	const double travel = std::min(TRAVEL, face.border.bottom - face.border.top);
	BoxStyle held = face;
	held.fill = face.fill.darkened(0.12);
	held.border.bottom -= travel;
	held.shadow_size = std::min(4.0, face.shadow_size);
	Sides margins = face.margins;
	margins.top += travel;
	margins.bottom -= travel;
	BoxStyle off = face;
	off.fill = face.fill.darkened(0.5);
	off.border_color = face.border_color.darkened(0.5);
	button.set_ground(face);
	button.set_ground(Button::PRESSED, Ground(margins, [held, travel](Canvas& canvas, const Rect& r) {
		canvas.box(held, Sides(0, travel, 0, 0).inside(r));
	}));
	button.set_ground(Button::DISABLED, off);
}

struct PaintedKey {
	Color fill;
	const char* color;  // of its picture
	Color tint = WHITE;
};

// The painted key of that colour; null where there is none.
static const PaintedKey* painted_key(const Color& fill) {
	static constexpr PaintedKey KEYS[] = {
		{UiKit::NIGHT, HomeArt::STEEL}, {UiKit::RED, HomeArt::RED}, {UiKit::TEAL, HomeArt::TEAL}, {UiKit::GOLD, HomeArt::GOLD}, {UiKit::PINK, HomeArt::PINK},
		{UiKit::RED_DEEP, HomeArt::RED, {0.81, 1.14, 0.71}}};
	for (const PaintedKey& key : KEYS)
		if (key.fill == fill) return &key;
	return nullptr;
}

std::unique_ptr<TouchButton> UiKit::button(const std::string& text, double height, const Color& fill, double font_size) {
	const bool dark = fill.luminance() < 0.5;
	const BoxStyle face = plate(fill, dark ? fill.darkened(0.42) : LIP);
	auto made = std::make_unique<TouchButton>(text, TextStyle{.size = font_size, .color = dark ? CREAM : INK});
	made->set_least({0, std::max(height, 96.0)});
	set_face(*made, face);
	if (const PaintedKey* painted = painted_key(fill)) {
		HomeArt::Box key = HomeArt::key(painted->color);
		key.tint = painted->tint;
		key.margins = face.margins;
		HomeArt::paint(*made, key);
		made->set_ground(Button::DISABLED, key.dimmed(0.5));
		made->set_style(HomeArt::key_text(painted->color, font_size));
	}
	made->set_text_color(Button::DISABLED, CREAM_DIM);
	return made;
}

void UiKit::squeeze(Button& button, const Vec2& size) {
	button.set_least({0, 0});
	const Vec2 less = glm::max(button.least_size() - size, Vec2(0)) / 2.0f;
	for (Button::State state : {Button::REST, Button::PRESSED, Button::DISABLED}) {
		Ground tighter = button.ground(state);
		tighter.margins.left -= less.x;
		tighter.margins.right -= less.x;
		tighter.margins.top -= less.y;
		tighter.margins.bottom -= less.y;
		button.set_ground(state, tighter);
	}
	button.set_least(size);
}

std::unique_ptr<TouchButton> UiKit::sound_toggle(double width, double font_size, std::function<void()> changed) {
	auto made = button("", 100, NIGHT, font_size);
	made->set_name("SoundToggle");
	auto say = [toggle = made.get(), width] {
		toggle->set_text(Settings::sound() ? "SOUND" : "MUTED");
		squeeze(*toggle, {width, 100});
	};
	say();
	made->down.connect([say, changed = std::move(changed)] {
		Settings::set_sound(!Settings::sound());
		say();
		if (changed) changed();
	});
	return made;
}

// ---- Touches

Vec2 UiKit::hit_size(const Control& control) {
	return dynamic_cast<const TouchButton*>(&control) ? glm::max(control.size(), Vec2(MIN_TOUCH)) : control.size();
}

Rect UiKit::hit_rect(const Control& control) {
	Vec2 size = hit_size(control);
	return {(control.size() - size) / 2.0f, size};
}

void UiKit::mute(Node& branch) {
	branch.each_in_branch([](Node& node) {
		if (Control* control = dynamic_cast<Control*>(&node)) control->set_touch_manner(TouchManner::LETS_THROUGH);
	});
}
