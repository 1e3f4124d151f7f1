#pragma once

#include "engine/tree/spatial.h"

// Looks along its own -z. All answers are plain arithmetic on the page (1080 wide, any height),
// so aiming and labels work without a picture.
class Camera : public Spatial {
public:
	using Spatial::Spatial;

	bool orthographic = false;
	double angle = 46;    // of the picture's height, in degrees
	double extent = 10;   // height seen, when orthographic
	double near = 0.05, far = 4000;
	Vec2 page{1080, 2400};  // kept up to date for the current camera of a world

	glm::mat4 projection() const;
	void look_at(const Vec3& target, const Vec3& up = {0, 1, 0});
	Vec2 to_page(const Vec3& point) const;
	bool behind(const Vec3& point) const;
	void ray(const Vec2& on_page, Vec3& from, Vec3& direction) const;

	// The camera that its world is seen through; the first one that enters, unless told.
	void make_current();
	bool current() const;

protected:
	void enter() override;
	void leave() override;

private:
	bool wanted_ = false;
};
