// A polished ball or dome, lit from above. The item's colour is its own.
uniform float height = 1.0;  // 1: half a ball, less: flatter
uniform float energy = 0.0;  // lit from inside

float squared(float x) { return x * x; }

void paint(Spot p, inout vec4 color) {
	vec2 at = p.uv * 2.0 - 1.0;
	float far = dot(at, at), rim = clamp((1.0 - far) / (2.5 * fwidth(far)), 0.0, 1.0), up = sqrt(max(1.0 - far, 0.0));
	color.a *= rim;
	if (rim <= 0.0) return;
	vec3 normal = normalize(vec3(at * height, up + 0.15));
	// Light from the upper left, the lamp's mirror image there, and what the ground throws back.
	float light = clamp(dot(normal, vec3(-0.3423, -0.7335, 0.5868)), 0.0, 1.0);
	float glint = squared(max(dot(normal, vec3(-0.2493, -0.5186, 0.8178)) * 22.0 - 21.0, 0.0));
	float below = squared(squared(max(dot(normal, vec3(0.3015, 0.9045, 0.2513)), 0.0)));
	color.rgb *= 0.3 + 0.85 * light + 0.45 * energy * up + 0.3 * below;
	color.rgb += vec3(1.0, 0.95, 0.9) * (0.75 * glint + 0.16 * clamp(2.7 * light - 1.45, 0.0, 1.0));
}
