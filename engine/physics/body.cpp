/*
 * Keeps a physics body's node, placed by its origin, in step with its Core, placed by its centre
 * of mass. Setters write into the Core and wake or stir it where the change calls for that. A node
 * that the game moves reaches the Core through put and stand; the solver's motion enters through
 * Core::follow, and Body::follow writes a new place to the node. Changes that pass the setters by,
 * such as a resized shape or a moved parent, are found by notice_changes.
 */
#include "engine/physics/state.h"

double PhysicsMaterial::friction_of(const PhysicsMaterial& a, const PhysicsMaterial& b) {
	// Two rough materials take the greater friction, two plain ones the lesser; a single rough one
	// decides alone. So 0.2 and 0.8 give 0.8 if both are rough, 0.2 if neither is.
	if (a.rough == b.rough) return a.rough ? std::max(a.friction, b.friction) : std::min(a.friction, b.friction);
	return a.rough ? a.friction : b.friction;
}

double PhysicsMaterial::bounce_of(const PhysicsMaterial& a, const PhysicsMaterial& b) {
	// An absorbent material takes its bounce away from the other's: 0.8 against an absorbent 0.5
	// leaves 0.3. Two plain ones of these values add up to 1.3 and are held at 1.
	return clamped((a.absorbent ? -a.bounce : a.bounce) + (b.absorbent ? -b.bounce : b.bounce), 0, 1);
}

Body::Body(Motion motion, std::string name) : Spatial(std::move(name)), core_(std::make_unique<Core>(*this, motion)) {}

Body::~Body() = default;

void Body::enter() {
	Spatial::enter();
	// Remembered across put and add, so that a body put to sleep before it entered the tree is
	// still asleep afterwards.
	bool asleep = core_->asleep;
	core_->put(global_transform());
	PhysicsWorld::of(*tree()).state().add(*core_);
	core_->asleep = asleep;
}

void Body::leave() {
	if (core_->world) core_->world->remove(*core_);
	Spatial::leave();
}

void Body::running_changed() {
	core_->running = running();
	if (core_->world) core_->world->changed = true;
}

void Body::add_shape(ShapeRef shape, const Transform& at, std::string name) {
	// Must come before the shape is moved from in the next line. part_sizes runs parallel to
	// parts, and notice_changes compares the two by index.
	core_->part_sizes.push_back(shape->size());
	core_->parts.push_back({std::move(shape), at, std::move(name)});
	core_->weigh();
	if (core_->world) core_->world->number_parts(*core_);
}

void Body::remove_shapes() {
	core_->parts.clear();
	core_->part_sizes.clear();
	core_->part_numbers.clear();
	core_->weigh();
}

const std::vector<Body::Part>& Body::shapes() const { return core_->parts; }

void Body::set_material(PhysicsMaterialRef material) { core_->material = std::move(material); }
const PhysicsMaterialRef& Body::material() const { return core_->material; }

void Body::set_layer(uint32_t bits) {
	// Only a real change stirs the body, so setting the same bits every frame costs it no rest.
	if (std::exchange(core_->layer, bits) != bits) core_->stir();
}
void Body::set_mask(uint32_t bits) {
	if (std::exchange(core_->mask, bits) != bits) core_->stir();
}
uint32_t Body::layer() const { return core_->layer; }
uint32_t Body::mask() const { return core_->mask; }

void Body::report_contacts(int most) { core_->report_most = most; }
int Body::reported_contacts() const { return core_->report_most; }
std::vector<Ref<Body>> Body::touching() const { return core_->touching; }

void Body::set_transform(const Transform& to) {
	if (to == transform()) return;
	Spatial::set_transform(to);
	// Outside the tree the Core can wait, since enter puts it in place.
	if (in_tree()) core_->put(global_transform());
}

// The solver moved it.
void Body::follow(const Transform& global) {
	const Spatial* above = above_of_kind<Spatial>();
	Transform frame = above ? above->global_transform() : Transform();
	// Turns the global place into one relative to the parent: with the parent at x = 10, a global
	// x of 12 becomes 2. It avoids set_transform, which would put the Core anew and stir it.
	place(frame == Transform() ? global : frame.inverse() * global);
}

void MovedBody::move_to_next(const Transform& global) {
	// Only noted here; Core::arrive carries it out. A put before then clears going and so drops
	// the move.
	core_->next = global;
	core_->going = true;
}

