// The next smaller level of the glow, blurred a little: the first half of a dual Kawase blur.
precision highp float;
precision highp sampler2D;
in vec2 at;
out vec4 seen_color;
uniform sampler2D picture;
uniform vec2 apart;  // a texel of it

void main() {
	vec3 sum = texture(picture, at).rgb * 4.0;
	sum += texture(picture, at + apart).rgb + texture(picture, at - apart).rgb;
	sum += texture(picture, at + vec2(apart.x, -apart.y)).rgb + texture(picture, at - vec2(apart.x, -apart.y)).rgb;
	seen_color = vec4(sum / 8.0, 1.0);
}
