/*
 * Lists the outdoor pictures and the effects sheet with their painters for Easel::paint, whose
 * result is the exit code. Mind the numbering: yard1.webp to yard3.webp are stages 0 to 2, while
 * sky.webp is look 0.
 */
#include "sights.h"

#include "art/paint/easel.h"

int main(int count, char** arguments) {
	return Easel::paint(count, arguments, {
		{"dig/misc.webp", Sights::effects, 0.96},
		{"dig/surface/sky.webp", [] { return Sights::sky(0); }, 0.95},
		{"dig/surface/sky1.webp", [] { return Sights::sky(1); }, 0.95},
		{"dig/surface/sky2.webp", [] { return Sights::sky(2); }, 0.95},
		{"dig/surface/sky3.webp", [] { return Sights::sky(3); }, 0.95},
		{"dig/surface/hills.webp", Sights::hills},
		{"dig/surface/clouds.webp", Sights::clouds},
		{"dig/surface/beacon.webp", Sights::beacon},
		{"dig/surface/yard1.webp", [] { return Sights::yard(0); }},
		{"dig/surface/yard2.webp", [] { return Sights::yard(1); }},
		{"dig/surface/yard3.webp", [] { return Sights::yard(2); }},
	});
}
