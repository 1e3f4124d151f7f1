#include "engine/physics/solver.h"

namespace {

// What contacts leave alone, so that bodies at rest keep touching.
constexpr float SLOP = 0.0005f;
// Overlaps spring back so many times a second, damped so many times beyond the point where they
// would still swing. Stiffer springs shake high stacks, softer ones let them sink.
constexpr float SPRING_RATE = 180, SPRING_DAMPING = 2;
// But nothing flies apart faster than this because of an overlap.
constexpr float FASTEST_OUT = 3.0f;
// How much of a hinge's error goes in a short step.
constexpr float HINGE_SHARE = 0.2f;
// How far ahead of the touching point a rolling body is held back. Without it, coins that stand on
// two points would rock there for ever.
constexpr float ROLLING = 0.005f;
// Slower hits don't bounce.
constexpr float LEAST_BOUNCE = 1.0f;

Four most(Four a, Four b) { return a > b ? a : b; }
Four least(Four a, Four b) { return a < b ? a : b; }
constexpr Four NONE{0, 0, 0, 0};

}  // namespace

void Solver::Rows::set_push(int row, const Vec3& direction, const Vec3& at_a, const Vec3& at_b) {
	Vec3 a = glm::cross(at_a, direction), b = glm::cross(at_b, direction);
	for (int i = 0; i < 3; ++i) {
		way[i][row] = direction[i];
		arm_a[i][row] = a[i];
		arm_b[i][row] = b[i];
	}
}

void Solver::Rows::set_turn(int row, const Vec3& axis) {
	for (int i = 0; i < 3; ++i) arm_a[i][row] = arm_b[i][row] = axis[i];
}

Four Solver::Rows::along(Four straight, Four turn_a, Four turn_b) const {
	return way[0] * straight[0] + way[1] * straight[1] + way[2] * straight[2] +
	       (arm_b[0] * turn_b[0] + arm_b[1] * turn_b[1] + arm_b[2] * turn_b[2]) -
	       (arm_a[0] * turn_a[0] + arm_a[1] * turn_a[1] + arm_a[2] * turn_a[2]);
}

Solver::Push Solver::Rows::push(Four impulses) const {
	auto total = [&](const Four* rows) { return sums(rows[0] * impulses, rows[1] * impulses, rows[2] * impulses); };
	return {total(way), total(arm_a), total(arm_b)};
}

void Solver::Push::on(Mover& a, Mover& b) const {
	auto turned = [](const Mover& m, Four by) {
		return m.inverse_inertia[0] * by[0] + m.inverse_inertia[1] * by[1] + m.inverse_inertia[2] * by[2];
	};
	if (!a.fixed) {
		a.velocity -= a.inverse_mass * straight;
		a.spin -= turned(a, turn_a);
	}
	if (!b.fixed) {
		b.velocity += b.inverse_mass * straight;
		b.spin += turned(b, turn_b);
	}
}

Solver::Push Solver::Hinge::push(const Vec3& impulse, Four by) const {
	Push all = turns.push(by);
	all += {four(impulse), four(glm::cross(arm_a, impulse)), four(glm::cross(arm_b, impulse))};
	return all;
}

namespace {

// How a push in one row changes the speeds in all of them.
Four answer(const Solver::Rows& rows, const Solver::Mover& a, const Solver::Mover& b, int row) {
	Solver::Mover still_a = a, still_b = b;
	still_a.velocity = still_a.spin = still_b.velocity = still_b.spin = NONE;
	Four one = NONE;
	one[row] = 1;
	rows.push(one).on(still_a, still_b);
	return rows.speeds(still_a, still_b);
}

// Locked bodies don't answer at all.
float moved_by(float answer) { return answer > 0 ? 1 / answer : 0; }

// How far apart the two ends of a hinge are, or how fast they part.
Vec3 parting(const Solver::Hinge& hinge, Four straight, Four turn_a, Four turn_b) {
	return three(straight) + glm::cross(three(turn_b), hinge.arm_b) - glm::cross(three(turn_a), hinge.arm_a);
}

}  // namespace

