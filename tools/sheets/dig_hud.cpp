// The dig's display on three screens: with all it can hold at once, and each of its panels.
#include "engine/base/clock.h"
#include "engine/base/switches.h"
#include "engine/geometry/screen.h"
#include "engine/phone/scripted_phone.h"
#include "engine/ui/page.h"
#include "src/common/days.h"
#include "src/dig/art/dig_art.h"
#include "src/dig/game/dig_game.h"
#include "src/dig/screen/dig_hud.h"
#include "tools/sheets/sheet.h"

namespace {

// 1080x1920, 1080x2400, and a tablet of 1536x2048, which gets a page with room at its sides.
constexpr int PAGES[] = {1920, 2400, 1798};

// A game with made-up figures and the display that follows it, on a fresh scene. The scene owns
// hud, so take all pictures of one Shown before making the next.
class Shown {
public:
	DigGame game{7};
	DigHud* hud;

	Shown(Booth& booth, int height, int claim = 1) : booth_(booth) {
		// Page and screen heights come before the display is made, as stand measures from the
		// page.
		Page::set_height(height);
		Screen::pixels = {1080, height};
		Node& scene = booth.fresh();
		scene.make<Rock>();
		hud = &scene.make<DigHud>(scene, nullptr);
		hud->shop.set_visible(false);
		stand(false);
		game.claim = claim;
		game.state = DigGame::DRIVE;
		game.pos = {14.5, 131.5};
		game.layer_now = 4;
		game.tiers.fill(4);
		game.fuel = 18;
		game.hull = game.max_hull();
		game.money = 1'284'350;
		// The count and the one kind of cargo are set together so that they agree.
		game.cargo_count = game.cargo[4] = 5;
		game.items = {9, 3, 2, 5, 1, 2};
	}
	void take(const std::string& name, double wait = 0.6) {
		hud->refresh(game);
		// The display is moved on frame by frame, so that its panels and needles get where they
		// are going; 0.6 seconds is about 36 frames. The page height ends the name, as in
		// "driving_2400".
		for (double left = wait; left > 0; left -= 1 / 60.0) {
			hud->follow(game, 1 / 60.0);
			hud->wheel.track(game);
			booth_.wait(1 / 60.0);
		}
		booth_.take(name + "_" + std::to_string(int(Page::size().y)), Vec2i(Page::size()));
	}
	// As DigTouch does it.
	void stand(bool right) {
		const Vec2 page = Page::size();
		const double foot = page.y - hud->bottom, side = 444;
		const Vec2 corner(right ? page.x - 72 - side : 72, foot - 26 - side);
		hud->pad.place(corner, 148);
		hud->wheel.setup(foot - 165, right ? corner.x - 20 : corner.x + side + 20, right);
		hud->shop.place({right ? 36 : page.x - 376, foot - 176, 340, 150});
		hud->swap.place({right ? corner.x + side - 124 : corner.x, corner.y - 162, 124, 124});
	}

private:
	class Rock : public Control {
	public:
		Rock() : Control("Rock") { fill(); }

	protected:
		void draw(Canvas& canvas) override {
			const TextureRef rock = DigArt::layer_textures(4).first;
			// Tiles run past the edges to leave no strip bare: a width of 1080 takes two of 810.
			for (double y = 0; y < size().y; y += 810)
				for (double x = 0; x < size().x; x += 810) canvas.picture(rock, {x, y, 810, 810});
		}
	};
	Booth& booth_;
};

void driving(Booth& booth, int height) {
	Shown below(booth, height, 12);
	// The tallest page has its pad on the right below ground and on the left above; the other
	// pages have it the other way round, so both layouts are seen.
	below.stand(height == 2400);
	below.hud->tracker.warn(DigTrip::Hurt::HEAT, 9);
	below.hud->roof.show_clock(2.3, 5);
	below.hud->moments.say({"TIME TO HEAD UP. The pump is 14 L away and you have 18. Follow the arrows."});
	below.hud->pad.show_held({0, 1});
	// The thumb is placed from the pad's middle, so stand must have put the pad in its place
	// before this.
	below.hud->pad.show_thumb(below.hud->pad.middle() + Vec2(6, 120));
	below.take("driving");

	Shown above(booth, height);
	above.stand(height != 2400);
	above.hud->shop.set_visible(true);
	above.game.pos = {13.6, DigGame::SURFACE};
	above.game.money = 40;
	above.hud->hint.set_visible(true);
	above.take("grass", 0.3);
}

void panels(Booth& booth, int height) {
	Shown wreck(booth, height);
	wreck.game.state = DigGame::WRECK;
	wreck.hud->pad.set_visible(false);
	wreck.hud->swap.set_visible(false);
	wreck.game.lost_count = 14;
	wreck.game.lost_value = 18'450;
	wreck.hud->wreck.set_house("Score saved. It goes on the house board when there is signal.");
	wreck.hud->wreck.tell(wreck.game, 1);
	wreck.take("wreck", 2);

	Shown washed(booth, height);
	washed.hud->washed_up.set_visible(true);
	washed.take("washed_up");
	washed.hud->start_over.set_visible(true);
	washed.take("start_over");

	// The day is asked for once, so the three surveys agree even if midnight passes between them.
	const std::string today = Days::today();
	const std::tuple<const char*, std::string, bool> surveys[] = {{"survey", today, true}, {"survey_past", Days::before(today), true}, {"practice", today, false}};
	for (const auto& [name, day, counted] : surveys) {
		Shown survey(booth, height);
		survey.hud->survey.tell({.day = day, .band = "SLATE INTO THE SUMP", .take = 123'450, .stands = counted ? 123'450 : 98'200,
		                         .counted = counted, .fee = 100});
		survey.take(name);
	}
}

Sheet sheet("dig_hud", [](Booth& booth) {
	Clock::take();
	auto phone = std::make_shared<ScriptedPhone>();
	Phone::set(phone);
	for (int height : PAGES) {
		BuildFeatures::set("mobile", true);
		// The tall page leaves 84 free at the top and 2400 - 84 - 2252 = 64 at the foot; the
		// others leave only 40 at the foot. The pointer kept here lets the one phone change
		// between pages.
		phone->safe = {0, height == 2400 ? 84.0 : 0.0, 1080, height - (height == 2400 ? 148.0 : 40.0)};
		driving(booth, height);
		panels(booth, height);
	}
	// Takes the scripted phone away again, so that sheets run afterwards don't inherit its safe
	// area.
	Phone::set(nullptr);
});

}  // namespace
