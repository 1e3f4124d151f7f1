#include "engine/physics/solver.h"

namespace {

// What contacts leave alone, so that bodies at rest keep touching.
constexpr float SLOP = 0.0005f;
// Overlaps spring back so many times a second, damped so many times beyond the point where they
// would still swing. Stiffer springs shake high stacks, softer ones let them sink.
constexpr float SPRING_RATE = 120, SPRING_DAMPING = 2;
// But nothing flies apart faster than this because of an overlap.
constexpr float FASTEST_OUT = 3.0f;
// How much of a hinge's error goes in a short step.
constexpr float HINGE_SHARE = 0.2f;
// Slower hits don't bounce.
constexpr float LEAST_BOUNCE = 1.0f;

// A damped spring in terms of a push: how much of the error turns into speed, how firmly the push
// goes for that speed, and how much of earlier pushes it gives back. All signs of a spring whose
// own motion is too fast for the short steps vanish this way.
struct Spring {
	float speed = 0, firmness = 1, give = 0;
	explicit Spring(float h) {
		float rate = static_cast<float>(TAU) * SPRING_RATE;
		float a = 2 * SPRING_DAMPING + h * rate, b = h * rate * a;
		speed = rate / a;
		firmness = b / (1 + b);
		give = 1 / (1 + b);
	}
};

using Mover = Solver::Mover;
using Row = Solver::Row;

float speed(const Row& row, const Vec3& direction, const Mover& a, const Mover& b) {
	return glm::dot(direction, b.velocity - a.velocity) + glm::dot(row.arm_b, b.spin) - glm::dot(row.arm_a, a.spin);
}
float way(const Row& row, const Vec3& direction, const Mover& a, const Mover& b) {
	return glm::dot(direction, b.moved - a.moved) + glm::dot(row.arm_b, b.turned) - glm::dot(row.arm_a, a.turned);
}
void apply(const Row& row, const Vec3& direction, Mover& a, Mover& b, float impulse) {
	a.velocity -= a.inverse_mass * direction * impulse;
	b.velocity += b.inverse_mass * direction * impulse;
	a.spin -= row.turn_a * impulse;
	b.spin += row.turn_b * impulse;
}
void apply_turn(const Row& row, Mover& a, Mover& b, float impulse) {
	a.spin -= row.turn_a * impulse;
	b.spin += row.turn_b * impulse;
}

}  // namespace

Row Solver::row(int a, int b, const Vec3& arm_a, const Vec3& arm_b, const Vec3& direction) const {
	const Mover &ma = movers[a], &mb = movers[b];
	Row row{glm::cross(arm_a, direction), glm::cross(arm_b, direction), Vec3(0), Vec3(0)};
	row.turn_a = ma.inverse_inertia * row.arm_a;
	row.turn_b = mb.inverse_inertia * row.arm_b;
	float give = glm::dot(direction * direction, ma.inverse_mass + mb.inverse_mass) + glm::dot(row.arm_a, row.turn_a) + glm::dot(row.arm_b, row.turn_b);
	row.mass = give > 0 ? 1 / give : 0;
	return row;
}

Row Solver::turn_row(int a, int b, const Vec3& axis) const {
	Row row{axis, axis, movers[a].inverse_inertia * axis, movers[b].inverse_inertia * axis};
	float give = glm::dot(axis, row.turn_a) + glm::dot(axis, row.turn_b);
	row.mass = give > 0 ? 1 / give : 0;
	return row;
}

void Solver::prepare(Hinge& hinge) const {
	const Mover &a = movers[hinge.a], &b = movers[hinge.b];
	auto crossing = [](const Vec3& v) { return Basis(Vec3(0, v.z, -v.y), Vec3(-v.z, 0, v.x), Vec3(v.y, -v.x, 0)); };
	Vec3 straight = a.inverse_mass + b.inverse_mass;
	Basis give(Vec3(straight.x, 0, 0), Vec3(0, straight.y, 0), Vec3(0, 0, straight.z));
	Basis ra = crossing(hinge.arm_a), rb = crossing(hinge.arm_b);
	give -= ra * a.inverse_inertia * ra + rb * b.inverse_inertia * rb;
	hinge.mass = glm::determinant(give) > 0 ? glm::inverse(give) : Basis(0.0f);
	for (int i = 0; i < 2; ++i) hinge.turns[i] = turn_row(hinge.a, hinge.b, hinge.sides[i]);
}

void Solver::run(float delta) {
	float h = delta / SUB_STEPS;
	for (int i = 0; i < SUB_STEPS; ++i) {
		pull(h);
		start_warm();
		push(h, true);
		move(h);
		push(h, false);
	}
	bounce();
}

void Solver::pull(float h) {
	for (Mover& m : movers) {
		m.velocity = (m.velocity + m.pull * h) / (1 + m.linear_damping * h);
		m.spin = (m.spin + m.twist * h) / (1 + m.angular_damping * h);
	}
}

