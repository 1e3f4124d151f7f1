#include "src/dig/view/rig/rig_look.h"

#include "src/dig/view/dig_view.h"
#include "src/dig/view/rig/rig_drawing.h"

namespace {
constexpr double T = DigView::T;
}

RigLook::RigLook(DigView& view) : CanvasItem("Rig"), view_(view), gears_(std::make_unique<RigGears>()) {}
RigLook::~RigLook() = default;

Vec2 RigLook::bit_px() const { return placement() * RigFrame(view_.game, motion_).tip(); }

void RigLook::frame(double delta) {
	motion_.step(view_.game, delta);
	smoke(delta);
	stand();
	throw_grit(delta);
	redraw();
}

void RigLook::at_once() {
	motion_.settle(view_.game);
	stand();
	redraw();
}

void RigLook::stand() {
	Vec2 at = view_.rig_px() + Vec2(0, 0.5 * DigMine::RIG_H * T + 3);
	if (view_.game.state == DigMine::DIG) at += Vec2(std::sin(71 * motion_.t), std::cos(53 * motion_.t)) * 2.5;
	set_position(at);
	set_angle(motion_.lean);
	set_scale(motion_.scale(motion_.facing()));
}

void RigLook::smoke(double delta) {
	const DigMine& game = view_.game;
	const double health = game.hull / std::max(1.0, game.max_hull());
	const bool wrecked = game.state == DigMine::WRECK;
	if (!wrecked && health >= 0.35) return;
	if ((smoke_ -= delta) > 0) return;
	const Vec2 back(-T * game.facing, 0);
	if (wrecked) {
		smoke_ = 0.16;
		view_.fx.dust(position() + back * 0.25 - Vec2(0, 0.8 * T), {0.1, 0.09, 0.09, 0.75}, 1);
		if (std::fmod(motion_.t, 0.9) < 0.2) view_.fx.embers(position() - Vec2(0, 0.55 * T), {1, 0.5, 0.15}, 2);
	} else {
		smoke_ = 0.12 + health;
		view_.fx.dust(position() + back * 0.3 - Vec2(0, 0.9 * T), {0.12, 0.11, 0.11, 0.7}, 1);
		if (health < 0.15) view_.fx.embers(position() - Vec2(0, 0.6 * T), {1, 0.55, 0.2}, 2);
	}
}

void RigLook::throw_grit(double delta) {
	const DigMine& game = view_.game;
	if (game.state != DigMine::DIG || (grit_ -= delta) > 0) return;
	grit_ = 0.05;
	const int layer = game.world->layer_at(game.dig_tile.x, game.dig_tile.y);
	const Vec2 away = game.dig_dir.y ? Vec2(0, -1) : Vec2(-game.facing, 0);
	view_.fx.grit(bit_px(), away, DigData::stratum_tint(layer), 2);
	if (motion_.heat > 0.6) view_.fx.embers(bit_px(), {1, 0.7, 0.3}, 1);
}

void RigLook::draw(Canvas& canvas) { RigDrawing(canvas, view_.game, motion_, *gears_).draw(); }
