/*
 * Keeps the latest save of each player with a few older copies behind it. Both take and restore go
 * through replace, the one place where the revision rises and the present copy moves to the older
 * ones. towns_beside reads the others' latest bodies without changing them.
 */
#include "tools/services/saves.h"

#include "engine/base/json.h"

#include <algorithm>

static constexpr size_t OLDER_KEPT = 5;

void Saves::serve(Desk& desk) {
	desk.on("GET", "/api/arcade/save", players_.known([this](HousePlayer& me, const Call&) { return Answer{save_of(me.id)}; }));
	desk.on("PUT", "/api/arcade/save", players_.known([this](HousePlayer& me, const Call& call) { return take(me, call.body); }));
	desk.on("GET", "/api/arcade/towns", players_.known([this](HousePlayer& me, const Call&) { return Answer{Map{{"towns", towns_beside(me)}}}; }));
}

Map Saves::save_of(int64_t player) const {
	auto save = saves_.find(std::to_string(player));
	if (save == saves_.end()) return {{"revision", 0}, {"save", Map()}};
	Map answer = {{"revision", save->second.now.revision}, {"save", save->second.now.body}};
	if (save->second.restored) answer.set("restored_revision", save->second.restored);
	return answer;
}

Answer Saves::take(const HousePlayer& player, const Value& sent) {
	const Value& body = sent["save"];
	if (body["v"].whole() != 1 || !sent["revision"].is_number()) return Answer::refused(422, "arcade.invalid");
	// Makes an entry when there is none, with revision 0 and an empty body, which save_of reports
	// just as it does a missing one. A first save therefore has to come with revision 0.
	Save& save = saves_[std::to_string(player.id)];
	// What is here already was sent before, and only its answer got lost.
	if (Json::print(body) != Json::print(save.now.body)) {
		if (sent["revision"].whole() != save.now.revision) return Answer::refused(409, "arcade.save_conflict");
		replace(save, body);
	}
	return {Map{{"revision", save.now.revision}}};
}

void Saves::replace(Save& save, const Value& body) {
	Copy next{save.now.revision + 1, body};
	// Revision 0 is the empty start that no phone sent, so it is not kept as an older copy.
	if (save.now.revision > 0) save.older.push_back(std::move(save.now));
	if (save.older.size() > OLDER_KEPT) save.older.erase(save.older.begin());
	save.now = std::move(next);
}

bool Saves::restore(int64_t player, int64_t revision) {
	Save& save = saves_[std::to_string(player)];
	// Revision 0 matches each copy, and the search runs from the back, so it finds the newest of
	// the older ones.
	auto wanted = [&](const Copy& copy) { return !revision || copy.revision == revision; };
	auto copy = std::find_if(save.older.rbegin(), save.older.rend(), wanted);
	if (copy == save.older.rend()) return false;
	replace(save, Value(copy->body));
	// A restore counts upwards as well: at revision 7, bringing back 4 makes revision 8 with the
	// body of 4, while 7 joins the older ones.
	save.restored = save.now.revision;
	return true;
}

List Saves::towns_beside(const HousePlayer& player) const {
	List towns;
	for (const HousePlayer& other : players_.all()) {
		auto save = saves_.find(std::to_string(other.id));
		if (other.id == player.id || save == saves_.end()) continue;
		const Value& city = save->second.now.body["city"];
		if (!city["city"].map().empty()) towns.push_back(Map{{"name", other.name}, {"town", city}});
	}
	return towns;
}
