// The largest level of the glow: a small picture of all that is bright enough, averaged over blocks.
precision highp float;
precision highp sampler2D;
in vec2 at;
out vec4 seen_color;
uniform sampler2D picture;
uniform vec2 apart;      // between taps
uniform vec4 threshold;  // where it begins, share of everything that glows anyway, exposure, half of 1 / where it begins

vec3 light(vec2 beside) { return texture(picture, at + beside * apart).rgb * threshold.z; }
float highest(vec3 c) { return max(c.r, max(c.g, c.b)); }

void main() {
	vec3 a = light(vec2(-0.5)), b = light(vec2(0.5, -0.5)), c = light(vec2(-0.5, 0.5)), d = light(vec2(0.5));
	vec4 high = max(vec4(highest(a), highest(b), highest(c), highest(d)), 1e-4);
	float knee = 0.5 * threshold.x;
	vec4 beyond = high - threshold.x, soft = clamp(beyond + knee, 0.0, 2.0 * knee);
	vec4 over = max(max(beyond, soft * soft * threshold.w), threshold.y * high);
	// What is brighter counts less, so that no lone sparkle makes its whole block flicker (a Karis average).
	vec4 share = 1.0 / (high + high * over), glows = over * share;
	seen_color = vec4((a * glows.x + b * glows.y + c * glows.z + d * glows.w) / dot(high, share), 1.0);
}
