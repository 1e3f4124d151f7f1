#include "engine/physics/state.h"

#include "engine/base/switches.h"

namespace {

// How far off two shapes are already looked at.
constexpr float AHEAD = 0.01f;
// Closer than this two bodies count as touching.
constexpr float TOUCH = 0.005f;
// Bodies slower than this for so long fall asleep, if all that touch them are.
constexpr float STILL_SPEED = 0.06f, STILL_SPIN = 0.2f, STILL_SECONDS = 0.5f;

Quat turned_by(const Quat& from, const Vec3& by) {
	float angle = glm::length(by);
	return angle > 0 ? glm::normalize(glm::angleAxis(angle, by / angle) * from) : from;
}

Vec3 turn_between(const Quat& from, const Quat& to) {
	Quat turn = to * glm::conjugate(from);
	if (turn.w < 0) turn = -turn;
	Vec3 axis(turn.x, turn.y, turn.z);
	float sine = glm::length(axis);
	return sine > 0 ? axis * (2 * std::atan2(sine, turn.w) / sine) : Vec3(0);
}

}  // namespace

PhysicsWorld::PhysicsWorld() : state_(std::make_unique<State>()) {}
PhysicsWorld::~PhysicsWorld() = default;

double PhysicsWorld::gravity() { return BuildSettings::get("physics/gravity").real(30.0); }

Map PhysicsWorld::settings() {
	return {
		{"physics/gravity", gravity()},
		{"physics/sub_steps", Solver::SUB_STEPS},
		{"physics/still_speed", double(STILL_SPEED)},
		{"physics/still_spin", double(STILL_SPIN)},
		{"physics/still_seconds", double(STILL_SECONDS)},
		{"physics/threads", 1},
	};
}

int PhysicsWorld::awake_bodies() const {
	return static_cast<int>(std::count_if(state_->bodies.begin(), state_->bodies.end(),
	                                      [](const Body::Core* b) { return b->running && b->free() && !b->asleep; }));
}

void PhysicsWorld::step(double delta) {
	if (running_) state_->step(static_cast<float>(delta));
}

void PhysicsWorld::State::add(Body::Core& body) {
	body.world = this;
	body.running = body.node.running();
	body.index = static_cast<int>(bodies.size());
	bodies.push_back(&body);
	body.part_numbers.clear();
	number_parts(body);
	body.look_around();
	body.stirred = false;  // a newcomer wakes nobody by standing there
	newcomers_ = true;
}

void PhysicsWorld::State::number_parts(Body::Core& body) {
	while (body.part_numbers.size() < body.parts.size()) body.part_numbers.push_back(++parts_);
}

void PhysicsWorld::State::remove(Body::Core& body) {
	bool asleep = body.asleep;
	std::erase_if(contacts_, [&](const Contact& contact) {
		if (contact.a != &body && contact.b != &body) return false;
		let_go(contact);
		return true;
	});
	body.asleep = asleep;
	bodies.erase(bodies.begin() + body.index);
	for (size_t i = body.index; i < bodies.size(); ++i) bodies[i]->index = static_cast<int>(i);
	body.touching.clear();
	body.world = nullptr;
}

// A contact ends. Whoever slept on the other one has to look whether it still lies.
void PhysicsWorld::State::let_go(const Contact& contact) {
	if (!contact.touching) return;
	contact.a->wake();
	contact.b->wake();
	std::erase(contact.a->touching, &contact.b->node);
	std::erase(contact.b->touching, &contact.a->node);
}

void PhysicsWorld::State::step(float delta) {
	if (!anything_to_do()) return;
	spread(delta);
	find_pairs();
	update_contacts(delta);
	wake_groups(delta);
	fill_solver(delta);
	solver_.run(delta);
	take_results(delta);
	report();
}

bool PhysicsWorld::State::anything_to_do() {
	bool any = std::exchange(newcomers_, false);
	for (Body::Core* body : bodies) {
		if (!body->running) continue;
		body->look_around();
		any |= body->free() ? !body->asleep : body->stirred || body->going;
	}
	return any;
}

