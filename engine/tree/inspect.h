#pragma once

#include "engine/base/fields.h"
#include "engine/tree/object.h"

#include <functional>
#include <optional>

// How tools and tests look into what runs. A scene names its objects when it enters, a line each:
//
//	Inspect::name(*this, "run", *run);  // anything that has `fields`
//	Inspect::name(*this, "table.coins_on_table", [this] { return table->coins_on_table(); });
//
// A name ends with its owner. The newest of equal names counts.
namespace Inspect {
void name(const Object& owner, const std::string& path, std::function<Value()> look);

template <std::invocable F>
void name(const Object& owner, const std::string& path, F look) {
	name(owner, path, std::function<Value()>([look = std::move(look)] { return Fields::Codec<std::decay_t<decltype(look())>>::give(look()); }));
}
template <class T>
	requires(!std::invocable<T>)
void name(const Object& owner, const std::string& path, T& object) {
	if constexpr (std::derived_from<T, Object>) {
		name(owner, path, std::function<Value()>([object = Ref<T>(object)] { return object ? Value(Fields::save(*object)) : Value(); }));
	} else {
		name(owner, path, std::function<Value()>([&object] { return Value(Fields::save(object)); }));
	}
}

// "run", "run.bank", "run.cards.0": a name, then keys of maps and places in lists. Nothing at all
// when there is no such thing.
std::optional<Value> get(std::string_view path);
std::vector<std::string> names();
}  // namespace Inspect
