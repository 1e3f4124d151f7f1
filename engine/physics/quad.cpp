#include "engine/physics/quad.h"

namespace {

// What contacts leave alone, so that bodies at rest keep touching.
constexpr float SLOP = 0.0003f;
// Nothing flies apart faster than this because of an overlap.
constexpr float FASTEST_OUT = 3.0f;
// How far ahead of the touching point a rolling body is held back. Without it, coins that stand on
// two points would rock there for ever.
constexpr float ROLLING = 0.005f;
// Slower hits don't bounce.
constexpr float LEAST_BOUNCE = 1.0f;
// Points that stand so much wider open than the lowest one will still press with it.
constexpr float LEVEL = 0.001f;

constexpr Four NONE{};
constexpr float TINY = 1e-20f, FAR = 1e3f;
// Less than this is nothing but rounding; the mass to it could be endless.
constexpr float LEAST_ANSWER = 1e-12f;

// Locked bodies don't answer a push at all.
Four moved_by(Four answer) { return answer > LEAST_ANSWER ? 1 / answer : NONE; }
Four3 turned(const Four3 (&inertia)[3], const Four3& by) { return inertia[0] * by.x + inertia[1] * by.y + inertia[2] * by.z; }
Four3 length_one(const Four3& v) { return v * (1 / most(root(dot(v, v)), all(TINY))); }

}  // namespace

void Solver::Quad::add(const Touch& touch, int number) {
	touches[lanes] = number;
	a[lanes] = touch.a;
	b[lanes] = touch.b;
	count = std::max(count, touch.count);
	++lanes;
}

Solver::Quad::Motions Solver::Quad::get(const std::vector<Mover>& movers, Motion Mover::* what) const {
	auto lanes = [&](const int (&who)[4], Four Motion::* part) {
		auto one = [&](int lane) { return (movers[who[lane]].*what).*part; };
		return side_by_side(one(0), one(1), one(2), one(3));
	};
	return {lanes(a, &Motion::straight), lanes(a, &Motion::turn), lanes(b, &Motion::straight), lanes(b, &Motion::turn)};
}

// Several lanes may have the same body that nothing pushes; they all put back what it had.
void Solver::Quad::put(std::vector<Mover>& movers, Motion Mover::* what, const Motions& motions) const {
	auto lanes = [&](const int (&who)[4], Four Motion::* part, const Four3& values) {
		auto one = [&](int lane) -> Four& { return (movers[who[lane]].*what).*part; };
		one_by_one(values, one(0), one(1), one(2), one(3));
	};
	lanes(a, &Motion::straight, motions.straight_a);
	lanes(a, &Motion::turn, motions.turn_a);
	lanes(b, &Motion::straight, motions.straight_b);
	lanes(b, &Motion::turn, motions.turn_b);
}

// How fast the bodies part at a point, or how far they did.
Four Solver::Quad::parting(const Motions& m, const Point& p) const {
	return dot(normal, m.straight_b - m.straight_a) + dot(p.arm_b, m.turn_b) - dot(p.arm_a, m.turn_a);
}

// Pushes the second bodies, and the first ones the opposite way.
void Solver::Quad::shove(Motions& m, const Four3& push, const Four3& turn_a, const Four3& turn_b) const {
	m.straight_a -= inverse_mass_a * push;
	m.straight_b += inverse_mass_b * push;
	m.turn_a -= turned(inverse_inertia_a, turn_a);
	m.turn_b += turned(inverse_inertia_b, turn_b);
}

void Solver::Quad::prepare(std::vector<Mover>& movers, const std::vector<Touch>& all) {
	fill(movers, all);
	find_middle();
	Motions speeds = get(movers, &Mover::speed), loose = get(movers, &Mover::loose);
	prepare_points(speeds);
	prepare_friction(speeds);
	lean(loose);
	put(movers, &Mover::loose, loose);
}

void Solver::Quad::fill(const std::vector<Mover>& movers, const std::vector<Touch>& all_touches) {
	for (Point& p : points) p.gap = all(FAR);
	for (int lane = 0; lane < lanes; ++lane) {
		const Touch& touch = all_touches[touches[lane]];
		normal.set(lane, touch.normal);
		friction[lane] = touch.friction;
		bounce[lane] = touch.bounce;
		sides[0].set(lane, touch.slid);
		rubbed[2][lane] = touch.turned;
		for (int i = 0; i < touch.count; ++i) {
			points[i].arm_a.set(lane, touch.points[i].from_a);
			points[i].arm_b.set(lane, touch.points[i].from_b);
			points[i].gap[lane] = touch.points[i].gap;
			points[i].pressed[lane] = touch.points[i].pressed;
		}
	}
	auto each = [&](const int (&who)[4], auto&& of) {
		return side_by_side(of(movers[who[0]]), of(movers[who[1]]), of(movers[who[2]]), of(movers[who[3]]));
	};
	auto mass = [](const Mover& m) { return m.inverse_mass; };
	inverse_mass_a = each(a, mass);
	inverse_mass_b = each(b, mass);
	for (int i = 0; i < 3; ++i) {
		auto column = [i](const Mover& m) { return m.inverse_inertia[i]; };
		inverse_inertia_a[i] = each(a, column);
		inverse_inertia_b[i] = each(b, column);
	}
}

