// Everything that a prize object may be made of, told by its mesh: colour with metal in alpha, roughness
// and glow in uv, and in uv2 what it is and how open the place is.
#include "noise"
#include "bumps"
#include "near"
uniform sampler2D grime_tex = grey;
uniform sampler2D paint_tex = white;

const float METAL = 1.0, GEM = 2.0, GLOSS = 3.0, DIE = 4.0, PAINTED = 5.0;

// A cut stone has its middle, its axis and its radius in the columns instead. Light that enters is
// thrown about between its facets until one lets it out.
vec3 fire(Point p, vec3 middle, vec3 axis, float radius, vec3 stone, out vec3 outward) {
	const float DENSE = 2.1;
	vec3 side = normalize(abs(axis.y) < 0.9 ? cross(axis, vec3(0.0, 1.0, 0.0)) : cross(axis, vec3(0.0, 0.0, 1.0)));
	mat3 own = mat3(side, axis, cross(side, axis));
	// From the scene to the stone's own frame, through what the picture tells of how the mesh is turned.
	vec3 lx = dFdx(p.local), ly = dFdy(p.local), wx = dFdx(p.world), wy = dFdy(p.world);
	mat3 to_scene = mat3(wx, wy, cross(wx, wy)) * inverse(mat3(lx, ly, cross(lx, ly)));
	float scale = pow(abs(determinant(to_scene)), 1.0 / 3.0);
	to_scene = to_scene / scale * own;

	vec3 at = transpose(own) * (p.local - middle) / radius * 0.3 + vec3(0.0, 0.02, 0.0);
	outward = to_scene * at / 0.3;
	vec3 way = refract(-p.eye, p.normal, 1.0 / DENSE) * to_scene, light = vec3(0.0);
	vec3 left = vec3(1.0), seen_through = p.normal * to_scene;
	for (int bounce = 0; bounce < 4; ++bounce) {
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
		left *= pow(mix(stone, vec3(1.0), 0.02), vec3(far * 2.2));
		vec3 outside = refract(way, -wall, DENSE);
		if (outside != vec3(0.0)) {
			float passes = 0.83 * (1.0 - grazing(dot(outside, wall)));
			light += left * passes * (mirrored(p.world, to_scene * outside, 0.0) * 1.4 + 0.03);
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
	float around = openness(p.world, vec3(0.0, 1.0, 0.0));
	s.occlusion = around;
	if (kind == GEM) {
		vec3 stone = p.color.rgb;
		vec3 outward;
		s.emission = fire(p, vec3(p.uv, p.uv2.y), normalize(p.tangent.xyz), p.color.a, stone, outward) * mix(0.5, 1.0, around);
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
