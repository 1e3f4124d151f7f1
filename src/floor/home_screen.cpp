#include "src/common/lobby.h"
#include "src/floor/home_screen.h"

#include "engine/base/clock.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/tree/inspect.h"
#include "engine/ui/scroll.h"
#include "engine/ui/touches.h"
#include "src/common/days.h"
#include "src/common/settings.h"
#include "src/common/store.h"
#include "src/floor/cabinets.h"
#include "src/floor/home/game_tile.h"
#include "src/floor/home/home_figures.h"
#include "src/floor/home/home_today.h"
#include "src/floor/home/marquee.h"
#include "src/floor/pages/chooser.h"
#include "src/floor/pages/settings_page.h"
#include "src/floor/spot.h"
#include "src/floor/trophy.h"
#include "src/online/arcade.h"
#include "src/online/over_page.h"
#include "src/online/saves/save_sync.h"
#include "src/online/updates/auto_updater.h"
#include "src/pages/album/album_book.h"
#include "src/pages/boards/board_wiring.h"
#include "src/pages/boards/public_boards_page.h"
#include "src/pages/update_pip.h"
#include "src/prizes/save_data.h"
#include "src/prizes/things/things.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/pusher_spot.h"
#include "src/pusher/scene/opening.h"
#include "src/ui/home_button.h"
#include "src/ui/safe_area.h"
#include "src/ui/ui_kit.h"

static constexpr double SIDE = 40, GAP = 20;
static constexpr double TOP_MIN = 48, BOTTOM_MIN = 40, FROM_INSETS = 16;
static constexpr int COLUMNS = 2;
static constexpr double KEY_H = 96, KEY_PX = 46;
static constexpr double TICK = 0.05;          // seconds between two poses
static constexpr double SETTLE_AFTER = 25;    // seconds without a touch until everything rests
static constexpr double CLOCK_EVERY = 60;      // seconds between two looks at the date
static constexpr int LOOKS_A_DAY = 15;         // for another daily machine than yesterday's
static constexpr int64_t REFRESH_GAP = 30000;  // msec
static constexpr double HOST_FADES = 0.4;     // seconds

std::string HomeScreen::waiting_line(std::string_view game) {
	const Games::Game* known = Games::find(game);
	const std::string what = known ? Text::filled(known->left_open, Games::name_of(*known)) : "game";
	return Text::filled("Your %s is waiting: tap its card to carry on.", what);
}

// ---- Start

void HomeScreen::enter() {
	Control::enter();
	fill();
	Settings::apply();
	client_ = Arcade::client(*tree());
	Spot* spot = Spot::of(*tree());
	if (!linked() || !spot || !spot->leads_back()) return begin();
	// The game that comes back should find what other phones sent meanwhile.
	start([this]() -> Flow<> {
		co_await next_frame();
		if (client_) co_await client_->settle_before_game();
		settled_ = true;
		begin();
	});
}

void HomeScreen::begin() {
	Spot* spot = Spot::of(*tree());
	Arcade::updater(*tree());  // a game that comes back has a HOME button, which tells of updates
	if (spot && spot->take_cold_start()) return;
	tree()->back_quits = true;
	build();
	Texture::forget_unused();  // all but the last game's
	if (has_display()) Things::prepare();  // for the album and the coin pusher
	if (client_) listen_to_client();
	watch_updater();
	start([this]() -> Flow<> {
		co_await next_frame();
		co_await next_frame();
		for (GameTile* tile : tiles_)
			if (tile->name() == "Cabinet_dig") UpdatePip::tell_place("dig", *tile);
		post_bests();  // works out fingerprints: not before there is something to see
	});
}

// The next scene has the back gesture to itself, whatever closed here in the last frame.
void HomeScreen::leave() { tree()->back_quits = false; }

