#pragma once

#include "art/paint/easel.h"
#include "plot.h"

// A picture of the town: who builds it, and how it is framed.
struct Site {
	std::string name;  // "res_plain_1_a"
	std::function<void(Plot&)> build;
	bool lights = true;  // has a picture by night
	bool twin = false;   // see Plot
};

// Levels 1 to 3, two of each and their twins: "ind_1_a" and "ind_1_b", "ind_1_c" and "ind_1_d", to "ind_3_d".
void add_levels(std::vector<Site>& sites, const std::string& name, void (*build)(Plot& plot, int level, bool second));

// Small things are painted larger than they stand.
double zoom_of(std::string_view name);

// Paints each by day and, as NAME_night, by night.
std::vector<Painting> paintings_of(const std::vector<Site>& sites);
