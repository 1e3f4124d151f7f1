/*
 * Answers what a prize id stands for: an animal from ALL, an object from AlbumSets, or nothing
 * known. ids() is drawn from ALL, and the other lookups build on it. info() tries its sources from
 * the fullest to the barest: the animal, the thing's definition, a name made from the id, and last
 * an empty Info.
 */
#include "src/prizes/prizes.h"

#include "engine/base/hash.h"
#include "engine/base/text.h"
#include "src/prizes/album_sets.h"
#include "src/prizes/things/things.h"

#include <algorithm>

// prize_index() returns places in this list, so a row put in the middle shifts the pictures of
// those after it. A row at the end leaves the animals alone but changes the remainder that picks a
// picture for other ids.
const std::vector<Prizes::Animal> Prizes::ALL = {
	{"fox", "Red Fox", "Clever, gorgeous, and absolutely in your trash. Owns it."},
	{"owl", "Barn Owl", "Silent, wise, and judging every drop you have ever made."},
	{"otter", "River Otter", "Holds hands while it sleeps. Will still steal your damn lunch."},
	{"octopus", "Octopus", "Nine brains, three hearts, zero interest in your quota."},
	{"bison", "Bison", "A ton of beef with the patience of a parking meter. Do not pet."},
	{"cardinal", "Cardinal", "Bright red and furious at its own reflection. Relatable."},
	{"raccoon", "Raccoon", "Washes its hands before committing crimes. A professional."},
	{"hedgehog", "Hedgehog", "A small ball of anxiety and knives. Handle with love."},
	{"red_panda", "Red Panda", "Stands up to look scary. It is the least scary thing alive."},
	{"axolotl", "Axolotl", "Smiles through everything. Regrows limbs out of pure spite."},
	{"capybara", "Capybara", "Friends with everyone, bothered by nothing. Unbelievably chill bastard."},
	{"corgi", "Corgi", "Short legs, big opinions, and an ass that has its own fan club."},
	{"tabby", "Tabby Cat", "Knocked this medallion off a shelf just to watch it fall."},
	{"honeybee", "Honeybee", "Works itself to death for a queen. Read the contract, kid."},
	{"luna_moth", "Luna Moth", "No mouth, one week to live, still the best-dressed thing in the yard."},
	{"sea_turtle", "Sea Turtle", "A hundred years old and still not in a hurry. Hell of a pension."},
	{"hummingbird", "Hummingbird", "Heart rate of 1,200 and a temper to match. Tiny, shiny, pissed."},
	{"koi", "Koi", "Worth more than your car and it knows. Lives in a pond anyway."},
	{"narwhal", "Narwhal", "A whale with a sword on its face. Nobody signed off on this."},
	{"opossum", "Opossum", "Plays dead at the first sign of trouble. Honestly, same."},
	{"highland_cow", "Highland Cow", "Cannot see a damn thing through that fringe. Thriving regardless."},
	{"peacock", "Peacock", "All that plumage and it screams like a rusty gate. Worth it."},
};

const std::vector<Id>& Prizes::ids() {
	// Filled once, on the first call, which must come after ALL is built; a call from another
	// file's static setup could catch ALL still empty.
	static const std::vector<Id> all = [] {
		std::vector<Id> ids;
		for (const Animal& animal : ALL) ids.push_back(animal.id);
		return ids;
	}();
	return all;
}

int Prizes::prize_index(Id id) {
	const auto place = std::ranges::find(ids(), id) - ids().begin();
	// An id that isn't found gives a place equal to the size, and its hash chooses instead: a hash
	// of 45 with 22 animals gives 1, the owl. The same id gets the same picture every time.
	return static_cast<int>(place < std::ssize(ids()) ? place : hash32(id.text()) % ids().size());
}

Prizes::Info Prizes::info(Id id) {
	for (const Animal& animal : ALL)
		if (id == animal.id) return {id, animal.name, animal.blurb};
	// Asked before the id is known to be an object, so a null here just means that there is no
	// definition.
	if (const ThingDef* thing = Things::def(Things::index_of(id))) return {id, thing->name, thing->blurb, true};
	if (!is_object(id)) return {};
	// An id such as "snow_globe" becomes "snow globe" before it is capitalized.
	std::string name = id.text();
	std::replace(name.begin(), name.end(), '_', ' ');
	return {id, Text::capitalized(name), "Somewhere in the machine. Not on this phone's machine yet: an update brings it.", true};
}

bool Prizes::has(Id id) { return std::ranges::count(ids(), id) > 0; }

bool Prizes::known(Id id) { return has(id) || std::ranges::count(AlbumSets::object_ids(), id) > 0; }

std::vector<Id> Prizes::collection() {
	// A copy, so adding the objects leaves the shared list as it is; animals come first.
	std::vector<Id> all = ids();
	all.insert(all.end(), AlbumSets::object_ids().begin(), AlbumSets::object_ids().end());
	return all;
}
