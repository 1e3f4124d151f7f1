#include "engine/base/id.h"

#include <mutex>
#include <shared_mutex>
#include <unordered_set>

const std::string Id::EMPTY;

namespace {

struct Names {
	std::shared_mutex lock;
	std::unordered_set<std::string> all;  // its texts never move
};

// Never taken down: ids are used until the last destructor.
Names& names() {
	static Names* names = new Names;
	return *names;
}

}  // namespace

Id::Id(std::string_view text) {
	if (text.empty()) return;
	std::string name(text);
	Names& known = names();
	{
		std::shared_lock reading(known.lock);
		auto at = known.all.find(name);
		if (at != known.all.end()) {
			text_ = &*at;
			return;
		}
	}
	std::unique_lock writing(known.lock);
	text_ = &*known.all.insert(std::move(name)).first;
}