void RigidBody::set_mass(double mass) {
	constexpr double LEAST = 1e-4;  // nothing would fly off at a touch
	core_->mass = std::max(LEAST, mass);
	core_->weigh();
}
double RigidBody::mass() const { return core_->mass; }

void RigidBody::set_center_of_mass(const Vec3& at) {
	// Keeps weigh from replacing the given centre with the one it works out from the shapes.
	core_->own_center = true;
	core_->center = at;
	core_->weigh();
}
void RigidBody::reset_center_of_mass() {
	core_->own_center = false;
	core_->weigh();
}
Vec3 RigidBody::center_of_mass() const { return core_->center; }

void RigidBody::set_velocity(const Vec3& velocity) {
	core_->velocity = velocity;
	if (velocity != Vec3(0)) core_->wake();
}
void RigidBody::set_spin(const Vec3& spin) {
	core_->spin = spin;
	if (spin != Vec3(0)) core_->wake();
}
Vec3 RigidBody::velocity() const { return core_->velocity; }
Vec3 RigidBody::spin() const { return core_->spin; }

void RigidBody::set_damping(double linear, double angular) {
	core_->linear_damping = linear;
	core_->angular_damping = angular;
}
double RigidBody::linear_damping() const { return core_->linear_damping; }
double RigidBody::angular_damping() const { return core_->angular_damping; }
void RigidBody::set_gravity_scale(double scale) {
	if (std::exchange(core_->gravity_scale, scale) != scale) core_->wake();
}
double RigidBody::gravity_scale() const { return core_->gravity_scale; }

void RigidBody::set_constant_force(const Vec3& force) { core_->constant_force = force; }
const Vec3& RigidBody::constant_force() const { return core_->constant_force; }

void RigidBody::apply_force(const Vec3& force) {
	core_->force += force;
	core_->wake();
}
void RigidBody::apply_torque(const Vec3& torque) {
	core_->torque += torque;
	core_->wake();
}
void RigidBody::apply_impulse(const Vec3& impulse) {
	core_->velocity += impulse / core_->mass;
	core_->wake();
}
void RigidBody::apply_impulse(const Vec3& impulse, const Vec3& global_point) {
	Basis turn = glm::mat3_cast(core_->turn);
	// The lever runs from the centre of mass, so an impulse through it adds no spin. A vector
	// times turn is multiplied by the transpose, which takes it into the body's own axes, where
	// inverse_inertia holds; turn then brings the result back.
	core_->spin += turn * core_->inverse_inertia * (glm::cross(global_point - core_->at, impulse) * turn);
	apply_impulse(impulse);
}

void RigidBody::lock(int which, bool on) {
	int now = on ? core_->locks | which : core_->locks & ~which;
	// Wakes only if a lock was released: going from 3 to 2 leaves bit 1 in the old value and not
	// in the new. Adding locks leaves nothing and lets the body sleep.
	if (std::exchange(core_->locks, now) & ~now) core_->wake();
}
bool RigidBody::locked(Lock which) const { return core_->locks & which; }

void RigidBody::set_asleep(bool asleep) {
	if (!asleep) return core_->wake();
	core_->asleep = true;
	core_->velocity = core_->spin = Vec3(0);
}
bool RigidBody::asleep() const { return core_->asleep; }
void RigidBody::set_can_sleep(bool can) {
	core_->can_sleep = can;
	if (!can) core_->wake();
}
bool RigidBody::can_sleep() const { return core_->can_sleep; }

void RigidBody::set_frozen(bool frozen) {
	if (frozen == core_->frozen) return;
	core_->frozen = frozen;
	// Cleared both ways, so a body that is thawed starts from rest.
	core_->velocity = core_->spin = Vec3(0);
	core_->stir();
}
bool RigidBody::frozen() const { return core_->frozen; }

Transform Body::Core::place() const {
	Basis basis = glm::mat3_cast(turn);
	// The reverse of stand: steps back from the centre of mass to the node's origin.
	return {basis, at - basis * center};
}

void Body::Core::put(const Transform& global) {
	stand(global);
	going = false;
	++changes;
	stir();
}

void Body::Core::stand(const Transform& global) {
	// The solver's turn has no scale, so any is dropped here; seen keeps the transform as given,
	// for notice_changes to compare.
	Basis basis = orthonormal(global.basis);
	turn = glm::normalize(glm::quat_cast(basis));
	at = global.origin + basis * center;
	seen = global;
}

