/*
 * Lays out what surrounds the jar and keeps it up to date. The constructor splits the page's
 * width, with the score plate on the left and the book key and next beast on the right; the ladder
 * gets its place from set_ladder_bottom(). show() carries the state of the table and its keeper
 * into these views, and the beast views redraw only when their tier changes. take_lid() and
 * lid_is_back() belong together as the two ends of the lid's flight.
 */
#include "src/jar/screen/jar_hud.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "src/game/top_bar.h"
#include "src/jar/look/jar_glass.h"
#include "src/jar/look/jar_paint.h"
#include "src/jar/sheet/beast_sheet.h"
#include "src/ui/ui_feel.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr Color WOOD{0.16, 0.1, 0.05, 0.92}, WOOD_LIP{0.42, 0.29, 0.13};
static constexpr double SIDE = TopBar::SIDE, GAP = 14;
static constexpr double HINT_FADE = 0.25, HINT_TIME = 5;  // seconds
static const Vec2 KEY(150, 100);

// ---- Beasts on the page

void JarTokenView::set_tier(int tier) {
	if (std::exchange(tier_, tier) != tier) redraw();
}

// Its ears may stand over the edge.
void JarTokenView::draw(Canvas& canvas) {
	// In a box of 180 by 180 the radius is 90 / 1.8 * 1.5 = 75, so the picture reaches 135 from
	// its middle, against half a side of 90.
	const double radius = std::min(size().x, size().y) / 2 / BeastSheet::REACH * 1.5;
	JarPaint::beast(canvas, size() * 0.5f + Vec2(0, 0.1 * radius), radius, tier_);
}

Vec2 NextView::lid() const { return {size().x / 2, size().y - 0.3 * JarLid::WIDTH}; }

void NextView::draw(Canvas& canvas) { JarLid::paint(canvas, lid(), JarLid::WIDTH, tier_); }

void JarLadderStrip::set_reached(int tier) {
	if (std::exchange(reached_, tier) != tier) redraw();
}

void JarLadderStrip::draw(Canvas& canvas) {
	const auto radius = [height = size().y](int tier) { return height * lerp(0.22, 0.42, double(tier) / JarLadder::TOP); };
	// What the beasts' widths leave over is shared out as the gaps between them, one fewer than
	// there are beasts, so the first touches the left edge and the last the right. At a height of
	// 112 the radii grow from 24.64 to 47.04. Should the room be negative, the beasts overlap
	// instead of running out of the strip.
	double room = size().x;
	for (int tier = 0; tier < JarLadder::COUNT; ++tier) room -= 2 * radius(tier);
	double x = 0;
	for (int tier = 0; tier < JarLadder::COUNT; ++tier) {
		const double r = radius(tier), floor = size().y - 6;
		const Vec2 at(x + r, floor - r);
		canvas.ellipse({at.x, floor}, {0.9 * r, 0.162 * r}, Color(0.05, 0.02, 0, 0.4));
		// With reached_ at its first value, -1, no tier passes this test and the whole row is
		// unmade.
		if (tier <= reached_) JarPaint::beast(canvas, at, r, tier);
		else JarPaint::unmade(canvas, at, r, tier);
		x += 2 * r + room / JarLadder::TOP;
	}
}

// ---- All of it

double JarHud::status_top() { return TopBar::top() + TopBar::HEIGHT + GAP; }
double JarHud::ladder_bottom() { return Page::size().y - TopBar::bottom(); }

JarHud::JarHud() : Control("Hud") {
	fill();
	const double split = std::round(0.6 * Page::WIDTH);
	behind_ = &make<CanvasItem>("Behind");
	build_plate(split - SIDE);
	build_book_key({split + 16, status_top()});
	next_ = &make<NextView>();
	next_->place({split + 130, status_top() - 12, Page::WIDTH - SIDE - split - 130, 182});
	// The word stands to the left of the view's own box, but as its child it goes and comes back
	// with it.
	next_->add(label("NEXT", 30, CREAM.with_alpha(0.7), display(), Across::LEFT)).place({-106, 138, 110, 36});
	ladder_ = &make<JarLadderStrip>();
}

// The y is the strip's lower edge, so the strip itself starts LADDER_HEIGHT above it.
void JarHud::set_ladder_bottom(double y) { ladder_->place({SIDE, y - LADDER_HEIGHT, Page::WIDTH - 2 * SIDE, LADDER_HEIGHT}); }

void JarHud::build_plate(double width) {
	Panel& plate = make<Panel>(UiKit::plate(WOOD, WOOD_LIP, 22, 8, 18), "Status");
	plate.place({SIDE, status_top(), width, STATUS_HEIGHT});
	UiKit::mute(plate);
	Column& lines = plate.make<Column>(-8);
	score_ = &lines.add(RollingNumber::create(80, CREAM, Across::LEFT));
	score_->set_fit(Fit::START, Fit::FILL);
	lit(*score_, 0.3);
	score_->set_form(Text::grouped);
	best_ = &lines.add(label("BEST  0", 32, JarGlass::BRASS, display(), Across::LEFT));
}

void JarHud::build_book_key(const Vec2& at) {
	Button& key = UiFeel::add(add(button("BOOK", KEY.y, NIGHT, 40)));
	squeeze(key, KEY);
	key.set_position(at);
	key.pressed.connect(*this, [this] { book_asked(); });
}

void JarHud::explain_rattle() {
	// While a hint stands, asking again neither adds a second one nor starts its time anew.
	if (hint_) return;
	hint_ = make<Panel>(glass(22, 20), "RattleHint");
	Column& lines = hint_->make<Column>(4);
	lines.add(label("RATTLE SHAKES THE PILE", 40, GOLD));
	lines.add(prose("Alike beasts may meet. A knock on the phone does it, too.", 34));
	mute(*hint_);
	hint_->pin_x(0.5);
	hint_->pin_y(1, -TopBar::bottom());
	hint_->set_alpha(0);
	Tween& way = *hint_->tween();
	// Fading in, waiting and fading out take 0.25 + 5 + 0.25 = 5.5 seconds, after which the panel
	// frees itself.
	way.to(*hint_, &Panel::alpha, &Panel::set_alpha, 1, HINT_FADE).wait(HINT_TIME);
	way.to(*hint_, &Panel::alpha, &Panel::set_alpha, 0, HINT_FADE).call([this] { hint_->free(); });
}

JarLid& JarHud::take_lid() {
	if (hint_) hint_->free();
	// The view stays hidden until lid_is_back() is called; show() may still change its tier
	// meanwhile.
	next_->set_visible(false);
	JarLid& lid = behind_->make<JarLid>();
	// lid() is measured inside the view, so the view's position is added to put the flying lid
	// exactly where the painted one was.
	lid.set_position(next_->position() + next_->lid());
	return lid;
}

void JarHud::show(const JarTable& table, const JarKeep& keep) {
	// Only a rise asks for the rolling count; a lower score, as after a new start, is set without
	// it.
	if (table.score != score_->value()) {
		score_->set_value(table.score, table.score > score_->value());
		score_->set_pivot({0, score_->size().y / 2});  // it pops to the right, where there is room
	}
	todays_ = keep.is_todays();
	best_->set_text("BEST  " + Text::grouped(keep.best_now(table.score)) + (todays_ ? "  \u00b7  TODAY'S JAR" : ""));
	next_->set_tier(table.next);
	ladder_->set_reached(keep.biggest_now(table.biggest));
}
