#pragma once

#include "src/prizes/things/thing_def.h"

using ThingList = std::vector<std::unique_ptr<ThingDef>>;

// Each album set makes its prize objects anew, in the order in which the album shows them. The sets
// stand in the order of the catalogue, and each has a file of its name here: the build bakes them apart.
ThingList originals_set();
ThingList junk_drawer_set();
ThingList snack_bar_set();
ThingList toy_box_set();
ThingList lost_found_set();
ThingList yard_sale_set();
ThingList arcade_floor_set();
ThingList top_shelf_set();
ThingList grandmas_handbag_set();
ThingList sofa_cushions_set();
ThingList wrong_delivery_set();
ThingList mad_lab_set();
ThingList haunted_attic_set();
ThingList holiday_leftovers_set();

inline constexpr ThingList (*THING_SETS[])() = {
	originals_set, junk_drawer_set, snack_bar_set, toy_box_set, lost_found_set,
	yard_sale_set, arcade_floor_set, top_shelf_set, grandmas_handbag_set, sofa_cushions_set,
	wrong_delivery_set, mad_lab_set, haunted_attic_set, holiday_leftovers_set,
};

// One of each class, as members of the set with that id.
template <class... T>
ThingList set_of(Id set_id) {
	ThingList things;
	(things.push_back(std::make_unique<T>()), ...);
	for (auto& thing : things) thing->set_id = set_id;
	return things;
}
