/*
 * Gathers shops and works under four name prefixes, then returns what Easel::paint yields as exit
 * status.
 */
#include "trade.h"

int main(int count, char** arguments) {
	std::vector<Site> sites;
	add_levels(sites, "com_plain", Trade::plain_shop());
	add_levels(sites, "com_river", Trade::river_shop());
	add_levels(sites, "com_works", Trade::works_shop());
	add_levels(sites, "ind", Trade::works());
	return Easel::paint(count, arguments, paintings_of(sites));
}
