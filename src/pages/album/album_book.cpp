/*
 * Lays out the prize album on a host's page and keeps its parts in step. show_on builds it from
 * the phone's own counts, then asks a linked house for news and may build it again. The book is
 * itself a node in the page, and the handlers hang on it. Scrolling wakes the shelves near the
 * window and moves the chips along; tapping a chip moves the list, and tapping a prize rewrites
 * the panel at the foot.
 */
#include "src/pages/album/album_book.h"

#include "engine/base/text.h"
#include "engine/ui/scroll.h"
#include "src/online/arcade_client.h"
#include "src/pages/album/album_pieces.h"
#include "src/pages/album/prize_tokens.h"
#include "src/prizes/prizes.h"
#include "src/prizes/save_data.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

namespace {

constexpr double GAP = 18;  // between shelves, and between prizes
constexpr Color SHADE{0.03, 0.03, 0.09};

// The list goes on below.
class FootFade : public Control {
public:
	FootFade() : Control("FootFade") {
		set_least({0, 56});
		set_fit(Fit::FILL, Fit::END);
	}

protected:
	void draw(Canvas& canvas) override { canvas.gradient(own_rect(), SHADE.with_alpha(0), SHADE.with_alpha(0.9)); }
};

}  // namespace

void AlbumBook::show_on(Screens& host, const SaveData* save, ArcadeClient* client, Screens::Action back, const Before& before) {
	// Copies the counts, `before` and the way back, as it may run again after show_on has
	// returned. The counts are taken once, so a second build shows the same wins.
	auto show = [=, &host, found = save ? save->prize_counts() : Counts()] { build(host, found, client, back, before); };
	show();
	if (!client || !client->is_linked()) return;
	Control& page = *host.page();
	// Connected before the refresh, so that the answer can't go unheard. If another page is on the
	// host by then, nothing is built, or somebody who has left the album would be pulled back to
	// it.
	client->state_updated.connect_once(page, [=, &host, &page, shown = client->state["album"]] {
		if (host.page() == &page && client->state["album"] != shown) show();
	});
	client->refresh();
}

void AlbumBook::build(Screens& host, const Counts& found, ArcadeClient* client, const Screens::Action& back, const Before& before) {
	Column& page = host.begin();
	page.set_pack(Fit::START);
	AlbumBook& book = page.add(std::unique_ptr<AlbumBook>(new AlbumBook(found, client)));
	page.add(page_title("PRIZE ALBUM"));
	std::vector<Control*> entering = {&book.add_chips(page), &book.add_shelves(page, before), &book.add_detail(page)};
	if (back) {
		Button& leave = UiFeel::add(page.add(UiKit::button("BACK", 124, TEAL, 48)));
		leave.pressed.connect(host, back);
		entering.push_back(&leave);
		host.set_back(back);
	}
	host.present(entering);
}

AlbumBook::AlbumBook(const Counts& found, const ArcadeClient* client) : Node("AlbumBook"), found_(found) {
	if (!client) return;
	for (const Value& entry : client->state["album"].list()) {
		if (!entry.is(Value::MAP)) continue;
		// Only the first ten characters are kept, enough for a day written as YYYY-MM-DD; a
		// shorter or empty text stays as it is.
		Finders finders{client->name_of(entry["first_found_by"]), entry["first_found_at"].text().substr(0, 10), {}};
		for (const Value& player : entry["found_by"].list()) finders.all.push_back(client->name_of(player));
		house_[entry["prize_id"].text()] = finders;
	}
}

// Null when the house has no entry for the prize. The pointer leads into house_, which only the
// constructor fills, so it holds as long as the book does.
const AlbumBook::Finders* AlbumBook::finders(Id prize) const {
	const auto known = house_.find(prize);
	return known == house_.end() ? nullptr : &known->second;
}

// ---- Sets

Control& AlbumBook::add_chips(Column& page) {
	chips_ = &page.make<Scroll>(Scroll::ACROSS, "SetChips");
	chips_->set_least({0, 84});
	Row& chips = chips_->make<Row>(12);
	for (const AlbumSets::Set* set : AlbumSets::families())
		chips.add(AlbumPieces::chip(*set, found_)).pressed.connect(*this, [this, name = "Set_" + set->id.text()] {
			// AlbumPieces::header gives the shelf this name, and the two must match, as the result
			// is dereferenced. list_ and shelves_ are still null when this is connected;
			// add_shelves sets them.
			list_->show_at_start(dynamic_cast<Control&>(*shelves_->child(name)));
			shelves_->set_alpha(0.3);
			shelves_->tween()->to(*shelves_, &Control::alpha, &Control::set_alpha, 1, 0.2);
		});
	return *chips_;
}

