// A flawless find sparkles now and then: laid over it, with its own picture.
uniform float tile = 135.0;

void paint(Spot p, inout vec4 color) {
	float twinkle = pow(max(0.0, sin(frame.time * 3.0 + dot(floor(p.own / tile), vec2(1.7, 2.9)))), 12.0);
	color.rgb = 0.6 * twinkle * vec3(0.9, 1.0, 1.0) * smoothstep(0.55, 0.95, max(color.r, max(color.g, color.b)));
}
