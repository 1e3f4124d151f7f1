#pragma once

#include "engine/base/json.h"

#include <array>
#include <cstring>
#include <limits>
#include <map>
#include <set>

// A class whose state is saved by name lists its fields once, a line each. What a line says beyond
// the name is what the field may be:
//
//	template <class V> void fields(V& visit) {
//		visit("version", VERSION);                   // a constant is written, never read
//		visit("swapped", swapped);
//		visit("best", best, 0);                      // a number from 0 on; a save's, if anybody can get that far
//		visit("height", height, 0, TOP);             // or within a range, both ends included
//		visit("state", state, OVER);                 // an enumeration up to its last value, or from one to another
//		visit("day", day, Days::is_day);             // what a question says yes to
//		visit("top", top, 1);                        // in lists and maps: each item
//		visit("prizes", prizes, [](Id id, int count) { return count > 0 && Prizes::known(id); });
//		visit("best_streak", best_streak, streak);   // fields further up are read by now
//	}
//
// Fields are whatever a Value holds, enumerations, classes that have `fields` themselves, and vectors,
// arrays, sets and maps of these. Saving, looking inside from tests and tools, and both ways back go
// over that list:
//
//	restore   for snapshots: one wrong value, and the record is none of ours
//	read      for saves, which must open whatever befell them: what is usable is taken, a key at a time
//
// Both take what came through JSON as well, where 12.0 stands as 12 and ids, vectors and the keys of
// maps as texts and lists. Reals are finite unless their range says otherwise.
namespace Fields {

// Nobody counts further in a lifetime of play: a thousand a second for thirty years.
inline constexpr int64_t MOST_COUNT = 1'000'000'000'000;

// Nothing was said about the field.
struct Anything {
	template <class T>
	bool operator()(const T& v) const {
		if constexpr (std::floating_point<T>) return std::isfinite(v);
		return true;
	}
};

// How a field's type becomes a Value and back. `take` leaves the field alone where it answers false:
// another kind of value, or one that the rule forbids. Where it is `mild`, numbers are cut and held to
// what the rule allows, and lists and maps do without the items that are no good.
template <class T>
struct Codec {
	static Value give(const T& v) { return Value(v); }
	template <class Rule = Anything>
	static bool take(const Value& from, T& to, const Rule& rule = {}, bool = false) {
		const T* v = from.as<T>();
		if (!v || !rule(*v)) return false;
		to = *v;
		return true;
	}
};
template <>
struct Codec<Value> {
	static Value give(const Value& v) { return v; }
	template <class Rule = Anything>
	static bool take(const Value& from, Value& to, const Rule& rule = {}, bool = false) {
		if (!rule(from)) return false;
		to = from;
		return true;
	}
};
template <OneOf<std::string, Id> T>
struct Codec<T> {
	static Value give(const T& v) { return Value(v); }
	template <class Rule = Anything>
	static bool take(const Value& from, T& to, const Rule& rule = {}, bool = false) {
		if (!from.is_text()) return false;
		T v = from.text();
		if (!rule(v)) return false;
		to = std::move(v);
		return true;
	}
};
template <std::integral T>
	requires(!std::same_as<T, bool>)
struct Codec<T> {
	static Value give(T v) { return Value(v); }
	template <class Rule = Anything>
	static bool take(const Value& from, T& to, const Rule& rule = {}, bool mild = false) {
		using Ends = std::numeric_limits<T>;
		int64_t whole = from.whole();
		if (mild && from.is_number()) whole = std::in_range<T>(whole) ? whole : whole < 0 ? int64_t(Ends::min()) : int64_t(Ends::max());
		else if (!from.is(Value::INT) || !std::in_range<T>(whole)) return false;
		T v = static_cast<T>(whole);
		if (!rule(v)) return false;
		to = v;
		return true;
	}
};
template <std::floating_point T>
struct Codec<T> {
	static Value give(T v) { return Value(v); }
	template <class Rule = Anything>
	static bool take(const Value& from, T& to, const Rule& rule = {}, bool = false) {
		T v = static_cast<T>(from.real());
		if (!from.is_number() || std::isnan(v) || !rule(v)) return false;
		to = v;
		return true;
	}
};
// The rule is asked for the number: an enumeration never holds what it doesn't have.
template <class T>
	requires std::is_enum_v<T>
struct Codec<T> {
	static Value give(T v) { return Value(static_cast<int64_t>(v)); }
	template <class Rule = Anything>
	static bool take(const Value& from, T& to, const Rule& rule = {}, bool = false) {
		int64_t number = from.whole();
		if (!from.is(Value::INT) || !rule(number)) return false;
		to = static_cast<T>(number);
		return true;
	}
};
template <class T, size_t N>
struct Codec<std::array<T, N>> {
	static Value give(const std::array<T, N>& v) {
		List list;
		for (const T& item : v) list.push_back(Codec<T>::give(item));
		return list;
	}
	template <class Rule = Anything>
	static bool take(const Value& from, std::array<T, N>& to, const Rule& rule = {}, bool mild = false) {
		std::array<T, N> taken = to;
		if (!from.is(Value::LIST) || from.list().size() != N) return false;
		for (size_t i = 0; i < N; ++i)
			if (!Codec<T>::take(from.list()[i], taken[i], rule, mild) && !mild) return false;
		to = std::move(taken);
		return true;
	}
};
// Vectors, colours and placements: nothing but 32-bit parts.
template <OneOf<Vec2, Vec2i, Vec3, Vec4, Quat, Color, Rect, Basis, Transform> T>
struct Codec<T> {
	using Part = std::conditional_t<std::same_as<T, Vec2i>, int32_t, float>;
	using Parts = std::array<Part, sizeof(T) / sizeof(Part)>;
	static Value give(const T& v) { return Value(v); }
	template <class Rule = Anything>
	static bool take(const Value& from, T& to, const Rule& rule = {}, bool = false) {
		Parts parts{};
		if (const T* same = from.as<T>()) std::memcpy(&parts, same, sizeof parts);
		else if (!Codec<Parts>::take(from, parts)) return false;
		T v;
		std::memcpy(static_cast<void*>(&v), &parts, sizeof parts);
		if (!std::ranges::all_of(parts, Anything()) || !rule(v)) return false;
		to = v;
		return true;
	}
};

template <class T>
inline constexpr bool IS_ROW = false;
template <class T>
inline constexpr bool IS_ROW<std::vector<T>> = true;
template <class T>
inline constexpr bool IS_ROW<std::set<T>> = true;
template <class T>
	requires IS_ROW<T>
struct Codec<T> {
	using Item = typename T::value_type;
	static constexpr bool HAS_KIND = std::constructible_from<Value, const T&>;  // of Value's own
	static Value give(const T& v) {
		if constexpr (HAS_KIND) return Value(v);
		List list;
		for (const Item& item : v) list.push_back(Codec<Item>::give(item));
		return list;
	}
	template <class Rule = Anything>
	static bool take(const Value& from, T& to, const Rule& rule = {}, bool mild = false) {
		T taken;
		auto add = [&](const Value& given) {
			Item item{};
			bool good = Codec<Item>::take(given, item, rule, mild);
			if (good) taken.insert(taken.end(), std::move(item));
			return good || mild;
		};
		if constexpr (HAS_KIND && !std::same_as<T, List>)
			if (const T* same = from.as<T>()) {
				if (!std::ranges::all_of(*same, add)) return false;
				to = std::move(taken);
				return true;
			}
		if (!from.is(Value::LIST) || !std::ranges::all_of(from.list(), add)) return false;
		to = std::move(taken);
		return true;
	}
};
template <class K, class T>
struct Codec<std::map<K, T>> {
	static_assert(!std::is_enum_v<K>, "keep such a map by numbers or ids: nothing says which values the enumeration has");
	static Value give(const std::map<K, T>& v) {
		Map map;
		for (const auto& [key, item] : v) map.set(Codec<K>::give(key), Codec<T>::give(item));
		return map;
	}
	template <class Rule = Anything>
	static bool take(const Value& from, std::map<K, T>& to, const Rule& rule = {}, bool mild = false) {
		if (!from.is(Value::MAP)) return false;
		std::map<K, T> taken;
		for (const auto& [name, given] : from.map()) {
			K key{};
			T item{};
			bool good = take_key(name, key);
			if constexpr (std::invocable<const Rule&, const K&, const T&>) good = good && Codec<T>::take(given, item, Anything(), mild) && rule(key, item);
			else good = good && Codec<T>::take(given, item, rule, mild);
			if (good) taken.insert_or_assign(std::move(key), std::move(item));
			else if (!mild) return false;
		}
		to = std::move(taken);
		return true;
	}

private:
	// All keys of JSON are texts: what was none stands there as its own JSON.
	static bool take_key(const Value& name, K& to) {
		if (Codec<K>::take(name, to)) return true;
		if (!name.is_text()) return false;
		const std::optional<Value> was = Json::parse(name.text());
		return was && Codec<K>::take(*was, to);
	}
};

// What a line says of its field. In lists and maps it speaks of the items.
template <class T>
struct SpokenOf { using Type = T; };
template <class T>
	requires IS_ROW<T>
struct SpokenOf<T> : SpokenOf<typename T::value_type> {};
template <class T, size_t N>
struct SpokenOf<std::array<T, N>> : SpokenOf<T> {};
template <class K, class T>
struct SpokenOf<std::map<K, T>> : SpokenOf<T> {};

template <class Field>
Anything rule(bool) {
	static_assert(!std::is_enum_v<typename SpokenOf<Field>::Type>, "the line of an enumeration names its last value: visit(\"state\", state, OVER)");
	return {};
}
template <class Field, class Question>
	requires(!std::is_arithmetic_v<Question> && !std::is_enum_v<Question>)
const Question& rule(bool, const Question& fits) { return fits; }
template <class Field, class... Ends>
	requires(sizeof...(Ends) <= 2 && ((std::is_arithmetic_v<Ends> || std::is_enum_v<Ends>) && ...))
auto rule(bool mild, const Ends&... given) {
	using Type = typename SpokenOf<Field>::Type;
	constexpr bool ENUM = std::is_enum_v<Type>;
	using T = std::conditional_t<ENUM, int64_t, Type>;
	const std::array<T, sizeof...(Ends)> ends{static_cast<T>(given)...};
	// A count without an end has room left to count on.
	const T low = ENUM && ends.size() == 1 ? T(0) : ends.front();
	const bool endless = !ENUM && ends.size() == 1;
	const T high = endless ? std::numeric_limits<T>::max() / 2 : ends.back();
	return [=](T& v) {
		if (mild && endless && (v > high || static_cast<double>(v) > MOST_COUNT)) return false;  // held to any end it would stand for ever
		if (mild && !ENUM) v = std::max(low, std::min(v, high));
		return low <= v && v <= high;
	};
}

// A number that the record lacks must suit its line all the same: that may speak of a field further up.
template <class F>
bool suits(F& field, const auto& rule) {
	if constexpr (std::is_arithmetic_v<F>) return rule(field);
	return true;
}

// Over what else the record should hold (see `read`).
template <class T>
Map save(const T& object, Map others = {}) {
	auto visit = [&]<class F>(const char* name, F& field, const auto&...) { others.set(name, Codec<std::remove_const_t<F>>::give(field)); };
	const_cast<T&>(object).fields(visit);
	return others;
}

// False when the record holds another kind of value for a field, or one that its line forbids; such
// fields stay as they are, like those that are missing.
template <class T>
bool restore(T& object, const Map& record) {
	bool good = true;
	auto visit = [&]<class F>(const char* name, F& field, const auto&... allowed) {
		if constexpr (!std::is_const_v<F>) {
			const auto& fits = rule<F>(false, allowed...);
			good = (record.has(name) ? Codec<F>::take(record.get(name), field, fits) : suits(field, fits)) && good;
		}
	};
	object.fields(visit);
	return good;
}

// Numbers come whole and within their range, lists and maps without what they may not hold; all that
// is of no use leaves the field as it is, so begin with a fresh object. Answers the entries that it
// has no fields for: with them, `save` keeps what a newer version of the app wrote there.
template <class T>
Map read(T& object, const Map& file) {
	Map others = file;
	auto visit = [&]<class F>(const char* name, F& field, const auto&... allowed) {
		if constexpr (!std::is_const_v<F>) {
			const auto& fits = rule<F>(true, allowed...);
			if (!Codec<F>::take(file.get(name), field, fits, true)) suits(field, fits);
		}
		others.erase(name);
	};
	object.fields(visit);
	return others;
}

// Classes that list their fields are fields themselves.
struct Visitor {
	void operator()(const char*, auto&, const auto&...) {}
};
template <class T>
concept Listed = requires(T& object, Visitor& visit) { object.fields(visit); };
template <Listed T>
struct Codec<T> {
	static Value give(const T& v) { return save(v); }
	template <class Rule = Anything>
	static bool take(const Value& from, T& to, const Rule& rule = {}, bool mild = false) {
		if (!from.is(Value::MAP)) return false;
		if constexpr (std::copyable<T>) {
			T taken = to;
			if (!fill(taken, from.map(), mild) || !rule(taken)) return false;
			to = std::move(taken);
			return true;
		} else {
			return fill(to, from.map(), mild) && rule(to);  // there is only this one: it keeps what was good
		}
	}

private:
	static bool fill(T& to, const Map& from, bool mild) {
		if (!mild) return restore(to, from);
		read(to, from);
		return true;
	}
};

// Nothing when there is no such field.
template <class T>
Value get(const T& object, std::string_view name) { return save(object).get(std::string(name)); }

}  // namespace Fields