// Where every shape is, and where it may get to.
void PhysicsWorld::State::spread(float delta) {
	pieces_.clear();
	for (Body::Core* body : bodies) {
		if (!body->running) continue;
		if (body->going) {
			body->velocity = (body->next.origin - body->at) / delta;
			body->spin = turn_between(body->turn, glm::quat_cast(orthonormal(body->next.basis))) / delta;
			body->stirred |= body->velocity != Vec3(0) || body->spin != Vec3(0);
		} else if (body->moved()) {
			body->velocity = body->spin = Vec3(0);
		}
		Basis turn = glm::mat3_cast(body->turn);
		Vec3 way = body->velocity * delta;
		Vec3 ahead_low = glm::min(way, Vec3(0)) - AHEAD, ahead_high = glm::max(way, Vec3(0)) + AHEAD;
		float spin = glm::length(body->spin) * delta;
		for (size_t i = 0; i < body->parts.size(); ++i) {
			const Body::Part& part = body->parts[i];
			Piece piece{body, body->part_numbers[i], {&part.shape->solid(), body->at + turn * (part.at.origin - body->center), turn * part.at.basis}, {}, {}};
			piece.placed.bounds(piece.low, piece.high);
			float swing = spin * (glm::length(piece.placed.at - body->at) + piece.placed.solid->reach);
			piece.low += ahead_low - swing;
			piece.high += ahead_high + swing;
			pieces_.push_back(piece);
		}
	}
}

bool PhysicsWorld::State::may_meet(const Body::Core& a, const Body::Core& b) const {
	if (&a == &b || !(a.free() || b.free())) return false;
	if (!(a.mask & b.layer) && !(b.mask & a.layer)) return false;
	return std::none_of(hinges.begin(), hinges.end(), [&](const Hinge::Joint* hinge) {
		return (hinge->a == &a.node && hinge->b == &b.node) || (hinge->a == &b.node && hinge->b == &a.node);
	});
}

void PhysicsWorld::State::find_pairs() {
	// Along the longest side of the room there is least overlap.
	Vec3 low(1e9f), high(-1e9f);
	for (const Piece& p : pieces_)
		if (p.body->free()) {
			low = glm::min(low, p.low);
			high = glm::max(high, p.high);
		}
	Vec3 room = high - low;
	int axis = room.x >= room.y && room.x >= room.z ? 0 : room.z >= room.y ? 2 : 1;
	order_.resize(pieces_.size());
	for (size_t i = 0; i < pieces_.size(); ++i) order_[i] = static_cast<int>(i);
	std::sort(order_.begin(), order_.end(), [&](int a, int b) {
		return std::tie(pieces_[a].low[axis], a) < std::tie(pieces_[b].low[axis], b);
	});

	pairs_.clear();
	for (size_t i = 0; i < order_.size(); ++i) {
		const Piece& p = pieces_[order_[i]];
		for (size_t k = i + 1; k < order_.size() && pieces_[order_[k]].low[axis] <= p.high[axis]; ++k) {
			const Piece& q = pieces_[order_[k]];
			if (p.low.x > q.high.x || q.low.x > p.high.x || p.low.y > q.high.y || q.low.y > p.high.y || p.low.z > q.high.z || q.low.z > p.high.z) continue;
			if (!may_meet(*p.body, *q.body)) continue;
			auto [first, second] = p.number < q.number ? std::pair{order_[i], order_[k]} : std::pair{order_[k], order_[i]};
			pairs_.push_back({uint64_t(pieces_[first].number) << 32 | pieces_[second].number, first, second});
		}
	}
	std::sort(pairs_.begin(), pairs_.end(), [](const Pair& a, const Pair& b) { return a.key < b.key; });
}

void PhysicsWorld::State::update_contacts(float delta) {
	std::swap(contacts_, old_contacts_);
	contacts_.clear();
	size_t old = 0;
	// Bodies that are held keep what they had with each other.
	auto pass = [&](uint64_t below) {
		for (; old < old_contacts_.size() && old_contacts_[old].key < below; ++old) {
			const Contact& contact = old_contacts_[old];
			if (!contact.a->running && !contact.b->running) contacts_.push_back(contact);
			else let_go(contact);
		}
	};
	for (const Pair& pair : pairs_) {
		pass(pair.key);
		const Piece &a = pieces_[pair.a], &b = pieces_[pair.b];
		bool known = old < old_contacts_.size() && old_contacts_[old].key == pair.key;
		if (known) {
			contacts_.push_back(old_contacts_[old++]);
			if (a.body->resting() && b.body->resting()) continue;
		} else {
			contacts_.push_back({pair.key, a.body, b.body, {}});
		}
		update(contacts_.back(), a, b, delta);
		// Two that came asleep touch without ever having pushed.
		if (a.body->resting() && b.body->resting()) contacts_.back().touching = contacts_.back().manifold.lowest() < TOUCH;
	}
	pass(UINT64_MAX);
}

