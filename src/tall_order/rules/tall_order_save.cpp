/*
 * Books finished towers into the lasting bests and counts, and tells what was new about them.
 */
#include "src/tall_order/rules/tall_order_save.h"

#include "src/common/save_file.h"
#include "src/common/top_scores.h"
#include "src/tall_order/rules/tall_order_daily.h"

void TallOrderSave::load_file() {
	// Keys that have no field here are held in others_ and go back into the file when it is
	// written.
	others_ = SaveFile::read(*this);
	top = TopScores::tidy(top, best);
}

bool TallOrderSave::save_file() const { return SaveFile::write(*this, others_); }

TallOrderSave::Facts TallOrderSave::record_run(const TallOrderState& game, const std::string& day, const std::string& today) {
	const TallOrderDaily::Order& order = TallOrderDaily::order_for(day);
	// Another phone may have met a later day's since.
	const bool past = day < today, too_late = past && day < order_day;
	const bool met = TallOrderDaily::met(order, game), fresh = met && !day.empty() && !order_done_on(day) && !too_late;
	// Compared before best and best_perfect_streak are raised below, or nothing would ever be new.
	Facts facts{.rank = TopScores::add(top, game.score),
	            .new_best = game.score > best,
	            .new_best_streak = game.best_streak >= 2 && game.best_streak > best_perfect_streak,
	            .best_streak = game.best_streak,
	            .order_text = TallOrderDaily::order_text(order),
	            .past_day = past ? day : "",
	            .fresh_order = fresh};
	best = std::max(best, game.score);
	height = std::max(height, game.height);
	++games;
	if (game.reason == game.TOPPED) ++tops;
	perfects += game.perfects;
	best_perfect_streak = std::max<int64_t>(best_perfect_streak, game.best_streak);
	if (fresh) {
		++orders_met;
		// Counts from the old order_day, so that one is replaced last.
		day_streak = Days::streak_after(order_day, day_streak, day);
		best_day_streak = std::max(best_day_streak, day_streak);
		order_day = day;
	}
	facts.order_met = met || order_done_on(day);
	facts.day_streak = day_streak_on(today);
	return facts;
}

// Yesterday still counts, as today's order can yet be met: a streak of 5 up to yesterday is 5
// today, and 0 tomorrow if nothing is added.
int64_t TallOrderSave::day_streak_on(std::string_view day) const {
	const bool alive = !order_day.empty() && (order_day == day || order_day == Days::before(day));
	return alive ? day_streak : 0;
}
