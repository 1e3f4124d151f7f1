// Light on a surface: the sun with its soft shadow, what lamps and bars send, and what the sky sends from everywhere.

const float BRIGHTEST = 24.0;  // more is cut off, see surface.glsl

// What share of the sun a point sees. Four taps of the shadow map, each blended from four texels by the hardware, fade over
// two or three texels; these are as large as the shadows are to be soft. On uneven things (RELIEF) two taps look just as
// good.
float sunlight() {
#ifdef UNSHADED
	return 1.0;
#endif
	vec4 around = at_shadow.xyxy + vec4(-0.7, -0.7, 0.7, 0.7) * frame.shadow.xyxy;
	float light = texture(shadow_map, vec3(around.xy, at_shadow.z)) + texture(shadow_map, vec3(around.zw, at_shadow.z));
#ifdef RELIEF
	return 0.5 * light;
#endif
	return 0.25 * (light + texture(shadow_map, vec3(around.zy, at_shadow.z)) + texture(shadow_map, vec3(around.xw, at_shadow.z)));
}

#ifdef IN_ROOM
vec3 mirrored_sun(vec3 to, vec4 color, vec3 n, float seen, vec3 eye, float tight) {
	float facing = dot(n, to);
	return color.rgb * (color.w * clamp(facing * 4.0, 0.0, 1.0) * glint(facing, seen, dot(to, eye), tight));
}
#else
// The direction to a lamp, and how much of its light arrives (w). RoomLight does the same: `from_lamp` in room_light.cpp.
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

// Whether a surface mirrors anything. If it doesn't, its light is found without that work.
#if defined(MATT)
#define MIRRORS false
#elif defined(MOSTLY_MATT)
#define MIRRORS (s.roughness < 1.0)
#else
#define MIRRORS true
#endif

// Answers the diffuse light; `shine` is what the surface mirrors. Lacquer and what lies under it mirror as one surface.
vec3 lit(Point p, Surface s, out vec3 shine) {
	vec3 n = s.normal;
	// give: light that creeps around (`wrap`) is spread thinner.
	float seen = dot(n, p.eye), outline = grazing(seen), give = 1.0 / ((1.0 + s.wrap) * (1.0 + s.wrap));
	float roughness = max(mix(s.roughness, s.coat_roughness, s.coat), 0.05);
#ifdef TURNS
	// Normals that turn within a pixel would sparkle; they make it rougher instead. Two mixtures of x, y and z tell nearly
	// all.
	vec2 turns = fwidth(n.xy + vec2(0.6, -0.6) * n.z);
	roughness = min(roughness + 0.45 * (turns.x + turns.y), 1.0);
#endif
	float tight = roughness * roughness;
	tight *= tight;  // GGX's alpha squared

#ifdef IN_ROOM
	vec3 to = frame.light[0].aim.xyz, sun = frame.light[0].color.rgb * sunlight();
	float facing = dot(n, to);
	// RoomLight tells what lamps and bars send to this place, and from where on the whole: they are mirrored as one broad
	// lamp. Numbers in room_light.cpp follow from the 0.23 here and the 0.53 below.
	vec4 lamps = texture(light_map, at_near), way = texture(way_map, at_near);
	vec3 light = lamps.rgb * clamp(dot(n, way.xyz) + 0.23 + 0.3 * s.wrap, 0.0, 1.0) + sun * clamp((facing + s.wrap) * give, 0.0, 1.0);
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

	vec3 aside = at_even;
	shine = vec3(0.0);
	if (MIRRORS) {
		// straight: how much it mirrors of what lies straight before it.
		vec3 mirror = 2.0 * seen * n - p.eye, straight = mix(vec3(0.08 * s.specular + 0.05 * s.coat), s.albedo, s.metallic);
		aside = mirrored(p.world, mirror, roughness);
#ifdef IN_ROOM
		float broad = 1.0 / (0.53 * roughness * roughness + 0.026);
#ifdef SUN_BEHIND  // metal that lies flat mirrors the second sun, behind it; its edges mirror the first, before it
		vec3 behind = frame.light[1].aim.xyz;
		bool lies = dot(mirror, behind - to) > 0.0;
		vec4 color = lies ? frame.light[1].color * vec4(vec3(SUN_BEHIND), 1.0) : frame.light[0].color;
		vec3 glints = mirrored_sun(lies ? behind : to, color, n, seen, p.eye, tight);
#else
		vec3 glints = mirrored_sun(to, vec4(sun, frame.light[0].color.w), n, seen, p.eye, tight);
#endif
		glints += lamps.rgb * (lamps.a * broad * exp2((dot(mirror, way.xyz) - way.w) * broad));
#endif
		float edge = max(1.0 - roughness - straight.g, 0.0) * outline * (1.0 - s.metallic);
		shine = (aside * s.occlusion) * (straight * (1.0 - 0.5 * roughness) + edge) + straight * glints;
	}
	if (s.rim > 0.0) light += (light * mix(vec3(1.0), s.albedo, s.rim_tint) + 0.5 * aside) * (s.rim * outline);
	light += at_even * s.occlusion;
	return light * s.albedo * (1.0 - s.metallic) + s.emission;
}
