#pragma once

#include "art/town/site.h"

// What stands in the town instead of one house in a hundred, by the names of its album.
namespace Oddities {
void visitors(Plot& plot);
void big_duck(Plot& plot);
void old_boot(Plot& plot);
void gnome_rule(Plot& plot);
void shed_project(Plot& plot);
void large_cat(Plot& plot);
void hedge_o_saurs(Plot& plot);
void teapot(Plot& plot);
void wrong_way_up(Plot& plot);
void up_and_away(Plot& plot);
}  // namespace Oddities
