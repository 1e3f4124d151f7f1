/*
 * Turns fingers on the shop's keys and taps on cells into a picked kind, a selected cell and a
 * built tower. shop() opens a press, which drag(), let_go() and cancel() carry on or close, while
 * tap() deals with the lawn. Each way of building ends in buy(), which puts picked_ on
 * field_.selected, so both have to be set before it.
 */
#include "src/picnic/screen/shopping.h"

#include "src/picnic/lawn/picnic_art.h"

static constexpr double UP = -PI / 2;

// ---- What is held

HeldTower::HeldTower() : Control("HeldTower") {
	fill();
	set_visible(false);
	set_frames(false);
}

void HeldTower::hold(Id kind, const Vec2& at, bool fits) {
	kind_ = kind;
	at_ = at;
	fits_ = fits;
	set_visible(!kind.empty());
	set_frames(!kind.empty());
	redraw();
}

void HeldTower::frame(double delta) {
	if (!visible_in_tree()) return;
	clock_ += delta;
	redraw();
}

void HeldTower::draw(Canvas& canvas) {
	PicnicArt::shadow(canvas, at_ + Vec2(0, 0.5 * cell), Vec2(0.4, 0.3) * cell);
	PicnicArt::tower(canvas, kind_, at_, 1.15 * cell, 1, UP, 0, clock_);
	set_own_tint(WHITE.with_alpha(fits_ ? 1 : 0.55));
}

// ---- The shop

void Shopping::shop(Id kind, const Finger& finger) {
	if (finger.phase == Touch::PRESS) {
		cancel();
		// was_picked is noted before pick() changes picked_: the first tap on a kind only picks
		// it, and the lift of a second one may buy.
		press_ = Press{kind, finger.on_page, kind == picked_};
		if (kind != picked_) pick(kind);
	}
	if (!press_ || press_->kind != kind) return;
	if (finger.phase == Touch::MOVE) drag(finger.on_page);
	if (finger.phase == Touch::LIFT) let_go(finger.on_page);
	if (finger.phase == Touch::CANCEL) cancel();
}

void Shopping::pick(Id kind) {
	if (kind == picked_ && game_.can_build(field_.selected)) return buy();
	picked_ = field_.ghost = kind;
}

void Shopping::drag(const Vec2& to) {
	// Once a drag has begun SLOP no longer counts, so the finger may come back to where it
	// started.
	if (field_.paused || (!press_->drags && glm::distance(to, press_->at) < SLOP)) return;
	if (!press_->drags) {
		press_->drags = true;
		picked_ = field_.ghost = field_.drag_kind = press_->kind;
		sound("key");
	}
	const Vec2i cell = cell_for(to);
	const bool fits = game_.can_build(cell);
	select(fits ? cell : PicnicField::NONE);
	held_.hold(press_->kind, to - lift(), fits);
}

Vec2 Shopping::lift() const { return {0, PicnicField::DRAG_LIFT * field_.cell}; }

// It takes floor() and not a cast: -0.3 cells becomes -1, which is off the lawn, where a cast
// would give 0.
Vec2i Shopping::cell_for(const Vec2& finger) const { return glm::floor(field_.from_page(finger - lift()) / field_.cell); }

void Shopping::let_go(const Vec2& at) {
	if (!press_->drags) {
		const Press press = *std::exchange(press_, std::nullopt);
		if (press.was_picked) pick(press.kind);
		return;
	}
	const Vec2i cell = cell_for(at);
	// This clears the press and the selection, so the cell is worked out before it and selected
	// anew for buy().
	cancel();
	if (!game_.can_build(cell)) {
		if (PicnicGame::on_lawn(cell)) sound("nope");
		return;
	}
	select(cell);
	buy();
	select();
}

void Shopping::cancel() {
	const bool dragged = press_ && press_->drags;
	press_.reset();
	if (!dragged) return;
	field_.drag_kind = {};
	held_.hold({});
	select();
}

// ---- The lawn

void Shopping::tap(const Vec2i& cell) {
	if (game_.tower_at(cell) >= 0) {
		select(cell == field_.selected ? PicnicField::NONE : cell);
		sound("key");
	} else if (!game_.can_build(cell)) {
		select();
	} else if (cell == field_.selected) {
		buy();
	} else {
		select(cell);
		field_.ghost = picked_;
		sound("key");
	}
}

void Shopping::buy() {
	if (game_.build(picked_, field_.selected)) select();
	else sound("nope");
}
