#pragma once

#include "engine/canvas/box_style.h"
#include "engine/canvas/draw_list.h"
#include "engine/canvas/text.h"

#include <span>

// What an item draws on: shapes become triangles in its DrawList, in the order drawn. Lengths are
// page pixels; angles are radians and run clockwise, since y points down. Colours may exceed 1. A
// missing texture draws nothing.
class Canvas {
public:
	explicit Canvas(DrawList& list) : list_(list) {}

	using Points = std::span<const Vec2>;

	void rect(const Rect& r, const Color& color);  // uv for a material: 0 to 1 over it
	void outline(const Rect& r, const Color& color, double width = 1);  // inside its edge
	void box(const BoxStyle& style, const Rect& r);
	void line(const Vec2& from, const Vec2& to, const Color& color, double width = 1);
	// Blunt ends; corners are pointed up to a right angle, rounder beyond.
	void polyline(Points points, const Color& color, double width = 1, bool closed = false);

	void circle(const Vec2& center, double radius, const Color& color);
	void ellipse(const Vec2& center, const Vec2& radii, const Color& color);
	// The stroke's middle runs on the radius.
	void ring(const Vec2& center, double radius, const Color& color, double width = 1);
	void arc(const Vec2& center, double radius, double from, double to, const Color& color, double width = 1);

	// Any outline that doesn't cross itself.
	void polygon(Points points, const Color& color);
	// A colour a corner, blended between; convex, as the next.
	void polygon(Points points, std::span<const Color> colors);
	// uv in shares of the texture; beyond 0..1 it goes on as the texture says.
	void polygon(Points points, Points uv, const TextureRef& texture, const Color& tint = WHITE);
	// Just as they are, without soft edges; a colour a point or one for all.
	void triangles(Points points, std::span<const Color> colors, std::span<const uint32_t> indices);

	// Edges fade over one pixel. Shapes that join without a gap (tiles, bands) show a thin line
	// there unless it is switched off for them.
	void set_soft_edges(bool on) { soft_ = on ? 1 : 0; }

	// Colours along a line, which is given in shares of the rectangle: downward unless told.
	struct Stop {
		double at;  // 0 to 1, rising
		Color color;
	};
	void gradient(const Rect& r, std::span<const Stop> stops, const Vec2& from = {0, 0}, const Vec2& to = {0, 1});
	void gradient(const Rect& r, const Color& top, const Color& bottom);

	// Stretched onto the rectangle; a negative width mirrors it in place. `part` is in its pixels.
	void picture(const TextureRef& texture, const Rect& r, const Color& tint = WHITE);
	void picture(const TextureRef& texture, const Rect& r, const Rect& part, const Color& tint = WHITE);
	// Corners keep their size (`cut` pixels of the texture times `scale`), the rest is stretched;
	// patches that have no room are left out.
	void nine_patch(const TextureRef& texture, const Rect& r, const Sides& cut, double scale = 1, const Color& tint = WHITE);

	// One line; the point is the left end of its baseline, or the middle or right end.
	void text(std::string_view text, const Vec2& baseline, const TextStyle& style, Across across = Across::LEFT);
	// A laid-out text in a box, which it may overhang. Its own font and size count.
	void text(const TextLayout& text, const Rect& box, const TextStyle& style, Across across = Across::LEFT, Down down = Down::TOP);

	// What is drawn until the matching `pop` is placed by this, within what holds already. Widths
	// grow with it, soft edges don't.
	void push(const Transform2D& by);
	void pop();

	// For what follows. The material is an effect of shaders/canvas/; null: none.
	void set_blend(Material::Blend blend) { blend_ = blend; }
	void set_material(MaterialRef material) { material_ = std::move(material); }

private:
	// Two points across a stroke.
	struct Section {
		Vec2 left, right;
	};
	struct Line {
		std::string_view text;
		Vec2 baseline;
	};

	DrawList& list_;
	Transform2D at_;
	std::vector<Transform2D> below_;
	float soft_ = 1;
	Material::Blend blend_ = Material::MIX;
	MaterialRef material_;

	void start(DrawList::Batch batch);
	uint32_t add(const Vec2& placed, const Color& color, const Vec2& uv = {0, 0});
	void triangle(uint32_t a, uint32_t b, uint32_t c);
	void quad(const Rect& r, const Rect& uv, const Color& color);
	int sides(double radius) const;
	std::vector<Vec2> place(Points points) const;
	template <class Paint>
	void fill(std::span<const Vec2> placed, std::span<const uint32_t> triangles, Paint paint);
	void fill_convex(std::span<const Vec2> placed, const Color& color);
	void stroke(std::span<const Section> sections, const Color& color, bool closed);
	void shadow(const BoxStyle& style, const Rect& r, double corner);
	void letters(std::span<const Line> lines, const Font& font, double size, const TextStyle& style);
	void glyphs(std::span<const Line> lines, const Font& font, double size, const Color& color, const Vec2& offset, double spread, double soft);
};
