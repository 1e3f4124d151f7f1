#pragma once

#include "engine/base/random.h"
#include "engine/geometry/camera.h"

// A camera that keeps a cabinet in the picture, as large as can be, on pages of every shape: it knows where to look and
// what must be seen, and finds its own place, again whenever the page changes. A kick shakes it.
//
//	camera = make<FittedCamera>(FittedCamera::View{
//		.points = frame_points(), .looking = turned(Vec3(radians(-51), 0, 0)), .top = 0.18, .bottom = 0.08});
class FittedCamera : public Camera {
public:
	struct View {
		std::vector<Vec3> points;             // in the room
		Basis looking{1};                     // along its own -z
		double top = 0, bottom = 0, side = 0;  // shares of the picture that stay free of them, for a HUD
		double angle = 46;                    // of the picture's height, in degrees
	};
	explicit FittedCamera(View view);

	// How far a kick of 1 moves it at most: aside and up, toward what it looks at, and around (radians).
	struct Shake {
		double aside = 0.22, closer = 0.5, roll = 0.012;
		double strongest = 1.5;
	} shake;

	const View& view() const { return view_; }
	void set_view(View view);
	void kick(double strength);
	// Leans in to see something from near by, and back again.
	void lean_in(const Vec3& at);
	// Where it stands when nothing shakes it.
	const Transform& rest() const { return rest_; }
	// A finger's ray as from there, so that a shaken picture doesn't spoil the aim.
	void aim(const Vec2& on_page, Vec3& from, Vec3& direction) const;

	// The nearest place from where all points are seen, in the middle of the room that is left.
	static Transform fitted(const View& view, double aspect);

protected:
	void enter() override;
	void frame(double delta) override;

private:
	View view_;
	Transform rest_;
	Vec2 fitted_to_{0, 0};
	double kick_ = 0, lean_ = 0;
	Vec3 leans_to_{0, 0, 0};
	Random random_{3};

	void fit();
	Transform leaning() const;
};
