#pragma once

#include "engine/base/value.h"

#include <map>

// A class whose state is saved by name lists its fields once:
//
//	template <class V> void fields(V& visit) { visit("bank", bank); visit("_since_combo", _since_combo); }
//
// Saving, restoring and looking inside from tests and tools all go over that list.
namespace Fields {

// How a field's type becomes a Value and back; `take` refuses a value of another kind.
template <class T>
struct Codec {
	static Value give(const T& v) { return Value(v); }
	static bool take(const Value& from, T& to) {
		const T* v = from.as<T>();
		if (v) to = *v;
		return v != nullptr;
	}
};
template <std::integral T>
	requires(!std::same_as<T, bool>)
struct Codec<T> {
	static Value give(T v) { return Value(v); }
	static bool take(const Value& from, T& to) {
		if (!from.is(Value::INT) || !std::in_range<T>(from.whole())) return false;
		to = static_cast<T>(from.whole());
		return true;
	}
};
template <std::floating_point T>
struct Codec<T> {
	static Value give(T v) { return Value(v); }
	static bool take(const Value& from, T& to) {
		if (!from.is(Value::REAL)) return false;
		to = static_cast<T>(from.real());
		return true;
	}
};
template <class T>
	requires std::is_enum_v<T>
struct Codec<T> {
	static Value give(T v) { return Value(static_cast<int64_t>(v)); }
	static bool take(const Value& from, T& to) {
		if (!from.is(Value::INT)) return false;
		to = static_cast<T>(from.whole());
		return true;
	}
};
// Lists of anything that has a codec, refilled in place; one bad item refuses the list.
template <class T>
	requires(!std::constructible_from<Value, std::vector<T>>)
struct Codec<std::vector<T>> {
	static Value give(const std::vector<T>& v) {
		List list;
		for (const T& item : v) list.push_back(Codec<T>::give(item));
		return list;
	}
	static bool take(const Value& from, std::vector<T>& to) {
		if (!from.is(Value::LIST)) return false;
		std::vector<T> taken;
		for (const Value& item : from.list())
			if (!Codec<T>::take(item, taken.emplace_back())) return false;
		to = std::move(taken);
		return true;
	}
};
template <class K, class T>
struct Codec<std::map<K, T>> {
	static Value give(const std::map<K, T>& v) {
		Map map;
		for (const auto& [key, item] : v) map.set(Codec<K>::give(key), Codec<T>::give(item));
		return map;
	}
	static bool take(const Value& from, std::map<K, T>& to) {
		if (!from.is(Value::MAP)) return false;
		std::map<K, T> taken;
		for (const auto& [key, item] : from.map()) {
			K k;
			if (!Codec<K>::take(key, k) || !Codec<T>::take(item, taken[k])) return false;
		}
		to = std::move(taken);
		return true;
	}
};
template <>
struct Codec<Value> {
	static Value give(const Value& v) { return v; }
	static bool take(const Value& from, Value& to) {
		to = from;
		return true;
	}
};

template <class T>
Map save(const T& object) {
	Map out;
	auto visit = [&]<class F>(const char* name, F& field) { out.set(name, Codec<F>::give(field)); };
	const_cast<T&>(object).fields(visit);
	return out;
}

// Fields missing from the record stay; false when one was there with another kind of value.
template <class T>
bool restore(T& object, const Map& record) {
	bool good = true;
	auto visit = [&]<class F>(const char* name, F& field) {
		if (record.has(name)) good = Codec<F>::take(record.get(name), field) && good;
	};
	object.fields(visit);
	return good;
}

// Nothing when there is no such field.
template <class T>
Value get(const T& object, std::string_view name) { return save(object).get(std::string(name)); }

}  // namespace Fields