void PhysicsWorld::State::update(Contact& contact, const Piece& a, const Piece& b, float delta) {
	const Body::Core &ca = *a.body, &cb = *b.body;
	float reach = AHEAD + delta * (glm::length(cb.velocity - ca.velocity) + glm::length(ca.spin) * a.placed.solid->reach + glm::length(cb.spin) * b.placed.solid->reach);
	Manifold now = contact.manifold;
	if (!collide(a.placed, b.placed, reach, now)) {
		now.count = 0;
		std::fill_n(contact.pressed, 4, 0.0f);
		contact.slid = Vec3(0);
		contact.rolled = 0;
	}
	// What each point pressed stays with it; what a lost one pressed goes to the new ones.
	float pressed[4] = {0, 0, 0, 0}, lost = 0;
	int fresh = now.count;
	bool known[4] = {false, false, false, false};
	for (int i = 0; i < contact.manifold.count; ++i) {
		int same = -1;
		for (int k = 0; k < now.count; ++k)
			if (!known[k] && now.points[k].id == contact.manifold.points[i].id) same = k;
		if (same < 0) {
			lost += contact.pressed[i];
			continue;
		}
		known[same] = true;
		pressed[same] = contact.pressed[i];
		--fresh;
	}
	for (int i = 0; i < now.count; ++i) contact.pressed[i] = known[i] ? pressed[i] : lost / static_cast<float>(fresh);
	contact.manifold = now;
}

int PhysicsWorld::State::group_of(int body) {
	while (group_[body] != body) body = group_[body] = group_[group_[body]];
	return body;
}

// Bodies that touch sleep and wake together.
void PhysicsWorld::State::wake_groups(float delta) {
	group_.resize(bodies.size());
	for (size_t i = 0; i < bodies.size(); ++i) group_[i] = static_cast<int>(i);
	struct Mood {
		bool awake = false, kept_up = false;
		float still_for = 1e9f;
	};
	static thread_local std::vector<Mood> moods;
	moods.assign(bodies.size(), {});
	auto near = [&](const Contact& contact) {
		float approach = glm::dot(contact.manifold.normal, contact.a->velocity - contact.b->velocity) * delta;
		return contact.manifold.lowest() < std::max(TOUCH, approach);
	};
	std::vector<int> kept_up;
	for (const Contact& contact : contacts_) {
		if (!contact.a->running || !contact.b->running || !near(contact)) continue;
		if (contact.a->free() && contact.b->free()) group_[group_of(contact.a->index)] = group_of(contact.b->index);
		else if (!contact.a->free() && contact.a->stirred) kept_up.push_back(contact.b->index);
		else if (!contact.b->free() && contact.b->stirred) kept_up.push_back(contact.a->index);
	}
	for (const Hinge::Joint* hinge : hinges)
		if (hinge->bound && hinge->a && hinge->b && hinge->a->core().free() && hinge->b->core().free())
			group_[group_of(hinge->a->core().index)] = group_of(hinge->b->core().index);
	for (int body : kept_up) moods[group_of(body)].kept_up = true;
	for (const Body::Core* body : bodies) {
		if (!body->running || !body->free()) continue;
		Mood& mood = moods[group_of(body->index)];
		mood.awake |= !body->asleep;
		mood.kept_up |= !body->can_sleep;
		mood.still_for = std::min(mood.still_for, body->still_for);
	}
	for (Body::Core* body : bodies) {
		if (!body->running || !body->free()) continue;
		const Mood& mood = moods[group_of(body->index)];
		bool asleep = !mood.kept_up && (!mood.awake || mood.still_for >= STILL_SECONDS);
		if (asleep && !body->asleep) body->velocity = body->spin = Vec3(0);
		if (!asleep && body->asleep) body->wake();
		body->asleep = asleep;
	}
}

