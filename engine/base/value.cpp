#include "engine/base/value.h"

#include <bit>
#include <cstring>
#include <unordered_map>

namespace {

// Up to here a walk over the keys costs less than an index, which is built and copied with its map.
constexpr size_t SMALL_MAP = 24;

size_t mix(size_t so_far, uint64_t with) {
	uint64_t h = (so_far ^ with) * 0x9e3779b97f4a7c15u;
	return static_cast<size_t>(h ^ h >> 32);
}

// Equal values must hash alike: adding 0 makes the two zeros one.
struct Hash {
	size_t operator()(const Value& v) const { return v.visit(*this) + v.kind(); }
	size_t operator()(std::monostate) const { return 0; }
	size_t operator()(const std::string& v) const { return std::hash<std::string>()(v); }
	size_t operator()(const Id& v) const { return std::hash<Id>()(v); }
	size_t operator()(double v) const { return mix(0, std::bit_cast<uint64_t>(v + 0.0)); }
	template <std::integral T>
	size_t operator()(const T& v) const { return mix(0, static_cast<uint64_t>(v)); }
	size_t operator()(const Map& v) const {
		size_t sum = v.size();  // in any order
		for (const auto& [key, value] : v) sum += mix((*this)(key), (*this)(value));
		return sum;
	}
	template <class T>
	size_t operator()(const std::vector<T>& v) const {
		size_t h = v.size();
		for (const T& item : v) h = mix(h, (*this)(item));
		return h;
	}
	// Vectors, colours and placements: nothing but 32-bit parts.
	template <class T>
	size_t operator()(const T& v) const {
		float parts[sizeof(T) / sizeof(float)];
		std::memcpy(parts, &v, sizeof(T));
		size_t h = 0;
		for (float part : parts) h = mix(h, std::bit_cast<uint32_t>(part + 0.0f));
		return h;
	}
};

}  // namespace

struct Map::Index {
	std::unordered_multimap<size_t, size_t> places;  // by hash
};

Map::Map() = default;
Map::Map(std::initializer_list<Entry> entries) {
	for (const Entry& entry : entries) set(entry.first, entry.second);
}
Map::Map(const Map& o) : entries_(o.entries_), index_(o.index_ ? std::make_unique<Index>(*o.index_) : nullptr) {}
Map::Map(Map&& o) noexcept : entries_(std::move(o.entries_)), index_(std::move(o.index_)) {}
Map& Map::operator=(const Map& o) { return *this = Map(o); }
Map& Map::operator=(Map&& o) noexcept {
	// What is assigned may lie inside what is replaced.
	std::vector<Entry> entries = std::exchange(o.entries_, {});
	index_ = std::move(o.index_);
	entries_.swap(entries);
	return *this;
}
Map::~Map() = default;

size_t Map::size() const { return entries_.size(); }
const Map::Entry* Map::begin() const { return entries_.data(); }
const Map::Entry* Map::end() const { return entries_.data() + entries_.size(); }

size_t Map::find(const Value& key) const {
	if (index_) {
		auto [at, last] = index_->places.equal_range(Hash()(key));
		for (; at != last; ++at)
			if (entries_[at->second].first == key) return at->second;
		return entries_.size();
	}
	size_t i = 0;
	while (i < entries_.size() && !(entries_[i].first == key)) ++i;
	return i;
}

bool Map::has(const Value& key) const { return find(key) < entries_.size(); }

const Value& Map::get(const Value& key) const {
	static const Value nothing;
	size_t i = find(key);
	return i < entries_.size() ? entries_[i].second : nothing;
}

Value& Map::at(const Value& key) {
	size_t i = find(key);
	if (i < entries_.size()) return entries_[i].second;
	entries_.emplace_back(key, Value());
	if (index_) {
		index_->places.emplace(Hash()(key), i);
	} else if (entries_.size() > SMALL_MAP) {
		index_ = std::make_unique<Index>();
		for (size_t place = 0; place <= i; ++place) index_->places.emplace(Hash()(entries_[place].first), place);
	}
	return entries_[i].second;
}

void Map::set(const Value& key, Value value) { at(key) = std::move(value); }

bool Map::erase(const Value& key) {
	size_t i = find(key);
	if (i == entries_.size()) return false;
	entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(i));
	if (index_) {
		std::erase_if(index_->places, [i](const auto& place) { return place.second == i; });
		for (auto& [hash, place] : index_->places)
			if (place > i) --place;
	}
	return true;
}

void Map::clear() {
	entries_.clear();
	index_.reset();
}

bool Map::operator==(const Map& o) const {
	if (size() != o.size()) return false;
	for (const auto& [key, value] : entries_) {
		size_t i = o.find(key);
		if (i == o.size() || !(o.entries_[i].second == value)) return false;
	}
	return true;
}

bool Value::flag(bool otherwise) const { return or_else(otherwise); }

int64_t Value::whole(int64_t otherwise) const {
	if (const double* real = as<double>()) return to_int(*real);
	return or_else(otherwise);
}

double Value::real(double otherwise) const {
	if (const int64_t* whole = as<int64_t>()) return static_cast<double>(*whole);
	return or_else(otherwise);
}

std::string Value::text(std::string_view otherwise) const {
	if (const Id* id = as<Id>()) return id->text();
	const std::string* text = as<std::string>();
	return text ? *text : std::string(otherwise);
}

const List& Value::list() const {
	static const List none;
	const List* list = as<List>();
	return list ? *list : none;
}

const Map& Value::map() const {
	static const Map none;
	const Map* map = as<Map>();
	return map ? *map : none;
}

bool Value::operator==(const Value& o) const { return held_ == o.held_; }
