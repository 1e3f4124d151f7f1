#pragma once

#include "src/prizes/album_sets.h"

// The plush that everybody is after on a day: consecutive days step through all of them.
class ButterChase {
public:
	static constexpr int STEP = 7;
	static constexpr int EPOCH_OFFSET = 5;

	static Id id_for(std::string_view day);

	// How the plush of a heap shine: each as it would in the album once it is won, and the one that is chased in gold.
	using Finishes = std::map<Id, AlbumSets::Finish>;
	static Finishes finishes(const AlbumSets::Counts& album, Id chase);
};
