#pragma once

#include "src/pusher/scene/pusher_scene.h"

class LoadingScreen;

// Opens the coin pusher behind a loading card, a step at a time: pictures are decoded beside the main loop, and
// everything that will be drawn is built before the player sees the table. A scene that was put into the tree by
// somebody who makes it current later (a bench) begins at once, without any of it.
class PusherLoader : public PusherScene {
public:
	const std::string& step() const { return step_; }
	bool handed_over() const { return handed_over_; }
	Signal<> loaded;

	// Machines for which everything was built in this process.
	inline static std::set<Id> warmed;

	Id machine_to_keep() const override;

protected:
	void enter() override;
	void leave() override;

private:
	struct Step;
	static const std::vector<Step> STEPS;

	LoadingScreen* screen_ = nullptr;
	Id opening_;            // the machine that is being opened
	bool kept_ = false;     // and whether the resume keeper may remember it
	double done_ = 0;       // weights of the steps behind
	std::string step_;
	bool handed_over_ = false;

	Flow<> open_up();
	Flow<> unpack();
	Flow<> mix_paint();
	Flow<> warm_room();
	Flow<> warm_cabinet();
	Flow<> rack_coins();
	Flow<> build_pictures(World& world, double share);
};
