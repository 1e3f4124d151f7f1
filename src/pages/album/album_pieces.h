#pragma once

#include "engine/ui/boxes.h"
#include "engine/ui/button.h"
#include "src/prizes/album_sets.h"

// What the prize album's page is made of; see AlbumBook.
namespace AlbumPieces {

using Set = AlbumSets::Set;
using Counts = AlbumSets::Counts;

// By finish: none, bronze, silver, gold.
inline constexpr Color FINISH_INK[] = {{0.6, 0.6, 0.66}, {0.86, 0.53, 0.3}, {0.8, 0.85, 0.93}, {1.0, 0.8, 0.3}};
static_assert(std::size(FINISH_INK) == AlbumSets::FINISHES);

// How a run changed a set.
enum Gain { NOTHING, RISEN, COMPLETED };

// Leads to a set.
std::unique_ptr<Button> chip(const Set& set, const Counts& found);
// Tells of the sets that a run made better.
std::unique_ptr<Panel> callout(const std::vector<std::pair<const Set*, Gain>>& sets, const Counts& found);
// Heads a set: its painting, how far it is and what it gives.
std::unique_ptr<Panel> header(const Set& set, const Counts& found, Gain gain);
// A prize won so many times. `first`: who in the house found it first; empty when nobody did.
std::unique_ptr<Button> cell(Id prize, int64_t count, const std::string& first);

}  // namespace AlbumPieces