void HomeScreen::build() {
	std::vector<std::string> pictures = {"backdrop", "marquee_sign", "cup"};
	for (const Games::Game& game : Games::ALL) pictures.insert(pictures.end(), {"screen_" + game.id, "body_" + game.color});
	if (has_display()) HomeArt::load_ahead(pictures);

	make<HomeArt::Backdrop>();
	const SafeArea::Insets margins = SafeArea::page_insets(TOP_MIN, BOTTOM_MIN, FROM_INSETS);
	column_ = &make<Column>(GAP, "Column");
	column_->fill({SIDE, margins.top, SIDE, margins.bottom});
	day_ = Days::today();
	marquee_ = &column_->make<Marquee>("QUORVALE ARCADE", Marquee::tagline(day_));
	marquee_->next = [this] { return next_message(); };
	add_tiles();
	keys_ = &column_->make<Row>(GAP, "Keys");
	update_linked();
	pose();
	wake();
	every(CLOCK_EVERY, [this] { look_at_clock(); });
	Inspect::name(*this, "home.layout_problems", [this] { return layout_problems(); });
	Inspect::name(*this, "home.moving", [this] { return moving(); });
}

void HomeScreen::add_tiles() {
	const Map bests = HomeFigures::bests(), lines = HomeFigures::lines(client_.get());
	Row* row = nullptr;
	for (const Games::Game& game : Games::ALL) {
		if (tiles_.size() % COLUMNS == 0) {
			row = &column_->make<Row>(GAP);
			row->set_share(1);
		}
		const std::string best = HomeFigures::best_text(game.id, bests[game.id].whole());
		GameTile& tile = row->make<GameTile>(game, lines[game.id].text(), Cabinets::of(game.id).daily, best);
		tiles_.push_back(&tile);
		tile.pressed.connect(*this, [this, id = game.id] {
			// A run that waits goes on; another machine would end it.
			if (id == "pusher" && PusherSpot::read().empty()) show_chooser();
			else open(id);
		});
	}
	if (tiles_.size() % COLUMNS != 0) row->make<Spacer>();  // the last one is no wider than the others
	tiles_[0]->key_pressed.connect(*this, [this] {
		if (holds_todays_machine()) Lobby::open_game(*tree(), "pusher");
		else show_daily();
	});
}

void HomeScreen::open(const std::string& game) {
	Touches::cancel_all(*tree());  // nobody else is told from now on how fingers go on
	opening_ = true;
	tree()->back_quits = false;
	start([this, opened = Cabinets::of(game)]() -> Flow<> {
		const std::vector<std::string> pictures = opened.pictures && has_display() ? opened.pictures() : std::vector<std::string>();
		while (!Texture::load_all_ahead(pictures)) co_await next_frame();
		if (opened.fetch) co_await opened.fetch(*this);
		Lobby::open_game(*tree(), opened.game);
	});
}

// ---- What the services tell

void HomeScreen::listen_to_client() {
	client_->state_updated.connect(*this, [this] {
		update_linked();
		update_today();
	});
	client_->linked.connect(*this, [this] { update_linked(); });
	client_->unlinked.connect(*this, [this] {
		marquee_->set_line(Marquee::tagline(day_));  // what rivals did was another player's news
		update_linked();
	});
	client_->queue_changed.connect(*this, [this] { update_today(); });
	client_->restored.connect(*this, [this] { go_stale(); });
	client_->replaced.connect(*this, [this] { go_stale(); });
	client_->came_back.connect(*this, [this] {
		if (!linked() || Clock::msec() - refreshed_ < REFRESH_GAP) return;
		refreshed_ = Clock::msec();
		client_->refresh();
	});
	refreshed_ = Clock::msec() - REFRESH_GAP;

	if (std::exchange(client_->sync.healed, false)) later([this] { go_stale(); });
	if (!linked()) return;
	refreshed_ = Clock::msec();
	if (!settled_) client_->start();
}

void HomeScreen::watch_updater() {
	AutoUpdater* updater = Arcade::updater(*tree());
	if (!updater) return;
	updater->changed.connect(*this, [this] { updater_changed(); });
	marquee_->install.connect(*this, [updater = Ref<AutoUpdater>(updater)] {
		if (updater) updater->install_now();
	});
	updater_changed();
}

void HomeScreen::updater_changed() {
	AutoUpdater& updater = *Arcade::updater(*tree());
	if (updater.offers_install()) marquee_->offer_update(updater.target_label());
	else if (updater.state == AutoUpdater::INSTALLING) marquee_->tell_of_update(updater.status_text());
	else marquee_->withdraw_update();

	const std::string now = Text::filled("%d %d %d", int(updater.state), int(updater.offers_install()), updater.download_percent / 10);
	auto settings = pages_.find(SETTINGS);
	if (settings == pages_.end() || std::exchange(updater_told_, now) == now) return;
	static_cast<SettingsPage&>(*settings->second.page).rebuild();
}

