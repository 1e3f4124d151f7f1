#include "src/floor/home/home_today.h"

#include "engine/base/text.h"
#include "src/common/games.h"
#include "src/prizes/prizes.h"
#include "src/pusher/rules/machines/machines.h"

using Text::filled;
using Text::grouped;
using Text::upper;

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
