#pragma once

#include "engine/base/id.h"

#include <vector>

// Everything that can be won into the album: 22 plush animals, pictured on prize coins, and the
// prize objects of the catalogue.
class Prizes {
public:
	struct Animal {
		const char* id;
		const char* name;
		const char* blurb;

		template <class V>
		void fields(V& visit) {
			visit("id", id);
		}
	};
	static const std::vector<Animal> ALL;  // a prize coin's picture is its animal's place here

	struct Info {
		Id id;
		std::string name, blurb;
		bool object = false;
	};

	static const std::vector<Id>& ids();  // the animals
	// The picture of a prize coin; objects have none of their own and get one of the animals'.
	static int prize_index(Id id);
	// An empty id for what nobody knows. Objects that this build lacks are still told of.
	static Info info(Id id);
	static bool has(Id id);        // an animal
	static bool known(Id id);      // an animal or an object of the album
	static bool is_object(Id id) { return known(id) && !has(id); }
	static std::vector<Id> collection();
};
