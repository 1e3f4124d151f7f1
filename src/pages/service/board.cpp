// The house board: a card for each game with everybody's best.

#include "engine/base/text.h"
#include "engine/ui/scroll.h"
#include "src/online/saves/game_record.h"
#include "src/pages/house_screens.h"
#include "src/pages/service/score_row.h"
#include "src/pages/service/service_page.h"
#include "src/pages/service/share_pages.h"
#include "src/ui/ui_kit.h"

#include <algorithm>

using namespace UiKit;
using Text::counted, Text::filled, Text::grouped, Text::upper;

static constexpr double MARQUEE_H = 88;

static std::vector<Value> standings(const Map& house, const Games::HouseBoard& board) {
	std::vector<Value> rows;
	for (const Value& row : house["board"].list())
		if (row["machine"].text() == board.id) rows.push_back(row);
	std::ranges::stable_sort(rows, std::greater(), [&](const Value& row) {
		return std::pair(board.counts_rounds() ? row["best_rounds"].whole() : 0, row["best_coins"].whole());
	});
	return rows;
}

static ScoreRow::Entry entry(const Games::HouseBoard& board, const Value& row, int64_t place, const ArcadeClient& net) {
	const int64_t rounds = row["best_rounds"].whole(), coins = row["best_coins"].whole();
	ScoreRow::Entry entry{.place = place, .name = net.name_of(row["player_id"])};
	if (board.counts_rounds()) {
		entry.score = counted(rounds, "ROUNDS");
		entry.caption = counted(coins, "coins") + " won";
	} else {
		entry.score = grouped(coins) + (board.unit == "metres" ? " M" : "");
		entry.caption = board.caption;
	}
	return entry;
}

static void add_card(Column& list, const Games::HouseBoard& board, const ArcadeClient& net) {
	const std::vector<Value> rows = standings(net.state, board);
	if (board.given_up && rows.empty()) return;
	Panel& card = Screens::panel(list, glass(28, 18));
	Column& inside = Screens::column(card, 16);
	const std::string name = upper(board.name);
	if (!board.art.empty() && HomeArt::tex(board.art)) {
		Panel& marquee = Screens::panel(inside, HomeArt::window(board.art, {0.5, 0.5}, 0));
		marquee.set_least({0, MARQUEE_H});
		marquee.add(HomeArt::marquee_title(name, 46, 800));
	} else {
		lit(inside.add(label(name, fit(display(), name, 46, 860), GOLD)), 0.3);
	}
	if (rows.empty()) inside.add(label("NO RUNS YET", 30, CREAM_DIM));
	for (size_t i = 0; i < rows.size(); ++i) ScoreRow::add(inside, entry(board, rows[i], i + 1, net));
}

static void fill(Scroll& board, const ArcadeClient& net, bool no_signal) {
	const double rolled = board.offset();
	while (!board.children().empty()) board.children().back()->free_now();
	Column& list = board.make<Column>(24);
	if (no_signal)
		Screens::panel(list, glass(28, 18))
			.add(prose("No signal. This is the last board this phone saw, so trust it about as far as you can throw it.", 32, PINK, 600));
	for (const Games::HouseBoard& machine : GameRecords::house_boards()) add_card(list, machine, net);
	board.set_offset(rolled);
}

void SharePages::board_page(Action back) {
	ServicePage page(s_, "THE BOARD", back);
	Scroll& board = page.enters(page.pieces().make<Scroll>(Scroll::DOWN, "Board"));
	board.set_share(1);
	fill(board, net_, false);
	page.key("BACK", HomeArt::STEEL, back);
	page.show();
	board.start([this, &board, shown = net_.state]() -> Flow<> {
		co_await net_.fetch_state();
		if (net_.state != shown || !net_.state_fresh) fill(board, net_, !net_.state_fresh);
	});
}
