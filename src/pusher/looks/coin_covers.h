#pragma once

#include "engine/geometry/drawn.h"

// Tells every coin of a pile which coins lie on it, so that it can be dark where they keep the light
// away (shaders/coin.glsl). Give it the pile anew after each change.
class CoinCovers {
public:
	void clear();
	// `scale`: from the standard coin's mesh to this one.
	void add(const Transform& at, const Vec3& scale, Instances& copies, int slot);
	void tell();

private:
	struct Lying {
		Basis basis;
		float radius, half_height;
		Instances* copies;
		int slot;
	};
	std::vector<Lying> coins_;
	std::vector<Vec4> places_;  // of each, and how far it can darken others; apart, since all are compared with all

	Vec3 on(size_t coin) const;
};
