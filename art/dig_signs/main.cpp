/*
 * Hands Easel::paint the command line and a table that pairs each output path with the function
 * that paints it.
 */
#include "art/paint/easel.h"
#include "signs.h"

int main(int count, char** arguments) {
	return Easel::paint(count, arguments, {
		{"dig/look/survey.webp", Signs::survey},
		{"dig/look/twist_drowned.webp", Signs::drowned},
		{"dig/look/twist_furnace.webp", Signs::furnace},
		{"dig/look/twist_narrow.webp", Signs::narrow},
		{"dig/look/twist_old_works.webp", Signs::old_works},
		{"dig/look/twist_quiet.webp", Signs::quiet},
	});
}
