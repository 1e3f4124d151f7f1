#include "src/claw/rules/butter_save.h"

#include "src/common/save_file.h"
#include "src/common/top_scores.h"

void ButterSave::load_file() {
	others_ = SaveFile::read(*this);
	top = TopScores::tidy(top, best);
}

bool ButterSave::save_file() const { return SaveFile::write(*this, others_); }

ButterSave::Facts ButterSave::record_run(int64_t prizes, bool first_try, bool chase, const std::string& day) {
	Facts facts{.prizes = prizes,
	            .rank = TopScores::add(top, prizes),
	            .new_best = prizes > best,
	            .first_try = first_try && prizes > 0,
	            .chase = chase,
	            .fresh_chase = chase && Days::is_day(day) && day > chase_day};
	best = std::max(best, prizes);
	++runs;
	won += prizes;
	if (facts.first_try) ++first_tries;
	if (facts.fresh_chase) {
		++chase_wins;
		streak = Days::streak_after(chase_day, streak, day);
		best_streak = std::max(best_streak, streak);
		chase_day = day;
	}
	facts.streak = streak_on(day);
	return facts;
}

int64_t ButterSave::streak_on(std::string_view day) const {
	const bool alive = !chase_day.empty() && (chase_day == day || chase_day == Days::before(day));
	return alive ? streak : 0;
}
