#include "src/pusher/scene/pusher_scene.h"

#include "engine/physics/world.h"
#include "engine/tree/inspect.h"
#include "src/common/display_rate.h"
#include "src/common/haptics.h"
#include "src/common/lobby.h"
#include "src/common/shake.h"
#include "src/online/arcade.h"
#include "src/pusher/feel/feel.h"
#include "src/pusher/looks/tray.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/run.h"
#include "src/pusher/scene/duel_play.h"
#include "src/pusher/scene/online.h"
#include "src/pusher/scene/opening.h"
#include "src/pusher/scene/pause_card.h"
#include "src/pusher/surprises/kit/surprise_kit.h"

namespace {

constexpr int64_t RUN_SALT = 24301;     // between a day's table and its run
constexpr double AIM_HEIGHT = 0.4;      // of the plane that a touch is met with
constexpr double OVER_AFTER = 0.9, DUEL_OVER_AFTER = 0.6;  // seconds until the result is shown
constexpr double CLEARED_LONGER = 0.4;  // the line stays a little longer than the hold
constexpr Color RULE_LIGHT{0.3, 0.95, 1.0}, ALARM_LIGHT{1.0, 0.15, 0.12}, KNOCK_LIGHT{1.0, 0.85, 0.5};

// What is left of a wait after so much time; frames that add up to it end it.
double waited(double left, double seconds) { return left - seconds > 1e-9 ? left - seconds : 0; }

}  // namespace

PusherScene::PusherScene() : World("Pusher") {}
PusherScene::~PusherScene() = default;

// ---- Putting it together

void PusherScene::begin() {
	net = Arcade::client(*tree());
	const Opening opening = Opening::take(net.get());
	const bool resumed = !opening.spot.empty();
	choose(opening);
	begin_visit(opening);

	stage = &make<Stage>();
	build_table(opening);
	make<DisplayRate>();
	build_run(opening);
	connect_scoring();
	picks = &Picks::attach(*table, *run);
	std::vector<Ref<Coin>> coins;
	if (resumed) {
		table->set_house_rule(run->house_rule, run->house_side);
		picks->apply();
		coins = table->restore_spot(opening.spot["table"].map());
		picks->restore_spot(opening.spot["picks"].map(), coins);
		Tray* tray = table->child_of_kind<Tray>();
		if (const List* heap = opening.spot["tray"].as<List>(); tray && heap) tray->restore_spot(*heap);
	}
	build_display();

	// Who hears a signal first matters: the run counts a coin before the feel answers it, and the table has taken a
	// card or a house rule before the display shows it.
	connect_run();
	connect_surprises();
	connect_round_end();
	connect_pages();
	connect_buttons();
	connect_cards();
	connect_shake();
	connect_pause();
	name_for_tools();

	if (resumed) {
		Fields::restore(notes_, opening.spot["main"].map());
		feel->best_to_beat = notes_.prev_best;
		feel->resume();
		keep_aim();
		table->surprises->restore_spot(opening.spot["surprises"].map(), coins);
		come_back();
		show_all();  // on a display that stands still by now: nothing comes in, all is as it was left
	} else {
		show_cards();
		run->id = visit->run();
		run->begin();
		talk_->coach("coach_tap", 6.0);
	}
	online_ = &make<PusherOnline>(*this);
	if (is_duel()) begin_duel();
	else online_->begin();
}

void PusherScene::come_back() {
	visit->resume();
	run->id = visit->run();
	for (const SaveData::Won& won : save->missed(run->id, run->found_pieces)) {
		run->count_missed(won.prize, won.piece);
		table->take_out(won.piece);
	}
	visit->keep_now();  // it got this far, see PusherSpot::take
}

void PusherScene::choose(const Opening& opening) {
	duel_ = opening.duel;
	notes_.daily = opening.daily;
	if (is_bench()) net = nullptr;
	machine = Machines::make(opening.machine);
	marks().set("machine", machine->id);  // for a bug report
	Machines::playing = machine->id;
	save = std::make_unique<SaveData>(is_bench() ? "" : Opening::SAVE_PATH, machine->id);  // a bench wins nothing
	save->load_file();
	connect_client();
	if (!opening.classic()) save->set_last_machine(machine->id);
	notes_.prev_best = save->best_rounds();
}

