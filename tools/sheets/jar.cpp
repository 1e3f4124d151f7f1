/*
 * Makes two kinds of sheet for the jar: a grid of beasts with their faces, and strips of frames
 * that show how a scene moves. For a strip, Film::take() builds one jar per frame, has the
 * caller's scene fill each in the same way and steps them all together, holding each jar when its
 * own moment comes. The whole row is then taken as one picture. The jars still to be held wait in
 * a static list, which is empty again before the picture is taken.
 */
#include "src/jar/look/jar_room.h"
#include "src/jar/look/jar_stage.h"
#include "tools/sheets/sheet.h"

#include <list>

namespace {

// Faces casts the index into this list to Mood, so the names must keep that enum's order, and the
// 9 in its loop must keep to the list's length.
constexpr const char* MOODS[] = {"NEUTRAL", "GLANCE", "BLINK", "WORRY", "SWEAT", "SQUASHED", "HAPPY", "SLUMP", "WIDE"};

class Faces : public CanvasItem {
	void draw(Canvas& canvas) override {
		constexpr double STEP = 230;
		for (int tier = 0; tier < JarLadder::COUNT; ++tier)
			for (int mood = 0; mood < 9; ++mood) {
				const Vec2 at(STEP * (mood + 0.5), STEP * (tier + 0.6));
				JarPaint::beast(canvas, at, 72, tier);
				JarPaint::face(canvas, at, 72, tier, Mood(mood), mood == 1 ? Vec2(0.7, 0.7) : Vec2(0, -1));
				if (tier == 0) canvas.text(MOODS[mood], {at.x, 30}, {.size = 26}, Across::CENTER);
			}
	}
};

Sheet faces("jar_faces", [](Booth& booth) {
	booth.fresh().make<Faces>();
	// The width is nine moods at a step of 230.
	booth.take("jar_faces", {2070, 2560}, 2070);
});

// The same scene in moments that follow each other: so one judges how things move. Each has a jar of its own, since a
// jar can't be stopped for one picture and go on in the next.
class Film {
public:
	using Scene = std::function<void(JarTable& table, JarStage& stage)>;

	static void take(Booth& booth, const std::string& name, double from, double apart, int count, const Rect& window, const Scene& scene) {
		Node& page = booth.fresh();
		// The frames share the width: eight of them get 350 each, and a window 976 wide is then
		// shown at a scale of about 0.36.
		const double wide = WIDTH / count, scale = wide / window.size.x;
		for (int i = 0; i < count; ++i) {
			Control& frame = page.make<Control>();
			frame.set_clips(true);
			frame.place({i * wide, 0, wide - 4, window.size.y * scale});
			JarTable& table = frame.make<JarTable>();
			JarStage& stage = frame.make<JarStage>(table, DEPTH);
			stage.set_scale(scale);
			// Moves the window's corner to the frame's corner; the clipping cuts off the rest of
			// the stage.
			stage.set_position(-window.position * float(scale));
			scene(table, stage);
			// Frame i stops at from + i * apart. For jar_drop that is 0.68, 0.73 and so on to 1.03
			// seconds.
			shown_.push_back({&table, from + i * apart});
		}
		// Those that are due stand still while the others go on.
		for (double now = 0; !shown_.empty(); now += 1 / 60.0) {
			std::erase_if(shown_, [now](const Shown& shown) {
				if (now < shown.until) return false;
				// Holds the frame, the table's parent, so that the stage stands still along with
				// the table.
				shown.table->parent()->set_held(true);
				return true;
			});
			booth.wait(1 / 60.0);
		}
		booth.take(name, {int(WIDTH), int(window.size.y * scale)}, WIDTH);
	}

	static constexpr double DEPTH = 1800, WIDTH = 2800;

private:
	struct Shown {
		JarTable* table;
		double until;
	};
	inline static std::vector<Shown> shown_;
};

void ground(JarTable& table) {
	for (int i = 0; i < 4; ++i) table.place(3 + i % 2, {110 + 230 * i, 1690});
}

Sheet films("jar_films", [](Booth& booth) {
	const Rect floor(0, 1250, 976, 600), whole(-20, -200, 1020, 2040);
	Film::take(booth, "jar_drop", 0.68, 0.05, 8, floor, [](JarTable& table, JarStage&) {
		ground(table);
		table.place(5, {460, 700});
	});
	Film::take(booth, "jar_merge", 0.4, 0.05, 10, floor, [](JarTable& table, JarStage&) {
		table.place(5, {420, 1655});
		table.place(5, {440, 1000});
	});
	Film::take(booth, "jar_chain", 0.75, 0.12, 8, {0, 500, 976, 1350}, [](JarTable& table, JarStage&) {
		// Tiers 5, 4, 3 and 2 lie at x = 150, 340, 530 and 720, and the second 2 starts right
		// above the first.
		for (int tier = 5; tier >= 2; --tier) table.place(tier, {150 + 190 * (5 - tier), 1700});
		table.place(2, {720, 900});
	});
	Film::take(booth, "jar_rattle", 1.5, 0.06, 8, {0, 900, 976, 950}, [](JarTable& table, JarStage& stage) {
		ground(table);
		table.place(6, {460, 1300});
		// The same 1.5 seconds at which the film begins, so the strip starts with the rattle.
		stage.after(1.5, [&table] { table.rattle(); });
	});
	Film::take(booth, "jar_release", 0.6, 0.28, 8, whole, [](JarTable& table, JarStage&) {
		table.place(10, {300, 1500});
		table.place(10, {620, 900});
	});
	Film::take(booth, "jar_end", 2.4, 0.35, 8, whole, [](JarTable& table, JarStage& stage) {
		for (int i = 0; i < 16; ++i) table.place(5 + i % 4, {200 + 260 * (i % 3), 1600 - 260 * (i / 3)});
		stage.take_lid = [&stage]() -> JarLid& {
			JarLid& lid = stage.make<JarLid>();
			lid.set_position({860, -160});
			return lid;
		};
	});
});

}  // namespace
