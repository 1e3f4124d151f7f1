#include "src/picnic/screen/picnic.h"

#include "engine/base/text.h"
#include "engine/tree/inspect.h"
#include "engine/tree/tree.h"
#include "engine/ui/page.h"
#include "src/common/haptics.h"
#include "src/common/lobby.h"
#include "src/pages/boards/board_wiring.h"
#include "src/picnic/lawn/picnic_art.h"
#include "src/ui/new_keys.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled;

static constexpr const char* BOARD = "picnic";
static constexpr double STRIP = 100, GAP = 14;
static constexpr double PAUSE_X = 524;
static constexpr double KERB = 8;  // around the lawn
static const Color WOOD = Color::hex(0x8a5a33), WOOD_LIP = Color::hex(0x4f2f18);
static constexpr double END_WAIT = 0.9;  // seconds
static const Question::Words LEAVE = {"LEAVE THE PICNIC?", "Your run ends here and the bugs get the cake. Your best wave is kept.", "KEEP PLAYING"};

// What is felt with a sound.
static const std::map<std::string, const char*> BUZZ = {
	{"build", "clunk"}, {"upgrade", "upgrade"}, {"sell", "cash"}, {"wave", "announce"}, {"swat", "hit"},
	{"fizz", "pop"}, {"bite", "wrong"}, {"clear", "cleared"}, {"over", "over"}, {"nope", "miss"},
};

// ---- The page

// What the lawn lies in: short grass, all of one green.
class Meadow : public Control {
public:
	Meadow() : Control("Meadow") { fill(); }

protected:
	void draw(Canvas& canvas) override {
		constexpr double PATCH = 320;  // pixels; it is laid over and over
		const TextureRef turf = PicnicArt::art("turf");
		if (!turf) return canvas.rect(own_rect(), Color::hex(0x2f6b2a));
		turf->wrap = Texture::REPEAT;
		const Vec2 end = size();
		const Vec2 corners[] = {{0, 0}, {end.x, 0}, end, {0, end.y}}, uv[] = {{0, 0}, {end.x / PATCH, 0}, end / PATCH, {0, end.y / PATCH}};
		canvas.polygon(corners, uv, turf);
	}
};

// The game's name on painted wood.
static std::unique_ptr<Panel> name_sign() {
	std::unique_ptr<Panel> sign = title_sign("PICNIC PANIC", Color::hex(0xc8102e), 74);
	const BoxStyle plain = sign->ground();
	sign->set_ground(Ground(plain.margins, [plain](Canvas& canvas, const Rect& r) {
		canvas.box(plain, r);
		canvas.picture(PicnicArt::art("sign"), r);
	}));
	return sign;
}

void Picnic::enter() {
	Control::enter();
	fill();
	visit = &make<Visit>(*this, Visit::Plan{.game = "picnic", .file = PicnicSpot::file(), .leave = LEAVE, .asks_after_absence = false});
	save.load_file();
	game.rng = Random::unforeseen();
	game.best = save.best;
	game.finished.connect(*this, [this] { run_over(); });
	game.traded.connect(*this, [this] { visit->keep(); });  // so that it outlives a sudden end
	Inspect::name(*this, "picnic", static_cast<PicnicRun&>(game));
	build_page();
	if (!visit->resume()) visit->forget();  // also what can't be read
	follow_state();
}

