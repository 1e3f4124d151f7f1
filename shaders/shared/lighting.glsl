// Light on a surface: the sun with its soft shadow, lamps, and what the sky sends from everywhere.
uniform sampler2DShadow shadow_map;
uniform samplerCube sky_map;

const float BRIGHTEST = 24.0;

// What share of the sun a point sees: a tent five texels wide in nine taps, each of them blended
// from four by the hardware. The map's texels are as large as the shadows are to be soft.
float sunlight(vec3 world, vec3 normal, float facing) {
	if (frame.shadow.x == 0.0) return 1.0;
	float slope = sqrt(max(1.0 - facing * facing, 0.0));
	vec3 lifted = world + normal * (0.4 * frame.shadow.z + max(2.6 * frame.shadow.z, frame.shadow.w) * slope);
	vec3 at = (frame.to_shadow * vec4(lifted, 1.0)).xyz;
	vec2 aside = abs(at.xy - 0.5);
	float beyond = smoothstep(0.47, 0.49, max(aside.x, aside.y));
	if (beyond >= 1.0 || at.z < 0.0) return 1.0;

	vec2 texel = at.xy * frame.shadow.xy;
	vec2 corner = floor(texel + 0.5);
	vec2 share = texel + 0.5 - corner;
	vec3 wx = vec3(4.0 - 3.0 * share.x, 7.0, 1.0 + 3.0 * share.x);
	vec3 wy = vec3(4.0 - 3.0 * share.y, 7.0, 1.0 + 3.0 * share.y);
	vec2 whole = 1.0 / vec2(textureSize(shadow_map, 0));
	vec3 x = (corner.x - 0.5 + vec3((3.0 - 2.0 * share.x) / wx.x - 2.0, (3.0 + share.x) / wx.y, share.x / wx.z + 2.0)) * whole.x;
	vec3 y = (corner.y - 0.5 + vec3((3.0 - 2.0 * share.y) / wy.x - 2.0, (3.0 + share.y) / wy.y, share.y / wy.z + 2.0)) * whole.y;
	float open = 0.0;
	for (int row = 0; row < 3; ++row) {
		open += wy[row] * (wx.x * texture(shadow_map, vec3(x.x, y[row], at.z))
			+ wx.y * texture(shadow_map, vec3(x.y, y[row], at.z))
			+ wx.z * texture(shadow_map, vec3(x.z, y[row], at.z)));
	}
	return mix(open / 144.0, 1.0, beyond);
}

// The sky's light as a mirror of this roughness shows it, from where it stands in the room.
vec3 mirrored(vec3 from, vec3 direction, float roughness) {
	if (frame.room.w > 0.0) {
		vec3 at = (from - frame.room.xyz) / frame.room.w;
		at *= min(1.0, 0.8 * inversesqrt(max(dot(at, at), 1e-4)));
		float along = dot(at, direction);
		direction = at + direction * (sqrt(max(along * along - dot(at, at) + 1.0, 0.0)) - along);
	}
	return textureLod(sky_map, direction, roughness * frame.sky.y).rgb * frame.ambient.rgb * frame.sky.x;
}

// What share of the light from everywhere a surface throws back: a fit to the full integral.
vec3 thrown_back(vec3 straight, float roughness, float facing) {
	vec4 r = roughness * vec4(-1.0, -0.0275, -0.572, 0.022) + vec4(1.0, 0.0425, 1.04, -0.04);
	float a = min(r.x * r.x, exp2(-9.28 * facing)) * r.x + r.y;
	vec2 scale_and_shift = vec2(-1.04, 1.04) * a + r.zw;
	return straight * scale_and_shift.x + scale_and_shift.y;
}

// A light's picture in a surface that is not quite even.
float glint(float tight, float roughness, float normal_half, float normal_light, float normal_eye) {
	normal_half = max(normal_half, 0.0);
	normal_light = max(normal_light, 0.0);
	normal_eye = max(normal_eye, 0.03);
	float spread = normal_half * normal_half * (tight - 1.0) + 1.0;
	float seen = 0.5 / max(mix(2.0 * normal_light * normal_eye, normal_light + normal_eye, roughness * roughness), 1e-4);
	return tight / (spread * spread) * seen * normal_light;
}

