#pragma once

#include "engine/ui/control.h"
#include "src/jar/rules/jar_save.h"

// All eleven beasts, and how many of each were made here; those that nobody made yet are shadows. A touch closes it.
class JarBeastBook : public Control {
public:
	explicit JarBeastBook(const JarSave& save);
	Signal<> closed;

protected:
	void draw(Canvas& canvas) override;
	void finger(const Finger& finger) override;

private:
	const JarSave& save_;

	void draw_beast(Canvas& canvas, int tier, const Vec2& at, double cell) const;
};
