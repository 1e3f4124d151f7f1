/*
 * Draws the picnic lawn in staged scenes, mostly as film strips that show how towers, bugs and
 * blows move. A Picnic couples a game with the field that shows it, and its time moves on when
 * pass() advances the field. Film gives every frame a Picnic of its own, plays the same scene into
 * it and lets it run a little longer than the frame to its left. Rows must all be added before the
 * film is taken, since they add up to the height of the picture. The crowd needs just one Picnic,
 * and the drawn shapes need no game at all.
 */
#include "engine/canvas/sketch.h"
#include "src/picnic/lawn/picnic_field.h"
#include "src/picnic/lawn/picnic_shapes.h"
#include "tools/sheets/sheet.h"

#include <list>

namespace {

// A lawn with a game of its own, and money.
struct Picnic {
	PicnicGame game;
	PicnicField& field;

	explicit Picnic(Node& parent, double cell = 120) : field(parent.make<PicnicField>()) {
		game.start_run();
		// Set after start_run(), so that starting can't overwrite it, and high enough for a
		// scene's towers and upgrades.
		game.crumbs = 1'000'000;
		field.setup(game, cell);
	}
	void pass(double seconds) {
		// A part of a step counts as a whole one: 0.18 s makes 11 steps. The small margin keeps a
		// rounding remainder from adding a step to times that divide evenly, such as 0.5 s with
		// its 30.
		for (double left = seconds; left > 1e-6; left -= 1 / 60.0) field.advance(1 / 60.0);
	}
	void build(Id kind, const Vec2i& cell, int level = 3) {
		game.build(kind, cell);
		for (int i = 1; i < level; ++i) game.upgrade(game.tower_at(cell));
	}
	// A wave without bugs of its own, which doesn't end.
	void send_wave(int number = 1) {
		game.wave = number - 1;
		// The one ant is planned so late that no scene gets to it, and while it's still to come
		// the wave stays open.
		game.next_plan = {{1e6, "ant"}};
		game.send_wave();
	}
	PicnicGame::Bug& let_in(Id kind, double d, double health = 1) {
		PicnicGame::Bug& bug = game.let_in(kind, d);
		// hp_max follows, so the bug enters unhurt however tough it is. A caller who wants it
		// wounded lowers hp afterwards.
		bug.hp *= health, bug.hp_max = bug.hp;
		return bug;
	}
};

// The same scene in moments that follow each other, row by row: so one judges how things move.
class Film {
public:
	Film(Booth& booth, const Vec2& window, double cell) : booth_(booth), page_(booth.fresh()), window_(window), cell_(cell) {}

