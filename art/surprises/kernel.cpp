/*
 * Renders popcorn(0), coloured through butter, as one small square picture.
 */
#include "surprises.h"

Picture Pieces::kernel() {
	Diorama scene;
	scene.put(popcorn(0), Stuff::paint(WHITE, 0.6), {}, butter);
	return photo(scene, {.width = 144, .height = 144, .tall = 1.55});
}
