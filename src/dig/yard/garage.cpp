#include "src/dig/yard/garage.h"

#include "engine/base/text.h"
#include "src/dig/yard/yard_words.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Dig = DigData;

static constexpr double WIDE = 144, TILE_H = 150, KEY_H = 60;
static constexpr Color PLATE{0.09, 0.1, 0.19};

// ---- Building

GarageTab::GarageTab(const Yard& yard) : YardTab(yard, "Garage") {
	stand_ = &make<RigStand>(yard);
	add(prose("Paint opens as the rig reaches deeper layers. A hood ornament opens for each whole relic set. Horns cost cash, once. Tap a horn to "
			  "hear it.", 28, CREAM_DIM));
	FlowRow& paints = add_rack("PAINT");
	for (int i = 0; i < int(Dig::PAINTS.size()); ++i)
		paints_.push_back(add_swatch(paints, GarageFace::PAINT, i, Dig::PAINTS[i].name, [this, i] {
			DigRecord::Look look = yard_.game.look;
			look.paint = i;
			wear(look);
		}));
	FlowRow& ornaments = add_rack("ORNAMENT");
	for (int i = -1; i < int(Dig::ORNAMENTS.size()); ++i)
		ornaments_.push_back(add_swatch(ornaments, i < 0 ? GarageFace::NONE : GarageFace::ORNAMENT, i,
			i < 0 ? "None" : Dig::ORNAMENTS[i].name, [this, i] {
			DigRecord::Look look = yard_.game.look;
			look.ornament = i;
			wear(look);
		}));
	FlowRow& horns = add_rack("HORN");
	for (int i = 0; i < int(Dig::HORNS.size()); ++i)
		horns_.push_back(add_swatch(horns, GarageFace::HORN, i, Dig::HORNS[i].name, [this, i] { horn_tapped(i); }));
}

FlowRow& GarageTab::add_rack(const char* title) {
	Column& column = make<Panel>(glass(22, 18)).make<Column>(10);
	column.add(label(title, 34, GOLD, display(), Across::LEFT));
	return column.make<FlowRow>(Vec2(14, 16), Fit::START);
}

GarageTab::Swatch GarageTab::add_swatch(FlowRow& rack, GarageFace::Kind kind, int i, std::string_view name, std::function<void()> tapped) {
	Column& column = rack.make<Column>(4);
	column.set_least({WIDE, 0});
	static constexpr const char* RACKS[] = {"Paint%d", "Ornament%d", "Horn%d", "", "Ornament%d"};
	static_assert(std::size(RACKS) == GarageFace::KINDS);
	const std::string id = Text::filled(RACKS[kind], i);
	Button& tile = column.make<Button>("", TextStyle{}, id);
	tile.set_least({WIDE, TILE_H});
	const BoxStyle rest{.fill = PLATE, .gloss = 0.25, .border = 3, .border_color = CREAM.with_alpha(0.18), .radius = 18};
	BoxStyle held = rest;
	held.border_color = GOLD;
	held.fill = PLATE.darkened(0.3);
	tile.set_ground(rest);
	tile.set_ground(Button::PRESSED, held);
	tile.pressed.connect(*this, std::move(tapped));
	Swatch swatch{i, &tile.make<GarageFace>(kind, i)};

	Label& caption = column.add(prose(std::string(name), 24, CREAM, 600));
	caption.set_wrap(true, 2);
	caption.set_line_spacing(-4);
	if (kind != GarageFace::HORN) {
		caption.set_least({0, 56});
		swatch.state = &column.add(prose("", 22, CREAM_DIM));
		return swatch;
	}
	swatch.key = &column.add(button("", KEY_H, GOLD, 22));
	swatch.key->set_name(id + "Key");
	swatch.key->pressed.connect(*this, [this, i] { horn_key(i); });
	return swatch;
}

// ---- What is open

void GarageTab::show(const Swatch& swatch, bool open, bool fitted, const std::string& hint) {
	swatch.face->show(fitted, !open);
	swatch.state->set_text(!open ? hint : fitted ? "FITTED" : "FIT");
	swatch.state->set_color(!open ? CREAM_DIM : fitted ? GOLD : CREAM);
}

void GarageTab::refresh() {
	const DigMine& game = yard_.game;
	stand_->redraw();
	for (const Swatch& paint : paints_) {
		const std::string_view layer = Dig::STRATA[Dig::PAINTS[paint.i].layer].name;
		show(paint, game.paint_open(paint.i), game.look.paint == paint.i, Text::filled("Reach %s", layer));
	}
	for (const Swatch& ornament : ornaments_) {
		const bool none = ornament.i < 0;
		show(ornament, none || game.ornament_open(ornament.i), game.look.ornament == ornament.i,
			none ? "" : Text::filled("Finish %s", Dig::SETS[Dig::ORNAMENTS[ornament.i].set].name));
	}
	for (const Swatch& horn : horns_) {
		const bool fitted = game.look.horn == horn.i, owned = game.horn_owned(horn.i);
		horn.face->show(fitted);
		horn.key->set_text(fitted ? "FITTED" : owned ? "FIT" : "BUY " + YardWords::money(Dig::HORNS[horn.i].price));
		horn.key->set_font_size(fit(display(), horn.key->text(), 22, WIDE - 12));
		horn.key->set_enabled(!fitted && (owned || yard_.counter.can_buy_horn(horn.i)));
		squeeze(*horn.key, {WIDE, KEY_H});
	}
}

// ---- Trying things on

void GarageTab::wear(const DigRecord::Look& look) {
	if (yard_.counter.set_look(look)) {
		yard_.feel("tap", "key");
		stand_->bounce();
	} else {
		yard_.feel("deny");
	}
	acted();
}

void GarageTab::honk(int i) { yard_.feel("horn" + Text::of(i)); }

// Anybody may hear it, but only who owns it drives off with it.
void GarageTab::horn_tapped(int i) {
	DigRecord::Look look = yard_.game.look;
	look.horn = i;
	yard_.counter.set_look(look);
	honk(i);
	yard_.buzz("tap");
	acted();
}

void GarageTab::horn_key(int i) {
	if (yard_.game.horn_owned(i)) return horn_tapped(i);
	if (yard_.counter.buy_horn(i)) {
		yard_.feel("buy", "upgrade");
		honk(i);
		bought(*horns_[i].key);
	} else {
		yard_.feel("deny");
	}
	acted();
}
