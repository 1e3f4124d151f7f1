#include "src/jar/screen/jar_hud.h"

#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "src/game/top_bar.h"
#include "src/jar/look/jar_paint.h"
#include "src/jar/sheet/beast_sheet.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr Color WOOD{0.16, 0.1, 0.05, 0.92}, WOOD_LIP{0.42, 0.29, 0.13}, BRASS{0.86, 0.68, 0.32};
static constexpr double SIDE = TopBar::SIDE, GAP = 14;

// ---- Beasts on the page

void BeastView::set_tier(int tier) {
	if (std::exchange(tier_, tier) != tier) redraw();
}

// Its ears may stand over the edge.
void BeastView::draw(Canvas& canvas) {
	const double radius = std::min(size().x, size().y) / 2 / BeastSheet::REACH * 1.5;
	JarPaint::beast(canvas, size() * 0.5f + Vec2(0, 0.1 * radius), radius, tier_);
}

Vec2 NextView::lid() const { return {size().x / 2, size().y - 0.3 * JarLid::WIDTH}; }

void NextView::draw(Canvas& canvas) { JarLid::paint(canvas, lid(), JarLid::WIDTH, tier_); }

void LadderStrip::set_reached(int tier) {
	if (std::exchange(reached_, tier) != tier) redraw();
}

void LadderStrip::draw(Canvas& canvas) {
	const auto radius = [height = size().y](int tier) { return height * lerp(0.22, 0.42, double(tier) / JarLadder::TOP); };
	double room = size().x;
	for (int tier = 0; tier < JarLadder::COUNT; ++tier) room -= 2 * radius(tier);
	double x = 0;
	for (int tier = 0; tier < JarLadder::COUNT; ++tier) {
		const double r = radius(tier), floor = size().y - 6;
		const Vec2 at(x + r, floor - r);
		canvas.ellipse({at.x, floor}, {0.9 * r, 0.162 * r}, Color(0.05, 0.02, 0, 0.4));
		if (tier <= reached_) JarPaint::beast(canvas, at, r, tier);
		else JarPaint::unmade(canvas, at, r, tier);
		x += 2 * r + room / JarLadder::TOP;
	}
}

// ---- All of it

double JarHud::status_top() { return TopBar::top() + TopBar::HEIGHT + GAP; }
double JarHud::ladder_bottom() { return Page::size().y - TopBar::bottom(); }

JarHud::JarHud(double ladder_bottom) : Control("Hud") {
	fill();
	const double split = std::round(0.6 * Page::WIDTH);
	build_plate(split - SIDE);
	add(label("NEXT", 30, CREAM.with_alpha(0.7), display(), Across::LEFT)).place({split + 24, status_top() + 126, 110, 36});
	next_ = &make<NextView>();
	next_->place({split + 130, status_top() - 12, Page::WIDTH - SIDE - split - 130, 182});
	ladder_ = &make<LadderStrip>();
	ladder_->place({SIDE, ladder_bottom - LADDER_HEIGHT, Page::WIDTH - 2 * SIDE, LADDER_HEIGHT});
	ladder_->set_touch_manner(TouchManner::TAKES);
	ladder_->touched.connect(*this, [this](const Finger& finger) {
		if (finger.phase == Touch::LIFT && finger.inside) ladder_tapped();
	});
}

void JarHud::build_plate(double width) {
	Panel& plate = make<Panel>(UiKit::plate(WOOD, WOOD_LIP, 22, 8, 18), "Status");
	plate.place({SIDE, status_top(), width, STATUS_HEIGHT});
	UiKit::mute(plate);
	Column& lines = plate.make<Column>(-8);
	score_ = &lit(lines.add(label("0", 80, CREAM, display(), Across::LEFT)), 0.3);
	best_ = &lines.add(label("BEST  0", 32, BRASS, display(), Across::LEFT));
}

JarLid& JarHud::take_lid() {
	next_->set_visible(false);
	JarLid& lid = make<JarLid>();
	lid.set_position(next_->position() + next_->lid());
	return lid;
}

void JarHud::show(const JarTable& table, const JarKeep& keep) {
	score_->set_text(Text::grouped(table.score));
	best_->set_text((keep.is_daily() ? "TODAY'S JAR   BEST  " : "BEST  ") + Text::grouped(keep.best_now(table.score)));
	next_->set_tier(table.next);
	ladder_->set_reached(keep.biggest_now(table.biggest));
}
