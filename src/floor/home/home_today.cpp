#include "src/floor/home/home_today.h"

#include "engine/base/text.h"
#include "src/common/days.h"
#include "src/common/games.h"
#include "src/dig/world/dig_daily.h"
#include "src/prizes/prizes.h"
#include "src/pusher/rules/machines/machines.h"

using Text::filled;
using Text::grouped;
using Text::upper;

std::string HomeToday::dig_line(const Map& save, const std::string& day, const std::vector<ArcadeClient::Take>& others) {
	if (save["survey_day"].text() != day)
		return "TODAY AT THE POST: " + DigDaily::tag_for(day, DigDaily::ore_name(save["game"]["deepest"].whole()));
	std::string line = "TODAY'S SURVEY: $" + grouped(std::max<int64_t>(0, save["survey_take"].whole()));
	for (const ArcadeClient::Take& other : others) line += filled(" · %s $%s", upper(other.who), grouped(other.take));
	return line;
}

std::string HomeToday::news_line(const Value& item, const std::string& who) {
	const std::string id = item["machine"].text();
	if (const Games::HouseBoard* board = Games::house_board(id)) {
		const std::string line = filled("%s BEAT YOUR %s BEST", who, upper(board->name));
		return item["coins"].is_nothing() ? line : filled("%s: %s %s", line, grouped(item["coins"].whole()), upper(board->unit));
	}
	const Id machine = Machines::by_board(id);
	const std::string name = machine.empty() ? id : Machines::title(machine);
	return filled("%s BEAT YOUR BEST: %d ROUNDS ON %s", who, item["rounds"].whole(), upper(name));
}
