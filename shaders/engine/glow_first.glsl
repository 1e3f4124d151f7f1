// What is bright enough to glow, small: blocks are averaged so that a lone sparkle does not flicker.
precision highp float;
precision highp sampler2D;
in vec2 at;
out vec4 seen_color;
uniform sampler2D picture;
uniform vec2 apart;      // between taps
uniform vec4 threshold;  // where it begins, share of everything that glows anyway, exposure, -

void main() {
	vec3 sum = vec3(0.0);
	float weights = 0.0;
	for (int y = -1; y <= 1; ++y)
		for (int x = -1; x <= 1; ++x) {
			vec3 c = texture(picture, at + vec2(x, y) * apart).rgb * threshold.z;
			float high = max(c.r, max(c.g, c.b));
			float knee = 0.5 * threshold.x;
			float soft = clamp(high - threshold.x + knee, 0.0, 2.0 * knee);
			float over = max(high - threshold.x, soft * soft / (4.0 * knee + 1e-4));
			c *= max(over / max(high, 1e-4), threshold.y);
			float weight = 1.0 / (1.0 + max(c.r, max(c.g, c.b)));
			sum += c * weight;
			weights += weight;
		}
	seen_color = vec4(sum / weights, 1.0);
}
