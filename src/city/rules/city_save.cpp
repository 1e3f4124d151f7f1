#include "src/city/rules/city_save.h"

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "src/common/save_file.h"
#include "src/online/figures.h"
#include "src/online/saves/save_merge.h"

#include <bit>

// A town that is no town at all takes the figures beside it along; the oddities stay found.
void CitySave::load_file() {
	*this = CitySave(path);
	if (path.empty()) return;
	Map file = SafeJson::read_save(path).map();
	const Map& town = file["city"].map();
	damaged_ = file.has("city") && file["city"] != Value(Map()) && !CityWorld::holds_town(town);
	if (file.has("city") && !file["city"].is(Value::MAP)) file = {{"found", file["found"]}};
	others_ = Fields::read(*this, file);
}

void CitySave::save_file() const { SaveFile::write(*this, others_); }

std::unique_ptr<CityWorld> CitySave::make_world(int64_t fresh_seed) {
	if (std::exchange(damaged_, false)) {
		const std::string aside = Files::free_name(path);
		if (Files::copy(path, aside) || Files::rename(path, aside)) Log::line("SAVE_SET_ASIDE " + aside);
	}
	return city.empty() ? fresh(fresh_seed) : CityWorld::from_dict(city, fresh_seed);
}

std::unique_ptr<CityWorld> CitySave::fresh(int64_t fresh_seed) const {
	auto town = std::make_unique<CityWorld>(fresh_seed);
	town->money += bonus;
	town->orders = orders;
	return town;
}

void CitySave::keep(const CityWorld& town, int64_t now) {
	city = town.to_dict();
	left_at = now;
	save_file();
}

double CitySave::seconds_away(int64_t now) const { return left_at > 0 ? static_cast<double>(std::max<int64_t>(0, now - left_at)) : 0.0; }

int64_t CitySave::legacy_of(CityWorld& town) {
	town.settle();
	return CityData::LEGACY[town.rank] + CityData::LEGACY_MARK * std::popcount(static_cast<unsigned>(town.marks));
}

// The bonus isn't spent: every later town begins with it.
int64_t CitySave::bury(CityWorld& town) {
	const int64_t left = legacy_of(town);
	++towns;
	best_ever = std::max(best_ever, town.best_pop);
	orders = town.orders;
	bonus = std::min<int64_t>(CityData::LEGACY_MAX, bonus + left);
	city.clear();
	view.clear();
	left_at = 0;
	save_file();
	return left;
}

bool CitySave::find(const std::string& oddity) { return CityData::oddity(oddity) && found.insert(oddity).second; }

// ---- Beside another phone's

// How far a player has got: the first difference tells who is ahead. Orders come first: a town grows by itself, too, or goes
// bust, also on a phone that was put down.
static std::vector<int64_t> rank(const Map& save) {
	const Map& city = save["city"].map();
	const int64_t towns = Figures::of(save["towns"]);
	if (!CityWorld::holds_town(city)) return {Figures::of(save["orders"]), towns, -1, 0};
	return {CityWorld::orders_in(city), towns, Figures::of(city["best_pop"]), city["money"].whole()};
}

// One town can't be made of two: the one that is ahead goes on.
static Map merge(const Map& mine, const Map& theirs, const std::string&) {
	const bool ahead = rank(theirs) > rank(mine);
	Map merged = SaveMerge(ahead ? theirs : mine, ahead ? mine : theirs).raise({"towns", "bonus", "best_ever"});
	std::set<std::string> found;
	for (const Map* save : {&mine, &theirs})
		for (const Value& oddity : save->get("found").list()) found.insert(oddity.text());
	if (!found.empty()) merged.set("found", List(found.begin(), found.end()));
	return merged;
}

static void gains(const Map& before, const Map& after, Gains& gains) {
	if (rank(after) > rank(before)) gains.things.push_back("your town");
}

GameRecord city_record() {
	return {.id = "city", .save = CitySave::PATH, .merge = merge, .gains = gains, .world = {"version", "city", "left_at", "orders"}, .rank = rank, .moves = true, .here_only = {"over", "view"}};
}
