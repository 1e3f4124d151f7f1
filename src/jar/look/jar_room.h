#pragma once

#include "engine/ui/control.h"

// The room behind the jar: a picture that fills the page and has its shelf at the jar's foot.
class JarRoom : public Control {
public:
	JarRoom();
	// Where the jar stands, and how large it is seen: its shadow is the room's.
	void set_shelf(double y, double jar_scale);

	// How far below the line where the jar stands the shelf's front edge is, on a page as high as that.
	static double shelf_depth(const Vec2& page, double shelf_y);

protected:
	void draw(Canvas& canvas) override;

private:
	double shelf_y_ = 0, jar_scale_ = 1;
};

// The jar's lid. It waits beside the jar with the next beast on it; at the end it flies to the mouth and finds that it
// will not close.
class JarLid : public CanvasItem {
public:
	static constexpr double WIDTH = 160;

	JarLid() : CanvasItem("Lid") {}
	static void paint(Canvas& canvas, const Vec2& at, double width);
	// The same, and a beast on it.
	static void paint(Canvas& canvas, const Vec2& at, double width, int tier);
	// `mouth`: in its parent's pixels; `top`: where the pile in the jar ends.
	void try_close(const Vec2& mouth, double width, double top);

protected:
	void draw(Canvas& canvas) override { paint(canvas, {0, 0}, WIDTH); }
};
