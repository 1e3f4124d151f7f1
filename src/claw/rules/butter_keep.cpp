#include "src/claw/rules/butter_keep.h"

#include "engine/base/fields.h"
#include "src/claw/rules/butter_chase.h"
#include "src/common/games.h"
#include "src/prizes/prizes.h"

static constexpr int SPOT_VERSION = 1;
static constexpr size_t MOST_WON = 40;  // that a file is believed

template <class V>
void ButterKeep::Run::fields(V& visit) {
	visit("won", won, Prizes::has);
	visit("day", day, Days::is_day);
	visit("tries_seen", tries_seen, 0, ButterMachine::TRIES);
	visit("first_try", first_try);
	visit("chase_won", chase_won);
}

ButterKeep::ButterKeep(ButterMachine& machine, bool files)
	: save(files ? ButterSave::PATH : ""), album(files ? Games::find("pusher")->save : ""), machine_(machine) {
	save.load_file();
	album.load_file();
	machine.won.connect(*this, &ButterKeep::take);
	machine.try_over.connect(*this, [this](int got) {
		if (++run_.tries_seen == 1) run_.first_try = got > 0;
	});
}

// ---- A run

void ButterKeep::start_run() {
	run_ = {.won = {}, .day = Days::today()};
	machine_.chase = ButterChase::id_for(run_.day);
	dress();
	machine_.new_run();
}

void ButterKeep::dress() { machine_.set_finishes(ButterChase::finishes(album.prize_counts(), machine_.chase)); }

void ButterKeep::take(Id id) {
	Win win{.id = id, .chase = id == machine_.chase};
	const int64_t before = album.prize_count(id);
	win.fresh = album.record_prize(id);
	if (win.chase) album.record_prize(id);  // counts twice
	win.count = album.prize_count(id);
	win.promoted = before > 0 && AlbumSets::finish_for(win.count) > AlbumSets::finish_for(before);
	run_.won.push_back(id);
	run_.chase_won |= win.chase;
	dress();
	won(win);
}

ButterSave::Facts ButterKeep::end_run() {
	const ButterSave::Facts facts = save.record_run(static_cast<int64_t>(run_.won.size()), run_.first_try, run_.chase_won, run_.day);
	save.save_file();
	run_kept(facts);
	return facts;
}

// ---- The resume file

Value ButterKeep::spot() const {
	if (!machine_.in_run) return {};
	return Map{{"version", SPOT_VERSION}, {"machine", machine_.snapshot()}, {"run", Fields::save(run_)}};
}

bool ButterKeep::restore(const Value& spot) {
	Run run;
	if (spot["version"].whole() != SPOT_VERSION || !Fields::restore(run, spot["run"].map()) || run.won.size() > MOST_WON) return false;
	run_ = run;
	if (run.day != Days::today()) {
		if (!run.won.empty()) end_run();
		return false;
	}
	if (!machine_.restore(spot["machine"])) return false;
	dress();
	return true;
}
