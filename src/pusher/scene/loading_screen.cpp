#include "src/pusher/scene/loading_screen.h"

#include "engine/ui/boxes.h"
#include "engine/ui/picture_box.h"
#include "src/online/over_page.h"
#include "src/ui/home_button.h"
#include "src/ui/ui_kit.h"

static constexpr double CARPET_STEP = 90;
static constexpr Color CARPET{0.12, 0.1, 0.3, 0.35};

class LoadingScreen::Cover : public ColorBox {
public:
	Cover() : ColorBox(BG, "Cover") { fill(); }

protected:
	void draw(Canvas& canvas) override {
		ColorBox::draw(canvas);
		const Vec2 all = size();
		for (double x = -all.y; x < all.x; x += CARPET_STEP) canvas.line({x, 0}, {x + all.y, all.y}, CARPET, 3);
	}
};

class LoadingScreen::Bar : public Control {
public:
	Bar() : Control("Bar") { set_least({BAR_W, BAR_H}); }
	double shown = 0;

protected:
	void draw(Canvas& canvas) override {
		constexpr double INSET = 9;
		canvas.box(UiKit::glass(BAR_H / 2, 0), own_rect());
		Rect inner = Sides(INSET).inside(own_rect());
		const double filled = shown * inner.size.x;
		if (filled < 1) return;
		inner.size.x = clamped(filled, inner.size.y, inner.size.x);
		const Color shine(1.0, 0.93, 0.6);
		canvas.box({.fill = UiKit::GOLD, .border = {0, 5, 0, 4}, .border_color = shine, .radius = inner.size.y / 2, .soft_edge = 1.5}, inner);
	}
};

void LoadingScreen::enter() {
	using namespace UiKit;
	join(OverPage::LIES_OVER);
	cover_ = &make<Cover>();
	CenterBox& middle = cover_->make<CenterBox>();
	middle.fill();
	middle_ = &middle;
	Column& column = middle.make<Column>(30);
	column.set_least({BAR_W + 80, 0});
	column.add(title_sign("COIN PUSHER", RED, 78)).set_fit(Fit::CENTER, Fit::CENTER);
	column.add(label(title_, 40, GOLD, body(700)));
	column.make<Spacer>(Vec2(0, 40));
	bar_ = &column.make<Bar>();
	bar_->set_fit(Fit::CENTER, Fit::CENTER);
	step_ = &column.add(label("", 36, CREAM, body(500)));
	column.add(prose("Please do not shake the machine while it is being assembled.", 30, CREAM_DIM)).set_least({BAR_W, 0});
	home_ = &cover_->add(HomeButton::create());
	home_->pressed.connect(*this, [this] { home_pressed(); });
}

void LoadingScreen::show_step(const std::string& text, double done) {
	step_->set_text(text);
	set_progress(done);
}

void LoadingScreen::set_progress(double done) { progress_ = clamped(std::max(progress_, done), 0, 1); }

void LoadingScreen::frame(double delta) {
	const double left = progress_ - bar_->shown;
	if (left <= 0) return;
	bar_->shown += std::min(left, std::max(0.004, left * CATCH_UP * delta));
	bar_->redraw();
}

void LoadingScreen::finish(double seconds) {
	progress_ = bar_->shown = 1;
	bar_->redraw();
	step_->set_text("Open for business.");
	cover_->set_branch_touch_manner(TouchManner::LETS_THROUGH);
	home_->set_enabled(false);
	home_->quit(HomeButton::WAY_HOME);
	// Its words go first: on a run that comes back lies a pause card, and two cards can't be read at once.
	std::shared_ptr<Tween> goes = cover_->tween();
	goes->to(*middle_, &Control::alpha, &Control::set_alpha, 0, 0.08).to(*cover_, &Control::alpha, &Control::set_alpha, 0, seconds).call([this] { free(); });
}
