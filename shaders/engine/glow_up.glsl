// Adds a smaller level's glow, smoothed, to what the target holds.
precision highp float;
precision highp sampler2D;
in vec2 at;
out vec4 seen_color;
uniform sampler2D picture;
uniform vec2 apart;  // half a texel of it
uniform float share;

void main() {
	vec3 sum = texture(picture, at + vec2(2.0 * apart.x, 0.0)).rgb + texture(picture, at - vec2(2.0 * apart.x, 0.0)).rgb;
	sum += texture(picture, at + vec2(0.0, 2.0 * apart.y)).rgb + texture(picture, at - vec2(0.0, 2.0 * apart.y)).rgb;
	sum += 2.0 * (texture(picture, at + apart).rgb + texture(picture, at - apart).rgb);
	sum += 2.0 * (texture(picture, at + vec2(apart.x, -apart.y)).rgb + texture(picture, at - vec2(apart.x, -apart.y)).rgb);
	seen_color = vec4(sum / 12.0 * share, 1.0);
}
