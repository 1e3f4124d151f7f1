#pragma once

#include "engine/geometry/texture.h"
#include "engine/ui/boxes.h"
#include "engine/ui/label.h"
#include "engine/ui/picture_box.h"
#include "src/ui/touch_button.h"

#include <array>

// The painted look of the home screen and of every page like it: cabinets, keys, bezels and glass as
// frames whose corners keep their shape, pictures cropped to fill their room, and the pieces made of
// them. What has no picture yet draws nothing. See home_art/ for the pieces that move.
//
//	page.make<HomeArt::Backdrop>();
//	page.make<HomeArt::Shade>();
//	page.add(HomeArt::sign_title("SETTINGS"));
//	page.add(HomeArt::key_button("CREDITS", 96, HomeArt::STEEL, 40));
//	page.make<Panel>(HomeArt::plate(22));
namespace HomeArt {

// What bodies and keys are painted in.
inline constexpr const char *RED = "red", *PURPLE = "purple", *TEAL = "teal", *PINK = "pink", *ORANGE = "orange", *GREEN = "green",
                            *BLUE = "blue", *GOLD = "gold", *STEEL = "steel";

inline constexpr double SCALE = 1.25;  // pixels of the art in one of the page
inline constexpr double BEZEL_RING = 8;  // width of the ring around a picture
inline constexpr double BODY_KICK = 14, KEY_KICK = 10;  // more room at the foot, for the kick plate
inline constexpr double BODY_RIM = 9;  // painted rim of a body: what stands in it stays inside

// A frame: how much of its picture's edges keeps its shape (in pixels of the art), and how far it
// reaches beyond what it frames.
struct Frame {
	Sides cut;
	double pad = 0;
};
inline const Frame BODY{{75, 75, 75, 92}, 26}, KEY{{46, 46, 46, 59}, 12}, BEZEL{50}, PLATE{31}, SHADE{{55, 15, 55, 15}};

// By its short name ("cup", "body_red"), loaded once; null when there is none.
TextureRef tex(const std::string& name);
// Reads them on workers, all at once, so that `tex` doesn't wait for one after another.
void load_ahead(const std::vector<std::string>& names);
void draw_frame(Canvas& canvas, const Frame& frame, const std::string& name, const Rect& r, const Color& tint = WHITE);
// Cropped to cover the rectangle, with the focus (in shares of the picture) as near its middle as can be.
void draw_cover(Canvas& canvas, const TextureRef& art, const Rect& r, const Vec2& focus = {0.5, 0.5}, const Color& tint = WHITE);
// Where a point of the picture comes to lie then.
Vec2 cover_point(const TextureRef& art, const Rect& r, const Vec2& focus, const Vec2& point);

// The ground of a panel, button or label: a frame, a picture in it, a bezel around that, as far as
// they are given.
struct Box {
	Frame kind;
	std::string frame;
	Color tint = WHITE;
	TextureRef art;
	Vec2 art_focus{0.5, 0.5};
	bool bezel = false;
	Vec2 grow{0, 0};  // of the frame, beyond the rectangle
	Sides margins;

	void draw(Canvas& canvas, const Rect& r) const;
	Box dimmed(double factor) const;
	operator Ground() const;
};
Box body(const std::string& color, const Sides& inset = 18, double dim = 1);
Box key(const std::string& color, double dim = 1);
Box window(const std::string& picture, const Vec2& focus = {0.5, 0.5}, double margin = 12);
Box plate(double margin = 10);
// Gives a button the look, darker and lower while it is held; `dress` gives it the tap feel as well.
void paint(Button& button, const Box& box);
void dress(Button& button, const Box& box);

inline constexpr Color TITLE_OUTLINE{0.08, 0.02, 0.06, 0.85}, SIGN_OUTLINE{0.22, 0.02, 0.05, 0.9};
std::unique_ptr<Label> title(const std::string& text, double size, double width, const Color& outline = TITLE_OUTLINE);
// On a dark strip, in the middle of its room.
std::unique_ptr<CenterBox> marquee_title(const std::string& text, double size, double width, const Color& outline = TITLE_OUTLINE);
// The lit sign that heads a page.
std::unique_ptr<Panel> sign_title(const std::string& text, double size = 70, double width = 760);
// A small text that stands on the floor itself, where neon runs: on a dark strip without edges.
Label& shaded(Label& label);
// What is written on a key of that colour.
TextStyle key_text(const std::string& color, double size);
// With a width, the text is fitted to it.
std::unique_ptr<TouchButton> key_button(const std::string& text, double height, const std::string& color, double size = 50, double width = 0);

// The arcade floor behind a page, and the veil that quiets it under texts. Both fill what they are
// added to and let touches through.
class Backdrop : public Control {
public:
	Backdrop();

protected:
	void draw(Canvas& canvas) override;
};
class Shade : public ColorBox {
public:
	Shade();
};

}  // namespace HomeArt
