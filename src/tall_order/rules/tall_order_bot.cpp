/*
 * Picks an aim once per row and taps when the row's offset from it changes sign; the frame that
 * picks never taps.
 */
#include "src/tall_order/rules/tall_order_bot.h"

bool TallOrderBot::step(TallOrderGame& game, double delta) {
	if (game.state == game.CHOICE && (think_ += delta) >= THINK) {
		think_ = 0;
		game.keep_going();
	}
	if (game.state == game.READY) row_ = -1;
	if (!game.sliding()) return false;
	if (game.height + 1 != row_) {
		make_up_its_mind(game);
		return false;
	}
	const double off = game.x - aim_;
	const bool passed = off != 0 && (off > 0) != (last_ > 0);
	last_ = off;
	// Thanks to the short circuit skips_ drops only on a crossing: 1 lets one pass and taps on the
	// second.
	return passed && skips_-- == 0;
}

void TallOrderBot::make_up_its_mind(const TallOrderGame& game) {
	row_ = game.height + 1;
	const double patience = rng_.real();
	// Chances of 0 to 3 skips: 35, 40, 20 and 5 percent.
	skips_ = patience < 0.35 ? 0 : patience < 0.75 ? 1 : patience < 0.95 ? 2 : 3;
	const double end = game.reach() - 0.001;
	aim_ = clamped(game.below().x + scatter() * game.speed, -end, end);
	last_ = game.x - aim_;
}

// Normally distributed.
double TallOrderBot::scatter() { return JITTER * std::sqrt(-2 * std::log(1 - rng_.real())) * std::cos(TAU * rng_.real()); }