void Solver::start_warm() {
	for (Hinge& hinge : hinges) {
		Mover &a = movers[hinge.a], &b = movers[hinge.b];
		a.velocity -= a.inverse_mass * hinge.pushed;
		a.spin -= a.inverse_inertia * glm::cross(hinge.arm_a, hinge.pushed);
		b.velocity += b.inverse_mass * hinge.pushed;
		b.spin += b.inverse_inertia * glm::cross(hinge.arm_b, hinge.pushed);
		for (int i = 0; i < 2; ++i) apply_turn(hinge.turns[i], a, b, hinge.turned[i]);
	}
	for (Touch& touch : touches) {
		Mover &a = movers[touch.a], &b = movers[touch.b];
		for (int i = 0; i < touch.count; ++i) apply(touch.points[i].row, touch.normal, a, b, touch.points[i].impulse);
		for (int i = 0; i < 2; ++i) apply(touch.slides[i], touch.sides[i], a, b, touch.slid[i]);
		apply_turn(touch.roll, a, b, touch.rolled);
	}
}

// The two pushes go over the contacts in opposite directions: a shove travels through a whole
// pile either way.
void Solver::push(float h, bool spring) {
	for (Hinge& hinge : hinges) push(hinge, h, spring);
	if (spring)
		for (size_t i = touches.size(); i-- > 0;) push(touches[i], h, spring);
	else
		for (Touch& touch : touches) push(touch, h, spring);
}

// Friction, against sliding and against turning on the spot, as far as what presses allows.
void Solver::rub(Touch& touch) {
	Mover &a = movers[touch.a], &b = movers[touch.b];
	float pressed = 0;
	for (int i = 0; i < touch.count; ++i) pressed += touch.points[i].impulse;
	float hold = touch.friction * pressed;
	float want[2];
	for (int i = 0; i < 2; ++i) want[i] = touch.slid[i] - touch.slides[i].mass * speed(touch.slides[i], touch.sides[i], a, b);
	float length = std::sqrt(want[0] * want[0] + want[1] * want[1]);
	float share = length > hold ? hold / length : 1;
	for (int i = 0; i < 2; ++i) {
		apply(touch.slides[i], touch.sides[i], a, b, want[i] * share - touch.slid[i]);
		touch.slid[i] = want[i] * share;
	}
	float most = hold * touch.arm;
	float rolled = std::clamp(touch.rolled - touch.roll.mass * glm::dot(touch.normal, b.spin - a.spin), -most, most);
	apply_turn(touch.roll, a, b, rolled - touch.rolled);
	touch.rolled = rolled;
}

void Solver::push(Touch& touch, float h, bool spring) {
	Mover &a = movers[touch.a], &b = movers[touch.b];

	if (!spring) rub(touch);
	const Spring soft(h);
	for (int i = 0; i < touch.count; ++i) {
		Touch::Point& p = touch.points[i];
		float gap = p.gap + way(p.row, touch.normal, a, b);
		float apart = gap > 0 ? -gap / h : 0;  // the speed to reach: up to each other, not further
		float firmness = 1, give = 0;
		if (spring && gap <= 0) {
			apart = std::min(std::max(0.0f, -gap - SLOP) * soft.speed, FASTEST_OUT);
			firmness = soft.firmness;
			give = soft.give;
		}
		float impulse = std::max(0.0f, p.impulse * (1 - give) - p.row.mass * firmness * (speed(p.row, touch.normal, a, b) - apart));
		apply(p.row, touch.normal, a, b, impulse - p.impulse);
		p.impulse = impulse;
		p.most = std::max(p.most, impulse);
	}
}

void Solver::push(Hinge& hinge, float h, bool spring) {
	Mover &a = movers[hinge.a], &b = movers[hinge.b];
	float share = spring ? HINGE_SHARE / h : 0;
	Vec3 turned = b.turned - a.turned;
	for (int i = 0; i < 2; ++i) {
		float off = glm::dot(hinge.sides[i], hinge.askew + turned);
		float impulse = -hinge.turns[i].mass * (glm::dot(hinge.sides[i], b.spin - a.spin) + off * share);
		apply_turn(hinge.turns[i], a, b, impulse);
		hinge.turned[i] += impulse;
	}
	Vec3 apart = hinge.apart + b.moved - a.moved + glm::cross(b.turned, hinge.arm_b) - glm::cross(a.turned, hinge.arm_a);
	Vec3 parting = b.velocity - a.velocity + glm::cross(b.spin, hinge.arm_b) - glm::cross(a.spin, hinge.arm_a);
	Vec3 impulse = -(hinge.mass * (parting + apart * share));
	a.velocity -= a.inverse_mass * impulse;
	a.spin -= a.inverse_inertia * glm::cross(hinge.arm_a, impulse);
	b.velocity += b.inverse_mass * impulse;
	b.spin += b.inverse_inertia * glm::cross(hinge.arm_b, impulse);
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
		if (touch.bounce == 0) continue;
		Mover &a = movers[touch.a], &b = movers[touch.b];
		for (int i = 0; i < touch.count; ++i) {
			Touch::Point& p = touch.points[i];
			if (p.approach > -LEAST_BOUNCE || p.most == 0) continue;
			float impulse = std::max(0.0f, p.impulse - p.row.mass * (speed(p.row, touch.normal, a, b) + touch.bounce * p.approach));
			apply(p.row, touch.normal, a, b, impulse - p.impulse);
			p.impulse = impulse;
		}
	}
}
