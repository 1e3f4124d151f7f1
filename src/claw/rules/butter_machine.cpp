/*
 * Runs the game as a chain of states: FILLING, then for each try AIM, DROP, CLOSE, LIFT, CARRY,
 * RELEASE and SETTLE, and OVER after the last. A tick first looks at what the plush did, then
 * advances the state, which drives the hoist, and last brings the claw to where the hoist hangs.
 * `plush_` and `caught_` only point to plush, so one that goes must leave both lists before it is
 * freed. Signals tell the outside what happened, mostly after the state has been changed.
 */
#include "src/claw/rules/butter_machine.h"

#include "engine/physics/world.h"

static constexpr double HAIR = 1e-5;  // shorter ways are none
static constexpr double FILL_LEAST = 0.3, FILL_MOST = 4.0;
static constexpr int FILL_HASTE = 3;        // times as fast as all else the heap settles
static constexpr float PUSHED_MOST = 0.8f;  // speed
static constexpr float ASTRAY = 0.5f;       // speed beside the claw's, from which a plush goes its own way
static constexpr double THUD_GAP = 0.25, TEETER_GAP = 0.5;

ButterMachine::ButterMachine(std::string name) : Spatial(std::move(name)), claw(make<ButterClaw>(HOME)) {
	set_smooth(Smooth::ON);
	build_insides();
}

void ButterMachine::build_insides() {
	constexpr double DEEP = -0.4, FENCE = 0.06, GAP = 0.04;  // GAP: by which the fence stands beyond the hole
	constexpr double THICK = 1;  // outwards: the claw may squeeze plush against a pane, but not through it
	StaticBody& insides = make<StaticBody>("Insides");
	insides.set_layer(STATIC_LAYER);
	insides.set_mask(0);
	insides.set_material(physics_material(0.9));
	const auto add = [&](const Vec3& low, const Vec3& high) { insides.add_shape(Shape::box(high - low), Transform::at((low + high) * 0.5)); };
	const double right = CHUTE_X.y, behind = CHUTE_Z.x;
	// Two slabs leave the hole open: one to the right over the full depth, one on the left that
	// ends behind the chute.
	add({right, DEEP, -Z_HALF}, {X_HALF, 0, Z_HALF});
	add({-X_HALF, DEEP, -Z_HALF}, {right, 0, behind});
	for (int side : {-1, 1}) {
		const double x = side * (X_HALF + THICK / 2), z = side * (Z_HALF + THICK / 2);
		// The inner face lies on the floor's edge: on the right the box reaches from 2.4 to 3.4.
		// The extra depth closes the corners.
		add({x - THICK / 2, DEEP, -Z_HALF - THICK}, {x + THICK / 2, CEILING, Z_HALF + THICK});
		add({-X_HALF, DEEP, z - THICK / 2}, {X_HALF, CEILING, z + THICK / 2});
	}
	add({-X_HALF, CEILING, -Z_HALF}, {X_HALF, CEILING + THICK, Z_HALF});
	// Only two sides need a fence, as the panes close the other two. gap_to_chute() counts on
	// these measures.
	add({right, 0, behind - GAP}, {right + FENCE, CHUTE_WALL, Z_HALF});
	add({-X_HALF, 0, behind - GAP}, {right + FENCE, CHUTE_WALL, behind - GAP + FENCE});
}

// ---- What the player does

void ButterMachine::new_run() {
	tries = TRIES;
	prizes = got = 0;
	in_run = true;
	set_motor(false);
	caught_.clear();
	hoist = ButterHoist();
	claw.place(hoist.hub());
	// Counts what still lies in the case, so only the missing plush are queued; what was left in
	// an old queue is dropped.
	queue_ = filling_order();
	go_on(FILLING);
	changed();
}

bool ButterMachine::drop() {
	if (!can_drop()) return false;
	// The try is spent as the claw starts down, whether it catches something or not.
	--tries;
	got = 0;
	go_on(DROP);
	set_motor(true);
	dropped();
	changed();
	return true;
}

