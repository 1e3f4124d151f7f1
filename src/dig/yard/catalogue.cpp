#include "src/dig/yard/catalogue.h"

#include "engine/base/text.h"
#include "src/dig/art/dig_art.h"
#include "src/dig/yard/garage_face.h"
#include "src/dig/yard/yard_words.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using Dig = DigData;
using Text::filled;
using YardWords::money;

static constexpr const char* DRILL_FIRST = "DRILL\nFIRST";

YardCard& CardTab::add_card(std::string_view title, TextureRef picture, std::string_view line) {
	YardCard& card = make<YardCard>(std::string(title), Text::filled("%s%d", name(), cards_.size()));
	if (picture) card.set_picture(std::move(picture));
	card.next->set_text(std::string(line));
	cards_.push_back(&card);
	return card;
}

void CardTab::answer(YardCard& card, bool bought, const Feel& feel) {
	if (bought) {
		if (feel.sound) yard_.feel(feel.sound, "", feel.pitch);
		yard_.buzz(feel.buzz);
		card.flash();
		this->bought(*card.buy);
	} else {
		yard_.feel("deny");
	}
	acted();
}

// ---- The rig

RigTab::RigTab(const Yard& yard) : CardTab(yard, "Rig") {
	shown_.fill(-1);
	for (int i = 0; i < Dig::LINES; ++i) {
		YardCard& card = add_card(Dig::LINE_NAMES[i]);
		card.pips->set_visible(true);
		card.buy->pressed.connect(*this, [this, i] { buy(Dig::Line(i)); });
	}
}

void RigTab::refresh() {
	for (int i = 0; i < Dig::LINES; ++i) show_line(Dig::Line(i));
}

void RigTab::show_line(Dig::Line line) {
	const DigMine& game = yard_.game;
	YardCard& card = *cards_[int(line)];
	const int tier = game.tier(line);
	if (std::exchange(shown_[int(line)], tier) != tier) {
		card.set_picture(DigArt::part_texture(line, tier));
		card.pips->set_tier(tier);
		card.now->set_text(filled("%s  ·  %s", Dig::tier_name(line, tier), YardWords::effect(line, tier)));
	}
	if (tier == Dig::TOP_TIER) {
		card.next->set_text(std::string(YardWords::maxed(line)));
		return card.set_key("MAXED", false);
	}
	const std::string next = filled("NEXT  %s: %s", Dig::tier_name(line, tier + 1), YardWords::effect(line, tier + 1));
	if (game.locked(line)) {
		card.next->set_text(next + filled("\nThe yard fits it after %s.", YardWords::the_drill(tier + 1)));
		return card.set_key(DRILL_FIRST, false);
	}
	card.next->set_text(next);
	card.set_key("UPGRADE\n" + money(game.next_price(line)), yard_.counter.can_buy(line));
}

void RigTab::buy(Dig::Line line) {
	YardCard& card = *cards_[int(line)];
	const bool bought = yard_.counter.buy(line);
	if (bought) card.pips->pop();
	answer(card, bought, {"buy", "upgrade"});
}

// ---- Gadgets and supplies

GadgetsTab::GadgetsTab(const Yard& yard) : CardTab(yard, "Gadgets") {
	for (int i = 0; i < int(Dig::GADGETS.size()); ++i) {
		const Dig::Gadget& gadget = Dig::GADGETS[i];
		YardCard& card = add_card(gadget.name, DigArt::gadget_texture(gadget.id), gadget.line);
		card.buy->pressed.connect(*this, [this, i, &card] { answer(card, yard_.counter.buy_gadget(DigRecord::Gadget(i)), {"buy", "upgrade"}); });
	}
}

void GadgetsTab::refresh() {
	for (int i = 0; i < int(cards_.size()); ++i) {
		const Dig::Gadget& gadget = Dig::GADGETS[i];
		YardCard& card = *cards_[i];
		if (yard_.game.has_gadget(DigRecord::Gadget(i))) {
			card.now->set_text("FITTED");
			card.set_key("FITTED", false);
		} else if (yard_.game.tier(Dig::Line::DRILL) < gadget.need) {
			card.now->set_text(filled("Needs %s drill first", YardWords::the_drill(gadget.need)));
			card.set_key(DRILL_FIRST, false);
		} else {
			card.now->set_text(money(gadget.price) + ", fitted once, kept for good");
			card.set_key("FIT\n" + money(gadget.price), yard_.counter.can_buy_gadget(DigRecord::Gadget(i)));
		}
	}
}