// Surfaces mirror more where they are seen from the side.
float grazing(float facing) {
	float away = clamp(1.0 - facing, 0.0, 1.0);
	return away * away * away * away * away;
}

// Answers the light that comes out of the body and, apart, what its surface mirrors.
vec3 lit(Point p, Surface s, out vec3 shine) {
	vec3 n = normalize(s.normal);
	float normal_eye = max(dot(n, p.eye), 0.03);  // at outlines it may even be below 0
	float roughness = clamp(s.roughness, 0.05, 1.0);
	// Normals that turn within a pixel would sparkle; they make it rougher instead.
	vec3 across = dFdx(n), up = dFdy(n);
	float tight = roughness * roughness;
	tight = min(tight * tight + min(0.35 * (dot(across, across) + dot(up, up)), 0.2), 1.0);
	roughness = sqrt(sqrt(tight));
	vec3 straight = mix(vec3(0.08 * s.specular), s.albedo, s.metallic);
	vec3 body = s.albedo * (1.0 - s.metallic);
	float coat_tight = s.coat_roughness * s.coat_roughness;
	coat_tight = max(coat_tight * coat_tight, 1e-4);

	vec3 light = textureLod(sky_map, n, frame.sky.z).rgb * frame.ambient.rgb * frame.ambient.w * s.occlusion;
	vec3 aside = mirrored(p.world, reflect(-p.eye, n), roughness);
	// Corners that little light reaches mirror little as well.
	float open = clamp(pow(normal_eye + s.occlusion, exp2(-16.0 * roughness - 1.0)) - 1.0 + s.occlusion, 0.0, 1.0);
	shine = aside * thrown_back(straight, roughness, normal_eye) * open;
	float coat_share = s.coat * (0.04 + 0.96 * grazing(normal_eye));
	if (s.coat > 0.0) {
		vec3 on_top = mirrored(p.world, reflect(-p.eye, p.normal), s.coat_roughness);
		shine = mix(shine, on_top * open, coat_share);
	}

	// Outside of the loop: some drivers work through a branch for every light, taken or not.
	float sun = sunlight(p.world, p.normal, dot(p.normal, frame.light[0].aim.xyz));
	for (int i = 0; i < frame.lights; ++i) {
		LightSource source = frame.light[i];
		if ((int(source.fall.z) & draw_layers) == 0) continue;
		vec3 to = source.aim.xyz;
		float strength = 1.0;
		if (source.place.w > 0.0) {
			vec3 way = source.place.xyz - p.world;
			float distance = max(length(way), 0.01);
			to = way / distance;
			float near = distance * source.place.w;
			near *= near;
			near = max(1.0 - near * near, 0.0);
			strength = near * near * pow(distance, -source.fall.x);
			if (source.aim.w > -1.5) {
				float off = (1.0 - max(dot(-to, source.aim.xyz), source.aim.w)) / (1.0 - source.aim.w);
				strength *= 1.0 - pow(max(off, 1e-4), source.fall.y);
			}
		}
		float facing = dot(n, to);
		float lights = clamp((facing + s.wrap) / ((1.0 + s.wrap) * (1.0 + s.wrap)), 0.0, 1.0);
		if (lights * strength <= 0.0) continue;
		if (i == 0) strength *= sun;
		vec3 arrives = source.color.rgb * strength;
		light += arrives * lights;
		facing = max(facing, 0.0);
		vec3 middle = normalize(to + p.eye);
		float edge = grazing(dot(middle, to));
		arrives *= source.color.w;
		vec3 thrown = straight + (1.0 - straight) * edge;
		shine += arrives * thrown * glint(tight, roughness, dot(n, middle), facing, normal_eye);
		if (s.coat > 0.0) {
			float from_coat = glint(coat_tight, s.coat_roughness, dot(p.normal, middle), dot(p.normal, to), dot(p.normal, p.eye));
			shine += arrives * s.coat * (0.04 + 0.96 * edge) * from_coat;
		}
		if (s.rim > 0.0) light += arrives * lights * s.rim * grazing(normal_eye) * mix(vec3(1.0), s.albedo, s.rim_tint);
	}
	if (s.rim > 0.0) light += aside * s.rim * 0.5 * grazing(normal_eye);
	return light * body + s.emission;
}
