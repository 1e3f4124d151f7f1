/*
 * Shows a picture cropped into a bezel, with glints, a sheen and glass as children over it.
 * `SCREENS` gives a game its crop focus and glint spots; without a picture of its own it gets
 * "backdrop", but keeps that focus and those spots. Picture and glints both take their place from
 * `middle`, so whatever changes that must redraw the one and move the others. Animation only
 * changes the children's alpha, scale, angle, place and visibility.
 */
#include "src/ui/home_art/screen.h"

#include "engine/canvas/sketch.h"

using namespace HomeArt;

static constexpr double DUSK_ABOVE = 110;  // the words, where there is room

const std::vector<ScreenArt> HomeArt::SCREENS = {
	{"pusher", {{0.5, 0.5}, 0.21}, {{{0.37, 0.45}, {0.66, 0.57}, {0.52, 0.69}, {0.81, 0.71}, {0.21, 0.47}}}},
	{"jar", {{0.5, 0.54}, 0.25}, {{{0.43, 0.57}, {0.57, 0.54}, {0.56, 0.75}, {0.5, 0.27}, {0.47, 0.13}}}},
	{"tall_order", {{0.5, 0.42}, 0.15}, {{{0.57, 0.3}, {0.58, 0.55}, {0.42, 0.72}, {0.5, 0.1}, {0.36, 0.22}}}},
	{"vuzaredadarod", {{0.5, 0.42}, 0.18}, {{{0.5, 0.2}, {0.42, 0.42}, {0.58, 0.4}, {0.73, 0.62}, {0.8, 0.08}}}},
	{"dig", {{0.45, 0.42}, 0.11}, {{{0.17, 0.65}, {0.71, 0.62}, {0.53, 0.51}, {0.32, 0.88}, {0.39, 0.1}}}},
	{"city", {{0.5, 0.36}, 0.02}, {{{0.42, 0.3}, {0.66, 0.22}, {0.84, 0.36}, {0.27, 0.62}, {0.58, 0.5}}}},
	{"picnic", {{0.5, 0.4}, 0.1}, {{{0.3, 0.35}, {0.62, 0.3}, {0.75, 0.62}, {0.2, 0.7}, {0.5, 0.52}}}},
	{"words", {{0.58, 0.24}, 0}, {{{0.34, 0.29}, {0.43, 0.29}, {0.53, 0.33}, {0.68, 0.29}, {0.8, 0.19}}}},
};

const ScreenArt& HomeArt::screen_art(std::string_view game) {
	static const ScreenArt ANY;
	const auto found = std::ranges::find(SCREENS, game, &ScreenArt::game);
	return found == SCREENS.end() ? ANY : *found;
}

std::unique_ptr<Screen> HomeArt::screen(std::string_view game) {
	const ScreenArt& art = screen_art(game);
	TextureRef picture = tex("screen_" + std::string(game));
	return std::make_unique<Screen>(picture ? picture : tex("backdrop"), std::vector(art.spots.begin(), art.spots.end()), art.focus);
}

class Screen::Glass : public Control {
public:
	Glass() : Control("Glass") { fill(); }

protected:
	void draw(Canvas& canvas) override {
		static constexpr Canvas::Stop GLARE[] = {{0, {1, 1, 1, 0.1}}, {0.45, {1, 1, 1, 0}}};
		canvas.gradient(own_rect().grown(-BEZEL_RING), GLARE, {0, 0}, {0.75, 1});
		draw_frame(canvas, BEZEL, "bezel", own_rect());
	}
};

Screen::Screen(TextureRef art, std::vector<Vec2> spots, const Focus& focus)
	: Control("Screen"), art_(std::move(art)), spots_(std::move(spots)), focus_(focus) {
	set_clips(true);
	set_share(1);
	TextureRef glint = tex("glint");
	for (size_t i = 0; i < spots_.size(); ++i) {
		glints_.push_back(&make<Sketch>([glint](Canvas& canvas) {
			canvas.set_blend(Material::ADD);
			if (glint) canvas.picture(glint, {glint->size() * -0.5, glint->size()});
		}));
		glints_.back()->set_alpha(0);
	}
	// Drawn in a unit square around its own middle; `laid_out` stretches it and `pose` moves it.
	sheen_ = &make<Sketch>([](Canvas& canvas) {
		auto light = [](double alpha) { return Color(1, 0.97, 0.92, alpha); };
		const Canvas::Stop SHEEN[] = {{0, light(0)}, {0.42, light(0.06)}, {0.5, light(0.13)}, {0.58, light(0.06)}, {1, light(0)}};
		canvas.set_blend(Material::ADD);
		canvas.gradient({-0.5, -0.5, 1, 1}, SHEEN, {0, 0}, {1, 0});
	});
	sheen_->set_angle(0.38);
	sheen_->set_visible(false);
	make<Glass>();
}

