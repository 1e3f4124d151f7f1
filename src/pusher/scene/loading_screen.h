#pragma once

#include "engine/ui/button.h"
#include "engine/ui/label.h"

// Covers the coin pusher while it is put together: what is being done, and a bar that never goes back.
class LoadingScreen : public CanvasLayer {
public:
	static constexpr Color BG{0.035, 0.03, 0.09};
	static constexpr double BAR_W = 760, BAR_H = 64;
	static constexpr double CATCH_UP = 9.0;  // how fast the bar follows, by the second

	explicit LoadingScreen(std::string title) : CanvasLayer("LoadingScreen", 100), title_(std::move(title)) {}

	Signal<> home_pressed;

	// `done`: from 0 to 1.
	void show_step(const std::string& text, double done);
	void set_progress(double done);
	double progress() const { return progress_; }
	// Lets go of everything at once, fades, and frees itself.
	void finish(double seconds = 0.3);

protected:
	void enter() override;
	void frame(double delta) override;

private:
	class Cover;
	class Bar;
	std::string title_;
	Cover* cover_ = nullptr;
	Control* middle_ = nullptr;
	Bar* bar_ = nullptr;
	Label* step_ = nullptr;
	Button* home_ = nullptr;
	double progress_ = 0;
};