// The middle of what presses, or of what will.
void Solver::Quad::find_middle() {
	Four pressed = NONE, lowest = all(FAR), weight[4], weights = NONE;
	for (int i = 0; i < count; ++i) {
		pressed += points[i].pressed;
		lowest = least(lowest, points[i].gap);
	}
	for (int i = 0; i < count; ++i) {
		Four next = points[i].gap <= lowest + LEVEL ? all(1) : NONE;
		weight[i] = pressed > 0 ? points[i].pressed : next;
		weights += weight[i];
	}
	for (int i = 0; i < count; ++i) {
		weight[i] /= most(weights, all(TINY));
		middle_a += points[i].arm_a * weight[i];
		middle_b += points[i].arm_b * weight[i];
	}
	for (int i = 0; i < count; ++i) {
		Four3 off = points[i].arm_a - middle_a;
		arm += root(dot(off, off)) * weight[i];
	}
}

void Solver::Quad::prepare_points(const Motions& speeds) {
	Four straight = dot(normal, (inverse_mass_a + inverse_mass_b) * normal);
	for (int i = 0; i < count; ++i) {
		Point& p = points[i];
		p.arm_a = cross(p.arm_a, normal);
		p.arm_b = cross(p.arm_b, normal);
		p.turn_a = turned(inverse_inertia_a, p.arm_a);
		p.turn_b = turned(inverse_inertia_b, p.arm_b);
		p.mass = moved_by(straight + dot(p.arm_a, p.turn_a) + dot(p.arm_b, p.turn_b));
		p.approach = parting(speeds, p);
	}
}

void Solver::Quad::prepare_friction(const Motions& speeds) {
	const Four3 &n = normal, slid = sides[0], spin = speeds.turn_b - speeds.turn_a;
	auto along_x = n.x * n.x > 0.33f;  // then z is surely aside
	sides[0] = length_one({along_x ? -n.y : NONE, along_x ? n.x : n.z, along_x ? NONE : -n.y});
	sides[1] = cross(n, sides[0]);
	axis = length_one(spin - n * dot(n, spin));
	for (int i = 0; i < 2; ++i) {
		Four3 arm_a = cross(middle_a, sides[i]), arm_b = cross(middle_b, sides[i]);
		rubbed[i] = dot(slid, sides[i]);
		rub_mass[i] = moved_by(dot(sides[i], (inverse_mass_a + inverse_mass_b) * sides[i]) +
		                       dot(arm_a, turned(inverse_inertia_a, arm_a)) + dot(arm_b, turned(inverse_inertia_b, arm_b)));
	}
	auto turn_mass = [&](const Four3& about) {
		return moved_by(dot(about, turned(inverse_inertia_a, about) + turned(inverse_inertia_b, about)));
	};
	rub_mass[2] = turn_mass(n);
	rub_mass[3] = turn_mass(axis);
}

// Takes from the bodies' speeds what the contacts will have pushed.
void Solver::Quad::lean(Motions& loose) const {
	Four3 push = sides[0] * rubbed[0] + sides[1] * rubbed[1], twist = normal * rubbed[2];
	Four3 turn_a = cross(middle_a, push) + twist, turn_b = cross(middle_b, push) + twist;
	for (int i = 0; i < count; ++i) {
		push += normal * points[i].pressed;
		turn_a += points[i].arm_a * points[i].pressed;
		turn_b += points[i].arm_b * points[i].pressed;
	}
	shove(loose, push * all(-1), turn_a * all(-1), turn_b * all(-1));
}

// The bodies shall come up to each other and no further, or out of each other.
void Solver::Quad::look(const std::vector<Mover>& movers, const Spring& spring, float h) {
	Motions ways = get(movers, &Mover::way);
	for (int i = 0; i < count; ++i) {
		Point& p = points[i];
		p.gap_now = p.gap + parting(ways, p);
		p.apart = least(most(-p.gap_now - SLOP, NONE) * spring.speed, all(FASTEST_OUT)) - most(p.gap_now, NONE) * (1 / h);
	}
}

