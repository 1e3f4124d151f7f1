#pragma once

#include "engine/base/id.h"
#include "engine/base/maths.h"

#include <concepts>
#include <initializer_list>
#include <memory>
#include <string>
#include <utility>
#include <variant>
#include <vector>

class Value;
using List = std::vector<Value>;
using Bytes = std::vector<uint8_t>;

template <class T, class... Kinds>
concept OneOf = (std::same_as<T, Kinds> || ...);

// Keys to values, in the order in which they were first set. Keys are mostly texts; ids and
// whole numbers are keys of their own kind ("1" and 1 are two entries).
class Map {
public:
	using Entry = std::pair<Value, Value>;
	using value_type = Entry;
	using const_iterator = const Entry*;

	Map();
	Map(std::initializer_list<Entry> entries);
	Map(const Map&);
	Map(Map&&) noexcept;
	Map& operator=(const Map&);
	Map& operator=(Map&&) noexcept;
	~Map();

	size_t size() const;
	bool empty() const { return size() == 0; }
	bool has(const Value& key) const;
	// Nothing where there is no such key.
	const Value& get(const Value& key) const;
	const Value& operator[](const Value& key) const { return get(key); }
	// Makes the entry where it is missing.
	Value& at(const Value& key);
	void set(const Value& key, Value value);
	bool erase(const Value& key);
	void clear();
	bool operator==(const Map&) const;

	const Entry* begin() const;
	const Entry* end() const;

private:
	struct Index;  // finds keys of large maps without a walk
	std::vector<Entry> entries_;
	std::unique_ptr<Index> index_;
	size_t find(const Value& key) const;
};

// One value of any kind that saves, snapshots, JSON and the rules record know. Kinds are kept
// apart: 1, 1.0 and true are three different values. Copies are deep.
class Value {
public:
	// Their numbers stand in files: new kinds go to the end.
	enum Kind {
		NOTHING, FLAG, INT, REAL, TEXT, ID, VEC2, VEC2I, VEC3, VEC4, QUAT, COLOR, RECT, BASIS, TRANSFORM,
		BYTES, INTS, REALS32, REALS64, VEC2S, VEC3S, TEXTS, LIST, MAP
	};

	Value() = default;
	Value(const Value&) = default;
	Value(Value&&) noexcept = default;
	// By way of a copy: `v = v["part"]` takes from what it replaces.
	Value& operator=(Value o) noexcept {
		held_ = std::move(o.held_);
		return *this;
	}
	template <std::same_as<bool> T>  // and nothing that merely turns into one, like a pointer
	Value(T v) : held_(v) {}
	template <std::integral T>
		requires(!std::same_as<T, bool>)
	Value(T v) : held_(static_cast<int64_t>(v)) {}
	template <std::floating_point T>
	Value(T v) : held_(static_cast<double>(v)) {}
	Value(const char* v) : held_(std::string(v)) {}
	Value(std::string_view v) : held_(std::string(v)) {}
	// Everything else that a value can hold, as it is.
	template <class T>
		requires OneOf<std::remove_cvref_t<T>, std::string, Id, Vec2, Vec2i, Vec3, Vec4, Quat, Color, Rect, Basis,
	                   Transform, Bytes, std::vector<int32_t>, std::vector<float>, std::vector<double>,
	                   std::vector<Vec2>, std::vector<Vec3>, std::vector<std::string>, List, Map>
	Value(T&& v) : held_(std::forward<T>(v)) {}

	Kind kind() const { return static_cast<Kind>(held_.index()); }
	bool is(Kind kind) const { return this->kind() == kind; }
	bool is_nothing() const { return is(NOTHING); }
	bool is_number() const { return is(INT) || is(REAL); }
	bool is_text() const { return is(TEXT) || is(ID); }

	// What stands here when it is of that kind, else the answer given. Numbers of both kinds
	// serve as either; whole ones are cut toward zero and held to the range.
	bool flag(bool otherwise = false) const;
	int64_t whole(int64_t otherwise = 0) const;
	double real(double otherwise = 0) const;
	std::string text(std::string_view otherwise = "") const;
	// The empty list or map where there is another kind.
	const List& list() const;
	const Map& map() const;
	const Value& operator[](const Value& key) const { return map().get(key); }

	// Exactly this kind, or null.
	template <class T>
	const T* as() const { return std::get_if<T>(&held_); }
	template <class T>
	T* as() { return std::get_if<T>(&held_); }
	template <class T>
	T or_else(T otherwise) const {
		const T* v = as<T>();
		return v ? *v : otherwise;
	}
	// Calls `what` with what stands here, in its own type (std::monostate for nothing).
	template <class F>
	decltype(auto) visit(F&& what) const { return std::visit(std::forward<F>(what), held_); }

	bool operator==(const Value& o) const;

	// In the order of the kinds.
	using Held = std::variant<std::monostate, bool, int64_t, double, std::string, Id, Vec2, Vec2i, Vec3, Vec4, Quat, Color,
	                          Rect, Basis, Transform, Bytes, std::vector<int32_t>, std::vector<float>, std::vector<double>,
	                          std::vector<Vec2>, std::vector<Vec3>, std::vector<std::string>, List, Map>;

private:
	Held held_;
};
