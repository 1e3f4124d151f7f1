#pragma once

#include "src/ui/home_art.h"

namespace HomeArt {

// Of a game's picture, in shares of its size: the point that cropping keeps in view, and where it glints.
struct ScreenArt {
	std::string game;
	Vec2 focus{0.5, 0.5};
	std::array<Vec2, 5> spots{};
};
extern const std::array<ScreenArt, 8> SCREENS;
const ScreenArt& screen_art(std::string_view game);

// A game's lit screen: its picture behind glass, with lights that flare on it one after another and
// a sheen that sweeps over every few seconds. It moves by `pose`, which never draws anything anew.
class Screen : public Control {
public:
	static constexpr double SHEEN_EVERY = 7, SHEEN_TAKES = 1.4, GLINT_EVERY = 1.3, GLINT_FLARE = 0.9;  // seconds

	explicit Screen(TextureRef art, std::vector<Vec2> spots = {}, const Vec2& focus = {0.5, 0.5});

	void pose(double seconds);
	// Only the picture stays, until the next `pose`.
	void rest();
	// So much of the picture's foot lies in dusk, for words laid over it.
	double ground() const { return ground_; }
	void set_ground(double height);

protected:
	void draw(Canvas& canvas) override;
	void laid_out() override;

private:
	class Sprite;
	class Glass;
	TextureRef art_;
	std::vector<Vec2> spots_;
	Vec2 focus_;
	double ground_ = 0, posed_ = 0;
	bool resting_ = false;
	std::vector<Sprite*> glints_;
	Sprite* sheen_ = nullptr;

	Rect picture_rect() const { return Sides(BEZEL_RING).inside(own_rect()); }
};
// "pusher", "jar", "tall_order", "vuzaredadarod", "dig", "city", "picnic", "words".
std::unique_ptr<Screen> screen(std::string_view game);

}  // namespace HomeArt
