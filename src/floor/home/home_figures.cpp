#include "src/floor/home/home_figures.h"

#include "src/common/days.h"
#include "src/common/games.h"
#include "src/common/safe_json.h"
#include "src/floor/home/home_today.h"
#include "src/prizes/save_data.h"
#include "src/pusher/rules/machines/machines.h"

static constexpr int METRES = 2;  // in a row of the dig

static Map save_of(const char* game) { return SafeJson::read(Games::find(game)->save).map(); }

static int64_t best_of(const Games::Game& game) {
	if (game.id == "pusher") {
		SaveData save(game.save);
		save.load_file();
		int64_t best = 0;
		for (Id machine : Machines::ids()) best = std::max(best, save.best_rounds_of(machine));
		return best;
	}
	const Map save = save_of(game.id.c_str());
	if (game.id == "dig") return save["game"]["deepest"].whole() * METRES;
	if (game.id == "city") return std::max(save["best_ever"].whole(), save["city"]["best_pop"].whole());
	return save["best"].whole();
}

Map HomeFigures::bests() {
	Map bests;
	for (const Games::Game& game : Games::ALL)
		bests.set(game.id, std::max<int64_t>(0, preview_bests.empty() ? best_of(game) : preview_bests[game.id].whole()));
	return bests;
}

Map HomeFigures::totals() {
	Map totals;
	for (const char* key : {"runs", "coins_won", "coins_dropped"}) {
		double sum = preview_totals[key].real();  // a file may hold anything
		for (Id machine : preview_totals.empty() ? Machines::ids() : std::vector<Id>()) {
			SaveData save(Games::find("pusher")->save, machine);
			save.load_file();
			sum += static_cast<double>(save.lifetime(key));
		}
		totals.set(key, to_int(sum));
	}
	return totals;
}

Map HomeFigures::today_lines(const ArcadeClient* client) {
	if (!preview_today.empty()) return preview_today;
	const std::string today = Days::today();
	const Map jar = save_of("jar"), words = save_of("words");
	const bool had_tin = words["daily_day"].text() == today && words["daily_plays"].whole() > 0;
	const int64_t tin = had_tin ? words["daily_best"].whole() : WordsBoard::NOT_YET;
	const bool linked = client && client->is_linked();
	return {
		{"jar", HomeToday::jar_line(jar, HomeToday::jar_day(jar, today))},
		{"tall_order", HomeToday::tall_order_line(save_of("tall_order"), today)},
		{"vuzaredadarod", HomeToday::vuzaredadarod_line(save_of("vuzaredadarod"), today)},
		{"dig", HomeToday::dig_line(save_of("dig"), today, linked ? client->survey_others(today) : std::vector<ArcadeClient::Take>())},
		{"words", HomeToday::words_line(WordsBoard::at_home(client, today, tin))},
	};
}
