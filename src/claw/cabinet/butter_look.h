#pragma once

#include "engine/geometry/light.h"
#include "src/claw/cabinet/butter_cabinet.h"
#include "src/looks/fitted_camera.h"

class ButterLedge;
class PrizeBay;

// The claw's cabinet in its hall, around a machine that stands in the same place. It only looks at the machine, and
// celebrates when it is told to.
class ButterLook : public Spatial {
public:
	enum Win { PLAIN, NEW, CHASE, WINS };

	explicit ButterLook(ButterMachine& machine);

	Ref<FittedCamera> camera;
	static std::vector<Vec3> frame_points();  // what it keeps in the picture

	// Shares of the page that stay free of the cabinet.
	void fit_camera(double top, double bottom);
	void press();               // the DROP button
	void set_swapped(bool on);  // stick and button
	void celebrate(Win level = PLAIN);
	void lay_out(const std::vector<Id>& prizes);  // of a run that goes on
	void attract(bool on) { attract_ = on; }  // lights that call for a player

protected:
	void enter() override;
	void frame(double delta) override;

private:
	ButterMachine& machine_;
	ButterCabinet* cabinet_ = nullptr;
	ButterLedge* ledge_ = nullptr;
	PrizeBay* bay_ = nullptr;
	Light* flash_ = nullptr;
	bool attract_ = false;
	Win level_ = PLAIN;
	double time_ = 0, party_ = 0;  // seconds; the second counts down
	double bulb_run_ = 0;          // steps of the bulbs
	int shown_step_ = -1;
	bool lit_ = false;             // the lights are as in plain play

	void add_lights();
	void show_lights();
	void paint_bulbs(int step);
	Color bulb(int i, int step) const;  // alpha: how bright
};
