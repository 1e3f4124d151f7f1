#pragma once

#include "src/looks/fitted_camera.h"
#include "src/looks/room.h"

class PrizeWindow;
class TallOrderCabinet;
class TallOrderGame;
class TowerView;

// The stacking game's cabinet in its hall: a glass well, the prize above it with a chute down to the player,
// and lights that answer play. It only shows: `follow` names the game whose tower stands in the well, and
// the scene tells what to make a fuss of. Its units and axes are the game's.
//
//	stage = make<TallOrderStage>();
//	game = make<TallOrderGame>();
//	stage->follow(*game);
//	stage->frame(0.12, 0.04);
class TallOrderStage : public Spatial {
public:
	static constexpr double SAFE_TOP = 0.12, SAFE_BOTTOM = 0.035, SAFE_SIDE = 0.012;

	TallOrderStage() : Spatial("TallOrderStage") {}

	Ref<FittedCamera> camera;
	static std::vector<Vec3> frame_points();  // what it keeps in the picture

	// Shares of the page that stay free of the cabinet.
	void frame(double top, double bottom);
	// The cabinet moves up and back, to be seen whole above a card at the page's foot; 0: down again.
	void make_way(double foot);
	// Where on the page a point of the well is seen.
	Vec2 on_screen(const Vec3& point) const;
	// From where to where down the page the words and numbers stand that a card in its middle may meet.
	std::vector<Vec2> print() const;

	// Draws this game's rows, its sliding one and its falling pieces, and lights the board behind them.
	void follow(TallOrderGame& game);
	// A row that stands lights up and fades within half a second; 0 is the plinth. Rows that don't exist are skipped.
	void flash_row(int row, double strength);

	// ---- Answers to play
	void press();                                       // the STACK button
	void kick(double strength);                         // shakes the camera; 1.2 at most
	void flash(const Color& color, double strength);    // the last colour, the greatest strength; 1.6 at most
	void set_pace(double share);                        // of the bulbs' chase: 0 calm, 1 at the top
	void set_minor_pulse(bool on);                      // the line of the cash-out row throbs
	void flare_top();                                   // the line of the top row
	void set_party(bool on);                            // until it is switched off
	void set_dim(bool dim);
	void attract(bool on);                              // lights that call for a player
	void chase_up();                                    // a light climbs the cabinet, in a second
	void celebrate(int level = 1);                      // 0: cashed out, 1 and 2: topped out

	// ---- The plush on display
	static Id default_prize();                          // today's
	void show_prize(Id animal);                         // none, or no animal: an empty window
	void drop_prize();                                  // out of the window, down the chute, behind the flap
	Id prize() const;
	bool prize_dropped() const;

protected:
	void enter() override;
	void frame(double delta) override;

private:
	TallOrderCabinet* cabinet_ = nullptr;
	PrizeWindow* window_ = nullptr;
	Light* window_light_ = nullptr;
	FlashLight* flash_ = nullptr;
	Dimmer* dimmer_ = nullptr;
	Ref<TowerView> tower_;

	double bottom_ = SAFE_BOTTOM, foot_ = 0;  // free of the cabinet: always; while a card lies there
	double clock_ = 0;
	double press_ = 0;             // how far the button is down, 1 to 0
	double top_ = 0;               // the top line's flare
	double minor_ = 0, minor_target_ = 0;
	double attract_ = 0, attract_target_ = 0;
	double chase_ = -1;            // seconds since the light began to climb; below 0: it doesn't
	double party_left_ = 0;        // seconds; 0: none, or one without an end
	double pace_ = 5, run_ = 0;    // of the bulbs' chase: steps a second, and so far

	void add_lights();
	void tell_lamps(Id input, double value);
	void party(bool on, double rainbow);
	void follow_card(double delta);
	void show_button(double delta);
	void show_lines(double delta);
	void show_lamps(double delta);
	void show_chase(double delta);
	void light_prize();
};
