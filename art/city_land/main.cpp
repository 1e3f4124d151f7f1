/*
 * Collects the grounds, the paintings made from five lists of sites and the smoke puff, then hands
 * them all to the easel.
 */
#include "land.h"

int main(int count, char** arguments) {
	std::vector<Painting> all = Land::grounds();
	for (const auto& sites : {Land::woods(), Land::shore(), Land::ducks(), Land::building_sites(), Land::traffic()})
		for (Painting& painting : paintings_of(sites)) all.push_back(std::move(painting));
	all.push_back(Land::puff());
	return Easel::paint(count, arguments, all);
}
