/*
 * Hands Easel the pantry picture to paint and returns its result.
 */
#include "art/paint/easel.h"
#include "words.h"

int main(int count, char** arguments) {
	return Easel::paint(count, arguments, {
		{"words/stage/pantry.webp", PantryArt::pantry, 0.88},
	});
}
