#include "engine/physics/quad.h"

namespace {

// Overlaps spring back so many times a second, damped so many times beyond the point where they
// would still swing. Stiffer springs shake high stacks, softer ones let them sink.
constexpr float SPRING_RATE = 180, SPRING_DAMPING = 2;
// How much of a hinge's error goes in a short step.
constexpr float HINGE_SHARE = 0.2f;

Basis inverse_inertia(const Solver::Mover& m) {
	return {three(m.inverse_inertia[0]), three(m.inverse_inertia[1]), three(m.inverse_inertia[2])};
}

// Pushes b, and a the opposite way.
void shove(Solver::Mover& a, Solver::Mover& b, Solver::Motion Solver::Mover::* what, const Vec3& push, const Vec3& turn_a,
           const Vec3& turn_b) {
	(a.*what).straight -= a.inverse_mass * four(push);
	(a.*what).turn -= four(inverse_inertia(a) * turn_a);
	(b.*what).straight += b.inverse_mass * four(push);
	(b.*what).turn += four(inverse_inertia(b) * turn_b);
}

// How far apart the two ends of a hinge got, or how fast they part.
Vec3 parting(const Solver::Hinge& hinge, const Solver::Motion& a, const Solver::Motion& b) {
	return three(b.straight - a.straight) + glm::cross(three(b.turn), hinge.arm_b) - glm::cross(three(a.turn), hinge.arm_a);
}

}  // namespace

Solver::Solver() = default;
Solver::~Solver() = default;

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
	for (Mover& m : movers) {
		m.way = {};
		m.loose = m.speed;
	}
	line_up();
	for (Quad& quad : quads_) {
		quad.prepare(movers, touches);
		quad.look(movers, soft, h);
	}
	for (Hinge& hinge : hinges) prepare(hinge);
	for (int i = 0; i < STEPS; ++i) {
		pull(h);
		for (Hinge& hinge : hinges) push(hinge, HINGE_SHARE / h);
		for (size_t k = quads_.size(); k-- > 0;) quads_[k].push(movers, soft);
		move(h);
		for (Hinge& hinge : hinges) push(hinge, 0);
		for (Quad& quad : quads_) {
			quad.look(movers, soft, h);
			quad.rub_and_push(movers, hard);
		}
	}
	for (Quad& quad : quads_) {
		quad.bounce_off(movers);
		quad.finish(touches);
	}
	for (Hinge& hinge : hinges) finish(hinge);
	for (Mover& m : movers) hold_speed(m);
}

// Every contact comes into the first quad with room behind all those that push its bodies. So they
// take their turns as if they came one by one.
void Solver::line_up() {
	quads_.clear();
	next_quad_.assign(movers.size(), 0);
	for (size_t i = 0; i < touches.size(); ++i) {
		const Touch& touch = touches[i];
		if (!touch.count) continue;
		size_t k = std::max(next_quad_[touch.a], next_quad_[touch.b]);
		while (k < quads_.size() && !quads_[k].has_room(touch)) ++k;
		if (k == quads_.size()) quads_.emplace_back();
		quads_[k].add(touch, static_cast<int>(i));
		for (int body : {touch.a, touch.b})
			if (!movers[body].fixed) next_quad_[body] = static_cast<int>(k) + 1;
	}
}

void Solver::prepare(Hinge& hinge) {
	Mover &a = movers[hinge.a], &b = movers[hinge.b];
	auto crossing = [](const Vec3& v) { return Basis(Vec3(0, v.z, -v.y), Vec3(-v.z, 0, v.x), Vec3(v.y, -v.x, 0)); };
	Vec3 straight = three(a.inverse_mass + b.inverse_mass);
	Basis give(Vec3(straight.x, 0, 0), Vec3(0, straight.y, 0), Vec3(0, 0, straight.z));
	Basis arm_a = crossing(hinge.arm_a), arm_b = crossing(hinge.arm_b);
	give -= arm_a * inverse_inertia(a) * arm_a + arm_b * inverse_inertia(b) * arm_b;
	hinge.mass = glm::determinant(give) > 0 ? glm::inverse(give) : Basis(0.0f);
	for (int i = 0; i < 2; ++i) {
		float turn = glm::dot(hinge.across[i], (inverse_inertia(a) + inverse_inertia(b)) * hinge.across[i]);
		hinge.turn_mass[i] = turn > 0 ? 1 / turn : 0;
	}
	const Vec3& pushed = hinge.pushed;
	shove(a, b, &Mover::loose, -pushed, -glm::cross(hinge.arm_a, pushed) - hinge.turned, -glm::cross(hinge.arm_b, pushed) - hinge.turned);
}

// Forces act, and what contacts and hinges did in the last short step they do again.
void Solver::pull(float h) {
	for (Mover& m : movers) {
		Motion held{m.speed.straight - m.loose.straight, m.speed.turn - m.loose.turn};
		m.loose.straight = (m.speed.straight + m.pull.straight * h) / (1 + m.linear_damping * h);
		m.loose.turn = (m.speed.turn + m.pull.turn * h) / (1 + m.angular_damping * h);
		m.speed = {m.loose.straight + held.straight, m.loose.turn + held.turn};
	}
}

void Solver::push(Hinge& hinge, float share) {
	Mover &a = movers[hinge.a], &b = movers[hinge.b];
	Vec3 askew = hinge.askew + three(b.way.turn - a.way.turn), spin = three(b.speed.turn - a.speed.turn), turn(0);
	for (int i = 0; i < 2; ++i) turn -= hinge.across[i] * (hinge.turn_mass[i] * glm::dot(hinge.across[i], spin + askew * share));
	shove(a, b, &Mover::speed, Vec3(0), turn, turn);
	hinge.turned += turn;

	Vec3 apart = hinge.apart + parting(hinge, a.way, b.way);
	Vec3 push = -(hinge.mass * (parting(hinge, a.speed, b.speed) + apart * share));
	shove(a, b, &Mover::speed, push, glm::cross(hinge.arm_a, push), glm::cross(hinge.arm_b, push));
	hinge.pushed += push;
}

void Solver::move(float h) {
	for (Mover& m : movers) {
		hold_speed(m);
		m.way.straight += m.speed.straight * h;
		m.way.turn += m.speed.turn * h;
	}
}

void Solver::hold_speed(Mover& m) const {
	Four squares = m.speed.straight * m.speed.straight;
	float square = squares[0] + squares[1] + squares[2];
	if (m.fixed || square <= top_speed * top_speed) return;
	Four too_much = m.speed.straight * (1 - top_speed / std::sqrt(square));
	m.speed.straight -= too_much;
	m.loose.straight -= too_much;  // what pushes it stays the same
}

void Solver::finish(Hinge& hinge) const {
	const Mover &a = movers[hinge.a], &b = movers[hinge.b];
	hinge.apart += parting(hinge, a.way, b.way);
	hinge.askew += three(b.way.turn - a.way.turn);
}
