#pragma once

#include "engine/base/workers.h"
#include "src/common/resume_file.h"
#include "src/common/run_id.h"
#include "src/game/question.h"
#include "src/online/arcade_client.h"
#include "src/online/over_page.h"
#include "src/online/run_result.h"
#include "src/ui/first_visit.h"

// What a visit needs to know of the game; the game's scene answers.
class Playable {
public:
	virtual ~Playable() = default;

	// Something would be lost by leaving now.
	virtual bool in_play() const = 0;
	// The rules, and all that moves with them, stand still or go on.
	virtual void hold(bool still) = 0;

	// What is on the table, for the resume file; nothing when it can't be kept.
	virtual Value held_game() const { return {}; }
	// False when it can't be what this game wrote: then nothing has changed.
	virtual bool take_back(const Value& held) { return (void)held, false; }

	// What leaving costs, where that changes from moment to moment; else the plan's words say it.
	virtual std::string leave_note() const { return ""; }
	// What "back" means before a game in play is asked about: close a page, cut a show short. True when that was all.
	virtual bool back_first() { return false; }
	// HOME doesn't stop at a page that "back" would only close: close it.
	virtual void home_first() {}
	// The app goes to the background: what can't be kept, like a show at a game's end, is over now.
	virtual void cut_short() {}
	// The player leaves a game in play: keep what leaving keeps, say a best. A result is booked by Visit::finish.
	virtual void walk_away() {}
	// The process died after this run was booked and before it was forgotten: what belongs to its end, but stands in
	// another file, may be missing there.
	virtual void make_up_for(const RunId& over) { (void)over; }
	// The cloud put another save in the place of this game's: read it again.
	virtual void records_replaced() {}
};

// One visit to a game, with what all games do alike. The back gesture and HOME ask before a game in play is lost. A
// game in play is kept in its file every few seconds and when the app is left, and whoever comes back, even to a new
// process, finds it held. Records follow the cloud, and a duel may end the visit at any moment.
//
// Whenever the process dies, a run's prizes and its result count once, and the boards get it once. Each run has a name,
// `run()`, which is kept with it. Prizes go into the album under that name (SaveData::record_prize), and a result goes
// into the game's save and to the boards by `finish`. A full disk costs nothing that was won: the saves are written as
// soon as there is room, and no run is kept that is ahead of them. The visit is a child of the scene, made when the scene
// enters:
//
//	visit_ = &make<Visit>(*this, Visit::Plan{.game = "jar", .file = ResumeFile("jar_spot.json"), .leave = LEAVE});
//	... build the rules and the display ...
//	if (!visit_->resume()) start_game();
//	... when the game ends:
//	visit_->finish([this](const RunId& run) { save.over = run.id, save.save_file(); }, {.board = "jar", .score = score});
class Visit : public Node, public Leavable {
public:
	struct Plan {
		std::string game;       // "jar": see Games
		ResumeFile file;
		Question::Words leave;  // without a title nobody is asked
		// Whoever comes back to the app finds the question. Games with a pause of their own go on by themselves instead,
		// unless they were paused; a new process finds them paused, and the question leaves the pause as it was.
		bool asks_after_absence = true;
		bool asks_new_process_only = false;  // who was away for a moment finds the game going on
		// Whoever leaves finds the game as it was, also from the home screen: nobody is asked, and nothing is lost.
		bool stays_open = false;
		int most_frames = 60;   // a second; 0: somebody else governs them (DisplayRate)
	};
	Visit(Playable& game, Plan plan);
	static constexpr const char* RUN = "run_id";  // in the resume file, beside what the game wrote

	// The game plays itself: it keeps nothing, posts nothing and buzzes for nobody.
	bool autoplay() const { return autoplay_; }
	ArcadeClient* client() const { return client_.get(); }  // null where there is none, and in autoplay

	// Brings the game back that was left open, held. Once, when everything stands.
	bool resume();

	void back();
	void home();
	void walk_out() override;  // to the home screen, without a question
	void play_on();    // closes the question
	void pause(bool on);
	// The player wanted to read it: the next "back" closes it, and is no wish to leave.
	void explained_by(FirstVisit& help) { help_ = help; }

	const RunId& run() const { return run_; }
	// The run is over. `write` puts what it came to into the game's save, in one write with the run's id as "over". Then
	// there is nothing to come back to, unless the disk is full: whoever is killed now ends the run once more.
	void finish(const std::function<void(const RunId& run)>& write, const RunResult& result = {});
	// For a game whose save counts the run before it calls `finish`: first of all, what the boards will get. Answers the
	// house's part as it goes there.
	Map announce(const RunResult& result);
	// A new game begins: there is nothing to come back to.
	void forget();
	// Done by itself every few seconds and when something asks or the app is left. No frame waits for it.
	void keep();
	void keep_now();

	bool asking() const { return question_ && question_->visible(); }
	bool paused() const { return paused_; }
	bool held() const { return asking() || paused_ || away_; }
	Signal<bool> held_changed;

protected:
	void enter() override;
	void leave() override;
	void notice(Notice notice) override;

private:
	Playable& game_;
	const Plan plan_;
	const bool autoplay_;
	RunId run_;
	Ref<ArcadeClient> client_;
	Ref<Question> question_;
	Ref<FirstVisit> help_;
	bool paused_ = false, away_ = false, was_held_ = false;
	bool left_ = false;  // for good: the scene lives to the frame's end, but nothing of its run may be kept any more
	bool kept_ = false;  // the game is in its file as it stands still
	int frames_before_ = 0;
	Workers::Task writing_;  // the game's file, beside the main loop

	void ask(bool on, bool was_away = false);
	void go_away();
	void come_back();
	void hold_as_due();
	bool is_over() const;
	bool keep_books() const;
	Value held_game() const;
};
