/*
 * Turns a Value into bytes and back. Writer and Reader mirror each other: a Value inside a list or
 * map goes through the same overload as the outermost one, so nesting is plain recursion. Whatever
 * changes in the order or width of a `put` must change in its `take`. The Reader holds each count
 * against the bytes left before using it, and the first failure ends the whole reading.
 */
#include "engine/base/binary.h"

#include <bit>
#include <cstring>
#include <type_traits>

static_assert(std::endian::native == std::endian::little, "the bytes of files are little-endian");

namespace {

constexpr int DEEPEST = 64;

// Nothing but numbers, without gaps.
template <class T>
constexpr bool PLAIN = std::is_standard_layout_v<T> && std::is_trivially_destructible_v<T>;

// One byte for the kind, then the value. Numbers, vectors and placements stand as they lie in
// memory; texts and lists after their 32-bit count.
class Writer {
public:
	std::string out;

	void put(const Value& v) {
		// The Reader takes this byte as an index into Value::Held, so the order of the types there
		// is part of the format.
		out += static_cast<char>(v.kind());
		v.visit([this](const auto& held) { put(held); });
	}

private:
	void put(std::monostate) {}
	void put(const Id& v) { put(v.text()); }
	// "ab" becomes 2, 0, 0, 0 and its two letters: six bytes behind the kind.
	void put(const std::string& v) {
		count(v.size());
		out += v;
	}
	void put(const Map& v) {
		count(v.size());
		for (const auto& [key, value] : v) {
			put(key);
			put(value);
		}
	}
	template <class T>
	void put(const std::vector<T>& v) {
		count(v.size());
		for (const T& item : v) put(item);
	}
	template <class T>
	void put(const T& v) {
		static_assert(PLAIN<T>);
		out.append(reinterpret_cast<const char*>(&v), sizeof v);
	}
	void count(size_t n) { put(static_cast<uint32_t>(n)); }
};

class Reader {
public:
	explicit Reader(std::string_view bytes) : left_(bytes) {}

	bool take(Value& v) {
		uint8_t kind;
		return take(kind) && take_kind(kind, v, std::make_index_sequence<Value::MAP + 1>());
	}

private:
	std::string_view left_;
	// How many lists and maps are open. A failure leaves it raised, which doesn't matter, as
	// nothing is read after one.
	int depth_ = 0;

	// Turns a number known only at run time into a type: the fold compares it with index after
	// index and reads as the type that matches. Without a match `good` stays false.
	template <size_t... KIND>
	bool take_kind(uint8_t kind, Value& v, std::index_sequence<KIND...>) {
		bool good = false;
		((kind == KIND && (good = take_as<std::variant_alternative_t<KIND, Value::Held>>(v))) || ...);
		return good;
	}
	template <class T>
	bool take_as(Value& v) {
		T held{};
		if (!take(held)) return false;
		// The empty kind has nothing to assign; the Value stays as it came in.
		if constexpr (!std::is_same_v<T, std::monostate>) v = std::move(held);
		return true;
	}
	bool take(std::monostate&) { return true; }
	bool take(bool& v) {
		uint8_t byte;
		// Read as a number first, because a bool made of another byte than 0 or 1 is undefined
		// behaviour.
		if (!take(byte) || byte > 1) return false;
		v = byte;
		return true;
	}
	bool take(Id& v) {
		std::string text;
		if (!take(text)) return false;
		v = text;
		return true;
	}
	bool take(std::string& v) {
		uint32_t count;
		if (!take(count) || count > left_.size()) return false;
		v = left_.substr(0, count);
		left_.remove_prefix(count);
		return true;
	}
	bool take(Map& v) {
		uint32_t count;
		// An entry takes at least two bytes, the kinds of its key and its value: 10 bytes left
		// can't hold more than 5 entries. The depth bounds the recursion, and so the stack.
		if (!take(count) || count > left_.size() / 2 || ++depth_ > DEEPEST) return false;
		for (uint32_t i = 0; i < count; ++i) {
			Value key;
			// A key unlike itself (not-a-number) could never be found.
			if (!take(key) || !(key == key) || !take(v.at(key))) return false;
		}
		--depth_;
		return true;
	}
	template <class T>
	bool take(std::vector<T>& v) {
		uint32_t count;
		// An item may be a single byte, so the count is held against all that is left. The 64th
		// level still passes, the 65th doesn't.
		if (!take(count) || count > left_.size() || ++depth_ > DEEPEST) return false;
		// No room is made ahead: lists in lists may all claim the same bytes.
		for (uint32_t i = 0; i < count; ++i)
			if (!take(v.emplace_back())) return false;
		--depth_;
		return true;
	}
	template <class T>
	bool take(T& v) {
		static_assert(PLAIN<T>);
		if (left_.size() < sizeof v) return false;
		// Copied rather than read in place, since the bytes may lie at an address that doesn't
		// suit the type.
		std::memcpy(static_cast<void*>(&v), left_.data(), sizeof v);
		left_.remove_prefix(sizeof v);
		return true;
	}
};

}  // namespace

std::string Binary::write(const Value& value) {
	Writer writer;
	writer.put(value);
	// Without the move a member would be copied out.
	return std::move(writer.out);
}

std::optional<Value> Binary::read(std::string_view bytes) {
	Value value;
	if (!Reader(bytes).take(value)) return std::nullopt;
	return value;
}
