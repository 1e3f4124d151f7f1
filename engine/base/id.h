#pragma once

#include <compare>
#include <string>
#include <string_view>

// A short name interned for the life of the process, so that comparing two is comparing
// pointers. Kinds of coins, games, cards and prizes are told apart by these; texts for
// people stay std::string. Safe to make on any thread.
class Id {
public:
	Id() = default;  // the empty name
	Id(std::string_view text);
	Id(const char* text) : Id(std::string_view(text)) {}
	Id(const std::string& text) : Id(std::string_view(text)) {}

	const std::string& text() const { return *text_; }
	bool empty() const { return text_->empty(); }
	bool operator==(const Id& o) const { return text_ == o.text_; }
	// By text, so that sorted ids stand alike in every run.
	std::strong_ordering operator<=>(const Id& o) const { return *text_ <=> *o.text_; }

private:
	static const std::string EMPTY;
	const std::string* text_ = &EMPTY;
	friend struct std::hash<Id>;
};

template <>
struct std::hash<Id> {
	size_t operator()(const Id& id) const noexcept { return std::hash<const void*>()(id.text_); }
};
