// Lacquer and metal that have stood in an arcade for years: bare at the edges, scratched, and dirty
// where no cloth gets in. Meshes tell in red how near an edge is, in green which piece it is.
#include "noise"
#include "near"
#include "laid"
uniform vec3 color = seen(0.8, 0.1, 0.15);
uniform vec3 under = seen(0.6, 0.58, 0.55);
uniform float roughness = 0.32;
uniform float metallic = 0.0;
uniform float wear = 0.3;
uniform float grime = 0.4;
uniform float sheen = 0.0;      // polished by many hands
uniform float brushed = 0.0;    // fine lines along the piece
uniform float scratches = 1.0;
uniform float marks = 1.0;      // smears of fingers
uniform float dim = 0.0;        // farther back in the room
uniform float energy = 0.0;     // lit from inside
uniform sampler2D grime_tex = grey;

void surface(Point p, inout Surface s) {
	Side side = side_of(p.local, p.normal);
	side.at += p.color.g * vec2(7.0, 13.0);
	vec3 dirt = laid(grime_tex, side, vec2(4.0)).rgb;
	float open = openness(p.world, p.normal);

	float bare = smoothstep(0.0, 0.14, p.color.r - 1.22 + wear * 0.95 + (dirt.r - 0.5) * 0.7 + (dirt.b - 0.35) * 0.7);
	bare *= min(wear * 8.0, 1.0);
	float scratch = dirt.g * scratches;
	float filth = grime * smoothstep(0.35, 1.15, (1.0 - open) * 1.15 + dirt.r * 0.55 + 0.25 * dirt.b);

	s.albedo = color * (0.92 + 0.14 * p.color.g) * (metallic < 0.5 ? 0.8 : 1.0);
	s.metallic = metallic;
	s.roughness = roughness;
	if (metallic < 0.5) {
		s.albedo = mix(s.albedo, s.albedo * 1.25 + 0.02, scratch * 0.45);
		s.albedo = mix(s.albedo, under, bare);
		s.roughness = mix(roughness + 0.15, 0.75, bare);
		s.coat = (1.0 - bare) * (1.0 - 0.7 * filth) * (1.0 - 0.35 * scratch);
		s.coat_roughness = roughness * 0.35 + 0.12 * dirt.r * marks;
	} else {
		float line = 0.5;
		if (brushed > 0.0) {
			float fine = 1.0 - smoothstep(0.004, 0.016, p.pixel);
			line = mix(0.5, noise(vec2(side.at.x * 3.0, side.at.y * 150.0)), fine);
		}
		s.albedo *= 1.0 + brushed * (line - 0.5) * 0.7;
		s.albedo = mix(s.albedo, under, bare * 0.7);
		s.roughness = roughness + 0.12 * marks * dirt.r * (1.0 - 0.5 * sheen) + 0.08 * scratch * (1.0 - sheen) + brushed * (line - 0.5) * 0.25;
		s.roughness = mix(s.roughness, 0.2, bare * 0.5);
	}
	s.albedo = mix(s.albedo, vec3(0.035, 0.024, 0.016), filth * 0.75);
	s.roughness = mix(s.roughness, 0.85, filth * 0.6);
	s.albedo *= mix(0.5, 1.0, open) * (1.0 - dim);
	s.coat *= 1.0 - dim;
	s.occlusion = open;

	if (metallic > 0.5) {
		// No sheet is quite even; its mirror image bends.
		vec2 bend = 0.35 * sin(side.at.yx * 2.3 + 1.4 * sin(side.at * 1.7));
		s.normal = normalize(p.normal + 0.07 * (bend.x * vec3(0.3, 0.5, 1.0) + bend.y * vec3(1.0, 0.5, -0.3)));
	}

	vec3 shine, glow = tube_glow(p.world, p.normal, p.eye, metallic < 0.5 ? s.coat_roughness : s.roughness, shine);
	s.emission = glow * s.albedo * (1.0 - metallic) + shine * (metallic < 0.5 ? vec3(0.06 * s.coat) : s.albedo);
	s.emission += s.albedo * energy;
}
