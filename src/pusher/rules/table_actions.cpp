// What special coins do once they have landed, and what house rules do to the table.

#include "src/pusher/rules/house_rules.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/table.h"

#include "engine/physics/world.h"
#include "engine/tree/tree.h"

namespace {

constexpr double GRIP_DAMPING = 8.0;
constexpr double TOUCHING_GAP = 0.03;
constexpr double PULL_HEIGHT = 0.5, BURST_HEIGHT = 1.2;

// Distances and directions of pull and burst are measured across the bed; height is tested apart.
Vec3 flat(Vec3 v) {
	v.y = 0;
	return v;
}

}  // namespace

// Holds only for a coin that has landed. Landed at tick 100, at tick 160 with 60 ticks a second it
// is 1 second old.
double Table::age(const Coin& coin) const { return double(tick_ - coin.landed_tick) / tree()->ticks_per_second(); }

void Table::land_again(Coin& coin) {
	// Passes the tick test in land if called before this tick's handle_landings; a later call
	// would leave it one tick too old there.
	coin.landed_tick = tick_ - 1;
	landed_.push_back(coin);
}

void Table::handle_landings() {
	// The queue is emptied before the walk, so whatever is queued meanwhile waits for the next
	// tick and doesn't disturb the loop.
	for (const Ref<Coin>& coin : std::exchange(landed_, {}))
		if (coin && coin->fate == Coin::ON_TABLE) land(*coin);
}

void Table::land(Coin& coin) {
	// Still locked means a magnet coin touching down: it is stopped dead and freed to move, but
	// keeps its grip and strong damping until act takes them away after MAGNET_HOLD.
	if (coin.locked(Coin::TURN)) {
		coin.lock(Coin::TURN | Coin::X | Coin::Z, false);
		coin.set_velocity(Vec3(0, 0, 0));
		coin.set_spin(Vec3(0, 0, 0));
		coin.set_damping(coin.linear_damping(), GRIP_DAMPING);
		gripping_.push_back(coin);
		coin_acted(coin, "clunk");
	}
	if (coin.landed_tick != tick_ - 1) return;
	bool ordinary = coin.kind == Coin::GOLD || coin.kind == Coin::SHARD || (coin.kind == Coin::BIG && house_rule == HouseRules::BIG);
	if (!ordinary) coin_acted(coin, "landed");
	if (coin.kind == Coin::LODESTONE) {
		acting_.push_back(coin);
		coin_acted(coin, "lodestone");
	} else if (coin.kind == Coin::POPPER) {
		acting_.push_back(coin);
	} else if (coin.kind == Coin::SPLITTER) {
		// Must stay the last use of the coin, since split frees it.
		split(coin);
	}
}

void Table::act() {
	for (size_t i = gripping_.size(); i-- > 0;) {
		Ref<Coin> coin = gripping_[i];
		// A coin that left the table loses its grip early.
		if (coin && coin->fate == Coin::ON_TABLE && age(*coin) <= MAGNET_HOLD) continue;
		gripping_.erase(gripping_.begin() + static_cast<long>(i));
		if (!coin) continue;
		coin->set_material(Coin::plain_physics());
		coin->set_damping(coin->linear_damping(), Coin::own_damping());
	}
	for (size_t i = acting_.size(); i-- > 0;) {
		Ref<Coin> coin = acting_[i];
		bool here = coin && coin->fate == Coin::ON_TABLE;
		if (here && coin->kind == Coin::LODESTONE && age(*coin) <= LODESTONE_SECONDS) {
			pull(*coin);
		} else if (!here || coin->kind == Coin::LODESTONE || age(*coin) >= POPPER_DELAY) {
			// Taken off the list before it bursts, so a popper goes off once.
			acting_.erase(acting_.begin() + static_cast<long>(i));
			if (here && coin->kind == Coin::POPPER) burst(*coin);
		}
	}
}

void Table::pull(Coin& lodestone) {
	for (const Ref<Coin>& coin : coins) {
		if (coin == &lodestone || coin->fate != Coin::ON_TABLE) continue;
		Vec3 way = lodestone.position() - coin->position();
		double distance = glm::length(flat(way));
		// The lower limit leaves touching coins alone and also keeps the division by distance
		// below away from zero.
		if (distance > LODESTONE_REACH || distance < lodestone.radius() + coin->radius() + TOUCHING_GAP || std::abs(way.y) > PULL_HEIGHT)
			continue;
		Vec3 toward = flat(way) / distance;
		// Full pull up to 0.8 of the reach, then fading to nothing at its edge: at 1.62 of 1.8 it
		// is 0.18 / 0.36 = 0.5.
		double reach = clamped((LODESTONE_REACH - distance) / (LODESTONE_REACH * (1 - LODESTONE_FULL)), 0, 1);
		// Who is already on the way isn't pulled any faster.
		double slack = clamped(1 - glm::dot(coin->velocity(), toward) / LODESTONE_CREEP, 0, 1);
		if (reach * slack <= 0) continue;
		coin->wake();
		coin->apply_force(toward * (LODESTONE_PULL * coin->mass() * reach * slack));
	}
}

