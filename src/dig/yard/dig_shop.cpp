#include "src/dig/yard/dig_shop.h"

#include "engine/base/text.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "engine/ui/picture_box.h"
#include "src/dig/art/dig_art.h"
#include "src/dig/hud/gauges.h"
#include "src/dig/yard/catalogue.h"
#include "src/dig/yard/claims_end.h"
#include "src/dig/yard/find_sheet.h"
#include "src/dig/yard/garage.h"
#include "src/dig/yard/museum.h"
#include "src/dig/yard/service_key.h"
#include "src/dig/yard/survey.h"
#include "src/dig/yard/yard_card.h"
#include "src/dig/yard/yard_list.h"
#include "src/dig/yard/yard_words.h"
#include "src/ui/home_art.h"
#include "src/ui/rolling_number.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled;
using YardWords::money;

static constexpr std::array<const char*, 7> TAB_NAMES = {"RIG", "GADGETS", "SUPPLIES", "JOBS", "MUSEUM", "MARKS", "GARAGE"};
static_assert(TAB_NAMES.size() == DigShop::TABS);
static constexpr double WIDTH = Page::WIDTH - 2 * DigShop::SIDE, FOOT = 16;

// ---- Building

// The board over the counter.
static std::unique_ptr<Label> shop_sign(const std::string& text) {
	auto made = HomeArt::title(text, 50, 760, Color(0.12, 0.05, 0.02, 0.9));
	made->set_least({0, 124});
	made->set_ground(Ground(Sides(0, 14, 0, 0), [](Canvas& canvas, const Rect& r) {
		canvas.picture(DigArt::look("sign"), {r.position - Vec2(8, 0), r.size + Vec2(16, 0)});
	}));
	return made;
}

DigShop::DigShop(const Yard& yard, double top, double bottom) : Control("DigShop"), yard_(yard) {
	foot_ = bottom + FOOT;
	fill();
	make<ColorBox>(Color(0.02, 0.02, 0.05, 0.9), "Dim").fill();
	PictureBox& wall = make<PictureBox>(DigArt::museum_wall(), PictureBox::COVERS, "Wall");
	wall.fill({0, top, 0, 0});
	wall.set_alpha(0.4);
	wall_ = &wall;

	// The cards over the page are made first, because it leads to them.
	const double card_top = std::max(0.1 * Page::size().y, top);
	auto claims = std::make_unique<ClaimsEnd>(yard, card_top);
	claims_ = claims.get();
	Column& page = make<Column>(12);
	page_ = &page;
	page.fill({SIDE, top, SIDE, bottom + FOOT});
	page.add(shop_sign("TOPSIDE SUPPLY"));
	board_ = &page.make<Chalkboard>(yard);
	build_head(page);
	build_counter(page);
	build_tabs(page);
	build_foot(page);

	burst_ = &make<DigWidgets::Burst>();
	sheet_ = &make<FindSheet>(yard);
	sheet_->opened_geode.connect(*this, [this] { settle(); });
	add(std::move(claims));
	sign_ = &make<SurveySign>(yard, card_top);
	board_->sign_pressed.connect(*this, [this] { show_survey(); });
	set_visible(false);
}

void DigShop::build_head(Column& page) {
	BoxStyle face = glass(22, 16);
	face.margins.top = 12;
	face.margins.bottom = 8;
	Column& head = page.make<Panel>(face).make<Column>(4);
	sale_ = &head.add(prose("", 32, CREAM, 600, Across::LEFT));
	sale_->set_name("Sale");
	Column& till = head.make<Column>(-4);  // tall figures have room above them
	till.make<ColorBox>(CREAM.with_alpha(0.2)).set_least({0, 2});
	Row& cash = till.make<Row>();
	cash.add(label("CASH", 30, CREAM_DIM, display(), Across::LEFT)).set_share(1);
	money_ = &cash.add(RollingNumber::create(56, GOLD, Across::RIGHT));
	money_->set_name("Money");
	money_->set_form(money);
	money_->set_value(yard_.game.money);
	house_ = &head.add(prose("", 26, CYAN));
	house_->set_visible(false);
	claim_ = &head.add(prose("", 26, CREAM_DIM));
}

