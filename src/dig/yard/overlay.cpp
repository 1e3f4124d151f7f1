#include "src/dig/yard/overlay.h"

#include "engine/ui/picture_box.h"
#include "src/ui/ui_kit.h"

static constexpr double ENTERS = 0.22;  // seconds

YardOverlay::YardOverlay(const Yard& yard, std::string name, double dim, double top, bool panel) : Control(std::move(name)), yard_(yard) {
	fill();
	make<ColorBox>(Color(0.02, 0.02, 0.05, dim), "Dim").fill();
	body_ = panel ? &make<Panel>(UiKit::glass(28, 30)) : &make<MarginBox>();
	body_->fill_x(SIDE, SIDE);
	body_->pin_y(0, top);
	column_ = &body_->make<Column>(18);
	set_visible(false);
}

void YardOverlay::add_way_back(const std::string& text) {
	column_->add(UiKit::button(text, 104, UiKit::NIGHT, 40)).pressed.connect(*this, [this] {
		yard_.feel("tap");
		close();
	});
}

void YardOverlay::open() {
	if (is_open()) return;
	set_visible(true);
	if (entering_) entering_->stop();
	entering_ = tween();
	entering_->run(ENTERS, [this](double share) {
		set_alpha(std::min(1.0, 2 * share));
		body_->set_scale(lerp(0.94, 1.0, share));
		body_->set_pivot(body_->size() / 2.0);
	}, Ease::BACK_OUT);
}

bool YardOverlay::close() {
	if (!is_open()) return false;
	set_visible(false);
	return true;
}
