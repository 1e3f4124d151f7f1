#pragma once

#include "engine/canvas/canvas.h"
#include "engine/tree/node.h"

#include <optional>

namespace CanvasScene {
class Walk;
}

// A node on the page. It records its drawing once, in `draw`, and is replayed until it asks to
// draw anew: moving, turning, tinting, fading and hiding cost nothing. Its children are drawn
// over it, in their order, and share its place, tint and alpha.
class CanvasItem : public Node {
public:
	using Node::Node;

	const Vec2& position() const { return position_; }
	virtual void set_position(const Vec2& to);
	double angle() const { return angle_; }  // clockwise
	void set_angle(double radians);
	const Vec2& scale() const { return scale_; }  // negative x mirrors
	void set_scale(const Vec2& to);
	void set_scale(double to) { set_scale({to, to}); }
	// The point, in its own pixels, that stays in place when it is turned or scaled.
	void set_pivot(const Vec2& to);

	bool visible() const { return visible_; }
	virtual void set_visible(bool visible);
	bool visible_in_tree() const;
	double alpha() const { return alpha_; }  // of it and everything below
	void set_alpha(double to);
	// Multiplied into everything it and its children draw; may exceed 1.
	const Color& tint() const { return tint_; }
	void set_tint(const Color& to);
	const Color& own_tint() const { return own_tint_; }  // of its own drawing only
	void set_own_tint(const Color& to);

	// Cuts off what its children draw outside of this rectangle, in its own pixels. Turned ones cut
	// along the upright box around them.
	const std::optional<Rect>& clip() const { return clip_; }
	void set_clip(const std::optional<Rect>& rect, bool own_drawing_too = true);

	// Its pixels to its parent's, and to the page's.
	Transform2D placement() const;
	Transform2D page_placement() const;
	Vec2 to_page(const Vec2& own) const { return page_placement() * own; }
	Vec2 from_page(const Vec2& on_page) const { return page_placement().inverse() * on_page; }
	// Under another parent, seen where it was unless told otherwise.
	void move_to(Node& parent, bool keep_place = true) override;

	// Draws anew before the next picture, if it is seen then.
	void redraw();
	// How often it has drawn.
	int drawings() const { return drawings_; }
	// Its drawing, brought up to date.
	const DrawList& drawing();

	Signal<> visibility_changed;

protected:
	virtual void draw(Canvas& canvas) { (void)canvas; }

private:
	friend class CanvasScene::Walk;
	Vec2 position_{0, 0}, scale_{1, 1}, pivot_{0, 0};
	double angle_ = 0, alpha_ = 1;
	Color tint_ = WHITE, own_tint_ = WHITE;
	std::optional<Rect> clip_;
	bool visible_ = true, clips_itself_ = true, stale_ = true;
	int drawings_ = 0;
	DrawList drawing_;
	Rect extent_;  // of the drawing
};

// The point of a 2D world that stands in the page's top left corner, in whole pixels. The one made
// current last moves what follows it: items outside of any layer, and the layers that say so.
class Camera2D : public Node {
public:
	using Node::Node;
	const Vec2& position() const { return position_; }
	void set_position(const Vec2& to);
	void make_current();
	static Camera2D* current(const Tree* tree);  // null when there is none

private:
	Vec2 position_{0, 0};
	static std::vector<Ref<Camera2D>>& chosen();  // the current one last
};

// Everything below it is drawn together: over the 3D picture and the items that are in no layer,
// and in the order of the layers' numbers. It starts anew at the page's corner, wherever it hangs.
class CanvasLayer : public Node {
public:
	explicit CanvasLayer(std::string name = "", int number = 1, bool follows_camera = false)
		: Node(std::move(name)), number_(number), follows_camera_(follows_camera) {}

	int number() const { return number_; }
	void set_number(int to);
	bool follows_camera() const { return follows_camera_; }
	bool visible() const { return visible_; }
	void set_visible(bool visible);

private:
	int number_;
	bool follows_camera_, visible_ = true;
};

// What the drawing side needs for one picture of the page.
namespace CanvasScene {
struct Part {
	uint64_t id;       // of the item
	int drawing;       // moves on when the list was recorded anew
	const DrawList* list;
	Transform2D at;
	Color tint;        // for every colour in the list
	std::optional<Rect> clip;  // on the page, where it cuts something off
	int layer;         // its number; 0 for items in none
	Rect box;          // around all of it, on the page
};
// All that is seen below the root, from the back to the front; items that must draw do it here.
// The lists are good until their items draw again or die.
std::vector<Part> collect(Node& root);
// How many items have drawn in this process.
uint64_t recordings();
}  // namespace CanvasScene
