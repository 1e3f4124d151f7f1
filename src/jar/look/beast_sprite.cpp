/*
 * Paints one beast as two items, shadow and body in the parent and the face in a child, both
 * enlarged by the same factor so that the features fit the fur.
 */
#include "src/jar/look/beast_sprite.h"

// Fur is soft: they press into each other a little.
static constexpr double FUR = 1.06;

BeastSprite::BeastSprite(int tier) : CanvasItem("Beast"), tier(tier), radius(JarLadder::radius(tier)), face_(&make<Face>(*this)) {}

void BeastSprite::set_mood(Mood mood, const Vec2& gaze) {
	// An unchanged face keeps its painting, so this may be called at every step.
	if (face_->mood == mood && face_->gaze == gaze) return;
	face_->mood = mood;
	face_->gaze = gaze;
	face_->redraw();
}

void BeastSprite::draw(Canvas& canvas) {
	JarPaint::shadow(canvas, {0, 0}, radius);
	JarPaint::beast(canvas, {0, 0}, FUR * radius, tier);
}

void BeastSprite::Face::draw(Canvas& canvas) { JarPaint::face(canvas, {0, 0}, FUR * beast.radius, beast.tier, mood, gaze); }
