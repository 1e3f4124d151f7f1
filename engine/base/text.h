#pragma once

#include <array>
#include <concepts>
#include <string>
#include <string_view>
#include <vector>

// Texts for people. Patterns are ours; what fills them may come from anywhere and is never read
// as a pattern itself.
namespace Text {

inline std::string of(std::string_view v) { return std::string(v); }
inline std::string of(const char* v) { return v; }
inline std::string of(const std::string& v) { return v; }
std::string of(double v);  // 42.0 is "42", 42.5 is "42.5"
template <std::integral T>
std::string of(T v) { return std::to_string(v); }

std::string fill(std::string_view pattern, const std::vector<std::string>& values);

// Puts the values where "%s" and "%d" stand, in order; "%%" is a percent sign.
template <class... Args>
std::string filled(std::string_view pattern, const Args&... values) { return fill(pattern, {of(values)...}); }

// Both for every alphabet that has capitals.
std::string upper(std::string_view text);
std::string lower(std::string_view text);
std::string capitalized(std::string_view text);  // the first letter of each word
// With commas between thousands.
std::string grouped(int64_t n);
// "1 coin" and "1,200 coins" of "coins", or the word alone. For words that have an s more for many, or are the same for one:
// "1 plush".
std::string counted(int64_t n, std::string_view things);
std::string_view word_for(int64_t n, std::string_view things);
// Reads one character of UTF-8 and steps over it; other bytes give the mark for that, U+FFFD.
char32_t next_character(std::string_view text, size_t& at);
inline bool starts_character(char byte) { return (byte & 0xC0) != 0x80; }
std::vector<std::string> split(std::string_view text, char at);

}  // namespace Text
