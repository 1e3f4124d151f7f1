/*
 * Finds pictures by name, draws them as stretched frames or as covers, and builds the buttons,
 * titles and backs of pages from them. A Box describes a look as plain data: body, key, window and
 * plate fill one in, and it turns into a Ground when a control takes it. Pictures are looked up
 * through tex, which remembers each answer.
 */
#include "src/ui/home_art.h"

#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"

#include <map>

using namespace HomeArt;

static constexpr Vec2 MIDDLE{0.5, 0.5};

// ---- Pictures

// Games that keep their own beside everything else of theirs.
static const std::map<std::string, std::string> GAME_ART = {
	{"screen_words", "assets/words/home/screen_words.webp"},
	{"marquee_words", "assets/words/home/marquee_words.webp"},
};

static std::vector<std::string> places_of(const std::string& name) {
	std::vector<std::string> places = {"assets/home/" + name + ".png", "assets/home/" + name + ".webp"};
	// A game's own place goes to the front, so it wins over a picture of the same name in the
	// common folder.
	if (auto own = GAME_ART.find(name); own != GAME_ART.end()) places.insert(places.begin(), own->second);
	return places;
}

void HomeArt::load_ahead(const std::vector<std::string>& names) {
	for (const std::string& name : names) {
		// any_of stops at the first place that succeeds, in the same order in which tex looks.
		const std::vector<std::string> places = places_of(name);
		(void)std::ranges::any_of(places, Texture::load_ahead);
	}
}

TextureRef HomeArt::tex(const std::string& name) {
	static std::map<std::string, TextureRef> known;
	// A name without a picture is remembered as well, as an empty reference, so the places aren't
	// searched again at each drawing.
	if (auto found = known.find(name); found != known.end()) return found->second;
	TextureRef loaded;
	for (const std::string& place : places_of(name))
		if (!loaded) loaded = Texture::load(place);
	return known[name] = loaded;
}

void HomeArt::draw_frame(Canvas& canvas, const Frame& frame, const std::string& name, const Rect& r, const Color& tint) {
	// The frame reaches beyond the rectangle by its pad, so r is the body without what surrounds
	// it.
	canvas.nine_patch(tex(name), r.grown(frame.pad), frame.cut, 1 / SCALE, tint);
}

void HomeArt::draw_cover(Canvas& canvas, const TextureRef& art, const Rect& r, const Vec2& focus, const Color& tint) {
	// A missing picture or an empty rectangle draws nothing.
	if (art && r.size.x > 0 && r.size.y > 0) canvas.picture(art, r, PictureBox::covering_part(art->size(), r.size, focus), tint);
}

// Tells where a point of the picture, given in shares of its size, lies on the page when
// draw_cover draws it with the same r and focus. If the part shown of a 200 by 100 picture starts
// at (50, 0) and is 100 by 100, point (0.5, 0.5) lies in r's middle. The picture must be loaded,
// as its size is read.
Vec2 HomeArt::cover_point(const TextureRef& art, const Rect& r, const Vec2& focus, const Vec2& point) {
	Rect part = PictureBox::covering_part(art->size(), r.size, focus);
	return r.position + (point * art->size() - part.position) * r.size / part.size;
}

// ---- Boxes

void Box::draw(Canvas& canvas, const Rect& r) const {
	if (!frame.empty()) draw_frame(canvas, kind, frame, {r.position - grow, r.size + grow * 2.0}, tint);
	// Drawn between frame and bezel, so that the ring lies over the picture's edge.
	draw_cover(canvas, art, bezel ? r.grown(-BEZEL_RING) : r, art_focus, tint);
	if (bezel) draw_frame(canvas, BEZEL, "bezel", r, tint);
}

Box Box::dimmed(double factor) const {
	Box made = *this;
	// Alpha stays as it is; the box gets darker, not more transparent.
	made.tint = Color(tint.r * factor, tint.g * factor, tint.b * factor, tint.a);
	return made;
}

Box::operator Ground() const {
	// The drawing function holds a copy, because the Ground may live longer than the Box it was
	// made from.
	return Ground(margins, [box = *this](Canvas& canvas, const Rect& r) { box.draw(canvas, r); });
}

Box HomeArt::body(const std::string& color, const Sides& inset, double dim) {
	Sides margins = inset;
	// The kick at the body's foot is added to the inset, so callers give the space around the
	// content alone.
	margins.bottom += BODY_KICK;
	return {.kind = BODY, .frame = "body_" + color, .tint = Color(dim, dim, dim), .margins = margins};
}

Box HomeArt::key(const std::string& color, double dim) {
	return {.kind = KEY, .frame = "key_" + color, .tint = Color(dim, dim, dim), .margins = {14, 14, 14, 14 + KEY_KICK}};
}

