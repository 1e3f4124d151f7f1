#pragma once

#include "engine/ui/control.h"

// One flat colour all over. Takes touches: a dim or a page's backdrop keeps them from what it covers.
class ColorBox : public Control {
public:
	explicit ColorBox(const Color& color = BLACK, std::string name = "");
	const Color& color() const { return color_; }
	void set_color(const Color& to);

protected:
	void draw(Canvas& canvas) override { canvas.rect(own_rect(), color_); }

private:
	Color color_;
};

// A picture that keeps its proportions, in the middle of its room or cropped to cover it. Its least
// size is the one asked for, whatever the picture's.
class PictureBox : public Control {
public:
	enum Manner { WHOLE, COVERS };
	explicit PictureBox(TextureRef texture = nullptr, Manner manner = WHOLE, std::string name = "")
		: Control(std::move(name)), texture_(std::move(texture)), manner_(manner) {}
	const TextureRef& texture() const { return texture_; }
	void set_texture(TextureRef to);
	// When cropped, this point of the picture (in shares) stays as near the middle as can be.
	void set_focus(const Vec2& focus);
	void set_material(MaterialRef material);

	// The part of a picture, in its own pixels, that fills the room.
	static Rect covering_part(const Vec2& picture, const Vec2& room, const Vec2& focus = {0.5, 0.5});

protected:
	void draw(Canvas& canvas) override;

private:
	TextureRef texture_;
	Manner manner_;
	Vec2 focus_{0.5, 0.5};
	MaterialRef material_;
};
