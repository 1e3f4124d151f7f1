/*
 * Turns the save files of a folder into one map keyed by game id, and joins, compares and sums up
 * such maps. Each step walks the list in GameRecords and leaves what is special about a game to
 * its record. `collect` strips the keys that belong to this phone's last run, and `write` puts
 * them back from the file it is about to replace.
 */
#include "src/online/saves/save_body.h"

#include "engine/base/files.h"
#include "engine/base/hash.h"
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "src/common/safe_json.h"

static constexpr int VERSION = 1;

std::string SaveBody::file_in(const std::string& folder, const std::string& name) { return folder.empty() ? name : folder + "/" + name; }

Map SaveBody::collect(const std::string& folder) {
	Map body = {{"v", VERSION}};
	for (const GameRecord& game : GameRecords::all()) {
		Value save = SafeJson::read_save(file_in(folder, game.save));
		// A game without a save gets no entry at all, so that merging takes the other side's as it
		// is.
		if (!save.is(Value::MAP)) continue;
		for (const std::string& key : game.here_only) save.as<Map>()->erase(key);
		body.set(game.id, std::move(save));
	}
	return body;
}

Map SaveBody::readable(Map body) {
	// The loop walks a copy, since erasing from the map it walks would upset the iteration.
	const Map told = body;
	for (const auto& [kind, save] : told)
		if (std::ssize(Json::print(save)) > Files::LARGEST) body.erase(kind);
	return body;
}

Map SaveBody::with_notes(const std::string& folder, const GameRecord& game, Map save) {
	const Value here = game.here_only.empty() ? Value() : SafeJson::read(file_in(folder, game.save));
	for (const std::string& key : game.here_only) {
		// A key that the file lacks is erased from the incoming save too, or another phone's note
		// would pass for this one's.
		if (here.map().has(key)) save.set(key, here[key]);
		else save.erase(key);
	}
	return save;
}

bool SaveBody::write(const std::string& folder, const GameRecord& game, Map save) {
	return SafeJson::write(file_in(folder, game.save), with_notes(folder, game, std::move(save)));
}

Map SaveBody::merge(const Map& mine, const Map& theirs, const std::string& today) {
	Map body = {{"v", VERSION}};
	for (const GameRecord& game : GameRecords::all()) {
		const Value &here = mine[game.id], &there = theirs[game.id];
		// The game's own rule is asked only when both sides have a save; one alone is taken whole.
		if (here.is(Value::MAP) && there.is(Value::MAP)) body.set(game.id, game.merge(here.map(), there.map(), today));
		else if (here.is(Value::MAP) || there.is(Value::MAP)) body.set(game.id, here.is(Value::MAP) ? here : there);
	}
	// Kinds without a record here come along unmerged; "v" is no map and so is passed over.
	for (const auto& [kind, save] : theirs)
		if (save.is(Value::MAP) && !body.has(kind)) body.set(kind, save);
	return body;
}

Map SaveBody::brought_back(const Map& mine, const Map& older) {
	Map body = mine;
	for (const auto& [kind, save] : older)
		if (!save.map().empty() && kind.text() != GameRecords::SETTINGS) body.set(kind, save);
	for (const GameRecord& game : GameRecords::all()) {
		// An empty older save replaced nothing above, so this phone's game stays untouched. For
		// the others that loop has set an entry, which `at` relies on.
		if (game.id == GameRecords::SETTINGS || older[game.id].map().empty()) continue;
		Map& save = *body.at(game.id).as<Map>();
		const Map& here = mine[game.id].map();
		// Erased first, so that a phone-only key missing here doesn't keep its older value. One of
		// `phone_keys` does keep it in that case.
		for (const std::string& key : game.phone_only_keys) save.erase(key);
		for (const std::string& key : game.retired_keys) save.erase(key);
		for (const auto* keys : {&game.phone_keys, &game.phone_only_keys})
			for (const std::string& key : *keys)
				if (here.has(key)) save.set(key, here[key]);
	}
	return body;
}

Map SaveBody::from_house(const Map& house, const std::string& player) {
	Map body;
	for (const GameRecord& game : GameRecords::all())
		if (game.from_house && !player.empty())
			if (Map known = game.from_house(house, player); !known.empty()) body.set(game.id, std::move(known));
	return body;
}

std::string SaveBody::print_of(const Value& body) { return sha256_hex(Json::print(body)); }
bool SaveBody::same(const Value& a, const Value& b) { return Json::print(a) == Json::print(b); }

std::vector<std::string> SaveBody::changed(const Map& before, const Map& after) {
	std::vector<std::string> kinds;
	for (const GameRecord& game : GameRecords::all()) {
		Map old = before[game.id].map();
		// Retired keys are dropped from the old side only: a save that merely lost them doesn't
		// count as changed. A game that is missing in `after` isn't listed either.
		for (const std::string& key : game.retired_keys) old.erase(key);
		if (after.has(game.id) && (!before.has(game.id) || !same(old, after[game.id]))) kinds.push_back(game.id);
	}
	return kinds;
}

Gains SaveBody::gains(const Map& before, const Map& after) {
	Gains gains;
	for (const GameRecord& game : GameRecords::all()) {
		const Map &old = before[game.id].map(), &now = after[game.id].map();
		if (game.gains) game.gains(old, now, gains);
		else if (now["best"].whole() > old["best"].whole()) ++gains.bests;
	}
	return gains;
}

std::string SaveBody::line_for(const Gains& gains) {
	std::vector<std::string> parts;
	if (gains.bests > 0) parts.push_back(Text::counted(gains.bests, "bests"));
	if (gains.prizes > 0) parts.push_back(Text::counted(gains.prizes, "prizes"));
	parts.insert(parts.end(), gains.things.begin(), gains.things.end());
	std::string all;
	// Three parts such as "2 bests", "3 prizes" and "your town" become "2 bests, 3 prizes and your
	// town".
	for (size_t i = 0; i < parts.size(); ++i) all += (i == 0 ? "" : i + 1 == parts.size() ? " and " : ", ") + parts[i];
	return all.empty() ? "" : Text::filled("Back from Fenk: %s.", all);
}
