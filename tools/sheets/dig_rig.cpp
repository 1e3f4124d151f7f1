/*
 * Lays out drawings of the digging rig and takes each as a named picture through a Booth. The
 * first sheets go through rows(), which sets up a grid of Stand items, each with its own DigGame
 * and RigMotion, and lets a small function dress every one; time passes there only as that
 * function calls pass(). The later sheets use Below, which clears a gallery in a full game, puts a
 * DigView over it and lets booth.wait() move things on. In both, tiers must be set before hull or
 * fuel is filled, as the limits are read at that moment.
 */
#include "engine/canvas/item.h"
#include "src/dig/view/dig_view.h"
#include "src/dig/view/life/plug_look.h"
#include "src/dig/view/life/trap_look.h"
#include "src/dig/view/rig/rig_drawing.h"
#include "tools/sheets/sheet.h"

#include <list>

namespace {

using Line = DigData::Line;

// A rig by itself on dark ground, as wide as its place.
class Stand : public CanvasItem {
public:
	DigGame game;
	RigMotion motion;

	Stand() : CanvasItem("Stand") {
		game.state = DigGame::DRIVE;
		game.facing = 1;
		set_scale(RigFrame::DRAW_SCALE);
	}
	void all(int tier) { game.tiers.fill(tier), game.hull = game.max_hull(); }
	// Lets it go on like this.
	void pass(double seconds) {
		// Goes in whole steps of a sixtieth and rounds up, so 0.001 still makes one step. The 1e-6
		// keeps a rounding leftover from adding another: 0.5 gives 30 steps.
		for (; seconds > 1e-6; seconds -= 1 / 60.0) motion.step(game, 1 / 60.0);
		// This overwrites scale and angle, so a caller that wants its own has to set them after
		// pass().
		set_scale(motion.scale(motion.facing())), set_angle(motion.lean);
	}

protected:
	void draw(Canvas& canvas) override { RigDrawing(canvas, game, motion, gears_).draw(); }

private:
	RigGears gears_;
};

class Ground : public CanvasItem {
public:
	explicit Ground(double high) : CanvasItem("Ground"), high_(high) {}

protected:
	void draw(Canvas& canvas) override { canvas.gradient({0, 0, 1080, high_}, {0.3, 0.23, 0.2}, {0.2, 0.15, 0.14}); }

private:
	double high_;
};

// In rows of so many.
void rows(Booth& booth, const std::string& name, int count, int across, double high, const std::function<void(Stand&, int)>& dress) {
	Node& page = booth.fresh();
	// Rounds up, so that a last row that is not full still gets its height: 10 rigs, 2 across and
	// 300 high, make 5 rows and 1500.
	const double all = high * ((count + across - 1) / across);
	page.make<Ground>(all);
	for (int i = 0; i < count; ++i) {
		Stand& stand = page.make<Stand>();
		// The rig stands a little left of its cell's middle and 34 above the row's lower end. With
		// 2 across and 300 high, number 3 lands at 783, 566.
		stand.set_position({1080.0 / across * (i % across + 0.45), high * (i / across + 1) - 34});
		// Dressing comes after placing, so that it may still move the stand.
		dress(stand, i);
	}
	booth.take(name, {1080, int(all)});
}

Sheet tiers("dig_tiers", [](Booth& booth) {
	rows(booth, "dig_tiers", 10, 2, 300, [](Stand& stand, int i) {
		stand.all(i);
		// Multiplied before it is divided, as these are whole numbers: the first rig is empty, the
		// last exactly full.
		stand.game.cargo_count = stand.game.capacity() * i / 9;
		stand.pass(0.5 + 0.1 * i);
	});
});

// One line at a time, on the stock rig: each step must show.
Sheet lines("dig_lines", [](Booth& booth) {
	static constexpr std::array<int, 4> STEPS = {1, 3, 6, 9};
	rows(booth, "dig_lines", DigData::LINES * 4, 4, 250, [](Stand& stand, int i) {
		stand.game.tiers[i / 4] = STEPS[i % 4];
		stand.game.hull = stand.game.max_hull();
		stand.game.cargo_count = 4;
		if (Line(i / 4) == Line::ENGINE) stand.game.thrusting = 1, stand.game.grounded = false;
		stand.pass(0.5);
	});
});

Sheet looks("dig_looks", [](Booth& booth) {
	rows(booth, "dig_looks", 18, 3, 270, [](Stand& stand, int i) {
		// Columns are tiers 0, 4 and 8, rows the six paints. Ornaments go round after 8 and marks
		// after 9, so their pairings shift from row to row.
		stand.all(i % 3 * 4);
		stand.game.look.paint = i / 3;
		stand.game.look.ornament = i % 8;
		for (int mark = 0; mark < i % 9; ++mark) stand.game.marks[mark] = 1;
		stand.pass(0.4);
	});
});

Sheet poses("dig_poses", [](Booth& booth) {
	rows(booth, "dig_poses", 16, 4, 290, [](Stand& stand, int i) {
		DigGame& game = stand.game;
		stand.all(i < 12 ? 2 : 7);
		const int step = i % 4;
		switch (i / 4) {
		case 0:  // drives
			game.vel = {3.5, 0};
			stand.pass(0.5 + 0.06 * step);
			break;
		case 1:  // lets its arm down and digs
			game.state = DigGame::DIG, game.dig_dir = {0, 1};
			// Uneven times, close together at first to catch the arm on its way, and then one long
			// after.
			stand.pass(std::array{0.05, 0.12, 0.3, 2.0}[step]);
			break;
		case 2:  // lands
			stand.pass(0.3);
			stand.motion.landed(20);
			// Since pass() rounds up, the four show 1, 4, 7 and 10 steps after the landing.
			stand.pass(0.001 + 0.05 * step);
			break;
		default:
			if (step == 0) game.thrusting = 1, game.grounded = false, game.vel = {4, -4};
			if (step == 1) game.facing = -1, game.state = DigGame::DIG, game.dig_dir = {-1, 0};
			if (step == 2) game.state = DigGame::WRECK, game.hull = 0;
			if (step == 3) game.state = DigGame::LIFT, game.hull *= 0.4;
			stand.pass(1.5);
		}
	});
});

// Tread and drill near by, a twelfth of their turn apart.
Sheet gears("dig_gears", [](Booth& booth) {
	rows(booth, "dig_gears", 12, 2, 380, [](Stand& stand, int i) {
		stand.all(i < 6 ? 3 : 9);
		stand.game.tiers[int(Line::CARGO)] = 0;
		stand.game.vel = {3, 0}, stand.game.state = DigGame::DIG;
		// Each stand runs one step longer than the one before, which is what moves tread and drill
		// on between them.
		stand.pass(0.4 + i / 60.0);
		stand.set_scale(2.6);
		stand.set_position(stand.position() - Vec2(140, 0));
	});
});

// In the ground, as one plays it: a gallery dug by hand, and who comes to see.
struct Below {
	DigGame& game;
	DigView& view;

