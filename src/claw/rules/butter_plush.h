#pragma once

#include "engine/base/id.h"
#include "engine/physics/body.h"
#include "src/prizes/album_sets.h"

#include <optional>

// One plush in the claw machine: a soft, rough, solid egg as big as its kind. Whoever draws it hangs the mesh of its
// kind below it, scaled by `size`.
class ButterPlush : public RigidBody {
public:
	static constexpr int LAYER = 2;
	static constexpr double FRICTION = 0.95;
	static constexpr double MASS = 1.0;

	// A size is held to 0.7 up to 1.3, in steps of 0.05.
	ButterPlush(Id id, double size, AlbumSets::Finish finish);

	const Id id;
	const double size;
	const Vec3 radii;  // half its width, height and length
	AlbumSets::Finish finish;
	bool won = false;  // it fell through the chute
	int piece = 0;     // its number, alone in the machine

	double top_y() const { return position().y + reach(1); }
	// Half the length of the upright box around it, along an axis.
	double reach(int axis) const { return reach(transform().basis, radii, axis); }
	static double reach(const Basis& turn, const Vec3& radii, int axis);
	// Shared by all of that size.
	static ShapeRef hull(const Vec3& radii);

private:
	friend class ButterMachine;
	Vec3 was_{0, 0, 0};                // its velocity a tick ago
	double thud_wait_ = 0;             // seconds until it may be heard to land again,
	double teeter_wait_ = 0;           // and to shift in the claw
	std::optional<Vec3> in_claw_ = {};  // where it hung in the claw a tick ago
};
