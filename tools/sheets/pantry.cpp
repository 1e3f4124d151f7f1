// The pantry from near by: its beasts in every mood, a word being eaten moment by moment, the biscuits, and the whole of it.
#include "src/words/pantry/pantry_stage.h"
#include "tools/sheets/sheet.h"

namespace {

struct Pantry {
	Booth& booth;
	WordsStage& stage;

	// Making the stage empties the booth's tree, so a new Pantry ends the scene of the one before,
	// and its pictures must be taken by then.
	explicit Pantry(Booth& booth, const std::array<std::string, 5>& rows = {}) : booth(booth), stage(booth.fresh().make<World>().make<WordsStage>()) {
		WordsGame game;
		game.rows = rows;
		stage.show_state(game);
	}
	// As seen from so far before a place.
	void look_at(const Vec3& at, double from) {
		// The camera stands `from` in front and 0.16 of that above: for 16 it's 2.56 higher than
		// the place, looking slightly down.
		Camera& near = stage.make<Camera>();
		near.angle = 20;
		near.set_position(at + Vec3(0, 0.16, 1) * from);
		near.look_at(at);
		near.make_current();
	}
};

}  // namespace

static Sheet sheet("pantry", [](Booth& booth) {
	for (const auto& [name, jaw] : {std::pair("beasts", 0.0), std::pair("beasts_open", 1.0)}) {
		Pantry pantry(booth, {"beast", "ca", "", "zq", "xxx"});
		World& world = *World::of(pantry.stage);
		Spatial& row = world.make<Spatial>();
		// The beasts stand 30 in front of the stage, and the camera at 46, so the pantry's own
		// shelves don't get in the way.
		row.set_position({0, 0, 30});
		for (int i = 0; i < 5; ++i) {
			WordsBeast& beast = row.make<WordsBeast>(i, BeastKind::of(i));
			beast.set_position({(i - 2) * 2.9, 0, 0});
			beast.mood = WordsBeast::WATCHING;
			beast.act.jaw = jaw;
			// No time passes between here and the picture, so the pose must be applied at once,
			// after mood and jaw are set.
			beast.pose_now();
		}
		pantry.look_at({0, 1.4, 30}, 16);
		booth.take(name, {1800, 700}, 1800);
	}
	{
		Pantry pantry(booth, {"", "cookie", "", "", ""});
		pantry.look_at({2.1, 11.9, 0}, 17);
		pantry.stage.feed(1, 60);
		for (int i = 0; i < 16; ++i) {
			// Waits first: "a" shows 0.2 s after feeding began and "p", the sixteenth, 3.2 s.
			booth.wait(0.2);
			booth.take("feeding_" + std::string(1, static_cast<char>('a' + i)), {760, 430}, 760);
		}
	}
	{
		Pantry pantry(booth, {"", "", "quick", "", ""});
		pantry.look_at({-2.3, 7.7, 0}, 16);
		booth.wait(0.2);
		booth.take("biscuits", {1600, 560}, 1600);
	}
	for (int height : {2400, 1920}) {
		World::set_page({1080, height});
		Pantry pantry(booth, {"beast", "ca", "", "giraffe", "zq"});
		booth.wait(0.4);
		booth.take("pantry_" + std::to_string(height), {1080, height});
	}
});