	// The comma makes prepare() run before the view is built, so the view starts from the finished
	// scene. It also needs game to be declared ahead of view, since members are set up in that
	// order.
	Below(Node& page, int row, int tier) : game(page.make<DigGame>(5)), view((prepare(row, tier), page.make<DigView>(game))) {}
	void prepare(int row, int tier) {
		game.set_ticks(false);
		game.tiers.fill(tier);
		game.hull = game.max_hull(), game.fuel = game.tank();
		// Clears the gallery in columns 11 to 18, then a shaft through it at column 12, then a
		// pocket above in columns 13 to 17. Creatures are later placed by these cells.
		for (int c = 11; c < 19; ++c) game.world->clear(c, row);
		for (int r = row - 4; r < row + 5; ++r) game.world->clear(12, r);
		for (int r = row - 4; r < row - 2; ++r)
			for (int c = 13; c < 18; ++c) game.world->clear(c, r);
		game.state = DigGame::DRIVE, game.on_trip = true;
		// Half the rig's height above the lower edge of its row, so it stands on the floor. The
		// previous position is set as well, so that no movement is left between the two.
		game.pos = game.prev_pos = {15.5, row + 1 - DigGame::RIG_H / 2};
		game.facing = 1, game.grounded = true;
	}
};

Sheet below("dig_below", [](Booth& booth) {
	for (const auto& [name, row, tier] : {std::tuple("dig_below_top", 12, 0), {"dig_below_sump", 420, 4}, {"dig_below_hush", 1040, 8}}) {
		Below scene(booth.fresh(), row, tier);
		scene.game.spawn_creature(DigData::DRIFTER, {14.5, row - 2.5});
		scene.game.spawn_creature(DigData::BURROWER, {17.5, row - 2.5});
		// This one starts in a cell that was not cleared, two rows below the gallery; the other
		// three start in open cells.
		scene.game.spawn_creature(DigData::BURROWER, {14.5, row + 2.5});
		scene.game.spawn_creature(DigData::DIMMER, {12.5, row + 3.5});
		booth.wait(1.2);
		booth.take(name, {1080, 1500});
	}
});

// What the last shift left, with a beam that is about to go; then the way out.
Sheet works("dig_works", [](Booth& booth) {
	// Looks down column 15 in steps of 10 for the layer, in a world of the same seed as the one
	// Below makes, then goes 20 further in. Another seed in only one of them could put the scene
	// elsewhere.
	const int row = [] {
		int r = 0;
		while (DigArt::layer_key(DigWorld(5).layer_at(15, r)) != "oldworks") r += 10;
		return r + 20;
	}();
	Below scene(booth.fresh(), row, 6);
	DigWorld& world = *scene.game.world;
	// Makes a floor of rock and a roof of timber for the gallery, and under it a second passage
	// between timber and rock. The kinds set here also close the shaft where it crosses them.
	for (int c = 11; c < 19; ++c) {
		world.set_kind(c, row + 1, DigData::ROCK), world.set_kind(c, row - 1, DigData::TIMBER);
		world.clear(c, row + 3), world.set_kind(c, row + 2, DigData::TIMBER), world.set_kind(c, row + 4, DigData::ROCK);
	}
	for (int c : {11, 13, 17, 18}) world.set_kind(c, row + 3, DigData::CACHE);
	// Replaces two of the roof timbers just set, so it must come after the loop above. Only the
	// one at column 17 is sprung below; the other stays armed in the picture.
	for (int c : {12, 17}) world.set_kind(c, row - 1, DigData::RIGGED), scene.game.arm_trap(c, row - 1);
	booth.wait(1.1);
	scene.view.traps.sprung(17, row - 1);
	booth.wait(0.12);
	booth.take("dig_works", {1080, 1500});
	scene.view.plug.pulled();
	booth.wait(2);
	booth.take("dig_flood", {1080, 1500});
});

// Creatures in a lit cave: they must be somebody, also while they wait.
Sheet life("dig_life", [](Booth& booth) {
	Below scene(booth.fresh(), 30, 9);
	// Opens one cave of 8 by 11 cells around the gallery, so that all five creatures start in the
	// open.
	for (int c = 11; c < 19; ++c)
		for (int r = 25; r < 36; ++r) scene.game.world->clear(c, r);
	scene.game.spawn_creature(DigData::DRIFTER, {12.2, 27.6});
	scene.game.spawn_creature(DigData::DRIFTER, {14, 28.4});
	scene.game.spawn_creature(DigData::BURROWER, {17.6, 28.5});
	scene.game.spawn_creature(DigData::BURROWER, {14.5, 33});
	scene.game.spawn_creature(DigData::DIMMER, {17.6, 33});
	for (const char* name : {"dig_life_1", "dig_life_2", "dig_life_3"}) {
		booth.wait(0.7);
		booth.take(name, {1080, 1500});
	}
});

}  // namespace
