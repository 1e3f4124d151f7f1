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

// What may stand on a lot at levels 1 to 3: "ind_1_a" to "ind_3_d". Where there are fewer than four, the others are
// twins of the first two.
using Levels = std::array<std::vector<void (*)(Plot&)>, 3>;
void add_levels(std::vector<Site>& sites, const std::string& name, const Levels& levels);

// Small things are painted larger than they stand.
double zoom_of(std::string_view name);

// Paints each by day and, as NAME_night, by night.
std::vector<Painting> paintings_of(const std::vector<Site>& sites);
