#pragma once

#include "engine/base/fields.h"

#include <ranges>
#include <tuple>

// The rule constants of the headers that the build names (see cmake/RuleConstants.cmake). There is
// no second copy of a value: the build writes a table that names the constants themselves.
namespace Constants {

// By the names that the build gives their headers: "run/upgrades" is src/pusher/rules/upgrades.h.
std::vector<std::string> modules();
// In the order in which they are declared. Those of the class that the header is about have their
// plain names, those of other and of inner classes stand as "DrinkView.CUP_WIDTH". An enumeration
// is a map from its names to their numbers. Empty when there is no such module.
Map of(std::string_view module);

// Lists of all kinds become lists, enumerations numbers, and records that have `fields` maps. A list whose records have
// a `key` is a map of them by that.
template <class T>
Value value(const T& v) {
	if constexpr (std::constructible_from<Value, const T&>) {
		return Value(v);
	} else if constexpr (std::is_enum_v<T>) {
		return static_cast<int64_t>(v);
	} else if constexpr (requires { typename T::mapped_type; }) {
		Map map;
		for (const auto& [key, item] : v) map.set(value(key), value(item));
		return map;
	} else if constexpr (requires { v.has_value(); }) {
		return v ? value(*v) : Value();
	} else if constexpr (requires { std::ranges::begin(v)->key(); }) {
		Map map;
		for (const auto& item : v) map.set(value(item.key()), value(item));
		return map;
	} else if constexpr (std::ranges::range<const T>) {
		List list;
		for (const auto& item : v) list.push_back(value(item));
		return list;
	} else if constexpr (requires { std::tuple_size<T>::value; }) {
		return std::apply([](const auto&... items) { return List{value(items)...}; }, v);
	} else {
		return Fields::save(v);
	}
}

// A written table, known from the start of the program and read when it is asked for.
struct Module {
	Module(const char* name, void (*list)(Map& into));
};

}  // namespace Constants
