// A button of clear glass, lit from the upper left: its edge shines, and the light that falls through it gathers below.
uniform float shine = 1.25;  // how far, of its radius

void paint(Spot p, inout vec4 color) {
	vec2 at = (p.uv * 2.0 - 1.0) * shine;
	float off = length(at), inside = clamp((1.0 - off) / fwidth(off), 0.0, 1.0);
	float edge = off * off * off * off, below = clamp(dot(at, vec2(0.45, 0.89)), 0.0, 1.0);
	vec2 glint = (at - vec2(-0.3, -0.62)) * mat2(0.9, -0.43, 0.43, 0.9) * vec2(2.9, 6.5);
	float light = min(0.4 * edge + 0.8 * below * below * off + 0.95 * (1.0 - smoothstep(0.3, 1.0, dot(glint, glint))), 1.0);
	vec4 glass = vec4(mix(color.rgb, vec3(1.0, 0.98, 0.94), light), mix(color.a * (0.75 + 0.5 * edge), 0.95, 0.8 * light));
	float glow = clamp((shine - off) / (shine - 1.0), 0.0, 1.0);
	color = mix(vec4(1.0, 0.9, 0.68, color.a * glow * glow), glass, inside);
}
