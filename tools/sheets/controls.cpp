// Every control in every state it can be in, dressed as the app dresses them.
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "engine/ui/picture_box.h"
#include "engine/ui/scroll.h"
#include "engine/ui/text_field.h"
#include "engine/ui/touches.h"
#include "tools/sheets/sheet.h"

namespace {

const Color CREAM(0.98, 0.93, 0.82), INK(0.1, 0.08, 0.16), GLASS(0.045, 0.055, 0.12), GOLD(1, 0.8, 0.3), RED(0.86, 0.13, 0.17),
	NIGHT(0.12, 0.13, 0.25), CYAN(0.45, 0.95, 1), LIP(0.74, 0.6, 0.44);

// The last side of the border is the lip, and the bottom margin grows with it, so that text stays
// in the middle of the face above the lip. With the defaults the bottom margin is 24 + 10 - 3 =
// 31, against 24 at the top.
BoxStyle plate(const Color& fill, const Color& lip, double radius = 30, double lip_height = 10, double margin = 24) {
	return {.fill = fill, .border = Sides(3, 3, 3, lip_height), .border_color = lip, .radius = radius, .shadow_color = Color(0, 0, 0, 0.35),
	        .shadow_size = 10, .shadow_offset = {0, 6}, .soft_edge = 1.5, .margins = Sides(margin, margin, margin, margin + lip_height - 3)};
}

BoxStyle glass(double margin = 20) { return {.fill = GLASS, .border = 3, .border_color = CREAM, .radius = 22, .soft_edge = 1.5, .margins = margin}; }

// One fill colour decides the whole key. Below a luminance of 0.5 the text is cream and the lip a
// darker shade of the fill; brighter fills get ink and the common LIP. The states are derived from
// the same fill, so a new colour needs no list of its own.
Button& key(Node& parent, const std::string& text, const Color& fill, double size = 44) {
	bool dark = fill.luminance() < 0.5;
	Color lip = dark ? fill.darkened(0.42) : LIP;
	Button& made = parent.make<Button>(text, TextStyle{.size = size, .color = dark ? CREAM : INK}, text);
	made.set_ground(plate(fill, lip));
	// Pressed, the lip shrinks from 10 to 4 and the top margin gains the 6 it lost. The margins go
	// from 24 + 31 to 30 + 25, both 55, so the text sinks by 6 while the button keeps its height
	// and its neighbours stay put.
	BoxStyle pressed = plate(fill.darkened(0.12), lip, 30, 4);
	pressed.margins.top += 6;
	pressed.shadow_size = 4;
	made.set_ground(Button::HOVER, plate(fill.lightened(0.12), lip));
	made.set_ground(Button::PRESSED, pressed);
	made.set_ground(Button::DISABLED, plate(fill.darkened(0.5), lip.darkened(0.5)));
	made.set_text_color(Button::DISABLED, CREAM.with_alpha(0.62));
	return made;
}

Label& note(Node& parent, const std::string& text) {
	return parent.make<Label>(text, TextStyle{.font = &Font::body(600), .size = 24, .color = CREAM.with_alpha(0.62)});
}

Label& words(Node& parent, const std::string& text, double size = 32, const Color& color = CREAM) {
	return parent.make<Label>(text, TextStyle{.font = &Font::body(600), .size = size, .color = color});
}

// Paints a small landscape in code, so the sheet needs no picture from disk. It is twice as wide
// as high, which makes cropping easy to see in frames of another shape.
TextureRef hills() {
	Picture picture(200, 100);
	for (int y = 0; y < 100; ++y)
		for (int x = 0; x < 200; ++x) {
			// The sun wins over the hill and the hill over the sky. The hill's edge is a wave
			// between rows 50 and 90, as y grows downwards: at x = 0 it starts below row 70. The
			// sky fades from NIGHT at the top towards RED.
			bool sun = glm::length(Vec2(x - 150, y - 30)) < 16, hill = y > 70 - 20 * std::sin(x * 0.06);
			picture.set(x, y, sun ? GOLD : hill ? Color(0.07, 0.52, 0.56) : lerp(NIGHT, RED, y / 100.0));
		}
	return std::make_shared<Texture>(std::move(picture));
}

// A page with a heading and, under it, a column for what it shows.
Column& page(Booth& booth, const std::string& title, double height) {
	// The height set here is also the height of the picture, because take reads it back from Page.
	// Each call begins a fresh tree, so the column returned is good for one sheet only.
	Page::set_height(height);
	Node& root = booth.fresh();
	root.make<ColorBox>(Color(0.035, 0.03, 0.09)).fill();
	Column& column = root.make<Column>(24, "Page");
	column.fill({40, 30, 40, 30});
	column.make<Label>(title, TextStyle{.size = 50, .color = GOLD, .shadow_color = GOLD.with_alpha(0.4), .shadow_size = 12}).set_align(Across::CENTER);
	return column;
}

// A sixtieth of a second passes first, so what was changed just before has a frame to show in.
void take(Booth& booth, const std::string& name) {
	booth.wait(1 / 60.0);
	booth.take(name, Vec2i(1080, Page::size().y));
}

void buttons(Booth& booth) {
	Column& column = page(booth, "BUTTONS", 940);
	Tree& tree = booth.tree();
	// Each held button gets a finger of its own, counted up from 1, so all three can be down at
	// once. No finger is lifted, which keeps them pressed for the picture. Finger 0 is left for
	// the hovering.
	int finger = 1;
	for (const Color& color : {RED, NIGHT, GOLD}) {
		Row& row = column.make<Row>(20);
		for (const char* state : {"REST", "HOVER", "HELD", "OFF"}) {
			Button& made = key(row, state, color, 40);
			made.set_share(1);
			// The states are C strings, so one side is made a std::string to compare the letters;
			// two bare pointers would compare addresses.
			if (state == std::string("OFF")) made.set_enabled(false);
			// A touch is aimed at the button's middle, and page_rect gives no useful place until
			// the new button has been laid out.
			Layout::settle();
			if (state == std::string("HELD")) Touches::deliver(tree, {Touch::PRESS, finger++, made.page_rect().center()});
			// There is one pointer to hover with, so only the NIGHT row shows the hover look; the
			// other two HOVER keys stay at rest.
			if (state == std::string("HOVER") && color == NIGHT) Touches::deliver(tree, {Touch::MOVE, 0, made.page_rect().center()});
		}
	}
	Row& row = column.make<Row>(20);
	key(row, "DRILL\nFIRST", CYAN).set_share(1);
	Button& tile = key(row, "", NIGHT);
	tile.set_least({460, 260});
	PictureBox& picture = tile.make<PictureBox>(hills(), PictureBox::COVERS);
	// The insets leave the key's edge visible around the picture, 8 more at the foot, where the
	// lip is. The picture is made before the title and the panel, which lie over it.
	picture.fill({16, 16, 16, 24});
	Column& title = tile.make<Column>();
	title.fill_x(30, 30);
	title.pin_y(1, -40);
	title.make<Label>("THE DIG", TextStyle{.size = 46, .color = CREAM, .outline = 8, .outline_color = INK});
	words(title, "It goes down. So do you.", 25);
	Panel& best = tile.make<Panel>(glass(12));
	best.pin({1, 0}, {-30, 30});
	Column& figures = best.make<Column>(-6);
	note(figures, "DEEPEST").set_align(Across::CENTER);
	figures.make<Label>("1,204 M", TextStyle{.size = 28, .color = CYAN, .shadow_color = CYAN.with_alpha(0.4), .shadow_size = 6});
	Row& bare = column.make<Row>(20);
	// Centred in height, each key keeps its own size; filling it would stretch the small ones to
	// match the tallest in the row.
	for (double size : {20, 28, 36, 44}) key(bare, "HOME", NIGHT, size).set_fit(Fit::FILL, Fit::CENTER);
	take(booth, "buttons");
}

void labels(Booth& booth) {
	Column& column = page(booth, "LABELS", 1110);
	const std::string PROSE = "Your runs go on the house board. All of them, even the one with the pigeon.";
	// The same prose in each panel, long enough to wrap, so that only the alignment differs. The
	// name at its end tells which is which.
	for (auto [across, name] : {std::pair(Across::LEFT, "left"), {Across::CENTER, "middle"}, {Across::RIGHT, "right"}}) {
		Panel& panel = column.make<Panel>(glass(16));
		Label& label = words(panel, PROSE + " (" + name + ")");
		label.set_wrap(true);
		label.set_align(across);
	}
	struct Way {
		const char* name;
		std::function<void(Label&)> say;
	};
	// Each way is a caption and a function that sets up one label. To show another treatment, add
	// an entry here; the loop below builds its panel, and the grid puts two in a row.
	const Way WAYS[] = {{"two lines, ellipsis", [](Label& l) { l.set_wrap(true, 2); l.set_cut(Label::ELLIPSIS); }},
	                    {"ellipsis", [](Label& l) { l.set_cut(Label::ELLIPSIS); }},
	                    {"cut at its edge", [](Label& l) { l.set_cut(Label::AT_EDGE); }},
	                    {"lines close together", [](Label& l) { l.set_wrap(true); l.set_line_spacing(-8); }}};
	Grid& grid = column.make<Grid>(2, Vec2(20, 20));
	for (const Way& way : WAYS) {
		Panel& panel = grid.make<Panel>(glass(16));
		panel.set_share(1);
		Column& inside = panel.make<Column>(4);
		note(inside, way.name);
		way.say(words(inside, PROSE));
	}
	Row& row = column.make<Row>(20);
	row.set_pack(Fit::CENTER);
	// A glow and a drop shadow are the same setting: a shadow in the text's own colour with no
	// offset glows, while a dark one moved down by 6 looks like depth.
	row.make<Label>("GLOW", TextStyle{.size = 64, .color = CYAN, .shadow_color = CYAN.with_alpha(0.5), .shadow_size = 16});
	row.make<Label>("EDGE", TextStyle{.size = 64, .color = CREAM, .outline = 14, .outline_color = RED});
	row.make<Label>("DROP", TextStyle{.size = 64, .color = GOLD, .shadow_color = Color(0, 0, 0, 0.8), .shadow_size = 6, .shadow_offset = {0, 6}});
	CenterBox& sign = column.make<CenterBox>();
	sign.make<Label>("ON A GROUND OF ITS OWN", TextStyle{.size = 40, .color = INK}).set_ground(plate(GOLD, LIP, 20, 8, 16));
	take(booth, "labels");
}

void boxes(Booth& booth) {
	Column& column = page(booth, "BOXES", 1560);
	// The return type is written out because a lambda would otherwise return a copy of the Panel,
	// and the callers go on to set shares and pins on the one in the tree.
	auto chip = [](Node& parent, const std::string& text, const Color& color = NIGHT) -> Panel& {
		Panel& made = parent.make<Panel>(plate(color, color.darkened(0.42), 14, 6, 12));
		words(made, text, 26, color.luminance() < 0.5 ? CREAM : INK).set_align(Across::CENTER);
		return made;
	};
	note(column, "a row: 1, 3 and no share; one in the middle of its height");
	Row& row = column.make<Row>(16);
	// The room left after the gaps and the chip without a share is split 1 to 3. If that chip took
	// 108 of the 1000, then 1000 - 32 - 108 = 860 would give 215 and 645. The three lines of the
	// second chip make the row tall enough for the centring to show.
	chip(row, "1").set_share(1);
	chip(row, "3\n\n3").set_share(3);
	chip(row, "none").set_fit(Fit::FILL, Fit::CENTER);
	note(column, "a flow");
	FlowRow& flow = column.make<FlowRow>(Vec2(12, 12));
	for (const char* name : {"SLOW HANDS", "RAINY DAY", "UNDERTOW", "HEFT", "SUGAR", "A SECOND OPINION", "GRACE", "UPDRAFT"}) chip(flow, name);
	note(column, "a grid of three");
	Grid& grid = column.make<Grid>(3, Vec2(18, 18));
	for (const char* text : {"fox", "owl\nwith hat", "toad", "moth"}) chip(grid, text, GOLD).set_share(1);
	note(column, "free: corners, middle, between the edges");
	Panel& room = column.make<Panel>(glass(14));
	room.set_share(1);
	Control& free = room.make<Control>();
	// Each chip is pinned by the share it names, 0 being the near edge and 1 the far one. The text
	// keeps three characters of the number: "0.500000" becomes "0.5".
	for (const Vec2& share : {Vec2(0, 0), Vec2(1, 0), Vec2(0.5, 0.5), Vec2(1, 1), Vec2(0, 1)})
		chip(free, "at " + std::to_string(share.x).substr(0, 3) + ", " + std::to_string(share.y).substr(0, 3)).pin(share);
	Panel& foot = chip(free, "across, 60 above the foot", RED);
	foot.fill_x(220, 220);
	foot.pin_y(1, -60);
	take(booth, "boxes");
}

void lists(Booth& booth) {
	Column& column = page(booth, "LISTS", 1300);
	Tree& tree = booth.tree();
	Scroll& strip = column.make<Scroll>(Scroll::ACROSS);
	Row& chips = strip.make<Row>(12);
	for (const char* name : {"BURROW", "BAKERY", "ATTIC", "HARBOUR", "NIGHT SHIFT", "ORCHESTRA"}) key(chips, name, NIGHT, 28);
	Row& row = column.make<Row>(20);
	row.set_share(1);
	// Plain pointers serve here, since the row owns the lists and outlives this vector.
	std::vector<Scroll*> lists;
	for (int i = 0; i < 3; ++i) {
		Scroll& list = row.make<Scroll>();
		list.set_share(1);
		list.set_bar(14, BoxStyle{.fill = CREAM.with_alpha(0.12), .radius = 7}, BoxStyle{.fill = GOLD, .radius = 7});
		Column& cards = list.make<Column>(14);
		for (int n = 1; n <= 9; ++n) {
			Panel& card = cards.make<Panel>(glass(16));
			Column& text = card.make<Column>(4);
			words(text, "CARD " + std::to_string(n), 34, GOLD);
			words(text, "Falls off the edge when nobody looks.", 26).set_wrap(true);
		}
		lists.push_back(&list);
	}
	// Sizes must be settled before the lists are scrolled and before the third one's middle is
	// read for the finger.
	Layout::settle();
	strip.set_offset(120);
	lists[1]->set_offset(500);
	Vec2 at = lists[2]->page_rect().center();
	Touches::deliver(tree, {Touch::PRESS, 0, at});
	// The third list is still at its start when it is dragged down by 300, so it is pulled past
	// its edge. The finger isn't lifted, and the picture catches it held there.
	Touches::deliver(tree, {Touch::MOVE, 0, at + Vec2(0, 300)});
	take(booth, "lists");
}

void fields(Booth& booth) {
	Column& column = page(booth, "WRITING AND PICTURES", 1080);
	auto field = [&](const std::string& text) -> TextField& {
		TextField& made = column.make<TextField>("Name your town", TextStyle{.size = 44, .color = INK});
		made.set_least({0, 96});
		made.set_align(Across::CENTER);
		// The lit style is a copy of the paper with another border colour, so both take the same
		// room and the field doesn't move when it changes.
		BoxStyle paper{.fill = CREAM, .border = 4, .border_color = LIP, .radius = 18, .margins = 12}, lit = paper;
		lit.border_color = CYAN;
		made.set_ground(paper, lit);
		made.set_text(text);
		return made;
	};
	// The empty text leaves the hint "Name your town" to be seen.
	field("");
	field("Puddlewick");
	TextField& long_one = field("A town whose name goes on and on, far past its sign");
	TextField& selected = field("Upper Wobble");
	selected.set_selects_all(true);
	Layout::settle();
	long_one.focus();
	take(booth, "fields_writing");
	// Focus moves from the long name to the field that selects all its text, so the two pictures
	// show two different fields being written in.
	selected.focus();
	Row& row = column.make<Row>(20);
	row.set_share(1);
	TextureRef picture = hills();
	for (PictureBox::Manner manner : {PictureBox::WHOLE, PictureBox::COVERS, PictureBox::COVERS}) {
		Panel& frame = row.make<Panel>(glass(10));
		frame.set_share(1);
		// The frame is already in the row when its children are counted, so 3 means the last one.
		// Its focus (0.75, 0.3) is the sun in hills, at (150, 30) of 200 by 100; the second frame
		// crops about the middle for comparison.
		frame.make<PictureBox>(picture, manner).set_focus(row.children().size() == 3 ? Vec2(0.75, 0.3) : Vec2(0.5, 0.5));
	}
	take(booth, "fields");
}

// The order is free, as each of these starts a page of its own.
Sheet sheet("controls", [](Booth& booth) {
	buttons(booth);
	labels(booth);
	boxes(booth);
	lists(booth);
	fields(booth);
});

}  // namespace
