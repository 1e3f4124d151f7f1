// Colours, pictures and letters, as seen. Most of a page is large areas of one kind; small things of all kinds are drawn
// together (MIXED), and then each says what it is.
precision highp float;
precision highp int;
precision highp sampler2DArray;
in vec2 at_uv;
in vec4 at_color;
// What is drawn: its kind (0 colour, 1 picture, 2 and more: letters of that page). For letters, which are distance fields,
// the field's value at the edge to draw, the width of the fade, and texels in half of the field's range. That is below 0 for
// what only adds light.
flat in vec4 at_style;
out vec4 seen_color;

uniform sampler2D drawn_picture;  // its colours are multiplied with their alpha
uniform sampler2DArray letters;

void main() {
	vec4 c = at_color;
	vec4 drawn = vec4(1.0);
#ifdef PICTURES
	drawn = texture(drawn_picture, at_uv);
#ifdef MIXED
	if (at_style.x != 1.0) drawn = vec4(1.0);
#endif
#endif
#ifdef LETTERS
	float value = texture(letters, vec3(at_uv, at_style.x - 2.0)).r;
	vec2 texels = fwidth(at_uv) * vec2(textureSize(letters, 0).xy);
	if (at_style.x > 1.5) {
		float pixel = max(0.3536 * length(texels) / abs(at_style.w), 1e-4);  // as in letters.glsl: 0.5 * 0.7071
		float cover = clamp((value - at_style.y) / pixel + 0.5, 0.0, 1.0);
		if (at_style.z > 0.0) {
			float far = 1.0 - clamp((at_style.y - value) / at_style.z, 0.0, 1.0);
			cover = far * far;
		}
		c.a *= cover;
	}
#endif
	// Nothing gets brighter than white.
	seen_color = vec4(min(c.rgb * drawn.rgb, drawn.a), drawn.a) * min(c.a, 1.0);
#ifdef MIXED
	if (at_style.w < 0.0) seen_color.a = 0.0;
#endif
}
