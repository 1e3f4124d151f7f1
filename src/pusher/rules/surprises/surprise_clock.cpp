#include "src/pusher/rules/surprises/surprise_clock.h"

#include "engine/base/hash.h"
#include "src/pusher/rules/run.h"
#include "src/pusher/rules/surprises/surprises.h"

void SurpriseClock::seed() {
	if (seeded_) return;
	rng.set_seed(hash32(List{static_cast<int64_t>(table_.rng.seed()), "surprises"}));
	seeded_ = true;
}

void SurpriseClock::round_started(int index) {
	seed();
	// All four are drawn in every round, so that those of later rounds stay the same.
	const double roll = rng.real(), delay = rng.real(DELAY_MIN, DELAY_MAX), fraction = rng.real();
	const uint32_t seed = rng.bits();
	if (!enabled || index <= 1 || active || next_ || roll >= CHANCE) return;
	std::unique_ptr<Surprise> pick = picked(fraction);
	if (!pick || !pick->fits(table_)) return;
	pick->rng.set_seed(seed);
	await(std::move(pick));
	wait_ = delay;
}

void SurpriseClock::await(std::unique_ptr<Surprise> surprise) {
	next_ = std::move(surprise);
	if (next_) next_->load_ahead();
}

std::unique_ptr<Surprise> SurpriseClock::picked(double fraction) {
	std::vector<std::unique_ptr<Surprise>> all = Surprises::make_all();
	double total = 0;
	for (const auto& kind : all) total += kind->weight;
	if (total <= 0) return nullptr;
	double left = fraction * total;
	for (auto& kind : all)
		if ((left -= kind->weight) < 0) return std::move(kind);
	return std::move(all.back());
}

void SurpriseClock::tick(double delta) {
	if (active) {
		active->tick(delta);
		if (active->done) stop();
	} else if (next_ && (!run || run->state == Run::PLAYING)) {
		wait_ -= delta;
		if (wait_ <= 0) begin(std::move(next_));
	}
}

void SurpriseClock::begin(std::unique_ptr<Surprise> surprise) {
	active = std::move(surprise);
	active->table = table_;
	active->run = run;
	active->start();
	started(*active);
}

void SurpriseClock::stop() {
	if (!active) return;
	const std::unique_ptr<Surprise> stopped = std::move(active);
	stopped->done = true;
	stopped->end();
	ended(*stopped);
}

void SurpriseClock::run_over() {
	next_.reset();
	stop();
}

Surprise* SurpriseClock::force(Id id) {
	seed();
	run_over();
	std::unique_ptr<Surprise> made = Surprises::make(id);
	if (!made) return nullptr;
	made->rng.set_seed(rng.bits());
	begin(std::move(made));
	return active.get();
}

// ---- the resumed run

static int64_t seed_of(const Surprise& surprise) { return static_cast<int64_t>(surprise.rng.seed()); }

Map SurpriseClock::spot_state(const Surprise::Numbers& numbers) const {
	Map record = {{"dice", PusherSpot::dice(rng)}, {"seeded", seeded_}, {"added", coins_added}, {"wait", wait_}};
	if (next_) record.set("next", Map{{"id", next_->id}, {"seed", seed_of(*next_)}});
	if (active)
		record.set("active", Map{{"id", active->id},
		                         {"seed", seed_of(*active)},
		                         {"dice", PusherSpot::dice(active->rng)},
		                         {"fields", active->spot_state(numbers)}});
	return record;
}

static std::unique_ptr<Surprise> made_from(const Value& record) {
	std::unique_ptr<Surprise> made = record.is(Value::MAP) ? Surprises::make(record["id"].text()) : nullptr;
	if (made) made->rng.set_seed(static_cast<uint64_t>(record["seed"].whole()));
	return made;
}

void SurpriseClock::restore_spot(const Map& record, const Surprise::Coins& coins) {
	PusherSpot::set_dice(rng, record.get("dice"));
	seeded_ = record.get("seeded").flag();
	coins_added = static_cast<int>(clamped(record.get("added").real(), 0, PusherSpot::MOST));
	wait_ = clamped(record.get("wait").real(), 0, DELAY_MAX);
	await(made_from(record.get("next")));
	take_up(record.get("active").map(), coins);
	if (active) return;
	// One that is lost can't let go of what it carried.
	for (const Ref<Coin>& coin : coins) {
		coin->set_gravity_scale(1);
		coin->set_damping(0, coin->angular_damping());
	}
}

// It builds itself again as when it began, then its fields are put back. One that can't be read ends at once, and
// nobody ever saw it.
void SurpriseClock::take_up(const Map& record, const Surprise::Coins& coins) {
	active = made_from(record);
	if (!active) return;
	active->table = table_;
	active->run = run;
	active->start();
	PusherSpot::set_dice(active->rng, record.get("dice"));
	if (active->restore_spot(record.get("fields").map(), coins)) return started(*active);
	active->done = true;
	active->end();
	active.reset();
}
