#pragma once

#include "src/pusher/rules/table.h"

// What all surprises and their views lean on.
namespace SurpriseKit {
// Puts a view on the table. Its pieces glide between ticks.
inline Spatial& mount(std::unique_ptr<Spatial> view, Table& table) {
	view->set_smooth(Spatial::Smooth::ON);
	return table.add(std::move(view));
}
}  // namespace SurpriseKit
