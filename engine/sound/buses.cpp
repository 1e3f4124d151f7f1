#include "engine/sound/buses.h"

#include "engine/sound/mix.h"

#include <deque>
#include <variant>

struct BusList {
	std::deque<Bus> all;  // they stay where they are

	BusList() { all.emplace_back("Master"); }
	static BusList& here() {
		static BusList list;
		return list;
	}
	static void connect(Bus& bus, Bus& next) { bus.next_ = &next; }
};

bool Bus::send_to(std::string_view bus) {
	for (Bus& earlier : BusList::here().all) {
		if (&earlier == this) return false;
		if (earlier.name != bus) continue;
		next_ = &earlier;
		return true;
	}
	return false;
}

const std::string& Bus::sends_to() const {
	static const std::string NOWHERE;
	return next_ ? next_->name : NOWHERE;
}

double Bus::factor() const {
	if (muted_) return 0;
	return from_db(volume_) * (next_ ? next_->factor() : 1.0);
}

Bus& Buses::append(const std::string& name) {
	BusList& list = BusList::here();
	Bus& bus = list.all.emplace_back(name);
	list.connect(bus, list.all.front());
	return bus;
}

Bus* Buses::find(std::string_view name) {
	for (Bus& bus : BusList::here().all)
		if (bus.name == name) return &bus;
	return nullptr;
}

Bus& Buses::at(int place) { return BusList::here().all.at(place); }
int Buses::count() { return static_cast<int>(BusList::here().all.size()); }

namespace {
struct Effect {
	std::variant<Reverb, HardLimiter> kind;
	bool on = true;
};
std::vector<Effect> effects;

template <class T>
const T* heard_effect() {
	for (const Effect& effect : effects)
		if (const T* found = std::get_if<T>(&effect.kind); found && effect.on) return found;
	return nullptr;
}
}  // namespace

void MasterEffects::add(const Reverb& reverb) { effects.push_back({reverb}); }
void MasterEffects::add(HardLimiter limiter) { effects.push_back({limiter}); }
int MasterEffects::count() { return static_cast<int>(effects.size()); }
void MasterEffects::set_on(int place, bool on) { effects.at(place).on = on; }
bool MasterEffects::on(int place) { return effects.at(place).on; }

std::optional<Reverb> Mix::reverb() {
	const Reverb* reverb = heard_effect<Reverb>();
	return reverb ? std::optional(*reverb) : std::nullopt;
}
bool Mix::limited() { return heard_effect<HardLimiter>() != nullptr; }
