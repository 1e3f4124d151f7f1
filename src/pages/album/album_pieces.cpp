/*
 * Builds the album's chips, callout, set headers and prize cells from the sets and counts, and
 * hands each to the caller as a new control without a handler for taps. Nothing is kept between
 * calls, so new counts need new pieces. AlbumSets says how far a set or prize has come, and that
 * decides colours and words. Pictures come later: paintings and tokens fetch theirs in frame().
 */
#include "src/pages/album/album_pieces.h"

#include "engine/base/text.h"
#include "engine/ui/picture_box.h"
#include "src/pages/album/prize_tokens.h"
#include "src/prizes/prizes.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

namespace {

constexpr double TOKEN = 202;

// Where the token of a prize will lie that nobody has found: a hollow like a coin, and a question.
class EmptyToken : public Control {
public:
	EmptyToken() : Control("EmptyToken") { set_least(Vec2(TOKEN)); }

protected:
	void draw(Canvas& canvas) override {
		// PrizeTokens gives its plates the same radius, 0.43 of a tile, so hollow and plate are of
		// one size. With TOKEN at 202, R is 86.86 and MARK is cut from 84.84 to 84.
		constexpr double R = 0.43 * TOKEN, MARK = int(0.42 * TOKEN);
		const Vec2 middle = size() / 2.0f;
		const Color faint = CREAM.with_alpha(0.16), line = CREAM.with_alpha(0.34);
		canvas.circle(middle, R, Color(0.06, 0.065, 0.14));
		canvas.ring(middle, 0.86 * R, CREAM.with_alpha(0.12), 0.2 * R);
		canvas.ring(middle, R - 1.5, line, 3);
		canvas.ring(middle, 0.725 * R, line, 2);
		for (int tick = 0; tick < 60; ++tick) {
			const Vec2 way(std::cos(TAU * tick / 60), std::sin(TAU * tick / 60));
			canvas.line(middle + way * (0.9 * R), middle + way * (0.95 * R), faint, 2);
		}
		// The baseline is moved down from the middle by half of ascent less descent: 80 and 20
		// give 30, which leaves 50 above the middle and 50 below.
		canvas.text("?", middle + Vec2(0, (display().ascent(MARK) - display().descent(MARK)) / 2), {.size = MARK, .color = CREAM.with_alpha(0.42)}, Across::CENTER);
	}
};

// A set's painting. It is shown like a token: once time passes for it.
class Painting : public PictureBox {
public:
	// The height is set aside at once, so the header needn't wait for the picture to have its
	// room.
	explicit Painting(Id set) : PictureBox(nullptr, COVERS), set_(set) { set_least({0, 300}); }

protected:
	void frame(double) override {
		set_texture(AlbumSets::header(set_));
		set_frames(false);
	}

private:
	Id set_;
};

}  // namespace

// ---- Sets

std::unique_ptr<Button> AlbumPieces::chip(const Set& set, const Counts& found) {
	const bool done = AlbumSets::is_finished(set, found);
	const Color fill = done ? GOLD : NIGHT;
	BoxStyle face = plate(fill, done ? LIP : fill.darkened(0.42), 20, 4, 10);
	face.margins.left = face.margins.right = 22;
	// AlbumBook::follow_list looks the chip up by this name.
	auto made = std::make_unique<Button>(Text::upper(set.name), TextStyle{.size = 28, .color = done ? INK : CREAM}, "Chip_" + set.id.text());
	made->set_least({0, 72});
	set_face(*made, face);
	return made;
}

std::unique_ptr<Panel> AlbumPieces::callout(const std::vector<std::pair<const Set*, Gain>>& sets, const Counts& found) {
	const char* what = "UPGRADED";
	// One completed set is enough for the heading to say COMPLETE, even beside sets that only
	// rose.
	for (const auto& [set, gain] : sets)
		if (gain == COMPLETED) what = "COMPLETE";
	std::vector<std::string> news;
	double size = 32;  // one for all, at which each has a line to itself if it can
	for (const auto& [set, gain] : sets) {
		const std::string finish = Text::lower(AlbumSets::finish_name(AlbumSets::level_of(*set, found)));
		news.push_back(gain == COMPLETED ? Text::filled("%s. %s is on from your next run, for good.", set->name, set->perk_name)
		                                 : Text::filled("%s went %s. %s grows from your next run.", set->name, finish, set->perk_name));
		// Each line's size is the upper bound for the next, so it can only fall: lines that would
		// fit at 29 and 31 both get 29. It stops at 26, even if a line is then too long.
		size = std::max(26.0, fit(body(600), news.back(), size, 900));
	}
	auto made = std::make_unique<Panel>(plate(GOLD, RED_DARK, 30, 10, 22), "Callout");
	Column& lines = made->make<Column>(2);
	lines.add(label(sets.size() == 1 ? Text::filled("SET %s", what) : Text::filled("%d SETS %s", sets.size(), what), 44, RED_DARK));
	for (const std::string& line : news) lines.add(prose(line, size, INK, 600));
	mute(*made);
	return made;
}

