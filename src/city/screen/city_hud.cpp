#include "src/city/screen/city_hud.h"

#include "engine/base/text.h"
#include "engine/tree/tween.h"
#include "engine/ui/page.h"
#include "src/city/screen/town_words.h"
#include "src/ui/safe_area.h"

using namespace UiKit;
using D = CityData;

static constexpr int LAYER = 10;
static constexpr double HOME = 220, HALL = 196, PEOPLE = 300;  // widths
static constexpr Vec2 RANK_BAR(HALL, 10);

namespace {

// Whoever touches it means no tile that it hides. Its lower edge lies over the map, which shows through.
class Awning : public Control {
public:
	Awning() : Control("Awning") { set_touch_manner(TouchManner::TAKES); }
	bool hit(const Vec2& at) const override { return own_rect().holds(at) && at.y < CityHud::map_top(); }

protected:
	void draw(Canvas& canvas) override {
		const Canvas::Stop DARK[] = {{0, GLASS.with_alpha(0.94)}, {0.72, GLASS.with_alpha(0.86)}, {1, GLASS.with_alpha(0)}};
		canvas.gradient(own_rect(), DARK);
	}
};

}  // namespace

void RankBar::show(const CityWorld& town) {
	const bool last = town.rank + 1 >= static_cast<int>(D::RANKS.size());
	const double from = D::RANKS[town.rank].pop, to = last ? from : D::RANKS[town.rank + 1].pop;
	const double share = last ? 1 : clamped((town.pop - from) / (to - from), 0, 1);
	if (std::exchange(share_, share) != share) redraw();
}

void RankBar::draw(Canvas& canvas) {
	const Rect room = own_rect();
	const double round = room.size.y / 2;
	canvas.box({.fill = CREAM.with_alpha(0.22), .radius = round}, room);
	if (share_ > 0) canvas.box({.fill = CYAN, .radius = round}, {room.position, {std::max(room.size.y, float(share_ * room.size.x)), room.size.y}});
}

static double top() { return std::max(40.0, SafeArea::insets().top + 10); }
double CityHud::map_top() { return top() + BAR + 150; }
double CityHud::map_end() { return Page::size().y - SafeArea::insets().bottom - ToolTray::HEIGHT; }
bool CityHud::at_map(const Vec2& point) { return point.y > map_top() - ToolTray::HELP && point.y < map_end() + ToolTray::HELP; }

CityHud::CityHud(CityStage& stage, Node& scene)
	: CanvasLayer("Hud", LAYER),
	  page(make<Control>("Page")),
	  pad(page.make<Control>("Pad")),
	  awning(page.make<Awning>()),
	  money(page.add(RollingNumber::create(66, GOLD, Across::LEFT))),
	  net(page.add(label("", 28, CityPage::GAIN, display(), Across::LEFT))),
	  people(page.add(RollingNumber::create(60, CYAN, Across::RIGHT))),
	  rank(page.add(label("", 28, CREAM_DIM, display(), Across::RIGHT))),
	  rank_bar(page.make<RankBar>()),
	  strip(page.make<Button>("", TextStyle(), "Strip")),
	  demand(page.make<DemandBars>()),
	  goal(page.add(prose("", 30, CREAM, 600, Across::LEFT))),
	  hall_key(page.add(CityPage::key("HALL", STRIP, TEAL, 40))),
	  pops(page.make<Pops>()),
	  calls(page.make<TownCalls>(pad, map_top(), map_end())),
	  tray(page.make<ToolTray>(stage, SafeArea::insets().bottom)),
	  pages(page.make<CityPages>(stage, scene, CityPages::Room{top() + BAR + GAP, map_top() - 20, Page::size().y - SafeArea::insets().bottom - 20})),
	  stage_(stage) {
	page.fill();
	pad.fill();
	pad.set_touch_manner(TouchManner::TAKES);
	pops.apart = true;
	dress_readouts();
	dress_strip();
	refresh();
}

void CityHud::dress_readouts() {
	const double right = Page::WIDTH - SIDE, from = SIDE + HOME + 16;
	awning.place({0, 0, Page::WIDTH, map_top() + 50});
	squeeze(pages.home, {HOME, BAR});
	pages.home.set_position({SIDE, top()});
	money.place({from, top() - 8, right - PEOPLE - from, 78});
	net.place({from, top() + 66, right - PEOPLE - from, 36});
	people.place({right - PEOPLE, top() - 8, PEOPLE, 78});
	rank.place({right - PEOPLE, top() + 66, PEOPLE, 36});
	rank_bar.place({right - RANK_BAR.x, top() + 104, RANK_BAR.x, RANK_BAR.y});
	money.set_form(TownWords::money);
	people.set_form(Text::grouped);
}

