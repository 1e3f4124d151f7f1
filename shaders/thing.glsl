// Everything that a prize object may be made of, told by its mesh: colour with metal in alpha, roughness
// and glow in uv, and in uv2 what it is and how open the place is.
#define STILL
#include "near"

// As in ThingBuilder (src/prizes/things/thing_builder.h).
const float METAL = 1.0, GEM = 2.0, GLOSS = 3.0, DIE = 4.0, PAINTED = 5.0;

// A cut stone's mesh tells its middle, axis and radius instead (ThingBuilder::gem). In the stone's own frame, upright:
PASS vec3 stone_at;
PASS vec3 stone_eye;
PASS vec3 stone_normal;
PASS vec3 outward;  // from its middle, in the scene
PASS float around;  // how free the view is

#ifdef VERTEX
void vertex(inout Vertex v) {
	vec4 at = vec4(v.position, 1.0);
	vec3 world = vec3(dot(in_row_x, at), dot(in_row_y, at), dot(in_row_z, at)), eye = frame.eye.xyz - world;
	around = piled(world) * openness_at(world);
	if (floor(v.uv2.x + 0.5) != GEM) return;
	vec3 axis = normalize(v.tangent.xyz), side = normalize(abs(axis.y) < 0.9 ? cross(axis, vec3(0.0, 1.0, 0.0)) : cross(axis, vec3(0.0, 0.0, 1.0)));
	mat3 own = mat3(side, axis, cross(side, axis));
	vec3 from_middle = (v.position - vec3(v.uv, v.uv2.y)) / v.color.a;
	stone_at = from_middle * own * 0.3 + vec3(0.0, 0.02, 0.0);
	stone_eye = (in_row_x.xyz * eye.x + in_row_y.xyz * eye.y + in_row_z.xyz * eye.z) * own;
	stone_normal = v.normal * own;
	outward = normalize(vec3(dot(in_row_x.xyz, from_middle), dot(in_row_y.xyz, from_middle), dot(in_row_z.xyz, from_middle)) + 1e-6);
}
#else
#include "noise"
#include "bumps"
uniform sampler2D grime_tex = grey;
uniform sampler2D paint_tex = white;

// Light that enters a stone is thrown about between its facets until one lets it out. ThingShapes::brilliant has 112 of
// them; sixteen planes and the table on top stand for them here.
vec3 fire(Point p, vec3 stone) {
	const float DENSE = 2.1;  // index of refraction
	vec3 at = stone_at, seen_through = normalize(stone_normal), light = vec3(0.0), left = vec3(1.0);
	vec3 way = refract(-normalize(stone_eye), seen_through, 1.0 / DENSE);
	for (int bounce = 0; bounce < 3; ++bounce) {
		vec3 wall = vec3(0.0, 1.0, 0.0);
		float far = way.y > 0.0 ? (0.15 - at.y) / way.y : 1e3;
		for (int i = 0; i < 16; ++i) {
			float turn = float(i) * 0.3926991;
			bool below = i % 2 == 0;
			vec3 out_ = below ? vec3(0.714 * cos(turn), -0.7, 0.714 * sin(turn)) : vec3(0.618 * cos(turn), 0.786, 0.618 * sin(turn));
			float facing = dot(out_, way), distance = ((below ? 0.21 : 0.2168) - dot(out_, at)) / facing;
			if (facing > 1e-4 && distance < far) {
				far = distance;
				wall = out_;
			}
		}
		if (bounce == 0) seen_through += wall;
		far = max(far, 0.0);
		at += way * far;
		left *= exp2(log2(mix(stone, vec3(1.0), 0.02)) * (far * 2.2));  // the longer the way, the deeper the colour
		vec3 outside = refract(way, -wall, DENSE);
		if (outside != vec3(0.0)) {
			float passes = 0.83 * (1.0 - grazing(dot(outside, wall)));
			light += left * passes * (mirrored(p.world, outside, 0.0) * 1.4 + 0.03);
			left *= 1.0 - passes;
		}
		way = reflect(way, wall);
	}
	// Facets differ even in a room that is equally bright all around, and a stone has its colour in any.
	float turned = hash(floor(seen_through * 6.0 + 0.5) + 20.0);
	return light * mix(0.25, 2.6, turned * turned) + stone * mix(0.05, 0.25, turned) + left * stone * 0.5;
}

