#pragma once

#include "engine/canvas/canvas.h"
#include "engine/geometry/drawn.h"

// Flat letters in space, centred on the node, unlit. Lengths of the text are in text pixels.
class Text3D : public Drawn {
public:
	explicit Text3D(std::string name = "", std::string text = "", double size = 32, double units_per_pixel = 0.005);

	const std::string& text() const { return text_; }
	void set_text(std::string text);
	const TextStyle& style() const { return style_; }  // the plain face unless told; colours may exceed 1
	void set_style(const TextStyle& style);
	const TextFlow& flow() const { return flow_; }
	void set_flow(const TextFlow& flow, Across across = Across::CENTER);
	Across across() const { return across_; }
	void set_color(const Color& color);

	double units_per_pixel;
	bool faces_camera = false, two_sided = false, depth_test = true;
	int priority = 0;  // among see-through things, lower ones first

	// In scene units.
	Vec2 extent() const;
	// In text pixels around the node, y down. Kept until something about the text changes.
	const DrawList& drawing() const;
	int drawings() const { return drawings_; }

private:
	std::string text_;
	TextStyle style_;
	TextFlow flow_;
	Across across_ = Across::CENTER;
	mutable DrawList drawing_;
	mutable int drawings_ = 0;
	mutable bool stale_ = true;
	void change();
};

// Raised letters of this height (of the font, not of a letter), centred on their origin and facing
// +z. `spacing` and the longest piece of a curve are in 64ths of the height. Each is made once.
MeshRef solid_text(const std::string& text, double height, double depth, const Font& font = Font::plain(), double spacing = 3, double curve_step = 1);
