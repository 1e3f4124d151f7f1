#include "src/jar/look/jar_stage.h"

#include "src/jar/look/jar_room.h"

static constexpr double SHAKE = 14, SHAKE_STEP = 0.04;  // pixels; seconds
static constexpr int SHAKE_STEPS = 6;

JarStage::JarStage(JarTable& table, double depth) : Control("Stage"), table_(table) {
	set_touch_manner(TouchManner::TAKES);
	jar_ = &make<CanvasItem>("Jar");
	jar_->set_position({JarGlass::WALL, 0});
	back_ = &jar_->make<JarGlass>(JarGlass::BACK, depth);
	life_ = &jar_->make<JarLife>(table);
	hand_ = &jar_->make<JarHand>(depth);
	front_ = &jar_->make<JarGlass>(JarGlass::FRONT, depth);
	pops_ = &jar_->make<JarPops>();
	set_depth(depth);
	listen();
}

void JarStage::set_depth(double depth) {
	pops_->lower(depth - depth_);
	depth_ = depth;
	set_size({WIDTH, depth + JarGlass::FOOT});
	for (JarGlass* half : {back_, front_}) half->set_depth(depth);
	hand_->set_depth(depth);
	life_->set_clip(Rect(-2, -500, JarTable::W + 4, 500 + depth + 6));  // tails end at the glass
}

bool JarStage::hit(const Vec2& at) const {
	const double beside = WIDTH * (1 / scale().x - 1) / 2;
	return Rect(-beside, 0, WIDTH + 2 * beside, size().y).holds(at);
}

void JarStage::listen() {
	table_.merged.connect(*this, [this](int tier, const Vec2& at, int64_t points) {
		pops_->merge(life_->take_pair(tier - 1, at), tier, at, points);
		life_->made(tier, at);
	});
	table_.chain_step.connect(*this, [this](int length, int, const Vec2& at) { pops_->chain(length, at); });
	table_.released.connect(*this, [this](const Vec2& at, int64_t points) {
		pops_->release(life_->take_pair(JarLadder::TOP, at), at, points);
		life_->startle(1.2);
	});
	table_.landed.connect(*this, [this](JarToken& token, double speed, bool on_glass) {
		pops_->land(token.position(), token.radius, on_glass, speed);
	});
	table_.rattled.connect(*this, [this](int) {
		life_->startle(0.8);
		shake();
	});
	table_.slumping.connect(*this, [this] { end(); });
	table_.ended.connect(*this, [this] { end(); });
}

// ---- The hand

void JarStage::aim(double x) {
	hand_->hold(table_.held, x);
	life_->look_at({x, JarTable::HANG_Y});
	find_landing();
	show();  // it may be held before its first frame
}

void JarStage::find_landing() {
	landed_at_ = life_->steps();
	hand_->set_landing(table_.rest_point(hand_->tier(), hand_->aim(), false));
}

void JarStage::frame(double) { show(); }

void JarStage::show() {
	const bool shows = table_.can_drop() && hand_allowed_ && !ending_;
	if (shows && (!hand_->showing() || landed_at_ != life_->steps())) find_landing();
	hand_->set_showing(shows);
	const double danger = table_.over ? 0 : table_.danger;
	back_->warn(danger, 0.5 + 0.5 * std::sin(11 * life_->now()));
	hand_->set_worried(danger > 0);
}

// ---- What shakes and ends

void JarStage::shake() {
	if (shake_) shake_->stop();
	shake_ = tween();
	for (int i = 0; i <= SHAKE_STEPS; ++i) {
		const double to = SHAKE * (1 - double(i) / SHAKE_STEPS) * (i % 2 ? -1 : 1);
		shake_->to(*jar_, &CanvasItem::position, &CanvasItem::set_position, Vec2(JarGlass::WALL + to, 0), SHAKE_STEP);
	}
}

void JarStage::end() {
	if (std::exchange(ending_, true)) return;
	life_->slump();
	if (!take_lid) return;
	double top = depth_;
	for (const auto& token : table_.tokens()) top = std::min(top, token->top());
	lid_ = take_lid();
	const auto there = [&](const Vec2& at) { return static_cast<CanvasItem*>(lid_->parent())->from_page(to_page(at)); };
	lid_->try_close(there({WIDTH / 2, JarGlass::RIM_Y - 10}), (WIDTH - 2 * 34) * scale().x, there({0, top}).y);
}

void JarStage::reset() {
	pops_->clear();
	for (const auto& token : table_.tokens()) pops_->leap_out(*token);
	life_->reset();
	ending_ = false;
	if (shake_) shake_->stop();
	jar_->set_position({JarGlass::WALL, 0});
	if (lid_) lid_->free();
	lid_back();
}