// The opening took the file already: with it goes what is built around the table. A bench leaves it to the player.
void PusherScene::begin_visit(const Opening& opening) {
	const ResumeFile::Own file = {.read = [spot = opening.spot] { return spot.empty() ? Value() : Value(spot); },
	                              .write = [](const Value& spot) { return PusherSpot::write(spot.map()); },
	                              .clear = [] { PusherSpot::clear(); }};
	visit = &make<Visit>(*this, Visit::Plan{.game = "pusher",
	                                        .file = is_bench() ? ResumeFile() : ResumeFile(PusherSpot::PATH, file),
	                                        .asks_after_absence = false,
	                                        .most_frames = 0});
}

void PusherScene::build_table(const Opening& opening) {
	auto made = std::make_unique<Table>();
	table = made.get();
	table->layout = machine;
	const Value& held = opening.spot["table"];
	if (!opening.spot.empty()) {
		PusherSpot::set_dice(table->rng, held["dice"]);
		table->spot_drives = held["drives"].list();  // the pushers stand where they stood from the start
	} else if (is_duel() || !daily().empty()) {
		table->rng.set_seed(static_cast<uint64_t>(Arcade::seed_int(is_duel() ? duel_["seed"] : daily()["seed"])));
	} else {
		table->rng = Random::unforeseen();
	}
	add(std::move(made));
	if (opening.spot.empty()) table->start_fresh();
}

void PusherScene::build_run(const Opening& opening) {
	run = std::make_unique<Run>(0, save.get(), machine);
	if (is_duel()) run->set_duel(Arcade::seed_int(duel_["seed"]) ^ RUN_SALT);
	else if (!daily().empty()) run->set_daily_seed(Arcade::seed_int(daily()["seed"]) ^ RUN_SALT);
	if (!opening.spot.empty()) run->restore_spot(opening.spot["run"].map());
}

void PusherScene::build_display() {
	feel = &make<Feel>();
	feel->setup(*table, *run, *stage);
	feel->best_to_beat = notes_.prev_best;
	Haptics::warm();
	feel->attach_picks(*picks);

	const double from = machine->guide_from_y, to = machine->guide_to_y;
	guide_ = &make<MeshNode>("Guide", Mesh::box(Vec3(0.05, to - from, 0.05)), Material::unlit(RULE_LIGHT.with_alpha(0.5), Material::ADD));
	guide_->shadow = Drawn::NO_SHADOW;
	guide_->set_position(Vec3(0, (from + to) / 2, machine->drop_z));
	guide_->set_visible(false);

	hud = &make<Hud>();
	talk_ = std::make_unique<Talk>(*hud, notes_);
	talk_->coaching = save->coach_wanted() && !is_duel() && !is_bench();

	auto host = std::make_unique<RunPages>();
	pages = host.get();
	pages->set_save(save.get(), run->found_prizes);
	pages->set_net(net.get());
	pages->day_in_play = daily()["date"].text();
	pages->home = [this] { go_home(); };
	add(std::move(host));
}

void PusherScene::name_for_tools() {
	Inspect::name(*this, "run", *run);
	Inspect::name(*this, "table", [this] {
		return Map{{"coins_on_table", table->coins_on_table()}, {"pile", table->pile()}, {"things", table->things_on_table()},
		           {"house_rule", table->house_rule.text()}, {"drop_half_width", table->drop_half_width}};
	});
	Inspect::name(*this, "pusher", [this] {
		return Map{{"machine", machine->id.text()}, {"paused", paused()}, {"page", page_open()}, {"held", page_hold_},
		           {"queued", picks->queued()}, {"notes", Fields::save(notes_)}};
	});
}

// ---- Connections, in the order in which they must hear

void PusherScene::connect_client() {
	if (!net) return;
	net->restored.connect(*this, [this] { save->load_file(); });
}

