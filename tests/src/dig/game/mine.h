#pragma once

#include "src/dig/game/dig_bot.h"

// A game in a claim of plain rock without finds, where a test opens what it needs.
struct Mine {
	using Dig = DigData;
	using Line = DigData::Line;
	DigGame game;

	explicit Mine(int claim = 1, int twist = -1) : game(1, claim, twist) {
		std::ranges::fill(game.world->kind, Dig::ROCK);
		std::ranges::fill(game.world->find, 0);
		for (DigTrip::Roof& roof : game.roofs) roof.state = DigGame::HOLLOW_NONE;
	}
	uint8_t& kind(int c, int r) { return game.world->kind[DigWorld::index(c, r)]; }
	uint8_t& find(int c, int r) { return game.world->find[DigWorld::index(c, r)]; }
	void open(int c, int r, int w = 1, int h = 1) {
		for (int y = r; y < r + h; ++y)
			for (int x = c; x < c + w; ++x) kind(x, y) = Dig::EMPTY;
	}
	// The rig stands in that tile, in the middle of a trip.
	void stand(int c, int r) {
		if (r >= 0) kind(c, r) = Dig::EMPTY;
		game.state = DigGame::DRIVE;
		game.pos = game.prev_pos = game.stood = Vec2(c + 0.5, r + 1 + DigGame::SURFACE);
		game.vel = game.stick = Vec2(0);
		game.grounded = r >= -1;
		game.on_trip = r >= 0;
		game.layer_now = game.world->layer_at(c, r);
	}
	void run(int ticks) {
		while (ticks-- > 0) game.advance(DigGame::DT);
	}
	// Ticks until it is so; -1 if it never is.
	int until(auto&& so, int most = 5000) {
		for (int i = 1; i <= most; ++i) {
			game.advance(DigGame::DT);
			if (so()) return i;
		}
		return -1;
	}
	Vec2i at() const { return {game.col(), game.row()}; }
	void tier(Line line, int tier) { game.tiers[int(line)] = tier; }
};

// The autopilot plays on.
inline void play(DigGame& game, int ticks, uint64_t seed = 1) {
	DigBot bot(seed);
	while (ticks-- > 0) {
		if (game.state == DigGame::WRECK) game.tow_home();
		if (game.state == DigGame::TOPSIDE) bot.shop(game);
		bot.step(game);
		game.advance(DigGame::DT);
	}
}
