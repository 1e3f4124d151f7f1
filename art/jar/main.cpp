/*
 * Hands Easel::paint each picture's output path with the function that paints it.
 */
#include "jar.h"

int main(int count, char** arguments) {
	return Easel::paint(count, arguments, {
		{"jar/beasts.webp", Jar::beasts},
		{"jar/room.webp", Jar::room, 0.85},
		{"jar/lid.webp", Jar::lid},
	});
}
