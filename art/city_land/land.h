#pragma once

#include "art/town/site.h"

// What the town stands on and among.
namespace Land {
// Repeats without a seam every two tiles.
std::vector<Painting> grounds();
std::vector<Site> woods();
std::vector<Site> shore();
std::vector<Site> ducks();
// Lots where nothing stands yet: "site_res", "site_com", "site_ind".
std::vector<Site> building_sites();
// Cars go toward +x, or away from us toward -x; boats toward +x.
std::vector<Site> traffic();
Painting puff();  // of smoke
}  // namespace Land
