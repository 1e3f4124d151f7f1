#pragma once

#include "src/looks/fitted_camera.h"
#include "src/looks/room.h"

// The room that a coin pusher stands in: the arcade's hall (see Room) with the machines next door and two neon lamps,
// and the camera, which keeps the whole cabinet in the picture below the HUD. It answers play with a kick of the
// camera, a coloured flash, lamps that chase in a frenzy, and a dimmer. It stands anywhere below a World, whose air
// it sets, beside the table.
class Stage : public Spatial {
public:
	static constexpr double CAMERA_PITCH = 51;  // degrees downward
	static constexpr double CAMERA_FOV = 46;
	// Shares of the picture kept free of the cabinet.
	static constexpr double SAFE_TOP = 0.185, SAFE_BOTTOM = 0.08, SAFE_SIDE = 0.012;

	explicit Stage(std::string name = "Stage") : Spatial(std::move(name)) {}

	void kick(double strength) { camera->kick(strength); }
	void flash(const Color& color, double strength) { flash_->flash(color, strength); }
	void set_frenzy(bool active) { frenzy_ = active; }
	void set_dim(bool dim) { dimmer_->set_dim(dim); }

	Ref<FittedCamera> camera;

	// Of the machine that is played, in its colours.
	static MaterialRef room_sky();
	static FittedCamera::View view();

protected:
	void enter() override;
	void frame(double delta) override;

private:
	Ref<Light> accents_[2];
	Ref<FlashLight> flash_;
	Ref<Dimmer> dimmer_;
	double time_ = 0;
	bool frenzy_ = false;
};
