// What surfaces mirror, for effects and for the light on them.

// The sky's light as a mirror of this roughness shows it, from where it stands in the room.
vec3 mirrored(vec3 from, vec3 direction, float roughness) {
	// Toward where the ray meets the ball around the room, about (a parallax correction).
	vec3 at = from * frame.room.w - frame.room.xyz;
	direction = at + direction * max(1.0 - dot(at, direction), 0.2);
	return textureLod(sky_map, direction, roughness * frame.sky.y).rgb * frame.mirrors.rgb;
}

// Surfaces mirror more where they are seen from the side: Schlick's approximation of Fresnel.
float grazing(float facing) {
	float away = clamp(1.0 - facing, 0.0, 1.0), squared = away * away;
	return squared * squared * away;
}

// How bright a light is mirrored, by GGX. It takes the cosines between the surface and the light, the surface and the
// viewer, and these two, and the roughness to the fourth. 0.35 stands for 1 / pi and for Smith's shadowing.
float glint(float lit, float seen, float same, float tight) {
	float high = lit + seen, middle = 2.001 + 2.0 * same;
	float spread = middle / (high * high * (tight - 1.0) + middle);
	return 0.35 * tight * spread * spread;
}
