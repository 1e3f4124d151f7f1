#pragma once

#include "src/pusher/rules/surprises/surprise.h"

// The index of all kinds, in the order in which the weighted pick walks them. It is empty until somebody who knows the
// kinds hands them in: the rules themselves know none.
namespace Surprises {
using Maker = std::unique_ptr<Surprise> (*)();
inline std::vector<Maker> ALL;

std::vector<std::unique_ptr<Surprise>> make_all();
std::unique_ptr<Surprise> make(Id id);  // null when no kind has this id
}  // namespace Surprises
