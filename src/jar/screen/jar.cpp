#include "src/jar/screen/jar.h"

#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "engine/tree/inspect.h"
#include "engine/ui/page.h"
#include "src/jar/look/jar_room.h"
#include "src/online/score_board.h"
#include "src/ui/ui_kit.h"

#include <bit>

static constexpr const char* MACHINE = "merge_jar";  // its board in the house
static constexpr double NECK = 122;                  // from the status plate to the inside of the jar
static constexpr double EDGE = 6;                    // of the shelf, before those who stand on it
static constexpr double SWAY = 0.5;                  // pixels
static constexpr double BECKONS = 2.5;               // of the rattle's key, a second
static constexpr double TOLD_AT = 0.2;               // of danger
static constexpr int NEWCOMER = 3;                   // games
static constexpr double HELP_GAP = 50;               // below the fill line, which it speaks of
static constexpr double CARD_WAIT = 0.5;             // seconds
static constexpr const char* AIM = "aim";            // in the resume file, beside what the rules wrote
static const std::vector<std::string> HOW_TO = {"Drag to aim, let go to drop. Two alike become one bigger beast.",
                                                "Keep the pile under the fill line. Over it for two seconds and the lid will not close."};
static const Question::Words LEAVE = {
	"TIP THE JAR OUT?", "The beasts go back where they came from and this game is not posted. Your best score is kept.", "KEEP STACKING"};

static double now() { return static_cast<double>(Clock::usec()) / 1e6; }

void Jar::enter() {
	Control::enter();
	fill();
	visit = &make<Visit>(*this, Visit::Plan{.game = "jar", .file = ResumeFile(JarSpot::PATH), .leave = LEAVE});
	build();
	listen();
	const bool resumed = visit->resume();
	if (!resumed) start_game();
	if (FirstVisit::wanted(static_cast<int>(keep.save.games), visit->autoplay(), resumed)) show_help();
	Inspect::name(*this, "jar", [this] { return Value(table->snapshot()); });
	Inspect::name(*this, "jar.over", [this] { return table->over; });
}

// ---- The page

static double jar_top() { return JarHud::status_top() + JarHud::STATUS_HEIGHT + NECK; }

// A row of beasts stands at the shelf's front edge, and the jar behind them.
static double room_for_jar() {
	const double lowest = JarHud::ladder_bottom();
	return lowest + EDGE - JarRoom::shelf_depth(Page::size(), lowest - 70) - JarGlass::FOOT - jar_top();
}

// As deep as there is room.
static double depth_here() { return std::clamp(std::floor(room_for_jar()), JarStage::LEAST_DEPTH, JarStage::MOST_DEPTH); }

void Jar::build() {
	room_ = &make<JarRoom>();
	table = &add([&] {
		auto made = std::make_unique<JarTable>();
		made->height = depth_here();
		return made;
	}());
	stage_ = &make<JarStage>(*table, table->height);
	hud_ = &make<JarHud>();
	stand();
	build_bar();
	card_ = &make<JarCard>(*visit);
	feel_ = &make<JarFeel>();
	knocks_ = &make<Shake>();
}

// A jar that is too deep for the page, as one that was left on a higher one may be, is seen smaller.
void Jar::stand() {
	const Vec2 page = Page::size();
	const double depth = table->height, seen = std::min(1.0, (room_for_jar() + JarGlass::FOOT) / (depth + JarGlass::FOOT));
	const double shelf = jar_top() + seen * (depth + JarGlass::FOOT);
	room_->set_shelf(shelf, seen);
	stage_->set_depth(depth);
	stage_->set_scale(seen);
	stage_->set_position({(page.x - seen * JarStage::WIDTH) / 2, jar_top()});
	hud_->set_ladder_bottom(std::min(JarHud::ladder_bottom(), shelf + JarRoom::shelf_depth(page, shelf) - EDGE));
}

void Jar::build_bar() {
	TopBar& bar = make<TopBar>(*visit, 220);
	bar.sound_switched.connect(*this, [this] { feel_->tap(); });
	rattle_ = &bar.add_key("RATTLE 3", 230, UiKit::GOLD, 38);
	rattle_->pressed.connect(*this, [this] { rattle(); });
	bar.add_help([this]() -> FirstVisit& {
		hud_->explain_rattle();
		return show_help();
	});
	bar.set_title("JAR OF BEASTS", JarGlass::BRASS);
}

void Jar::listen() {
	feel_->bind(*table);
	stage_->touched.connect(*this, &Jar::follow);
	stage_->take_lid = [this]() -> JarLid& { return hud_->take_lid(); };
	stage_->lid_back.connect(*this, [this] { hud_->lid_is_back(); });
	hud_->book_asked.connect(*this, [this] { open_book(); });
	knocks_->bumped.connect(*this, [this](double) { rattle(); });
	table->changed.connect(*this, &Jar::refresh);
	table->ended.connect(*this, &Jar::end_game);
	table->dropped.connect(*this, [this] {
		if (FirstVisit::is_up(help_)) help_->close();
	});
	table->rattles_changed.connect(*this, [this](int left) {
		rattle_->set_text(Text::filled("RATTLE %d", left));
		rattle_->set_enabled(left > 0);
	});
	table->merged.connect(*this, [this](int tier, const Vec2&, int64_t) {
		if (!keep.note_made(tier)) return;
		feel_->first_beast();
		stage_->first_beast(tier);
	});
	card_->again.connect(*this, [this] {
		feel_->tap();
		card_->vanish();
		stage_->set_hand_allowed(true);
		stage_->reset();
		start_game();
	});
}

