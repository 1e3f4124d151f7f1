// A stuffed animal: short pile on felt, drawn in along its seams, with patches sewn on and beads for eyes. Its mesh
// tells in the colour's alpha what a place is made of, in uv where threads run (and whether a bead is metal), in uv2
// how open it is.
#include "noise"
#include "bumps"
uniform sampler2D badge_tex = white;

const float BODY = 0.85, APPLIQUE = 0.7, BEAD = 0.3;  // and more

// Threads of a seam that lie `off` beside it and run along `way`.
float thread(float off, float way, float wide) {
	return smoothstep(wide, wide * 0.4, abs(off)) * smoothstep(0.62, 0.5, abs(fract(way) - 0.5) * 2.0);
}

void surface(Point p, inout Surface s) {
	float open = p.uv2.x, stuff = p.color.a;
	s.occlusion = mix(0.35, 1.0, open);
	if (stuff < BEAD) {
		s.albedo = linear(texture(badge_tex, p.uv).rgb);
		s.roughness = 0.3;
		s.coat = 0.8;
		return;
	}
	s.albedo = p.color.rgb;
	if (stuff < APPLIQUE) {
		s.metallic = p.uv.x;
		s.roughness = mix(0.14, 0.28, p.uv.x);
		s.coat = 1.0 - p.uv.x;
		s.emission = max(p.color.rgb - 1.0, 0.0);  // the light in an eye
		s.coat_roughness = 0.04;
		return;
	}

	// Tufts that lie this way and that; the finest are only seen from near by.
	float fine = 1.0 - smoothstep(0.003, 0.012, p.pixel);
	float tufts = clouds(p.local * 15.0), hair = mix(0.5, noise(p.local * 120.0), fine);
	float sewn = 0.0, deep = 0.0;
	if (stuff > APPLIQUE && stuff < BODY) {
		float round_ = length(p.uv);
		sewn = thread(round_ - 0.86, atan(p.uv.y, p.uv.x) * 5.1, 0.03);
		deep = smoothstep(0.08, 0.0, abs(round_ - 0.86)) * 0.4;
	} else if (stuff < 0.95) {
		deep = exp(-p.uv.x * p.uv.x / 0.0016);
	}
	s.albedo *= (0.78 + 0.3 * tufts + 0.16 * hair) * mix(0.45, 1.0, open) * (1.0 - 0.55 * deep);
	s.albedo = mix(s.albedo, s.albedo * 0.4 + 0.25, sewn * fine);
	s.normal = raised(p, 0.007 * tufts + 0.0016 * hair * fine);
	s.roughness = 1.0;
	s.specular = 0.1;
	s.wrap = 0.35;
	s.rim = 0.9;
	s.rim_tint = 0.75;
}