void Body::Core::follow(const Solver::Mover& mover) {
	velocity = three(mover.speed.straight);
	spin = three(mover.speed.turn);
	at += three(mover.way.straight);
	Vec3 turned = three(mover.way.turn);
	float angle = glm::length(turned);
	// The turn is a vector whose length is the angle and whose direction is the axis, hence no
	// division at length 0. Normalizing keeps rounding from adding up over many steps.
	if (angle > 0) turn = glm::normalize(glm::angleAxis(angle, turned / angle) * turn);
}

bool Body::Core::count_standing(float delta) {
	constexpr float NEAR = 0.01f, SECONDS = 2;
	const Transform now(glm::mat3_cast(turn), at);
	auto off = [&](int axis) { return glm::length(now.basis[axis] - stood.basis[axis]); };
	stands_for += delta;
	// Measured from where the body came to stand, not from the last step, so slow creep adds up:
	// at 0.001 a step the count starts over after about ten steps.
	if (glm::length(now.origin - stood.origin) > NEAR || std::max({off(0), off(1), off(2)}) > 2 * NEAR) {
		stood = now;
		stands_for = 0;
	}
	return stands_for > SECONDS;
}

void Body::Core::arrive() {
	stand(next);
	going = false;
	node.follow(next);
	// Going to the parent's frame and back may round differently from next. Taking the node's own
	// value keeps notice_changes from mistaking that for a move.
	seen = node.global_transform();
}

void Body::Core::weigh() {
	++changes;
	stir();
	if (motion != Motion::FREE) return;
	// Taken before the centre is worked out anew, so that the last line can set at for the new
	// centre without shifting the origin.
	Transform origin = place();
	float volume = 0;
	Vec3 middle(0);
	for (const Part& part : parts) {
		const Shape::Solid& solid = part.shape->solid();
		volume += solid.volume;
		middle += part.at * solid.middle * solid.volume;
	}
	if (!own_center) center = volume > 0 ? middle / volume : Vec3(0);

	Basis inertia(0.0f);
	for (const Part& part : parts) {
		const Shape::Solid& solid = part.shape->solid();
		if (solid.volume <= 0) continue;
		Vec3 off = part.at * solid.middle - center;
		Basis turned = part.at.basis * solid.inertia * glm::transpose(part.at.basis);
		// Moves each part's inertia from its own middle to the common centre, weighted by its
		// share of the volume. Two equal solids at x = -1 and 1 add 0 about x and 1 about y and z.
		// The mass comes in only at the inverse.
		inertia += (turned + Basis(glm::dot(off, off)) - glm::outerProduct(off, off)) * (solid.volume / volume);
	}
	// Needles and sheets turn about their thin side no faster than the solver can follow.
	float least = 0.001f * (inertia[0][0] + inertia[1][1] + inertia[2][2]);
	// Without any volume the sum is all zeros and has no inverse, so a unit inertia is used.
	inertia = least > 0 ? inertia + Basis(least) : Basis(1.0f);
	inverse_inertia = glm::inverse(inertia * static_cast<float>(mass));
	at = origin.origin + origin.basis * center;
}

void Body::Core::notice_changes() {
	static const PhysicsMaterial PLAIN;
	const PhysicsMaterial& now = material ? *material : PLAIN;
	// Compared by value against a copy, because a material can be changed while bodies hold it.
	if (now != surface) {
		surface = now;
		stir();
	}
	for (size_t i = 0; i < parts.size(); ++i) {
		if (parts[i].shape->size() == part_sizes[i]) continue;
		part_sizes[i] = parts[i].shape->size();
		weigh();
	}
	if (motion == Motion::FREE) {
		// A NaN, as after a division by 0, would spread to all that it touches.
		Vec3 all = velocity + spin + force + torque + constant_force;
		// One NaN or infinity in any part makes the whole sum not finite, so a single test covers
		// all five vectors.
		if (!std::isfinite(all.x + all.y + all.z)) velocity = spin = force = torque = constant_force = Vec3(0);
		return;
	}
	if (going) return;
	Transform global = node.global_transform();
	// Catches moves that never went through set_transform, as when a parent moved. Free bodies
	// have returned above, and a body with a move pending is left to arrive.
	if (global != seen) put(global);
}
