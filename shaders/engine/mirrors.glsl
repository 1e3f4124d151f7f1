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

// A light's picture in a surface that is not quite even, seen at its brightest in a smooth one. It takes how much the
// surface faces the light and the viewer, and how much these lie in one direction.
float glint(float lit, float seen, float same, float tight) {
	float high = lit + seen, middle = 2.001 + 2.0 * same;
	float spread = middle / (high * high * (tight - 1.0) + middle);
	return 0.35 * tight * spread * spread;
}
