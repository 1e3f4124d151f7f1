#include "src/pusher/rules/picks.h"

#include "engine/base/hash.h"
#include "engine/tree/tree.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/pusher_spot.h"
#include "src/pusher/rules/run.h"

namespace {

constexpr int64_t SEED_SALT = 20933;
constexpr size_t MOST_KICKED = 400;
constexpr double DECK_HEIGHT = 1.0;  // pushers above it serve an upper deck
constexpr double BUMPER_DEPTH = 1.0;  // of its body below the bed, so that it never comes up under a coin

const PhysicsMaterialRef& rubber() {
	static const PhysicsMaterialRef material = physics_material(0.2, 0.85);
	return material;
}

}  // namespace

Picks& Picks::attach(Table& table, Run& run, bool apply_now) {
	auto made = std::make_unique<Picks>();
	Picks& picks = *made;
	picks.set_name("Picks");
	picks.table = table;
	picks.run = run;
	picks.rng_.set_seed(hash32(static_cast<int64_t>(table.rng.seed())) ^ SEED_SALT);
	run.upgrade_taken.connect(picks, &Picks::apply);
	run.rush_changed.connect(picks, &Picks::apply);
	run.catcher_tipped.connect(picks, [&picks](int coins) { picks.owed_ += coins; });
	run.house_rule_changed.connect(picks, [&picks](Id rule, double side) {
		picks.table->set_house_rule(rule, side);
		picks.apply();
	});
	table.add(std::move(made));
	if (apply_now) picks.apply();
	if (TableDresser::current) TableDresser::current->picks_added(picks);
	return picks;
}

bool Picks::playing() const { return run && run->state == Run::PLAYING; }

double Picks::rain_reach() const { return table->layout->bed_half_width - 0.3 - 0.15; }

void Picks::apply() {
	table->set_layout(run->wall_end_z(), run->drop_half_width(), run->pusher_travel(), run->pusher_period_now());
	place_bumpers();
}

void Picks::tick(double) {
	++tick_;
	if (owed_ > 0 && playing()) tip_back();
	release();
	if (!bumpers.empty()) kick();
}

bool Picks::rain() {
	int count = run->use_rain();
	if (count == 0) return false;
	double reach = rain_reach();
	std::vector<double> at;
	for (int i = 0; i < count; ++i) at.push_back(lerp(-reach, reach, (i + 0.5) / count) + rng_.real(-0.12, 0.12));
	for (int i = count - 1; i > 0; --i) std::swap(at[i], at[rng_.bits() % (i + 1)]);
	for (double x : at) queue_.push_back({Coin::SHARD, clamped(x, -reach, reach)});
	rained(count);
	return true;
}

void Picks::tip_back() {
	int count = std::exchange(owed_, 0);
	double reach = table->drop_half_width;
	for (int i = 0; i < count; ++i) {
		double x = lerp(-reach, reach, (i + 0.5) / count) + rng_.real(-0.2, 0.2);
		queue_.push_back({Coin::GOLD, clamped(x, -reach, reach)});
	}
	tipped(count);
}

// One coin every few ticks; the first in the row waits for room, and all behind it with it.
void Picks::release() {
	if (queue_.empty()) return;
	if (gap_ > 0) --gap_;
	if (gap_ > 0 || !table->can_drop() || !playing()) return;
	Waiting next = queue_.front();
	if (next.kind == Coin::SHARD && table->pile() >= table->max_coins() - RAIN_HEADROOM) return;
	gap_ = RAIN_GAP_TICKS;
	queue_.pop_front();

	auto coin = Coin::create(next.kind);
	double y = table->layout->drop_height + rng_.real(0, 0.35), z = table->layout->drop_z + rng_.real(-0.2, 0.2);
	double turn_x = rng_.real(-0.4, 0.4), turn_y = rng_.real(0, TAU), turn_z = rng_.real(-0.4, 0.4);
	double spin_x = rng_.real(-5, 5), spin_z = rng_.real(-5, 5);
	coin->set_transform({turned(Vec3(turn_x, turn_y, turn_z)), Vec3(next.x, y, z)});
	coin->set_spin(Vec3(spin_x, 0, spin_z));
	if (next.kind == Coin::SHARD) {
		coin->split_group = -++rain_groups_;  // each rain coin counts for itself
		++rain_coins_;
	} else {
		++tip_coins_;
	}
	table->add_coin(std::move(coin));
}

// Along both walls from just behind the glass's end toward the front, clear of the pushers.
void Picks::place_bumpers() {
	double span = run->bumper_cover();
	if (span <= 0) {
		if (bumpers.empty()) return;
		for (const Ref<StaticBody>& rail : std::exchange(bumpers, {})) rail->free();
		bumpers_moved();
		return;
	}
	const MachineLayout& layout = *table->layout;
	double front = layout.front_z - BUMPER_FRONT_GAP;
	double reach = -std::numeric_limits<double>::infinity();
	for (const Table::Drive& drive : table->pushers)
		if (drive.body->position().y < DECK_HEIGHT) reach = std::max(reach, drive.front_min_z + drive.travel);
	if (std::isinf(reach)) reach = layout.play_from_z;
	double start = std::max(table->wall_end_z - BUMPER_LEAD, reach + 0.15);
	double finish = std::max(table->wall_end_z + (front - table->wall_end_z) * span, start + 0.3);
	bumper_from = std::min(start, front - 0.3);
	bumper_to = clamped(finish, bumper_from + 0.3, std::max(front, bumper_from + 0.3));

	Vec3 size(BUMPER_WIDTH, BUMPER_HEIGHT + BUMPER_DEPTH, bumper_to - bumper_from);
	if (bumpers.empty()) {
		for (int side : {-1, 1}) {
			auto& rail = static_cast<StaticBody&>(
				table->add_body("Bumper", std::make_unique<StaticBody>(), Shape::box(size), nullptr, Vec3(0, 0, 0), "", 0));
			rail.set_material(rubber());
			rail.marks().set("side", side);
			bumpers.push_back(rail);
		}
	}
	for (const Ref<StaticBody>& rail : bumpers) {
		double side = rail->marks().get("side").real();
		rail->set_position(
			Vec3(side * (layout.bed_half_width - BUMPER_WIDTH / 2), (BUMPER_HEIGHT - BUMPER_DEPTH) / 2, (bumper_from + bumper_to) / 2));
		rail->shapes().front().shape->set_size(size);
	}
	bumpers_moved();
}

