// Another paint on the rig's hull. What is painted yellow takes the tones; glass, steel, rubber and the driver keep
// their own colours.
uniform vec3 dark = vec3(0.1);
uniform vec3 mid = vec3(0.5);
uniform vec3 light = vec3(0.9);
uniform float amount = 0.9;
uniform float sheen = 0.0;  // pearl: the colour turns with the surface
uniform vec3 sheen_a = vec3(1.0);
uniform vec3 sheen_b = vec3(1.0);
uniform vec4 tint = vec4(1.0);

void paint(Spot p, inout vec4 color) {
	vec3 seen = color.rgb;
	float most = max(max(seen.r, seen.g), max(seen.b, 0.02));
	float yellow = smoothstep(0.1, 0.26, (min(seen.r, seen.g) - seen.b) / most);
	float tone = clamp(dot(seen, vec3(0.45, 0.45, 0.1)) * 1.12, 0.0, 1.0);
	vec3 painted = tone < 0.62 ? mix(dark, mid, tone / 0.62) : mix(mid, light, (tone - 0.62) / 0.38);
	if (sheen > 0.0) {
		float turn = 0.5 + 0.5 * sin(p.uv.x * 9.0 + p.uv.y * 7.0 + tone * 5.0);
		painted *= mix(vec3(1.0), mix(sheen_a, sheen_b, turn), sheen);
	}
	color.rgb = mix(seen, mix(vec3(tone), painted, amount), yellow) * tint.rgb;
	color.a *= tint.a;
}
