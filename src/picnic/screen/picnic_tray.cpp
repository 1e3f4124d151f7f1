/*
 * Builds the tray and keeps it up to date: a line of text, then either the shop's keys or those
 * for the selected tower, then the keys for the next wave and the speed. The constructor makes
 * both middle rows once; refresh() compares a snapshot of the game with the last one and rewrites
 * texts, colours and visibility only if they differ. Presses leave as signals, and the game itself
 * is only read here. Keys that come up under a finger are dulled, and finger() reports refused
 * touches on them.
 */
#include "src/picnic/screen/picnic_tray.h"

#include "engine/base/text.h"
#include "engine/tree/tween.h"
#include "src/picnic/lawn/picnic_art.h"
#include "src/ui/new_keys.h"
#include "src/ui/home_art.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Text::filled;

static constexpr double INFO = 60, SHOP = 196, SEND = 130, GAP = 14, BETWEEN = 12;
static constexpr double UP = -PI / 2;
static const Color SHORT = Color::hex(0xff7a6b), SHORT_ON_GOLD = Color::hex(0xa3121f);

// ---- A face

TowerFace::TowerFace(Id kind, int level) : Control("Face"), kind_(kind), level_(level) { fill(); }

void TowerFace::show(Id kind, int level) {
	if (kind == kind_ && level == level_) return;
	kind_ = kind;
	level_ = level;
	redraw();
}

void TowerFace::set_price(int crumbs, const Color& color) {
	if (crumbs == price_ && color == color_) return;
	price_ = crumbs;
	color_ = color;
	redraw();
}

// A price pushes the tower up from the middle: on a face 196 high its centre goes from 98 to
// 84.28, and the price stands at 162. An empty kind, which the portrait has until a tower is
// selected, draws nothing.
void TowerFace::draw(Canvas& canvas) {
	if (kind_.empty()) return;
	const Vec2 size = this->size();
	PicnicArt::tower(canvas, kind_, {size.x / 2, size.y * (price_ > 0 ? 0.43 : 0.5)}, 0.62 * std::min(size.x, size.y), level_, UP);
	if (price_ > 0) canvas.text(Text::of(price_), {size.x / 2, size.y - 34}, {.size = 40, .color = color_}, Across::CENTER);
}

// ---- The tray

// It acts as the finger goes down, and turns to dull steel where there is nothing to do.
static Button& add_key(Row& row, const char* text, double height, const char* color, double size) {
	Button& key = row.add(HomeArt::key_button(text, height, color, size));
	key.set_acts_on_press(true);
	key.set_ground(Button::DISABLED, HomeArt::key(HomeArt::STEEL, 0.7));
	key.set_text_color(Button::DISABLED, CREAM_DIM);
	return key;
}

