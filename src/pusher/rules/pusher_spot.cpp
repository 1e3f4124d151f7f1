/*
 * Keeps a run's snapshot in a binary file and checks it throughout before handing it back. The
 * file's ending tells how often the run was taken up: take reads the record and renames its file
 * to the next ending, and what has reached the last one is read by lost alone. A successful write
 * puts a fresh file under the plain name and removes the others. The later functions turn
 * generators, bodies and coins into values and back; coins go by their index in a list, so saving
 * and restoring must number them alike.
 */
#include "src/pusher/rules/pusher_spot.h"

#include "engine/base/binary.h"
#include "engine/base/files.h"
#include "engine/base/switches.h"
#include "src/common/safe_json.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/picks.h"
#include "src/pusher/rules/run.h"

#include <cstring>

namespace {

constexpr size_t HEADER = 8;  // magic and length of the payload
constexpr double LONGEST = 3600;  // seconds that any of the scene's clocks may have left

// What a run's file is called by how often the run was taken up and not yet written again.
constexpr const char* TAKEN[] = {"", ".taken", ".taken-2", ".taken-3", ".taken-4", ".lost"};
// The index in TAKEN is the number of times taken, so take can step from any index below TRIES to
// the next without leaving the array.
static_assert(std::size(TAKEN) == PusherSpot::TRIES + 1);

std::vector<std::string> files_of(const std::string& path) {
	std::vector<std::string> files;
	for (const char* ending : TAKEN) files.push_back(path + ending);
	return files;
}

// How often the run that waits was taken up; TRIES when none waits.
int times_taken(const std::string& path) {
	// The search stops short of the last ending, so finding nothing yields the index of ".lost",
	// which equals TRIES, whether that file exists or not. With only ".taken-2" there, the result
	// is 2.
	const std::vector<std::string> files = files_of(path);
	return static_cast<int>(std::find_if(files.begin(), files.end() - 1, [](const std::string& file) { return Files::exists(file); }) - files.begin());
}

uint32_t number_at(std::string_view bytes, size_t at) {
	uint32_t number;
	// Copied rather than cast, since the bytes need not be aligned for a 32-bit number. The caller
	// must have checked that four bytes follow.
	std::memcpy(&number, bytes.data() + at, sizeof number);
	return number;
}

Value decode(std::string_view bytes) {
	// The size is tested first because number_at doesn't check bounds; a header without a payload
	// is refused as well.
	if (bytes.size() <= HEADER || number_at(bytes, 0) != PusherSpot::MAGIC) return {};
	const size_t length = number_at(bytes, 4);
	// A file cut short claims more than it holds. The subtraction can't wrap, as the size is known
	// to exceed HEADER here.
	if (length > bytes.size() - HEADER) return {};
	return Binary::read(bytes.substr(HEADER, length)).value_or(Value());
}

// Declared ahead because the overloads for lists and maps call this one, which in turn calls them
// for nested values.
bool all_finite(const Value& value);
bool all_finite(double v) { return std::isfinite(v); }
bool all_finite(const Vec3& v) { return std::isfinite(v.x) && std::isfinite(v.y) && std::isfinite(v.z); }
bool all_finite(const Basis& b) { return all_finite(b[0]) && all_finite(b[1]) && all_finite(b[2]); }
bool all_finite(const Transform& t) { return all_finite(t.basis) && all_finite(t.origin); }
bool all_finite(const List& list) { return std::ranges::all_of(list, [](const Value& v) { return all_finite(v); }); }
bool all_finite(const Map& map) {
	return std::ranges::all_of(map, [](const Map::Entry& entry) { return all_finite(entry.second); });
}
bool all_finite(const Value& value) {
	return value.visit([]<class T>(const T& held) {
		if constexpr (OneOf<T, double, Vec3, Basis, Transform, List, Map>) return all_finite(held);
		else return true;
	});
}

bool notes_readable(const Map& record) {
	PusherSpot::Notes notes;
	if (!Fields::restore(notes, record)) return false;
	// Those of older records went on counting below 0.
	for (double clock : {notes.special_timer, notes.cooldown, notes.clear_hold, notes.shaking})
		if (clock > LONGEST) return false;
	for (int64_t count : {int64_t(notes.quip), int64_t(notes.nudges_due), int64_t(notes.squeeze_told), notes.prev_best})
		if (!PusherSpot::is_count(count)) return false;
	return true;
}

bool readable(const Value& record) {
	// A missing format reads as -1 and so matches no format.
	if (record["format"].whole(-1) != PusherSpot::FORMAT) return false;
	for (const char* part : {"run", "table", "picks", "surprises", "main"})
		if (!record[part].is(Value::MAP)) return false;
	const Id machine = record["machine"].text();
	// Must come before the table is checked, since that makes the machine and dereferences it.
	if (!Machines::is_known(machine) || !Machines::is_ready(machine)) return false;
	const Map &run = record["run"].map(), &table = record["table"].map(), &picks = record["picks"].map();
	if (!table["coins"].is(Value::LIST) || !table["drives"].is(Value::LIST)) return false;

	// Run::readable tests this clock for NaN by itself. Leaving it in would refuse each run that
	// has no combo going.
	Map steady = run;  // the only clock that may stand at infinity: no win yet
	steady.erase("_since_combo");
	for (const Map& part : {steady, table, picks, record["surprises"].map(), record["main"].map()})
		if (!all_finite(part)) return false;
	return Run::readable(run) && Table::readable(table, *Machines::make(machine)) && Picks::readable(picks) &&
	       notes_readable(record["main"].map());
}

// What lies in one of a path's files; when that is damaged, all of them go.
Map read_file(const std::string& file, const std::string& path) {
	const std::optional<std::string> bytes = SafeJson::read_bytes(file);
	// Bytes that couldn't be read are no proof of damage, so the files stay for another attempt.
	if (!bytes) return {};
	Value record = decode(*bytes);
	if (readable(record)) return record.map();
	PusherSpot::clear(path);
	return {};
}

// The run plays on, but nothing newer could be written: as if it had never been taken. Renaming needs no room.
void keep_taken(const std::string& path) {
	// Goes from the least taken to the most. The first file found gets the plain name, and from
	// then on the path exists and the rest stay where they are.
	for (const std::string& older : files_of(path))
		if (!Files::exists(path) && Files::exists(older)) Files::rename(older, path);
}

}  // namespace

