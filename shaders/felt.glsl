// Woollen felt: every fibre can be seen from near by, and the nap shines at its edges.
#define MATT
#include "near"
#include "laid"
uniform sampler2D felt_tex = grey;
uniform vec3 color = seen(0.035, 0.22, 0.12);
uniform sampler2D grime_tex = grey;

void surface(Point p, inout Surface s) {
	vec2 at = side_of(p.local, p.normal);
	float fibre = texture(felt_tex, at * 0.625).r, dust = texture(grime_tex, at * 0.25).r;
	float open = openness(p);
	s.albedo = color * ((0.35 + 1.5 * fibre) * (1.1 - 0.3 * dust)) + 0.012 * dust;
	s.albedo *= 0.4 + 0.6 * open;
	s.roughness = 1.0;
	s.specular = 0.1;
	s.rim = 1.6;
	s.rim_tint = 0.7;
	s.wrap = 0.3;
	s.occlusion = open * (0.6 + 0.4 * fibre);
}
