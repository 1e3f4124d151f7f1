#include "src/dig/screen/the_dig.h"

#include "engine/base/files.h"
#include "engine/tree/inspect.h"
#include "src/common/display_rate.h"
#include "src/common/games.h"
#include "src/common/lobby.h"
#include "src/common/safe_json.h"
#include "src/common/settings.h"
#include "src/dig/art/dig_art.h"
#include "src/dig/sound/dig_music.h"

static constexpr const char* SIGHT = "sight";  // in the resume file, beside what the rules wrote
static constexpr int64_t MOST_SEED = 1'000'000;
static const Question::Words LEAVE = {"HEAD HOME?", "", "KEEP DIGGING"};

TheDig::TheDig(std::string lease_day, std::unique_ptr<DigGame> prepared)
	: Node("TheDig"), lease_day_(std::move(lease_day)), opening_(std::move(prepared)) {}

// ---- Opening

void TheDig::enter() {
	DigArt::preload();
	save.load_file();
	owned_ = !opening_ && lease_day_.empty() && !Files::unreadable(save.path);  // then the trip beside it waits as well
	visit = &make<Visit>(*this, Visit::Plan{.game = "dig", .file = owned_ ? DigSave::spot() : ResumeFile(), .leave = LEAVE, .most_frames = 0});
	owned_ = owned_ && !visit->autoplay();
	if (owned_) save.move_sound_to_settings();
	else if (lease_day_.empty()) save.path.clear();
	make<DisplayRate>();
	build(choose_game());
	listen();
	connect_hud();
	if (in_yard()) game->leave_topside();
	hud->refresh(*game);
	Inspect::name(*this, "dig", [this] { return Value(Fields::save(static_cast<DigRecord&>(*game))); });
	Inspect::name(*this, "dig.trip", [this] { return Value(Fields::save(static_cast<DigTrip&>(*game))); });
	later([this] { post_depth(false); });
	if (game->leased)
		messages_->say("THE SURVEY: " + game->lease_name + ". One tank, one trip. Sell your haul to score.", 0, 1.5 * DigWidgets::Moments::TOAST);
}

// The first that applies: the prepared one, one that plays itself, the day's lease, the player's own.
bool TheDig::choose_game() {
	const auto seed = [] { return Random::unforeseen().whole(1, MOST_SEED); };
	bool resumed = false;
	if (visit->autoplay()) bot_.emplace(seed());
	if (!opening_ && !lease_day_.empty()) opening_ = DigGame::lease(lease_day_);
	if (!opening_) opening_ = owned_ ? save.make_game(seed()) : std::make_unique<DigGame>(seed());
	game = *opening_;
	if (owned_) {
		if (save.game.empty()) save.keep(*opening_);  // the first trip already goes on after a sudden end
		resumed = visit->resume();
		if (!resumed) visit->forget();
		game->set_day(Days::today());
	}
	return resumed;
}

void TheDig::build(bool resumed) {
	add(std::move(opening_)).set_name("DigGame");
	view = &make<DigView>(*game);
	if (resumed) {
		game->show_held();  // to the eye alone: it was told before
		view->show_again(sight_);
	}
	sfx_ = &make<DigSfx>();
	DigMusic& music = make<DigMusic>();
	sfx_->enabled = !visit->autoplay();
	music.enabled = !visit->autoplay() && Settings::music();
	sfx_->attach(*game);
	music.attach(*game);
	hud = &make<DigHud>(*this, visit->client());
	shop = &hud->yard.make<DigShop>(Yard{*game, game->counter, game->post, save, *sfx_, *this, visit->autoplay()}, hud->yard_top(), hud->bottom);
	stage_.emplace(DigStage{*game, *view, *sfx_, *hud, visit->autoplay(), [this] { return hud->blocked() || shop->is_open() || visit->held(); }});
	touch_ = &add(std::make_unique<DigTouch>(*stage_), 0);
	messages_ = &make<DigMessages>(*stage_);
	watches_ = &make<DigWatches>(*stage_, *messages_);
	touch_->stand(save.pad_right);
}

void TheDig::listen() {
	game->changed.connect(*this, [this] {
		hud->refresh(*game);
		if (shop->is_open()) shop->refresh();
	});
	game->look_changed.connect(*this, [this] {
		if (shop->is_open()) shop->refresh();
	});
	game->topside.connect(*this, [this] { came_up(); });
	game->wrecked.connect(*this, [this] { wrecked(); });
	if (ArcadeClient* client = visit->client())
		for (Signal<>* news : {&client->queue_changed, &client->state_updated}) news->connect(*this, [this] { tell_house(); });
}

void TheDig::connect_hud() {
	hud->home.pressed.connect(*this, [this] { go_home(); });
	hud->shop.pressed.connect(*this, [this] {
		if (stage_->blocked()) return;
		if (hud->moved.on()) sfx_->play("deny");
		else game->bank();
	});
	hud->swap.pressed.connect(*this, [this] { swap_sides(); });
	hud->ride.over.connect(*this, [this] { hold(visit->held()); });
	hud->wreck.tow.connect(*this, [this] { tow(); });
	hud->survey.back_to_claim.connect(*this, [this] { reopen(); });
	hud->start_over.gone.connect(*this, [this] { start_over(); });
}

