#pragma once

#include "engine/canvas/item.h"
#include "src/jar/look/jar_paint.h"

#include <optional>

// The beast that hangs on its twine over the jar, and where it would land. In the table's own pixels.
class JarHand : public CanvasItem {
public:
	explicit JarHand(double depth);
	void set_depth(double depth);

	int tier() const { return tier_; }
	double aim() const { return aim_; }
	bool showing() const { return showing_; }

	void hold(int tier, double aim);
	void set_showing(bool on);
	void set_landing(const std::optional<Vec2>& at);
	void set_worried(bool on);

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	double depth_;
	int tier_ = 0;
	double aim_;
	std::optional<double> seen_;  // the aim in the last frame
	bool showing_ = true, worried_ = false;
	std::optional<Vec2> landing_;
	double swing_ = 0, swing_speed_ = 0;  // radians

	void draw_guide(Canvas& canvas, const Vec2& at, double radius) const;
};
