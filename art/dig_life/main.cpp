/*
 * Pairs each output path with the function that paints it and hands the list to Easel::paint; beam
 * takes an argument, so each half is wrapped in a lambda.
 */
#include "life.h"

int main(int count, char** arguments) {
	return Easel::paint(count, arguments, {
		{"dig/life/drifter.webp", Life::drifter},
		{"dig/life/burrower.webp", Life::burrower},
		{"dig/life/dimmer.webp", Life::dimmer},
		{"dig/works/crate.webp", Life::crate},
		{"dig/works/box.webp", Life::box},
		{"dig/works/rail.webp", Life::rail},
		{"dig/works/lamp.webp", Life::lamp},
		{"dig/works/beam0.webp", [] { return Life::beam(0); }},
		{"dig/works/beam1.webp", [] { return Life::beam(1); }},
		{"dig/plug/falls.webp", Life::falls},
		{"dig/plug/rays.webp", Life::rays},
	});
}