void Solver::Quad::push(std::vector<Mover>& movers, const Spring& spring) {
	Motions speeds = get(movers, &Mover::speed);
	if (press(speeds, spring)) put(movers, &Mover::speed, speeds);  // a third of all contacts are only close
}

void Solver::Quad::rub_and_push(std::vector<Mover>& movers, const Spring& spring) {
	Motions speeds = get(movers, &Mover::speed);
	bool rubs = rub(speeds), presses = press(speeds, spring);
	if (rubs || presses) put(movers, &Mover::speed, speeds);
}

// Point by point, each with the speeds that the one before left.
bool Solver::Quad::press(Motions& m, const Spring& spring) {
	const Four3 moves_a = inverse_mass_a * normal, moves_b = inverse_mass_b * normal, moves = moves_a + moves_b;
	Four3 straight = m.straight_b - m.straight_a;
	Four all_more = NONE;
	auto changed = NONE != NONE;
	for (int i = 0; i < count; ++i) {
		Point& p = points[i];
		Four apart = least(p.apart, all(spring.speed)), firmness = apart < 0 ? all(1) : all(spring.firmness);
		Four speed = dot(p.arm_b, m.turn_b) - dot(p.arm_a, m.turn_a) + dot(normal, straight);
		Four pressed = most(firmness * (p.pressed + p.mass * apart) - firmness * p.mass * speed, NONE), more = pressed - p.pressed;
		changed |= more != 0;
		p.pressed = pressed;
		p.most_pressed = most(p.most_pressed, pressed);
		all_more += more;
		straight += moves * more;
		m.turn_a -= p.turn_a * more;
		m.turn_b += p.turn_b * more;
	}
	m.straight_a -= moves_a * all_more;
	m.straight_b += moves_b * all_more;
	return any(changed);
}

// Friction, against sliding, turning on the spot and rolling, as far as what presses allows.
bool Solver::Quad::rub(Motions& m) {
	Four pressed = NONE;
	for (int i = 0; i < count; ++i) pressed += points[i].pressed;
	if (!any((pressed != 0) | (rubbed[0] != 0) | (rubbed[1] != 0) | (rubbed[2] != 0) | (rubbed[3] != 0))) return false;
	Four3 sliding = m.straight_b + cross(m.turn_b, middle_b) - m.straight_a - cross(m.turn_a, middle_a);
	Four3 turning = m.turn_b - m.turn_a;
	Four x = rubbed[0] - rub_mass[0] * dot(sides[0], sliding), y = rubbed[1] - rub_mass[1] * dot(sides[1], sliding);
	Four turn = rubbed[2] - rub_mass[2] * dot(normal, turning), roll = rubbed[3] - rub_mass[3] * dot(axis, turning);

	Four hold = friction * pressed, most_turn = hold * arm, most_roll = pressed * ROLLING;
	Four share = hold / most(most(root(x * x + y * y), hold), all(TINY));
	Four now[4] = {x * share, y * share, least(most(turn, -most_turn), most_turn), least(most(roll, -most_roll), most_roll)};
	Four3 push = sides[0] * (now[0] - rubbed[0]) + sides[1] * (now[1] - rubbed[1]);
	Four3 twist = normal * (now[2] - rubbed[2]) + axis * (now[3] - rubbed[3]);
	shove(m, push, cross(middle_a, push) + twist, cross(middle_b, push) + twist);
	std::copy(now, now + 4, rubbed);
	return true;
}

void Solver::Quad::bounce_off(std::vector<Mover>& movers) {
	Motions speeds = get(movers, &Mover::speed);
	bool any_bounce = false;
	for (int i = 0; i < count; ++i) {
		Point& p = points[i];
		auto bounces = (p.most_pressed > 0) & (p.approach < -LEAST_BOUNCE) & (bounce > 0);
		if (!any(bounces)) continue;
		any_bounce = true;
		Four missing = parting(speeds, p) + bounce * p.approach;
		Four more = bounces ? most(-p.pressed, -p.mass * missing) : NONE;
		p.pressed += more;
		shove(speeds, normal * more, p.arm_a * more, p.arm_b * more);
	}
	if (any_bounce) put(movers, &Mover::speed, speeds);
}

void Solver::Quad::finish(std::vector<Touch>& all_touches) const {
	Four3 slid = sides[0] * rubbed[0] + sides[1] * rubbed[1];
	for (int lane = 0; lane < lanes; ++lane) {
		Touch& touch = all_touches[touches[lane]];
		for (int i = 0; i < touch.count; ++i) {
			touch.points[i].gap = points[i].gap_now[lane];
			touch.points[i].pressed = points[i].pressed[lane];
			touch.touched |= points[i].most_pressed[lane] > 0;
		}
		touch.slid = slid.get(lane);
		touch.turned = rubbed[2][lane];
	}
}
