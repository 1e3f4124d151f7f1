// The pieces that every screen is built from, at several sizes and in every state.
#include "engine/tree/tree.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/common/settings.h"
#include "src/floor/trophy.h"
#include "src/online/arcade_client.h"
#include "src/online/updates/auto_updater.h"
#include "src/pages/update_pip.h"
#include "src/ui/dots.h"
#include "src/ui/first_visit.h"
#include "src/ui/home_art/bulbs.h"
#include "src/ui/home_art/screen.h"
#include "src/ui/home_button.h"
#include "src/ui/rolling_number.h"
#include "src/ui/ui_kit.h"
#include "tools/sheets/sheet.h"

namespace {

using namespace UiKit;

// Begins a new page and returns the column that its pieces go into. The fresh tree drops the page
// before it, so controls of an earlier page must not be used after this call.
Column& page(Booth& booth, double height) {
	Page::set_height(height);
	Node& root = booth.fresh();
	root.make<ColorBox>(Color(0.05, 0.045, 0.11)).fill();
	root.make<HomeArt::Backdrop>();
	root.make<HomeArt::Shade>();
	Column& column = root.make<Column>(26, "Page");
	column.fill({40, 36, 40, 36});
	return column;
}

void take(Booth& booth, const std::string& name) {
	booth.wait(0.6);
	booth.take(name, Vec2i(1080, Page::size().y));
}

// Presses a control and leaves the finger down, so that the picture shows it held. The layout is
// settled first, because the press goes to the control's centre on the page and a new control has
// no place until then. The finger's number goes up with each call, also across pages, so that many
// controls can be held at once.
void hold(Booth& booth, Control& control) {
	static int finger = 1;
	Layout::settle();
	Touches::deliver(booth.tree(), {Touch::PRESS, finger++, control.page_rect().center()});
}

void note(Node& parent, const std::string& text) { parent.add(label(text, 24, CREAM_DIM, body(600), Across::LEFT)); }

void buttons(Booth& booth) {
	Column& column = page(booth, 1800);
	const std::pair<const char*, Color> FILLS[] = {{"PLAY", RED}, {"YES", TEAL}, {"MENU", NIGHT}, {"MISS", PINK}, {"CASH", GOLD}, {"BEST", CYAN}, {"PAPER", CREAM}};
	note(column, "at rest, held, disabled");
	std::vector<Control*> held;
	for (const auto& [word, fill] : FILLS) {
		Row& row = column.make<Row>(24);
		for (int state = 0; state < 3; ++state) {
			Button& made = row.add(button(word, 116, fill));
			// All three share the row equally, so the states differ in their look and not in their
			// width.
			made.set_share(1);
			if (state == 1) held.push_back(&made);
			if (state == 2) made.set_enabled(false);
		}
	}
	note(column, "heights 60 (so 96), 96, 130, 180; texts 28 to 76");
	Row& sizes = column.make<Row>(24);
	// Only the first pair names its type; the others take it from there. Each button keeps its own
	// height and is centred in the row, which would otherwise hide the difference.
	for (auto [height, size] : {std::pair(60, 28), {96, 40}, {130, 54}, {180, 76}}) sizes.add(button("GO", height, TEAL, size)).set_fit(Fit::FILL, Fit::CENTER);
	sizes.add(button("TWO\nLINES", 180, RED, 40)).set_share(1);
	note(column, "sound, help, HOME with an update at hand");
	Row& row = column.make<Row>(24);
	row.add(sound_toggle()).set_fit(Fit::START, Fit::CENTER);
	row.add(FirstVisit::help_button(96)).set_fit(Fit::START, Fit::CENTER);
	row.add(FirstVisit::help_button(116)).set_fit(Fit::START, Fit::CENTER);
	row.add(HomeButton::create()).set_fit(Fit::START, Fit::CENTER);
	AutoUpdater& updater = booth.tree().root().make<AutoUpdater>();
	// Set by hand, so that an update is at hand without any being looked for. It stands before the
	// watch starts below.
	updater.state = AutoUpdater::WAITING_TAP;
	UpdatePip::watch(booth.tree());
	// Added after the watch began and straight to the root, while the one in the row was there
	// before it, so both orders are on the sheet.
	booth.tree().root().add(HomeButton::create());
	// Pressed only now that the page is complete, since pieces added after a press could still
	// move the button away from under its finger.
	for (Control* control : held) hold(booth, *control);
	take(booth, "kit_buttons");
}

class DotCloud : public Control {
protected:
	void draw(Canvas& canvas) override {
		Dots dots;
		for (int i = 0; i < 60; ++i) {
			// Each dot turns by the same angle and its distance grows with the square root of its
			// number, which spreads the dots evenly: from 7 * sqrt(0.5), about 5, to 7 *
			// sqrt(59.5), about 54. They also grow, from a radius of 1 to 5.13, so that small and
			// large ones are seen together.
			double turn = i * 2.399963, way = 7 * std::sqrt(i + 0.5);
			dots.circle(size() * 0.5 + Vec2(std::cos(turn), std::sin(turn)) * way, 1 + i * 0.07, lerp(GOLD, PINK, i / 60.0));
		}
		dots.draw(canvas);
	}
};

void texts(Booth& booth) {
	Column& column = page(booth, 1640);
	column.add(page_title("SETTINGS", 78));
	column.add(title_sign("HOUSE RULES"));
	column.add(title_sign("A LONG ONE THAT HAS TO SHRINK", TEAL));
	Row& colors = column.make<Row>(10);
	for (const Color& color : {CREAM, LIP, RED, RED_DARK, INK, GLASS, NIGHT, GOLD, CYAN, PINK, TEAL, BULB}) {
		// A dark colour is paired with a still darker shade of itself, a light one with LIP.
		Panel& chip = colors.make<Panel>(plate(color, color.luminance() < 0.5 ? color.darkened(0.42) : LIP, 14, 6, 10));
		chip.set_share(1);
		chip.set_least({0, 60});
	}
	Row& figures = column.make<Row>(24);
	figures.set_pack(Fit::CENTER);
	// The size chooses the colour: 34 is CYAN, 54 is GOLD and 76 is PINK.
	for (double size : {34, 54, 76}) lit(figures.add(label("8,960", size, size < 50 ? CYAN : size < 60 ? GOLD : PINK)));
	RollingNumber& rolling = figures.add(RollingNumber::create(64, CYAN));
	rolling.set_value(1204, true);
	figures.make<DotCloud>().set_least({130, 110});
	for (double radius : {14, 22, 34}) {
		Row& row = column.make<Row>(24);
		Panel& dark = row.make<Panel>(glass(radius, 26));
		dark.set_share(1);
		Column& words = dark.make<Column>(8);
		words.add(label("HEFT", 40, GOLD));
		words.add(prose("Every coin weighs a little more. The pile notices.", 32));
		// The fourth value grows with the radius: about 8.3 for 14, 9.7 for 22 and 11.7 for 34.
		Panel& light = row.make<Panel>(plate(GOLD, LIP, radius, 6 + radius / 6, 26));
		light.set_share(1);
		Column& inked = light.make<Column>(8);
		inked.add(label("SUGAR", 40, RED_DARK));
		inked.add(prose("Coins stick together for a round.", 32, INK_SOFT, 600));
	}
	// Takes what height the column has left. The hint is put at a position inside it and not laid
	// out by the column.
	Control& room = column.make<Control>();
	room.set_share(1);
	FirstVisit::show_on(room, {"Tap to drop a coin. The shelf does the rest.", "What falls over the front edge is yours."}, 20).set_position({32, 20});
	take(booth, "kit_texts");
}

void frames(Booth& booth) {
	Column& column = page(booth, 2100);
	column.add(HomeArt::sign_title("MADE OF WOOD AND LIGHT"));
	HomeArt::Bulbs& bulbs = column.make<HomeArt::Bulbs>(0);
	HomeArt::Bulbs& others = column.make<HomeArt::Bulbs>(1);
	// Both rows are posed at the same moment, so what differs between them comes from the 0 and
	// the 1 they were made with.
	bulbs.pose(0);
	others.pose(0);
	const char* COLORS[] = {HomeArt::RED, HomeArt::PURPLE, HomeArt::TEAL, HomeArt::PINK, HomeArt::ORANGE, HomeArt::GREEN, HomeArt::BLUE, HomeArt::GOLD, HomeArt::STEEL};
	Grid& bodies = column.make<Grid>(3, Vec2(60, 60));
	std::vector<Control*> held;
	for (const char* color : COLORS) {
		Panel& body = bodies.make<Panel>(HomeArt::body(color));
		body.set_share(1);
		Column& inside = body.make<Column>(16);
		Panel& glass = inside.make<Panel>(HomeArt::plate(14));
		glass.add(prose("on glass", 30));
		Row& keys = inside.make<Row>(30);
		keys.add(HomeArt::key_button("GO", 96, color, 36)).set_share(1);
		// The same key a second time: the one before stays at rest, and this one is pressed at the
		// end.
		held.push_back(&keys.add(HomeArt::key_button("GO", 96, color, 36)));
		held.back()->set_share(1);
	}
	Row& row = column.make<Row>(40);
	// The text grows with the key: about 40, 49 and 63 for the heights 96, 116 and 150.
	for (double height : {96, 116, 150}) row.add(HomeArt::key_button("CREDITS", height, HomeArt::STEEL, height * 0.42)).set_share(1);
	for (Control* control : held) hold(booth, *control);
	take(booth, "kit_frames");
}

void screens(Booth& booth) {
	Column& column = page(booth, 2300);
	Grid& grid = column.make<Grid>(2, Vec2(28, 28));
	grid.set_share(1);
	double at = 0.45;
	for (const HomeArt::ScreenArt& art : HomeArt::SCREENS) {
		Panel& body = grid.make<Panel>(HomeArt::body(HomeArt::PURPLE));
		body.set_share(1);
		HomeArt::Screen& screen = body.add(HomeArt::screen(art.game));
		screen.set_words(60);
		// Each screen is posed 0.2 later than the one before, from 0.45 on, so that they don't all
		// show the same moment.
		screen.pose(at);
		at += 0.2;
	}
	// Player 2 is "me" in the state below, so the phone's own player won the past week and now
	// leads by 3 to 1. Player 3 is the one that the state has a name for.
	const Map week{{"start", "2026-03-02"}, {"end", "2026-03-08"}, {"winner", 2}, {"standings", List{Map{{"player_id", 2}, {"points", 11}}}}};
	const Map cup{{"start", "2026-03-09"}, {"past", List{week}}, {"standings", List{Map{{"player_id", 2}, {"points", 3}}, Map{{"player_id", 3}, {"points", 1}}}}};
	// Not part of the tree. The trophies get its address, so it has to live until the picture is
	// taken at the end of this function.
	ArcadeClient house;
	house.state = {{"me", Map{{"id", 2}}}, {"players", List{Map{{"id", 3}, {"name", "Granny"}}}}};
	column.make<Trophy>(cup, &house);
	// Without a cup there are two more cases: a line that says why, and below it an empty line
	// with figures to show instead.
	column.make<Trophy>(Map(), &house, "The weekly cup will show up when Fenk answers.");
	column.make<Trophy>(Map(), &house, "", Map{{"runs", 214}, {"coins_won", 1234567}, {"coins_dropped", 98765}});
	take(booth, "kit_screens");
}

Sheet sheet("kit", [](Booth& booth) {
	Settings::use_file("");
	buttons(booth);
	texts(booth);
	frames(booth);
	screens(booth);
});

}  // namespace
