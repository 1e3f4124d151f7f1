#pragma once

#include "engine/base/random.h"
#include "src/claw/rules/butter_claw.h"
#include "src/claw/rules/butter_plush.h"
#include "src/claw/rules/butter_state.h"

#include <map>

// The claw machine and its rules: a heap of plush, a claw over it, and a chute in the corner. A run has five tries.
// There is no chance in it: what the prongs hold comes along, and what falls down the chute is won, whatever brought it
// there. It needs no picture; whoever draws it reads the fields (see ButterState too) and listens. To pause it, hold it:
// `set_held`.
//
// Space: x to the right, y up from the floor, z towards the player; the middle of the floor is the origin. A Vec2 stands
// for x and z.
class ButterMachine : public Spatial, public ButterState {
public:
	static constexpr int STATIC_LAYER = 1;
	static constexpr double X_HALF = 2.4;  // of the floor
	static constexpr double Z_HALF = 1.7;
	static constexpr double CEILING = 5.4;
	static constexpr Vec2 CHUTE_X{-X_HALF, -0.82};  // from and to: a hole in the floor, front left
	static constexpr Vec2 CHUTE_Z{0.12, Z_HALF};
	static constexpr double CHUTE_WALL = 0.8;  // height of its fence
	static constexpr double WALL = 0.12;  // unused, as the solid ones are thicker; but without it a new season would begin
	static constexpr double HUB_TOP = 3.5;  // the claw with the cable wound in
	static constexpr double HUB_LOW = 0.42;
	static constexpr Vec3 HOME{-1.61, HUB_TOP, 0.91};  // above the chute
	static constexpr Vec2 REACH{X_HALF - 0.4, Z_HALF - 0.4};  // of the gantry, either way
	static constexpr int TRIES = 5;
	static constexpr int PILE = 38;  // plush at the start of a run
	static constexpr double AIM_TIME = 20.0;
	static constexpr double STEER = 1.9;
	static constexpr double STEER_ACCEL = 7.0;
	static constexpr double DROP_SPEED = 2.4;
	static constexpr double DROP_ACCEL = 9.0;
	static constexpr double LIFT_SPEED = 1.3;
	static constexpr double LIFT_ACCEL = 30.0;
	static constexpr double LIFT_BRAKE = 4.0;
	static constexpr double CARRY_SPEED = 1.5;
	static constexpr double CARRY_ACCEL = 7.0;
	static constexpr double SWING_W = 4.8;     // radians per second, with the cable wound in
	static constexpr double SWING_DAMP = 3.6;  // per second
	static constexpr double SWING_DAMP_LONG = 1.0;  // with the cable paid out
	static constexpr double SWING_PULL = 0.5;       // of the gantry's acceleration
	static constexpr double BOB_W = 18.0;
	static constexpr double BOB_DAMP = 10.0;
	static constexpr double BOB_PULL = 0.6;
	static constexpr double STRETCH = 0.03;  // of the cable, for each unit of mass
	static constexpr double SETTLED = 0.015;  // smaller swings count as none
	static constexpr double LEAN = 0.45;      // radians that a plush is laid askew at most
	static constexpr int LAY_TRIES = 10;
	static constexpr double MOUND = 0.5;       // how much a plush is kept from the walls,
	static constexpr double CHUTE_BANK = 0.7;  // and from the chute
	static constexpr double THUD_SPEED = 1.6;
	static constexpr double TEETER_SPEED = 0.5;
	static constexpr double CLOSE_TIME = 0.75;
	static constexpr double HOLD_TIME = 0.3;
	static constexpr double RELEASE_TIME = 1.2;
	static constexpr double SETTLE_TIME = 0.9;
	static constexpr double GRAB_R = 0.62;      // what is between the prongs: so far from the middle,
	static constexpr double GRAB_DEPTH = 1.15;  // and below the hub
	static constexpr double THROAT = -0.4;  // lower in the chute a plush is won
	static constexpr double LOST = -3.0;    // and here it is gone
	static constexpr double PARK_AFTER = 1.2;

	using Finishes = std::map<Id, AlbumSets::Finish>;

	explicit ButterMachine(std::string name = "ButterMachine");

	ButterClaw& claw;
	Random rng;  // lays the heap
	Vec2 stick{0, 0};  // each -1 to 1: to the right, and away from the player
	Id chase;          // the plush of the day; set before a run
	bool untimed = false;  // the aim's clock stands: somebody reads how to play

	const std::vector<ButterPlush*>& plush() const { return plush_; }  // the oldest first; those won fall a while longer
	const std::vector<ButterPlush*>& caught() const { return caught_; }  // in the claw on its way home

	void new_run();  // what is left of the heap stays, and is topped up
	bool can_drop() const { return state == AIM; }
	bool drop();  // false when it isn't the time for it
	// Moves the stick as somebody who wants to get there would; true once the claw hangs still there.
	bool steer_toward(const Vec2& at);
	std::vector<ButterPlush*> inside_claw() const;
	int awake() const;  // plush that move
	void set_finishes(Finishes finishes);

	// Which plush a new run brings in, and how: onto the heap at once, asleep where it comes to rest.
	std::vector<Id> refill_list();
	ButterPlush& lay(Id id);
	// Any other, as it is.
	std::unique_ptr<ButterPlush> make_plush(Id id, double size) const;
	ButterPlush& put(std::unique_ptr<ButterPlush> plush);
	// This run won it before the machine came back as it had been a moment earlier.
	void take_out(int piece);

	// A machine in play, as it can be written to a file. What can't be one is refused whole, and nothing has changed.
	Map snapshot() const;
	bool restore(const Value& snapshot);

	// For who draws them: one came in; its finish is another.
	Signal<ButterPlush&> plush_added, finish_changed;
	Signal<ButterPlush&> laid;  // after it was added: one more comes into the heap

	Signal<> ready_to_aim, dropped, touched_down;
	Signal<int> closed;                   // plush between the prongs
	Signal<Id> slipped;                   // out of the claw
	Signal<Id, int> won;                  // down the chute; which piece
	Signal<ButterPlush&, double> landed;  // speed before it hit
	Signal<Id> teeter;                    // shifted in the claw
	Signal<int> try_over, run_over;       // plush won in it
	Signal<bool> motor;                   // begins or ends to be heard
	Signal<> changed;                     // something that a display shows

protected:
	void tick(double delta) override;
	void running_changed() override;

private:
	std::vector<ButterPlush*> plush_, caught_;
	int pieces_ = 0;  // the highest number given
	std::vector<Id> queue_;  // still to be laid
	Finishes finishes_;

	struct Record;  // all that a resume file holds
	void press();

	void build_insides();
	void set_motor(bool on);
	void go_on(State next);
	void step_state(double delta);

	void fill(double delta);
	void begin_aim();
	void aim(double delta);
	void lower(double delta);
	void grab();
	void end_try();

	void watch_chute();
	void win(ButterPlush& plush);
	void remove(ButterPlush& plush);
	void soften_pushes();
	void watch_landings(double delta);
	void watch_caught(double delta);
	bool between_prongs(const ButterPlush& plush) const;
	bool hangs_on(const ButterPlush& plush) const;
	bool comes_along(const ButterPlush& plush) const;

	std::vector<Id> filling_order();
	struct Spot {
		Vec3 at;
		double score;  // lower is better
	};
	std::optional<Spot> spot_at(const Vec3& radii, const Basis& turn, const Vec2& at) const;
	Vec3 find_spot(const Vec3& radii, const Basis& turn);
	std::optional<double> rest_height(const Vec3& radii, const Basis& turn, const Vec2& at) const;
};
