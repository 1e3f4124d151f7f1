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
	Side side = side_of(p.local, p.normal);
	float gap = 0.0, number = p.color.g * 17.0;
	if (board.x > 0.0) {
		float row = floor(side.at.y / board.y);
		vec2 at = vec2(side.at.x / board.x + fract(row * 0.37), side.at.y / board.y);
		number += row * 3.7 + floor(at.x) * 5.3;
		vec2 edge = (0.5 - abs(fract(at) - 0.5)) * board;
		gap = 1.0 - smoothstep(0.006, 0.018 + p.pixel, min(edge.x, edge.y));
	}
	vec3 dirt = laid(grime_tex, side, vec2(4.0)).rgb;
	side.at += vec2(1.31, 0.77) * number;
	vec3 grain = linear(laid(wood_tex, side, vec2(4.0, 2.0)).rgb);
	float open = mix(1.0, openness(p.world, p.normal), ao_reach);

	// Where hands and coins rub, the varnish is gone and the wood pale and dull.
	float bare = smoothstep(0.0, 0.3, p.color.r * 0.9 - 1.05 + wear + (dirt.r - 0.5) * 0.8 + (dirt.b - 0.35) * 0.5) * min(wear * 6.0, 1.0);
	s.albedo = grain * tint * (0.85 + 0.3 * fract(number * 0.618));
	s.albedo = mix(s.albedo, s.albedo * 1.5 + vec3(0.05, 0.035, 0.02), bare * 0.7);
	s.albedo *= 1.0 - 0.25 * dirt.g;
	s.albedo *= mix(0.45, 1.0, open) * (1.0 - 0.8 * gap);
	s.roughness = mix(0.5, 0.8, bare);
	s.coat = (1.0 - bare) * (1.0 - gap) * (1.0 - 0.5 * dirt.g);
	s.coat_roughness = 0.14 + 0.16 * dirt.r;
	s.occlusion = open;

	vec3 shine, glow = tube_glow(p.world, p.normal, p.eye, s.coat_roughness, shine);
	s.emission = glow * s.albedo + shine * 0.06 * s.coat;
}