PicnicTray::PicnicTray() : Control("Tray") {
	set_touch_manner(TouchManner::TAKES);
	column_ = &make<Column>();
	Column& column = *column_;
	column.fill();
	Row& line = column.make<Row>(BETWEEN);
	line.set_least({0, INFO});
	info_ = &line.add(label("", 34, CREAM, body(600)));
	info_->set_share(1);
	info_->set_cut(Label::ELLIPSIS);
	gain_ = &line.add(label("", 34, GOLD, body(600)));

	shop_ = &column.make<Row>(BETWEEN, "Shop");
	for (const Id kind : PicnicGame::TOWER_ORDER) {
		Button& key = shop_->add(HomeArt::key_button("", SHOP, HomeArt::STEEL));
		key.set_name("Shop_" + kind.text());
		key.set_share(1);
		key.set_touch_manner(TouchManner::PASSES);
		key.touched.connect(*this, [this, kind](const Finger& finger) { shop(kind, finger); });
		places_.push_back({kind, &key, &key.make<TowerFace>(kind)});
	}

	care_ = &column.make<Row>(BETWEEN, "Care");
	Panel& frame = care_->make<Panel>(HomeArt::plate(0));
	frame.set_least({SHOP, SHOP});
	portrait_ = &frame.make<TowerFace>(Id());
	level_up_ = &add_key(*care_, "LEVEL UP", SHOP, HomeArt::GOLD, 46);
	level_up_->set_share(1.5);
	sell_ = &add_key(*care_, "SELL", SHOP, HomeArt::STEEL, 42);
	sell_->set_share(1);
	sell_->set_touch_manner(TouchManner::PASSES);

	column.make<Spacer>(Vec2(0, GAP)).set_share(0);
	Row& foot = column.make<Row>(BETWEEN);
	send_ = &add_key(foot, "SEND WAVE 1", SEND, HomeArt::RED, 56);
	send_->set_share(1);
	send_->set_text_color(Button::DISABLED, CREAM);
	send_->set_touch_manner(TouchManner::PASSES);
	speed_ = &add_key(foot, "x1", SEND, HomeArt::STEEL, 50);
	speed_->set_least({190, SEND});

	level_up_->pressed.connect(*this, [this] { level_up(); });
	sell_->pressed.connect(*this, [this] { sell(); });
	send_->pressed.connect(*this, [this] { send(); });
	speed_->pressed.connect(*this, [this] { speed(); });
}

void PicnicTray::rise() {
	tween()->run(0.28, [this](double u) { column_->set_position({0, (1 - u) * HEIGHT}); }, Ease::CUBIC_OUT);
}

void PicnicTray::refresh(const PicnicGame& game, const PicnicField& field, Id picked) {
	const int tower = game.tower_at(field.selected), level = tower < 0 ? 0 : game.towers[tower].level;
	const int to_go = static_cast<int>(game.bugs.size() + game.queue.size());
	const Shown now{game.state, game.wave, to_go, field.paused, game.crumbs, field.selected, tower, level, picked, field.drag_kind};
	// shown_ starts empty and so equals no snapshot, which makes the first call fill everything
	// in. Whatever the texts below depend on has to be a field of Shown, or a change in it would
	// not reach the screen.
	if (now == shown_) return;
	shown_ = now;

	send_->set_text(send_text(now));
	send_->set_enabled(game.state == PicnicGame::BUILD);
	send_->set_text_color(Button::DISABLED, field.paused ? GOLD : CREAM);
	shop_->set_visible(tower < 0);
	gain_->set_visible(tower >= 0 && level < PicnicGame::MAX_LEVEL);
	info_->set_align(tower < 0 ? Across::CENTER : Across::LEFT);
	// This has to come before care_ is made visible, as it asks whether the row was hidden until
	// now. Going straight from one tower to another doesn't dull SELL again.
	if (tower >= 0 && !care_->visible()) arm_sale();
	care_->set_visible(tower >= 0);
	if (tower < 0) show_shop(now);
	else show_tower(game, tower);
}

// SEND is enabled only in BUILD, so while a wave is held the touch on it is caught here by its
// rectangle. That case is tried first; otherwise a touch that NewKeys refuses on SELL or on a shop
// key is passed on as refused.
void PicnicTray::finger(const Finger& finger) {
	const bool tells_to_go = shown_ && shown_->state == PicnicGame::WAVE && shown_->held;
	if (finger.phase == Touch::PRESS && tells_to_go && send_->page_rect().holds(finger.on_page)) go_on();
	else if (NewKeys::refuses(*sell_, finger) || std::ranges::any_of(places_, [&](const Place& place) { return NewKeys::refuses(*place.key, finger); }))
		refused();
}

// It comes up where the shop was.
void PicnicTray::arm_sale() {
	// A tween from an earlier selection may still be at work on the same key, so it is stopped
	// before a new one starts.
	if (arming_) arming_->stop();
	arming_ = NewKeys::dull(*sell_);
}

