#pragma once

#include "engine/base/random.h"
#include "engine/geometry/drawn.h"

// Bits that are thrown, fly and fade: sparks, a flash, confetti. Nothing is seen before the first
// `restart`; one in the middle of a throw begins it anew. They fly in the node's own space and
// face the camera. The material takes each bit's colour from its instance.
class Particles : public Instances {
public:
	// Pairs are a lowest and a highest value; each bit has one of its own between them.
	struct Throw {
		int count = 16;
		double life = 0.5;             // seconds
		double release = 0;            // share of the life until the last one is let go
		Vec3 box{0, 0, 0};             // they start within these half lengths
		Vec3 direction{0, 1, 0};
		double spread = 0;             // degrees to all sides of it
		Vec2 speed{0, 0};
		Vec3 gravity{0, 0, 0};
		Vec2 damping{0, 0};            // speed lost a second
		Vec2 angle{0, 0}, spin{0, 0};  // degrees, degrees a second
		Vec2 flips{0, 0};              // a second, over its own x axis, as paper does
		Vec2 size{1, 1};
		std::vector<Vec2> size_over_life;  // (share of life, factor), straight lines between them; none: 1
		std::vector<Color> colors{WHITE};  // each bit takes one
	};

	Particles(std::string name, MeshRef mesh, MaterialRef material, Throw how);

	Throw how;  // may change before each throw
	void restart();
	bool flying() const { return !bits_.empty(); }

protected:
	void frame(double delta) override;

private:
	struct Bit {
		Vec3 position, velocity;
		double age, damping, angle, spin, flips, size;
		Color color;
	};
	std::vector<Bit> bits_;
	Random random_;
	double size_at(double share) const;
	void show();
};
