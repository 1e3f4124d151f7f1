/*
 * Setting energy or dimmer asks for a redraw only when the value differs.
 */
#include "engine/geometry/light.h"

#include "engine/tree/redraw.h"

void Light::set_energy(double energy) {
	if (energy == energy_) return;
	energy_ = energy;
	Redraw::ask();
}

void Light::set_dimmer(double dimmer) {
	if (dimmer == dimmer_) return;
	dimmer_ = dimmer;
	Redraw::ask();
}