void DigShop::build_counter(Column& page) {
	take_ = &page.make<TakePanel>(yard_, WIDTH);

	Panel& geodes = page.make<Panel>(glass(22, 10), "Geodes");
	geode_row_ = &geodes;
	Row& row = geodes.make<Row>(16);
	row.make<PictureBox>(DigArt::find_texture(DigData::GEODE)).set_least({84, 84});
	geodes_ = &row.add(prose("", 32, CREAM, 600, Across::LEFT));
	geodes_->set_share(1);
	Button& crack = row.add(button("CRACK", 96, GOLD, 38));
	squeeze(crack, {200, 92});
	crack.set_fit(Fit::FILL, Fit::CENTER);
	crack.pressed.connect(*this, [this] { sheet_->crack(); });

	claim_row_ = &page.make<ClaimRow>(yard_, *claims_);

	Row& service = page.make<Row>(12);
	fuel_ = &service.make<ServiceKey>("Fuel", DigWidgets::Gauges::FUEL_COL);
	hull_ = &service.make<ServiceKey>("Hull", DigWidgets::Gauges::HULL_COL);
	fuel_->pressed.connect(*this, [this] { serve(true); });
	hull_->pressed.connect(*this, [this] { serve(false); });
}

void DigShop::build_tabs(Column& page) {
	constexpr double GAP = 6;
	Row& strip = page.make<Row>(GAP);
	const double width = std::floor((WIDTH - (TAB_NAMES.size() - 1) * GAP) / TAB_NAMES.size());
	for (int i = 0; i < int(TAB_NAMES.size()); ++i) {
		Button& key = strip.add(button(TAB_NAMES[i], 96, NIGHT, 22));
		key.set_share(1);
		squeeze(key, {width, 96});
		key.pressed.connect(*this, [this, i] { select_tab(i); });
		keys_.push_back(&key);
	}

	list_ = &page.make<YardList>();
	Column& pages = list_->pages();
	MuseumTab* museum;
	tabs_ = {&pages.make<RigTab>(yard_), &pages.make<GadgetsTab>(yard_), &pages.make<SuppliesTab>(yard_), &pages.make<JobsTab>(yard_),
		museum = &pages.make<MuseumTab>(yard_, WIDTH - YardList::BESIDE), &pages.make<MarksTab>(yard_), &pages.make<GarageTab>(yard_)};
	for (YardTab* tab : tabs_) {
		tab->acted.connect(*this, [this] { settle(); });
		tab->bought.connect(*this, [this](const Control& key) { burst_->go(from_page(key.page_rect().center()), GOLD); });
	}
	museum->relic_tapped.connect(*this, [this](int relic) { sheet_->show_relic(relic); });
	show_tab(RIG);
}

void DigShop::build_foot(Column& page) {
	ride_ = &page.add(button("", 100, TEAL, 34));
	ride_->pressed.connect(*this, [this] {
		yard_.feel("tap");
		yard_.keeper.ride_down();
	});
	Row& foot = page.make<Row>(12);
	foot.add(sound_toggle(250, 38));
	Button& start_over = foot.add(button("START\nOVER", 100, NIGHT, 26));
	squeeze(start_over, {190, 100});
	UiFeel::add(start_over).pressed.connect(*this, [this] { yard_.keeper.ask_start_over(); });
	Button& dig = foot.add(button("DIG", 100, GOLD, 56));
	squeeze(dig, {0, 100});
	dig.set_share(1);
	dig.pressed.connect(*this, [this] {
		yard_.feel("tap");
		yard_.keeper.dig_again();
	});
}

// ---- Opening and closing

void DigShop::open(const YardSale& sale) {
	sale_->set_text(headline(sale));
	sign_->close();
	sheet_->close();
	show_tab(RIG);
	set_visible(true);
	show_take(sale);
	refresh();
	make_room();
	claims_->yard_opened();
}

void DigShop::close() {
	set_visible(false);
	claims_->close();
	sign_->close();
	sheet_->close();
	take_->cut_short();
}

std::string DigShop::headline(const YardSale& sale) const {
	const DigMine& game = yard_.game;
	if (sale.sold && sale.count > 0) return YardWords::sold(sale.count, sale.value);
	if (sale.sold && game.trips != told_trip_) return std::string(yard_.keeper.quip("empty"));
	if (sale.towed && game.lost_count > 0) return YardWords::towed(game.tow_fee);
	return game.plug_out ? "THE PLUG IS OUT. This claim is finished." : std::string(yard_.keeper.quip("topside"));
}

