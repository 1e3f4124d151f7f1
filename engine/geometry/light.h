#pragma once

#include "engine/tree/spatial.h"

// Shines along its own -z (SUN), all around (LAMP) or along -z within a cone (SPOT). What is shown is energy times dimmer:
// light shows write the energy, whatever dims a whole room writes only the dimmer.
class Light : public Spatial {
public:
	enum Kind { SUN, LAMP, SPOT };
	explicit Light(std::string name = "", Kind kind = LAMP) : Spatial(std::move(name)), kind(kind) {}

	const Kind kind;
	Color color{1, 1, 1};
	double specular = 0.5;                   // 0.5: glints as bright as nature has them
	double range = 5, attenuation = 1;       // lamps and spots
	double cone = 45, cone_attenuation = 1;  // spots: degrees from the middle to the edge, and how it falls toward it
	int layers = 1;                          // shines on what has one of these bits
	bool casts_shadow = false;               // one sun of a world
	double shadow_distance = 48, shadow_blur = 1, shadow_bias = 0.04;

	double energy() const { return energy_; }
	void set_energy(double energy);
	double dimmer() const { return dimmer_; }
	void set_dimmer(double dimmer);
	double shown_energy() const { return energy_ * dimmer_; }

private:
	double energy_ = 1, dimmer_ = 1;
};