void Picnic::build_page() {
	make<Meadow>();
	sfx_ = &make<PicnicSfx>();
	TopBar& bar = make<TopBar>(*visit, 250, 250);
	pause_ = &bar.add_key("PAUSE", 250, NIGHT);
	pause_->set_position({PAUSE_X, 0});
	pause_->pressed.connect(*this, [this] {
		visit->pause(!visit->paused());
		NewKeys::dull(*pause_);
	});
	pause_->set_touch_manner(TouchManner::PASSES);
	bar.set_touch_manner(TouchManner::TAKES);
	bar.touched.connect(*this, [this](const Finger& finger) {
		if (NewKeys::refuses(*pause_, finger)) feel("nope");
	});

	const double top = TopBar::top() + TopBar::HEIGHT + GAP, foot = Page::size().y - TopBar::bottom() - PicnicTray::HEIGHT;
	add_strip(top);
	add_lawn(top + STRIP + GAP, foot - GAP);
	tray_ = &make<PicnicTray>();
	tray_->place({TopBar::SIDE, foot, Page::WIDTH - 2 * TopBar::SIDE, PicnicTray::HEIGHT});
	tray_->set_fast(save.fast);
	sign_ = &add(name_sign());
	sign_->fill_x(56, 56);
	sign_->pin_y(0, top + STRIP + GAP + 24);
	menu_ = &make<PicnicMenu>();
	menu_->start.connect(*this, [this] { start(); });
	end_ = &make<PicnicEnd>(*this);
	end_->again.connect(*this, [this] { start(); });
	hamper_ = &make<HamperCard>();
	hamper_->taken.connect(*this, [this](int place) { take_gift(place); });
	hamper_->refused.connect(*this, [this] { feel("nope"); });

	HeldTower& held = make<HeldTower>();
	held.cell = field->cell;
	shopping_.emplace(game, *field, held);
	shopping_->sound.connect(*this, [this](const std::string& sound) { hear(sound); });
	connect_tray();
}

void Picnic::add_strip(double top) {
	Panel& strip = make<Panel>(glass(22, 20), "Strip");
	strip.place({TopBar::SIDE, top, Page::WIDTH - 2 * TopBar::SIDE, STRIP});
	strip_ = {&lit(strip.add(label("", 46, GOLD, display(), Across::LEFT))), &strip.add(label("", 40)),
	          &strip.add(label("", 40, PINK, display(), Across::RIGHT))};
	mute(strip);
}

void Picnic::add_lawn(double from, double to) {
	const double cell = std::floor(std::min(Page::WIDTH / PicnicGame::COLS, (to - from) / PicnicGame::ROWS));
	const Vec2 size = Vec2(PicnicGame::COLS, PicnicGame::ROWS) * cell;
	const Rect place({(Page::WIDTH - size.x) / 2, from + std::floor(std::max(0.0, to - from - size.y) / 2)}, size);
	Panel& kerb = make<Panel>(plate(WOOD, WOOD_LIP, 12, KERB + 4), "Kerb");
	kerb.place(place.grown(KERB));
	mute(kerb);
	auto lawn = std::make_unique<PicnicField>();
	lawn->setup(game, cell);
	field = &add(std::move(lawn));
	field->place(place);
	field->speed = save.fast ? 2 : 1;
	field->sfx.connect(*this, [this](const std::string& sound) { hear(sound); });
	field->tapped.connect(*this, [this](const Vec2i& cell) {
		if (may_act()) shopping_->tap(cell);
	});
	field->poked.connect(*this, [this](const Vec2& at) {
		if (may_act()) field->swat(at);
	});
	field->called.connect(*this, [this] { visit->pause(false); });
}

void Picnic::connect_tray() {
	tray_->shop.connect(*this, [this](Id kind, const Finger& finger) {
		if (finger.phase != Touch::PRESS || may_act()) shopping_->shop(kind, finger);
	});
	tray_->level_up.connect(*this, [this] {
		if (may_act() && !game.upgrade(game.tower_at(field->selected))) hear("nope");
	});
	tray_->sell.connect(*this, [this] {
		if (!may_act() || !game.sell(game.tower_at(field->selected))) return;
		shopping_->select();
		tray_->sold();
	});
	tray_->send.connect(*this, [this] {
		if (may_act()) game.send_wave();
	});
	tray_->go_on.connect(*this, [this] { visit->pause(false); });
	tray_->refused.connect(*this, [this] { feel("nope"); });
	tray_->speed.connect(*this, [this] {
		save.fast = !save.fast;
		save.save_file();
		field->speed = save.fast ? 2 : 1;
		tray_->set_fast(save.fast);
	});
}

// ---- A frame

void Picnic::frame(double delta) {
	field->advance(delta);
	if (game.state != shown_) follow_state();
	hamper_->offer(game.playing() ? game.gift : std::vector<Id>());
	if (hamper_->is_open()) shopping_->select();
	tray_->set_visible(game.playing() && !hamper_->is_open());
	tray_->refresh(game, *field, shopping_->picked());
	tell_figures();
}

