#include "src/floor/home/home_figures.h"

#include "engine/base/text.h"
#include "src/common/games.h"
#include "src/floor/cabinets.h"
#include "src/prizes/save_data.h"
#include "src/pusher/rules/machines/machines.h"

Map HomeFigures::bests() {
	Map bests;
	for (const OnTheFloor& game : Cabinets::all())
		bests.set(game.game, std::max<int64_t>(0, preview_bests.empty() ? game.best() : preview_bests[game.game].whole()));
	return bests;
}

std::string HomeFigures::best_text(std::string_view game, int64_t best) {
	if (best == 0) return "";
	if (game == "pusher") return Text::counted(best, "ROUNDS");
	return Text::grouped(best) + (game == "dig" ? " M" : "");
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

Map HomeFigures::lines(const ArcadeClient* client) {
	Map lines;
	for (const OnTheFloor& game : Cabinets::all())
		lines.set(game.game, preview_lines.has(game.game) ? preview_lines[game.game].text() : game.line(client));
	return lines;
}
