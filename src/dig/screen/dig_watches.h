#pragma once

#include "src/dig/game/rig/dig_way_home.h"
#include "src/dig/screen/dig_messages.h"
#include "src/dig/screen/slow_motion.h"

// What is looked at all the time: how the drill and the thrusters sound now, whether the fuel still lasts for the way
// home, which roof comes down next, and the tips for a first trip.
class DigWatches : public Node {
public:
	DigWatches(DigStage& stage, DigMessages& messages) : Node("Watches"), stage_(stage), messages_(messages) {}

	static constexpr double HEAD_UP = 1.7, GO_NOW = 1.25;  // of what the way home takes

	void next_trip() { fuel_told_ = FUEL_FINE; }
	void end_slow_motion() { slow_->end(); }

protected:
	void enter() override;
	void tick(double delta) override;
	void frame(double delta) override;

private:
	enum Fuel { FUEL_FINE, FUEL_HEAD_UP, FUEL_GO_NOW };

	DigStage& stage_;
	DigMessages& messages_;
	DigWayHome way_home_{stage_.game};
	SlowMotion* slow_ = nullptr;
	Vec2i bitten_{-1, -1};                // the tile under the bit; -1: none
	double crunch_ = 0, drill_buzz_ = 0;  // seconds until the next one
	Fuel fuel_told_ = FUEL_FINE;          // on this trip,
	double fuel_then_ = 0;                // with so much in the tank
	int level_row_ = -1;                  // in which it last was level with a find that is still there
	bool was_below_ = false;
	Vec2 seen_at_{0, 0};                  // at the last look
	int stuck_ = 0;                       // looks for which it has pushed up against rock
	double pulse_ = 0;                    // seconds that the hint was seen

	// Tips that could be read once, however often the game is opened.
	static inline bool radar_told = false;
	static inline bool level_told = false;

	void hear_drill(double delta);
	void hear_thrust();
	bool may_tip(bool told) const;
	void tip(bool& told, std::string_view text, double seconds, const DigMessages::So& so);
	void watch_fuel();
	void warn_of_fuel(Fuel stage, double need, bool walled, const std::string& way_out);
	std::string way_out(size_t way_points) const;
	void watch_roofs();
	void watch_radar();
	void watch_standstill();
	void pulse_hint(double delta);
};