bool Picks::meets_rail(const Coin& coin) const {
	Vec3 at = coin.position();
	if (at.y > BUMPER_HEIGHT + 0.35 || at.y < -0.2 || at.z < bumper_from - 0.3 || at.z > bumper_to + 0.3) return false;
	return std::abs(at.x) + coin.radius() >= table->layout->bed_half_width - BUMPER_WIDTH - 0.06;
}

void Picks::kick() {
	double strength = run->bumper_kick();
	if (kicked_.size() > MOST_KICKED) kicked_.clear();
	for (const Ref<Coin>& coin : table->coins) {
		if (coin->fate != Coin::ON_TABLE || !meets_rail(*coin)) continue;
		int side = coin->position().x > 0 ? 1 : coin->position().x < 0 ? -1 : 0;
		Vec3 velocity = coin->velocity();
		double outward = velocity.x * side;
		if (outward < KICK_HEADING) continue;
		auto last = kicked_.find(coin->object_id());
		if (last != kicked_.end() && tick_ - last->second.second < KICK_COOLDOWN * tree()->ticks_per_second()) continue;
		kicked_[coin->object_id()] = {coin, tick_};
		coin->wake();
		coin->set_velocity(Vec3(-side * strength, std::max<double>(velocity.y, 0.9), velocity.z * 0.6));
		++kicks_;
		bumped(side, coin->position().z, clamped(outward / 2 + 0.4, 0.4, 1.0));
	}
}

Map Picks::spot_state(const Table::SpotIndex& index) const {
	List queue, kicked;
	for (const Waiting& waiting : queue_) queue.push_back(List{int(waiting.kind), waiting.x});
	for (const auto& [id, kick] : kicked_)
		if (auto at = index.find(kick.first.get()); at != index.end()) kicked.push_back(List{at->second, kick.second});
	return {{"dice", PusherSpot::dice(rng_)},
	        {"queue", queue},
	        {"gap", gap_},
	        {"tick", tick_},
	        {"owed", owed_},
	        {"rain_groups", rain_groups_},
	        {"kicked", kicked},
	        {"counts", List{kicks_, rain_coins_, tip_coins_}}};
}

bool Picks::readable(const Map& record) {
	constexpr int64_t MOST = 1'000'000;  // coins on their way: while the table is full, high cards send more and more
	// The gap of older records went on counting below 0 while coins waited.
	if (!PusherSpot::between(record, "owed", 0, MOST) || !PusherSpot::between(record, "gap", -PusherSpot::MOST, MOST)) return false;
	if (!PusherSpot::is_count(record.get("tick")) || !PusherSpot::is_count(record.get("rain_groups"))) return false;
	if (record.get("queue").list().size() > MOST || !std::ranges::all_of(record.get("counts").list(), PusherSpot::is_count)) return false;
	return PusherSpot::is_dice(record.get("dice")) && std::ranges::all_of(record.get("queue").list(), [](const Value& entry) {
		const List& pair = entry.list();
		if (pair.size() != 2) return false;
		int64_t kind = pair[0].whole(-1);
		return kind >= Coin::GOLD && kind <= Coin::SHARD && std::isfinite(pair[1].real());
	});
}

void Picks::restore_spot(const Map& record, const std::vector<Ref<Coin>>& coins) {
	PusherSpot::set_dice(rng_, record.get("dice"));
	queue_.clear();
	for (const Value& entry : record.get("queue").list())
		queue_.push_back({static_cast<Coin::Kind>(entry.list()[0].whole()), clamped(entry.list()[1].real(), -rain_reach(), rain_reach())});
	gap_ = static_cast<int>(std::max<int64_t>(record.get("gap").whole(), 0));
	tick_ = record.get("tick").whole();
	owed_ = static_cast<int>(record.get("owed").whole());
	rain_groups_ = static_cast<int>(record.get("rain_groups").whole());
	kicked_.clear();
	for (const Value& entry : record.get("kicked").list()) {
		const List& pair = entry.list();
		if (pair.size() != 2 || pair[0].whole(-1) < 0 || pair[0].whole() >= std::ssize(coins) || !PusherSpot::is_count(pair[1])) continue;
		const Ref<Coin>& coin = coins[pair[0].whole()];
		kicked_[coin->object_id()] = {coin, pair[1].whole()};
	}
	const List& counts = record.get("counts").list();
	if (counts.size() == 3) {
		kicks_ = static_cast<int>(counts[0].whole());
		rain_coins_ = static_cast<int>(counts[1].whole());
		tip_coins_ = static_cast<int>(counts[2].whole());
	}
}
