#include "src/dig/screen/dig_touch.h"

#include "engine/ui/page.h"

using DigWidgets::ArrowPad;
using DigWidgets::ItemWheel;

namespace {
constexpr double CELL = 148, LOW = 26, FROM_SIDE = 72;  // of the pad
constexpr double SWAP = 124, SWAP_GAP = 18;
constexpr Vec2 SHOP(340, 150);
constexpr double DISCS_LOW = LOW + ItemWheel::DISC / 2 + 60;
constexpr Vec2i NONE(0, 0);
}  // namespace

void DigTouch::stand(bool right) {
	DigHud& hud = stage_.hud;
	const Vec2 page = Page::size();
	const double side = 3 * CELL, foot = page.y - hud.bottom;
	old_place_ = Rect(hud.pad.position().x, hud.swap.position().y, side, foot).grown(ArrowPad::SLOP);
	moved_.begin();
	const Vec2 corner(right ? page.x - FROM_SIDE - side : FROM_SIDE, foot - LOW - side);
	hud.pad.place(corner, CELL);
	hud.wheel.setup(foot - DISCS_LOW, right ? corner.x - ArrowPad::SLOP : corner.x + side + ArrowPad::SLOP, right);
	hud.shop.place({right ? DigHud::SIDE : page.x - DigHud::SIDE - SHOP.x, foot - LOW - SHOP.y, SHOP.x, SHOP.y});
	hud.swap.place({right ? corner.x + side - SWAP : corner.x, corner.y - ArrowPad::SLOP - SWAP_GAP - SWAP, SWAP, SWAP});
}

void DigTouch::enter() {
	DigGame& game = stage_.game;
	game.dug.connect(*this, [this] { clear_rings(); });
	game.lingered.connect(*this, &DigTouch::ring);
	stage_.hud.wheel.chosen.connect(*this, &DigTouch::use);
	stage_.hud.wheel.refused.connect(*this, &DigTouch::deny);
	if (stage_.autoplay) return;
	stage_.hud.field.touched.connect(*this, [this](const Finger& finger) {
		if (finger.phase == Touch::PRESS) press(finger.index, finger.on_page);
		else if (finger.phase == Touch::MOVE) move(finger.index, finger.on_page);
		else lift(finger.index, finger.phase == Touch::LIFT);
	});
}

// ---- Fingers

// The ride to the beacon takes every touch. Who holds the stick as it ends drives on, though.
bool DigTouch::early_touch(const Touch& touch) {
	if (touch.phase == Touch::PRESS) {
		if (stage_.hud.ride.visible()) early_.push_back(touch);
		return false;
	}
	const auto held = std::ranges::find(early_, touch.finger, &Touch::finger);
	if (held == early_.end()) return false;
	held->position = touch.position;
	if (touch.phase == Touch::MOVE) {
		move(touch.finger, touch.position);
	} else {
		early_.erase(held);
		lift(touch.finger, false);
	}
	return false;
}

void DigTouch::take_early() {
	if (stage_.hud.ride.visible()) return;
	for (const Touch& touch : early_)
		if (!thumb(touch.finger) && stage_.hud.pad.has(touch.position)) press(touch.finger, touch.position);
}

DigTouch::Thumb* DigTouch::thumb(int finger) {
	const auto found = std::ranges::find(thumbs_, finger, &Thumb::finger);
	return found == thumbs_.end() ? nullptr : &*found;
}

const DigTouch::Thumb* DigTouch::driver() const {
	for (size_t i = thumbs_.size(); i-- > 0;)
		if (thumbs_[i].arrow != NONE) return &thumbs_[i];
	return nullptr;
}

void DigTouch::press(int finger, const Vec2& at) {
	if (stage_.blocked()) return;
	DigHud& hud = stage_.hud;
	if (hud.pad.visible() && hud.pad.has(at)) {
		thumbs_.push_back({finger, at, hud.pad.arrow_at(at)});
		send(true);
	} else if (pick_ || (moved_.on() && old_place_.holds(at))) {
		return;
	} else if (hud.wheel.radial_begin(at)) {
		pick_ = {finger, at};
		stage_.buzz("tap");
	} else if (stage_.by_rig(at)) {
		stage_.game.kit.honk();
	}
}

