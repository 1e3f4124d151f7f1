// What surfaces mirror, for effects and for the light on them.

// The sky's light as a mirror of this roughness shows it, from where it stands in the room.
vec3 mirrored(vec3 from, vec3 direction, float roughness) {
	// About where the ray meets the ball around the room.
	vec3 at = from * frame.room.w - frame.room.xyz;
	direction = at + direction * max(1.0 - dot(at, direction), 0.2);
	return textureLod(sky_map, direction, roughness * frame.sky.y).rgb * frame.mirrors.rgb;
}

// Surfaces mirror more where they are seen from the side.
float grazing(float facing) {
	float away = clamp(1.0 - facing, 0.0, 1.0), squared = away * away;
	return squared * squared * away;
}

// A light's picture in a surface that is not quite even, seen at its brightest in a smooth one.
float glint(vec3 normal, vec3 eye, vec3 to, float tight) {
	vec3 middle = to + eye;
	float high = max(dot(normal, middle), 0.0), spread = high * high / dot(middle, middle) * (tight - 1.0) + 1.0;
	return 0.35 * tight / (spread * spread);
}

#ifdef IN_ROOM
// The brightest lamp's picture in lacquer. In other surfaces it is one with those of all others.
vec3 lamp_in(vec3 at, vec3 normal, vec3 eye, float roughness) {
	vec3 way = frame.light[1].place.xyz - at;
	float near = inversesqrt(dot(way, way)), tight = roughness * roughness;
	way *= near;
	return frame.light[1].color.rgb * (frame.light[1].color.w * near * clamp(dot(normal, way) * 4.0, 0.0, 1.0) * glint(normal, eye, way, tight * tight));
}
#else
vec3 lamp_in(vec3 at, vec3 normal, vec3 eye, float roughness) { return vec3(0.0); }
#endif
