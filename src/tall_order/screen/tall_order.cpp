#include "src/tall_order/screen/tall_order.h"

#include "engine/tree/inspect.h"
#include "engine/tree/tree.h"
#include "engine/tree/tween.h"
#include "src/common/display_rate.h"
#include "src/common/games.h"
#include "src/prizes/save_data.h"
#include "src/tall_order/rules/tall_order_daily.h"
#include "src/ui/safe_area.h"

static constexpr const char* DAY = "day";  // in the resume file, beside what the rules wrote
static const Question::Words LEAVE = {"WALK AWAY?", "The tower comes down and this run is not counted. Your best height is kept.", "KEEP STACKING"};

// Seconds between the steps from an end to its card.
static constexpr double END_WAIT = 1.1, QUICK_TOP_WAIT = 2.2, AUTOPLAY_AGAIN = 2.5;
static constexpr double CHASE_TIME = 1.1, DROP_AT = 0.5, DOOR_AT = 1.1, CARD_AT = 0.9, TOP_WAIT = CHASE_TIME + DROP_AT + DOOR_AT + CARD_AT;
static constexpr double RIPPLE = 0.05, RIPPLE_STRENGTH = 1.2;

// ---- A visit

void TallOrder::enter() {
	visit = &make<Visit>(*this, Visit::Plan{.game = "tall_order",
	                                        .file = ResumeFile(TallOrderGame::SPOT, TallOrderGame::SPOT_LETTERS),
	                                        .leave = LEAVE,
	                                        .most_frames = 0});
	save.load_file();
	if (visit->autoplay()) {
		save.path.clear();
		bot_.emplace(Seeds::next());
	}
	make<DisplayRate>();
	game = &make<TallOrderGame>();
	game->rng = Random::unforeseen();
	stage = &make<TallOrderStage>();
	stage->follow(*game);
	Inspect::name(*this, "tall_order", static_cast<TallOrderState&>(*game));
	build_display();
	connect_rules();

	day_ = Days::today();
	const bool resumed = visit->resume();
	game->changed.connect(*this, [this] {
		if (!game->sliding()) visit->keep();  // no sudden end takes a landing back, nor a choice
	});
	refresh();
	stage->attract(!resumed);
	if (!resumed && !visit->autoplay()) hud_->invite(save, day_);
	if (FirstVisit::wanted(static_cast<int>(save.games), visit->autoplay(), resumed)) hud_->show_help();
}

void TallOrder::build_display() {
	const double height = Page::size().y;
	stage->frame((TallOrderHud::bottom() + 14) / height, std::max(TallOrderStage::SAFE_BOTTOM, (SafeArea::insets().bottom + 12) / height));
	CanvasLayer& page = make<CanvasLayer>("Display");
	hud_ = &page.make<TallOrderHud>(*visit);
	choice_ = &page.make<ChoiceCard>(stage->on_screen({0, game->row_y(game->MINOR + 1), 0}).y);
	card_ = &page.make<TallOrderCard>(*visit);
	feel_ = &make<TallOrderFeel>(*game, *stage, *hud_->pops, save, !visit->autoplay());
	hud_->bar->sound_switched.connect(*this, [this] { feel_->sfx.play("tap"); });

	choice_->cashed.connect(*this, [this] { game->cash_out(); });
	choice_->kept_going.connect(*this, [this] {
		if (!game->keep_going()) return;
		feel_->sfx.play("keep");
		feel_->buzz("tap");
	});
	card_->again.connect(*this, [this] {
		feel_->sfx.play("tap");
		start_again();
	});
}

void TallOrder::connect_rules() {
	game->row_started.connect(*this, [this](int row) {
		if (row == 1) show_plush();
	});
	game->minor_reached.connect(*this, &TallOrder::offer_choice);
	game->topped.connect(*this, &TallOrder::top_out);
	game->ended.connect(*this, &TallOrder::end);
	game->changed.connect(*this, &TallOrder::refresh);
}

void TallOrder::refresh() {
	hud_->show(*game, save.best);
	if (game->state == game->CHOICE) return;
	choice_->set_visible(false);
	stage->set_minor_pulse(false);
}

void TallOrder::offer_choice() {
	stage->set_minor_pulse(true);
	choice_->appear();
}

void TallOrder::hold(bool still) {
	for (Node* moving : std::initializer_list<Node*>{game, stage, feel_}) moving->set_held(still);
}

Value TallOrder::held_game() const {
	Value held = game->snapshot();
	if (Map* tower = held.as<Map>()) tower->set(DAY, day_);
	return held;
}

