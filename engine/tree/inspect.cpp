/*
 * Holds one list of named look-ups and answers dotted paths from it. What is stored is a function,
 * so each question reads the state of that moment. The path is split into a registered name and a
 * rest, and the rest is walked key by key through maps and lists.
 */
#include "engine/tree/inspect.h"

#include <charconv>

namespace {

struct Named {
	std::string path;
	std::shared_ptr<Object::Life> owner;
	std::function<Value()> look;
};

std::vector<Named>& alive() {
	static std::vector<Named> all;
	// Cleared at every access, so no look-up runs after its owner has ended.
	std::erase_if(all, [](const Named& named) { return !named.owner->alive; });
	return all;
}

// One step into a map or a list.
std::optional<Value> part(const Value& whole, std::string_view key) {
	int64_t number = -1;
	// The whole key must be digits: "3" is a number, "3a" stays text.
	bool is_number = std::from_chars(key.data(), key.data() + key.size(), number).ptr == key.data() + key.size();
	if (whole.is(Value::LIST)) {
		if (!is_number || number < 0 || number >= std::ssize(whole.list())) return std::nullopt;
		return whole.list()[number];
	}
	// Map keys may be text, an Id or a number, so the same spelling is tried as each in turn.
	for (const Value& kind : {Value(key), Value(Id(key)), is_number ? Value(number) : Value(key)})
		if (whole.map().has(kind)) return whole[kind];
	return std::nullopt;
}

std::optional<Value> walk(std::optional<Value> at, std::string_view path) {
	while (at && !path.empty()) {
		size_t end = std::min(path.find('.'), path.size());
		at = part(*at, path.substr(0, end));
		path.remove_prefix(std::min(end + 1, path.size()));
	}
	return at;
}

}  // namespace

void Inspect::name(const Object& owner, const std::string& path, std::function<Value()> look) {
	alive().push_back({path, owner.life(), std::move(look)});
}

std::optional<Value> Inspect::get(std::string_view path) {
	const std::vector<Named>& all = alive();
	// The longest name first: "table.coins_on_table" may stand beside "table".
	for (size_t length = path.size(); length != std::string_view::npos && length > 0; length = path.rfind('.', length - 1)) {
		// Runs backwards so that the newest equal name wins. The first match decides: if the rest
		// of the path fails there, shorter names aren't tried.
		for (size_t i = all.size(); i-- > 0;)
			if (all[i].path == path.substr(0, length)) return walk(all[i].look(), path.substr(std::min(length + 1, path.size())));
	}
	return std::nullopt;
}

std::vector<std::string> Inspect::names() {
	std::vector<std::string> names;
	for (const Named& named : alive()) names.push_back(named.path);
	return names;
}