	// Looks at this corner of the lawn; the scene begins `before` the first picture.
	void row(const Vec2& corner, double before, double apart, const std::function<void(Picnic&)>& scene) {
		// As many frames as fit whole: a window of 2.2 cells at 80 is 176 wide, which gives 6.
		// They start 180 apart, so the width left over is spread between them.
		const int COUNT = int(1080 / (window_.x * cell_));
		for (int i = 0; i < COUNT; ++i) {
			Control& frame = page_.make<Control>();
			frame.set_clips(true);
			frame.place({Vec2(i * 1080.0 / COUNT, down_), window_ * cell_ - Vec2(4)});
			Picnic& picnic = picnics_.emplace_back(frame, cell_);
			// Moves the lawn so that the corner lies at the frame's top left; the clipping hides
			// the rest.
			picnic.field.set_position(-corner * cell_);
			scene(picnic);
			picnic.pass(before + i * apart);
		}
		down_ += window_.y * cell_;
	}
	void take(const std::string& name) { booth_.take(name, {1080, int(down_)}); }

private:
	Booth& booth_;
	Node& page_;
	Vec2 window_;
	double cell_, down_ = 0;
	// A list, because its elements stay where they are as more are added, and each field was set
	// up with the game inside its Picnic.
	std::list<Picnic> picnics_;
};

Sheet towers("picnic_towers", [](Booth& booth) {
	Film film(booth, {2.2, 2.5}, 80);
	for (Id kind : PicnicGame::TOWER_ORDER)
		film.row({2.3, 2.1}, kind == "swatter" ? 1.55 : 0.5, kind == "soda" || kind == "swatter" ? 0.1 : 0.05, [&](Picnic& picnic) {
			picnic.build(kind, {3, 3});
			picnic.send_wave();
			picnic.let_in("ant", kind == "swatter" ? 2.8 : 4.3, 100);
			// The frames run from 1.55 to 2.05 s in steps of 0.1, so a wait of 1.8 ends between
			// the third and the fourth.
			if (kind == "swatter") picnic.game.towers[0].wait = 1.8;
		});
	film.take("picnic_towers");
});

Sheet bugs("picnic_bugs", [](Booth& booth) {
	Film film(booth, {1.8, 1.3}, 100);
	for (const PicnicGame::BugKind& kind : PicnicGame::BUGS)
		film.row({1.9, 1.75}, 0.1, 0.08, [&](Picnic& picnic) {
			picnic.send_wave();
			picnic.let_in(kind.id, 4).hp *= 0.6;
		});
	film.row({1.9, 1.75}, 0.1, 0.08, [&](Picnic& picnic) {
		picnic.send_wave();
		picnic.let_in("pillbug", 3.8).hp *= 0.5;
	});
	film.take("picnic_bugs");
});

Sheet blows("picnic_blows", [](Booth& booth) {
	Film film(booth, {3, 3}, 70);
	// Five frames fit a row, so the first two rows run on evenly from 0.02 to 0.56 s. The third
	// goes on at 0.62 in wider steps, up to 1.22.
	for (double begin : {0.02, 0.32, 0.62})
		film.row({1.5, 1}, begin, begin < 0.6 ? 0.06 : 0.15, [](Picnic& picnic) {
			picnic.send_wave();
			for (double d : {4.0, 4.5, 5.0}) picnic.let_in("ant", d, d < 4.2 ? 1 : 0.5);
			picnic.field.swat({3.2, 2.5});
		});
	film.row({3, 10}, 0.05, 0.9, [](Picnic& picnic) {
		picnic.send_wave();
		for (int i = 0; i < 8; ++i) picnic.let_in("ant", 33.2 - i * 0.55);
	});
	film.take("picnic_blows");
});

// All that a lawn can hold, and a full wave: everybody must be told apart.
Sheet crowd("picnic_crowd", [](Booth& booth) {
	Picnic picnic(booth.fresh());
	// Counts the towers that stand, not the tries, so cells where none gets built are passed over.
	// Adding i / 9 shifts the kinds from row to row, so that columns don't repeat.
	for (int i = 0; picnic.game.towers.size() < 80; ++i)
		picnic.build(PicnicGame::TOWER_ORDER[(i * 3 + i / 9) % 5], {i % 9, i / 9}, 1 + i % 3);
	picnic.send_wave(30);
	const Id GROUPS[] = {"ant", "beetle", "fly", "snail", "ant", "wasp", "pillbug", "ant", "fly", "ant"};
	// Bugs come in groups of four, with the queen in place of one ant. The health of 400 keeps
	// them all on the lawn until the picture.
	for (int i = 0; i < 40; ++i) picnic.let_in(i == 29 ? "queen" : GROUPS[i / 4], 0.6 + i * 0.8, 400);
	picnic.pass(1.7);  // the swatters are about to strike
	booth.take("picnic_crowd", {1080, 1560});
});

// What shows when the pictures are missing.
Sheet shapes("picnic_shapes", [](Booth& booth) {
	booth.fresh().make<Sketch>([](Canvas& canvas) {
		canvas.rect({0, 0, 1080, 420}, PicnicArt::GRASS);
		auto each = [&](int i, double y, auto draw) {
			canvas.push(Transform2D::of(Vec2(90 + i * 150, y), 0, Vec2(170)));
			draw();
			canvas.pop();
		};
		for (size_t i = 0; i < PicnicGame::BUGS.size(); ++i)
			each(int(i), 100, [&] { PicnicShapes::bug(canvas, PicnicGame::BUGS[i].id, 0.3, i % 2); });
		for (int i = 0; i < 5; ++i) each(i, 290, [&] { PicnicShapes::tower(canvas, PicnicGame::TOWER_ORDER[i], -0.6, 0, 0.3); });
		each(6, 290, [&] { PicnicShapes::cake(canvas, 5, 8); });
	});
	booth.take("picnic_shapes", {1080, 420});
});

}  // namespace
