#include "src/dig/game/hazards/dig_hollows.h"

#include "src/dig/game/hazards/dig_rockfall.h"

using Dig = DigData;
using Roof = DigTrip::Roof;

void DigHollows::cut(int c, int r) {
	const int i = world().hollow_at(c, r);
	if (i < 0 || mine_.roofs[i].state != HOLLOW_SEALED) return;
	mine_.roofs[i] = {HOLLOW_OPEN, static_cast<float>(mine_.roof_time(i)), 0};
	mine_.hollow_breached(i, c, r, mine_.roofs[i].left);
}

void DigHollows::step(double dt) {
	for (int i = 0; i < int(mine_.roofs.size()); ++i) {
		Roof& roof = mine_.roofs[i];
		if (roof.state != HOLLOW_OPEN) continue;
		roof.left = static_cast<float>(roof.left - dt);
		while (roof.creaks < Dig::HOLLOW_CREAKS.size() && roof.left <= mine_.roof_time(i) * Dig::HOLLOW_CREAKS[roof.creaks]) {
			++roof.creaks;
			mine_.hollow_creaked(i, std::max(0.0f, roof.left));
		}
		if (roof.left > 0) continue;
		if (mine_.underground() && mine_.working()) fall(i);
		else settle(i);
	}
}

void DigHollows::fall(int i) {
	const DigGround::Hollow& hollow = world().hollows[i];
	const int c = mine_.col(), r = mine_.row();
	const bool hit = c >= hollow.x && c < hollow.x + hollow.w && r >= hollow.y && r <= hollow.y + hollow.h;
	mine_.roofs[i].state = HOLLOW_DOWN;
	for (const auto& tile : world().ring_tiles(i)) {
		if (world().kind_at(tile.at.x, tile.at.y) != Dig::HOLLOW) continue;
		world().find[DigWorld::index(tile.at.x, tile.at.y)] = 0;
		world().set_kind(tile.at.x, tile.at.y, tile.at.y == hollow.y - 1 ? Dig::GRAVEL : Dig::ROCK);
	}
	for (int x = hollow.x - 1; x <= hollow.x + hollow.w; ++x) rockfall_.loosen(x, hollow.y - 1, ROCK_ROOF);
	mine_.hollow_fell(i, hit);
	mine_.changed();
}

// The same with nobody there: the roof lies on the floor, and nothing falls.
void DigHollows::settle(int i) {
	const DigGround::Hollow& hollow = world().hollows[i];
	mine_.roofs[i].state = HOLLOW_DOWN;
	for (const auto& tile : world().ring_tiles(i)) {
		const auto [c, r] = std::pair(tile.at.x, tile.at.y);
		if (world().kind_at(c, r) != Dig::HOLLOW) continue;
		world().find[DigWorld::index(c, r)] = 0;
		const bool roof = r == hollow.y - 1 && c >= hollow.x && c < hollow.x + hollow.w;
		world().set_kind(c, r, roof ? Dig::EMPTY : Dig::ROCK);
		if (!roof) continue;
		int floor = r;
		while (floor + 1 < hollow.y + hollow.h && world().kind_at(c, floor + 1) == Dig::EMPTY) ++floor;
		if (floor > r) world().set_kind(c, floor, Dig::ROCK);
	}
	mine_.hollow_fell(i, false);
}

void DigHollows::settle() {
	for (int i = 0; i < int(mine_.roofs.size()); ++i)
		if (mine_.roofs[i].state == HOLLOW_OPEN) settle(i);
}
