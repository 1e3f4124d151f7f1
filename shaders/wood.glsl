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
	vec2 at = side_of(p.local, p.normal);
	float gap = 0.0, number = p.color.g * 17.0;
	if (board.x > 0.0) {
		float row = floor(at.y / board.y);
		vec2 laid = vec2(at.x / board.x + fract(row * 0.37), at.y / board.y);
		number += row * 3.7 + floor(laid.x) * 5.3;
		vec2 edge = (0.5 - abs(fract(laid) - 0.5)) * board;
		gap = 1.0 - smoothstep(0.006, 0.018 + p.pixel, min(edge.x, edge.y));
	}
	vec3 dirt = texture(grime_tex, at * 0.25).rgb;
	// Boards begin elsewhere on the picture, which must not look like a jump on it.
	vec2 grain_at = at * vec2(0.25, 0.5);
	vec3 grain = linear(textureGrad(wood_tex, grain_at + vec2(0.3275, 0.385) * number, dFdx(grain_at), dFdy(grain_at)).rgb);
	float open = mix(1.0, openness(p), ao_reach);

	// Where hands and coins rub, the varnish is gone and the wood pale and dull.
	float bare = smoothstep(0.0, 0.3, p.color.r * 0.9 - 1.625 + wear + dirt.r * 0.8 + dirt.b * 0.5) * min(wear * 6.0, 1.0);
	s.albedo = grain * tint * (0.85 + 0.3 * fract(number * 0.618));
	s.albedo += (s.albedo * 0.35 + vec3(0.035, 0.0245, 0.014)) * bare;
	float rubbed = 1.0 - 0.25 * dirt.g, whole = 1.0 - gap;
	s.albedo *= rubbed * (0.45 + 0.55 * open) * (0.2 + 0.8 * whole);
	s.roughness = mix(0.5, 0.8, bare);
	s.coat = (1.0 - bare) * whole * (1.0 - 0.5 * dirt.g);
	s.coat_roughness = 0.14 + 0.16 * dirt.r;
	s.occlusion = open;
}