void TheDig::swap_sides() {
	touch_->let_go();
	save.pad_right = !save.pad_right;
	touch_->stand(save.pad_right);
	hud->moved.begin();
	save.save_file();
}

// ---- Frames

void TheDig::frame(double delta) {
	if (bot_) self_play(delta);
	if (shop->is_open()) begin_day();
	hud->follow(*game, delta);
	hud->moments.rig_at(view->rig_px().y - view->corner().y);
	hud->wheel.track(*game);
	const bool drives = !shop->is_open() && !hud->wreck.is_up();
	for (Control* part : {static_cast<Control*>(&hud->pad), static_cast<Control*>(&hud->swap)}) part->set_visible(drives);
	for (Control* part : std::initializer_list<Control*>{&hud->money, &hud->depth, &hud->stratum, &hud->gauges, &hud->moments})
		part->set_visible(!shop->is_open());
	hud->shop.set_visible(!shop->is_open() && game->state == DigGame::DRIVE && game->at_store());
	// Nothing moves behind a page; around a wreck the world goes on, and behind the ride the picture gets ready.
	const bool behind = stage_->blocked() && !hud->wreck.is_up();
	view->set_held(behind && !hud->ride.visible());
	// What can't be read waits.
	hud->moments.set_held(behind);
	hud->moments.cover_middle(hud->wreck.visible());
	hud->pops.set_held(visit->held());
}

void TheDig::self_play(double delta) {
	constexpr double IN_SHOP = 1.2, AT_WRECK = 1.6;  // seconds
	const bool waits = shop->is_open() || hud->wreck.is_up();
	bot_waits_ = waits ? bot_waits_ + delta : 0;
	if (shop->is_open()) {
		if (bot_waits_ < IN_SHOP) return;
		bot_->shop(*game);
		shop->close();
	} else if (hud->wreck.is_up()) {
		if (bot_waits_ < AT_WRECK) return;
		tow();
		bot_waits_ = 0;
	} else if (in_yard()) {
		game->leave_topside();
	} else {
		bot_->step(*game);
	}
}

// ---- Holding, keeping, leaving

void TheDig::hold(bool still) {
	game->set_ticks(!still && !(hud && hud->ride.visible()));
	if (view) view->set_held(still);  // a trip that comes back is held before there is one
	if (sfx_ && still) sfx_->stop_loops();
}

Value TheDig::held_game() const {
	Map held = owned_ ? save.hold(*game) : Map();
	if (!held.empty()) held.set(SIGHT, view->sight());
	return held;
}

bool TheDig::take_back(const Value& held) {
	std::unique_ptr<DigGame> left = save.take_back(held.map());
	if (!left) {
		SafeJson::set_aside(DigSave::SPOT);  // whole, but its save was lost or damaged
		return false;
	}
	opening_ = std::move(left);
	game = *opening_;
	sight_ = held[SIGHT].map();
	return true;
}

void TheDig::keep() {
	if (owned_) save.keep(*game);
}

void TheDig::cut_short() {
	watches_->end_slow_motion();
	touch_->let_go();
}

// Who leaves the app on the grass has brought the load home.
void TheDig::notice(Notice notice) {
	if (notice != Notice::PAUSED || !owned_ || !game->on_grass()) return;
	visit->play_on();
	game->bank();
}

// The cloud brought another save back, and nothing of this game may overwrite it.
void TheDig::records_replaced() {
	owned_ = false;
	save.path.clear();
	visit->forget();
	Lobby::open_lobby(*tree());
}

bool TheDig::back_first() {
	if (hud->start_over.visible()) {
		hud->start_over.set_visible(false);
		return true;
	}
	if (hud->washed_up.visible() || hud->survey.visible()) return false;
	if (game->state == DigGame::WRECK) {
		if (game->leased) {
			if (hud->wreck.answers()) tow();
			return true;
		}
		game->tow_home();
		keep();
		return false;
	}
	if (shop->is_open() && shop->back()) return true;
	if (!game->leased && game->on_grass()) bring_home();
	return false;
}

// From the grass the load is sold on the way out.
void TheDig::bring_home() {
	game->bank();
	shop->close();
}

void TheDig::go_home() {
	if (hud->start_over.visible() || visit->asking()) return;
	while (shop->is_open() && shop->back()) {}
	visit->back();
}

void TheDig::walk_away() {
	if (game->leased) return;
	if (game->on_grass()) return bring_home();
	game->tow_home();
	post_depth(false);
	visit->finish([this](const RunId&) { keep(); });
}

void TheDig::walk_out() {
	const ResumeFile file = owned_ ? DigSave::spot() : ResumeFile();
	visit->forget();
	file.write(held_game());
	Lobby::open_lobby(*tree());
}

void TheDig::reopen(const std::string& lease_day) {
	tree()->change_scene(Games::find("dig")->scene, [lease_day] { return std::make_unique<TheDig>(lease_day); });
}

void TheDig::start_over() {
	visit->forget();
	save.clear();
	owned_ = false;
	save.path.clear();
	reopen();
}
