#pragma once

#include "engine/base/fields.h"

#include <set>

// Lets records inside records, and sets of texts, go into the service's file and come back.
namespace Fields {

struct AnyField {
	template <class F>
	void operator()(const char*, F&) {}
};
template <class T>
concept Record = requires(T& record, AnyField& any) { record.fields(any); };

template <Record T>
struct Codec<T> {
	static Value give(const T& v) { return save(v); }
	static bool take(const Value& from, T& to) { return from.is(Value::MAP) && restore(to, from.map()); }
};

template <>
struct Codec<std::set<std::string>> {
	static Value give(const std::set<std::string>& v) { return List(v.begin(), v.end()); }
	static bool take(const Value& from, std::set<std::string>& to) {
		to.clear();
		for (const Value& text : from.list()) to.insert(text.text());
		return from.is(Value::LIST);
	}
};

}  // namespace Fields
