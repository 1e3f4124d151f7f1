// Flat letters in space, from a distance field: sharp at every size. Corners carry in uv2 the
// field's value at the edge to draw, and the width of a fade beyond it.
#define UNLIT
uniform sampler2D field;
uniform float reach = 4.0;  // texels in half of the field's range

void surface(Point p, inout Surface s) {
	float value = texture(field, p.uv).r;
	vec2 texels = fwidth(p.uv) * vec2(textureSize(field, 0));
	float pixel = max(0.5 * length(texels) * 0.7071 / reach, 1e-4);  // how much the field changes within one
	s.albedo = p.color.rgb * p.tint.rgb;
	s.alpha = clamp((value - p.uv2.x) / pixel + 0.5, 0.0, 1.0);
	if (p.uv2.y > 0.0) {
		float out_of = clamp((p.uv2.x - value) / p.uv2.y, 0.0, 1.0);
		s.alpha = (1.0 - out_of) * (1.0 - out_of);
	}
	s.alpha *= p.color.a * p.tint.a;
}
