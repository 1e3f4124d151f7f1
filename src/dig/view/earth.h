#pragma once

#include "src/dig/view/ground_look.h"

class DigView;

// All tiles of the claim, drawn from the maps: what is seen in tunnels (shaders/dig/behind.glsl), and before it the solid
// ground. It knows two strata at once, the upper and the lower one of those on the screen; the next one down is fetched
// before it is needed.
class Earth : public CanvasItem {
public:
	explicit Earth(const DigView& view);

	const MaterialRef material;  // of the ground, as it is seen
	DigMaps maps;

	void update(double delta);  // once the camera stands
	void repaint(const std::vector<Vec2i>& changed);
	void new_claim();
	void at_once() { heat_ = -1; }  // its next update eases nothing

	Vec2i strata() const { return strata_; }  // on the screen; -1 before the first picture

protected:
	void draw(Canvas& canvas) override;

private:
	const DigView& view_;
	const MaterialRef behind_;
	GroundLook& ground_;
	Vec2i strata_{-1, -1};
	Vec2i rig_at_{0, 0};  // its square
	int fetched_ = -1, unseen_ = 0;  // the next one down, and how many of its textures the GPU still lacks
	double heat_ = -1;

	// Water and lava that moved to the side, seen on its way there until the next step of its kind.
	struct Flow {
		Vec2i to;
		int kind;  // of flow_share's two
	};
	std::vector<Flow> flows_;
	Vec2 flowed_{0, 0};  // its share, a frame ago
	void ease_flows(const std::vector<Vec2i>& changed);

	void choose_strata();
	void fetch(int layer);
	void take(int upper, int lower, const std::vector<float>& rows);
	std::vector<float> border(int lower, int from, int to) const;
};
