#pragma once

#include <string>
#include <string_view>
#include <vector>

// Plain printed lines. Lines that tell something begin with an upper-case tag of their own
// ("SAVE_BROKEN ..."); warnings and errors go to the error stream and are marked as such.
// All of them also go to "logs/quorvale.log" in the user data folder once that is known.
namespace Log {
void line(std::string_view text);
void warning(std::string_view text);
void error(std::string_view text);
// Files calls this when the user data folder is set.
void keep_in(const std::string& folder);

// Collects what is logged while it lives, so that a test can read it.
class Ear {
public:
	Ear();
	~Ear();
	Ear(const Ear&) = delete;
	std::vector<std::string> lines() const;
	bool heard(std::string_view part) const;

private:
	friend void hand_out(const std::string&);
	std::vector<std::string> lines_;
};
}  // namespace Log