void PusherScene::connect_scoring() {
	scoring_[0] = table->coin_collected.connect(*run, [this](Coin& coin) { run->coin_won(coin); });
	scoring_[1] = table->coin_lost.connect(*run, [this](Coin& coin) { run->coin_lost(&coin); });
}

void PusherScene::stop_scoring() {
	for (Connection& heard : scoring_) heard.cut();
}

void PusherScene::connect_run() {
	run->bank_changed.connect(*this, [this](int64_t bank, int64_t gained) {
		hud->set_bank(bank, gained > 0);
		if (run->dropped > 0 && bank <= Run::START_BANK / 2 && is_playing()) talk_->coach("coach_pocket");
	});
	run->squeeze_changed.connect(*this, [this](bool active) { last_coins(active); });
	run->round_progress.connect(*this, [this](int64_t collected, int64_t quota) {
		hud->set_round(run->round_index, collected, quota, collected == 0);
		if (run->dropped > 0 && collected > 0) talk_->coach("coach_clear");
	});
	run->upgrades_offered.connect(*this, [this] { cleared(); });
	run->upgrade_taken.connect(*this, [this] {
		show_cards();
		if (run->frenzy_left > 0) talk_->say("frenzy");  // it began behind the cards, and goes on
	});
	run->special_won.connect(*this, [this](int kind) {
		if (kind != Coin::SHOCK) return;
		table->shock();
		talk_->say("shock");
	});
	table->coin_acted.connect(*this, [this](Coin&, const std::string& what) { talk_->say_once(what); });
	run->prize_found.connect(*this, [this](Id prize, bool is_new) { found(prize, is_new); });
	run->perk_paid.connect(*this, [this](Id perk, int64_t amount) { talk_->perk(perk, amount); });
}

void PusherScene::connect_surprises() {
	SurpriseClock& clock = *table->surprises;
	clock.enabled = !is_duel() && daily().empty();
	clock.run = *run;
	run->round_started.connect(clock, [&clock](int round) { clock.round_started(round); });
	clock.started.connect(*this, [this](Surprise& surprise) {
		talk_->surprise(surprise.id, surprise.title, surprise.toast);
		std::unique_ptr<SurpriseView> view = surprise.build_view();
		if (!view) return;
		view->set_name("Surprise_" + surprise.id.text());
		SurpriseKit::mount(std::move(view), *table);
	});
}

void PusherScene::connect_round_end() {
	run->frenzy_changed.connect(*this, [this](bool active) {
		if (active) talk_->say("frenzy");
	});
	run->jolt_charges_changed.connect(*this, [this] { show_jolt(); });
	run->house_rule_changed.connect(*this, [this](Id rule, double side) { house_rule(rule, side); });
	run->ending.connect(*this, [this] { announce(); });
	run->run_over.connect(*this, [this] { table->surprises->run_over(); });
	run->run_over.connect(*this, [this](int rounds) { over(rounds); });
}

void PusherScene::connect_pages() {
	pages->upgrade_chosen.connect(*run, [this](Id card) { run->take_upgrade(card); });
	pages->new_run.connect(*this, [this] { open_again(); });
	pages->duel_started.connect(*this, [this](const std::string& id) {
		Arcade::pending_duel_id = id;
		open_again();
	});
	pages->daily_chosen.connect(*this, [this](const std::string& date, const Value& seed) {
		Arcade::pending_daily = {{"date", date}, {"seed", seed}};
		open_again();
	});
}

void PusherScene::connect_buttons() {
	// A finger that was on a button before a page came lifts under it.
	hud->jolt_pressed.connect(*this, [this] {
		if (!is_playing() || page_open() || notes_.nudges_due >= run->jolt_charges) return;
		++notes_.nudges_due;
		nudge();
	});
	table->jolted.connect(*this, [this] { notes_.shaking = NUDGE_GAP; });
	hud->rain_pressed.connect(*this, [this] {
		if (is_playing() && !page_open() && picks->rain()) talk_->say("rain");
	});
	hud->home_pressed.connect(*this, [this] {
		if (!page_open()) go_home();
	});
}

