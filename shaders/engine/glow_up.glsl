// Adds a smaller level of the glow, smoothed, to the next larger one. The last time it tells how much all of it leaves of
// the picture's dark.
precision highp float;
precision highp sampler2D;
in vec2 at;
out vec4 seen_color;
uniform sampler2D picture;
uniform vec2 apart;  // a bit more than half a texel of it
uniform float share;
#ifdef LAST
uniform sampler2D largest;
uniform float strength;
#endif

void main() {
	vec3 sum = texture(picture, at + apart).rgb + texture(picture, at - apart).rgb;
	sum += texture(picture, at + vec2(apart.x, -apart.y)).rgb + texture(picture, at - vec2(apart.x, -apart.y)).rgb;
	sum *= share / 4.0;
#ifdef LAST
	sum = exp(-strength * (sum + texture(largest, at).rgb));
#endif
	seen_color = vec4(sum, 1.0);
}
