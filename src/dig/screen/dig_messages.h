#pragma once

#include "src/dig/screen/dig_stage.h"
#include "src/dig/screen/quips.h"

// What the player is told of everything that the rules report: in words, by buzzes, shakes and flashes, and by those
// sounds that the sound player doesn't know of by itself. Nothing is told twice over: warnings rest between two times,
// and tips come once a trip.
class DigMessages : public Node {
public:
	explicit DigMessages(DigStage& stage) : Node("Messages"), stage_(stage) {}

	using So = std::function<bool()>;  // see Moments

	Quips quips;
	void say(std::string_view text, int find = 0, double seconds = DigWidgets::Moments::TOAST);  // it ends with this trip
	void alarm(std::string_view text, double seconds = DigWidgets::Moments::TOAST);  // now or never, whatever else is told
	void say_once(const std::string& tip, std::string_view text, const So& so = {});  // on this trip
	So on_this_trip() const;
	So just_now(double seconds = DigWidgets::Moments::TOAST) const;  // since then the game has run for no longer
	void next_trip();
	std::string jobs_sold() { return std::exchange(jobs_sold_, ""); }  // those that the last sale has done, a line each

protected:
	void enter() override;
	void frame(double delta) override;

private:
	static constexpr double WARN_EVERY = 14;  // seconds
	DigStage& stage_;
	int trip_ = 0;
	std::set<std::string> told_;          // tips that could be read on this trip
	std::map<std::string, double> rest_;  // seconds until it may be told again
	int deepest_before_ = 0;              // this trip
	int stratum_told_ = 0;                // on this claim
	double ending_ = 0;                   // seconds since the plug went that are still to come
	std::array<std::string, DigData::JOBS_POSTED> jobs_;  // as they were posted: a job that is done is gone already
	std::string jobs_sold_;
	decltype(DigRecord::relics) relics_;  // as they were before the one that is told of

	bool rested(const std::string& key, double seconds);  // and rests again
	void warn(const std::string& key, std::string_view text, double seconds = WARN_EVERY);
	void flash(const Color& color, double seconds, bool beat = false) { stage_.hud.edge.flash(color, seconds, beat); }
	void pop(const Vec2& tiles, const std::string& text, double size, const Color& color);

	void hear_digging();
	void hear_blows();
	void hear_gas_and_fluids();
	void hear_quakes();  // and galleries that come down
	void hear_hollows();
	void hear_creatures();
	void hear_items();

	void dug(int c, int r, int kind, int layer);
	void too_hard(int c, int r, int need);
	void hurt(double amount, DigTrip::Hurt cause);
	void landed(double speed);
	void strain(DigTrip::Hurt cause);
	void submerged(bool under);
	void shaved(DigTrip::Shave kind, int64_t bonus);
	void creature_near(const Vec2& at, int mood);
	void honked();

	// ---- Finds, jobs and claims (dig_rewards.cpp)

	void hear_finds();
	void hear_claims();

	void picked(int find, int c, int r);
	void relic(int find, int c, int r);
	void flawless(int find, int c, int r);
	void set_whole(int set, int64_t bonus);
	void copy_jobs();
	void job_done(int slot, int64_t bonus);
	void plug_pulled();
	void claim_changed(int claim);
	void count_down(double delta);
};
