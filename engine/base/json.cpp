#include "engine/base/json.h"

#include <algorithm>
#include <charconv>
#include <cstring>

#include <nlohmann/json.hpp>

namespace {

constexpr size_t DEEPEST = 200;

// Takes what the parser finds and builds the value from it; false stops the parser.
class Builder {
public:
	using Text = std::string;
	bool null() { return put(Value()); }
	bool boolean(bool v) { return put(v); }
	bool number_integer(int64_t v) { return put(v); }
	bool number_unsigned(uint64_t v) { return v <= INT64_MAX ? put(v) : put(static_cast<double>(v)); }
	bool number_float(double v, const Text&) { return put(v); }
	bool string(Text& v) { return put(std::move(v)); }
	bool binary(std::vector<uint8_t>&) { return false; }
	bool start_object(size_t) { return open(Map()); }
	bool start_array(size_t) { return open(List()); }
	bool key(Text& name) {
		open_.back().key = std::move(name);
		return true;
	}
	bool end_object() { return close(); }
	bool end_array() { return close(); }
	bool parse_error(size_t, const Text&, const nlohmann::json::exception&) { return false; }

	Value result;

private:
	struct Open {
		Value value;
		Text key;  // of the entry that comes next
	};
	std::vector<Open> open_;

	bool open(Value container) {
		open_.push_back({std::move(container), {}});
		return open_.size() <= DEEPEST;
	}
	bool close() {
		Value done = std::move(open_.back().value);
		open_.pop_back();
		return put(std::move(done));
	}
	bool put(Value v) {
		if (open_.empty()) result = std::move(v);
		else if (List* list = open_.back().value.as<List>()) list->push_back(std::move(v));
		else open_.back().value.as<Map>()->set(std::move(open_.back().key), std::move(v));
		return true;
	}
};

class Printer {
public:
	std::string out;

	void operator()(const Value& v) { v.visit(*this); }
	void operator()(std::monostate) { out += "null"; }
	void operator()(bool v) { out += v ? "true" : "false"; }
	void operator()(const std::string& v) {
		auto plain = [](char c) { return c >= ' ' && c <= '~' && c != '"' && c != '\\'; };
		if (std::all_of(v.begin(), v.end(), plain)) out += '"' + v + '"';
		else out += nlohmann::json(v).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
	}
	void operator()(const Id& v) { (*this)(v.text()); }
	template <std::integral T>
	void operator()(const T& v) { digits(v); }
	// 32-bit reals have shorter exact forms than the same number in 64 bits.
	template <std::floating_point T>
	void operator()(const T& v) {
		if (!std::isfinite(v)) out += "null";
		else if (v == std::trunc(v) && std::abs(v) < T(9e15)) digits(static_cast<int64_t>(v));
		else digits(v);
	}
	void operator()(const Map& v) {
		std::vector<std::pair<std::string, const Value*>> entries;
		for (const auto& [key, value] : v) entries.emplace_back(name(key), &value);
		std::stable_sort(entries.begin(), entries.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
		row('{', entries, '}', [this](const auto& entry) {
			(*this)(entry.first);
			out += ':';
			(*this)(*entry.second);
		});
	}
	template <class T>
	void operator()(const std::vector<T>& v) { row('[', v, ']', *this); }
	// Vectors, colours and placements: their parts in a row.
	template <class T>
	void operator()(const T& v) {
		using Part = std::conditional_t<std::same_as<T, Vec2i>, int32_t, float>;
		std::array<Part, sizeof(T) / sizeof(Part)> parts;
		std::memcpy(parts.data(), &v, sizeof(T));
		row('[', parts, ']', *this);
	}

private:
	template <class T>
	void digits(T v) {
		char text[40];
		out.append(text, std::to_chars(text, text + sizeof text, v).ptr);
	}
	template <class Items, class F>
	void row(char before, const Items& items, char after, F&& print) {
		out += before;
		for (const auto& item : items) {
			if (&item != &*items.begin()) out += ',';
			print(item);
		}
		out += after;
	}
	// Other keys than texts stand as their own JSON.
	static std::string name(const Value& key) { return key.is_text() ? key.text() : Json::print(key); }
};

}  // namespace

std::optional<Value> Json::parse(std::string_view text) {
	// The parser takes a zero byte for the end.
	if (text.find('\0') != text.npos) return std::nullopt;
	Builder builder;
	if (!nlohmann::json::sax_parse(text.begin(), text.end(), &builder)) return std::nullopt;
	return std::move(builder.result);
}

std::string Json::print(const Value& value) {
	Printer printer;
	printer(value);
	return std::move(printer.out);
}
