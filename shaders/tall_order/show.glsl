// What all lamps of the stacking cabinet do together. To be included.
#include "noise"
uniform float run = 0.0;        // steps of the chase so far
uniform float heat = 0.0;       // how near the player is to the top
uniform float party = 0.0;      // 1: everybody celebrates
uniform float rainbow = 0.0;    // in all colours
uniform float attract = 0.0;    // 1: calls for a player
uniform float flash = 0.0;
uniform float chase_y = -10.0;  // a light that climbs the cabinet has come here

vec3 spectrum(float at) {
	vec3 c = 0.5 + 0.5 * cos(6.2831853 * (at + vec3(0.0, 0.67, 0.33)));
	return c * c * 1.5;
}

// The light that climbs the cabinet, as seen at this height: sharp above, with a tail below.
float climbing(float y) {
	if (chase_y < -5.0) return 0.0;
	float off = y - chase_y;
	return exp(-off * off * (off > 0.0 ? 14.0 : 0.5));
}

// Slow waves that run up the cabinet.
float calling(float y) {
	float wave = 0.5 + 0.5 * sin(y * 1.4 - frame.time * 2.6);
	return attract * wave * wave * wave;
}
