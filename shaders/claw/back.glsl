// The lit film behind the heap: velvet scales with gilt rims, as in a jeweller's window, and a lamp above.
#define UNLIT
#include "noise"
uniform vec2 size = 4.8, 5.3;
uniform float energy = 0.7;
uniform float spin = 0.0;
uniform vec3 deep = seen(0.02, 0.13, 0.2);
uniform vec3 velvet = seen(0.05, 0.42, 0.47);
uniform vec3 gilt = seen(1.0, 0.76, 0.32);

void surface(Point p, inout Surface s) {
	vec2 at = (vec2(p.uv.x, 1.0 - p.uv.y) - vec2(0.5, 0.0)) * size;
	// Each scale lies over those above it.
	const float wide = 0.8, high = 0.4;
	float nearest = 9.0, row_of = 0.0;
	vec2 scale = vec2(0.0);
	for (int i = 0; i < 2; ++i) {
		float row = floor(at.y / high) + float(i);
		float column = floor(at.x / wide + 0.5 * mod(row, 2.0)) + 0.5 - 0.5 * mod(row, 2.0);
		vec2 off = at - vec2(column * wide, row * high);
		float far = length(off) / (wide * 0.5);
		if (far < 1.0 && nearest > 1.0) {
			nearest = far;
			scale = vec2(column, row);
		}
	}
	float rim = smoothstep(0.035, 0.0, abs(nearest - 0.95)) + 0.45 * smoothstep(0.03, 0.0, abs(nearest - 0.72));
	float up = at.y / size.y;
	vec2 from_lamp = (at - vec2(0.0, size.y * 0.78)) / vec2(2.3, 2.0);
	float lamp = exp(-dot(from_lamp, from_lamp));
	float twinkle = pow(max(0.5 + 0.5 * sin(6.2831853 * (hash(scale) + spin * 2.0)), 0.0), 6.0);
	vec3 ink = mix(deep, velvet, 0.25 + 0.75 * lamp) * (0.55 + 0.6 * nearest * nearest) * (0.8 + 0.3 * hash(scale + 3.0));
	ink += gilt * rim * (0.16 + 0.5 * lamp + 0.5 * twinkle) * mix(0.4, 1.0, up);
	vec2 edge = smoothstep(vec2(0.0), vec2(0.5), vec2(size.x * 0.5 - abs(at.x), size.y - at.y));
	s.albedo = ink * energy * mix(0.5, 1.0, edge.x * edge.y);
}