void Solver::prepare(Touch& touch) const {
	const Mover &a = movers[touch.a], &b = movers[touch.b];
	for (int i = 0; i < touch.count; ++i) {
		touch.answers[i] = answer(touch.points, a, b, i);
		touch.points.mass[i] = moved_by(touch.answers[i][i]);
	}
	for (int i = 0; i < 4; ++i) touch.surface.mass[i] = moved_by(answer(touch.surface, a, b, i)[i]);
	touch.all = touch.points.push(touch.impulses);
	touch.all += touch.surface.push(touch.rubbed);
}

void Solver::prepare(Hinge& hinge) const {
	const Mover &a = movers[hinge.a], &b = movers[hinge.b];
	auto crossing = [](const Vec3& v) { return Basis(Vec3(0, v.z, -v.y), Vec3(-v.z, 0, v.x), Vec3(v.y, -v.x, 0)); };
	auto inertia = [](const Mover& m) {
		const Four* columns = m.inverse_inertia;
		return Basis(three(columns[0]), three(columns[1]), three(columns[2]));
	};
	Vec3 straight = three(a.inverse_mass + b.inverse_mass);
	Basis give(Vec3(straight.x, 0, 0), Vec3(0, straight.y, 0), Vec3(0, 0, straight.z));
	Basis arm_a = crossing(hinge.arm_a), arm_b = crossing(hinge.arm_b);
	give -= arm_a * inertia(a) * arm_a + arm_b * inertia(b) * arm_b;
	hinge.mass = glm::determinant(give) > 0 ? glm::inverse(give) : Basis(0.0f);
	for (int i = 0; i < 2; ++i) hinge.turns.mass[i] = moved_by(answer(hinge.turns, a, b, i)[i]);
}

Solver::Spring::Spring(float h) {
	float rate = static_cast<float>(TAU) * SPRING_RATE;
	float a = 2 * SPRING_DAMPING + h * rate, b = h * rate * a;
	speed = rate / a;
	firmness = b / (1 + b);
}

void Solver::run(float delta) {
	constexpr int STEPS = SHORT_STEPS / 2;
	float h = delta / STEPS;
	const Spring soft(h), hard;
	meet();
	for (int i = 0; i < STEPS; ++i) {
		pull(h);
		start_warm();
		for (Hinge& hinge : hinges) push(hinge, HINGE_SHARE / h);
		for (size_t k = touches.size(); k-- > 0;) push(touches[k], soft, 1 / h);
		move(h);
		for (Hinge& hinge : hinges) push(hinge, 0);
		for (Touch& touch : touches) {
			rub(touch);
			push(touch, hard, 1 / h);
		}
	}
	bounce();
}

void Solver::rest() {
	for (Touch& touch : touches) touch.gaps += touch.points.ways(movers[touch.a], movers[touch.b]);
	for (Hinge& hinge : hinges) {
		const Mover &a = movers[hinge.a], &b = movers[hinge.b];
		hinge.apart += parting(hinge, b.moved - a.moved, a.turned, b.turned);
		hinge.askew += three(b.turned - a.turned);
	}
	for (Mover& m : movers) m.moved = m.turned = NONE;
}

// Remembers how fast everything comes together, for the bounce.
void Solver::meet() {
	for (Touch& touch : touches) {
		touch.approach = touch.points.speeds(movers[touch.a], movers[touch.b]);
		touch.highest = NONE;
	}
}

void Solver::pull(float h) {
	for (Mover& m : movers) {
		m.velocity = (m.velocity + m.pull * h) / (1 + m.linear_damping * h);
		m.spin = (m.spin + m.twist * h) / (1 + m.angular_damping * h);
	}
}

void Solver::start_warm() {
	for (const Hinge& hinge : hinges) hinge.push(hinge.pushed, hinge.turned).on(movers[hinge.a], movers[hinge.b]);
	for (const Touch& touch : touches) touch.all.on(movers[touch.a], movers[touch.b]);
}

