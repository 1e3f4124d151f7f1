#pragma once

#include "src/common/games.h"
#include "src/ui/home_art/screen.h"
#include "src/ui/touch_button.h"

// One game's cabinet on the home screen: its lit screen with the title and a line at the foot, and the best
// figure in the corner once there is one.
class GameTile : public Button {
public:
	static constexpr double MIN_H = 250;

	// `daily`: the line is what today holds, and is set in stronger letters.
	GameTile(const Games::Game& game, const std::string& line, bool daily, const std::string& best);

	HomeArt::Screen& screen() { return *screen_; }
	void set_line(const std::string& text);
	const std::string& line() const { return line_->text(); }
	// A key of its own takes the line's place; the empty text takes it away again.
	void set_key(const std::string& text, const std::string& color);
	Signal<> key_pressed;

private:
	HomeArt::Screen* screen_;
	Column* words_;
	Label* line_;
	Ref<Button> key_;
	Panel* best_ = nullptr;  // null without one
	Label* caption_ = nullptr;

	void add_best(const std::string& caption, const std::string& best);
	void place_best();
	void fit_line();
};
