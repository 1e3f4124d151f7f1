#include "src/dig/game/dig_game.h"

// Sealed pockets of ore. Breaking in starts a clock, and then the roof comes down, all of it.

using Dig = DigData;

int DigGame::hollow_at(int c, int r) const {
	const int i = world->hollow_at(c, r);
	return i >= 0 && roofs[i].state != HOLLOW_NONE ? i : -1;
}

bool DigGame::hollow_hidden(int c, int r) const {
	const int i = hollow_at(c, r);
	return i >= 0 && roofs[i].state == HOLLOW_SEALED;
}

double DigGame::hollow_clock(int i) const {
	if (i < 0 || i >= int(roofs.size())) return -1;
	return roofs[i].state == HOLLOW_OPEN ? std::max(0.0f, roofs[i].left) : roofs[i].state == HOLLOW_DOWN ? 0 : -1;
}

double DigGame::hollow_hum() const {
	if (!underground()) return 0;
	double nearest = Dig::HOLLOW_HUM;
	for (size_t i = 0; i < roofs.size(); ++i) {
		if (roofs[i].state != HOLLOW_SEALED) continue;
		const DigGround::Hollow& hollow = world->hollows[i];
		const double dx = std::max({hollow.x - 1.0 - pos.x, pos.x - (hollow.x + hollow.w + 1.0), 0.0});
		const double dy = std::max({hollow.y - 1.0 - pos.y, pos.y - (hollow.y + hollow.h + 1.0), 0.0});
		nearest = std::min(nearest, std::sqrt(dx * dx + dy * dy));
	}
	return clamped(1 - nearest / Dig::HOLLOW_HUM, 0, 1);
}

double DigGame::roof_time(int i) const { return Dig::HOLLOW_ROOF[world->layer_at(world->hollows[i].x, world->hollows[i].y)]; }

void DigGame::hollow_cut(int c, int r) {
	const int i = world->hollow_at(c, r);
	if (i < 0 || roofs[i].state != HOLLOW_SEALED) return;
	roofs[i] = {HOLLOW_OPEN, static_cast<float>(roof_time(i)), 0};
	hollow_breached(i, c, r, roofs[i].left);
}

void DigGame::step_hollows(double dt) {
	for (int i = 0; i < int(roofs.size()); ++i) {
		Roof& roof = roofs[i];
		if (roof.state != HOLLOW_OPEN) continue;
		roof.left = static_cast<float>(roof.left - dt);
		while (roof.creaks < Dig::HOLLOW_CREAKS.size() && roof.left <= roof_time(i) * Dig::HOLLOW_CREAKS[roof.creaks]) {
			++roof.creaks;
			hollow_creaked(i, std::max(0.0f, roof.left));
		}
		if (roof.left > 0) continue;
		if (underground() && working()) hollow_fall(i);
		else hollow_settle(i);
	}
}

void DigGame::hollow_fall(int i) {
	const DigGround::Hollow& hollow = world->hollows[i];
	const bool hit = col() >= hollow.x && col() < hollow.x + hollow.w && row() >= hollow.y && row() <= hollow.y + hollow.h;
	roofs[i].state = HOLLOW_DOWN;
	for (const auto& tile : world->ring_tiles(i)) {
		if (world->kind_at(tile.at.x, tile.at.y) != Dig::HOLLOW) continue;
		world->find[DigWorld::index(tile.at.x, tile.at.y)] = 0;
		world->set_kind(tile.at.x, tile.at.y, tile.at.y == hollow.y - 1 ? Dig::GRAVEL : Dig::ROCK);
	}
	for (int c = hollow.x - 1; c <= hollow.x + hollow.w; ++c) loosen(c, hollow.y - 1, ROCK_ROOF);
	hollow_fell(i, hit);
	changed();
}

// The same with nobody there: the roof lies on the floor, and nothing falls.
void DigGame::hollow_settle(int i) {
	const DigGround::Hollow& hollow = world->hollows[i];
	roofs[i].state = HOLLOW_DOWN;
	for (const auto& tile : world->ring_tiles(i)) {
		const auto [c, r] = std::pair(tile.at.x, tile.at.y);
		if (world->kind_at(c, r) != Dig::HOLLOW) continue;
		world->find[DigWorld::index(c, r)] = 0;
		const bool roof = r == hollow.y - 1 && c >= hollow.x && c < hollow.x + hollow.w;
		world->set_kind(c, r, roof ? Dig::EMPTY : Dig::ROCK);
		if (!roof) continue;
		int floor = r;
		while (floor + 1 < hollow.y + hollow.h && world->kind_at(c, floor + 1) == Dig::EMPTY) ++floor;
		if (floor > r) world->set_kind(c, floor, Dig::ROCK);
	}
	hollow_fell(i, false);
}

void DigGame::settle_hollows() {
	for (int i = 0; i < int(roofs.size()); ++i)
		if (roofs[i].state == HOLLOW_OPEN) hollow_settle(i);
}
