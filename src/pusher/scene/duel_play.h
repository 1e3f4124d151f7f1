#pragma once

#include "src/online/arcade_client.h"
#include "src/online/duel_count.h"

class Hud;
class Run;

// The referee of a duel on this phone: counts down, lets coins count while it runs, tells the other phone, and
// shows both counts. At the end it waits until the service has settled the duel, or for so long. Whatever else the
// client hears of duels meanwhile, like a third player's invite, is none of its business.
class DuelPlay : public Node {
public:
	static constexpr double POST_EVERY = 2, LOOK_EVERY = 2, GIVE_UP_AFTER = 30;  // seconds
	static constexpr int64_t USUAL_LENGTH = 180, MOST_LENGTH = 3600;             // likewise

	// Of the client's present duel. Who was at this table before the app died goes on counting from there.
	DuelPlay(ArcadeClient& client, Run& run, Hud& hud);

	enum Phase { COUNTDOWN, RUNNING, ENDING, DONE };
	Phase phase() const { return phase_; }
	Signal<> started;
	Signal<const Map&> finished;  // the service's record of the duel

	bool can_play() const { return phase_ == RUNNING; }
	void leave_duel();  // gives the final count; the other phone plays on

protected:
	void enter() override { show_counts(); }
	void frame(double delta) override;

private:
	ArcadeClient& net_;
	Run& run_;
	Hud& hud_;
	const std::string id_;
	Map record_;                          // as the service told it last
	double starts_at_ = 0, ends_at_ = 0;  // seconds on the clock; endless while nobody knows
	const int64_t length_;
	const DuelCount count_;
	int64_t theirs_ = 0;
	Phase phase_ = COUNTDOWN;
	double since_ = 0;     // seconds since this phone last told or asked
	double ending_ = 0;    // seconds that the end has taken
	bool busy_ = false;    // it does now
	int64_t figure_ = -1;  // of the countdown
	int64_t shown_mine_ = -1, shown_left_ = -1;

	void hear();
	void count_down();
	void play();
	void say_go();
	Flow<> look();
	Flow<> post(bool final);
	Flow<> settle();
	double left() const;
	void show_counts();
	bool stop();
	void conclude();
};
