/*
 * Lays out flat text for a node in space, and builds raised letters as meshes. Changes to the flat
 * text only mark its drawing stale and ask for a redraw; the drawing is made when next asked for.
 * Raised letters are kept by all their settings and shared between callers.
 */
#include "engine/canvas/text3d.h"

#include "engine/tree/redraw.h"

#include <map>

Text3D::Text3D(std::string name, std::string text, double size, double units_per_pixel)
	: Drawn(std::move(name)), units_per_pixel(units_per_pixel), text_(std::move(text)) {
	shadow = NO_SHADOW;
	style_.font = &Font::plain();
	style_.size = size;
}

void Text3D::change() {
	stale_ = true;
	Redraw::ask();
}

void Text3D::set_text(std::string text) {
	if (text == text_) return;
	text_ = std::move(text);
	change();
}

void Text3D::set_style(const TextStyle& style) {
	style_ = style;
	change();
}

void Text3D::set_flow(const TextFlow& flow, Across across) {
	flow_ = flow;
	across_ = across;
	change();
}

void Text3D::set_color(const Color& color) {
	if (color == style_.color) return;
	style_.color = color;
	change();
}

Vec2 Text3D::extent() const { return TextLayout(text_, *style_.font, style_.size, flow_).size() * units_per_pixel; }

const DrawList& Text3D::drawing() const {
	if (!stale_) return drawing_;
	stale_ = false;
	++drawings_;
	drawing_.clear();
	TextLayout lines(text_, *style_.font, style_.size, flow_);
	// Starts half the size up and left, so the node is in the middle: 200 by 40 begins at
	// (-100,-20).
	Canvas(drawing_).text(lines, {lines.size() * -0.5, lines.size()}, style_, across_);
	return drawing_;
}

MeshRef solid_text(const std::string& text, double height, double depth, const Font& font, double spacing, double curve_step) {
	using Key = std::tuple<std::string, double, double, const Font*, double, double>;
	static auto& made = *new std::map<Key, MeshRef>;
	// A reference into the map, so the assignment below is what stores the mesh. The font counts
	// by its address.
	MeshRef& mesh = made[{text, height, depth, &font, spacing, curve_step}];
	if (mesh) return mesh;

	const double SIZE = 64;
	Contours edges = font.outlines(text, SIZE, spacing, curve_step);
	Vec2 low(1e9f), high(-1e9f);
	for (const auto& edge : edges)
		for (const Vec2& p : edge) low = glm::min(low, p), high = glm::max(high, p);
	// Centred on the box around the letters themselves, not on the font's line.
	for (auto& edge : edges)
		for (Vec2& p : edge) p -= (low + high) * 0.5;
	mesh = Letters::extrude(edges, height / SIZE, depth);
	constexpr double STRAYS = 0.003;
	// Divided by the scale the mesh is made with: at height 0.5 it is 0.384 in outline units,
	// 0.003 again in the mesh.
	mesh->simpler.push_back({STRAYS, Letters::extrude(Letters::thinned(edges, STRAYS * SIZE / height), height / SIZE, depth)});
	return mesh;
}