// ---- What the sign says

// Whoever has something to tell keeps it until it has been read, or is true no more.
std::optional<Marquee::Message> HomeScreen::next_message() {
	if (!pages_.empty()) return {};
	AutoUpdater* updater = Arcade::updater(*tree());
	if (updater && !updater->news().empty()) return {{updater->news(), [updater] { updater->news_read(); }}};
	if (client_ && !client_->sync.untold.empty())
		return {{client_->sync.untold, [this] {
			if (client_) client_->sync.untold.clear();
		}}};
	Spot* spot = Spot::of(*tree());
	const std::string game = spot ? spot->waiting() : "";
	if (!game.empty()) return {{waiting_line(game), [spot] { spot->waiting_told(); }}};
	return rivals_news();
}

std::optional<Marquee::Message> HomeScreen::rivals_news() {
	if (!linked()) return {};
	const auto item = std::ranges::find_if(client_->news, [](const Value& news) { return news["kind"].text() == "beaten"; });
	if (item == client_->news.end()) return {};
	const std::string who = (*item)["by"].is_nothing() ? "?" : client_->name_of((*item)["by"]);
	return {{HomeToday::news_line(*item, Text::upper(who)), [this, key = (*item)["key"].text()] {
		if (client_) client_->mark_news_seen(key);
	}}};
}

// ---- What depends on the link

void HomeScreen::update_linked() {
	update_keys();
	update_daily_key();
	update_trophy();
}

void HomeScreen::update_keys() {
	struct Key {
		const char *name, *text, *color;
		bool there;
		std::function<void()> press;
	};
	std::vector<Key> keys = {
		{"Album", "ALBUM", HomeArt::STEEL, true, [this] { show_album(); }},
		{"Board", "BOARD", HomeArt::STEEL, linked(), [this] { show_board(); }},
		{"Duel", "DUEL", HomeArt::RED, linked() && !client_->is_guest(), [this] {
			if (OverPage* inbox = OverPage::named(*tree(), "DuelInbox")) inbox->open();
		}},
		{"Boards", "BOARDS", HomeArt::STEEL, PublicBoard::active(), [this] { show_boards(); }},
		{"Settings", "SETTINGS", HomeArt::STEEL, true, [this] { show_settings(); }},
	};
	std::erase_if(keys, [](const Key& key) { return !key.there; });
	if (std::ranges::equal(keys, keys_->children(), [](const Key& key, const auto& shown) { return key.name == shown->name(); })) return;

	// The longest word decides the size of all.
	double size = KEY_PX;
	for (const Key& key : keys) size = UiKit::fit(UiKit::display(), key.text, size, keys.size() == 4 ? 200 : 270);
	while (!keys_->children().empty()) keys_->children().back()->free_now();
	for (const Key& key : keys) {
		Button& button = keys_->add(HomeArt::key_button(key.text, KEY_H, key.color, size));
		button.set_name(key.name);
		button.set_share(1);
		button.pressed.connect(*this, key.press);
	}
}

void HomeScreen::update_daily_key() {
	const std::string status = linked() ? client_->daily_status() : "unknown";
	if (status == "open" || (status == "started" && holds_todays_machine())) tiles_[0]->set_key("DAILY MACHINE: OPEN", HomeArt::GOLD);
	else if (status == "played" || status == "waiting") tiles_[0]->set_key("DAILY MACHINE: PLAYED", HomeArt::STEEL);
	else if (status == "started") tiles_[0]->set_key("DAILY MACHINE: USED", HomeArt::STEEL);
	else tiles_[0]->set_key("", "");
}

// It was left in the middle, and is what the coin pusher goes on with.
bool HomeScreen::holds_todays_machine() const {
	const Opening next = Opening::next(client_.get());
	return !next.spot.empty() && !next.daily.empty() && client_ && next.daily["date"] == client_->state["daily"]["date"];
}

void HomeScreen::update_today() {
	const Map lines = HomeFigures::lines(client_.get());
	for (size_t i = 0; i < tiles_.size(); ++i) tiles_[i]->set_line(lines[Games::ALL[i].id].text());
}

