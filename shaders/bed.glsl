// What the coins slide on: a laminate with a print, dulled where a million coins went. Beside the
// open stretch in front of the glass stripes warn that coins are lost there.
#include "near"
#include "laid"
#include "turn"
uniform vec3 color = seen(0.05, 0.27, 0.36);
uniform vec3 print = seen(0.083, 0.42, 0.5);
uniform vec3 line = seen(1.0, 0.93, 0.76);
uniform float half_width = 3.5;
uniform float front = 5.5;
uniform float wall_end = 3.2;
uniform bool moved = false;  // stands elsewhere in the room: its print follows its own space
uniform float dim = 0.0;
uniform sampler2D grime_tex = grey;

void surface(Point p, inout Surface s) {
	vec3 dirt = texture(grime_tex, side_of(p.world, p.normal) * 0.25).rgb;
	float open = piled(p.world) * openness(p), soft = p.pixel * 1.4;
	vec3 place = moved ? p.local : p.world;
	vec2 at = vec2(place.x, front - place.z);
	float from_side = half_width - abs(at.x);

	// Rays out of the front edge's middle, and rings of dots.
	vec2 from = at + vec2(0.0, 1.2);
	float ray = abs(fract(turn(from) * 22.0) - 0.5) * 2.0 - 0.5;
	float inked = clamp(ray * length(from) * 0.14 / soft + 0.5, 0.0, 1.0);
	s.albedo = mix(color, print, inked * 0.5) * 0.85;
	vec2 cell = fract(at / 1.4) - 0.5;
	s.albedo = mix(s.albedo, print, clamp((0.11 - abs(length(cell) * 1.4 - 0.42)) / soft, 0.0, 1.0) * 0.4);

	float open_stretch = clamp((place.z - wall_end) / soft, 0.0, 1.0);
	float stripe = clamp((abs(fract((at.y + abs(at.x)) * 1.6) - 0.5) - 0.25) / (1.6 * soft) + 0.5, 0.0, 1.0);
	float border = clamp((0.3 - from_side) / soft, 0.0, 1.0) * open_stretch;
	s.albedo = mix(s.albedo, mix(line * 0.85, vec3(0.35, 0.01, 0.015), stripe), border);
	float rule = clamp((0.022 - abs(from_side - 0.36)) / soft + 0.5, 0.0, 1.0);
	rule = max(rule, clamp((0.022 - abs(at.y - 0.36)) / soft + 0.5, 0.0, 1.0) * step(0.34, from_side));
	s.albedo = mix(s.albedo, line * 0.8, rule);

	// Coins go from the back to the front; what they rub off they rub off in that direction.
	float track = 0.3 + 0.9 * textureLod(grime_tex, vec2(at.x * 0.4, at.y * 0.03), 4.0).b;
	float worn = smoothstep(0.45, 1.0, track * 0.8 + 0.35 * dirt.r + 0.25 * smoothstep(3.0, 0.0, at.y));
	s.albedo = mix(s.albedo, s.albedo * 0.8 + color * 0.3, worn * 0.6);
	s.albedo = mix(s.albedo, 0.05 + color, dirt.g * 0.25);
	s.albedo *= mix(0.45, 1.0, open) * (1.0 - dim);
	s.roughness = 0.45 + 0.2 * worn;
	s.specular = 0.12;
	s.coat = (0.35 - 0.25 * worn) * (1.0 - dim);
	s.coat_roughness = 0.16 + 0.2 * dirt.r + 0.2 * worn;
	s.occlusion = open;
}
