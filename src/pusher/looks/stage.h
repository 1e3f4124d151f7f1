#pragma once

#include "engine/base/random.h"
#include "engine/geometry/world.h"

// The room that a coin pusher stands in: carpet and wall, the machines next door, light and air, and
// the camera, which keeps the whole cabinet in the picture below the HUD. It answers play with a
// kick of the camera, a coloured flash, lamps that chase in a frenzy, and a dimmer. It stands
// anywhere below a World, whose air it sets, beside the table.
class Stage : public Spatial {
public:
	static constexpr double CAMERA_PITCH = 51;  // degrees downward
	static constexpr double CAMERA_FOV = 46;
	// Shares of the picture kept free of the cabinet.
	static constexpr double SAFE_TOP = 0.185, SAFE_BOTTOM = 0.08, SAFE_SIDE = 0.012;
	static constexpr const char* CARPET = "assets/cabinet/carpet.webp";

	explicit Stage(std::string name = "Stage") : Spatial(std::move(name)) {}

	void kick(double strength);
	void flash(const Color& color, double strength);
	void set_frenzy(bool active) { frenzy_ = active; }
	void set_dim(bool dim) { dim_target_ = dim ? 1 : 0; }

	Ref<Camera> camera;

	// The light of an arcade, which other games' rooms use as well.
	static MaterialRef room_sky();
	// The nearest place from where a camera that looks so sees all these points between the shares
	// kept free.
	static Transform fitted(const std::vector<Vec3>& points, const Basis& looking, double fov, double aspect);

protected:
	void enter() override;
	void frame(double delta) override;

private:
	Ref<Light> accents_[2], flash_light_;
	Transform rest_;  // the camera's
	Vec2 fitted_to_{0, 0};
	Random random_ = Random::unforeseen();
	double kick_ = 0, flash_ = 0, dim_ = 0, dim_target_ = 0, time_ = 0;
	double slow_ = 0, settled_ = 0, best_frames_ = 50;
	bool frenzy_ = false;

	void build_air();
	void build_lights();
	void build_room();
	void fit_camera();
	void shake_camera(double delta);
	void govern(double delta);
};
