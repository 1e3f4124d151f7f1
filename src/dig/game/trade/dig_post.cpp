/*
 * Turns what a trip brought into money. A sale works from the bay as it stands: the jobs and the
 * rush see the cargo first, then the bay is emptied and the rush extra paid. A cracked geode is
 * drawn by weight and earns at once, with an extra on top if it held a gem on a geode rush day.
 */
#include "src/dig/game/trade/dig_post.h"

#include "src/dig/game/trade/dig_jobs.h"
#include "src/dig/game/trade/dig_rush.h"

using Dig = DigData;
using enum DigTrip::State;

int64_t DigPost::sell() {
	const int64_t worth = mine_.cargo_value();
	// Capped at the cargo's worth: 30 and 20 against a worth of 40 add 40.
	mine_.bonuses += std::min(mine_.cargo_bonus + mine_.cargo_streak, worth);
	jobs_.sale(worth);
	const int64_t extra = rush_.take_sale();
	mine_.last_sale = worth + extra;
	mine_.last_sale_count = mine_.finds_aboard();
	mine_.money += worth;
	mine_.earned += worth;
	mine_.geodes += mine_.cargo_geodes;
	mine_.empty_bay();
	rush_.pay(extra);
	// Must follow the emptying of the bay, so that the geodes just brought up are paid for too.
	// The closing sum is written only while it is still negative.
	if (mine_.leased) {
		const int64_t paid = int64_t{std::exchange(mine_.geodes, 0)} * Dig::LEASE_GEODE;
		mine_.money += paid;
		mine_.earned += paid;
		mine_.last_sale += paid;
		if (mine_.lease_closed < 0) mine_.lease_closed = mine_.earned;
	}
	const int64_t total = mine_.last_sale;
	mine_.update_card();
	mine_.changed();
	return total;
}

std::optional<DigPost::Cracked> DigPost::open_geode() {
	constexpr int FROM = 150;  // no gems above
	if (mine_.geodes <= 0 || mine_.state != TOPSIDE) return std::nullopt;
	--mine_.geodes;
	auto weight = [this](const Dig::GeodePrize& prize) { return prize.dud && mine_.has_mark(DigMine::GEOLOGIST) ? 0 : prize.weight; };
	const Dig::GeodePrize& prize = mine_.draw(Dig::GEODE_PRIZES, weight);
	Cracked cracked{.line = prize.line};
	if (prize.gem) {
		// A mine only 40 rows deep draws its gem as if from row 150.
		const int gem = DigWorld::common_mineral(std::clamp(mine_.deepest, FROM, Dig::FLOOR_ROW - 1), true);
		cracked.find = gem + Dig::FLAWLESS;
		++mine_.found[gem];
	}
	cracked.paid = prize.gem ? world().sale_value(cracked.find) : rounded(prize.pay * world().value_mult);
	mine_.earn(cracked.paid);
	if (const DigDaily::Rush* today = mine_.rush(); prize.gem && today && today->kind == "geode") {
		const int64_t extra = rush_.take(cracked.paid * (today->factor - 1));
		cracked.paid += extra;
		rush_.pay(extra);
	}
	mine_.geode_opened(cracked.find, cracked.paid, cracked.line);
	mine_.changed();
	return cracked;
}