void Screen::draw(Canvas& canvas) {
	static constexpr auto dusk = [](double alpha) { return Color(0.03, 0.015, 0.06, alpha); };
	static constexpr Canvas::Stop DUSK[] = {{0, dusk(0)}, {0.3, dusk(0.42)}, {0.62, dusk(0.8)}, {1, dusk(0.92)}};
	const Rect picture = picture_rect();
	draw_cover(canvas, art_, picture, middle());
	if (words_ <= 0) return;
	// Dusk reaches above the words by 110 or half of what is left, whichever is less: in a picture
	// 400 high, words of 100 give 210 and words of 300 give 350.
	const double height = std::min<double>(words_ + std::min(DUSK_ABOVE, (picture.size.y - words_) / 2), picture.size.y);
	canvas.gradient({picture.position.x, picture.end().y - height, picture.size.x, height}, DUSK);
}

Vec2 Screen::middle() const {
	if (!art_) return focus_.middle;
	const Vec2 room = picture_rect().size;
	const double seen = PictureBox::covering_part(art_->size(), room, focus_.middle).size.y / art_->size().y;
	// What is seen above the words, in shares of the picture's height. With 0.6 seen and a third
	// of the room under words it is 0.4; a focus at 0.5 with its top at 0.21 then starts the view
	// at min(0.21, 0.3), which puts its middle at 0.51.
	const double free = seen * (1 - words_ / room.y);
	return {focus_.middle.x, std::min(focus_.top, focus_.middle.y - free / 2) + seen / 2};
}

void Screen::set_words(double height) {
	if (height == words_) return;
	words_ = height;
	place_glints();
	redraw();
}

void Screen::place_glints() {
	const Rect picture = picture_rect();
	// Without a picture there is no size to map the spots with, so the glints stay where they are.
	for (size_t i = 0; art_ && i < glints_.size(); ++i) glints_[i]->set_position(cover_point(art_, picture, middle(), spots_[i]));
}

void Screen::laid_out() {
	place_glints();
	sheen_->set_scale({size().x * 0.5, (size().x + size().y) * 1.2});
	// The sheen's place depends on the size, so the last pose is repeated; not at rest, as `pose`
	// would end that.
	if (!resting_) pose(posed_);
}

void Screen::pose(double seconds) {
	posed_ = seconds;
	resting_ = false;
	const double round = GLINT_EVERY * static_cast<double>(glints_.size());
	for (size_t i = 0; i < glints_.size(); ++i) {
		// Glints start 1.3 seconds apart and flare for 0.9, so no two shine at once: at 1.75
		// seconds the second is at 0.5, its brightest, and the first is dark.
		const double flare = floor_mod(seconds - GLINT_EVERY * static_cast<double>(i), round) / GLINT_FLARE;
		const double light = flare < 1 ? std::sin(PI * flare) : 0;
		glints_[i]->set_alpha(light);
		if (light <= 0) continue;
		glints_[i]->set_scale((0.35 + 0.45 * light) / SCALE);
		glints_[i]->set_angle(0.3 * flare);
	}
	// Runs from 0 to 1 in the first 1.4 of every 7 seconds, which takes the sheen from -0.6 to 1.6
	// widths.
	const double sweep = floor_mod(seconds, SHEEN_EVERY) / SHEEN_TAKES;
	sheen_->set_visible(sweep < 1);
	if (sweep < 1) sheen_->set_position({size().x * (-0.6 + 2.2 * sweep), size().y / 2});
}

void Screen::rest() {
	resting_ = true;
	for (CanvasItem* glint : glints_) glint->set_alpha(0);
	sheen_->set_visible(false);
}
