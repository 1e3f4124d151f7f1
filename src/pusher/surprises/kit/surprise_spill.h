#pragma once

#include "engine/geometry/drawn.h"

// A strip of liquid that runs over the bed toward the player: a pool on the ground, and a thin film of it over the coins
// that lie in it.
class SurpriseSpill : public Spatial {
public:
	static constexpr double FILM_Y = 0.16;  // above the pool
	static constexpr double REACH = 0.6;    // the strip runs on past the wet front
	static constexpr double SPREAD = 1.2;   // wider than the wet core, both sides together

	SurpriseSpill(const Color& deep, const Color& thin, const Color& shine = {1.0, 0.92, 0.8}, double pool_alpha = 0.97, double film_alpha = 0.62);

	// Called on every tick. `flow`: a time that runs.
	void show_strip(double x, double floor_y, double back_z, double front_z, double width, double flow, double fade = 1);

private:
	struct Sheet {
		MeshNode& square;
		double y;
	};
	Sheet pool_, film_;

	Sheet sheet(const std::string& name, const Color& deep, const Color& thin, const Color& shine, double alpha, double y);
};
