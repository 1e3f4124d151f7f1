#pragma once

#include "engine/ui/control.h"

// A small claw for each try that is left.
class Pips : public Control {
public:
	Pips();
	void set_left(int tries);

protected:
	void draw(Canvas& canvas) override;

private:
	int left_ = -1;
};

// Lacquered mahogany with round corners, which a lamp shines on.
class Veneer : public Control {
public:
	Veneer() : Control("Board") {}

protected:
	void draw(Canvas& canvas) override;
};

// Steers the claw: whoever takes it keeps it wherever the finger goes. A ring on it shows how the claw swings.
class Stick : public Control {
public:
	static constexpr double SIZE = 380;

	Stick();
	// To the right and away from the player, 1 at most together.
	Signal<const Vec2&> steered;
	void release();
	void follow(const Vec2& swing) { swing_ = swing; }  // seen from above, in shares of the most

	bool hit(const Vec2& at) const override;

protected:
	void finger(const Finger& finger) override;
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	int finger_ = -1;
	Vec2 push_{0, 0}, swing_{0, 0};         // y down
	Vec2 shown_push_{0, 0}, shown_swing_{0, 0};

	void push(const Vec2& to);
};

// Lets the claw down, as the finger goes down. It is lit while it does something.
class DropButton : public Control {
public:
	static constexpr double SIZE = 340;

	DropButton();
	Signal<> pressed;
	void set_lit(bool lit);
	bool lit() const { return lit_; }

	bool hit(const Vec2& at) const override;
	std::string shown_text() const override { return "DROP"; }

protected:
	void finger(const Finger& finger) override;
	void draw(Canvas& canvas) override;

private:
	bool lit_ = false, held_ = false;
};
