#pragma once

#include "src/dig/screen/dig_stage.h"

// The player's fingers, made into what the rules understand. One thumb drives on the arrow pad, wherever it slides
// afterwards; another finger anywhere else gets the items, or sounds the horn on the rig itself.
//
// The newest thumb that points somewhere decides. A new touch and a slide onto another arrow owe the player a tile; an
// arrow that an older thumb takes back goes on as if it had been held.
//
// It must tick before the rules do.
class DigTouch : public Node {
public:
	explicit DigTouch(DigStage& stage) : Node("Touch"), stage_(stage) {}

	void stand(bool right);  // the pad under the right thumb, and what goes with it around it
	void let_go();           // of everything; nothing is used
	void clear_rings();

protected:
	void enter() override;
	bool early_touch(const Touch& touch) override;
	void tick(double delta) override;
	void frame(double delta) override;

private:
	struct Thumb {
		int finger;
		Vec2 at;
		Vec2i arrow;
	};
	struct Pick {  // from the wheel of items
		int finger;
		Vec2 from;
		bool moved = false;
	};
	DigStage& stage_;
	std::vector<Thumb> thumbs_;  // the newest last
	std::vector<Touch> early_;   // are down since the ride
	Rect old_place_;             // of the pad and its key, before they changed sides:
	Haste moved_;                // a thumb that comes back there wants no item
	std::optional<Pick> pick_;
	std::optional<DigRecord::Item> awaited_;  // it was chosen while the drill was at work, which stops for it
	std::vector<Vec2i> ringed_;  // arrows towards finds that the rig is level with,
	Vec2i ringed_at_{0, 0};      // as long as it stands here

	void take_early();
	void press(int finger, const Vec2& at);
	void move(int finger, const Vec2& at);
	void lift(int finger, bool counts);
	Thumb* thumb(int finger);
	const Thumb* driver() const;
	Vec2i arrow() const { return driver() && !awaited_ ? driver()->arrow : Vec2i(0, 0); }
	double steer() const { return driver() ? stage_.hud.pad.steer_at(driver()->at) : 0; }
	void show_thumb();
	void steer_by(const Vec2i& arrow, bool held);
	void send(bool fresh);
	void use(DigRecord::Item item);
	void deny();
	void ring(int c, int r);
	void watch_rings();
};
