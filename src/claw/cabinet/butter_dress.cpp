#include "src/claw/cabinet/butter_dress.h"

#include "src/claw/cabinet/butter_plan.h"

using namespace ButterPlan;

static void dress_head(Node& head) {
	constexpr double H = ButterClaw::HEAD_H, R = ButterClaw::HEAD_R, M = 0.66 * R, EYE = ButterDress::EYE;
	Kit kit = Kit::cached("butter/head", 5);
	kit.lathe({{0, -0.01}, {0.8 * R, -0.01}, {1.04 * R, 0.03}, {1.04 * R, 0.07}, {0.98 * R, 0.09}, {R, 0.55 * H}, {0.86 * R, 0.82 * H},
	           {0.6 * R, H}, {0, H}},
	          28, chrome());
	kit.lathe({{R + 0.004, 0.2 * H}, {R + 0.018, 0.22 * H}, {R + 0.022, 0.32 * H}, {R + 0.018, 0.42 * H}, {R + 0.002, 0.44 * H}}, 28,
	          Surface::paint(GROUP, BODY, 0.3, {{"wear", 0.1}, {"grime", 0.1}}));
	Kit::Profile motor = {{0, H - 0.02}, {M, H - 0.02}};
	for (int fin = 0; fin < 3; ++fin) {
		const double y = H + 0.04 + 0.045 * fin;
		for (const Vec2& edge : {Vec2(M, y), Vec2(M + 0.028, y + 0.008), Vec2(M + 0.028, y + 0.022), Vec2(M, y + 0.03)}) motor.push_back(edge);
	}
	motor.insert(motor.end(), {{M, H + 0.2}, {0, H + 0.2}});
	kit.lathe(motor, 22, Surface::paint(GROUP, TEAL_DARK, 0.35, {{"wear", 0.15}, {"grime", 0.2}}));
	kit.lathe({{0, H + 0.19}, {M + 0.015, H + 0.19}, {M + 0.015, H + 0.23}, {0.5 * M, H + 0.26}, {0.05, H + 0.27}, {0.05, H + EYE}, {0, H + EYE}},
	          18, chrome());
	kit.commit(head);
}

static void dress_prong(Node& prong) {
	constexpr double T = ButterClaw::THICK;
	const Vec3 elbow(ButterClaw::elbow(), 0), tip(ButterClaw::tip(), 0);
	const Basis across = turned(Vec3(PI / 2, 0, 0));
	Kit kit = Kit::cached("butter/prong", 6);
	kit.rod({0, 0, 0}, elbow, 1.1 * T, chrome(), 14);
	kit.rod(elbow, tip, T, chrome(), 14);
	kit.lathe({{0, -0.075}, {1.2 * T, -0.075}, {1.2 * T, -0.055}, {2 * T, -0.05}, {2 * T, 0.05}, {1.2 * T, 0.055}, {1.2 * T, 0.075}, {0, 0.075}},
	          18, chrome(),
	          {across, {0, 0, 0}});
	kit.lathe({{0, -0.06}, {1.4 * T, -0.06}, {1.65 * T, -0.045}, {1.65 * T, 0.045}, {1.4 * T, 0.06}, {0, 0.06}}, 16, chrome(), {across, elbow});
	kit.lathe({{0, -1.4 * T}, {0.7 * T, -1.25 * T}, {1.2 * T, -0.8 * T}, {1.4 * T, 0}, {1.2 * T, 0.8 * T}, {0.7 * T, 1.25 * T}, {0, 1.4 * T}}, 14,
	          Surface::paint(GROUP, {0.95, 0.35, 0.3}, 0.5, {{"wear", 0.0}, {"grime", 0.15}}), Transform::at(tip));
	kit.commit(prong);
}

void ButterDress::dress(ButterClaw& claw) {
	dress_head(claw.head);
	for (RigidBody* prong : claw.prongs) dress_prong(*prong);
}
