/*
 * Plays one timed flood over the whole screen. A call to pulled() restarts the clock, shows the
 * control and turns its frames on; frame() then shakes the view and feeds the material until
 * LENGTH has passed, when it hides the control and stops its own frames.
 */
#include "src/dig/view/life/plug_look.h"

#include "src/dig/view/dig_view.h"

PlugLook::PlugLook(DigView& view) : Control("Flood"), view_(view), material_(std::make_shared<Material>("dig/plug")) {
	if (const TextureRef falls = DigArt::plug("falls")) {
		falls->wrap = Texture::REPEAT;
		material_->set("falls", falls).set("rays", DigArt::plug("rays"));
	}
	set_visible(false);
	set_frames(false);
}

void PlugLook::pulled() {
	t_ = 0;
	Control::place({{0, 0}, DigView::screen()});
	set_visible(true);
	set_frames(true);
	view_.kick(1);
}

// Climbs from 0 at 0.5 s to 1 at 1.4 s, holds, then falls from 4 s to 0 at 6.5 s.
double PlugLook::strength() const { return t_ < 0 ? 0 : smoothstep(0.5, 1.4, t_) * (1 - smoothstep(LENGTH - 2.5, LENGTH, t_)); }

void PlugLook::frame(double delta) {
	t_ += delta;
	if (t_ > LENGTH) {
		t_ = -1;
		set_visible(false);
		set_frames(false);
		return;
	}
	const double strong = strength();
	material_->set("screen", DigView::screen()).set("rig", view_.rig_px() - view_.corner()).set("amount", strong);
	// The shaking starts at 0.85, before strength() leaves 0, and eases to 0.55.
	if (t_ < 1.2) view_.kick(0.55 + 0.3 * (1 - t_ / 1.2));
	else if (strong > 0.3) view_.kick(0.22 * strong);
	if (strong > 0.2)
		for (int i = 0; i < 2; ++i) view_.air.splash(view_.rig_px() + Vec2(view_.air.rand(-1.6, 1.6), 0.4) * DigView::T, {0.7, 0.9, 1}, 1);
	redraw();
}

void PlugLook::draw(Canvas& canvas) {
	canvas.set_material(material_);
	canvas.rect(own_rect(), WHITE);
}