// The app may have been left open past midnight. The house has another daily machine then, and on Mondays another cup.
void HomeScreen::begin_day() {
	day_ = Days::today();
	looks_ = LOOKS_A_DAY;
	marquee_->set_line(Marquee::tagline(day_));
	update_today();
	update_linked();
	if (linked()) client_->refresh();
}

// Nobody may be there to touch it. The house may be out of reach at midnight, or its day begin a little later. Who travels has
// another day than the house for hours.
void HomeScreen::look_at_clock() {
	if (day_ != Days::today()) return begin_day();
	const bool heard = linked() && client_->state_day == day_;
	if (linked() && (!heard || (client_->state["daily"]["date"].text() != day_ && looks_-- > 0))) client_->refresh();
}

// Of the week before, where the house hasn't been heard since, nobody knows how it ended.
static Map cup_now(const ArcadeClient& house) {
	const Map& cup = house.state["cup"].map();
	const bool over = house.state_day != Days::today() && Days::number(Days::today()) - Days::number(cup["start"].text()) >= 7;
	return over ? Map() : cup;
}

void HomeScreen::update_trophy() {
	if (trophy_) trophy_->free_now();
	std::unique_ptr<Trophy> trophy;
	if (linked()) {
		trophy = std::make_unique<Trophy>(cup_now(*client_), client_.get(), "The weekly cup will show up when Fenk answers.");
		trophy->pressed.connect(*this, [this] { show_past_weeks(); });
	} else {
		trophy = std::make_unique<Trophy>(Map(), nullptr, "", HomeFigures::totals());
		trophy->pressed.connect(*this, [this] {
			SettingsPage& page = show_settings();
			if (client_) page.open_link();
		});
		if (Store::on()) UiKit::mute(*trophy);
	}
	trophy_ = &column_->add(std::move(trophy), keys_->Node::place());
}

// What games without an end have reached, also before they knew of public boards.
void HomeScreen::post_bests() {
	BoardWiring::print_rules_once();
	if (!HomeFigures::preview_bests.empty()) return;
	const Map bests = HomeFigures::bests();
	for (const char* game : {"dig", "city"}) BoardWiring::post_best(*this, game, bests[game].whole(), false, false);
}

// ---- Motion

void HomeScreen::pose() {
	marquee_->pose(posed_);
	for (GameTile* tile : tiles_) tile->screen().pose(posed_);
}

void HomeScreen::move_on() {
	quiet_ += TICK;
	if (quiet_ <= SETTLE_AFTER && pages_.empty()) {
		posed_ += TICK;
		return pose();
	}
	std::exchange(moving_, nullptr)->stop();
	for (GameTile* tile : tiles_) tile->screen().rest();
}

void HomeScreen::wake() {
	quiet_ = 0;
	if (opening_ || !pages_.empty() || !column_ || tree()->paused()) return;
	if (std::exchange(stale_, false)) return Lobby::open_lobby(*tree());
	if (day_ != Days::today()) begin_day();
	if (!moving_) moving_ = every(TICK, [this] { move_on(); });
}

// While a page like a duel invite holds the floor still, this waits with it: a new floor would take the page away.
void HomeScreen::go_stale() {
	stale_ = true;
	after(0, [this] { wake(); });
}

bool HomeScreen::early_touch(const Touch& touch) {
	if (opening_) return true;
	if (touch.phase == Touch::PRESS) wake();
	return false;
}

// ---- Pages over it

template <class T>
T* HomeScreen::opened(PageKind kind) {
	auto open = pages_.find(kind);
	if (open == pages_.end()) return nullptr;
	if (!open->second.leaving) return static_cast<T*>(open->second.page.get());
	open->second.page->free_now();
	pages_.erase(open);
	return nullptr;
}

template <class T>
T& HomeScreen::open_page(PageKind kind, T& page, std::function<void()> back) {
	pages_[kind] = {Ref<Node>(page), std::move(back)};
	tree()->back_quits = false;
	return page;
}

// The gesture that closed the page doesn't leave the app as well.
void HomeScreen::close_page(PageKind kind) {
	auto open = pages_.find(kind);
	if (open == pages_.end()) return;
	if (open->second.page) open->second.page->free();
	pages_.erase(open);
	later([this] { tree()->back_quits = pages_.empty(); });
	wake();
}

