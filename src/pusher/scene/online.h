#pragma once

#include "engine/tree/node.h"

class ArcadeClient;
class PusherScene;

// What the coin pusher shares with the house while it is played, and what it hears from there: the menu, who else
// plays, who beat the player's best, and that an update is ready. Without a client only the last one is left.
class PusherOnline : public Node {
public:
	static constexpr double LIVE_SECONDS = 10;

	explicit PusherOnline(PusherScene& scene) : Node("Online"), scene_(scene) {}

	void begin();
	void send_progress(bool force);

	// `who`: the rival, in capitals.
	static std::string beaten_text(const std::string& who, const Value& news);

private:
	PusherScene& scene_;

	ArcadeClient* linked() const;
	void share();
	void show_live();
	void tell_news();
	void watch_updater();
};
