#pragma once

#include "engine/base/maths.h"

// Four reals that the processor handles at once, with the usual operators. Also a Vec3 with an
// idle fourth one.
using Four = float __attribute__((vector_size(16)));

inline Four four(const Vec3& v) { return Four{v.x, v.y, v.z, 0}; }
inline Vec3 three(Four v) { return {v[0], v[1], v[2]}; }

// The sums of x, of y and of z.
inline Four sums(Four x, Four y, Four z) {
	constexpr Four NONE{0, 0, 0, 0};
	Four xy = __builtin_shufflevector(x, y, 0, 1, 4, 5) + __builtin_shufflevector(x, y, 2, 3, 6, 7);
	Four zn = __builtin_shufflevector(z, NONE, 0, 1, 4, 5) + __builtin_shufflevector(z, NONE, 2, 3, 6, 7);
	return __builtin_shufflevector(xy, zn, 0, 2, 4, 6) + __builtin_shufflevector(xy, zn, 1, 3, 5, 7);
}
