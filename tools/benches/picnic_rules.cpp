// The thirtieth wave at its fullest: 40 bugs that nobody can squash walk past 80 towers of all kinds. A tick may take a
// quarter of the "table.tick_msec" of the coin table's bench.

#include "src/picnic/rules/picnic_game.h"
#include "tools/benches/msec.h"

int main() {
	constexpr int BUGS = 40, TOWERS = 80, MEASURED = 60 * 30;
	PicnicGame game;
	game.start_run();
	game.crumbs = 1'000'000;
	game.wave = 29;
	game.next_plan = {{0, "queen"}};
	for (Vec2i cell(0, 0); cell.y < PicnicGame::ROWS; ++cell.y)
		for (cell.x = 0; cell.x < PicnicGame::COLS && game.towers.size() < TOWERS; ++cell.x)
			game.build(PicnicGame::TOWER_ORDER[game.towers.size() % PicnicGame::TOWER_ORDER.size()], cell);
	game.send_wave();
	Msec msec;
	size_t happened = 0;
	while (msec.count() < MEASURED) {
		while (game.bugs.size() < BUGS) game.let_in(PicnicGame::BUGS[game.next_id % PicnicGame::BUGS.size()].id, double(game.next_id % 33));
		for (PicnicGame::Bug& bug : game.bugs) bug.hp = bug.hp_max;
		game.slices = PicnicGame::SLICES;
		happened += game.events.size();
		game.events.clear();
		msec.time([&] { game.update(PicnicGame::TICK * 1.0001); });
	}
	msec.tell("picnic.tick_msec");
	std::printf("picnic.events_a_tick: %.1f\n", double(happened) / MEASURED);
	return game.state != PicnicGame::WAVE;
}
