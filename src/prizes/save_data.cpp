/*
 * Keeps a player's progress in one Map and stores it through SafeJson. load_file() copies what it
 * recognises into a fresh new_player(), so the other methods can count on each key being there
 * with its type. The default machine's totals lie at the top level, those of other machines under
 * "machines", and slot() finds the right place. Prizes and runs that are reported again are told
 * apart by note() and is_over() and not counted twice.
 */
#include "src/prizes/save_data.h"

#include "src/common/safe_json.h"
#include "src/online/figures.h"
#include "src/prizes/prizes.h"

namespace {

const Id DEFAULT_MACHINE = "pusher";
// record_run() pairs these by position with its own list of numbers, so both must keep the same
// order.
constexpr const char* LIFETIME[] = {"runs", "rounds_cleared", "coins_won", "coins_lost", "coins_dropped"};

Map new_slot() {
	Map lifetime;
	for (const char* key : LIFETIME) lifetime.set(key, 0);
	return {{"best_rounds", 0}, {"best_won", 0}, {"lifetime", lifetime}};
}

// Starts from new_slot() because the default machine's totals live at the top level. slot(),
// note() and record_prize() rely on "machines", "won" and "prizes" being maps from the start.
Map new_player() {
	Map data = new_slot();
	data.set("version", 1);
	data.set("prizes", Map());
	data.set("won", Map());  // by game: its last run that won something, and the pieces with their prizes
	data.set("over", "");    // the pusher's last run that was booked
	data.set("machines", Map());
	data.set("last_machine", DEFAULT_MACHINE.text());
	data.set("coach_done", false);
	return data;
}

// Totals stop here, where numbers in JSON are still exact; nothing is counted below 0.
constexpr int64_t MOST = int64_t(1) << 53;
int64_t held(int64_t total) { return std::clamp<int64_t>(total, 0, MOST); }
// Both parts are held first, so they add up to at most twice MOST, which fits in 64 bits. A
// negative addition counts as 0.
int64_t sum(int64_t total, int64_t more) { return held(held(total) + held(more)); }

void take_number(const Map& from, const char* key, Map& to) {
	// A key that is missing or no number leaves the default in place.
	if (from.get(key).is_number()) to.set(key, Figures::of(from.get(key)));
}

// Bests and totals out of a file; whatever is no number counts as 0.
void take_slot(const Map& from, Map& to) {
	take_number(from, "best_rounds", to);
	take_number(from, "best_won", to);
	for (const char* key : LIFETIME) take_number(from.get("lifetime").map(), key, *to.at("lifetime").as<Map>());
}

// Whoever is named there comes as it was written, or not at all.
void take_won(const Map& from, Map& to) {
	// A piece is a pair of its number and a prize id, such as [3, "fox"]. One that doesn't fit
	// drops the whole entry of its game; an empty list passes.
	const auto is_piece = [](const Value& piece) {
		const List& pair = piece.list();
		return pair.size() == 2 && pair[0].is_number() && Prizes::known(pair[1].text());
	};
	for (const auto& [game, last] : from)
		if (last["run"].is(Value::TEXT) && std::ranges::all_of(last["pieces"].list(), is_piece))
			to.set(game, Map{{"run", last["run"]}, {"pieces", last["pieces"].list()}});
}

}  // namespace

SaveData::SaveData(std::string path, Id machine) : path(std::move(path)), machine(machine), data(new_player()) {}

Map& SaveData::slot() {
	if (machine == DEFAULT_MACHINE) return data;
	Value& slot = data.at("machines").as<Map>()->at(machine.text());
	// Another machine gets its slot the first time it is asked for. The reference points into
	// data, so it must not be kept across load_file(), which replaces data.
	if (slot.is_nothing()) slot = new_slot();
	return *slot.as<Map>();
}

