#pragma once

#include "engine/geometry/drawn.h"
#include "engine/geometry/light.h"
#include "src/looks/surface.h"

// The lamps of a cabinet: they answer wins, losses and celebrations, chase in a frenzy and go down
// when a run is over. Whoever builds the cabinet hands over what there is before it enters the
// tree; whatever is missing is skipped.
class LightShow : public Spatial {
public:
	static constexpr double BULB_STEP = 0.09;  // seconds between two steps of the chase

	explicit LightShow(std::string name = "LightShow") : Spatial(std::move(name)) {}

	// A glowing strip, and the light that it throws on what is near (a place in the group's list, or -1).
	struct Strip {
		MaterialRef material;
		int near = -1;
		double energy = 0;  // at rest
	};
	Id group = "cabinet";               // whose surfaces it lights
	std::vector<Surface::Tube> tubes;   // the light of all strips, steady ones too, as it is at rest
	struct Rider {
		int tube;
		Ref<Spatial> on;  // it lights from where this is
		Vec3 from, to;
	};
	std::vector<Rider> riders;
	Ref<Instances> bulbs;               // alpha is a bulb's brightness
	Ref<Instances> halos;               // their light on the board behind them
	Color bulb_color{1.0, 0.82, 0.45};
	Color accent_a{0.2, 0.95, 1.0}, accent_b{1.0, 0.25, 0.75};
	Strip win_edge, chute, title, board;  // board: the face behind the title, lit from inside
	std::vector<Strip> gutters;         // left, right
	Ref<Light> wash;
	Strip sheen;                        // the wash, as varnish mirrors it

	void win(double strength);  // 0 to 1
	void lose(double side);     // below 0: left
	void celebrate() { burst_ = 1; }
	void set_frenzy(bool active) { frenzy_ = active; }
	void set_dim(bool dim) { dim_ = dim; }

protected:
	void enter() override;
	void frame(double delta) override;

private:
	double time_ = 0, until_bulbs_ = 0;
	double win_ = 0, lost_[2] = {0, 0}, burst_ = 0;
	double wash_energy_ = 1.5;
	bool frenzy_ = false, dim_ = false;
	std::vector<Surface::Tube> now_;

	void shine(const Strip& strip, double share);
	void paint_bulbs();
	Color accent(double phase) const;
};
