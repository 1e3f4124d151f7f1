/*
 * Gathers the homes of five neighbourhoods into one list of sites and has the easel paint what
 * comes of them.
 */
#include "homes.h"

int main(int count, char** arguments) {
	std::vector<Site> sites;
	add_levels(sites, "res_plain", Homes::plain());
	add_levels(sites, "res_river", Homes::river());
	add_levels(sites, "res_woods", Homes::woods());
	add_levels(sites, "res_works", Homes::works());
	add_levels(sites, "res_park", Homes::park());
	return Easel::paint(count, arguments, paintings_of(sites));
}
