#pragma once

#include "src/ui/home_art.h"

namespace HomeArt {

// Of a game's picture, in shares of its size: what cropping keeps in view, and where it glints.
struct Focus {
	Vec2 middle{0.5, 0.5};
	double top = 0;  // of ears, hats and the like: nothing below it is cut off above
};
struct ScreenArt {
	std::string game;
	Focus focus;
	std::array<Vec2, 5> spots{{{0.2, 0.4}, {0.7, 0.45}, {0.45, 0.6}, {0.85, 0.55}, {0.3, 0.5}}};
};
extern const std::vector<ScreenArt> SCREENS;
const ScreenArt& screen_art(std::string_view game);  // one that suits any picture where there is no row

// A game's lit screen: its picture behind glass, with lights that flare on it one after another and
// a sheen that sweeps over every few seconds. It moves by `pose`, which never draws anything anew.
class Screen : public Control {
public:
	static constexpr double SHEEN_EVERY = 7, SHEEN_TAKES = 1.4, GLINT_EVERY = 1.3, GLINT_FLARE = 0.9;  // seconds

	explicit Screen(TextureRef art, std::vector<Vec2> spots = {}, const Focus& focus = {});

	void pose(double seconds);
	// Only the picture stays, until the next `pose`.
	void rest();
	// Words laid over the picture's foot take so much of it: it lies in dusk there, and what counts is shown above.
	void set_words(double height);

protected:
	void draw(Canvas& canvas) override;
	void laid_out() override;

private:
	class Glass;
	TextureRef art_;
	std::vector<Vec2> spots_;
	Focus focus_;
	double words_ = 0, posed_ = 0;
	bool resting_ = false;
	// Lights that are moved about and never drawn anew; the middle of each is its place.
	std::vector<CanvasItem*> glints_;
	CanvasItem* sheen_ = nullptr;

	Rect picture_rect() const { return Sides(BEZEL_RING).inside(own_rect()); }
	Vec2 middle() const;  // of what is seen of the picture
	void place_glints();
};
// By the game's name (see Games). As long as nobody painted "screen_" and that name, it shows the hall.
std::unique_ptr<Screen> screen(std::string_view game);

}  // namespace HomeArt
