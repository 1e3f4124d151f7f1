#pragma once

#include "art/paint/dice.h"
#include "art/paint/light.h"
#include "art/paint/props.h"
#include "art/paint/smoothing.h"

// One ray of the eye, followed backwards through the scene until it is clear where its light came
// from (path tracing). Wherever it meets a skin, a lamp is aimed at as well (next event estimation).
class Diorama::Path {
public:
	Path(const Diorama& scene, const Vec3& origin, const Vec3& way, Dice& dice)
		: scene_(scene), dice_(dice), origin_(origin), way_(way) {}

	// Adds what it finds to what the pixel knows already.
	void follow(Exposed::Point& seen);

private:
	const Diorama& scene_;
	Dice& dice_;
	Vec3 origin_, way_;
	Vec3 share_{1.0f};  // how much of the light found here reaches the eye
	int turns_ = 0, panes_ = 0;
	float air_ = 1;     // how much of it the haze lets through
	bool met_ = false;  // something that is no pane

	// Light is told apart by the way it took at the first skin.
	enum Kind { STRAIGHT, EVEN, MIRRORED } kind_ = STRAIGHT;
	Vec3 straight_{0.0f}, even_{0.0f}, colored_{0.0f}, mirrored_{0.0f};
	Vec3 first_color_{0.0f};

	// The last turn. A lamp found by chance there is weighed against aiming at it.
	Vec3 last_at_{0.0f}, last_normal_{0.0f};
	float last_chance_ = 0;

	struct Place {
		const Prop& prop;
		Vec3 at, normal;
		Stuff stuff;
		float far;
	};
	bool step(Exposed::Point& seen);
	Place place_of(const Props::Hit& hit) const;
	void remember(const Place& place, Exposed::Point& seen);
	void add(Vec3 light, Kind kind);
	void meet_pane(const Place& place);
	void meet_lamp(const Place& place);
	void aim_at_lamp(const Place& place, const Skin& skin);
	bool turn(const Place& place, const Skin& skin);
	bool tires();
	float all_weights(const Vec3& at, const Vec3& normal) const;
};
