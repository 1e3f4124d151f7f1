// A polished ball or dome, lit from above. The item's colour is its own.
uniform float height = 1.0;  // 1: half a ball, less: flatter
uniform float energy = 0.0;  // lit from inside

void paint(Spot p, inout vec4 color) {
	vec2 at = p.uv * 2.0 - 1.0;
	float far = length(at), up = sqrt(max(1.0 - far * far, 0.0));
	vec3 normal = normalize(vec3(at * height, up + 0.15));
	float light = clamp(dot(normal, normalize(vec3(-0.35, -0.75, 0.6))), 0.0, 1.0);
	float glint = pow(clamp(dot(normal, normalize(vec3(-0.25, -0.52, 0.82))), 0.0, 1.0), 60.0);
	float below = pow(clamp(dot(normal, normalize(vec3(0.3, 0.9, 0.25))), 0.0, 1.0), 5.0);
	vec3 ink = color.rgb * (0.3 + 0.85 * light + 0.45 * energy * up);
	color.rgb = ink + vec3(1.0, 0.95, 0.9) * (0.75 * glint + 0.16 * smoothstep(0.5, 0.95, light)) + color.rgb * 0.3 * below;
	color.a *= smoothstep(1.0, 1.0 - 2.5 * fwidth(far), far);
}
