// Light on a surface: the sun with its soft shadow, what lamps and bars send, and what the sky sends from everywhere.

const float BRIGHTEST = 24.0;

// What share of the sun a point sees. Four taps beside it, each of them blended from four by the hardware, fade over
// two or three texels; the map's are as large as the shadows are to be soft.
float sunlight() {
	if (frame.shadow.x == 0.0) return 1.0;
	vec4 around = at_shadow.xyxy + vec4(-0.7, -0.7, 0.7, 0.7) * frame.sky.xwxw;
	return 0.25 * (texture(shadow_map, vec3(around.xy, at_shadow.z)) + texture(shadow_map, vec3(around.zy, at_shadow.z))
		+ texture(shadow_map, vec3(around.xw, at_shadow.z)) + texture(shadow_map, vec3(around.zw, at_shadow.z)));
}

#ifndef IN_ROOM
// Where a lamp stands from a place, and how much of its light arrives there.
vec4 lamp_at(LightSource source, vec3 at) {
	if (source.place.w <= 0.0) return vec4(source.aim.xyz, 1.0);
	vec3 way = source.place.xyz - at;
	float distance = max(length(way), 0.01), near = distance * source.place.w;
	vec3 to = way / distance;
	near *= near;
	near = max(1.0 - near * near, 0.0);
	float strength = near * near * pow(distance, -source.fall.x);
	if (source.aim.w > -1.5) {
		float off = (1.0 - max(dot(-to, source.aim.xyz), source.aim.w)) / (1.0 - source.aim.w);
		strength *= 1.0 - pow(max(off, 1e-4), source.fall.y);
	}
	return vec4(to, strength);
}
#endif

// Answers the light that comes out of the body and, apart, what its surface mirrors. Lacquer and what lies under it mirror
// as one surface.
vec3 lit(Point p, Surface s, out vec3 shine) {
	vec3 n = s.normal;
	float seen = dot(n, p.eye);
	vec3 mirror = 2.0 * seen * n - p.eye;
	float roughness = clamp(mix(s.roughness, s.coat_roughness, s.coat), 0.05, 1.0);
#ifdef TURNS
	// Normals that turn within a pixel would sparkle; they make it rougher instead.
	vec3 turns = fwidth(n);
	roughness = min(roughness + 0.6 * dot(turns, turns), 1.0);
#endif
	float tight = roughness * roughness, broad = 1.0 / (tight + 0.05), outline = grazing(seen);
	tight *= tight;
	vec3 straight = mix(vec3(0.08 * s.specular + 0.05 * s.coat), s.albedo, s.metallic);
	vec3 aside = mirrored(p.world, mirror, roughness);
	shine = aside * (straight * (1.0 - 0.5 * roughness) + max(1.0 - roughness - straight, 0.0) * outline) * s.occlusion;

	float give = 1.0 / ((1.0 + s.wrap) * (1.0 + s.wrap));
#ifdef IN_ROOM
	vec3 to = frame.light[0].aim.xyz, arrives = frame.light[0].color.rgb * sunlight();
	float facing = dot(n, to);
	vec3 light = arrives * clamp((facing + s.wrap) * give, 0.0, 1.0);
	vec3 glints = arrives * (frame.light[0].color.w * clamp(facing * 4.0, 0.0, 1.0) * glint(facing, seen, dot(to, p.eye), tight));
	to = frame.light[1].aim.xyz;  // a second one, which throws no shadow
	facing = dot(n, to);
	glints += frame.light[1].color.rgb * (frame.light[1].color.w * clamp(facing * 4.0, 0.0, 1.0) * glint(facing, seen, dot(to, p.eye), tight));

	// What lamps and bars send to this place, and from where on the whole, is known. They are mirrored as one broad lamp.
	vec4 root = texture(light_map, at_near), way = texture(way_map, at_near);
	arrives = root.rgb * root.rgb * 16.0;
	light += arrives * clamp(0.8 * way.w * dot(n, way.xyz) + 0.23 + 0.3 * s.wrap, 0.0, 1.0);
	glints += arrives * (root.a * root.a * way.w * broad * exp2((dot(mirror, way.xyz) - 1.0) * 1.5 * broad));
#else
	vec3 light = vec3(0.0), glints = vec3(0.0);
	for (int i = 0; i < frame.lights; ++i) {
		LightSource source = frame.light[i];
		if ((int(source.fall.z) & draw_layers) == 0) continue;
		vec4 lamp = lamp_at(source, p.world);
		vec3 arrives = source.color.rgb * (i == 0 ? lamp.w * sunlight() : lamp.w);
		float facing = dot(n, lamp.xyz);
		light += arrives * clamp((facing + s.wrap) * give, 0.0, 1.0);
		glints += arrives * (source.color.w * clamp(facing * 4.0, 0.0, 1.0) * glint(facing, seen, dot(lamp.xyz, p.eye), tight));
	}
#endif
	shine += glints * straight;
	if (s.rim > 0.0) light += (light * mix(vec3(1.0), s.albedo, s.rim_tint) + 0.5 * aside) * (s.rim * outline);
	light += at_even * s.occlusion;
	return light * s.albedo * (1.0 - s.metallic) + s.emission;
}
