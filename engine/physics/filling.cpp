/*
 * Bodies become movers, contacts become touches and hinges become rows, linked by the indices kept
 * in mover and row. Movers are filled first, because touches and hinges copy those indices.
 * Halfway through the step, look_again carries the movers' state back to the bodies and renews the
 * touches of fast pairs in place.
 */
#include "engine/physics/state.h"

// What the solver is told of bodies, contacts and hinges.

namespace {

// Two that move this far against each other in half a step may touch elsewhere by then.
constexpr float ELSEWHERE = 0.04f;

bool awake(const Body::Core& body) { return body.mover && body.free(); }

}  // namespace

void PhysicsWorld::State::fill_solver() {
	// Mover 0 stands for whatever the solver doesn't move, so an index of 0 also serves as "no
	// mover" in the tests below.
	solver_.movers.assign(1, {});
	solver_.touches.clear();
	solver_.hinges.clear();
	Vec3 fall(0, -gravity(), 0);
	for (Body::Core* body : bodies) {
		body->mover = 0;
		if (!body->running || (body->free() ? body->asleep : !body->going)) continue;
		body->mover = static_cast<int>(solver_.movers.size());
		Solver::Mover& mover = solver_.movers.emplace_back();
		mover.speed.straight = four(body->velocity);
		mover.speed.turn = four(body->spin);
		if (!body->free()) continue;
		mover.fixed = false;
		float lightness = static_cast<float>(1 / body->mass);
		Basis turn = glm::mat3_cast(body->turn);
		// The inverse inertia is kept in the body's frame and turned into the world's here. All
		// zeros mean that no torque can turn the body.
		Basis inertia = body->locks & RigidBody::TURN ? Basis(0.0f) : turn * body->inverse_inertia * glm::transpose(turn);
		if (body->locks & RigidBody::TURN) mover.speed.turn = Four{};
		for (int i = 0; i < 3; ++i) mover.inverse_inertia[i] = four(inertia[i]);
		mover.inverse_mass = four(Vec3(lightness));
		// Pulls are accelerations: a force of 10 on a mass of 2 adds 5. Gravity is not divided by
		// the mass.
		mover.pull.straight = four(fall * body->gravity_scale + (body->constant_force + body->force) * lightness);
		mover.pull.turn = four(inertia * body->torque);
		mover.linear_damping = static_cast<float>(body->linear_damping);
		mover.angular_damping = static_cast<float>(body->angular_damping);
		for (auto [lock, axis] : {std::pair{RigidBody::X, 0}, {RigidBody::Y, 1}, {RigidBody::Z, 2}})
			if (body->locks & lock) mover.inverse_mass[axis] = mover.speed.straight[axis] = mover.pull.straight[axis] = 0;
	}
	for (Contact& contact : contacts_)
		if (contact.manifold.count && (awake(*contact.a) || awake(*contact.b))) add_touch(contact);
	for (Hinge::Joint* hinge : hinges) add_hinge(*hinge);
}

void PhysicsWorld::State::add_touch(Contact& contact) {
	const Manifold& m = contact.manifold;
	// A contact that already has a row is written over in place, so look_again doesn't add it
	// twice.
	if (contact.row < 0) {
		contact.row = static_cast<int>(solver_.touches.size());
		solver_.touches.emplace_back();
	}
	Solver::Touch& touch = solver_.touches[contact.row];
	touch.a = contact.a->mover;
	touch.b = contact.b->mover;
	touch.count = m.count;
	for (int i = 0; i < m.count; ++i)
		touch.points[i] = {m.points[i].at - contact.a->at, m.points[i].at - contact.b->at, m.points[i].gap, contact.pressed[i]};
	touch.normal = m.normal;
	touch.slid = contact.slid;
	touch.turned = contact.turned;
	touch.friction = static_cast<float>(PhysicsMaterial::friction_of(contact.a->surface, contact.b->surface));
	touch.bounce = static_cast<float>(PhysicsMaterial::bounce_of(contact.a->surface, contact.b->surface));
}

void PhysicsWorld::State::add_hinge(Hinge::Joint& joint) {
	joint.row = -1;
	// Binding waits until both bodies are in this world, and is tried again at each filling until
	// then.
	if (!joint.bound) {
		if (!joint.a || !joint.b || joint.a->core().world != this || joint.b->core().world != this) return;
		joint.bind();
	}
	const Body::Core &a = joint.a->core(), &b = joint.b->core();
	if (!(a.free() && a.mover) && !(b.free() && b.mover)) return;
	joint.row = static_cast<int>(solver_.hinges.size());
	Solver::Hinge& hinge = solver_.hinges.emplace_back();
	hinge.a = a.mover;
	hinge.b = b.mover;
	Basis in_a = glm::mat3_cast(a.turn), in_b = glm::mat3_cast(b.turn);
	hinge.arm_a = in_a * joint.at_a;
	hinge.arm_b = in_b * joint.at_b;
	// Both errors are zero when the hinge fits: apart is the way between the two anchor points,
	// and askew is as long as the sine of the angle between the axes, about 0.1 for 0.1 radians.
	hinge.apart = b.at + hinge.arm_b - a.at - hinge.arm_a;
	Basis frame_a = in_a * joint.turn_a;
	hinge.askew = glm::cross(frame_a[2], (in_b * joint.turn_b)[2]);
	for (int i = 0; i < 2; ++i) hinge.across[i] = frame_a[i];
	hinge.pushed = joint.pushed;
	hinge.turned = joint.turned;
}

// Halfway, pairs that pass each other fast meet at other points than it seemed.
void PhysicsWorld::State::look_again(float delta) {
	for (Body::Core* body : bodies)
		if (body->mover) body->follow(solver_.movers[body->mover]);
	for (Piece& piece : pieces_) {
		if (!piece.body->mover) continue;
		place(piece);
		look_ahead(piece, delta);
	}
	for (Contact& contact : contacts_) {
		// Contacts kept between held bodies may carry piece indices of an earlier step. They have
		// no awake body and are passed over before pieces_ is read.
		if (!(awake(*contact.a) || awake(*contact.b))) continue;
		const Piece &a = pieces_[contact.piece_a], &b = pieces_[contact.piece_b];
		Approach now = approach(a, b);
		if (glm::length(now.way) + now.swing < ELSEWHERE) continue;
		// This comes before update, which hands the contact's pressed values on to the new points;
		// add_touch then writes them into the row.
		if (contact.row >= 0) take(contact, solver_.touches[contact.row]);
		update(contact, a, b);
		if (contact.manifold.count) add_touch(contact);
		else if (contact.row >= 0) solver_.touches[contact.row].part();
	}
}
