// A button of clear glass, lit from the upper left: its edge catches the light, and what shines through it gathers below.

void paint(Spot p, inout vec4 color) {
	vec2 at = p.uv * 2.0 - 1.0;
	float far = dot(at, at), rim = clamp((1.0 - far) / (2.5 * fwidth(far)), 0.0, 1.0);
	float below = clamp(dot(at, vec2(0.45, 0.89)), 0.0, 1.0);
	float light = 0.35 * far * far * far + 0.9 * below * below * far;
	vec2 glint = (at - vec2(-0.3, -0.62)) * mat2(0.9, -0.43, 0.43, 0.9) * vec2(2.9, 6.5);
	light += 0.9 * smoothstep(1.0, 0.3, dot(glint, glint));
	light = min(light, 1.0);
	color = vec4(mix(color.rgb, vec3(1.0, 0.98, 0.94), light), rim * mix(color.a, 0.95, 0.8 * light));
}