Box HomeArt::window(const std::string& picture, const Vec2& focus, double margin) {
	return {.art = tex(picture), .art_focus = focus, .bezel = true, .margins = margin};
}

Box HomeArt::plate(double margin) { return {.kind = PLATE, .frame = "plate", .margins = margin}; }

void HomeArt::paint(Button& button, const Box& box) {
	button.set_ground(box);
	Box held = box.dimmed(0.78);
	// The text goes down by 3 while the button is held. The bottom margin gives up what the top
	// one gains, so the size stays the same.
	held.margins.top += 3;
	held.margins.bottom -= 3;
	button.set_ground(Button::PRESSED, held);
}

void HomeArt::dress(Button& button, const Box& box) {
	// Paint gives the two looks, at rest and held; the feel is added just here, so a button can be
	// repainted without adding it twice.
	paint(button, box);
	UiFeel::add(button);
}

// ---- Pieces

std::unique_ptr<Label> HomeArt::title(const std::string& text, double size, double width, const Color& outline) {
	const double fitted = UiKit::fit(UiKit::display(), text, size, width);
	auto made = UiKit::label(text, fitted);
	TextStyle style = made->style();
	// The outline follows the size that fits, not the one asked for: 60 gives 10, while 30 would
	// give 5 and is raised to 6.
	style.outline = std::max(6.0, std::floor(fitted / 6));
	style.outline_color = outline;
	style.shadow_color = BLACK.with_alpha(0.5);
	style.shadow_size = 8;
	style.shadow_offset = {0, 5};
	made->set_style(style);
	return made;
}

std::unique_ptr<CenterBox> HomeArt::marquee_title(const std::string& text, double size, double width, const Color& outline) {
	auto made = std::make_unique<CenterBox>();
	made->add(title(text, size, width, outline)).set_ground(Box{.kind = SHADE, .frame = "title_shade", .grow = {40, 0}});
	return made;
}

std::unique_ptr<Panel> HomeArt::sign_title(const std::string& text, double size, double width) {
	Box lit = window("marquee_sign", MIDDLE, 0);
	lit.margins.top = lit.margins.bottom = 22;
	auto made = std::make_unique<Panel>(lit);
	made->add(marquee_title(text, size, width, SIGN_OUTLINE));
	// The sign is for looking at; its label and boxes go in first, then the whole panel is muted.
	UiKit::mute(*made);
	return made;
}

Label& HomeArt::shaded(Label& label) {
	label.set_ground(Box{.kind = SHADE, .frame = "title_shade", .grow = {30, 8}});
	return label;
}

TextStyle HomeArt::key_text(const std::string& color, double size) {
	// Gold is bright, so its text is dark and needs no outline. Other keys have cream text, with
	// an outline of 5 at size 48 and never less than 4.
	if (color == GOLD) return {.size = size, .color = UiKit::INK};
	return {.size = size, .color = UiKit::CREAM, .outline = std::max(4.0, std::floor(size / 9)), .outline_color = Color(0.04, 0.02, 0.05, 0.7)};
}

std::unique_ptr<TouchButton> HomeArt::key_button(const std::string& text, double height, const std::string& color, double size, double width) {
	TextStyle style = key_text(color, size);
	// A width of 0 means no limit. The outline was chosen for the size asked for and stays when
	// the text shrinks.
	if (width > 0) style.size = UiKit::fit(UiKit::display(), text, size, width);
	auto made = std::make_unique<TouchButton>(text, style);
	made->set_text_color(Button::DISABLED, color == GOLD ? UiKit::INK_SOFT : UiKit::CREAM_DIM);
	made->set_least({0, height});
	dress(*made, key(color));
	// dress sets the grounds for rest and press; the one for a disabled key is set apart, at half
	// the brightness.
	made->set_ground(Button::DISABLED, key(color).dimmed(0.5));
	return made;
}

// ---- Backs of pages

Backdrop::Backdrop() : Control("Backdrop") { fill(); }

void Backdrop::draw(Canvas& canvas) {
	static constexpr Color DARKEN{0.78, 0.76, 0.85}, NIGHT{0.02, 0.01, 0.05, 0.6};
	// The clear stops have the colour of NIGHT with alpha 0, so just the darkness fades, over the
	// first and last tenth of the page.
	static constexpr Canvas::Stop FADE[] = {{0, NIGHT}, {0.1, {0.02, 0.01, 0.05, 0}}, {0.9, {0.02, 0.01, 0.05, 0}}, {1, NIGHT}};
	draw_cover(canvas, tex("backdrop"), own_rect(), {0.5, 0.42}, DARKEN);
	canvas.gradient(own_rect(), FADE);
}

Shade::Shade() : ColorBox(Color(0.02, 0.01, 0.05, 0.55), "Shade") {
	fill();
	// It darkens what lies below without taking its touches.
	set_touch_manner(TouchManner::LETS_THROUGH);
}