bool ButterMachine::steer_toward(const Vec2& at) {
	constexpr double NEAR = 0.012, CALM = SETTLED / 2;
	const Vec2 off = ButterHoist::clamp_aim(at) - hoist.gantry;
	const double distance = glm::length(off);
	if (distance >= NEAR) {
		// 1.6 instead of the 2 of an exact stop brakes a little early, so the gantry doesn't
		// overshoot. At 0.08 from the goal the speed is about 0.95, half of STEER.
		const double speed = std::min(STEER, std::sqrt(1.6 * STEER_ACCEL * distance));
		stick = Vec2(off.x, -off.y) * (speed / STEER / distance);
		return false;
	}
	stick = Vec2(0);
	return glm::length(hoist.gantry_v) < 0.01 && glm::length(hoist.swing) < CALM && glm::length(hoist.swing_v) < CALM * SWING_W;
}

void ButterMachine::set_finishes(Finishes finishes) {
	finishes_ = std::move(finishes);
	for (ButterPlush* plush : plush_) {
		const auto known = finishes_.find(plush->id);
		const AlbumSets::Finish now = known == finishes_.end() ? AlbumSets::NONE : known->second;
		// Only a plush whose finish really differs is reported, so the whole map can be set again
		// after each win.
		if (std::exchange(plush->finish, now) != now) finish_changed(*plush);
	}
}

int ButterMachine::awake() const {
	return static_cast<int>(std::ranges::count_if(plush_, [](const ButterPlush* plush) { return !plush->won && !plush->asleep(); }));
}

// ---- One tick

void ButterMachine::tick(double delta) {
	watch_chute();
	// Comes before the landings are watched, so that these compare speeds already softened.
	soften_pushes();
	watch_landings(delta);
	step_state(delta);

	// Asked after the state's step: in the tick in which the claw opens, its load no longer pulls
	// on the cable.
	const bool carries = state == LIFT || state == CARRY;
	double weight = 0;
	if (carries)
		for (const ButterPlush* plush : caught_) weight += plush->mass();
	hoist.sway(delta, weight);
	if (glm::distance(hoist.hub(), claw.hub()) > HAIR) claw.move_to(hoist.hub());
	// Needs the claw in its new place, as plush are measured against its hub.
	if (carries) watch_caught(delta);
}

void ButterMachine::go_on(State next) {
	state = next;
	timer = 0;
}

void ButterMachine::step_state(double delta) {
	timer += delta;
	switch (state) {
	case FILLING: return fill(delta);
	case AIM: return aim(delta);
	case DROP: return lower(delta);
	case CLOSE: return grab();
	case LIFT:
		if (!hoist.lift(delta)) return;
		hoist.stop_cable();
		return go_on(CARRY);
	case CARRY:
		if (!hoist.carry_home(delta)) return;
		set_motor(false);
		claw.open();
		return go_on(RELEASE);
	case RELEASE:
		if (timer >= RELEASE_TIME) go_on(SETTLE);
		return;
	case SETTLE:
		// With RELEASE before it, a plush has 2.1 seconds from the opening of the prongs to fall
		// far enough to count for this try.
		if (timer >= SETTLE_TIME) end_try();
		return;
	case OVER: return;
	}
}

// One plush a tick, and they settle into each other as they come. The claw stands still, so that haste does it no harm.
void ButterMachine::fill(double delta) {
	if (!claw.parked()) claw.park(true);
	// Starts at 1 because the world's regular step is the third.
	for (int i = 1; i < FILL_HASTE; ++i) PhysicsWorld::of(*tree()).step(delta);
	// A plush that falls down the chute meanwhile refills the queue, and laying goes on. Once it
	// is empty the heap must sleep, but after FILL_MOST seconds in this state the game starts even
	// if something still moves.
	if (!queue_.empty()) {
		lay(queue_.front()).wake();
		queue_.erase(queue_.begin());
	} else if (timer > FILL_LEAST && (awake() == 0 || timer > FILL_MOST)) {
		begin_aim();
	}
}

