#include "src/dig/yard/take_panel.h"

#include "engine/base/text.h"
#include "engine/ui/picture_box.h"
#include "src/dig/art/dig_art.h"
#include "src/dig/yard/yard_words.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;
using YardWords::money;

YardSale YardSale::of(const DigMine& game) {
	YardSale sale{.sold = true, .value = game.cargo_value()};
	for (int find = 1; find < int(game.cargo.size()); ++find) {
		const int n = game.cargo[find], flawless = std::min(n, game.cargo_flawless[find]);
		if (n <= 0) continue;
		const int64_t worth = game.world->sale_value(find);
		sale.take.push_back({find, n, flawless, worth * (n - flawless) + worth * flawless * DigData::FLAWLESS_MULT});
	}
	if (game.cargo_geodes > 0) sale.take.push_back({.find = DigData::GEODE, .n = game.cargo_geodes});
	if (game.cargo_streak > 0) sale.take.push_back({.find = STREAK, .value = game.cargo_streak});
	for (const Line& line : sale.take) sale.count += line.n;
	if (!game.day.empty()) sale.rush = DigDaily::line_for(game.day, DigDaily::ore_name(game.claim_deepest));
	return sale;
}

// ---- The panel

static constexpr int IN_ROW = 3;
static constexpr double CHIP_GAP = 8, MARGIN = 16;
static constexpr double LEAST_SEEN = 90, MOST_SEEN = 320;  // pixels of rows; the others scroll

TakePanel::TakePanel(const Yard& yard, double width) : Panel(glass(22, MARGIN), "Take"), yard_(yard), width_(width - 2 * MARGIN) {
	Column& column = make<Column>(8);
	Row& head = column.make<Row>();
	head.add(label("THE TAKE", 30, CREAM_DIM, display(), Across::LEFT)).set_share(1);
	total_ = &lit(head.add(label("", 46, GOLD, display(), Across::RIGHT)));
	total_->set_name("TakeTotal");
	window_ = &column.make<Scroll>();
	chips_ = &window_->make<Grid>(IN_ROW, Vec2(CHIP_GAP));
	jobs_ = &column.add(prose("", 27, GOLD, 600));
	shaves_ = &column.add(prose("", 27, CYAN, 600));
	rush_ = &column.add(prose("", 27, GOLD, 600));
	set_visible(false);
}

void TakePanel::show(const YardSale& sale, const std::string& shaves, const std::string& rush) {
	cut_short();
	if (shine_) shine_->stop();
	total_->set_scale(1);
	total_->set_tint(WHITE);
	while (!chips_->children().empty()) chips_->children().back()->free_now();

	for (const auto& [label, text] : {std::pair{jobs_, &sale.jobs}, {shaves_, &shaves}, {rush_, &rush}}) {
		label->set_text(*text);
		label->set_visible(!text->empty());
	}
	set_visible(!sale.take.empty() || !shaves.empty() || !rush.empty());
	total_->set_text("");
	window_->set_visible(!sale.take.empty());
	if (sale.take.empty()) return;
	for (const YardSale::Line& line : sale.take) add_chip(line);
	show_rows(MOST_SEEN);
	if (!yard_.autoplay) return count_up(sale);
	total_->set_text(money(sale.value));
	ring();
}

void TakePanel::show_rows(double most) {
	const double height = chips_->least_size().y;
	window_->set_least({0, std::min(height, most)});
	window_->set_clips(height > most);  // else a chip that pops up may reach beyond
}

void TakePanel::shorten(double must, double more) {
	const double most = std::max(0.0, window_->least().y - must);
	if (visible() && must + more > 0) show_rows(std::max(std::min(LEAST_SEEN, most), most - more));
}

void TakePanel::add_chip(const YardSale::Line& line) {
	const bool streak = line.find == YardSale::STREAK;
	Panel& chip = chips_->make<Panel>(glass(16, 8));
	const double width = std::floor((width_ - (IN_ROW - 1) * CHIP_GAP) / IN_ROW);
	chip.set_least({width, 0});
	Row& row = chip.make<Row>(10);
	if (streak) row.add(label("×", 46, GOLD)).set_least({64, 64});
	else row.make<PictureBox>(DigArt::find_texture(line.find, line.flawless > 0)).set_least({64, 64});

	Column& words = row.make<Column>(0);
	words.set_share(1);
	words.set_pack(Fit::CENTER);
	const std::string name = streak ? "Streaks" : Text::filled("%d × %s", line.n, DigData::find_name(line.find));
	words.add(prose(name, 25, CREAM, 500, Across::LEFT)).set_wrap(false);
	words.add(label(line.find == DigData::GEODE ? "to crack" : money(line.value), 28, line.flawless > 0 ? CYAN : GOLD, display(), Across::LEFT));
	for (const auto& text : words.children()) dynamic_cast<Label&>(*text).set_cut(Label::ELLIPSIS);
	mute(chip);
}

// ---- Counting

void TakePanel::count_up(const YardSale& sale) {
	owes_ring_ = true;
	total_->set_text(money(0));
	for (const auto& chip : chips_->children()) dynamic_cast<Control&>(*chip).set_alpha(0);
	const double step = std::min(STEP, TOTAL / double(sale.take.size()));
	count_ = tween();
	int64_t sum = 0;
	for (size_t i = 0; i < sale.take.size(); ++i) {
		sum += sale.take[i].value;
		count_->call([this, i, sum] { show_chip(int(i), sum); }).wait(step);
	}
	count_->call([this, value = sale.value] { land(value); });
}

void TakePanel::show_chip(int i, int64_t sum) {
	Control& chip = dynamic_cast<Control&>(*chips_->children()[i]);
	window_->set_offset(chip.rect().end().y - window_->size().y);
	chip.set_alpha(1);
	chip.set_pivot(chip.size() * Vec2(0.5 * (i % IN_ROW), 0.5));  // it grows away from the sides
	chip.set_scale(1.25);
	chip.tween()->to(chip, &Control::scale, &Control::set_scale, Vec2(1), 0.18, Ease::QUAD_OUT);
	total_->set_text(money(sum));
	yard_.feel("pick" + Text::of(std::min(i / 4, 3)), "coin", 0.9 + 0.03 * i);
}

void TakePanel::land(int64_t value) {
	window_->set_offset(0);
	total_->set_text(money(value));
	total_->set_pivot({total_->size().x, total_->size().y / 2});
	total_->set_scale(1.4);
	total_->set_tint({1.6, 1.6, 1.6});
	shine_ = total_->tween();
	shine_->to(*total_, &Control::scale, &Control::set_scale, Vec2(1), 0.35, Ease::BACK_OUT)
		.together()
		.to(*total_, &Control::tint, &Control::set_tint, WHITE, 0.45);
	ring();
}

void TakePanel::ring() {
	owes_ring_ = false;
	yard_.feel("sell", "cash");
}

void TakePanel::cut_short() {
	if (count_) count_->stop();
	if (owes_ring_) ring();
}
