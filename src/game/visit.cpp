#include "src/game/visit.h"

#include "engine/base/files.h"
#include "engine/base/switches.h"
#include "engine/geometry/screen.h"
#include "engine/tree/tree.h"
#include "engine/ui/page_shape.h"
#include "src/common/games.h"
#include "src/common/haptics.h"
#include "src/common/idle_sleep.h"
#include "src/common/lobby.h"
#include "src/common/safe_json.h"
#include "src/online/arcade.h"
#include "src/pages/boards/board_wiring.h"

static constexpr int OVER_ALL = 20;     // the question's layer
static constexpr double KEPT_EVERY = 3;  // seconds of play that a sudden end may cost

Visit::Visit(Playable& game, Plan plan)
	: Node("Visit"), game_(game), plan_(std::move(plan)), autoplay_(Flags::on(IdleSleep::AUTOPLAY)),
	  run_{plan_.game, Arcade::new_uuid()} {}

void Visit::enter() {
	Games::get(plan_.game);  // tells at once of a wrong name, not when the game comes back
	tree()->back_quits = false;
	PageShape::kept = true;
	frames_before_ = Screen::most_frames;
	if (plan_.most_frames > 0) Screen::most_frames = plan_.most_frames;
	Haptics::warm();
	if (!plan_.leave.title.empty() && !autoplay_) {
		question_ = make<CanvasLayer>("Question", OVER_ALL).make<Question>(plan_.leave);
		question_->stayed.connect(*this, [this] { play_on(); });
		question_->gone.connect(*this, [this] { walk_out(); });
	}
	if (autoplay_) return;
	every(KEPT_EVERY, [this] { keep(); });
	client_ = Arcade::client(*tree());
	RunResult::post_left(*tree());
	if (!client_) return;
	client_->replaced.connect(*this, [this](const std::vector<std::string>& kinds) {
		if (std::ranges::count(kinds, plan_.game)) game_.records_replaced();
	});
}

void Visit::leave() {
	writing_.wait();
	SafeJson::write_owed();
	PageShape::kept = false;
	Screen::still = false;
	if (plan_.most_frames > 0) Screen::most_frames = frames_before_;
}

bool Visit::resume() {
	Value held = autoplay_ ? Value() : plan_.file.read();
	if (held.is_nothing()) return false;
	if (Map* game = held.as<Map>()) {
		if (!game->has(RUN)) {  // kept before runs had names: under a new one each time it would win the same again
			game->set(RUN, run_.id);
			plan_.file.write(held);
		}
		run_.id = game->get(RUN).text();
		game->erase(RUN);
	}
	const bool over = is_over();
	if (over) game_.make_up_for(run_);
	if (over || !game_.take_back(held)) {
		forget();
		RunResult::post_left(*tree());  // one of another day may have ended by that
		return false;
	}
	if (question_ && plan_.asks_after_absence) ask(true, true);
	else pause(true);
	kept_ = true;
	return true;
}

bool Visit::is_over() const { return SafeJson::read(Games::get(plan_.game).save)["over"].text() == run_.id; }

// ---- Leaving, and staying

void Visit::back() {
	if (asking()) play_on();
	else if (FirstVisit::is_up(help_)) help_->close();
	else if (game_.back_first()) return;
	else if (!game_.in_play() || !question_) walk_out();
	else {
		keep();
		ask(true);
	}
}

void Visit::home() {
	game_.home_first();
	back();
}

void Visit::walk_out() {
	if (left_) return;
	if (plan_.stays_open && game_.in_play()) keep_now();
	if (game_.in_play()) game_.walk_away();
	if (!plan_.stays_open) forget();
	left_ = true;
	Lobby::open_lobby(*tree());
}

void Visit::play_on() {
	if (plan_.asks_after_absence) paused_ = false;
	ask(false);
}

void Visit::pause(bool on) {
	paused_ = on;
	if (!on) away_ = false;  // whoever ends it is here
	hold_as_due();
}

void Visit::ask(bool on, bool was_away) {
	if (const std::string note = on ? game_.leave_note() : ""; question_ && !note.empty()) question_->set_note(note);
	if (question_) question_->set_visible(on);
	if (question_) question_->greet(was_away);
	hold_as_due();
}

void Visit::hold_as_due() {
	if (held() == was_held_) return;
	was_held_ = held();
	kept_ = false;
	Screen::still = was_held_ && question_;  // games without one go on under whatever comes
	game_.hold(was_held_);
	held_changed(was_held_);
}

// ---- The app comes and goes

void Visit::notice(Notice notice) {
	if (notice == Notice::BACK && !DuelGate::takes_back(*tree())) back();
	if (notice == Notice::PAUSED || notice == Notice::FOCUS_OUT || notice == Notice::CLOSE) go_away();
	if (notice == Notice::RESUMED || notice == Notice::FOCUS_IN) come_back();
}

Value Visit::held_game() const {
	Value held = game_.held_game();
	if (Map* game = held.as<Map>(); game && !game->empty()) game->set(RUN, run_.id);
	return held;
}

// Writes what they lack, if there is room by now. Where there isn't, the album or the game's save may not know yet what
// the run won.
bool Visit::keep_books() const {
	return SafeJson::write_owed() || (!Files::owes(Games::get("pusher").save) && !Files::owes(Games::get(plan_.game).save));
}

void Visit::keep_now() {
	if (left_) return;
	writing_.wait();
	kept_ = autoplay_ || (keep_books() && plan_.file.write(held_game()));
}

// A process may end without a word. No frame waits for the disk, unless the game stands still.
void Visit::keep() {
	if (autoplay_ || left_ || !game_.in_play() || (held() && kept_)) return;
	if (held()) return keep_now();
	if (!keep_books()) return;
	writing_ = Workers::start("game in play", [before = writing_, file = plan_.file, game = held_game()] {
		before.wait();
		file.write(game);
	});
}

void Visit::forget() {
	writing_.wait();
	if (!autoplay_) plan_.file.clear();
	run_.id = Arcade::new_uuid();
}

Map Visit::announce(const RunResult& result) {
	if (autoplay_) return {};
	if (!result.board.empty()) BoardWiring::ask_soon(*parent());
	return result.note(run_);
}

void Visit::finish(const std::function<void(const RunId&)>& write, const RunResult& result) {
	const RunId run = run_;
	announce(result);
	write(run);
	writing_.wait();
	if (autoplay_ || keep_books() || plan_.file.give_room([this] { return keep_books(); })) forget();
	else run_.id = Arcade::new_uuid();
	if (!autoplay_) RunResult::post(*tree(), run.id);
}

void Visit::go_away() {
	if (autoplay_ || left_) return;
	game_.cut_short();
	if (!game_.in_play()) return;
	away_ = true;
	if (plan_.asks_after_absence && !plan_.asks_new_process_only) ask(true, true);
	else hold_as_due();
	keep_now();
}

void Visit::come_back() {
	if (std::exchange(away_, false)) hold_as_due();
}
