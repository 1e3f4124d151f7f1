/*
 * Shoots a scene as a square film, applies the effects in order and develops it to SCREEN pixels a
 * side.
 */
#include "home.h"

Picture Home::screen(Diorama& scene, const Viewpoint& view, const Shot& shot) {
	int side = Quality::side(SCREEN);
	Film film = scene.shoot(view, side, side, shot.samples);
	film.brushed(3, 0.75);
	film.bloom(shot.bloom, 0.12);
	film.vignette(shot.vignette);
	return film.developed({.exposure = shot.exposure, .saturation = shot.saturation}, SCREEN, SCREEN);
}
