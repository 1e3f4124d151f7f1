#include "src/online/saves/worlds.h"

#include "engine/base/fields.h"
#include "engine/base/files.h"
#include "src/common/safe_json.h"
#include "src/online/saves/save_body.h"

#include <algorithm>

static constexpr size_t MOST_KEPT = 500;  // the service may have been out of reach for long
static constexpr size_t PRINT = 16;       // signs

static std::string print_of(const GameRecord& game, const Value& save) {
	if (!save.is(Value::MAP)) return "";
	Map world;
	for (const std::string& key : game.world) world.set(key, save[key]);
	return SaveBody::print_of(world).substr(0, PRINT);
}

// The same as long as the player did nothing there, whatever time does to it.
static std::string deeds_in(const GameRecord& game, const Value& save) {
	return game.moves && save.is(Value::MAP) ? std::to_string(game.rank(save.map()).front()) : print_of(game, save);
}

// Calls with the prints of each world that the second has, and whose place it takes.
template <class F>
static void each_world(const Map& before, const Map& after, F&& call) {
	for (const GameRecord& game : GameRecords::all())
		if (!game.world.empty() && after[game.id].is(Value::MAP)) call(game, print_of(game, before[game.id]), print_of(game, after[game.id]));
}

bool Worlds::holds_game(const GameRecord& game, const std::string& folder) {
	return !game.resume.empty() && Files::exists(SaveBody::file_in(folder, game.resume));
}

static void copy_keys(const std::vector<std::string>& keys, const Map& from, Map& to) {
	for (const std::string& key : keys) {
		if (from.has(key)) to.set(key, from[key]);
		else to.erase(key);
	}
}

// ---- Which one goes on

int Worlds::Line::place(const std::string& print) const {
	const auto at = std::ranges::find(worlds, print);
	return at == worlds.end() ? -1 : static_cast<int>(at - worlds.begin());
}

void Worlds::Line::add(const std::string& print) {
	std::erase(worlds, print);
	worlds.push_back(print);
	if (worlds.size() > MOST_KEPT) worlds.erase(worlds.begin());
}

Worlds::Line Worlds::line(const std::string& kind) const {
	std::lock_guard hold(lock_);
	const auto at = lines_.find(kind);
	return at == lines_.end() ? Line() : at->second;
}

// Where one came of the other, money tells nothing; of two that are equal but for that, the later one goes on.
bool Worlds::they_go_on(const GameRecord& game, const Map& mine, const Map& theirs, bool played_on) const {
	const Line line = this->line(game.id);
	const int here = played_on ? -1 : line.place(print_of(game, mine)), there = line.place(print_of(game, theirs));
	if (!played_on && there < 0 && deeds_in(game, mine) == line.common && deeds_in(game, theirs) != line.common) return true;
	std::vector<int64_t> ours = game.rank(mine), others = game.rank(theirs);
	if (here < 0 && there < 0) return others > ours;
	ours.pop_back(), others.pop_back();
	return others == ours ? here >= 0 && (there < 0 || there > here) : others > ours;
}

bool Worlds::is_outdone(const GameRecord& game, const Map& mine, const Map& theirs, bool at_it) const {
	const std::string done = deeds_in(game, mine);
	return done != deeds_in(game, theirs) && (!at_it || done == line(game.id).common) && they_go_on(game, mine, theirs, false);
}

// Each game's own rule joins the rest of its save: it finds the same world on both sides.
Map Worlds::join(const Map& mine, const Map& theirs, const std::string& today, const std::string& folder) const {
	Map here = mine, there = theirs;
	for (const GameRecord& game : GameRecords::all()) {
		Map *ours = here.has(game.id) ? here.at(game.id).as<Map>() : nullptr, *others = there.has(game.id) ? there.at(game.id).as<Map>() : nullptr;
		if (game.world.empty() || !ours || !others) continue;
		if (they_go_on(game, *ours, *others, holds_game(game, folder))) copy_keys(game.world, *others, *ours);
		else copy_keys(game.world, *ours, *others);
	}
	return SaveBody::merge(here, there, today);
}

// ---- What is passed over

// The service had the common one: whoever put another in its place went on from it, or has set it aside.
std::vector<std::string> Worlds::lost_here(const Map& before, const Map& after, const std::string& folder) const {
	std::vector<std::string> lost;
	each_world(before, after, [&](const GameRecord& game, const std::string& old, const std::string& now) {
		const Line line = this->line(game.id);
		const int place = line.place(old);
		const bool went_on = deeds_in(game, before[game.id]) == line.common || (place >= 0 && line.place(now) > place);
		if (!old.empty() && old != now && (!went_on || holds_game(game, folder))) lost.push_back(game.id);
	});
	return lost;
}

Map Worlds::lost_there(const Map& before, const Map& after) const {
	Map lost;
	each_world(before, after, [&](const GameRecord& game, const std::string& old, const std::string& now) {
		const Line line = this->line(game.id);
		if (!old.empty() && old != now && line.place(old) < 0 && deeds_in(game, before[game.id]) != line.common) lost.set(game.save, before[game.id]);
	});
	return lost;
}

// ---- What is remembered

void Worlds::load(const std::string& path) {
	std::lock_guard hold(lock_);
	path_ = path;
	lines_.clear();
	const Value file = SafeJson::read(path);
	known_ = file.is(Value::MAP);
	Fields::read(*this, file.map());
}

bool Worlds::write() { return written_ = SafeJson::write(path_, Fields::save(*this), false); }

bool Worlds::going_out(const Map& sent, const Map& there) {
	std::lock_guard hold(lock_);
	each_world(there, sent, [&](const GameRecord& game, const std::string& old, const std::string& now) {
		Line& line = lines_[game.id];
		const bool stranger = !old.empty() && line.place(old) < 0;
		if (old == now || (!stranger && !line.worlds.empty() && line.worlds.back() == now)) return;
		if (stranger) line.add(old);
		line.add(now);
		written_ = false;
	});
	return written_ || write();
}

void Worlds::agree(const Map& here, const Map& there) {
	std::lock_guard hold(lock_);
	each_world(here, there, [&](const GameRecord& game, const std::string& ours, const std::string& theirs) {
		Line& line = lines_[game.id];
		const std::string deeds = deeds_in(game, here[game.id]);
		if (ours != theirs || (line.common == deeds && !line.worlds.empty() && line.worlds.back() == ours)) return;
		line.add(ours);
		line.common = deeds;
		written_ = false;
	});
	if (!written_) write();
}
