/*
 * Feeds hand-made SDL events to an Input and checks what comes out at the nodes of a tree: touches
 * in page units, notices, edited text, wheel turns and a knock on the computer. A fixture sets up
 * window and page, and its helpers build one event each and pass it on at once. The witness under
 * the root writes down what reaches it, and reading its touches empties the list, so each check
 * sees only what is new.
 */
#include "engine/app/input.h"

#include "engine/base/clock.h"
#include "engine/tree/tree.h"
#include "engine/ui/page.h"
#include "engine/ui/picture_box.h"
#include "engine/ui/text_field.h"
#include "engine/ui/wheel.h"

#include <gmock/gmock.h>

#include <SDL2/SDL.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Witness : Node {
	std::vector<std::string> touches;
	std::vector<Notice> notices;

	std::vector<std::string> seen() { return std::exchange(touches, {}); }
	bool touch(const Touch& touch) override {
		static const char* const PHASES[] = {"press", "move", "lift", "cancel"};
		// Gives lines such as "press 0 at 540,1000", rounded to whole page units.
		touches.push_back(PHASES[touch.phase] + std::string(" ") + std::to_string(touch.finger) + " at " +
		                  std::to_string(std::lround(touch.position.x)) + "," + std::to_string(std::lround(touch.position.y)));
		return true;
	}
	void notice(Notice notice) override { notices.push_back(notice); }
};

// The page is 1080 by 2000 and the window 540 by 1000, so one pixel is two page units both ways.
// Input is built from tree and computer and has to stand after them.
struct Hands : testing::Test {
	Tree tree;
	Computer computer;
	Input input{tree, computer};
	Witness& witness = tree.root().make<Witness>();

	Hands() {
		Page::set_height(2000);
		input.set_window({540, 1000});
	}
	// The page's height is shared by the whole process, so it is put back for other tests.
	~Hands() override { Page::set_height(2400); }

	void mouse(Uint32 type, int x, int y, int button = SDL_BUTTON_LEFT) {
		SDL_Event event{.type = type};
		// SDL_Event is a union: the position goes into the member that belongs to the type.
		if (type == SDL_MOUSEMOTION) event.motion.x = x, event.motion.y = y;
		else event.button.button = Uint8(button), event.button.x = x, event.button.y = y;
		input.take(event);
	}
	void finger(Uint32 type, int id, float x, float y) {
		SDL_Event event{.type = type};
		event.tfinger.touchId = 7;
		event.tfinger.fingerId = id;
		event.tfinger.x = x;
		event.tfinger.y = y;
		input.take(event);
	}
	void key(SDL_Keycode code, int with = 0, bool repeated = false) {
		SDL_Event event{.type = SDL_KEYDOWN};
		event.key.repeat = repeated;
		event.key.keysym.sym = code;
		event.key.keysym.mod = Uint16(with);
		input.take(event);
	}
	void window(Uint8 what) {
		SDL_Event event{.type = SDL_WINDOWEVENT};
		event.window.event = what;
		input.take(event);
	}
};

}  // namespace

TEST_F(Hands, TheLeftMouseButtonIsFingerZeroOnThePage) {
	// The right button is ignored; it neither shows up nor uses a finger's number.
	mouse(SDL_MOUSEBUTTONDOWN, 270, 500, SDL_BUTTON_RIGHT);
	mouse(SDL_MOUSEBUTTONDOWN, 270, 500);
	mouse(SDL_MOUSEMOTION, 540, 500);
	mouse(SDL_MOUSEBUTTONUP, 540, 1000);
	EXPECT_THAT(witness.seen(), ElementsAre("press 0 at 540,1000", "move 0 at 1080,1000", "lift 0 at 1080,2000"));
}

TEST_F(Hands, InAWindowOfAnotherShapeThePageStandsInTheMiddle) {
	// The page takes the middle half of the width, pixels 250 to 750, so 250 becomes 0 and 750
	// becomes 1080. The presses at 240 and at a tenth of the width lie beside it and leave number
	// 0 free.
	input.set_window({1000, 1000}, {0.5, 1});
	mouse(SDL_MOUSEBUTTONDOWN, 250, 500);
	mouse(SDL_MOUSEBUTTONUP, 750, 500);
	mouse(SDL_MOUSEBUTTONDOWN, 240, 500);
	finger(SDL_FINGERDOWN, 1, 0.1, 0);
	finger(SDL_FINGERDOWN, 2, 0.5, 0);
	EXPECT_THAT(witness.seen(), ElementsAre("press 0 at 0,1000", "lift 0 at 1080,1000", "press 0 at 540,0"));
	// Now the page fills the middle half of the height, so 0.2 is above it and 0.75 is its lower
	// edge, 2000. The new finger is number 1 because the one pressed before still holds 0.
	input.set_window({1000, 1000}, {1, 0.5});
	finger(SDL_FINGERDOWN, 3, 0.5, 0.2);
	finger(SDL_FINGERDOWN, 4, 0.25, 0.75);
	EXPECT_THAT(witness.seen(), ElementsAre("press 1 at 270,2000"));
}

