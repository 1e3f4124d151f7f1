/*
 * Works out what the day's rush adds to a payday, in two steps: taking uses up a load and answers
 * the amount, paying books it. A sale must be taken while the cargo is still aboard, since its
 * worth is read from the bay.
 */
#include "src/dig/game/trade/dig_rush.h"

using Dig = DigData;

int64_t DigRush::take(double extra) {
	const int64_t more = rounded(extra);
	if (more <= 0 || mine_.rush_left() <= 0) return 0;
	++mine_.rush_used;
	return more;
}

int64_t DigRush::take_sale() {
	const DigDaily::Rush* today = mine_.rush();
	const int64_t value = mine_.cargo_value();
	if (!today || value == 0) return 0;
	double worth = today->kind == "full" && mine_.cargo_count >= mine_.capacity() ? value : 0;
	for (int m = 1; m < int(mine_.cargo.size()); ++m) {
		const int64_t flawless = mine_.cargo_flawless[m] * (Dig::FLAWLESS_MULT - 1);
		const bool all = (today->kind == "ore" && m == mine_.rush_ore()) || (today->kind == "gem" && Dig::mineral(m).gem);
		const int64_t pieces = all ? mine_.cargo[m] + flawless : today->kind == "flawless" ? flawless : 0;
		worth += pieces * world().sale_value(m);
	}
	// The sale itself pays the plain price, so a factor of 3 adds only twice the worth.
	return take(worth * (today->factor - 1));
}

void DigRush::pay(int64_t extra) {
	if (extra <= 0) return;
	mine_.earn(extra);
	mine_.rush_paid += extra;
	mine_.rushed(DigDaily::rush_for(mine_.day).kind, extra, mine_.rush_left());
}
