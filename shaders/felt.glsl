// Woollen felt: every fibre can be seen from near by, and the nap shines at its edges.
#include "near"
#include "laid"
uniform sampler2D felt_tex = grey;
uniform vec3 color = seen(0.035, 0.22, 0.12);
uniform sampler2D grime_tex = grey;

void surface(Point p, inout Surface s) {
	Side side = side_of(p.local, p.normal);
	float fibre = laid(felt_tex, side, vec2(1.6)).r;
	float dust = laid(grime_tex, side, vec2(4.0)).r;
	float open = openness(p.world, p.normal);
	s.albedo = color * (0.35 + 1.5 * fibre) * (1.1 - 0.3 * dust) + vec3(0.012) * dust;
	s.albedo *= mix(0.4, 1.0, open);
	s.roughness = 1.0;
	s.specular = 0.1;
	s.rim = 1.6;
	s.rim_tint = 0.7;
	s.wrap = 0.3;
	s.occlusion = open * (0.6 + 0.4 * fibre);

	vec3 shine, glow = tube_glow(p.world, p.normal, p.eye, 1.0, shine);
	s.emission = glow * s.albedo;
}
