#pragma once

#include "engine/ui/control.h"
#include "src/jar/look/jar_glass.h"
#include "src/jar/look/jar_hand.h"
#include "src/jar/look/jar_life.h"
#include "src/jar/look/jar_pops.h"

class JarLid;

// The jar with all that is in it and over it. It shows what the table tells, shakes with a rattle, and plays the lid's
// part when a game ends.
class JarStage : public Control {
public:
	static constexpr double WIDTH = JarTable::W + 2 * JarGlass::WALL;
	static constexpr double LEAST_DEPTH = 1300, MOST_DEPTH = 1900;

	JarStage(JarTable& table, double depth);
	void set_depth(double depth);

	// Thumbs find it where it is as wide as ever, however small it is seen.
	bool hit(const Vec2& at) const override;
	double to_table(const Vec2& at) const { return at.x - JarGlass::WALL; }
	// Where the player holds the beast that falls next.
	void aim(double x);
	void set_hand_allowed(bool on) { hand_allowed_ = on; }
	void first_beast(int tier) { pops_->first(tier); }
	void reset();

	// Hands out the lid where it waits, for the end of a game. It is freed when it is back.
	std::function<JarLid&()> take_lid;
	Signal<> lid_back;

protected:
	void frame(double delta) override;

private:
	JarTable& table_;
	double depth_ = 0;
	// Everything but the bodies, so that a shake moves it.
	CanvasItem* jar_;
	JarGlass *back_, *front_;
	JarLife* life_;
	JarHand* hand_;
	JarPops* pops_;
	Ref<JarLid> lid_;
	std::shared_ptr<Tween> shake_;
	bool hand_allowed_ = true, ending_ = false;
	int64_t landed_at_ = -1;  // the beasts' step for which the landing place holds

	void listen();
	void shake();
	void find_landing();
	void show();
	void end();
};