void PusherScene::connect_cards() {
	run->rain_changed.connect(*this, [this](int left) { hud->set_rain(run->rain_per_round() > 0 ? left : -1); });
	run->combo_changed.connect(*this, [this](int multiplier) { hud->set_combo(multiplier); });
	run->lucky_counted.connect(*this, [this](int count, int every) { hud->set_lucky(count, every); });
	run->lucky_drop.connect(*this, [this] { talk_->say_once("lucky"); });
	run->caught_changed.connect(*this, [this](int count) { hud->set_catcher(count, Run::CATCH_SIZE); });
	run->rush_changed.connect(*this, [this](bool active) {
		if (active) talk_->say("rush");
	});
	picks->tipped.connect(*this, [this](int count) { talk_->say("drain", count); });
	picks->bumped.connect(*this, [this] { talk_->say_once("bumpers"); });
	run->combo_changed.connect(*this, [this](int multiplier) {
		if (multiplier >= 3) talk_->say_once("combo");
	});
}

void PusherScene::connect_shake() {
	shake = &make<Shake>();
	shake->bumped.connect(*this, [this](double strength) { knocked(strength); });
	shake->tilted.connect(*this, [this] { tilted(); });
}

void PusherScene::connect_pause() {
	pause_card_ = &make<PauseCard>();
	pause_card_->tapped.connect(*this, [this] { carry_on(); });
	pause_card_->home_pressed.connect(*this, [this] { go_home(); });
}

void PusherScene::begin_duel() {
	marks().set("duel", ArcadeClient::key_of(duel_["id"]));  // for the duel inbox
	net->set_duel_here("");
	hud->show_menu_button();
	hud->set_menu_text("LEAVE");
	hud->menu_pressed.connect(*this, [this] {
		if (!page_open()) pages->show_duel_leave([this] { pages->close(); }, [this] { walk_out(); });
	});
	duel_play_ = &make<DuelPlay>(*net, *run, *hud);
	duel_play_->finished.connect(*this, [this](const Map& duel) {
		marks().set("duel", "");
		hud->hide_menu_button();
		start([this, duel]() -> Flow<> {
			co_await seconds(DUEL_OVER_AFTER);
			pages->show_duel_result(duel);
		});
	});
	net->start();
}

// ---- Every frame

bool PusherScene::is_playing() const { return run->state == Run::PLAYING; }

void PusherScene::frame(double delta) {
	if (!run || paused()) return;
	feel->set_covered(pages->is_dark());
	hud->set_covered(page_open());
	if (page_hold_ != (!duel_play_ && is_playing() && page_open())) {
		visit->keep();  // nothing moves until it closes; then an upgrade was taken
		page_hold_ = !page_hold_;
		stand_still();
	}
	if (page_hold_) return let_go();

	if (notes_.clear_hold > 0 && !page_open() && (notes_.clear_hold = waited(notes_.clear_hold, delta)) == 0) open_upgrades();
	notes_.cooldown = waited(notes_.cooldown, delta);
	notes_.shaking = waited(notes_.shaking, delta);
	const bool playing = is_playing() && !page_open() && (!duel_play_ || duel_play_->can_play());
	shake->set_enabled(playing);
	drop_coins(playing);
	guide_->set_visible(touching_ && playing && run->bank > 0);
	guide_->set_position(Vec3(aim_x(), guide_->position().y, guide_->position().z));
	hud->set_frenzy(run->frenzy_left);
	hud->set_rush(run->rush_left);
	if (is_playing()) run_on(delta);
	if (!duel_play_) show_banner();
}

