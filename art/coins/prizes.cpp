/*
 * Looks up an animal's modelling function, runs it and strikes the result into a face; the index
 * must be 0 to 21.
 */
#include "animals.h"

// In the order of the album.
Face Faces::prize(int animal) {
	using namespace Animals;
	static constexpr Relief (*ALL[])() = {fox,   owl,   otter,    octopus,   bison,      cardinal,    raccoon, hedgehog, red_panda, axolotl,      capybara,
	                                      corgi, tabby, honeybee, luna_moth, sea_turtle, hummingbird, koi,     narwhal,  opossum,   highland_cow, peacock};
	return ALL[animal]().struck();
}
