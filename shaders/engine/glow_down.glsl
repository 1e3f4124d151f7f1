precision highp float;
in vec2 at;
out vec4 seen_color;
uniform sampler2D picture;
uniform vec2 step;  // a texel of it

void main() {
	vec3 sum = texture(picture, at).rgb * 4.0;
	sum += texture(picture, at + step).rgb + texture(picture, at - step).rgb;
	sum += texture(picture, at + vec2(step.x, -step.y)).rgb + texture(picture, at - vec2(step.x, -step.y)).rgb;
	seen_color = vec4(sum / 8.0, 1.0);
}
