#pragma once

#include "engine/canvas/item.h"
#include "src/dig/game/state/dig_state.h"

class DigView;
class CreatureGlow;

// Who lives down there, one sprite for each place of the game's pool. They fade in, move between the ticks, turn
// without ever standing edge-on, and drift away when the game has let them go. A burrower in rock shows as a bulge that
// pulses, and its tunnel as cracks that fade.
class CreatureLook : public CanvasItem {
public:
	static constexpr int N = DigData::CREATURE_POOL;
	static constexpr int TRAIL = 6;

	explicit CreatureLook(DigView& view);

	void spawned(int i, int kind, const Vec2& at);  // in tiles
	void gone(int i, int kind);
	void hit(int kind, double amount, std::string_view what);
	void burrowed(int c, int r);
	void at_once();  // who lives there has been there before

	struct Beast {
		bool on = false, gone = false;
		int kind = 0;
		double presence = 0;  // 0 to 1
		double face = 1;      // -1 to 1, on its way to the game's
		double phase = 0;     // of its waves
		Vec2 at{0, 0}, v{0, 0};
		double open = 1;  // a burrower's: 0 in rock
		double hit = 0;   // 1 as it bites, then falling

		struct Mark {
			Vec2 at{0, 0};
			double since = -99;
		};
		std::array<Mark, TRAIL> trail;
		int next_mark = 0;
		double tick = 0;  // until the next mark or puff

		// As it is drawn now.
		Vec2 middle{0, 0}, size{0, 0}, scale{1, 1};
		double angle = 0;
		Color tint = WHITE;
		Transform2D placement() const { return Transform2D::of(middle, angle, scale); }
	};
	const Beast& beast(int i) const { return beasts_[i]; }

protected:
	void enter() override;
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	friend class CreatureGlow;
	DigView& view_;
	std::array<Beast, N> beasts_;
	std::array<MaterialRef, N> materials_;
	Ref<CreatureGlow> glow_;
	double t_ = 0;

	bool follow(int i, double delta);  // false once it has faded
	void live(int i, double delta);
	void drifter(int i);
	void burrower(int i);
	void dimmer(int i);
	static void pose(Beast& beast, double width, double lift);
	void sprite(Canvas& canvas, int i) const;
	void tunnel(Canvas& canvas, int i) const;
};

// Over the darkness: what glows on them, and the dimmers whole.
class CreatureGlow : public CanvasItem {
public:
	explicit CreatureGlow(const CreatureLook& look) : CanvasItem("CreatureGlow"), look_(look) {}

protected:
	void draw(Canvas& canvas) override;

private:
	const CreatureLook& look_;
};
