#include "src/dig/view/rig/rig_frame.h"

double RigFrame::aspect(const TextureRef& picture) {
	return picture && picture->width() ? double(picture->height()) / picture->width() : 0.5;
}

double RigFrame::jolt(const DigMine& game, const RigMotion& motion, double behind) {
	if (game.state == DigMine::WRECK) return 0;
	const double run = game.grounded ? std::min(std::abs(game.vel.x) / 4.0, 1.0) : 0;
	return 1.6 * run * std::sin(TAU * 1.9 * (motion.travel - behind)) + 0.35 * std::sin(37 * motion.t);
}

RigFrame::RigFrame(const DigMine& game, const RigMotion& motion) {
	const double tread_w = TREAD_W * T, body_w = BODY_W * T;
	tread = Vec2(tread_w, tread_w * aspect(DigArt::tread()));
	tall = body_w * aspect(DigArt::body(0));
	const double bottom = -tread.y + OVERLAP * T + jolt(game, motion, 0);
	top = bottom - tall;
	const double high = body_w * aspect(DigArt::body(DigArt::rig_look(game.tier(DigData::Line::HULL))));
	body = {-body_w / 2, bottom - high, body_w, high};

	const int tier = game.tier(DigData::Line::DRILL);
	const double head_l = HEAD_L * T, drill_l = DRILL_L * T * (1 + 0.035 * tier);
	const double down = motion.arm / (PI / 2);
	const Vec2 nose(0.47 * body_w + 0.45 * head_l, bottom - 0.36 * tall), under(0, -0.2 * tread.y + 0.45 * head_l);
	const double feed = game.state == DigMine::DIG ? (0.5 + 0.5 * std::sin(9 * motion.t)) * 0.035 * T : 0;
	mount = Transform2D::of(lerp(nose, under, down) + Vec2(std::cos(motion.arm), std::sin(motion.arm)) * feed, motion.arm);
	arm_behind = down > 0.5;

	const double thick = drill_l * aspect(DigArt::drill(tier)) * GIRTH, head_h = head_l * aspect(DigArt::prop("drivehead"));
	bit = {-0.02 * drill_l, -thick / 2, drill_l, thick};
	head = {-head_l * DigArt::DRIVE_CHUCK, -head_h / 2, head_l, head_h};
}

Rect RigFrame::stood(const TextureRef& picture, double x, double y, double width) const {
	const Vec2 size = Vec2(1, aspect(picture)) * (body.size.x * width);
	return {on_body(x, y) - size * Vec2(0.5, 1), size};
}