int64_t SaveData::best_rounds_of(Id machine) const {
	// Looks the slot up directly, since slot() would create one and serves only this save's own
	// machine.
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

bool SaveData::record_prize(Id prize, const RunPiece& piece, int times) {
	// Comes before the count is touched, so a piece reported twice changes nothing and isn't saved
	// again.
	if (!note(prize, piece)) return false;
	int64_t count = prize_count(prize);
	data.at("prizes").as<Map>()->set(prize.text(), sum(count, times));
	save();
	// count is from before the addition: true means that this was the player's first of the kind,
	// even if times is more than 1.
	return count == 0;
}

// False when it stands there already. What older runs of the game won is of no use any more.
bool SaveData::note(Id prize, const RunPiece& piece) {
	// Without a run id or a piece number a repeat can't be recognised, so the prize is taken as
	// new.
	if (piece.run.id.empty() || piece.number == 0) return true;
	Value& last = data.at("won").as<Map>()->at(piece.run.game);
	// A new run replaces the game's entry, so the list holds the pieces of one run only.
	if (last["run"].text() != piece.run.id) last = Map{{"run", piece.run.id}, {"pieces", List()}};
	List& pieces = *last.as<Map>()->at("pieces").as<List>();
	if (std::ranges::any_of(pieces, [&](const Value& had) { return had.list()[0].whole() == piece.number; })) return false;
	pieces.push_back(List{piece.number, prize.text()});
	return true;
}

std::vector<SaveData::Won> SaveData::missed(const RunId& run, const std::vector<int>& known) const {
	std::vector<Won> missed;
	const Value& last = data.get("won")[run.game];
	if (run.id.empty() || last["run"].text() != run.id) return missed;
	for (const Value& had : last["pieces"].list()) {
		const int piece = static_cast<int>(had.list()[0].whole());
		// With pieces 3, 5 and 8 on record and 3 and 8 known, piece 5 is returned.
		if (std::ranges::count(known, piece) == 0) missed.push_back({piece, had.list()[1].text()});
	}
	return missed;
}

bool SaveData::record_run(int64_t rounds_cleared, int64_t coins_won, int64_t coins_lost, int64_t coins_dropped, const std::string& run) {
	// False here means that the run was booked already, not that saving failed.
	if (is_over(run)) return false;
	data.set("over", run);
	Map& slot = this->slot();
	// Must be compared before the next line raises the best; a tie is no record.
	bool record = rounds_cleared > slot.get("best_rounds").whole();
	slot.set("best_rounds", std::max(rounds_cleared, slot.get("best_rounds").whole()));
	slot.set("best_won", std::max(coins_won, slot.get("best_won").whole()));
	// The leading 1 counts the run itself.
	const int64_t more[] = {1, rounds_cleared, coins_won, coins_lost, coins_dropped};
	Map& lifetime = *slot.at("lifetime").as<Map>();
	for (size_t i = 0; i < std::size(LIFETIME); ++i) lifetime.set(LIFETIME[i], sum(lifetime.get(LIFETIME[i]).whole(), more[i]));
	save();
	return record;
}

bool SaveData::save() const { return SafeJson::keep(path, data); }

bool SaveData::load_file() {
	const Value file = SafeJson::read_save(path);
	if (!file.is(Value::MAP)) return false;
	const Map& found = file.map();

	// data stays untouched until the end, so a file that can't be used leaves the present state
	// alone.
	Map taken = new_player();
	take_slot(found, taken);
	take_number(found, "version", taken);
	if (found.get("last_machine").is(Value::TEXT)) taken.set("last_machine", found.get("last_machine"));
	if (found.get("coach_done").is(Value::FLAG)) taken.set("coach_done", found.get("coach_done"));

	Map& machines = *taken.at("machines").as<Map>();
	// A run on any machine counts as having played; it matters only for files without
	// "coach_done".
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

	// Counts of 0 or less and unknown ids are left out, and the next save() writes the file
	// without them.
	Map& prizes = *taken.at("prizes").as<Map>();
	for (const auto& [id, count] : found.get("prizes").map())
		if (Figures::of(count) > 0 && Prizes::known(id.text())) prizes.set(id, Figures::of(count));
	take_won(found.get("won").map(), *taken.at("won").as<Map>());
	if (found.get("over").is(Value::TEXT)) taken.set("over", found.get("over"));
	data = std::move(taken);
	return true;
}
