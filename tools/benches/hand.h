#pragma once

#include "engine/base/clock.h"
#include "engine/base/switches.h"
#include "engine/geometry/screen.h"
#include "engine/ui/page.h"
#include "src/common/idle_sleep.h"
#include "src/floor/cabinets.h"
#include "src/jar/rules/jar_bot.h"
#include "src/jar/screen/jar.h"
#include "src/online/arcade.h"
#include "src/picnic/rules/picnic_bot.h"
#include "src/picnic/screen/picnic.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/scene/pusher_scene.h"
#include "src/pusher/surprises/all_surprises.h"

#include <functional>

// The whole arcade, seen on such a page and playing itself.
inline void open_arcade(const Vec2& page) {
	Clock::take();
	Arcade::enabled = false;
	Flags::set(IdleSleep::AUTOPLAY);
	set_has_display(true);
	Page::set_height(page.y);
	Screen::pixels = Vec2i(page);
	Cabinets::name_scenes();
	Dresser::hang_in();
	AllSurprises::hand_in();
}

using Hand = std::function<void()>;  // plays on for a frame

// For games without a bot of their own; the others play themselves.
inline Hand hand_on(Node& scene) {
	if (auto* pusher = dynamic_cast<PusherScene*>(&scene)) {
		pusher->stop_scoring();
		return [&table = *pusher->table, drops = 0]() mutable {
			if (++drops % 3 == 0 && table.can_drop()) table.drop_coin(2.6 * std::sin(drops * 0.02));
		};
	}
	if (auto* jar = dynamic_cast<Jar*>(&scene))
		return [&table = *jar->table, bot = JarBot()]() mutable { bot.step(table, 4.0 / 60); };  // so that something always falls
	if (auto* picnic = dynamic_cast<Picnic*>(&scene)) {
		picnic->game.start_run();
		return [&game = picnic->game, bot = PicnicBot(PicnicBot::WAYS.front())]() mutable { bot.step(game); };
	}
	return [] {};
}
