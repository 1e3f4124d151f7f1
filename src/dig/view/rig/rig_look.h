#pragma once

#include "engine/canvas/item.h"
#include "src/dig/view/rig/rig_motion.h"

class DigView;
struct RigGears;

// The rig in the world: an articulated figure on which every part that the yard sold is seen, with its looks, marks,
// load and damage. It stands where the game has it, smokes when it is hurt and throws grit where it digs.
class RigLook : public CanvasItem {
public:
	explicit RigLook(DigView& view);
	~RigLook() override;

	void flash(const Color& color) { motion_.flash = color; }
	void landed(double speed) { motion_.landed(speed); }
	void at_once();  // it stands as the game has it
	Vec2 bit_px() const;  // the drill's tip in the world
	const Vec2& aim() const { return motion_.aim; }  // of drill and lamp, 1 long

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	DigView& view_;
	RigMotion motion_;
	std::unique_ptr<RigGears> gears_;
	double smoke_ = 0, grit_ = 0;  // seconds until the next

	void stand();
	void smoke(double delta);
	void throw_grit(double delta);
};
