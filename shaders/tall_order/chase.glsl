// The bulbs along the cabinet's edges, and (`halo`) their light on what they sit on. Each copy has the colour of its
// glass, and in its reals how high it is (1: the top row), whether it sits on the sign, and its number.
#define UNLIT
#define STILL
PASS vec4 lamp;  // the colour of its light now, and how bright it is

#ifdef VERTEX
#include "tall_order/show"

void vertex(inout Vertex v) {
	float y = v.data.x * 9.0, number = v.data.z, turn = (number - run) / 4.0;
	float lit = 0.12 + 0.88 * pow(max(0.5 + 0.5 * cos(6.2831853 * turn), 0.0), mix(4.0, 0.7, heat)) * mix(0.85, 1.5, heat);
	lit = mix(lit, 0.1 + 1.1 * calling(y + number * 0.12 * v.data.y), attract);
	lit = mix(lit, 0.15 + 1.3 * step(0.5, fract((number + floor(frame.time * 6.0)) * 0.5)), party);
	float climb = climbing(y);
	lamp = vec4(mix(mix(v.tint.rgb, spectrum(number / 14.0 - frame.time * 0.6), rainbow), vec3(1.0, 0.95, 0.85), 0.5 * climb), lit + 1.6 * climb + 0.5 * flash);
}
#else
uniform float halo = 0.0;

void surface(Point p, inout Surface s) {
#ifdef WITH_HALO
	float far = length(p.uv - 0.5) * 2.0;
	s.albedo = lamp.rgb * (lamp.a * (1.0 - smoothstep(0.5, 1.0, far)) * 0.045 / (0.05 + far * far));
#else
	float facing = clamp(dot(p.normal, p.eye), 0.0, 1.0);
	vec3 thread = mix(lamp.rgb, vec3(1.0, 0.9, 0.75), 0.6 * facing * facing);
	s.albedo = thread * (lamp.a * (0.9 + 3.6 * facing * facing * facing)) + lamp.rgb * 0.05;
	s.albedo += mirrored(p.world, reflect(-p.eye, p.normal), 0.1) * (0.03 + 0.5 * grazing(facing));
#endif
}
#endif
