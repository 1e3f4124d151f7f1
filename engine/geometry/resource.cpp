/*
 * Numbers resources and collects the ids of dead ones. Destructors add to one list under a lock,
 * and `take_dead` empties it, so each id is reported once.
 */
#include "engine/geometry/resource.h"

#include "engine/tree/redraw.h"

#include <atomic>
#include <mutex>
#include <utility>

namespace {
// Raised before use: the first id is 1.
std::atomic<uint64_t> last_id{0};

struct Dead {
	std::mutex lock;
	std::vector<uint64_t> ids;
};
// Never destroyed: resources in static caches die after everything else.
Dead& dead() {
	static Dead& all = *new Dead;
	return all;
}
}  // namespace

Resource::Resource() : id_(++last_id) {}

Resource::~Resource() {
	std::lock_guard guard(dead().lock);
	dead().ids.push_back(id_);
}

void Resource::changed() {
	++version_;
	Redraw::ask();
}

std::vector<uint64_t> Resource::take_dead() {
	std::lock_guard guard(dead().lock);
	return std::exchange(dead().ids, {});
}
