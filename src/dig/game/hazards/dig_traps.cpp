#include "src/dig/game/hazards/dig_traps.h"

#include "src/dig/game/hazards/dig_rockfall.h"

using Dig = DigData;
using Trap = DigTrip::Trap;

void DigTraps::watch() {
	const Vec2i at = DigTrip::tile(mine_.stood);
	for (int r : {at.y - 1, at.y - 2}) {
		if (world().kind_at(at.x, r) != Dig::RIGGED) continue;
		int from = at.x;
		while (world().kind_at(from - 1, r) == Dig::RIGGED) --from;
		for (int c = from; world().kind_at(c, r) == Dig::RIGGED; ++c) arm(c, r);
	}
}

bool DigTraps::arm(int c, int r) {
	const auto slot = std::ranges::find(mine_.traps, false, &Trap::live);
	const bool armed = std::ranges::any_of(mine_.traps, [&](const Trap& trap) { return trap.live && trap.tile == Vec2i(c, r); });
	if (world().kind_at(c, r) != Dig::RIGGED || armed || slot == mine_.traps.end()) return false;
	*slot = {true, {c, r}, Dig::TRAP_BEAT};
	++mine_.traps_live;
	mine_.trap_armed(c, r);
	return true;
}

void DigTraps::clear() {
	mine_.traps.fill({});
	mine_.traps_live = 0;
}

void DigTraps::step(double dt) {
	if (mine_.traps_live == 0) return;
	for (Trap& trap : mine_.traps) {
		if (!trap.live || (trap.left = static_cast<float>(trap.left - dt)) > 0) continue;
		--mine_.traps_live;
		const Vec2i tile = std::exchange(trap, {}).tile;
		spring(tile.x, tile.y);
	}
}

void DigTraps::spring(int c, int r) {
	if (world().kind_at(c, r) != Dig::RIGGED) return;
	for (int x = c - 1; x <= c + 1; ++x)
		if (x == c || world().kind_at(x, r) == Dig::TIMBER) world().set_kind(x, r, Dig::GRAVEL);
	if (world().kind_at(c, r - 1) == Dig::ROCK && !world().find_at(c, r - 1)) world().set_kind(c, r - 1, Dig::GRAVEL);
	for (int x = c - 1; x <= c + 1; ++x) rockfall_.loosen(x, r, ROCK_TRAP);
	mine_.trap_sprung(c, r);
}
