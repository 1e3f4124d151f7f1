/*
 * Paints the arm from back to front: ram, hoses, the glow of a hot bit, then the bit and its drive
 * head over the ends of the others. The ram and the hoses start at points fixed on the body and
 * end at points sent through at_.mount, so they stretch and turn as the arm swings.
 */
#include "src/dig/view/rig/rig_drawing.h"

// The arm that carries the drill: it swings on its hinge, pushed by a ram and fed by two hoses.
namespace {
const Color ROD(0.86, 0.88, 0.9), ROD_DARK(0.42, 0.44, 0.47), HOSE(0.09, 0.09, 0.1), HOSE_LIT(0.32, 0.31, 0.3);
}

void RigDrawing::arm() {
	ram();
	hoses();
	if (motion_.heat > 0.05) {
		const double r = T * (0.22 + 0.08 * motion_.heat);
		const double alpha = motion_.heat * 0.55 * (0.85 + 0.15 * std::sin(31 * motion_.t));
		glow(at_.tip(), Vec2(2.4 * r), {1, 0.45, 0.12, alpha});
	}
	drill();
}

void RigDrawing::ram() {
	const TextureRef picture = DigArt::prop("ram");
	const Vec2 eye(0.4 * at_.body.size.x, at_.top + 0.47 * at_.tall);
	const Vec2 lug = at_.mount * Vec2(-0.62 * RigFrame::HEAD_L * T, -0.42 * at_.head.size.y);
	const double reach = glm::length(lug - eye), thick = RigFrame::RAM_L * T * RigFrame::aspect(picture);
	// The floor of 0.001 keeps the division finite should both ends meet.
	const Vec2 along = (lug - eye) / std::max(reach, 0.001), across(-along.y, along.x);
	// The cylinder shrinks to 80% of the reach when the arm comes close. Its share between eye and
	// gland tells where the rod comes out, and the rod is drawn only if the lug lies beyond that.
	const double length = std::min(RigFrame::RAM_L * T, 0.8 * reach), out = length * (DigArt::RAM_GLAND - DigArt::RAM_EYE);
	if (reach > out) {
		const Vec2 gland = eye + along * out;
		canvas_.line(gland, lug, ROD_DARK * metal_, 0.42 * thick);
		canvas_.line(gland - across * (0.06 * thick), lug - across * (0.06 * thick), ROD * metal_, 0.2 * thick);
	}
	canvas_.push(Transform2D::of(eye, std::atan2(along.y, along.x)));
	// Shifted so that the eye in the picture falls on the origin, about which it turns.
	canvas_.picture(picture, {-length * DigArt::RAM_EYE, -thick / 2, length, thick}, metal_);
	canvas_.pop();
}

void RigDrawing::hoses() {
	for (int i = 0; i < 2; ++i) {
		const double chuck = at_.head.position.x;
		const Vec2 from(at_.body.size.x * (0.3 + 0.08 * i), at_.top + at_.tall * (0.55 + 0.1 * i));
		const Vec2 port = at_.mount * Vec2(chuck + at_.head.size.x * DigArt::DRIVE_PORTS[i], -0.38 * at_.head.size.y);
		// Inner points of a cubic Bezier curve: the first hangs below the start, the second sits
		// above the port. For hose 0 that is 0.12 - 0.05 = 0.07 tiles above.
		const Vec2 sag(0, T * (0.1 + 0.04 * i)), a = from + Vec2(0.1 * T, 0) + sag, b = port - Vec2(0, 0.12 * T) + sag * 0.5;
		std::array<Vec2, 11> points;
		for (int k = 0; k <= 10; ++k) {
			const double v = k / 10.0, w = 1 - v;
			points[k] = from * (w * w * w) + a * (3 * w * w * v) + b * (3 * w * v * v) + port * (v * v * v);
		}
		canvas_.polyline(points, HOSE * metal_, 0.045 * T);
		canvas_.polyline(points, HOSE_LIT * metal_, 0.012 * T);
	}
}

void RigDrawing::drill() {
	const int drill = tier(DigData::Line::DRILL);
	const double pitch = DigArt::drill_pitch(drill);
	const Vec3 run = DigArt::drill_run(drill);
	// The shift wraps into one pitch, where the pattern repeats: a spin of 3 with a pitch of 10
	// gives 7. These values are set on every draw since they depend on the tier.
	gears_.drill->set("shift", floor_mod(-motion_.spin, pitch)).set("pitch", pitch).set("heat", motion_.heat * motion_.heat);
	gears_.drill->set("x0", run.x).set("x1", run.y).set("head_x", run.z).set("blur", game_.state == DigMine::DIG ? 2.5 : 0.0);
	canvas_.push(at_.mount);
	canvas_.set_material(gears_.drill);
	canvas_.picture(DigArt::drill(drill), at_.bit, metal_);
	// The drive head must not be drawn with the spinning material.
	canvas_.set_material(nullptr);
	canvas_.picture(DigArt::prop("drivehead"), at_.head, metal_);
	canvas_.pop();
}
