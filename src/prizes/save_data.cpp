#include "src/prizes/save_data.h"

#include "engine/base/files.h"
#include "src/common/safe_json.h"
#include "src/prizes/prizes.h"

namespace {

const Id DEFAULT_MACHINE = "pusher";
constexpr const char* LIFETIME[] = {"runs", "rounds_cleared", "coins_won", "coins_lost", "coins_dropped"};

Map new_slot() {
	Map lifetime;
	for (const char* key : LIFETIME) lifetime.set(key, 0);
	return {{"best_rounds", 0}, {"best_won", 0}, {"lifetime", lifetime}};
}

Map new_player() {
	Map data = new_slot();
	data.set("version", 1);
	data.set("prizes", Map());
	data.set("machines", Map());
	data.set("last_machine", DEFAULT_MACHINE.text());
	data.set("coach_done", false);
	return data;
}

// Totals stop here, where numbers in JSON are still exact; nothing is counted below 0.
constexpr int64_t MOST = int64_t(1) << 53;
int64_t held(int64_t total) { return std::clamp<int64_t>(total, 0, MOST); }
int64_t sum(int64_t total, int64_t more) { return held(held(total) + held(more)); }

void take_number(const Map& from, const char* key, Map& to) {
	if (from.get(key).is_number()) to.set(key, held(from.get(key).whole()));
}

// Bests and totals out of a file; whatever is no number counts as 0.
void take_slot(const Map& from, Map& to) {
	take_number(from, "best_rounds", to);
	take_number(from, "best_won", to);
	for (const char* key : LIFETIME) take_number(from.get("lifetime").map(), key, *to.at("lifetime").as<Map>());
}

}  // namespace

SaveData::SaveData(std::string path, Id machine) : path(std::move(path)), machine(machine), data(new_player()) {}

Map& SaveData::slot() {
	if (machine == DEFAULT_MACHINE) return data;
	Value& slot = data.at("machines").as<Map>()->at(machine.text());
	if (slot.is_nothing()) slot = new_slot();
	return *slot.as<Map>();
}

int64_t SaveData::best_rounds_of(Id machine) const {
	const Map& slot = machine == DEFAULT_MACHINE ? data : data.get("machines")[machine.text()].map();
	return slot.get("best_rounds").whole();
}

void SaveData::set_last_machine(Id machine) {
	if (machine == last_machine()) return;
	data.set("last_machine", machine.text());
	save();
}

void SaveData::set_coach_done(bool done) {
	data.set("coach_done", done);
	save();
}

AlbumSets::Counts SaveData::prize_counts() const {
	AlbumSets::Counts counts;
	for (const auto& [id, count] : data.get("prizes").map()) counts[id.text()] = count.whole();
	return counts;
}

bool SaveData::record_prize(Id prize) {
	int64_t count = prize_count(prize);
	data.at("prizes").as<Map>()->set(prize.text(), sum(count, 1));
	save();
	return count == 0;
}

bool SaveData::record_run(int64_t rounds_cleared, int64_t coins_won, int64_t coins_lost, int64_t coins_dropped) {
	Map& slot = this->slot();
	bool record = rounds_cleared > slot.get("best_rounds").whole();
	slot.set("best_rounds", std::max(rounds_cleared, slot.get("best_rounds").whole()));
	slot.set("best_won", std::max(coins_won, slot.get("best_won").whole()));
	const int64_t more[] = {1, rounds_cleared, coins_won, coins_lost, coins_dropped};
	Map& lifetime = *slot.at("lifetime").as<Map>();
	for (size_t i = 0; i < std::size(LIFETIME); ++i) lifetime.set(LIFETIME[i], sum(lifetime.get(LIFETIME[i]).whole(), more[i]));
	save();
	return record;
}

bool SaveData::save() const { return SafeJson::write(path, data); }

bool SaveData::load_file() {
	if (path.empty() || !Files::exists(path)) return false;
	Value file = SafeJson::read(path);
	if (!file.is(Value::MAP)) return false;
	const Map& found = file.map();

	Map taken = new_player();
	take_slot(found, taken);
	take_number(found, "version", taken);
	if (found.get("last_machine").is(Value::TEXT)) taken.set("last_machine", found.get("last_machine"));
	if (found.get("coach_done").is(Value::FLAG)) taken.set("coach_done", found.get("coach_done"));

	Map& machines = *taken.at("machines").as<Map>();
	bool played = taken.get("lifetime")["runs"].whole() > 0;
	for (const auto& [id, slot] : found.get("machines").map()) {
		if (!slot.is(Value::MAP)) continue;
		Map built = new_slot();
		take_slot(slot.map(), built);
		played |= built.get("lifetime")["runs"].whole() > 0;
		machines.set(id, built);
	}
	// Whoever played before there was coaching doesn't need it.
	if (!found.has("coach_done")) taken.set("coach_done", played);

	Map& prizes = *taken.at("prizes").as<Map>();
	for (const auto& [id, count] : found.get("prizes").map())
		if (count.is_number() && count.whole() > 0 && Prizes::known(id.text())) prizes.set(id, held(count.whole()));
	data = std::move(taken);
	return true;
}