void DigTouch::move(int finger, const Vec2& at) {
	if (Thumb* mine = thumb(finger)) {
		mine->at = at;
		const Vec2i was = std::exchange(mine->arrow, stage_.hud.pad.arrow_at(at, mine->arrow));
		if (mine->arrow != was) send(true);
		else show_thumb();
	} else if (pick_ && pick_->finger == finger) {
		pick_->moved = pick_->moved || glm::length(at - pick_->from) >= ItemWheel::PICK_FROM;
		if (pick_->moved) stage_.hud.wheel.radial_move(at);
	}
}

void DigTouch::lift(int finger, bool counts) {
	if (thumb(finger)) {
		std::erase_if(thumbs_, [&](const Thumb& thumb) { return thumb.finger == finger; });
		send(false);
	} else if (pick_ && pick_->finger == finger) {
		const Pick pick = *pick_;
		pick_.reset();
		const auto item = stage_.hud.wheel.radial_end();
		if (!counts || stage_.blocked()) return;
		if (item) use(*item);
		else if (!pick.moved && stage_.by_rig(pick.from)) stage_.game.kit.honk();
	}
}

void DigTouch::let_go() {
	thumbs_.clear();
	awaited_.reset();
	send(false);
	if (stage_.game.pad.arrow() != NONE) stage_.game.pad.release();
	if (std::exchange(pick_, std::nullopt)) stage_.hud.wheel.radial_end();
}

void DigTouch::use(DigRecord::Item item) {
	if (stage_.blocked()) return;
	if (stage_.game.state == DigGame::DIG && stage_.game.items[item] > 0) {
		awaited_ = item;
		return;
	}
	if (stage_.game.kit.use(item)) stage_.buzz("clunk");
	else deny();
}

void DigTouch::deny() {
	stage_.sfx.play("deny");
	stage_.buzz("wrong");
}

// ---- What the rules get

void DigTouch::show_thumb() {
	const Thumb* shown = driver() ? driver() : thumbs_.empty() ? nullptr : &thumbs_.back();
	stage_.hud.pad.show_thumb(shown ? std::optional(shown->at) : std::nullopt);
}

void DigTouch::steer_by(const Vec2i& arrow, bool held) {
	if (arrow == stage_.game.pad.arrow()) return;
	if (arrow == NONE) stage_.game.pad.release();
	else stage_.game.pad.press(arrow, held);
}

void DigTouch::send(bool fresh) {
	stage_.hud.pad.show_held(arrow());
	show_thumb();
	if (stage_.blocked()) return;
	if (fresh && arrow() != NONE && arrow() != stage_.game.pad.arrow()) stage_.buzz("key");
	steer_by(arrow(), !fresh);
}

void DigTouch::tick(double) {
	if (stage_.autoplay) return;
	take_early();
	if (awaited_ && stage_.game.state != DigGame::DIG) {
		use(*std::exchange(awaited_, std::nullopt));
		stage_.hud.pad.show_held(arrow());
	}
	const bool blocked = stage_.blocked();
	steer_by(blocked ? NONE : arrow(), true);
	if (!blocked) stage_.game.pad.steer = steer();
	watch_rings();
}

void DigTouch::frame(double) {
	if (pick_ && stage_.blocked()) {
		pick_.reset();
		stage_.hud.wheel.radial_end();
	}
}

// ---- Arrows towards finds

void DigTouch::ring(int c, int r) {
	const Vec2i here(stage_.game.col(), stage_.game.row());
	stage_.view.pickup_glint(c, r);
	stage_.buzz("bump");
	if (here != ringed_at_) ringed_.clear();
	ringed_at_ = here;
	const Vec2i dir(c > here.x ? 1 : -1, 0);
	if (!std::ranges::count(ringed_, dir)) ringed_.push_back(dir);
	stage_.hud.pad.show_hints(ringed_);
}

void DigTouch::clear_rings() {
	ringed_.clear();
	stage_.hud.pad.show_hints({});
}

void DigTouch::watch_rings() {
	const DigGame& game = stage_.game;
	if (ringed_.empty() || game.state == DigGame::DIG) return;
	if (game.state != DigGame::DRIVE || ringed_at_ != Vec2i(game.col(), game.row())) clear_rings();
}
