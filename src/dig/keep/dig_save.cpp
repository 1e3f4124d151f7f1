/*
 * Reads and writes the dig's file, and ties a trip under way to the saved game it set out from.
 * `keep` and `clear` change the game and write at once, while `record_survey` changes only memory.
 * A held trip carries a hash of the saved game, and `take_back` and `latest` use the trip only
 * while that hash still fits. Records of the first version are converted on loading.
 */
#include "src/dig/keep/dig_save.h"

#include "engine/base/hash.h"
#include "src/common/safe_json.h"
#include "src/common/settings.h"
#include "src/dig/game/dig_game.h"

void DigSave::load_file() {
	*this = DigSave(path);
	if (path.empty()) return;
	const Map file = SafeJson::read_save(path).map();
	others_ = Fields::read(*this, file);
	others_.erase("stick");  // nobody steers by that any more
	if (survey_day.empty()) survey_take = 0;
	// The version is asked of the file itself, as the field visited is the constant VERSION. The
	// upgraded game stays in memory until the next save, which writes it with the new version.
	if (!game.empty() && file["version"].whole() < VERSION) game = upgrade_v1(game);
}

void DigSave::save_file() const {
	if (path.empty()) return;
	Map file = Fields::save(*this, others_);
	if (!pad_right) file.erase("pad_right");
	if (survey_day.empty() && survey_best == 0)
		for (const char* key : {"survey_day", "survey_take", "survey_best"}) file.erase(key);
	written_ = SafeJson::keep(path, file);
}

std::unique_ptr<DigGame> DigSave::make_game(int64_t fresh_seed) const {
	return game.empty() ? std::make_unique<DigGame>(fresh_seed) : DigGame::from_dict(game);
}

void DigSave::keep(const DigGame& played) {
	game = played.to_dict();
	save_file();
}

void DigSave::clear() {
	// Era is what `rank` compares first, so this empty game wins a merge against the deeper one it
	// replaces.
	++era;
	game = {};
	save_file();
}

bool DigSave::move_sound_to_settings() {
	if (sound) return false;
	Settings::set_sound(false);
	sound = true;
	save_file();
	return true;
}

// ---- The trip under way

static int64_t mark_of(const Map& record) { return hash32(List{record["dice"], record["money"], record["earned"], record["world"]}); }

Map DigSave::hold(const DigGame& played) const {
	if (!written_) save_file();  // else this trip would belong to no save
	Map held = played.hold();
	// The mark is taken from the saved `game`, not from `played`, which has moved on. An empty
	// hold gets none and stays empty.
	if (!held.empty()) held.set("of", mark_of(game));
	return held;
}

static bool is_of(const Map& held, const Map& game) { return !game.empty() && held["of"].whole() == mark_of(game); }

std::unique_ptr<DigGame> DigSave::take_back(const Map& held) const {
	return is_of(held, game) ? DigGame::take_back(held) : nullptr;
}

Map DigSave::latest(const Map& held) const { return is_of(held, game) ? held["record"].map() : game; }

bool DigSave::record_survey(const std::string& day, int64_t take) {
	if (day.empty() || day == survey_day) return false;
	survey_day = day;
	survey_take = std::max<int64_t>(0, take);
	survey_best = std::max(survey_best, survey_take);
	return true;
}

Map DigSave::upgrade_v1(const Map& old) {
	constexpr int TOP_TIER = 6;
	// The order is that of the old save's list, so it must not follow changes in
	// DigData::MINERALS.
	static constexpr const char* MINERALS[] = {"coal", "copper", "silver", "gold", "garnet", "emerald",
	                                            "sapphire", "fireopal", "diamond", "starglass"};
	static constexpr const char* RELICS[] = {"key", "duck", "ammonite", "watch", "trilobite", "robot",
	                                          "fish", "token", "tooth", "helmet", "meteorite", "plug"};

	Map record = old;
	for (const char* key : {"world", "fuel", "hull"}) record.erase(key);
	record.set("seed", (old["seed"].is_number() ? old["seed"].whole() : 1) + 1);
	record.set("claim", 1);
	List tiers;
	// Stretches tiers 0 to 6 over 0 to 9: 2 becomes 3, 4 becomes 6, and 8 is first held to 6 and
	// becomes 9.
	for (const Value& tier : old["tiers"].list())
		tiers.push_back(rounded(std::clamp<int64_t>(tier.whole(), 0, TOP_TIER) * double(DigData::TOP_TIER) / TOP_TIER));
	record.set("tiers", tiers);

	DigRecord now;
	const List &found = old["found"].list(), &relics = old["relics"].list();
	// Old finds count from 1, so found[1] is coal and entry 0 is skipped; relics count from 0.
	// Both loops stop at the shorter of list and table.
	for (size_t i = 1; i < found.size() && i <= std::size(MINERALS); ++i)
		now.found[DigData::mineral_index(MINERALS[i - 1])] = static_cast<int>(std::clamp<int64_t>(found[i].whole(), 0, INT32_MAX));
	for (size_t i = 0; i < relics.size() && i < std::size(RELICS); ++i)
		if (const int relic = DigData::relic_index(RELICS[i]); relic >= 0 && relics[i].whole() != 0) now.relics[relic] = 1;
	// A fresh DigRecord gives both lists their present layout. Only these two are copied, so its
	// other defaults don't overwrite the old values.
	const Map lists = Fields::save(now);
	record.set("found", lists["found"]);
	record.set("relics", lists["relics"]);
	return record;
}
