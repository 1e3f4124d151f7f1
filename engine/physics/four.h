#pragma once

#include "engine/base/maths.h"

// Four reals that the processor handles at once, with the usual operators; a comparison or a
// choice (`a > b ? a : b`) is made in each lane. Also a Vec3 with an idle fourth one.
using Four = float __attribute__((vector_size(16)));

inline Four four(const Vec3& v) { return Four{v.x, v.y, v.z, 0}; }
inline Vec3 three(Four v) { return {v[0], v[1], v[2]}; }

inline Four all(float v) { return Four{v, v, v, v}; }
#ifdef __SSE__  // has one instruction for just this; the compiler doesn't see it
inline Four most(Four a, Four b) { return __builtin_ia32_maxps(a, b); }
inline Four least(Four a, Four b) { return __builtin_ia32_minps(a, b); }
#else
inline Four most(Four a, Four b) { return a > b ? a : b; }
inline Four least(Four a, Four b) { return a < b ? a : b; }
#endif
inline Four root(Four v) { return Four{std::sqrt(v[0]), std::sqrt(v[1]), std::sqrt(v[2]), std::sqrt(v[3])}; }
// Whether a comparison holds in any lane.
template <class Answers>
bool any(Answers is) {
	auto halves = reinterpret_cast<long long __attribute__((vector_size(16)))>(is);
	return (halves[0] | halves[1]) != 0;
}

// Four vectors at once: the first ones' x, y and z stand in the first lane.
struct Four3 {
	Four x{}, y{}, z{};

	void set(int lane, const Vec3& v) {
		x[lane] = v.x;
		y[lane] = v.y;
		z[lane] = v.z;
	}
	Vec3 get(int lane) const { return {x[lane], y[lane], z[lane]}; }

	Four3 operator+(const Four3& o) const { return {x + o.x, y + o.y, z + o.z}; }
	Four3 operator-(const Four3& o) const { return {x - o.x, y - o.y, z - o.z}; }
	Four3 operator*(const Four3& o) const { return {x * o.x, y * o.y, z * o.z}; }
	Four3 operator*(Four by) const { return {x * by, y * by, z * by}; }
	void operator+=(const Four3& o) { *this = *this + o; }
	void operator-=(const Four3& o) { *this = *this - o; }
};
inline Four dot(const Four3& a, const Four3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Four3 cross(const Four3& a, const Four3& b) {
	return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

// From four vectors that stand one by one, and back.
inline Four3 side_by_side(Four a, Four b, Four c, Four d) {
	Four ab = __builtin_shufflevector(a, b, 0, 4, 1, 5), cd = __builtin_shufflevector(c, d, 0, 4, 1, 5);
	Four z_ab = __builtin_shufflevector(a, b, 2, 6, 3, 7), z_cd = __builtin_shufflevector(c, d, 2, 6, 3, 7);
	return {__builtin_shufflevector(ab, cd, 0, 1, 4, 5), __builtin_shufflevector(ab, cd, 2, 3, 6, 7),
	        __builtin_shufflevector(z_ab, z_cd, 0, 1, 4, 5)};
}
inline void one_by_one(const Four3& v, Four& a, Four& b, Four& c, Four& d) {
	constexpr Four NONE{};
	Four ab = __builtin_shufflevector(v.x, v.y, 0, 4, 1, 5), cd = __builtin_shufflevector(v.x, v.y, 2, 6, 3, 7);
	Four z_ab = __builtin_shufflevector(v.z, NONE, 0, 4, 1, 5), z_cd = __builtin_shufflevector(v.z, NONE, 2, 6, 3, 7);
	a = __builtin_shufflevector(ab, z_ab, 0, 1, 4, 5);
	b = __builtin_shufflevector(ab, z_ab, 2, 3, 6, 7);
	c = __builtin_shufflevector(cd, z_cd, 0, 1, 4, 5);
	d = __builtin_shufflevector(cd, z_cd, 2, 3, 6, 7);
}
