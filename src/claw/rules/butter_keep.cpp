/*
 * Listens to the machine and books each win twice: in the album at once, under the run's id and
 * the piece number, and in `run_`, which goes into the save when the run ends. The piece number
 * keeps a plush from counting again after a resume. Album counts flow back to the machine as
 * finishes. The machine and the run id are held by reference and must outlive the keeper.
 */
#include "src/claw/rules/butter_keep.h"

#include "engine/base/fields.h"
#include "src/claw/rules/butter_chase.h"
#include "src/common/games.h"
#include "src/common/resume_file.h"
#include "src/prizes/prizes.h"

// restore() turns down any other number, so a new one gives up the resume files already written.
static constexpr int SPOT_VERSION = 1;
static constexpr size_t MOST_WON = 40;  // that a file is believed

template <class V>
void ButterKeep::Run::fields(V& visit) {
	visit("won", won, Prizes::has);
	visit("pieces", pieces);
	visit("day", day, Days::is_day);
	visit("tries_seen", tries_seen, 0, ButterMachine::TRIES);
	visit("first_try", first_try);
	visit("chase_won", chase_won);
}

ButterKeep::ButterKeep(ButterMachine& machine, const RunId& run, bool files)
	: save(files ? ButterSave::PATH : ""), album(files ? Games::find("pusher")->save : ""), machine_(machine), id_(run) {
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
	// Comes first, as both the finishes and the new heap depend on it.
	machine_.chase = ButterChase::id_for(run_.day);
	dress();
	machine_.new_run();
}

void ButterKeep::dress() { machine_.set_finishes(ButterChase::finishes(album.prize_counts(), machine_.chase)); }

void ButterKeep::take(Id id, int piece) {
	if (std::ranges::count(run_.pieces, piece)) return;  // the heap was laid once more
	Win win{.id = id, .chase = id == machine_.chase};
	// Read before the prize is recorded, or a promotion could not be told. A first win is fresh,
	// not promoted.
	const int64_t before = album.prize_count(id);
	win.fresh = album.record_prize(id, {id_, piece}, win.chase ? 2 : 1);
	win.count = album.prize_count(id);
	win.promoted = before > 0 && AlbumSets::finish_for(win.count) > AlbumSets::finish_for(before);
	run_.won.push_back(id);
	run_.pieces.push_back(piece);
	run_.chase_won |= win.chase;
	// Before the signal, so that listeners find the plush in their new finish.
	dress();
	won(win);
}

ButterSave::Facts ButterKeep::end_run() {
	const ButterSave::Facts facts = save.record_run(static_cast<int64_t>(run_.won.size()), run_.first_try, run_.chase_won, run_.day);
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
	if (spot["version"].whole() != SPOT_VERSION || !Fields::restore(run, spot["run"].map())) return false;
	if (run.day.empty() || run.won.size() > MOST_WON) return false;
	run_ = run;
	// The album can be ahead of the resume file; what this run won in between is added to its
	// books.
	const std::vector<SaveData::Won> missed = album.missed(id_, run.pieces);
	for (const SaveData::Won& won : missed) {
		run_.won.push_back(won.prize);
		run_.pieces.push_back(won.piece);
		// Goes by the run's own day, as the machine is restored only further down.
		run_.chase_won |= won.prize == ButterChase::id_for(run.day);
	}
	if (run.day != Days::today()) {
		if (run_.won.empty()) return false;
		end_run();
		save.over = id_.id;
		save.save_file();
		return false;
	}
	if (!machine_.restore(spot["machine"])) return false;
	// Needs the restored heap to find the plush in. It sends no `won`, so take() doesn't record
	// the prize again.
	for (const SaveData::Won& won : missed) machine_.take_out(won.piece);
	dress();
	return true;
}

// Looks at the day alone; restore() can still refuse the rest.
bool ButterKeep::waits() { return ResumeFile(SPOT).read()["run"]["day"].text() == Days::today(); }
