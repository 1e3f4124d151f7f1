/*
 * Pairs each output path with the function that paints it and leaves the rest, arguments and exit
 * code included, to Easel.
 */
#include "picnic.h"

#include "art/paint/easel.h"

int main(int count, char** arguments) {
	return Easel::paint(count, arguments, {
		{"picnic/bugs.webp", Lawn::bugs},
		{"picnic/towers.webp", Lawn::towers},
		{"picnic/things.webp", Lawn::things},
		{"picnic/lawn.webp", Lawn::lawn, 0.85},
		{"picnic/dirt.webp", Lawn::dirt, 0.85},
		{"picnic/verge.webp", Lawn::verge, 0.85},
		{"picnic/turf.webp", Lawn::turf, 0.85},
		{"picnic/sign.webp", Lawn::sign},
		{"picnic/crumb_jar.webp", Lawn::crumb_jar},
	});
}
