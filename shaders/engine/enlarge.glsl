// Brings a developed picture to its full size. If it wasn't multisampled its edges are softened as in FXAA: a pixel at an
// edge is mixed with others along it. Alpha holds how bright each pixel is.
precision highp float;
precision mediump sampler2D;
in vec2 at;
out vec4 seen_color;
uniform sampler2D picture;

#ifdef SOFT_EDGES
void main() {
	vec3 c = texture(picture, at).rgb;
	vec2 texel = 1.0 / vec2(textureSize(picture, 0)), half_texel = 0.5 * texel;
	vec4 near = vec4(texture(picture, at - half_texel).a, texture(picture, at + vec2(half_texel.x, -half_texel.y)).a,
		texture(picture, at + vec2(-half_texel.x, half_texel.y)).a, texture(picture, at + half_texel).a);
	float low = min(min(near.x, near.y), min(near.z, near.w)), high = max(max(near.x, near.y), max(near.z, near.w));
	// An `if`, written as a loop: software renderers skip loops, but work through both sides of an `if`.
	for (int edge = 0; edge < int(high - low > 0.04 + 0.08 * high); ++edge) {
		vec2 along = vec2(near.z + near.w - near.x - near.y, near.x + near.z - near.y - near.w);
		along = clamp(along / (min(abs(along.x), abs(along.y)) + 0.03), -6.0, 6.0) * texel;
		vec4 close = 0.5 * (texture(picture, at - along / 6.0) + texture(picture, at + along / 6.0));
		vec4 wide = 0.5 * close + 0.25 * (texture(picture, at - along / 2.0) + texture(picture, at + along / 2.0));
		c = (wide.a < low || wide.a > high ? close : wide).rgb;  // the wider taps may lie beyond the edge's end
	}
	seen_color = vec4(c, 1.0);
}
#else
void main() { seen_color = vec4(texture(picture, at).rgb, 1.0); }
#endif
