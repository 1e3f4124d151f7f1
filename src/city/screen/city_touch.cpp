#include "src/city/screen/city_touch.h"

#include "engine/ui/page.h"
#include "engine/ui/wheel.h"
#include "src/city/screen/city_stage.h"

static constexpr double TAP = 24;  // a finger that went less far asked about a tile
static constexpr double ZOOM_NOTCH = 1.15;  // of a mouse's wheel

CityTouch::CityTouch(CityStage& stage, CityHud& hud, TownBuilder& builder) : Node("Touch"), stage_(stage), builder_(builder) {
	if (stage.autoplay) return;
	hud.pad.touched.connect(*this, [this](const Finger& finger) {
		const auto held = std::ranges::find(held_, finger.index, &Held::finger);
		if (finger.phase == Touch::PRESS) press(finger);
		else if (held == held_.end()) return;
		else if (finger.phase == Touch::MOVE) move(*held, finger.on_page);
		else lift(finger);
	});
	hud.pad.make<Wheel>([this](const Vec2& at, const Vec2& notches) {
		stage_.view.zoom_about(at, std::pow(ZOOM_NOTCH, notches.y));
		return true;
	});
}

void CityTouch::press(const Finger& finger) {
	held_.push_back({finger.index, finger.on_page});
	if (held_.size() > 1) {
		mode_ = PINCH;
		return builder_.forget_marks();
	}
	mode_ = builder_.looks() ? LOOK : PAINT;
	moved_ = 0;
	gone_ = speed_ = {0, 0};
	if (mode_ == PAINT) builder_.begin(finger.on_page);
}

void CityTouch::move(Held& held, const Vec2& to) {
	if (mode_ == LOOK) {
		moved_ += glm::length(to - held.at);
		gone_ += to - held.at;
		stage_.view.drag(to - held.at);
	} else if (mode_ == PAINT) {
		if (CityHud::at_map(to)) builder_.mark_to(to);
		else builder_.forget_marks();
	} else if (held_.size() > 1) {
		pinch(held, to);
	}
	held.at = to;
}

void CityTouch::frame(double delta) {
	constexpr double DRAG = 5, STOPS = 30;  // a second; pixels a second
	if (delta <= 0) return;
	if (mode_ == PAINT && builder_.dragged()) push_on(delta);
	if (mode_ == LOOK) {
		speed_ = lerp(speed_, std::exchange(gone_, Vec2(0)) / static_cast<float>(delta), 0.4);
	} else if (mode_ != IDLE || glm::length(speed_) < STOPS) {
		speed_ = {0, 0};
	} else {
		stage_.view.drag(speed_ * static_cast<float>(delta));
		speed_ *= std::exp(-DRAG * delta);
	}
}

void CityTouch::push_on(double delta) {
	constexpr float EDGE = 90, SPEED = 600;  // pixels; a second, at the very side
	if (!CityHud::at_map(held_[0].at)) return;
	const Vec2 at = held_[0].at, from(0, CityHud::map_top()), to(Page::WIDTH, CityHud::map_end());
	const Vec2 push = glm::clamp((from + EDGE - at) / EDGE, 0.0f, 1.0f) - glm::clamp((at - to + EDGE) / EDGE, 0.0f, 1.0f);
	if (push == Vec2(0)) return;
	stage_.view.drag(push * SPEED * static_cast<float>(delta));
	builder_.mark_to(at);
}

void CityTouch::pinch(const Held& held, const Vec2& to) {
	constexpr double CLOSE = 40;  // fingers so near say nothing about size
	const Vec2 other = std::ranges::find_if(held_, [&](const Held& one) { return one.finger != held.finger; })->at;
	const double before = glm::length(held.at - other), now = glm::length(to - other);
	stage_.view.drag((to - held.at) / 2.0f);
	if (before > CLOSE && now > CLOSE) stage_.view.zoom_about((to + other) / 2.0f, now / before);
}

void CityTouch::lift(const Finger& finger) {
	std::erase_if(held_, [&](const Held& held) { return held.finger == finger.index; });
	const Mode was = mode_;
	if (held_.empty()) mode_ = IDLE;
	if (finger.phase == Touch::CANCEL && was == PAINT) builder_.forget_marks();
	if (finger.phase != Touch::LIFT) return;
	if (was == PAINT) builder_.build();
	if (was != LOOK || moved_ >= TAP) return;
	speed_ = {0, 0};
	builder_.ask(finger.on_page);
}

void CityTouch::let_go() {
	held_.clear();
	speed_ = {0, 0};
	mode_ = IDLE;
	builder_.forget_marks();
}
