#include "src/city/screen/town_hall.h"

#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "src/city/screen/city_stage.h"
#include "src/city/screen/town_words.h"
#include "src/pages/boards/board_wiring.h"

using namespace UiKit;
using D = CityData;
using Text::filled;
using Text::grouped;

TownHall::TownHall(CityStage& stage, Node& scene) : CityPage(stage, "Hall", 14) {
	add_title("CITY HALL");
	add_name();
	add_note("TAXES. Higher brings in more and drives them away.");
	add_dial("HOMES", "res", 1);
	add_dial("SHOPS", "com", 1);
	add_dial("WORKS", "ind", 1);
	add_note("PAY. A station on half pay reaches half as far.");
	add_dial("FIRE", "fire", D::FUND_STEP);
	add_dial("POLICE", "police", D::FUND_STEP);
	add_bank();
	add_doors();
	Row& foot = column_.make<Row>(14);
	if (auto board = BoardWiring::key(scene, "city", 112, 44)) share(foot.add(std::move(board)));
	add_done("DONE", foot, 112, 44);
}

// ---- The name

void TownHall::add_name() {
	Row& row = column_.make<Row>(12);
	name_ = &row.make<TextField>("Name your town", TextStyle{.size = 44, .color = INK}, "TownName");
	const BoxStyle paper{.fill = CREAM, .radius = 18, .margins = 12};
	name_->set_ground(paper, paper);
	name_->set_colors(INK.with_alpha(0.3), INK);
	name_->set_align(Across::CENTER);
	name_->set_most_letters(D::NAME_LENGTH);
	name_->set_selects_all(true);
	name_->set_least({0, 96});
	name_->set_share(1);
	name_->submitted.connect(*this, [this] { settle_name(); });
	name_->unfocused.connect(*this, [this] { rename(name_->text()); });
	Button& roll = row.add(key("ROLL", 96, GREY, 34));
	roll.set_least({200, 96});
	roll.pressed.connect(*this, [this] { roll_name(); });
}

void TownHall::rename(const std::string& text) {
	if (!stage_.visiting() && stage_.town.rename(text)) stage_.keeper.keep(stage_.town);
	name_->set_text(stage_.town.called);
}

void TownHall::roll_name() {
	stage_.feel("key");
	settle_name();
	rename(D::town_name(stage_.town.seed_used * 131 + ++rolls_ + Clock::usec() % 100'000));
}

// ---- Taxes and pay

void TownHall::add_dial(const std::string& name, const char* budget, int step) {
	Row& row = column_.make<Row>(12, budget);
	row.add(label(name, 40, CREAM, display(), Across::LEFT)).set_share(1);
	auto add_key = [&](const char* sign, int by) -> Button& {
		Button& turner = row.add(key(sign, 96, GREY, 54));
		turner.set_least({150, 96});
		turner.pressed.connect(*this, [this, budget, by] { turn(budget, by); });
		return turner;
	};
	Button& less = add_key("-", -step);
	Label& value = row.add(label("", 46));
	value.set_least({170, 0});
	dials_.push_back({budget, step, &less, &value, &add_key("+", step)});
}

void TownHall::turn(const char* budget, int by) {
	CityWorld& town = stage_.town;
	stage_.feel("key");
	town.set_budget(budget, town.budget(budget) + by);
	town.settle();
	refresh();
	booked();
}

// ---- The bank

void TownHall::add_bank() {
	add_note("THE BANK");
	bank_ = &column_.add(prose("", 28, CREAM, 600, Across::LEFT));
	Row& row = column_.make<Row>(12);
	const std::string step = grouped(D::LOAN_STEP);
	CityWorld& town = stage_.town;
	borrow_ = &share(row.add(key("BORROW $" + step, 104, TEAL, 34)));
	borrow_->pressed.connect(*this, [this, &town] {
		bank_did(town.borrow(), "The bank won't lend any more.");
	});
	repay_ = &share(row.add(key("REPAY $" + step, 104, GREY, 34)));
	repay_->pressed.connect(*this, [this, &town] {
		bank_did(town.repay(), town.debt == 0 ? "Nothing owed." : "Not enough in the till.");
	});
	books_ = &column_.add(label("", 34, GAIN));
}

void TownHall::bank_did(bool done, const std::string& refusal) {
	if (!done) {
		stage_.feel("wrong");
		bank_->set_text(refusal + "\n");  // two lines, as ever
		return;
	}
	stage_.feel("clunk", "till");
	refresh();
	booked();
}

// ---- The ways on

void TownHall::add_doors() {
	Row& row = column_.make<Row>(12);
	oddities_ = &share(row.add(key("", 92, Color(0.42, 0.3, 0.6), 30)));
	oddities_->pressed.connect(*this, [this] { oddities(); });
	neighbours_ = &share(row.add(key("VISIT A TOWN", 92, BLUE, 30)));
	neighbours_->pressed.connect(*this, [this] { neighbours(); });
}

void TownHall::refresh() {
	const CityWorld& town = stage_.town;
	const auto wake = [](Button& key, bool acts) { key.set_alpha(acts ? 1 : 0.5); };
	if (!name_->has_focus()) name_->set_text(town.called);
	oddities_->set_text(filled("ODDITIES   %d OF %d", stage_.keeper.save.found.size(), D::ODDITIES.size()));
	neighbours_->set_visible(stage_.may_visit());
	for (const Dial& dial : dials_) {
		const int value = town.budget(dial.budget);
		const bool pay = dial.step == D::FUND_STEP;
		dial.value->set_text(filled("%d%%", value));
		wake(*dial.less, value > 0);
		wake(*dial.more, value < (pay ? 100 : D::TAX_MAX));
		dial.value->set_color((pay ? value < 100 : value > D::TAX_NORMAL) ? PINK : CREAM);
	}
	bank_->set_text(filled("OWED $%s   THE BANK WILL LEND $%s MORE\n$%s A DAY IN INTEREST", grouped(town.debt), grouped(town.credit()),
	                       grouped(town.interest())));
	wake(*borrow_, town.can_borrow());
	wake(*repay_, town.can_repay());
	const int64_t in = town.income(), out = town.upkeep();
	books_->set_text(filled("IN $%s   OUT $%s   %s A DAY", grouped(in), grouped(out), TownWords::change(in - out)));
	books_->set_font_size(fit(display(), books_->text(), 34, column_.size().x));
	books_->set_color(in < out ? PINK : GAIN);
}
