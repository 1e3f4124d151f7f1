#include "src/dig/game/hazards/dig_quakes.h"

#include "src/dig/game/hazards/dig_rockfall.h"

using Dig = DigData;

void DigQuakes::step(double dt) {
	if (mine_.quake_in > 0) {
		if ((mine_.quake_in -= dt) > 0) return;
		mine_.quake_in = 0;
		return strike();
	}
	const double period = Dig::STRATA[std::max(0, mine_.layer_now)].quake;
	if (period <= 0 || !world().twist_rules().quakes || mine_.rng.real() >= dt * mine_.danger() / period) return;
	mine_.quake_in = mine_.quake_warning();
	mine_.quake_warned(mine_.quake_in);
}

void DigQuakes::strike() {
	constexpr int TRIES = 80, LAWN = 4;
	const int want = static_cast<int>(rounded(Dig::QUAKE_ROCKS * mine_.danger())), c0 = mine_.col(), r0 = mine_.row();
	int got = 0;
	for (int i = 0; i < TRIES && got < want; ++i) {
		const int c = c0 + static_cast<int>(mine_.rng.whole(-6, 6));
		const int r = r0 + static_cast<int>(mine_.rng.whole(-8, 1));
		const int kind = world().kind_at(c, r);
		if (r < LAWN || !DigWorld::inside(c, r) || world().find_at(c, r) || world().kind_at(c, r + 1) != Dig::EMPTY) continue;
		if (kind != Dig::ROCK && !DigRockfall::comes_loose(kind)) continue;
		if (kind == Dig::ROCK) world().set_kind(c, r, Dig::GRAVEL);
		rockfall_.loosen(c, r, ROCK_QUAKE);
		++got;
	}
	mine_.quake_struck(got / double(std::max(1, want)));
}
