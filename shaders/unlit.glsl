// A colour or a picture that no light changes; above 1 it glows.
#define UNLIT
uniform vec4 color = 1.0;
uniform sampler2D picture = image;
uniform vec4 picture_part = 0.0, 0.0, 1.0, 1.0;
uniform bool vertex_color = false;

void surface(Point p, inout Surface s) {
	vec4 drawn = image(picture, picture_part.xy + p.uv * picture_part.zw);
	vec4 shown = color * p.tint * drawn;
	if (vertex_color) shown *= p.color;
	s.albedo = shown.rgb;
	s.alpha = shown.a;
}