static std::unique_ptr<Label> finish_plate(int finish, double size) {
	const Color ink = AlbumPieces::FINISH_INK[finish];
	BoxStyle box = plate(ink, ink.darkened(0.35), 16, 3, 4);
	box.margins.left = box.margins.right = 14;
	box.shadow_size = 0;
	auto made = label(AlbumSets::finish_name(finish), size, finish == AlbumSets::BRONZE_FINISH ? CREAM : INK);
	made->set_ground(box);
	made->set_fit(Fit::FILL, Fit::CENTER);
	return made;
}

std::unique_ptr<Panel> AlbumPieces::header(const Set& set, const Counts& found, Gain gain) {
	const int level = AlbumSets::level_of(set, found), count = AlbumSets::found_in(set, found), all = static_cast<int>(set.members.size());
	const bool done = level >= AlbumSets::BRONZE_FINISH;
	BoxStyle ground = done ? plate(CREAM, gain ? GOLD : LIP, 26, 8, 20) : glass(22, 18);
	if (gain) ground.border = 6;
	// AlbumBook finds the shelf by this name, both for a tapped chip and while scrolling.
	auto made = std::make_unique<Panel>(ground, "Set_" + set.id.text());
	Column& lines = made->make<Column>(4);

	if (AlbumSets::has_header(set.id)) lines.make<Painting>(set.id).set_tint(done ? WHITE : Color(0.62, 0.62, 0.7));
	Row& top = lines.make<Row>(16);
	top.add(label(Text::upper(set.name), 38, done ? INK : CREAM, display(), Across::LEFT)).set_share(1);
	if (done) top.add(finish_plate(level, 30));
	else top.add(label(Text::filled("%d / %d", count, all), 38, GOLD, display(), Across::RIGHT));

	// With 4 of 7 found, the row above says 4 / 7 and this begins with PERK, 3 TO GO.
	std::string lead = done ? AlbumSets::finish_name(level) + ": " : Text::filled("PERK, %d TO GO: ", all - count);
	if (gain == COMPLETED) lead = "NEW: ";
	lines.add(label(lead + Text::upper(set.perk_name), 26, done ? RED : CYAN, display(), Across::LEFT));
	lines.add(prose(AlbumSets::perk_blurb(set, level), 28, done ? INK_SOFT : CREAM_DIM, 500, Across::LEFT));
	if (const std::string next = AlbumSets::next_step(set, level); !next.empty())
		lines.add(label(next, fit(display(), next, 22, 640), INK_SOFT, display(), Across::LEFT));
	mute(*made);
	return made;
}

// ---- Prizes

std::unique_ptr<Button> AlbumPieces::cell(Id prize, int64_t count, const std::string& first) {
	const bool found = count > 0, in_house = !first.empty(), known = found || in_house;
	const int finish = AlbumSets::finish_for(count);
	// Makes room for the optional lines below: 30 for progress and 34 for the first finder, so 356
	// with both.
	auto made = button("", 292 + (found ? 30 : 0) + (in_house ? 34 : 0), found ? CREAM : NIGHT);
	made->set_name("Prize_" + prize.text());
	made->set_share(1);
	if (finish == AlbumSets::GOLD_FINISH) {
		BoxStyle face = plate(CREAM, GOLD);
		face.border = {6, 6, 6, 12};
		set_face(*made, face);
	}

	Column& lines = made->make<Column>(2);
	lines.fill({12, 4, 12, 20});
	// A prize that only the house has found has a count of 0 and so no finish of its own; it is
	// shown faintly in gold, where PrizeTokens would otherwise raise it to bronze. AlbumBook takes
	// this column's first child for the token, so nothing may be added before it.
	if (known) lines.make<PrizeToken>(prize, TOKEN, found ? finish : AlbumSets::GOLD_FINISH).set_alpha(found ? 1 : 0.45);
	else lines.make<EmptyToken>();

	Label& caption = lines.add(prose(known ? Prizes::info(prize).name : "NOT YET", 26, found ? INK : CREAM_DIM, 600));
	caption.set_wrap(true, 2);
	caption.set_line_spacing(-4);
	caption.set_share(1);
	if (found) {
		const std::string name = AlbumSets::finish_name(finish);
		const bool gold = finish == AlbumSets::GOLD_FINISH;
		// A count of 3 with 2 to go reads 3/5 after the finish's name; gold shows its name alone.
		const std::string progress = gold ? name : Text::filled("%s  %d/%d", name, count, count + AlbumSets::to_next(count));
		lines.add(label(progress, 22, gold ? Color(0.7, 0.48, 0.05) : FINISH_INK[finish].darkened(0.35)));
	}
	if (in_house) {
		const std::string line = Text::filled("FIRST: %s", Text::upper(first));
		// A long name shrinks first, to fit a width of 250, and is cut with an ellipsis if that
		// isn't enough.
		lines.add(label(line, fit(display(), line, 22, 250), found ? RED : PINK)).set_cut(Label::ELLIPSIS);
	}
	mute(lines);
	return made;
}