void Solver::push(Touch& touch, const Spring& spring, float per_step) {
	Mover &a = movers[touch.a], &b = movers[touch.b];
	Four gaps = touch.gaps + touch.points.ways(a, b);
	// The speeds to reach: up to each other and no further, or out of each other.
	Four apart = least(most(-gaps - SLOP, NONE) * spring.speed, NONE + FASTEST_OUT) - most(gaps, NONE) * per_step;
	Four firmness = gaps > 0 ? NONE + 1 : NONE + spring.firmness;
	Four missing = touch.points.speeds(a, b) - apart, before = touch.impulses;
	bool changed = false;
	for (int i = 0; i < touch.count; ++i) {
		float impulse = std::max(0.0f, firmness[i] * (before[i] - touch.points.mass[i] * missing[i]));
		missing += touch.answers[i] * (impulse - before[i]);
		touch.impulses[i] = impulse;
		changed |= impulse != before[i];
	}
	touch.highest = most(touch.highest, touch.impulses);
	if (!changed) return;  // a third of all contacts are only close
	Push more = touch.points.push(touch.impulses - before);
	more.on(a, b);
	touch.all += more;
}

// Friction, against sliding, turning on the spot and rolling, as far as what presses allows.
void Solver::rub(Touch& touch) {
	Mover &a = movers[touch.a], &b = movers[touch.b];
	float pressed = touch.impulses[0] + touch.impulses[1] + touch.impulses[2] + touch.impulses[3];
	float hold = touch.friction * pressed;
	if (hold == 0 && !touch.rubs()) return;
	Four want = touch.rubbed - touch.surface.mass * touch.surface.speeds(a, b);
	float slide = std::sqrt(want[0] * want[0] + want[1] * want[1]);
	float share = slide > hold ? hold / slide : 1;
	float turn = hold * touch.arm, roll = pressed * ROLLING;
	Four rubbed{want[0] * share, want[1] * share, std::clamp(want[2], -turn, turn), std::clamp(want[3], -roll, roll)};
	Push more = touch.surface.push(rubbed - touch.rubbed);
	more.on(a, b);
	touch.all += more;
	touch.rubbed = rubbed;
}

void Solver::push(Hinge& hinge, float share) {
	Mover &a = movers[hinge.a], &b = movers[hinge.b];
	Four off = hinge.turns.along(NONE, NONE, four(hinge.askew) + b.turned - a.turned);
	Four turns = -hinge.turns.mass * (hinge.turns.speeds(a, b) + off * share);
	hinge.push(Vec3(0), turns).on(a, b);
	hinge.turned += turns;

	Vec3 apart = hinge.apart + parting(hinge, b.moved - a.moved, a.turned, b.turned);
	Vec3 speed = parting(hinge, b.velocity - a.velocity, a.spin, b.spin);
	Vec3 impulse = -(hinge.mass * (speed + apart * share));
	hinge.push(impulse, NONE).on(a, b);
	hinge.pushed += impulse;
}

void Solver::move(float h) {
	for (Mover& m : movers) {
		m.moved += m.velocity * h;
		m.turned += m.spin * h;
	}
}

void Solver::bounce() {
	for (Touch& touch : touches) {
		Mover &a = movers[touch.a], &b = movers[touch.b];
		for (int i = 0; i < touch.count; ++i) {
			touch.pressed |= touch.highest[i] > 0;
			if (touch.bounce == 0 || touch.approach[i] > -LEAST_BOUNCE || touch.highest[i] == 0) continue;
			float missing = touch.points.speeds(a, b)[i] + touch.bounce * touch.approach[i];
			Four more = NONE;
			more[i] = std::max(-touch.impulses[i], -touch.points.mass[i] * missing);
			Push push = touch.points.push(more);
			push.on(a, b);
			touch.all += push;
			touch.impulses += more;
		}
	}
}