// A tap made too early waits for its turn; one that nobody takes is lost.
void PusherScene::drop_coins(bool playing) {
	if (notes_.cooldown > 0) {
		tap_pending_ = tap_pending_ && playing;
		return;
	}
	const bool wanted = touching_ || tap_pending_;
	tap_pending_ = false;
	if (!playing || !wanted || !table->can_player_drop() || !run->can_drop()) return;
	const auto kind = static_cast<Coin::Kind>(run->spend_drop());
	Coin& coin = table->drop_coin(aim_x(), kind, run->drop_magnetised);
	feel->coin_dropped(&coin);
	if (run->drop_lucky) feel->special_dropped(&coin);
	notes_.cooldown = DROP_INTERVAL;
}

void PusherScene::run_on(double delta) {
	if (talk_->coaching && run->dropped > 0 && !page_open() && (notes_.coach_clock += delta) >= COACH_QUIET) {
		notes_.coach_clock = 0;
		talk_->coach_quiet();
	}
	release_special(delta);
	nudge();
	run->tick(delta, table->motion_toward_edge());
}

void PusherScene::release_special(double delta) {
	notes_.special_timer = waited(notes_.special_timer, delta);
	if (notes_.special_timer > 0 || run->pending.empty() || page_open()) return;
	const auto kind = static_cast<Coin::Kind>(run->pending.front());
	run->pending.erase(run->pending.begin());
	feel->special_dropped(&table->drop_coin(table->rng.real(-SPECIAL_REACH, SPECIAL_REACH), kind));
	notes_.special_timer = SPECIAL_INTERVAL;
}

// Coins that are still in the air from the last jolt would all fly off with the next.
void PusherScene::nudge() {
	if (notes_.nudges_due == 0 || notes_.shaking > 0) return;
	--notes_.nudges_due;
	if (run->use_jolt()) table->jolt(1.0);
}

void PusherScene::let_go() {
	touching_ = tap_pending_ = false;
	shake->set_enabled(false);
	guide_->set_visible(false);
}

// The physics as a whole, and all that moves around it: under a page there is nothing to draw anew.
void PusherScene::stand_still() {
	const bool still = paused() || page_hold_;
	PhysicsWorld::of(*tree()).set_running(!still);
	for (Node* moving : std::initializer_list<Node*>{table, stage, hud, feel}) moving->set_held(still);
}

// ---- Touch and aim

bool PusherScene::touch(const Touch& touch) {
	if (!run || paused() || touch.finger != 0) return false;
	if (touch.phase == Touch::PRESS) touching_ = tap_pending_ = true;
	if (touch.phase == Touch::LIFT || touch.phase == Touch::CANCEL) touching_ = false;
	if (touch.phase == Touch::PRESS || (touch.phase == Touch::MOVE && touching_)) aim_at(touch.position);
	return true;
}

void PusherScene::aim_at(const Vec2& on_page) {
	Vec3 from, direction;
	stage->camera->aim(on_page, from, direction);
	const double way = (AIM_HEIGHT - from.y) / direction.y;
	if (!(way >= 0) || !std::isfinite(way)) return;
	notes_.aim_x = from.x + direction.x * way;
	keep_aim();
}

void PusherScene::keep_aim() { notes_.aim_x = clamped(notes_.aim_x, -table->drop_half_width, table->drop_half_width); }

// ---- What the display shows

void PusherScene::show_jolt() { hud->set_jolt(run->jolt_per_round() > 0 ? run->jolt_charges : -1); }

void PusherScene::show_cards() {
	show_jolt();
	hud->set_rain(run->rain_per_round() > 0 ? run->rain_left : -1, run->rain_coins());
	hud->show_combo(run->combo_window() > 0);
	hud->set_lucky(run->lucky_count, run->lucky_every());
	hud->set_catcher(run->caught, run->catch_return() > 0 ? Run::CATCH_SIZE : 0);
	keep_aim();
}

void PusherScene::show_all() {
	hud->set_bank(run->bank, false);
	hud->set_round(run->round_index, run->round_collected, run->quota());
	hud->set_house_rule(HouseRules::title(run->house_rule, run->house_side));
	hud->set_frenzy(run->frenzy_left);
	hud->set_rush(run->rush_left);
	hud->set_squeeze(run->squeezed);
	if (run->combo > 1) hud->set_combo(run->combo);
	show_cards();
	show_banner();
	if (notes_.clear_hold > 0) talk_->round_cleared(run->round_index, notes_.clear_hold + CLEARED_LONGER);
	else open_upgrades();
}