void Picnic::follow_state() {
	shown_ = game.state;
	shopping_->cancel();
	if (!game.playing()) shopping_->select();
	pause_->set_visible(game.playing());
	sign_->set_visible(game.state == PicnicGame::MENU);
	menu_->set_visible(game.state == PicnicGame::MENU);
	menu_->show_best(game.best);
	if (game.state == PicnicGame::OVER) {
		end_->tell(game);
		end_->appear(END_WAIT);
	} else {
		end_->vanish();
	}
}

void Picnic::tell_figures() {
	const bool menu = game.state == PicnicGame::MENU;
	strip_.crumbs->set_text(menu ? "ENDLESS WAVES" : filled("%d %s", game.crumbs, Text::word_for(game.crumbs, "CRUMBS")));
	strip_.crumbs->set_align(menu ? Across::CENTER : Across::LEFT);
	strip_.wave->set_text(filled("WAVE %d", std::max(1, game.wave)));
	strip_.cake->set_text(filled("CAKE %d/%d", game.slices, PicnicGame::SLICES));
	for (Label* figure : {strip_.wave, strip_.cake}) figure->set_visible(!menu);
}

// It jumps where it stands, and is back a moment later.
static void startle(Label& figure, Across side, const Color& color, const Color& rest) {
	figure.set_pivot(Vec2(side == Across::LEFT ? 0 : figure.size().x, figure.size().y / 2));
	figure.set_scale(1.25);
	figure.set_color(color);
	Tween& back = *figure.tween();
	back.to(figure, &Label::scale, &Label::set_scale, Vec2(1), 0.3, Ease::BACK_OUT);
	back.together().to(figure, &Label::color, &Label::set_color, rest, 0.4);
}

void Picnic::hear(const std::string& sound) {
	if (sound == "bite") startle(*strip_.cake, Across::RIGHT, WHITE, PINK);
	if (sound == "nope" && game.crumbs < PicnicGame::build_cost(shopping_->picked())) startle(*strip_.crumbs, Across::LEFT, RED, GOLD);
	feel(sound);
}

void Picnic::feel(const std::string& sound) {
	sfx_->play(sound);
	if (const auto buzz = BUZZ.find(sound); buzz != BUZZ.end()) Haptics::play(buzz->second);
}

// ---- Holding the run

// A touch while one builds ends the pause; a held wave waits for GO, on its key or on the lawn.
bool Picnic::may_act() {
	if (!game.playing() || visit->asking()) return false;
	if (visit->paused() && game.state == PicnicGame::BUILD) visit->pause(false);
	return !visit->held();
}

void Picnic::hold(bool still) {
	field->paused = still;
	if (still && shopping_) shopping_->cancel();
	pause_->set_text(still ? "GO" : "PAUSE");
}

// Nobody comes back into the middle of a wave.
void Picnic::cut_short() {
	if (game.state == PicnicGame::WAVE) visit->pause(true);
}

void Picnic::walk_out() {
	visit->pause(true);
	visit->keep_now();  // over the last one, which stays where the disk is full
	keep_best(game.cleared);
	Lobby::open_lobby(*tree());
}

// ---- From run to run

void Picnic::start() {
	tree()->page_turned();  // a second tap on its key doesn't reach the tray
	visit->pause(false);
	game.start_run();
	follow_state();
	tray_->rise();
}

void Picnic::take_gift(int place) {
	tree()->page_turned();  // a second tap on it doesn't reach the tray
	if (game.take_gift(place) && visit->held()) visit->keep_now();
}

void Picnic::run_over() {
	finish(game.best, {.board = BOARD, .score = game.cleared});
}

void Picnic::walk_away() {
	BoardWiring::post_best(*this, BOARD, game.cleared, false, false);  // first: the same best isn't posted twice
	finish(game.cleared);
}

void Picnic::finish(int64_t waves, const RunResult& result) {
	save.best = std::max(save.best, waves);
	visit->finish([this](const RunId& run) {
		save.over = run.id;
		save.save_file();
	}, result);
}

void Picnic::keep_best(int64_t waves) {
	if (waves <= save.best) return;
	save.best = waves;
	save.save_file();
}

void Picnic::records_replaced() {
	save.load_file();
	game.best = std::max(game.best, save.best);
}
