// A stuffed animal: short pile on felt, drawn in along its seams, with patches sewn on and beads for eyes. Its mesh
// tells in the colour's alpha what a place is made of, in uv where threads run (and whether a bead is metal), in uv2
// how open it is.
#define MOSTLY_MATT
#define RELIEF
#include "hills"
#include "turn"
uniform sampler2D badge_tex = white;
uniform float queasy = 0.0;  // how green it is about the gills
uniform float finish = 0.0;  // in the album: 1 bronze, 2 silver, 3 gold. A cord of it runs along the seam. 4: all of it is gold

const float BODY = 0.85, APPLIQUE = 0.7, BEAD = 0.3;  // from this alpha on; ALPHA in src/prizes/plush/plush_build.cpp

vec3 metal() { return finish > 2.5 ? vec3(1.0, 0.66, 0.12) : finish > 1.5 ? vec3(0.78, 0.83, 0.9) : vec3(0.42, 0.17, 0.09); }

// Threads of a seam that lie `off` beside it and run along `way`.
float thread(float off, float way, float wide) {
	return smoothstep(wide, wide * 0.4, abs(off)) * smoothstep(0.62, 0.5, abs(fract(way) - 0.5) * 2.0);
}

void surface(Point p, inout Surface s) {
	float open = p.uv2.x, stuff = p.color.a;
	s.occlusion = mix(0.4, 1.0, open);
	if (stuff < BEAD) {
		s.albedo = linear(texture(badge_tex, p.uv).rgb);
		s.roughness = 0.3;
		s.coat = 0.6;
		s.emission = s.albedo * 0.25;  // it lies in its animal's shade
		return;
	}
	s.albedo = p.color.rgb;
	if (stuff < APPLIQUE) {
#ifdef WITH_FINISH
		if (p.uv.x > 0.5) s.albedo = metal();
#endif
		s.metallic = p.uv.x;
		s.roughness = mix(0.14, 0.28, p.uv.x);
		s.coat = 1.0 - p.uv.x;
		s.emission = max(p.color.rgb - 1.0, 0.0) * 1.6;  // the light in an eye
		s.coat_roughness = 0.1;
		return;
	}

	// Tufts that lie this way and that, and strokes where a hand brushed the nap; the finest are only seen from near by.
	float fine = 1.0 - smoothstep(0.003, 0.012, p.pixel);
	vec4 tufts = cloudy(p.local * 15.0), hair = hills(p.local * 120.0) * fine;
	float brushed = hill(p.local * vec3(5.0, 9.0, 5.0) + 3.0 * hill(p.local * 3.0));
	float sewn = 0.0, deep = 0.0;
	if (stuff > APPLIQUE && stuff < BODY) {
		float round_ = length(p.uv);
		sewn = thread(round_ - 0.86, turn(p.uv) * 32.0, 0.03);
		deep = smoothstep(0.08, 0.0, abs(round_ - 0.86)) * 0.4;
	} else if (stuff < 0.95) {
		deep = exp(-p.uv.x * p.uv.x / 0.0016);
	}
	s.albedo *= (0.73 + 0.26 * tufts.w + 0.16 * (hair.w + 0.5 - 0.5 * fine) + 0.26 * brushed) * mix(0.5, 1.0, open) * (1.0 - 0.55 * deep);
	s.albedo = mix(s.albedo, s.albedo * 0.4 + 0.25, sewn * fine);
#ifdef WITH_QUEASY
	s.albedo = mix(s.albedo, vec3(0.22, 0.42, 0.1) * (0.03 + dot(s.albedo, vec3(0.8))), queasy);
#endif
	s.normal = on_slope(p.normal, 0.105 * tufts.xyz + 0.19 * hair.xyz);
	s.roughness = 1.0;
	s.specular = 0.1;
	s.wrap = 0.4;
	s.rim = 0.9 + 0.9 * brushed;
	s.rim_tint = 0.7;

#ifdef WITH_FINISH
	if (stuff > BODY && stuff < 0.95) {
		float cord = smoothstep(0.034, 0.022, abs(p.uv.x)), twist = 0.6 + 0.4 * sin(60.0 * (p.local.x + p.local.y) + 90.0 * p.uv.x);
		s.albedo = mix(s.albedo, metal() * twist, cord);
		s.metallic = 0.85 * cord;
		s.roughness = mix(s.roughness, 0.35, cord);
		s.specular = mix(s.specular, 0.5, cord);
		s.emission = metal() * (finish > 2.5 ? 0.35 : 0.06) * cord;
	}
	if (finish > 3.5) {
		// Cloth of gold. Patches keep much of their colour, so that one still knows the animal.
		float light = sqrt(dot(s.albedo, vec3(0.3, 0.5, 0.2))), glint = smoothstep(0.7, 0.82, hill(p.local * 34.0));
		vec3 gold = vec3(1.0, 0.36, 0.015) * mix(0.2, 1.3, light);
		s.albedo = mix(gold, s.albedo, stuff < BODY ? 0.6 : 0.0);
		s.metallic = 0.5;
		s.roughness = 0.35;
		s.specular = 0.6;
		s.emission = s.albedo * (0.3 + 2.0 * glint) * open;
	}
#endif
}