bool PusherSpot::write(Map record, const std::string& path) {
	record.set("format", FORMAT);
	record.set("build", build());
	const std::string payload = Binary::write(record);
	const std::vector<std::string> files = files_of(path);
	for (const std::string& file : files) SafeJson::make_way(file);
	const uint32_t header[] = {MAGIC, static_cast<uint32_t>(payload.size())};
	// The older files are still there at this point, so when writing fails the last good record
	// can get its plain name back.
	if (!SafeJson::write_bytes(path, std::string(reinterpret_cast<const char*>(header), sizeof header) + payload)) {
		keep_taken(path);
		return false;
	}
	// Removed only once the new file is written. If the app dies in between, times_taken still
	// finds the plain name first.
	for (size_t older = 1; older < files.size(); ++older) Files::remove(files[older]);
	return true;
}

// Renames nothing, so looking at a record doesn't use up a try.
Map PusherSpot::read(const std::string& path) {
	const int times = times_taken(path);
	return times < TRIES ? read_file(path + TAKEN[times], path) : Map();
}

Map PusherSpot::take(const std::string& path) {
	Map record = read(path);
	// Counted again because read may have cleared damaged files, and then nothing is left to
	// rename. A file that can't be read at the moment keeps its name and costs no try. The fifth
	// take moves ".taken-4" to ".lost", yet still returns the record.
	const int times = times_taken(path);
	const bool waits_as_it_is = times == TRIES || Files::unreadable(path + TAKEN[times]);
	if (!waits_as_it_is) Files::rename(path + TAKEN[times], path + TAKEN[times + 1]);
	return record;
}

Map PusherSpot::lost(const std::string& path) { return read_file(path + TAKEN[TRIES], path); }

bool PusherSpot::waits(const std::string& path) { return times_taken(path) < TRIES; }

void PusherSpot::clear(const std::string& path) {
	for (const std::string& file : files_of(path)) SafeJson::remove_held(file);
	SafeJson::remove_held(path + ".tmp");
}

