/*
 * Covers the screen with a dark box at each change of scene and fades it out by a tween, letting
 * touches through all the while.
 */
#include "src/ui/curtain.h"

#include "engine/tree/tree.h"
#include "engine/tree/tween.h"
#include "engine/ui/picture_box.h"

static constexpr Color NIGHT{0.01, 0.01, 0.04};

void Curtain::enter() {
	CanvasLayer::enter();
	ColorBox& night = make<ColorBox>(NIGHT, "Night");
	night.fill();
	night.set_touch_manner(TouchManner::LETS_THROUGH);
	night.set_visible(false);
	tree()->scene_changed.connect(*this, [this, &night] {
		// An older tween would go on fading the box and hide it too early.
		if (lifting_) lifting_->stop();
		night.set_alpha(1);
		night.set_visible(true);
		lifting_ = tween();
		lifting_->to(night, &Control::alpha, &Control::set_alpha, 0, LIFT, Ease::SINE_OUT);
		lifting_->call([&night] { night.set_visible(false); });
	});
}