// The chips go along with the list, so that one sees where one is in it.
void AlbumBook::follow_list() {
	double nearest = -1;
	const Control* chip = nullptr;
	// Seeks the lowest header that isn't below the window's first quarter. With a height of 800
	// and an offset of 1000 the limit is 1200, so of headers at 0, 700, 1150 and 1500 the third
	// wins. It can't stop early: improved sets stand first on the page, out of the families'
	// order.
	for (const AlbumSets::Set* set : AlbumSets::families()) {
		const double from = dynamic_cast<Control&>(*shelves_->child("Set_" + set->id.text())).position().y;
		if (from < nearest || from > list_->offset() + list_->size().y / 4) continue;  // less than the shortest set
		nearest = from;
		chip = dynamic_cast<Control*>(chips_->find("Chip_" + set->id.text()));
	}
	// Without the second test each scroll step would start the slide again. No chip is found while
	// a tall callout keeps the first header below the limit; the chips then stay put.
	if (!chip || chip == chip_) return;
	chips_->tween()->to(*chips_, &Scroll::offset, &Scroll::set_offset, chips_->offset_of(*chip), 0.25, Ease::QUAD_OUT);
	chip_ = chip;
}

Control& AlbumBook::add_shelves(Column& page, const Before& before) {
	MarginBox& frame = page.make<MarginBox>(0, "ScrollFrame");
	frame.set_share(1);
	list_ = &frame.make<Scroll>();
	list_->set_bar(14, BoxStyle{.fill = CREAM.with_alpha(0.12), .radius = 7}, BoxStyle{.fill = GOLD, .radius = 7});
	frame.make<FootFade>();

	// What a run made better comes first.
	std::vector<std::pair<const AlbumSets::Set*, AlbumPieces::Gain>> risen, others;
	const std::map<Id, int> levels = before ? AlbumSets::levelled_up(*before, found_) : std::map<Id, int>();
	for (const AlbumSets::Set* set : AlbumSets::families()) {
		// `before` may be dereferenced below, since without it `levels` is empty and each set
		// lands in `others`. A set that was finished already is RISEN, otherwise COMPLETED.
		if (!levels.contains(set->id)) others.emplace_back(set, AlbumPieces::NOTHING);
		else risen.emplace_back(set, AlbumSets::is_finished(*set, *before) ? AlbumPieces::RISEN : AlbumPieces::COMPLETED);
	}
	MarginBox& beside_bar = list_->make<MarginBox>(Sides(0, 0, 10, 0));
	shelves_ = &beside_bar.make<Column>(GAP);
	if (!risen.empty()) shelves_->add(AlbumPieces::callout(risen, found_));
	for (const auto& sets : {risen, others})
		for (const auto& [set, gain] : sets) {
			shelves_->add(AlbumPieces::header(*set, found_, gain));
			add_cells(*set);
		}
	shelves_->make<Spacer>(Vec2(0, 40));
	list_->scrolled.connect(*this, &AlbumBook::wake_near);
	list_->scrolled.connect(*this, &AlbumBook::follow_list);
	list_->range_changed.connect(*this, &AlbumBook::wake_near);
	return frame;
}

// The token that is told of.
static void hop(Control& token) {
	token.set_pivot(token.size() / 2.0f);
	token.set_scale(1.2);
	token.tween()->to(token, &Control::scale, &Control::set_scale, Vec2(1), 0.3, Ease::BACK_OUT);
}

void AlbumBook::add_cells(const AlbumSets::Set& set) {
	Grid& cells = shelves_->make<Grid>(3, Vec2(GAP));
	for (Id prize : set.members) {
		const Finders* house = finders(prize);
		Button& cell = cells.add(AlbumPieces::cell(prize, count(prize), house ? house->first : ""));
		cell.pressed.connect(*this, [this, &cell, prize] {
			// The first child of the cell's column is the token or the empty hollow;
			// AlbumPieces::cell must go on adding it first.
			hop(dynamic_cast<Control&>(*cell.child_of_kind<Column>()->children().front()));
			tell_of(prize);
		});
	}
}

