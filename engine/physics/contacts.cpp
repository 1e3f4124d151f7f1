/*
 * Sorting the pieces along one axis gives the pairs, and merging these with the last step's
 * contacts gives the new ones. Both lists are in order of the same key, so one walk tells new,
 * known and gone contacts apart, and a known one keeps its points and what they pressed. Pairs
 * hold indices into pieces_, which must not change between find_pairs and update_contacts.
 * wake_groups reads the contacts and the bound hinges, joins free bodies into groups and decides
 * sleep once for each group.
 */
#include "engine/physics/state.h"

// Which bodies meet, where they touch, and who sleeps and wakes with whom.

bool PhysicsWorld::State::may_meet(const Body::Core& a, const Body::Core& b) const {
	if (&a == &b || !(a.free() || b.free())) return false;
	if (!(a.mask & b.layer) && !(b.mask & a.layer)) return false;
	// Joined bodies may overlap at their hinge, and a contact there would work against it. Either
	// body can be the hinge's a, so both orders are compared.
	return std::none_of(hinges.begin(), hinges.end(), [&](const Hinge::Joint* hinge) {
		return (hinge->a == &a.node && hinge->b == &b.node) || (hinge->a == &b.node && hinge->b == &a.node);
	});
}

// Each span is compared only with those that start before it ends. With spans 0 to 2, 1 to 3 and 5
// to 6, the first meets the second and stops at the third, since 5 > 2. Only free bodies measure
// the room, or one wide floor would choose the axis.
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
	spans_.clear();
	for (size_t i = 0; i < pieces_.size(); ++i) {
		const Piece& p = pieces_[i];
		spans_.push_back({four(p.low), four(p.high), p.low[axis], p.high[axis], static_cast<int>(i)});
	}
	std::sort(spans_.begin(), spans_.end(), [](const Span& a, const Span& b) { return std::tie(a.from, a.piece) < std::tie(b.from, b.piece); });

	pairs_.clear();
	for (auto p = spans_.begin(); p != spans_.end(); ++p)
		for (auto q = p + 1; q != spans_.end() && q->from <= p->to; ++q) {
			if (any((p->low > q->high) | (q->low > p->high))) continue;
			const Piece &a = pieces_[p->piece], &b = pieces_[q->piece];
			if (!may_meet(*a.body, *b.body)) continue;
			// The smaller number goes into the upper half: 3 and 7 give 3 << 32 | 7, whichever
			// span came first. That also settles which piece is a, so a kept normal still points
			// the right way.
			if (a.number < b.number) pairs_.push_back({uint64_t(a.number) << 32 | b.number, p->piece, q->piece});
			else pairs_.push_back({uint64_t(b.number) << 32 | a.number, q->piece, p->piece});
		}
	std::sort(pairs_.begin(), pairs_.end(), [](const Pair& a, const Pair& b) { return a.key < b.key; });
}

void PhysicsWorld::State::update_contacts() {
	std::swap(contacts_, old_contacts_);
	contacts_.clear();
	size_t old = 0;
	// Bodies that are held keep what they had with each other.
	auto pass = [&](uint64_t below) {
		// Old contacts below the next pair's key have no pair any more. Held ones are added before
		// that pair, which keeps contacts_ in key order for the next step's walk.
		for (; old < old_contacts_.size() && old_contacts_[old].key < below; ++old) {
			Contact& contact = old_contacts_[old];
			contact.row = -1;
			if (!contact.a->running && !contact.b->running) contacts_.push_back(contact);
			else if (contact.touching) stir(contact);
		}
	};
	for (const Pair& pair : pairs_) {
		pass(pair.key);
		const Piece &a = pieces_[pair.a], &b = pieces_[pair.b];
		bool known = old < old_contacts_.size() && old_contacts_[old].key == pair.key;
		contacts_.push_back(known ? old_contacts_[old++] : Contact{pair.key, a.body, b.body, {}});
		Contact& contact = contacts_.back();
		contact.piece_a = pair.a;
		contact.piece_b = pair.b;
		contact.row = -1;
		if (known && a.body->resting() && b.body->resting()) continue;
		if (contact.touching && (a.body->stirred || b.body->stirred)) stir(contact);
		update(contact, a, b);
		// Two that came asleep touch without ever having pushed.
		if (a.body->resting() && b.body->resting()) contact.touching = contact.manifold.lowest() < TOUCH;
	}
	pass(UINT64_MAX);
}

Approach PhysicsWorld::State::approach(const Piece& a, const Piece& b) {
	return {b.way - a.way, AHEAD + a.swing + b.swing};
}