// Close shaves and rushes were paid below; they are told once, with the trip's sale.
void DigShop::show_take(const YardSale& sale) {
	const DigMine& game = yard_.game;
	if (!sale.sold || std::exchange(told_trip_, game.trips) == game.trips) return take_->show(sale);
	take_->show(sale, YardWords::shaves_line(game.trip_shaves, game.trip_shave_pay), YardWords::rush_line(game.rush_paid, sale.rush));
}

// On a low phone a long take scrolls, so that all keys stay on the page, and some cards beside them.
void DigShop::make_room() {
	constexpr double CARDS = 3 * YardCard::HEIGHT;
	Layout::settle(*this);
	const double over = page_->rect().end().y - (size().y - foot_), missing = CARDS - list_->size().y;
	take_->shorten(std::max(0.0, over), std::max(0.0, missing));
}

void DigShop::show_survey() {
	sign_->refresh();
	yard_.feel("tap");
	sign_->open();
}

bool DigShop::back() {
	if (claims_->back() || sign_->close() || sheet_->close()) return true;
	if (tab_ == RIG) return false;
	select_tab(RIG);
	return true;
}

void DigShop::set_house(const std::string& line) {
	house_->set_text(line);
	house_->set_visible(!line.empty());
}

// ---- Tabs

void DigShop::show_tab(int tab) {
	tab_ = std::clamp(tab, 0, int(tabs_.size()) - 1);
	for (int i = 0; i < int(tabs_.size()); ++i) {
		tabs_[i]->set_visible(i == tab_);
		const char* color = i == tab_ ? HomeArt::GOLD : HomeArt::STEEL;
		HomeArt::Box face = HomeArt::key(color);
		face.margins.left = face.margins.right = 3;
		HomeArt::paint(*keys_[i], face);
		const double size = keys_[i]->style().size;
		keys_[i]->set_style(HomeArt::key_text(color, size));
	}
	list_->to_top();
	wall_->set_visible(tab_ == FINDS);
}

void DigShop::select_tab(int tab) {
	show_tab(tab);
	tabs_[tab_]->refresh();
	if (is_open()) yard_.feel("tap", "key");
}

// ---- What the game is now

void DigShop::refresh() {
	const DigMine& game = yard_.game;
	if (is_open() && game.washed_up()) yard_.keeper.washed_up();
	money_->set_value(game.money);
	const auto pays = [&game](int64_t cost) { return cost > 0 && (game.money > 0 || game.on_house()); };
	const int64_t fill = game.refuel_cost(), mend = game.repair_cost();
	fuel_->show(game.fuel, game.tank(), " L", YardWords::offer(game, fill, "FULL", "FILL"), pays(fill));
	hull_->show(game.hull, game.max_hull(), "", YardWords::offer(game, mend, "SOUND", "REPAIR"), pays(mend));

	geode_row_->set_visible(game.geodes > 0);
	geodes_->set_text(filled("%s on the counter. Crack %s open.", Text::counted(game.geodes, "GEODES"), game.geodes == 1 ? "it" : "one"));
	claim_row_->refresh();
	board_->refresh();
	if (sign_->is_open()) sign_->refresh();
	claim_->set_text(YardWords::claim_line(game));
	claim_->set_visible(!claim_->text().empty());
	ride_->set_visible(game.can_ride_to_beacon());
	ride_->set_text(filled("RIDE DOWN TO THE BEACON  ·  %d M", game.beacon.y * DigData::METRES));
	tabs_[tab_]->refresh();
}

// ---- The counter

// A handout mends both, whichever was asked for.
void DigShop::serve(bool fuel) {
	DigCounter& counter = yard_.counter;
	if (counter.take_handout()) {
		sale_->set_text(YardWords::handout(yard_.game.handouts));
		yard_.feel("fuel", "tap");
	} else if (fuel && counter.refuel() > 0) {
		yard_.feel("fuel", "tap");
	} else if (!fuel && counter.repair() > 0) {
		yard_.feel("buy", "tap", 0.8);
	}
	settle();
}

void DigShop::settle() {
	refresh();
	Layout::settle(*this);  // a card's lines may have grown, and this frame shows them
	yard_.keeper.keep();
}