void ButterMachine::begin_aim() {
	still = 0;
	aim_left = AIM_TIME;
	go_on(AIM);
	ready_to_aim();
	changed();
}

void ButterMachine::aim(double delta) {
	// Reports the clock only when the shown second changes: from 19.01 to 18.99 it goes from 20 to
	// 19.
	const double second = std::ceil(aim_left);
	if (!untimed) aim_left = std::max(0.0, aim_left - delta);
	const bool moves = hoist.steer(stick, delta);
	still = moves || !hoist.hangs_still() ? 0 : still + delta;
	if (still > PARK_AFTER && !claw.parked()) claw.park(true);
	set_motor(moves);
	if (std::ceil(aim_left) != second) changed();
	// Last, as it leaves AIM and turns the motor on, which set_motor() above would otherwise undo.
	if (aim_left <= 0) drop();
}

void ButterMachine::lower(double delta) {
	const double step = hoist.next_drop(delta);
	// The obstacle is asked for first, so a blocked claw doesn't take this step; otherwise the
	// lowest point ends the way.
	if (!claw.blocked(step) && !hoist.drop(step)) return;
	hoist.stop_cable();
	set_motor(false);
	claw.close();
	go_on(CLOSE);
	touched_down();
}

void ButterMachine::grab() {
	if (timer < CLOSE_TIME + HOLD_TIME) return;
	// The catch is settled here once; later plush can only leave the list. Clearing the old place
	// in the claw keeps watch_caught() from seeing a jump in its first tick.
	caught_ = inside_claw();
	for (ButterPlush* plush : caught_) {
		plush->in_claw_.reset();
		plush->teeter_wait_ = 0;
	}
	go_on(LIFT);
	closed(static_cast<int>(caught_.size()));
	set_motor(true);
}

void ButterMachine::end_try() {
	caught_.clear();
	try_over(got);
	if (tries > 0) return begin_aim();
	// From here on win() still marks a plush but no longer counts it.
	in_run = false;
	go_on(OVER);
	changed();
	run_over(prizes);
}

void ButterMachine::set_motor(bool on) {
	// Reports changes only, so it can be called every tick.
	if (std::exchange(moving, on) != on) motor(on);
}

void ButterMachine::running_changed() {
	// `moving` is kept during a pause, so the sound returns with the game if the motor was on.
	if (moving) motor(running());
}

// ---- What the plush do

void ButterMachine::watch_chute() {
	// Backwards, as remove() takes the plush out of the list and shifts those behind it.
	for (size_t i = plush_.size(); i-- > 0;) {
		ButterPlush& plush = *plush_[i];
		const Vec3& at = plush.position();
		if (!plush.won && at.y < THROAT && at.x < CHUTE_X.y && at.z > CHUTE_Z.x) win(plush);
		// A plush already won stays listed until it has fallen this deep; one that got out of the
		// case goes too.
		if (at.y < LOST || std::abs(at.x) > X_HALF + 2 || std::abs(at.z) > Z_HALF + 2) remove(plush);
	}
}

// Nobody has won what slides in while the heap is laid: another one takes its place.
void ButterMachine::win(ButterPlush& plush) {
	// Set first in every case, so that the same plush isn't won again in the next tick and no
	// longer counts as part of the heap.
	plush.won = true;
	std::erase(caught_, &plush);
	if (state == FILLING) return queue_.push_back(plush.id);
	if (!in_run) return;
	++got;
	++prizes;
	won(plush.id, plush.piece);
	changed();
}

void ButterMachine::take_out(int piece) {
	// The win counts even if the heap no longer holds the piece.
	++got;
	++prizes;
	const auto plush = std::ranges::find(plush_, piece, &ButterPlush::piece);
	if (plush != plush_.end()) remove(**plush);
	changed();
}

void ButterMachine::remove(ButterPlush& plush) {
	std::erase(caught_, &plush);
	std::erase(plush_, &plush);
	plush.free();
}

