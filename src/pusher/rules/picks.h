#pragma once

#include "src/pusher/rules/table.h"

#include <deque>
#include <map>

class Run;

// The hardware that upgrade cards add to a table: springy rails where the glass ends, the coin
// rain, and the tray that tips lost coins back. It is also the one way by which the run's
// geometry reaches the table.
class Picks : public Node {
public:
	static constexpr double BUMPER_WIDTH = 0.22;
	static constexpr double BUMPER_HEIGHT = 0.42;
	static constexpr double BUMPER_LEAD = 0.5;        // behind the glass's end
	static constexpr double BUMPER_FRONT_GAP = 0.3;
	static constexpr double KICK_COOLDOWN = 0.5;      // seconds, for the same coin
	static constexpr double KICK_HEADING = 0.04;      // least outward speed
	static constexpr int RAIN_GAP_TICKS = 3;
	static constexpr int RAIN_HEADROOM = 30;          // room that rain leaves for the player's drops

	static Picks& attach(Table& table, Run& run, bool apply_now = true);

	void apply();
	bool rain();  // false without a charge
	int queued() const { return static_cast<int>(queue_.size()); }

	Ref<Table> table;
	Ref<Run> run;
	std::vector<Ref<StaticBody>> bumpers;  // left, right; empty without the card
	double bumper_from = 0, bumper_to = 0;

	Signal<int, double, double> bumped;  // side, z, strength
	Signal<> bumpers_moved;
	Signal<int> rained, tipped;

	Map spot_state(const Table::SpotIndex& index) const;
	static bool readable(const Map& record);
	void restore_spot(const Map& record, const std::vector<Ref<Coin>>& coins);

protected:
	void tick(double delta) override;

private:
	struct Waiting {
		Coin::Kind kind;
		double x;
	};
	Random rng_;
	std::deque<Waiting> queue_;
	int gap_ = 0, owed_ = 0, rain_groups_ = 0;
	int64_t tick_ = 0;
	std::map<uint64_t, std::pair<Ref<Coin>, int64_t>> kicked_;  // by the coin's id: when last
	int kicks_ = 0, rain_coins_ = 0, tip_coins_ = 0;

	bool playing() const;
	double rain_reach() const;  // from the middle
	void tip_back();
	void release();
	void place_bumpers();
	void kick();
	bool meets_rail(const Coin& coin) const;
};