SuppliesTab::SuppliesTab(const Yard& yard) : CardTab(yard, "Supplies") {
	for (int i = 0; i < int(Dig::ITEMS.size()); ++i) {
		const Dig::Item& item = Dig::ITEMS[i];
		YardCard& card = add_card(item.name, DigArt::item_texture(item.id), item.line);
		card.buy->pressed.connect(*this, [this, i, &card] { answer(card, yard_.counter.buy_item(DigRecord::Item(i)), {"buy", "tap", 1.2}); });
	}
}

void SuppliesTab::refresh() {
	for (int i = 0; i < int(cards_.size()); ++i) {
		const int held = yard_.game.items[i], most = Dig::ITEMS[i].max;
		cards_[i]->now->set_text(filled("Carrying %d of %d", held, most));
		if (held >= most) cards_[i]->set_key("FULL", false);
		else cards_[i]->set_key("BUY\n" + money(Dig::ITEMS[i].price), yard_.counter.can_buy_item(DigRecord::Item(i)));
	}
}

// ---- Jobs

static TextureRef job_picture(const DigRecord::Job& job) {
	static const int DIAMOND = Dig::mineral_index("diamond"), GOLD_ORE = Dig::mineral_index("gold");
	switch (job.kind) {
	case DigRecord::JobKind::HAUL: return DigArt::find_texture(job.target);
	case DigRecord::JobKind::GEODE: return DigArt::find_texture(Dig::GEODE);
	case DigRecord::JobKind::FLAWLESS: return DigArt::find_texture(DIAMOND | Dig::FLAWLESS, true);
	case DigRecord::JobKind::RELIC: return DigArt::find_texture(Dig::RELIC_BASE);
	case DigRecord::JobKind::REACH: return DigArt::layer_banner(job.target);
	default: return DigArt::find_texture(GOLD_ORE);
	}
}

JobsTab::JobsTab(const Yard& yard) : CardTab(yard, "Jobs") {
	add(prose("Three jobs are always posted. Each pays its bonus as you bring it in.", 30, CREAM_DIM));
	for (int i = 0; i < Dig::JOBS_POSTED; ++i) {
		YardCard& card = add_card(filled("JOB %d", i + 1), nullptr, "Pays when you bring it in.");
		card.now->set_text("~");
	}
}

void JobsTab::refresh() {
	for (int i = 0; i < int(cards_.size()); ++i) {
		const DigRecord::Job& job = yard_.game.jobs[i];
		const std::string text = job.text.empty() ? "Nothing posted" : job.text;
		cards_[i]->set_badge("+" + money(job.bonus));
		if (text == cards_[i]->now->text()) continue;
		cards_[i]->now->set_text(text);
		cards_[i]->set_picture(job_picture(job));
	}
}

// ---- Marks

MarksTab::MarksTab(const Yard& yard) : CardTab(yard, "Marks") {
	Column& head = make<Panel>(glass(22, 18)).make<Column>(6);
	deeds_ = &lit(head.add(label("", 40, GOLD)));
	head.add(prose("Deeds come from trading the rig in at a Plug. A Mark is bought once and stays for good, through every trade.", 28, CREAM_DIM));
	for (int i = 0; i < int(Dig::MARKS.size()); ++i) {
		YardCard& card = add_card(Dig::MARKS[i].name, nullptr, Dig::MARKS[i].line);
		badges_.push_back(&card.well().make<GarageFace>(GarageFace::BADGE, i));
		// The sound comes with the rules' own signal.
		card.buy->pressed.connect(*this, [this, i, &card] { answer(card, yard_.counter.buy_mark(i), {nullptr, "upgrade"}); });
	}
}

void MarksTab::refresh() {
	deeds_->set_text(filled("DEEDS ON HAND  %d", yard_.game.deeds));
	for (int i = 0; i < int(cards_.size()); ++i) {
		const bool held = yard_.game.has_mark(i), can = yard_.counter.can_buy_mark(i);
		const std::string price = Text::counted(Dig::MARKS[i].cost, "DEEDS");
		badges_[i]->show(held);
		cards_[i]->now->set_text(held ? "FITTED" : price);
		cards_[i]->set_key(held ? "FITTED" : (can ? "FIT\n" : "NEED\n") + price, can);
	}
}