// It makes way at once for the name of a coin that falls.
void PusherScene::show_banner() {
	const bool broke = is_playing() && run->bank <= 0 && run->short_by() > 0;
	if (feel->calling_out()) hud->set_banner("", 0);
	else hud->set_banner(broke ? Talk::broke(run->round_index) : "");
}

// ---- What happens in a run

void PusherScene::cleared() {
	notes_.clear_hold = CLEAR_HOLD;
	notes_.nudges_due = 0;  // they were for this round, and cost nothing
	run->clear_hold = true;
	const int64_t best = notes_.prev_best;
	const bool new_best = !duel_play_ && Feel::is_record(run->rounds_cleared, best) && run->rounds_cleared == best + 1;
	talk_->round_cleared(run->round_index, CLEAR_HOLD + CLEARED_LONGER, new_best);
	if (new_best) feel->new_best();
	later([this] { visit->keep(); });  // whoever saw the payout has it
}

void PusherScene::open_upgrades() {
	if (run->state != Run::PICKING) return;
	notes_.clear_hold = 0;
	run->clear_hold = false;
	pages->show_upgrades(run->round_index, run->offered, run->levels, run->round_payout(), run->bank);
}

void PusherScene::found(Id prize, bool is_new) {
	talk_->prize(prize, is_new);
	const AlbumSets::Set* set = AlbumSets::family_of(prize);
	if (!is_new || !set || !AlbumSets::is_finished(*set, save->prize_counts())) return;
	talk_->set_complete(*set);
	feel->set_complete();
}

void PusherScene::last_coins(bool active) {
	hud->set_squeeze(active);
	if (!active || notes_.squeeze_told == run->round_index) return;
	notes_.squeeze_told = run->round_index;
	talk_->say("last_coins", run->bank, run->short_by());
	stage->flash(ALARM_LIGHT, 0.7);
	Haptics::play("warn");
	feel->alarm();
}

void PusherScene::house_rule(Id rule, double side) {
	hud->set_house_rule(HouseRules::title(rule, side));
	if (rule.empty()) return;
	talk_->house_rule(rule, side);
	stage->flash(RULE_LIGHT, 0.35);
	Haptics::play("announce");
}

void PusherScene::knocked(double strength) {
	if (!is_playing()) return;
	talk_->coach("coach_knock");
	table->jolt(Feel::NUDGE_JOLT);
	Haptics::play("bump");
	stage->flash(KNOCK_LIGHT, 0.15 + 0.2 * strength);
}

void PusherScene::tilted() {
	if (!is_playing()) return;
	const int64_t fined = run->fine(TILT_FINE);
	talk_->tilt(fined, run->bank);
	stage->flash(ALARM_LIGHT, 1.0);
	Haptics::play("tilt");
	feel->alarm();
}

void PusherScene::announce() {
	const bool linked = net && net->is_linked(), of_the_day = !daily().empty();
	const Map record = linked ? net->make_run(machine->board_id, run->rounds_cleared, run->won, run->found_prizes, daily()["date"].text()) : Map();
	record_ = visit->announce({.house = record, .board = of_the_day ? "" : machine->id.text(), .score = run->rounds_cleared});
}

void PusherScene::over(int rounds) {
	book();
	if (!is_duel()) save->set_coach_done(true);
	talk_->coaching = false;
	hud->hide_jolt();
	hud->set_rain(-1);
	hud->set_banner("");
	hud->hide_menu_button();
	hud->set_ticker("");

	pages->day_in_play.clear();
	const bool of_the_day = !daily().empty();
	if (!of_the_day) pages->board_id = machine->id.text();
	online_->send_progress(true);

	start([this, rounds, of_the_day]() -> Flow<> {
		co_await seconds(OVER_AFTER);
		if (of_the_day && !record_.empty()) {  // empty: the link was cut meanwhile
			pages->show_daily_result(record_);
			co_return;
		}
		pages->show_over({.rounds_cleared = rounds, .won = run->won, .best = save->best_rounds(),
		                  .record = Feel::is_record(rounds, notes_.prev_best), .found = save->prizes_found(),
		                  .cause = RunPages::Cause{run->round_index, run->short_by(), run->quota()}, .levels = run->levels});
	});
}

