#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/label.h"
#include "src/ui/touch_button.h"

// What every screen is built from: the colours, the two typefaces, and the pieces that look alike
// everywhere. A piece is handed out for the caller to hang, and `add` answers it:
//
//	Label& score = page.add(UiKit::label("0", 64, UiKit::CYAN));
//	Button& play = UiFeel::add(page.add(UiKit::button("PLAY", 120, UiKit::RED)));
//	page.make<Panel>(UiKit::glass());
namespace UiKit {

inline constexpr Color CREAM{0.98, 0.93, 0.82};            // main text on dark, borders of glass and signs
inline constexpr Color CREAM_DIM{0.98, 0.93, 0.82, 0.62};  // captions, notes, disabled text
inline constexpr Color LIP{0.74, 0.6, 0.44};               // the lip of light buttons
inline constexpr Color RED{0.86, 0.13, 0.17};              // title signs, PLAY and LEAVE
inline constexpr Color RED_DEEP{0.7, 0.16, 0.12};          // keys that destroy something
inline constexpr Color RED_DARK{0.5, 0.06, 0.1};           // dark red lips, text on gold
inline constexpr Color INK{0.1, 0.08, 0.16};               // text on light
inline constexpr Color INK_SOFT{0.1, 0.08, 0.16, 0.74};    // softer text on light, disabled text on gold keys
inline constexpr Color GLASS{0.045, 0.055, 0.12};          // glass panels, grounds of pictures
inline constexpr Color NIGHT{0.12, 0.13, 0.25};            // secondary buttons: HOME, "?", sound
inline constexpr Color GOLD{1.0, 0.8, 0.3};                // names, tags
inline constexpr Color CYAN{0.45, 0.95, 1.0};              // figures and bests
inline constexpr Color PINK{1.0, 0.32, 0.68};              // warnings, misses, new bests
inline constexpr Color TEAL{0.07, 0.52, 0.56};             // confirming buttons
inline constexpr Color BULB{1.0, 0.9, 0.55};               // bulb light

inline constexpr double MIN_TOUCH = TouchButton::MIN_TOUCH;

inline const Font& display() { return Font::display(); }                     // titles, buttons, names, figures
inline const Font& body(double weight = 500) { return Font::body(weight); }  // prose and captions

// Texts. Labels stand in the middle of their height.
std::unique_ptr<Label> label(const std::string& text, double size, const Color& color = CREAM, const Font& font = display(),
                             Across across = Across::CENTER);
std::unique_ptr<Label> prose(const std::string& text, double size, const Color& color = CREAM, double weight = 500,
                             Across across = Across::CENTER);
// A glow in its own colour, as of a lit sign.
Label& lit(Label& label, double strength = 0.4);
// The size at which the text is no wider than that: `size`, or smaller in steps of 2, down to 16.
double fit(const Font& font, std::string_view text, double size, double width);

// Grounds for panels, buttons and labels: painted wood with a lip at its foot, and dark glass in a
// cream rim.
BoxStyle plate(const Color& fill, const Color& lip, double radius = 30, double lip_height = 10, double margin = 24);
BoxStyle glass(double radius = 22, double margin = 20);

// Signs: the lit marquee that heads a page, and a flat painted one.
std::unique_ptr<Panel> page_title(const std::string& text, double size = 62);
std::unique_ptr<Panel> title_sign(const std::string& text, const Color& color = RED, double size = 62);

// At least 96 high and as wide as its text; text and lip follow from the ground's brightness. It has
// no tap feel of its own: see UiFeel.
std::unique_ptr<TouchButton> button(const std::string& text, double height, const Color& fill, double font_size = 54);
// Gives a button this plate for a face: held down it gets darker and sinks over its lip.
void set_face(Button& button, const BoxStyle& face);
// Makes a button exactly that large: where its text wants more, room is taken from around it.
void squeeze(Button& button, const Vec2& size);
// "SOUND" or "MUTED", as the player's switch stands; turns it as the finger goes down.
std::unique_ptr<TouchButton> sound_toggle(double width = 200, double font_size = 42, std::function<void()> changed = {});

// Where a control takes touches, in its own pixels.
Vec2 hit_size(const Control& control);
Rect hit_rect(const Control& control);
// The node and all below it let touches through.
void mute(Node& branch);

}  // namespace UiKit