void CityHud::dress_strip() {
	constexpr double MARGIN = 16, BARS = 170, APART = 20;
	const double y = top() + BAR + 22, hall = Page::WIDTH - SIDE - HALL;
	const Rect ground(SIDE, y, hall - GAP - SIDE, STRIP), inner = ground.grown(-MARGIN);
	strip.place(ground);
	strip.set_ground(glass(22));
	strip.pressed.connect(*this, &CityHud::go_there);
	for (Control* over : std::initializer_list<Control*>{&demand, &goal}) mute(*over);
	demand.place({inner.position, {BARS, inner.size.y}});
	goal.place({inner.position.x + BARS + APART, ground.position.y + 4, inner.size.x - BARS - APART, ground.size.y - 8});
	goal.set_line_spacing(-2);
	squeeze(hall_key, {HALL, STRIP});
	hall_key.set_position({hall, y});
}

// ---- How the town stands

void CityHud::refresh() {
	constexpr double BUSY = 2500;  // people
	const CityWorld& town = stage_.town;
	show_money(town);
	if (people.value() != town.pop) people.set_value(town.pop);
	rank.set_text(std::string(D::RANKS[town.rank].name));
	rank_bar.show(town);
	demand.show(town.demand);
	show_goal(town);
	stage_.sfx.rain = town.rain();
	stage_.sfx.ducks = town.ducks > 0;
	stage_.sfx.bustle = town.pop / BUSY;
	stage_.sfx.night = stage_.view.night() > 0.5;
}

void CityHud::show_money(const CityWorld& town) {
	if (money.value() != town.money) {
		const Color& color = town.money < 0 ? PINK : GOLD;
		if (money.color() != color) money.set_rest_color(color);
		money.set_font_size(fit(display(), TownWords::money(town.money), 66, money.size().x - 10));
		money.set_value(town.money);
	}
	const int64_t gain = town.income() - town.upkeep();
	net.set_text(TownWords::change(gain) + " A DAY");
	net.set_color(gain < 0 ? PINK : CityPage::GAIN);
	net.set_visible(!town.bust);
}

void CityHud::go_there() {
	if (place_ < 0) return;
	const Vec2i at = CityTown::tile(place_);
	stage_.feel("tap");
	stage_.view.fly_to(CityMap::spot(at));
	stage_.view.show_reach(at.x, at.y, {});
}

// In a camp the tool that it names is pointed at as well.
void CityHud::show_goal(const CityWorld& town) {
	constexpr double SIZE = 30, LEAST = 20;
	const bool led = place_ >= 0;
	place_ = stage_.visiting() ? -1 : TownWords::goal_tile(town);
	if (led != (place_ >= 0)) {
		BoxStyle ground = glass(22);
		if (!led) ground.border_color = GOLD;
		strip.set_ground(ground);
	}
	const std::string words = stage_.visiting() ? TownWords::visitors_goal(town) : TownWords::goal(town);
	if (words == goal.text()) return;
	goal.set_text(words);
	goal.set_font_size(SIZE);
	while (goal.font_size() > LEAST && goal.lines().size().y > goal.size().y) goal.set_font_size(goal.font_size() - 2);
	const auto named = std::ranges::find_if(D::TOOLS, [&](const D::Tool& tool) { return words.find(tool.name) != std::string::npos; });
	tray.point_at(town.rank == 0 && named != D::TOOLS.end() ? static_cast<int>(named - D::TOOLS.begin()) : -1);
}

void CityHud::pulse_net() {
	net.set_pivot({net.lines().size().x / 2, net.size().y / 2});
	net.set_scale(1.25);
	net.tween()->to(net, &Label::scale, &Label::set_scale, Vec2(1), 0.35, Ease::QUAD_OUT);
}

void CityHud::dress_as_visit() {
	hall_key.set_visible(false);
	for (Control* wider : std::initializer_list<Control*>{&strip, &goal}) wider->set_size(wider->size() + Vec2(HALL + GAP, 0));
	const std::string text = Text::upper(stage_.host + "'s " + stage_.town.called);
	calls.banner(text, 4.0);
}