bool PusherScene::is_bench() const { return daily()["date"].text() == Opening::BENCH_DATE; }

// ---- Standing still, and what is left on the disk

Id PusherScene::machine_to_keep() const { return machine && !is_duel() && daily().empty() ? machine->id : Id(); }

bool PusherScene::can_hold() const { return run && table && !is_duel() && !is_bench() && run->state != Run::OVER; }

// Before the first coin there is nothing to lose, but whoever leaves the app finds that, too.
bool PusherScene::in_play() const { return can_hold() && (run->dropped > 0 || run->rounds_cleared > 0 || paused()); }

// Whoever comes back finds the pause card.
void PusherScene::cut_short() {
	if (can_hold()) visit->pause(true);
}

void PusherScene::hold(bool still) {
	if (still) let_go();
	stand_still();
	pause_card_->show(still);
}

Value PusherScene::held_game() const {
	if (page_hold_ && !paused()) return {};  // as it was when the page came
	const Table::SpotIndex numbers = table->spot_index();
	const Tray* tray = table->child_of_kind<Tray>();
	return Map{{"machine", machine->id.text()},
	           {"run", run->spot_state()},
	           {"table", table->spot_state(numbers)},
	           {"picks", picks->spot_state(numbers)},
	           {"surprises", table->surprises->spot_state(numbers)},
	           {"tray", tray ? Value(tray->spot_state()) : Value()},
	           {"main", Fields::save(notes_)}};
}

void PusherScene::carry_on() { visit->pause(false); }

void PusherScene::leave() {
	PhysicsWorld::of(*tree()).set_running(true);
	World::leave();
}

void PusherScene::notice(Notice notice) {
	if (notice == Notice::BACK && !visit && !DuelGate::takes_back(*tree())) go_home();
}

// From the pause card too this gesture ends no run without a question, which holds the table.
bool PusherScene::back_first() {
	if (leaving_ || pages->go_back()) return true;
	const bool dark = paused();
	carry_on();
	go_home();
	if (dark) pages->stay_dark();
	return true;
}

// ---- Leaving

bool PusherScene::asks_before_leaving() const {
	return !duel_play_ && !paused() && run->state != Run::OVER && run->dropped > 0;
}

void PusherScene::keep_playing() {
	if (run->state == Run::PICKING) open_upgrades();
	else pages->close();
}

void PusherScene::go_home() {
	if (leaving_) return;
	if (duel_play_ && duel_play_->phase() != DuelPlay::DONE && pages->has_net()) {
		if (pages->asking_leave()) pages->close();
		else pages->show_duel_leave([this] { pages->close(); }, [this] { walk_out(); });
	} else if (pages && asks_before_leaving()) {
		if (pages->asking_leave()) keep_playing();
		else pages->show_walk_away([this] { keep_playing(); }, [this] { walk_out(); }, !daily().empty() && !is_bench());
	} else {
		walk_out();
	}
}

void PusherScene::walk_out() {
	if (std::exchange(leaving_, true)) return;
	if (!run) return Lobby::open_lobby(*tree());  // one that was still to be opened waits on: nobody was asked about it
	if (duel_play_) {
		duel_play_->leave_duel();
	} else {
		end_run();
		online_->send_progress(true);
	}
	visit->walk_out();
}

// Where one is still played, what it cleared counts.
void PusherScene::end_run() {
	run->abandon();
	book();
}

// The run wrote its result itself.
void PusherScene::book() {
	visit->finish([](const RunId&) {});
}

void PusherScene::open_again() {
	leaving_ = true;
	end_run();
	Lobby::open_game(*tree(), "pusher");
}