// Nothing stops the claw as it comes down: a prong that jams bores into a plush, which shoots out like a pip, and others
// with it over the chute's fence. Cloth takes up such a push: only what falls or is carried gets faster.
void ButterMachine::soften_pushes() {
	for (ButterPlush* plush : plush_) {
		if (plush->won || plush->asleep() || std::ranges::count(caught_, plush) || comes_along(*plush)) continue;
		const Vec3 now = plush->velocity(), pushed(now.x, std::max(0.0f, now.y), now.z);
		const float speed = glm::length(pushed);
		// Falling is left as it is: (3, -2, 4) has a push of 5 and becomes (0.48, -2, 0.64), a
		// push of 0.8.
		if (speed > PUSHED_MOST) plush->set_velocity(now - pushed * (1 - PUSHED_MOST / speed));
	}
}

void ButterMachine::watch_landings(double delta) {
	for (ButterPlush* plush : plush_) {
		// The old speed is replaced for sleeping plush too, so one that wakes starts from zero.
		const Vec3 now = plush->won || plush->asleep() ? Vec3(0) : plush->velocity(), was = std::exchange(plush->was_, now);
		if (plush->won || plush->asleep()) continue;
		const double speed = glm::length(was);
		plush->thud_wait_ -= delta;
		// A hit is a fast plush whose velocity changes by more than half its speed in one tick:
		// from 2.0 down to 0.8 counts, down to 1.2 doesn't. Below the floor nothing is reported.
		if (speed <= THUD_SPEED || glm::distance(was, now) <= speed / 2 || plush->thud_wait_ > 0 || plush->position().y <= 0) continue;
		plush->thud_wait_ = THUD_GAP;
		landed(*plush, speed);
	}
}

bool ButterMachine::between_prongs(const ButterPlush& plush) const {
	const Vec3 off = plush.position() - claw.hub();
	return !plush.won && std::hypot(off.x, off.z) < GRAB_R && off.y < 0.1 && off.y > -GRAB_DEPTH;
}

std::vector<ButterPlush*> ButterMachine::inside_claw() const {
	std::vector<ButterPlush*> inside;
	std::ranges::copy_if(plush_, std::back_inserter(inside), [this](const ButterPlush* plush) { return between_prongs(*plush); });
	return inside;
}

// A little below or beside the prongs it still hangs on them.
bool ButterMachine::hangs_on(const ButterPlush& plush) const {
	const Vec3 off = plush.position() - claw.hub();
	// Wider than what the claw grabs by, 1.4 down and 1.02 sideways, so a plush at the edge
	// doesn't count as slipped at once.
	return between_prongs(plush) || (off.y >= -GRAB_DEPTH - 0.25 && std::hypot(off.x, off.z) <= GRAB_R + 0.4);
}

// Also a plush whose middle the claw missed: the prongs hold it, or it rides home on them or on another one.
bool ButterMachine::comes_along(const ButterPlush& plush) const {
	if (state != LIFT && state != CARRY) return false;
	const Vec3 way(hoist.gantry_v.x, 0, hoist.gantry_v.y);
	// While lifting, only the prongs' hold counts; on the way home so does moving along with the
	// gantry.
	return claw.holds(plush) || (state == CARRY && hangs_on(plush) && glm::distance(plush.velocity(), way) < ASTRAY);
}

void ButterMachine::watch_caught(double delta) {
	for (size_t i = caught_.size(); i-- > 0;) {
		ButterPlush& plush = *caught_[i];
		// Without an earlier place it is compared with itself, which gives no speed. Places are
		// relative to the hub, so the ride itself is no teeter.
		const Vec3 now = plush.position() - claw.hub(), was = plush.in_claw_.value_or(now);
		plush.in_claw_ = now;
		plush.teeter_wait_ -= delta;
		if (glm::distance(now, was) / delta > TEETER_SPEED && plush.teeter_wait_ <= 0) {
			plush.teeter_wait_ = TEETER_GAP;
			teeter(plush.id);
		}
		if (hangs_on(plush)) continue;
		// Out of the list it adds no more weight to the cable. It can still win if it drops into
		// the chute.
		caught_.erase(caught_.begin() + static_cast<long>(i));
		slipped(plush.id);
	}
}