void PicnicTray::sold() {
	static constexpr Color DIM{0.55, 0.55, 0.6};
	for (const Place& place : places_) {
		// Only shop keys that lie where SELL lies are dimmed; the others keep their look and can
		// be used at once.
		if (!place.key->page_rect().meets(sell_->page_rect())) continue;
		place.key->set_tint(DIM);
		NewKeys::dull(*place.key)->call([key = place.key] { key->set_tint(WHITE); });
	}
}

std::string PicnicTray::send_text(const Shown& now) {
	if (now.state != PicnicGame::WAVE) return filled("SEND WAVE %d", now.wave + 1);
	return now.held ? "HELD: TAP GO" : filled("%d TO GO", now.to_go);
}

// With a price of 50 and 35 crumbs, lacks is 15 and the line says so; at 0 or less the tower can
// be paid for. The blurb shows only while nothing is dragged and no cell is selected. picked has
// to be a kind that tower_kind() knows, as its result is dereferenced.
void PicnicTray::show_shop(const Shown& now) {
	const PicnicGame::TowerKind& kind = *PicnicGame::tower_kind(now.picked);
	const std::string name = std::string(kind.name) + ": ";
	const int64_t lacks = PicnicGame::build_cost(now.picked) - now.crumbs;
	if (now.dragged.empty() && now.selected == PicnicField::NONE) info_->set_text(name + kind.blurb);
	else if (lacks > 0) info_->set_text(name + filled("%d %s short", lacks, Text::word_for(lacks, "crumbs")));
	else info_->set_text(name + (now.dragged.empty() ? "tap again to set it down" : "let go on the grass to set it down"));
	for (const Place& place : places_) {
		const bool is_picked = place.kind == now.picked, is_short = now.crumbs < PicnicGame::build_cost(place.kind);
		HomeArt::dress(*place.key, HomeArt::key(is_picked ? HomeArt::GOLD : HomeArt::STEEL));
		place.face->set_price(PicnicGame::build_cost(place.kind), is_short ? (is_picked ? SHORT_ON_GOLD : SHORT) : is_picked ? INK : CREAM);
	}
}

// What the next level brings.
static std::string gain_of(const PicnicGame::Tower& now) {
	using Kind = PicnicGame::TowerKind;
	PicnicGame::Tower next = now;
	++next.level;
	// How many times as large a stat is one level up. Damage is compared as hit divided by every:
	// 1.5 times the hit at 0.9 of every gives 1.5 / 0.9 - 1, shown as +67%. A tower that slows has
	// a factor that shrinks instead, so 0.8 of the old one reads as 20% slower.
	const auto growth = [&](PicnicGame::Levels Kind::*what) { return PicnicGame::stat(next, what) / PicnicGame::stat(now, what); };
	const auto percent = [](double share) { return std::to_string(std::lround(100 * share)) + "%"; };
	const std::string does = PicnicGame::stat(now, &Kind::slow) > 0 ? "bugs " + percent(1 - growth(&Kind::slow)) + " slower"
	                                                                : "+" + percent(growth(&Kind::hit) / growth(&Kind::every) - 1) + " damage";
	return filled("Level %d: ", next.level) + does + ", +" + percent(growth(&Kind::reach) - 1) + " reach";
}

void PicnicTray::show_tower(const PicnicGame& game, int tower) {
	const PicnicGame::Tower& one = game.towers[tower];
	// A cost of 0 stands for the top level: the key is disabled and gain_ keeps its old text,
	// which refresh() hides at MAX_LEVEL.
	const int cost = game.upgrade_cost(tower);
	info_->set_text(filled("%s, LEVEL %d", PicnicGame::tower_kind(one.kind)->name, one.level));
	if (cost > 0) gain_->set_text(gain_of(one));
	portrait_->show(one.kind, one.level);
	level_up_->set_text(cost == 0 ? "TOP LEVEL" : filled("LEVEL UP  %d", cost));
	level_up_->set_enabled(cost > 0 && game.crumbs >= cost);
	sell_->set_text(filled("SELL  +%d", game.sell_value(tower)));
}