void Table::burst(Coin& popper) {
	for (const Ref<Coin>& coin : coins) {
		if (coin == &popper || coin->fate != Coin::ON_TABLE) continue;
		Vec3 way = coin->position() - popper.position();
		double distance = glm::length(flat(way));
		if (distance > POPPER_REACH || std::abs(way.y) > BURST_HEIGHT) continue;
		// Almost on top of the popper there is no usable direction, so such a coin goes straight
		// up.
		Vec3 out = distance > 0.05 ? flat(way) / distance : Vec3(0, 0, 0);
		out.z = std::max(out.z, 0.0f);  // never toward the back
		coin->wake();
		// The kick fades with distance: at 0.8 of 1.6 half is left, a lift of 2 and a push of 0.7.
		coin->apply_impulse((out * POPPER_PUSH + Vec3(0, POPPER_LIFT, 0)) * (coin->mass() * (1 - distance / POPPER_REACH)));
	}
	popper.wake();
	popper.apply_impulse(Vec3(0, 1.6 * popper.mass(), 0));
	coin_acted(popper, "pop");
}

void Table::split(Coin& splitter) {
	splitter.fate = Coin::SPLIT;
	++splits_;
	coin_acted(splitter, "split");
	for (int k = 0; k < 3; ++k) {
		// Angles of 36, 90 and 144 degrees, all with a positive z, so the shards fan out toward
		// the player.
		double angle = PI * (0.2 + 0.3 * k);
		Vec3 out(std::cos(angle), 0, std::sin(angle));
		auto shard = Coin::create(Coin::SHARD);
		shard->split_group = splits_;
		// Counts as landed from birth, so its first touch doesn't queue it.
		shard->landed_tick = tick_;
		shard->set_transform({turned(Vec3(0, angle, 0)), splitter.position() + out * SHARD_SPREAD + Vec3(0, 0.08, 0)});
		shard->set_velocity(splitter.velocity() * 0.4 + out * 1.3 + Vec3(0, 1.2, 0));
		double spin_x = rng.real(-3, 3), spin_z = rng.real(-3, 3);
		shard->set_spin(Vec3(spin_x, 0, spin_z));
		add_coin(std::move(shard));
	}
	// Taken out of the list before it is freed, and only after the shards have used its place and
	// speed.
	std::erase_if(coins, [&](const Ref<Coin>& coin) { return coin == &splitter; });
	splitter.free_now();
}

void Table::set_house_rule(Id rule, double side) {
	house_rule = rule;
	house_side = side;
	// Both are set for every rule, so changing the rule also undoes what the last one did.
	set_sticky(rule == HouseRules::STICKY);
	set_lean(rule == HouseRules::LISTING ? Vec3(side * HouseRules::LEAN * PhysicsWorld::gravity(), 0, 0) : Vec3(0, 0, 0));
	if (TableDresser::current) TableDresser::current->house_rule_set(*this);
}

void Table::set_sticky(bool sticky) {
	if (!sticky) {
		for (const auto& [body, material] : std::exchange(unsticky_, {}))
			if (body) body->set_material(material);
		return;
	}
	// Already sticky: going on would save the sticky material as the one to put back.
	if (!unsticky_.empty()) return;
	for (const auto& child : children()) {
		auto* body = dynamic_cast<StaticBody*>(child.get());
		if (!body) continue;
		bool bed = std::ranges::any_of(layout->bed_parts, [&](const std::string& part) { return body->name().starts_with(part); });
		if (!bed) continue;
		unsticky_.emplace_back(body, body->material());
		body->set_material(physics_material(HouseRules::STICKY_FRICTION, 0, true));
	}
}

void Table::set_lean(const Vec3& lean) {
	if (lean == lean_) return;
	lean_ = lean;
	for (const Ref<Coin>& coin : coins) {
		coin->set_constant_force(lean * coin->mass());
		// Sleeping coins must wake to feel a new lean; when it ends they may rest on.
		if (lean != Vec3(0, 0, 0) && coin->fate == Coin::ON_TABLE) coin->wake();
	}
}