void HomeScreen::notice(Notice notice) {
	if (notice == Notice::RESUMED || notice == Notice::FOCUS_IN) wake();
	if (notice != Notice::BACK || DuelGate::takes_back(*tree()) || pages_.empty()) return;
	auto back = pages_.begin()->second.back;
	back();
}

Chooser& HomeScreen::show_chooser() {
	if (Chooser* open = opened<Chooser>(CHOOSER)) return *open;
	Chooser& page = make<Chooser>(Games::find("pusher")->save);
	page.closed.connect(*this, [this] { close_page(CHOOSER); });
	return open_page(CHOOSER, page, [this] { close_page(CHOOSER); });
}

SettingsPage& HomeScreen::show_settings() {
	if (SettingsPage* open = opened<SettingsPage>(SETTINGS)) return *open;
	SettingsPage& page = make<SettingsPage>(client_.get(), Arcade::updater(*tree()));
	page.closed.connect(*this, [this] { close_page(SETTINGS); });
	page.link_changed.connect(*this, [this] { update_linked(); });
	return open_page(SETTINGS, page, [&page] { page.go_back(); });
}

void HomeScreen::show_past_weeks() {
	if (pages_.contains(PAST_WEEKS) || !linked()) return;
	auto close = [this] { close_page(PAST_WEEKS); };
	ColorBox& page = open_page(PAST_WEEKS, make<ColorBox>(BLACK, "PastWeeks"), close);
	page.fill();
	page.make<HomeArt::Backdrop>();
	page.make<HomeArt::Shade>();
	const SafeArea::Insets margins = SafeArea::page_insets(90, 60);
	Column& column = page.make<Column>(24);
	column.fill({SIDE, margins.top, SIDE, std::max(margins.bottom, HomeButton::reserve())});
	column.add(HomeArt::sign_title("PAST WEEKS"));
	Scroll& list = column.make<Scroll>();
	list.set_share(1);
	list.add(Trophy::past_weeks(client_->state["cup"].map(), client_.get()));
	page.add(HomeButton::create()).pressed.connect(*this, close);
}

HouseScreens& HomeScreen::open_host(PageKind kind, const std::string& name) {
	auto host = std::make_unique<HouseScreens>();
	host->set_name(name);
	host->opaque = true;
	host->home = [this, kind] { close_host(kind); };
	HouseScreens& made = add(std::move(host));
	return open_page(kind, made, [this, kind, &made] {
		if (!made.go_back()) close_host(kind);
	});
}

void HomeScreen::close_host(PageKind kind) {
	auto open = pages_.find(kind);
	if (open == pages_.end()) return;
	if (std::exchange(open->second.leaving, true)) return;
	Screens& host = static_cast<Screens&>(*open->second.page);
	host.close();
	host.after(HOST_FADES, [this, kind] { close_page(kind); });
}

Screens& HomeScreen::show_album() {
	if (Screens* open = opened<Screens>(ALBUM)) return *open;
	Screens& host = open_host(ALBUM, "AlbumBook");
	SaveData save(Games::find("pusher")->save);
	save.load_file();
	AlbumBook::show_on(host, &save, client_.get());
	return host;
}

void HomeScreen::show_service(void (HouseScreens::*show)(Screens::Action)) {
	if (!linked() || opened<Screens>(SERVICE)) return;
	HouseScreens& host = open_host(SERVICE, "HomePages");
	host.set_net(client_.get());
	host.daily_chosen.connect(*this, [this](const std::string& date, const Value& seed) {
		Arcade::pending_daily = {{"date", date}, {"seed", seed}};
		Lobby::open_game(*tree(), "pusher");
	});
	(host.*show)([this] { close_host(SERVICE); });
}

void HomeScreen::show_boards() {
	PublicBoard* boards = PublicBoard::for_tree(*tree());
	const bool free = std::ranges::all_of(pages_, [](const auto& open) { return open.second.leaving; });
	if (!boards || !free) return;
	CanvasLayer& layer = make<CanvasLayer>("PublicBoardLayer", BoardWiring::LAYER);
	PublicBoardsPage& page = layer.make<PublicBoardsPage>(boards);
	page.closed.connect(*this, [this] { close_page(BOARDS); });
	page.home.connect(*this, [this] { close_page(BOARDS); });
	open_page(BOARDS, layer, [&page] { page.go_back(); });
}
