#include "src/online/score_board.h"

#include "engine/base/text.h"
#include "src/online/arcade_client.h"

#include <algorithm>

Map ScoreBoard::make_run(const ArcadeClient& net, const std::string& machine, int64_t score) { return net.make_run(machine, 0, score); }

std::vector<ScoreBoard::Standing> ScoreBoard::standings(const Map& house, const ArcadeClient& net, const std::string& machine) {
	std::vector<Standing> rows;
	for (const Value& row : house["board"].list())
		if (row["machine"].text() == machine) rows.push_back({row["player_id"], net.name_of(row["player_id"]), row["best_coins"].whole()});
	std::ranges::stable_sort(rows, std::greater(), &Standing::score);
	return rows;
}

bool ScoreBoard::queued(const ArcadeClient& net, const std::string& machine) {
	return std::ranges::any_of(net.queue, [&](const Value& run) { return run["machine"].text() == machine; });
}

std::string ScoreBoard::house_line(const ArcadeClient* net, const std::string& machine, const std::string& alone) {
	if (!net || !net->is_linked()) return "";
	if (queued(*net, machine)) return "Score saved. It goes on the house board when there is signal.";
	const std::vector<Standing> rows = standings(net->state, *net, machine);
	auto is_mine = [net](const Standing& row) { return ArcadeClient::key_of(row.id) == net->my_id(); };
	const auto mine = std::ranges::find_if(rows, is_mine), other = std::ranges::find_if_not(rows, is_mine);
	if (mine == rows.end()) return "";
	if (other == rows.end()) return alone;
	if (mine->score > other->score) return Text::filled("House best: your %d beats %s's %d.", mine->score, other->who, other->score);
	if (mine->score == other->score) return Text::filled("House: tied with %s at %d.", other->who, mine->score);
	return Text::filled("%s leads the house with %d. Your best is %d.", other->who, other->score, mine->score);
}

Map ScoreBoard::save_from_house(const Map& house, const std::string& player, const std::string& machine) {
	for (const Value& row : house["board"].list())
		if (row["machine"].text() == machine && ArcadeClient::key_of(row["player_id"]) == player && row["best_coins"].whole() > 0)
			return {{"best", row["best_coins"].whole()}};
	return {};
}