bool TallOrder::take_back(const Value& held) {
	Map tower = held.map();
	const std::string day = Days::valid(tower[DAY]);
	tower.erase(DAY);
	if (!game->restore(tower)) return false;
	if (!day.empty()) day_ = day;
	stage->set_pace(double(game->height) / game->TOP);
	show_plush();
	if (game->state == game->CHOICE) {
		offer_choice();
		choice_->set_alpha(1);  // it stood there
	}
	return true;
}

void TallOrder::walk_away() {
	save.height = std::max(save.height, game->height);
	save.plush = {};
	finish();
}

// ---- Play

bool TallOrder::touch(const Touch& touch) {
	if (touch.phase == Touch::PRESS && !bot_) tap(game->INPUT_LAG);
	return false;
}

void TallOrder::tap(double lag) {
	if (visit->held() || !game->drop(lag)) return;
	stage->press();
	hud_->invited();
}

void TallOrder::frame(double delta) {
	follow_day();
	if (!bot_) return;
	if (bot_->step(*game, delta)) tap(0);
	over_for_ = game->state == game->OVER ? over_for_ + delta : 0;
	if (over_for_ >= AUTOPLAY_AGAIN) start_again();
}

// Midnight finds open pages, too: a tower is of the day on which its first row landed.
void TallOrder::follow_day() {
	const std::string today = Days::today();
	if (day_ == today) return;
	if (game->state == game->OVER) {
		if (std::exchange(facts_.past_day, day_).empty()) card_->tell_records(facts_);
	} else if (game->height == 0) {
		day_ = today;
		show_plush();
		hud_->tell_order(save, day_);
	}
}

Id TallOrder::plush() const { return TallOrderDaily::plush_for(day_); }
void TallOrder::show_plush() { stage->show_prize(plush()); }

// ---- The top

void TallOrder::top_out() {
	show_plush();
	won_ = {.id = plush()};
	for (int row = 0; row <= game->TOP; ++row) after(row * RIPPLE, [this, row] { stage->flash_row(row, RIPPLE_STRENGTH); });
	if (bot_) return feel_->jingle(false);
	stage->chase_up();
	feel_->sfx.play("chase");
	const auto show = tween();
	show->wait(CHASE_TIME).call([this] { feel_->jingle(won_.is_rise()); });
	show->wait(DROP_AT).call([this] { stage->drop_prize(); });
	show->wait(DOOR_AT).call([this] {
		feel_->sfx.play("door");
		feel_->buzz("stack_cash");
		stage->celebrate(won_.is_rise() ? 2 : 1);
		if (facts_.new_best) feel_->sfx.play("best");
	});
}

// After the result that it belongs to, and once for each tower, however often it is called.
void TallOrder::win_plush(const RunId& run) {
	if (save.plush.empty() || bot_) return;
	SaveData album(Games::find("pusher")->save);
	album.load_file();
	const int64_t before = album.prize_count(save.plush);
	album.record_prize(save.plush, {run, game->TOP});
	if (album.prize_count(save.plush) > before) won_ = {save.plush, before, before + 1};
}

// ---- The end

void TallOrder::end(TallOrderGame::End how) {
	const bool topped = how == game->TOPPED;
	facts_ = save.record_run(*game, day_, Days::today());
	save.plush = topped ? plush() : Id();
	finish({.house = card_->house().run_of(game->score), .board = TallOrderCard::BOARD, .score = game->score});
	stage->set_dim(!topped);
	if (facts_.new_best && (!topped || bot_)) feel_->sfx.play("best");

	card_->tell(*game, save, facts_, won_);
	if (!topped) card_->keep_whole(stage->print());
	const double wait = !topped ? END_WAIT : bot_ ? QUICK_TOP_WAIT : TOP_WAIT;
	card_->appear(wait);
	after(wait, [this, topped] {
		stage->attract(true);
		if (topped) stage->make_way(card_->foot() / Page::size().y);
	});
}

void TallOrder::finish(const RunResult& result) {
	visit->finish([this](const RunId& run) {
		save.over = run.id;
		save.save_file();
		win_plush(run);
	}, result);
}

void TallOrder::start_again() {
	visit->forget();
	card_->vanish();
	hud_->pops->clear();
	day_ = Days::today();
	won_ = {};
	stage->attract(true);
	stage->set_dim(false);
	stage->set_party(false);
	stage->make_way(0);
	show_plush();
	game->reset();
}