int64_t PusherSpot::build() { return BuildSettings::get("app/version_code").whole(); }

// ---- generators

Value PusherSpot::dice(const Random& rng) {
	// The casts to signed and back in set_dice keep all 64 bits, so large seeds come back
	// unchanged though they may be stored as negative numbers.
	return List{static_cast<int64_t>(rng.seed()), static_cast<int64_t>(rng.state())};
}

bool PusherSpot::is_dice(const Value& stored) {
	const List& pair = stored.list();
	return pair.size() == 2 && pair[0].is(Value::INT) && pair[1].is(Value::INT);
}

void PusherSpot::set_dice(Random& rng, const Value& stored) {
	if (!is_dice(stored)) return;
	rng.set_seed(static_cast<uint64_t>(stored.list()[0].whole()));
	rng.set_state(static_cast<uint64_t>(stored.list()[1].whole()));
}

// ---- things on the table

bool PusherSpot::between(const Map& record, const char* key, int64_t from, int64_t to) {
	const int64_t number = record.get(key).whole();
	return number >= from && number <= to;
}

bool PusherSpot::same_kinds(const Map& record, const Map& sample) {
	// Keys that only one of the two has don't matter; a missing key passes.
	return std::ranges::all_of(sample, [&](const Map::Entry& entry) {
		return !record.has(entry.first) || record[entry.first].is(entry.second.kind());
	});
}

Map PusherSpot::body_of(const RigidBody& body) {
	return {{"xf", body.transform()}, {"lv", body.velocity()}, {"av", body.spin()}, {"sleep", body.asleep()}};
}

// A turn that is none would tear the physics apart.
bool PusherSpot::put_body(RigidBody& body, const Value& stored) {
	const Transform* at = stored["xf"].as<Transform>();
	// Tested before anything is set, so a refused body stays as it was. A mirrored basis has a
	// determinant of -1, one scaled by 1.1 about 1.33; the slack of 0.01 is for rounding.
	if (!at || std::abs(glm::determinant(at->basis) - 1) > 0.01f) return false;
	body.set_transform(*at);
	body.set_velocity(stored["lv"].or_else(Vec3(0, 0, 0)));
	body.set_spin(stored["av"].or_else(Vec3(0, 0, 0)));
	body.set_asleep(stored["sleep"].flag());
	return true;
}

Value PusherSpot::number_of(const Coin* coin, const Numbers& numbers) {
	auto at = numbers.find(coin);
	// A coin without a number is written as -1, which coin_at turns back into null.
	return at == numbers.end() ? -1 : at->second;
}

bool PusherSpot::is_place(const Value& number, const std::vector<Ref<Coin>>& coins) {
	return number.is(Value::INT) && number.whole() >= -1 && number.whole() < std::ssize(coins);
}

Ref<Coin> PusherSpot::coin_at(const Value& number, const std::vector<Ref<Coin>>& coins) {
	return is_place(number, coins) && number.whole() >= 0 ? coins[number.whole()] : nullptr;
}

Map PusherSpot::tagged(const std::vector<Ref<Coin>>& field, const Numbers& numbers) {
	List places;
	for (const Ref<Coin>& coin : field)
		if (coin) places.push_back(number_of(coin.get(), numbers));
	// An empty list gets the tag of a plain value; put_back accepts both tags for lists of coins.
	return {{"k", places.empty() ? "v" : "coins"}, {"v", places}};
}

bool PusherSpot::put_back(std::vector<Ref<Coin>>& field, const Map& entry, const std::vector<Ref<Coin>>& coins) {
	const std::string how = entry.get("k").text();
	const List& places = entry.get("v").list();
	// Every place is checked before the field is cleared, so a refused entry leaves the list
	// untouched.
	if ((how != "coins" && how != "v") || !std::ranges::all_of(places, [&](const Value& place) { return is_place(place, coins); })) return false;
	field.clear();
	// Places of -1 are dropped, so the list may come back shorter than it was stored.
	for (const Value& place : places)
		if (Ref<Coin> coin = coin_at(place, coins)) field.push_back(coin);
	return true;
}
