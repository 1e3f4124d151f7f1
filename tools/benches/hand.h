#pragma once

#include "src/jar/rules/jar_bot.h"
#include "src/jar/screen/jar.h"
#include "src/picnic/rules/picnic_bot.h"
#include "src/picnic/screen/picnic.h"
#include "src/pusher/scene/pusher_scene.h"

#include <functional>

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