void PhysicsWorld::State::fill_solver(float delta) {
	(void)delta;
	solver_.movers.assign(1, {});
	solver_.touches.clear();
	solver_.hinges.clear();
	Vec3 fall(0, -gravity(), 0);
	for (Body::Core* body : bodies) {
		body->mover = 0;
		if (!body->running || (body->free() ? body->asleep : !body->going)) continue;
		body->mover = static_cast<int>(solver_.movers.size());
		Solver::Mover& mover = solver_.movers.emplace_back();
		mover.velocity = body->velocity;
		mover.spin = body->spin;
		if (!body->free()) continue;
		float lightness = static_cast<float>(1 / body->mass);
		Basis turn = glm::mat3_cast(body->turn);
		mover.inverse_mass = Vec3(lightness);
		mover.inverse_inertia = turn * body->inverse_inertia * glm::transpose(turn);
		mover.pull = fall * body->gravity_scale + (body->constant_force + body->force) * lightness;
		mover.linear_damping = static_cast<float>(body->linear_damping);
		mover.angular_damping = static_cast<float>(body->angular_damping);
		for (auto [lock, axis] : {std::pair{RigidBody::X, 0}, {RigidBody::Y, 1}, {RigidBody::Z, 2}})
			if (body->locks & lock) mover.inverse_mass[axis] = mover.velocity[axis] = mover.pull[axis] = 0;
		if (body->locks & RigidBody::TURN) {
			mover.inverse_inertia = Basis(0.0f);
			mover.spin = Vec3(0);
		}
		mover.twist = mover.inverse_inertia * body->torque;
	}
	for (Contact& contact : contacts_) {
		contact.row = -1;
		auto awake = [](const Body::Core& body) { return body.mover && body.free(); };
		if (contact.manifold.count && (awake(*contact.a) || awake(*contact.b))) add_touch(contact);
	}
	for (Hinge::Joint* hinge : hinges) add_hinge(*hinge);
}

void PhysicsWorld::State::add_touch(Contact& contact) {
	const Manifold& m = contact.manifold;
	contact.row = static_cast<int>(solver_.touches.size());
	Solver::Touch& touch = solver_.touches.emplace_back();
	touch.a = contact.a->mover;
	touch.b = contact.b->mover;
	touch.count = m.count;
	touch.normal = m.normal;
	const Solver::Mover &a = solver_.movers[touch.a], &b = solver_.movers[touch.b];

	float pressed = 0, lowest = m.lowest();
	for (int i = 0; i < m.count; ++i) {
		Solver::Touch::Point& p = touch.points[i];
		Vec3 arm_a = m.points[i].at - contact.a->at, arm_b = m.points[i].at - contact.b->at;
		p.row = solver_.row(touch.a, touch.b, arm_a, arm_b, m.normal);
		p.gap = m.points[i].gap;
		p.impulse = contact.pressed[i];
		p.most = 0;
		p.approach = glm::dot(m.normal, b.velocity - a.velocity) + glm::dot(p.row.arm_b, b.spin) - glm::dot(p.row.arm_a, a.spin);
		pressed += p.impulse;
	}

	// Friction acts in the middle of what presses, or of what will.
	Vec3 middle(0);
	float weights = 0;
	auto weight = [&](int i) { return pressed > 0 ? contact.pressed[i] : m.points[i].gap < lowest + 0.001f ? 1.0f : 0.0f; };
	for (int i = 0; i < m.count; ++i) {
		middle += m.points[i].at * weight(i);
		weights += weight(i);
	}
	middle /= weights;
	touch.arm = 0;
	for (int i = 0; i < m.count; ++i) touch.arm += glm::length(m.points[i].at - middle) * weight(i) / weights;

	Vec3 n = m.normal;
	touch.sides[0] = normalized(std::abs(n.x) < 0.57f ? Vec3(0, n.z, -n.y) : Vec3(-n.y, n.x, 0));
	touch.sides[1] = glm::cross(n, touch.sides[0]);
	for (int i = 0; i < 2; ++i) {
		touch.slides[i] = solver_.row(touch.a, touch.b, middle - contact.a->at, middle - contact.b->at, touch.sides[i]);
		touch.slid[i] = glm::dot(contact.slid, touch.sides[i]);
	}
	touch.roll = solver_.turn_row(touch.a, touch.b, n);
	touch.rolled = contact.rolled;
	touch.friction = static_cast<float>(PhysicsMaterial::friction_of(contact.a->surface, contact.b->surface));
	touch.bounce = static_cast<float>(PhysicsMaterial::bounce_of(contact.a->surface, contact.b->surface));
}

void Hinge::Joint::bind() {
	const Body::Core &ca = a->core(), &cb = b->core();
	Transform here = node.global_transform();
	Basis frame = orthonormal(here.basis), in_a = glm::mat3_cast(ca.turn), in_b = glm::mat3_cast(cb.turn);
	at_a = (here.origin - ca.at) * in_a;
	at_b = (here.origin - cb.at) * in_b;
	turn_a = glm::transpose(in_a) * frame;
	turn_b = glm::transpose(in_b) * frame;
	pushed = Vec3(0);
	turned[0] = turned[1] = 0;
	bound = true;
}

