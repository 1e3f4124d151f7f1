// The stacking cabinet: a tower half way up, from the player's place and from near by, each answer to play, the prize on
// its way down.
#include "src/tall_order/stage/tall_order_blocks.h"
#include "src/tall_order/stage/tall_order_stage.h"
#include "tools/sheets/sheet.h"

namespace {

constexpr Vec2i PAGE{1080, 2400};
using Game = TallOrderGame;
using Blocks = TallOrderBlocks;

// A stage whose game was played up to a row; every third landing is a little off.
struct Hall {
	Booth& booth;
	World& world;
	TallOrderStage& stage;
	Game& game;

	explicit Hall(Booth& booth, int height = 0)
		: booth(booth), world(booth.fresh().make<World>()), stage(world.make<TallOrderStage>()), game(world.make<Game>()) {
		World::set_page(PAGE);
		stage.follow(game);
		stage.frame(0.15, 0.035);
		// Plays the real game row by row. A choice has to be answered first, because drop_at()
		// waits for a sliding block and none would come. Rows 2, 5, 8 and so on land 0.12 beside
		// the one below.
		while (game.height < height) {
			if (game.state == Game::CHOICE) game.keep_going();
			drop_at(game.height % 3 == 2 ? 0.12 : 0);
		}
	}
	// The block moves on with each step and seldom meets a place exactly, so 0.07 to either side
	// will do: for 0.12 it lands between 0.05 and 0.19. `beside` must lie within reach of the
	// slide, or the wait has no end.
	void drop_at(double beside) {
		while (!game.sliding() || std::abs(game.x - game.below().x - beside) > 0.07) booth.wait(1 / 60.0);
		game.drop();
	}
	void near(const std::string& name, const Vec3& target, double height) {
		Camera& camera = *stage.camera;
		const Transform rest = camera.transform();
		const double angle = camera.angle;
		camera.set_transform({rest.basis, target + rest.basis[2] * 9.0});
		// Keeps the player's direction but stands 9 from the target, and opens the angle until
		// `height` fills the picture there: half of it over 9 is height / 18. A height of 4 gives
		// about 25 degrees.
		camera.angle = 2 * degrees(std::atan(height / 18));
		booth.take(name, {1600, 1200}, 1600);
		// Taking the picture changed the page to its own shape. The saved angle and place come
		// back after the page, so that the change of page can't alter them.
		World::set_page(PAGE);
		camera.angle = angle;
		camera.set_transform(rest);
	}
};

struct Answer {
	const char* name;
	double after;  // seconds until the picture
	// A plain function pointer, so the entries below can't capture anything and get all they need
	// from the stage.
	void (*ask)(TallOrderStage& stage);
};
const Answer ANSWERS[] = {
	{"press", 0.02, [](auto& stage) { stage.press(); }},
	{"kick", 0.02, [](auto& stage) { stage.kick(1.2); }},
	{"flash", 0.05, [](auto& stage) { stage.flash(Blocks::LOW, 1.6); }},
	{"pace", 0.5, [](auto& stage) { stage.set_pace(1); }},
	{"throb", 1.6, [](auto& stage) { stage.set_minor_pulse(true); }},
	{"flare", 0.08, [](auto& stage) { stage.flare_top(); }},
	{"party", 0.5, [](auto& stage) { stage.set_party(true); }},
	{"rainbow", 1.6, [](auto& stage) { stage.celebrate(2); }},
	{"cashed", 0.3, [](auto& stage) { stage.celebrate(0); }},
	{"dim", 1, [](auto& stage) { stage.set_dim(true); }},
	{"attract", 0.8, [](auto& stage) { stage.attract(true); }},
	{"chase", 0.45, [](auto& stage) { stage.chase_up(); }},
	{"row", 0.05, [](auto& stage) { stage.flash_row(9, 1.4); }},
};

static Sheet sheet("tall_order", [](Booth& booth) {
	{
		Hall hall(booth, 10);
		booth.wait(1.6);
		booth.take("cabinet", PAGE);
		hall.near("near_prize", {0, 10.4, 0}, 4);
		hall.near("near_sign", {0, 12.2, 0}, 3.4);
		hall.near("near_deck", {0.4, -0.4, 0.8}, 4);
		hall.near("near_tower", {0, 4, 0}, 4);
		hall.near("near_chute", {2.4, 1.4, 0.5}, 4.5);
		// Far enough beside to cut off a good part of the block; 0.35 s later the piece is still
		// on its way.
		hall.drop_at(-0.7);
		booth.wait(0.35);
		hall.near("near_cut", {0, 4, 0}, 4);
		World::set_page({1080, 1920});
		booth.wait(0.1);
		booth.take("short", {1080, 1920});
	}
	for (const Answer& answer : ANSWERS) {
		// A new hall for each, since party, dim and others are switched on and never off, and
		// would show in the next picture.
		Hall hall(booth, 10);
		booth.wait(1.3);
		answer.ask(hall.stage);
		booth.wait(answer.after);
		booth.take(std::string("answer_") + answer.name, PAGE / 2);
	}
	Hall hall(booth, 20);
	hall.stage.drop_prize();
	for (const auto& [name, after] : {std::pair("hop", 0.2), std::pair("fall", 0.5), std::pair("rest", 1.5)}) {
		// One hall for all three, so the waits add up: the pictures come 0.2, 0.7 and 2.2 s after
		// the prize was let go.
		booth.wait(after);
		booth.take(std::string("prize_") + name, PAGE / 2);
	}
	hall.near("near_door", {2.5, -0.2, 0.7}, 1.6);
});

}  // namespace
