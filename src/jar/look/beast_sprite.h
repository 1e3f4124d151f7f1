#pragma once

#include "engine/canvas/item.h"
#include "src/jar/look/jar_paint.h"

// The picture of one beast in the jar. Its face is drawn apart, so that a change of mood costs little.
class BeastSprite : public CanvasItem {
public:
	explicit BeastSprite(int tier);

	const int tier;
	const double radius;

	Mood mood() const { return face_->mood; }
	void set_mood(Mood mood, const Vec2& gaze = {0, 0});

protected:
	void draw(Canvas& canvas) override;

private:
	struct Face : CanvasItem {
		const BeastSprite& beast;
		Mood mood = Mood::NEUTRAL;
		Vec2 gaze{0, 0};
		explicit Face(const BeastSprite& beast) : beast(beast) {}
		void draw(Canvas& canvas) override;
	};
	Face* face_;
};
