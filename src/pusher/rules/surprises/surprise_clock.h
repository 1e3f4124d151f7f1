#pragma once

#include "src/pusher/rules/surprises/surprise.h"

// Decides at the start of every round whether a surprise will come, which and when, and lets it run on the table's tick:
// one at a time. All of its chance follows from the table's seed. The table owns it, ticks it after its machine, and
// stops it when it leaves the scene.
class SurpriseClock : public Object {
public:
	static constexpr double CHANCE = 0.6;
	static constexpr double DELAY_MIN = 4.0, DELAY_MAX = 20.0;  // seconds of play

	explicit SurpriseClock(Table& table) : table_(table) {}

	bool enabled = true;
	Ref<Run> run;
	std::unique_ptr<Surprise> active;
	int coins_added = 0;  // by surprises
	Random rng;

	// After one has begun, also when a run is resumed; after one has stopped, while it is still there.
	Signal<Surprise&> started, ended;

	void round_started(int index);
	void tick(double delta);
	void stop();
	void run_over();
	// At once, whatever was going on; null when there is no such kind.
	Surprise* force(Id id);

	const Surprise* pending() const { return next_.get(); }
	double wait() const { return wait_; }  // seconds of play until the pending one begins

	Map spot_state(const Surprise::Numbers& numbers) const;
	void restore_spot(const Map& record, const Surprise::Coins& coins);

private:
	Table& table_;
	bool seeded_ = false;
	std::unique_ptr<Surprise> next_;
	double wait_ = 0;

	void seed();
	static std::unique_ptr<Surprise> picked(double fraction);
	void await(std::unique_ptr<Surprise> surprise);
	void begin(std::unique_ptr<Surprise> surprise);
	void take_up(const Map& record, const Surprise::Coins& coins);
};