TEST_F(Hands, FingersTakeTheLowestFreeNumber) {
	finger(SDL_FINGERDOWN, 900, 0, 0);
	finger(SDL_FINGERDOWN, 901, 0.5, 0.5);
	finger(SDL_FINGERUP, 900, 0, 0);
	// Number 0 is free again since finger 900 was lifted, while 901 keeps its 1 throughout.
	finger(SDL_FINGERDOWN, 902, 1, 1);
	finger(SDL_FINGERMOTION, 901, 0.5, 0.25);
	EXPECT_THAT(witness.seen(), ElementsAre("press 0 at 0,0", "press 1 at 540,1000", "lift 0 at 0,0", "press 0 at 1080,2000", "move 1 at 540,500"));
}

TEST_F(Hands, FingersThatWereDownWhenTheAppWasLeftAreForgotten) {
	mouse(SDL_MOUSEBUTTONDOWN, 0, 0);
	window(SDL_WINDOWEVENT_FOCUS_LOST);
	// Drops what has been noted so far. The next press gets number 0 although the mouse button was
	// never lifted.
	witness.seen();
	finger(SDL_FINGERDOWN, 1, 0, 0);
	EXPECT_THAT(witness.seen(), ElementsAre("press 0 at 0,0"));
	window(SDL_WINDOWEVENT_MINIMIZED);
	EXPECT_TRUE(input.paused());
	window(SDL_WINDOWEVENT_RESTORED);
	witness.seen();
	// This finger went down before the app was left, so its lift must not reach a node.
	finger(SDL_FINGERUP, 1, 0, 0);
	EXPECT_THAT(witness.seen(), IsEmpty());
	finger(SDL_FINGERDOWN, 2, 0, 0);
	EXPECT_THAT(witness.seen(), ElementsAre("press 0 at 0,0"));
	EXPECT_THAT(witness.notices, ElementsAre(Notice::FOCUS_OUT, Notice::PAUSED, Notice::RESUMED));
}

// Nodes hear of it in time to save, also when the back gesture ends the app.
TEST_F(Hands, EscapeGoesBackAndLeavesTheAppOnlyWhereTheSceneSaysSo) {
	tree.back_quits = false;
	key(SDLK_ESCAPE);
	EXPECT_FALSE(tree.quitting());
	EXPECT_THAT(witness.notices, ElementsAre(Notice::BACK));
	tree.back_quits = true;
	key(SDLK_ESCAPE, 0, true);
	EXPECT_FALSE(tree.quitting()) << "held down it counts once";
	key(SDLK_ESCAPE);
	EXPECT_TRUE(tree.quitting());
	EXPECT_THAT(witness.notices, ElementsAre(Notice::BACK, Notice::BACK, Notice::CLOSE));
}

TEST_F(Hands, TextFieldsKnowTheClipboardsKeys) {
	setenv("SDL_VIDEODRIVER", "dummy", 1);
	ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
	TextField& field = tree.root().make<TextField>();
	SDL_SetClipboardText("Ada");
	// No field has the focus yet, so this paste goes nowhere; otherwise the first row would find
	// "AdaAda".
	key(SDLK_v, KMOD_LCTRL);
	field.focus();
	struct Row {
		SDL_Keycode code;
		const char *text, *copied;
	};
	// Each row starts from the text and clipboard that the one before left. Copying with nothing
	// selected keeps the clipboard at "Ada"; after select all it takes "AdaAda", and cutting
	// empties the field.
	for (const Row& row : {Row{SDLK_v, "Ada", "Ada"}, {SDLK_v, "AdaAda", "Ada"}, {SDLK_c, "AdaAda", "Ada"}, {SDLK_a, "AdaAda", "Ada"},
	                       {SDLK_c, "AdaAda", "AdaAda"}, {SDLK_x, "", "AdaAda"}, {SDLK_v, "AdaAda", "AdaAda"}}) {
		key(row.code, KMOD_LCTRL);
		EXPECT_EQ(field.text(), row.text) << char(row.code);
		char* copied = SDL_GetClipboardText();
		EXPECT_STREQ(copied, row.copied) << char(row.code);
		// SDL hands out a copy that the caller has to free.
		SDL_free(copied);
	}
	SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

TEST_F(Hands, TheWheelTurnsWhatLiesUnderTheMouse) {
	Vec2 at, turned;
	Control& map = tree.root().make<ColorBox>();
	map.place({0, 0, 1080, 2000});
	map.make<Wheel>([&](const Vec2& on_page, const Vec2& notches) {
		at = on_page;
		turned = notches;
		return true;
	});
	SDL_Event event{.type = SDL_MOUSEWHEEL};
	event.wheel.mouseX = 270;
	event.wheel.mouseY = 250;
	// Part of a notch is passed on as it is, not rounded.
	event.wheel.preciseY = -1.5;
	input.take(event);
	EXPECT_EQ(at, Vec2(540, 500));
	EXPECT_EQ(turned, Vec2(0, -1.5));
}

TEST_F(Hands, ArrowKeysKnockTheCabinetForAMoment) {
	// With the clock in hand no time passes between key and check, so the knock is still at work;
	// a tenth of a second later it is over.
	Clock::take();
	key(SDLK_LEFT);
	EXPECT_LT(computer.acceleration().x, -9);
	Clock::advance(0.1);
	EXPECT_EQ(computer.acceleration(), Vec3(0, 0, 0));
	Clock::release();
}
