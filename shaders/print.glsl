// A printed panel behind clear varnish: its art where it has one, else a pattern in up to four inks.
#define MATT
#include "near"
#include "varnish"
#include "turn"
uniform int motif = 0;
uniform vec2 size = 1.0;
uniform sampler2D art = clear;
uniform float art_aspect = 0.0;  // 0: none
uniform vec3 c0 = seen(0.84, 0.07, 0.1);
uniform vec3 c1 = seen(0.55, 0.03, 0.09);
uniform vec3 c2 = seen(1.0, 0.93, 0.76);
uniform vec3 c3 = seen(1.0, 0.72, 0.2);
uniform float wear = 0.3;
uniform float dim = 0.0;
uniform sampler2D grime_tex = grey;

#ifdef WITH_ART_ASPECT
// The art tells where the last three inks lie; where all of them do it is nearly black.
vec3 printed(vec3 inks) {
	float black = min(inks.r, min(inks.g, inks.b));
	inks -= black;
	return c0 * (1.0 - black - inks.r - inks.g - inks.b) + c1 * (inks.r + 0.14 * black) + c2 * inks.g + c3 * inks.b;
}
#else
float inked(float distance, float soft) { return clamp(0.5 - distance / soft, 0.0, 1.0); }

// Rays from below the middle, with rings around their source.
vec3 rays(vec2 at, float soft) {
	vec2 from = at + vec2(0.0, size.y * 0.3);
	float far = length(from);
	float ray = abs(fract(turn(from) * 24.0) - 0.5) * 2.0 - 0.5;
	vec3 ink = mix(c0, c1, inked(ray * far * 0.13, soft));
	ink = mix(ink, c3, inked(abs(far - size.y * 0.42) - 0.06, soft));
	return mix(ink, c2, inked(far - size.y * 0.36, soft));
}

// Bands that run along the flank and turn up at its front.
vec3 bands(vec2 at, float soft, float bend) {
	float x = at.x + size.x * 0.1, up = at.y + bend * (sqrt(x * x + 0.6) + x) * 0.42;
	float band = up * 1.15;
	vec3 ink = mix(c0, c1, inked(at.y + size.y * 0.28, soft));
	for (int i = 0; i < 3; ++i) {
		vec3 with = i == 0 ? c3 : i == 1 ? c2 : c1;
		ink = mix(ink, with, inked(abs(band + 0.62 - 0.62 * float(i)) - 0.2, soft));
	}
	return ink;
}
#endif

void surface(Point p, inout Surface s) {
	vec2 at = (vec2(p.uv.x, 1.0 - p.uv.y) - 0.5) * size;
	vec3 dirt = texture(grime_tex, at / 4.0).rgb;
	float open = openness(p);
#ifdef WITH_ART_ASPECT
	s.albedo = printed(texture(art, p.uv).rgb);
#else
	float soft = max(p.pixel * 1.4, 0.004);
	if (motif < 2) s.albedo = rays(at, soft);
	else s.albedo = bands(motif == 2 ? at : vec2(-at.x, at.y), soft, 1.0);
#endif

	vec2 from_edge = (0.5 - abs(p.uv - 0.5)) * size;
	float bare = clamp((wear - 0.822 + 0.5 * dirt.r + 0.4 * dirt.b - 3.0 * min(from_edge.x, from_edge.y)) * 10.4, 0.0, 1.0);
	float scratch = dirt.g * wear * 0.8, light = 0.45 + 0.55 * open;
#ifdef WITH_DIM
	light *= 1.0 - dim;
#endif
	s.albedo = (mix(s.albedo, vec3(0.32, 0.29, 0.26), bare) * (1.0 - 0.4 * scratch) + 0.06 * scratch) * light;
	s.occlusion = open;
	s.emission = varnished(p, open * (1.0 - bare));
}
