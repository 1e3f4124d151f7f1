#pragma once

#include "engine/sound/level.h"

#include <string>
#include <string_view>

// A volume that many players share. Buses are in a list that only grows; the first is "Master",
// which all others send to unless they are sent elsewhere. Changes are heard at once, in
// sounds that play already too.
class Bus {
public:
	explicit Bus(std::string name) : name(std::move(name)) {}
	const std::string name;

	void set_muted(bool muted) { muted_ = muted; }
	bool muted() const { return muted_; }
	void set_volume(Db volume) { volume_ = volume; }
	Db volume() const { return volume_; }
	// To an earlier bus, so that sound never goes in circles; others are refused.
	bool send_to(std::string_view bus);
	const std::string& sends_to() const;

	// What reaches the ear through this bus and those behind it.
	double factor() const;

private:
	Bus* next_ = nullptr;  // none: this is "Master"
	bool muted_ = false;
	Db volume_;
	friend struct BusList;
};

namespace Buses {
Bus& append(const std::string& name);
Bus* find(std::string_view name);  // null when there is none
Bus& at(int place);
int count();
inline Bus& master() { return at(0); }
}  // namespace Buses

// A room around everything that is heard. Room size, damping (of the high tones) and spread (how
// evenly the echo is scattered) run from 0 to 1; dry and wet are the factors on the sound itself
// and on its echo.
struct Reverb {
	double room = 0.8, damping = 0.5, spread = 1.0, dry = 1.0, wet = 0.5;
	bool operator==(const Reverb&) const = default;
};
// Holds peaks below full scale instead of cutting them off.
struct HardLimiter {};

// What the whole mix goes through, in this order, on "Master"; one of each kind is heard.
namespace MasterEffects {
void add(const Reverb& reverb);
void add(HardLimiter);
int count();
void set_on(int place, bool on);
bool on(int place);
}  // namespace MasterEffects