FirstVisit& Jar::show_help() {
	help_ = FirstVisit::show_on(*this, HOW_TO, stage_->to_page({0, JarTable::LINE_Y}).y + HELP_GAP);
	return *help_;
}

// The jar waits while one reads.
void Jar::open_book() {
	if (visit->held()) return;
	visit->pause(true);
	book_ = make<JarBeastBook>(keep.save);
	book_->closed.connect(*this, [this] { close_book(); });
}

// Two fingers may lift in one frame.
void Jar::close_book() {
	if (!book_) return;
	book_->free();
	book_ = nullptr;
	visit->pause(false);
}

void Jar::refresh() {
	hud_->show(*table, keep);
	aim_ = JarTable::clamp_x(aim_, table->held);
	stage_->aim(aim_);
}

// ---- A game

void Jar::start_game() {
	visit->forget();
	stop_aiming();
	table->rng.set_seed(keep.seed_for_game());
	table->setup(depth_here());
	stand();
	keep.game_started(*table);
	refresh();
}

Value Jar::held_game() const {
	Value held = JarSpot::of(*table, keep);
	if (Map* game = held.as<Map>()) game->set(AIM, aim_);
	return held;
}

bool Jar::take_back(const Value& held) {
	if (!JarSpot::restore(held, *table, keep)) return false;
	stand();
	stop_aiming();
	aim_ = held[AIM].real(aim_);
	refresh();
	hud_->settle();
	return true;
}

void Jar::hold(bool still) {
	if (still) stop_aiming();
	for (Node* moving : std::initializer_list<Node*>{table, stage_}) moving->set_held(still);
}

// A page is closed, and the pile's slump cut short.
bool Jar::back_first() {
	if (book_) {
		close_book();
		return true;
	}
	if (!table->over || table->is_finished()) return false;
	table->finish();
	return true;
}

void Jar::cut_short() {
	while (back_first()) {}
	keep.write_now();
}

void Jar::end_game() {
	stop_aiming();
	const bool new_best = keep.game_ended(*table);
	const ArcadeClient* client = visit->client();
	finish({.house = client && table->score > 0 ? ScoreBoard::make_run(*client, MACHINE, table->score) : Map(), .board = "jar", .score = table->score});
	feel_->game_over(new_best);
	stage_->set_hand_allowed(false);
	card_->tell(*table, keep.end_lines(*table, new_best));
	card_->appear(CARD_WAIT);
}

// ---- Aiming and dropping

void Jar::follow(const Finger& finger) {
	if (table->over || visit->held()) return;
	if (finger.phase == Touch::PRESS) {
		finger_ = finger.index;
		aim_at(stage_->to_table(finger.at));
		aims_ = {{now(), aim_}};
		return;
	}
	if (finger.index != finger_) return;
	if (finger.phase == Touch::MOVE) aim_at(stage_->to_table(finger.at));
	if (finger.phase == Touch::LIFT) let_go();
	if (finger.phase == Touch::CANCEL) stop_aiming();
}

void Jar::aim_at(double x) {
	x = JarTable::clamp_x(x, table->held);
	if (x == aim_) return;
	aim_ = x;
	stage_->aim(x);
}

// Fingers roll as they lift. And no hand is so steady that round beasts come to stand on each other in a column: it sways
// in an order that never repeats, so that it doesn't keep time with fingers that take turns between places.
void Jar::let_go() {
	const double x = seen_at(now() - INPUT_LAG) + (std::popcount(uint64_t(table->drops)) % 2 ? SWAY : -SWAY);
	stop_aiming();
	table->drop(x);
}

void Jar::stop_aiming() {
	finger_ = -1;
	aims_.clear();
}

double Jar::seen_at(double time) const {
	if (aims_.empty()) return aim_;
	const auto later = std::ranges::find_if(aims_, [time](const Sample& sample) { return sample.time > time; });
	return later == aims_.begin() ? later->x : std::prev(later)->x;
}

void Jar::note_aim() {
	if (aims_.empty() || aims_.back().x != aim_) aims_.push_back({now(), aim_});
	while (aims_.size() > 1 && aims_[1].time < now() - AIM_HISTORY) aims_.erase(aims_.begin());
}

void Jar::rattle() {
	if (!table->over && !visit->held()) table->rattle();
}

void Jar::walk_away() {
	keep.keep_records(*table);
	finish();
}

void Jar::finish(const RunResult& result) {
	visit->finish([this](const RunId& run) {
		keep.save.over = run.id;
		keep.write_now();
	}, result);
}

// Whoever is about to lose sees what could help, and a newcomer is told in time.
void Jar::beckon() {
	const bool can = !table->over && table->rattles > 0 && !visit->held();
	if (can && table->danger > TOLD_AT && !rattle_told_ && table->rattles_used == 0 && keep.save.games < NEWCOMER) {
		rattle_told_ = true;
		hud_->explain_rattle();
	}
	const bool helps = can && table->danger > 0.5;
	rattle_->set_pivot(rattle_->size() / 2.0f);
	rattle_->set_scale(helps ? 1 + 0.06 * std::abs(std::sin(BECKONS * PI * now())) : 1);
}

// Midnight finds open pages, too: a jar that nobody has touched is always today's.
void Jar::follow_day() {
	const bool untouched = table->drops == 0 && !table->over && finger_ < 0 && !visit->held();
	if (untouched && keep.day_is_over()) return start_game();
	if (hud_->tells_of_today() == keep.is_todays()) return;
	refresh();
	if (table->is_finished()) card_->set_note(keep.end_lines(*table, false).note);
}

void Jar::frame(double) {
	follow_day();
	beckon();
	knocks_->set_enabled(!table->over && !visit->held());
	note_aim();
}