void PhysicsWorld::State::add_hinge(Hinge::Joint& joint) {
	joint.row = -1;
	if (!joint.a || !joint.b || joint.a->core().world != this || joint.b->core().world != this) {
		joint.bound = false;
		return;
	}
	if (!joint.bound) joint.bind();
	const Body::Core &a = joint.a->core(), &b = joint.b->core();
	if (!(a.free() && a.mover) && !(b.free() && b.mover)) return;
	joint.row = static_cast<int>(solver_.hinges.size());
	Solver::Hinge& hinge = solver_.hinges.emplace_back();
	hinge.a = a.mover;
	hinge.b = b.mover;
	Basis in_a = glm::mat3_cast(a.turn), in_b = glm::mat3_cast(b.turn);
	hinge.arm_a = in_a * joint.at_a;
	hinge.arm_b = in_b * joint.at_b;
	hinge.apart = b.at + hinge.arm_b - a.at - hinge.arm_a;
	Basis frame_a = in_a * joint.turn_a;
	hinge.askew = glm::cross(frame_a[2], (in_b * joint.turn_b)[2]);
	hinge.sides[0] = frame_a[0];
	hinge.sides[1] = frame_a[1];
	hinge.pushed = joint.pushed;
	for (int i = 0; i < 2; ++i) hinge.turned[i] = joint.turned[i];
	solver_.prepare(hinge);
}

void PhysicsWorld::State::take_results(float delta) {
	for (Body::Core* body : bodies) {
		body->stirred = false;
		body->force = body->torque = Vec3(0);
		if (!body->mover) continue;
		const Solver::Mover& mover = solver_.movers[body->mover];
		if (!body->free()) {
			body->arrive();
			continue;
		}
		body->velocity = mover.velocity;
		body->spin = mover.spin;
		body->at += mover.moved;
		body->turn = turned_by(body->turn, mover.turned);
		bool still = glm::dot(body->velocity, body->velocity) < STILL_SPEED * STILL_SPEED && glm::dot(body->spin, body->spin) < STILL_SPIN * STILL_SPIN;
		body->still_for = still ? body->still_for + delta : 0;
		body->show();
	}
	for (Contact& contact : contacts_) {
		if (contact.row < 0) continue;
		const Solver::Touch& touch = solver_.touches[contact.row];
		float most = 0;
		for (int i = 0; i < touch.count; ++i) {
			contact.pressed[i] = touch.points[i].impulse;
			most = std::max(most, touch.points[i].most);
		}
		contact.slid = touch.sides[0] * touch.slid[0] + touch.sides[1] * touch.slid[1];
		contact.rolled = touch.rolled;
		contact.touching = most > 0 || (contact.touching && contact.manifold.lowest() < TOUCH);
	}
	for (Hinge::Joint* joint : hinges) {
		if (joint->row < 0) continue;
		const Solver::Hinge& hinge = solver_.hinges[joint->row];
		joint->pushed = hinge.pushed;
		for (int i = 0; i < 2; ++i) joint->turned[i] = hinge.turned[i];
	}
}

// Tells who began to touch whom. Listeners may add and free bodies.
void PhysicsWorld::State::report() {
	std::vector<std::pair<Ref<Body>, Ref<Body>>> news;
	static thread_local std::vector<std::vector<Body*>> now;
	now.resize(bodies.size());
	for (auto& list : now) list.clear();
	for (const Contact& contact : contacts_) {
		if (!contact.touching) continue;
		auto note = [&](Body::Core& self, Body::Core& other) {
			if (!self.report_most) return;
			auto& list = now[self.index];
			if (std::find(list.begin(), list.end(), &other.node) == list.end()) list.push_back(&other.node);
		};
		note(*contact.a, *contact.b);
		note(*contact.b, *contact.a);
	}
	for (Body::Core* body : bodies) {
		if (!body->report_most) {
			body->touching.clear();
			continue;
		}
		const auto& list = now[body->index];
		std::erase_if(body->touching, [&](const Ref<Body>& was) { return std::find(list.begin(), list.end(), was.get()) == list.end(); });
		for (Body* other : list) {
			if (static_cast<int>(body->touching.size()) >= body->report_most) break;
			if (std::find(body->touching.begin(), body->touching.end(), other) != body->touching.end()) continue;
			body->touching.push_back(other);
			news.emplace_back(&body->node, other);
		}
	}
	for (const auto& [self, other] : news)
		if (self && other) self->touched.emit(*other);
}

const std::vector<PhysicsWorld::State::Piece>& PhysicsWorld::State::pieces() {
	for (Body::Core* body : bodies) body->look_around();
	spread(0);
	return pieces_;
}