// What is far from the window isn't drawn, nor are its tokens made: the album opens as fast as one page of it.
void AlbumBook::wake_near() {
	// Half a window is added above and below: with a height of 800 at offset 1000, the view is
	// 1000 to 1800 and the range 600 to 2200.
	const double window = list_->size().y, from = list_->offset() - window / 2, to = from + 2 * window;
	for (const auto& child : shelves_->children()) {
		Control& shelf = dynamic_cast<Control&>(*child);
		const bool near = shelf.rect().end().y > from && shelf.position().y < to;
		// Tokens and paintings fetch their pictures in frame(), so holding a shelf puts that off
		// until it comes near.
		shelf.set_held(!near);
		shelf.set_alpha(near ? 1 : 0);
	}
}

// ---- What is told

Control& AlbumBook::add_detail(Column& page) {
	detail_ = &Screens::panel(page, glass(26, 20));
	detail_->set_name("Detail");
	detail_->set_least({0, 170});
	Column& lines = Screens::column(*detail_, 2);
	headline_ = &lit(lines.add(label("", 36, GOLD)), 0.25);
	blurb_ = &lines.add(prose("", 30));
	const std::vector<const AlbumSets::Set*>& sets = AlbumSets::families();
	const auto done = std::ranges::count_if(sets, [this](const auto* set) { return AlbumSets::is_finished(*set, found_); });
	tell(Text::filled("%d OF %d FOUND.  %d OF %d SETS", found_.size(), Prizes::collection().size(), done, sets.size()), welcome());
	return *detail_;
}

void AlbumBook::tell(const std::string& headline, const std::string& blurb) {
	headline_->set_text(headline);
	// Starts from 36 each time, so a long name that had to shrink doesn't leave the next headline
	// small.
	headline_->set_font_size(fit(display(), headline, 36, 900));
	blurb_->set_text(blurb);
}

std::string AlbumBook::welcome() const {
	if (house_.empty())
		return Text::filled("Finish a set for its perk. Repeats polish a prize: silver at %d, gold at %d, and the perk grows with the set's "
		                    "worst. Tap a token for its paperwork.",
		                    AlbumSets::SILVER, AlbumSets::GOLD);
	const std::vector<Id> all = Prizes::collection();
	// A prize won on this phone counts even if the house has no entry for it.
	const auto known = std::ranges::count_if(all, [this](Id prize) { return count(prize) > 0 || finders(prize); });
	return Text::filled("The house has %d of %d. Repeats polish yours: silver at %d, gold at %d. Tap a token to see who got it first and "
	                    "gets to be smug.",
	                    known, all.size(), AlbumSets::SILVER, AlbumSets::GOLD);
}

// GOLD becomes Gold. The text mustn't be empty, as substr(1) would then throw.
static std::string sentence(const std::string& capitals) { return capitals.substr(0, 1) + Text::lower(capitals.substr(1)); }

void AlbumBook::tell_of(Id prize) {
	const int64_t count = this->count(prize);
	const Finders* house = finders(prize);
	const bool known = count > 0 || house;
	const Prizes::Info info = Prizes::info(prize);
	std::string blurb = known ? info.blurb : "Still inside the machine, where it is very happy and you are not.";
	blurb += "  " + AlbumSets::family_of(prize)->name + ".";
	if (count > 0) {
		const std::string finish = AlbumSets::finish_name(AlbumSets::finish_for(count));
		blurb += Text::filled("\n%s, %d found. %s.", sentence(finish), count, sentence(AlbumSets::progress_line(count)));
	}
	if (house) {
		blurb += Text::filled("\nFirst found by %s on %s.", house->first, house->on);
		std::string all;
		for (const std::string& name : house->all) all += (all.empty() ? "" : ", ") + name;
		// A single finder is already named by the line before.
		if (house->all.size() > 1) blurb += Text::filled(" Found by %s.", all);
	}
	detail_->set_least(detail_->size());  // it may grow, but the list above shouldn't jump at every tap
	tell(known ? Text::upper(info.name) : "NOT FOUND YET", blurb);
}