// How far inside a pip of the die a place on one of its sides is: 1 in its middle, 0 outside.
float pip(vec2 at, float count) {
	const float AWAY = 0.26, RADIUS = 0.088;
	vec2 q = abs(at);
	float off = 9.0;
	if (mod(count, 2.0) > 0.5) off = length(at) / (count < 1.5 ? 1.5 : 1.0);
	if (count > 3.5) off = min(off, length(q - AWAY));
	else if (count > 1.5) off = min(off, at.x * at.y > 0.0 ? length(q - AWAY) : 9.0);
	if (count > 5.5) off = min(off, length(q - vec2(AWAY, 0.0)));
	return clamp(1.0 - off / RADIUS, 0.0, 1.0);
}

void surface(Point p, inout Surface s) {
	float kind = floor(p.uv2.x + 0.5);
	s.occlusion = around;
	if (kind == GEM) {
		s.emission = fire(p, p.color.rgb) * mix(0.5, 1.0, around);
		s.albedo = vec3(0.0);
		// No facet is quite flat, so a lamp lights a part of it.
		s.normal = normalize(p.normal + 0.25 * outward);
		s.roughness = 0.1;
		s.specular = 0.4;
		return;
	}
	float open = clamp(p.uv2.y, 0.0, 1.0), metal = p.color.a;
	vec3 dirt = texture(grime_tex, p.local.xz * 0.3 + p.local.y * vec2(0.21, 0.17)).rgb;
	vec3 color = p.color.rgb;
	if (kind == PAINTED) color *= linear(texture(paint_tex, p.uv).rgb);
	s.roughness = p.uv.x + 0.12 * dirt.r;
	s.metallic = metal;
	if (kind == DIE) {
		// Opposite sides make seven.
		vec3 at = p.local, far = abs(at);
		vec2 on = far.y > max(far.x, far.z) ? at.xz : far.x > far.z ? at.zy : at.xy;
		float count = far.y > max(far.x, far.z) ? (at.y > 0.0 ? 1.0 : 6.0) : far.x > far.z ? (at.x > 0.0 ? 2.0 : 5.0) : at.z > 0.0 ? 3.0 : 4.0;
		float deep = pip(on, count);
		float inked = smoothstep(0.0, max(0.1, p.pixel * 12.0), deep);
		color = mix(color, count < 1.5 ? vec3(0.3, 0.0, 0.008) : vec3(0.012, 0.01, 0.015), inked);
		s.normal = raised(p, -0.045 * sqrt(deep * (2.0 - deep)));
		open *= 1.0 - 0.6 * inked;
	}

	// Creases keep the dirt and let little light in.
	vec3 filth = metal > 0.5 ? vec3(0.05, 0.03, 0.015) : color * color * 0.6;
	color = mix(color, filth, (1.0 - open) * 0.85);
	s.albedo = mix(color, color * 0.7 + 0.02, dirt.g * 0.3 * metal);
	s.roughness = mix(s.roughness, 0.75, (1.0 - open) * 0.6);
	s.occlusion *= mix(0.3, 1.0, open);
	if (kind == GLOSS || kind == DIE) {
		s.coat = open;
		s.coat_roughness = 0.05 + 0.1 * dirt.r;
	} else if (kind != METAL) {
		s.wrap = 0.25;
		s.rim = 0.25;
		s.coat = 0.35 * open;
		s.coat_roughness = max(p.uv.x, 0.2);
	}
	s.emission = p.color.rgb * p.uv.y * 2.2;
}
#endif
