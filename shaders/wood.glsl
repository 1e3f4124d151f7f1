// Varnished boards, each with a grain of its own.
#include "near"
#include "laid"
uniform sampler2D wood_tex = grey;
uniform vec3 tint = seen(1.0, 1.0, 1.0);
uniform vec2 board = 0.0;       // length and width of the boards that a large floor is laid of
uniform float ao_reach = 1.0;   // how much its surroundings darken it
uniform float wear = 0.35;
uniform sampler2D grime_tex = grey;

void surface(Point p, inout Surface s) {
	vec2 at = side_of(p.local, p.normal), grain_at = at * vec2(0.25, 0.5);
	float number = p.color.g * 17.0, whole = 1.0;
#ifdef WITH_BOARD
	float row = floor(at.y / board.y);
	vec2 laid = vec2(at.x / board.x + fract(row * 0.37), at.y / board.y);
	number += row * 3.7 + floor(laid.x) * 5.3;
	vec2 edge = (0.5 - abs(fract(laid) - 0.5)) * board;
	whole = smoothstep(0.006, 0.018 + p.pixel, min(edge.x, edge.y));
	// Boards begin elsewhere on the picture, which must not look like a jump on it.
	vec3 grain = linear(textureGrad(wood_tex, grain_at + vec2(0.3275, 0.385) * number, dFdx(grain_at), dFdy(grain_at)).rgb);
#else
	vec3 grain = linear(texture(wood_tex, grain_at + vec2(0.3275, 0.385) * number).rgb);
#endif
	vec3 dirt = texture(grime_tex, at * 0.25).rgb;
	float open = mix(1.0, openness(p), ao_reach);

	// Where hands and coins rub, the varnish is gone and the wood pale and dull.
	float bare = clamp(p.color.r * 3.75 - 6.9 + wear * 4.17 + dirt.r * 3.33 + dirt.b * 2.08, 0.0, 1.0) * min(wear * 6.0, 1.0);
	float light = (1.0 - 0.25 * dirt.g) * (0.45 + 0.55 * open) * (0.2 + 0.8 * whole);
	s.albedo = grain * tint * (light * (0.85 + 0.3 * fract(number * 0.618)) * (1.0 + 0.35 * bare)) + vec3(0.035, 0.0245, 0.014) * (bare * light);
	s.roughness = mix(0.5, 0.8, bare);
	s.coat = (1.0 - bare) * whole * (1.0 - 0.5 * dirt.g);
	s.coat_roughness = 0.27 + 0.24 * dirt.r;
	s.occlusion = open;
}
