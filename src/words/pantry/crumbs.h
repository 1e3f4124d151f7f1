#pragma once

#include "engine/base/random.h"
#include "engine/geometry/drawn.h"

// Crumbs that fly off a biscuit, bounce on the shelf and lie there until they are gone. Whoever owns it lies still at the
// world's origin.
class WordsCrumbs : public Instances {
public:
	static constexpr int MOST = 256;

	WordsCrumbs();
	// Of a biscuit worth so much; they fall onto the shelf whose top is at `floor`.
	void puff(const Vec3& at, int value, double size, double floor);
	void clear();
	int flying() const { return static_cast<int>(flakes_.size()); }

protected:
	void frame(double delta) override;

private:
	struct Flake {
		Vec3 at, speed;
		Basis turn;
		Vec3 axis;
		double spin;  // radians a second
		Vec3 size;
		Color color;
		double life, floor, age = 0;
		bool lies = false;
	};
	std::vector<Flake> flakes_;  // the oldest first
	Random random_{11};

	Vec3 any_axis();
	void fall(Flake& flake, double delta);
	void show();
};