// Whether the two still stand, and will in this step, so much as they did when they were looked at
// that nothing new can touch. The solver keeps count of the gaps at the points that were found.
bool PhysicsWorld::State::hardly_moved(const Contact& contact, const Piece& a, const Piece& b, const Approach& coming) {
	// The change of distance and of both turns is added up. For a small angle, twice the length of
	// the quaternions' difference is the angle: 0.01 radians at a reach of 1 count as 0.01. The
	// same turn with its sign flipped gives a large value and merely costs another look. AHEAD is
	// already within swing, so it is taken off once.
	const Contact::Stand& then = contact.stand;
	if (then.changes != a.body->changes + b.body->changes) return false;
	auto turned = [](const Piece& piece, const Quat& from) {
		return 2 * glm::length(piece.body->turn - from) * piece.placed.solid->reach;
	};
	float moved = glm::length(b.placed.at - a.placed.at - then.apart) + turned(a, then.turn_a) + turned(b, then.turn_b);
	return moved + glm::length(coming.way) + coming.swing - AHEAD < AHEAD;
}

void PhysicsWorld::State::update(Contact& contact, const Piece& a, const Piece& b) {
	Approach coming = approach(a, b);
	if (hardly_moved(contact, a, b, coming)) return;
	contact.stand = {b.placed.at - a.placed.at, a.body->turn, b.body->turn, a.body->changes + b.body->changes};
	// collide works on a copy, as the old points are still needed below. When nothing meets, the
	// copy keeps its normal, which lets the next call dismiss the pair early.
	Manifold now = contact.manifold;
	if (!collide(a.placed, b.placed, coming, now)) {
		now.count = 0;
		std::fill_n(contact.pressed, 4, 0.0f);
		contact.slid = Vec3(0);
		contact.turned = 0;
	}
	// What each point pressed stays with it; what a lost one pressed goes to the new ones.
	float pressed[4] = {0, 0, 0, 0}, lost = 0;
	int fresh = now.count;
	bool known[4] = {false, false, false, false};
	for (int i = 0; i < contact.manifold.count; ++i) {
		int same = -1;
		for (int k = 0; k < now.count; ++k)
			if (!known[k] && now.points[k].id == contact.manifold.points[i].id) same = k;
		// A point that found its old self is marked in known, so points with equal ids, such as
		// -1, are matched one to one.
		if (same < 0) {
			lost += contact.pressed[i];
			continue;
		}
		known[same] = true;
		pressed[same] = contact.pressed[i];
		--fresh;
	}
	// If lost points pressed 6 and two are new, each starts with 3. With no new point, fresh is 0,
	// but then the division isn't reached and the lost share is dropped.
	for (int i = 0; i < now.count; ++i) contact.pressed[i] = known[i] ? pressed[i] : lost / static_cast<float>(fresh);
	contact.manifold = now;
}

// Whoever slept on the other one has to see whether it still lies.
void PhysicsWorld::State::stir(const Contact& contact) {
	contact.a->wake();
	contact.b->wake();
}

// The root is the body that is its own group. Each step on the way skips one link, so later
// searches are shorter.
int PhysicsWorld::State::group_of(int body) {
	while (group_[body] != body) body = group_[body] = group_[group_[body]];
	return body;
}

// Bodies that touch or hang on each other sleep and wake together.
void PhysicsWorld::State::wake_groups(float delta) {
	group_.resize(bodies.size());
	for (size_t i = 0; i < bodies.size(); ++i) group_[i] = static_cast<int>(i);
	moods_.assign(bodies.size(), {});
	auto near = [&](const Contact& contact) {
		float approach = glm::dot(contact.manifold.normal, contact.a->velocity - contact.b->velocity) * delta;
		return contact.manifold.lowest() < std::max(TOUCH, approach);
	};
	kept_up_.clear();
	auto tie = [&](const Body::Core& a, const Body::Core& b) {
		if (!a.running || !b.running) return;
		// Only free bodies are joined. Through a shared floor, everything standing on it would
		// become one group.
		if (a.free() && b.free()) group_[group_of(a.index)] = group_of(b.index);
		else if (!a.free() && a.stirred) kept_up_.push_back(b.index);
		else if (!b.free() && b.stirred) kept_up_.push_back(a.index);
	};
	for (const Contact& contact : contacts_)
		if (near(contact)) tie(*contact.a, *contact.b);
	for (const Hinge::Joint* hinge : hinges)
		if (hinge->bound) tie(hinge->a->core(), hinge->b->core());
	// This waits until all ties are made: a root found earlier could since have been joined to
	// another, and its mood would be lost.
	for (int body : kept_up_) moods_[group_of(body)].kept_up = true;
	for (const Body::Core* body : bodies) {
		if (!body->running || !body->free()) continue;
		Mood& mood = moods_[group_of(body->index)];
		mood.awake |= !body->asleep;
		mood.kept_up |= !body->can_sleep;
		mood.still_for = std::min(mood.still_for, body->still_for);
	}
	for (Body::Core* body : bodies) {
		if (!body->running || !body->free()) continue;
		const Mood& mood = moods_[group_of(body->index)];
		// A group sleeps on if no member is awake; otherwise its least still member must have been
		// still for STILL_SECONDS. One body that is kept up keeps up the whole group.
		bool asleep = !mood.kept_up && (!mood.awake || mood.still_for >= STILL_SECONDS);
		if (asleep && !body->asleep) body->velocity = body->spin = Vec3(0);
		if (!asleep && body->asleep) body->wake();
		body->asleep = asleep;
	}
}
