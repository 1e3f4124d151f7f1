#pragma once

#include "engine/ui/control.h"

// A sample of something that the rig can wear, or a Mark's badge. It fills what it stands on.
class GarageFace : public Control {
public:
	enum Kind { PAINT, ORNAMENT, HORN, BADGE, NONE, KINDS };  // NONE: no ornament

	GarageFace(Kind kind, int index);
	void show(bool lit, bool locked = false);

protected:
	void draw(Canvas& canvas) override;

private:
	const Kind kind_;
	const int index_;  // a row in DigData's table
	bool lit_ = false, locked_ = false;

	void draw_sample(Canvas& canvas) const;
};
