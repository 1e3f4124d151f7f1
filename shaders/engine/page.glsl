// Colours, pictures and letters of many items in one draw. Works with colours as seen.
precision highp float;
precision highp int;
precision highp sampler2DArray;
in vec2 at_uv;
in vec2 at_own;
in vec2 at_page;
in vec4 at_color;
flat in vec4 at_tint;
// Kind (0 colour, 1 picture, 2 and more: letters of that page), the field's value at the edge, width
// of the fade, texels in half of the field's range; below 0 it only adds light.
flat in vec4 at_style;
flat in vec4 at_clip;
out vec4 seen_color;

uniform sampler2D drawn_picture;
uniform sampler2DArray letters;

void main() {
	vec4 c = at_color * at_tint;
#ifdef PICTURES
	vec4 drawn = texture(drawn_picture, at_uv);  // its colours are multiplied with their alpha
	if (at_style.x == 1.0) c *= vec4(drawn.rgb / max(drawn.a, 0.004), drawn.a);
#endif
#ifdef LETTERS
	float value = texture(letters, vec3(at_uv, at_style.x - 2.0)).r;
	vec2 texels = fwidth(at_uv) * vec2(textureSize(letters, 0).xy);
	if (at_style.x > 1.5) {
		float pixel = max(0.3536 * length(texels) / abs(at_style.w), 1e-4);
		float cover = clamp((value - at_style.y) / pixel + 0.5, 0.0, 1.0);
		if (at_style.z > 0.0) {
			float far = 1.0 - clamp((at_style.y - value) / at_style.z, 0.0, 1.0);
			cover = far * far;
		}
		c.a *= cover;
	}
#endif
	if (any(lessThan(at_page, at_clip.xy)) || any(greaterThan(at_page, at_clip.zw))) c.a = 0.0;
	c = clamp(c, 0.0, 1.0);
	seen_color = vec4(c.rgb * c.a, at_style.w < 0.0 ? 0.0 : c.a);
}
