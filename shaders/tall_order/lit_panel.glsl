// A pale panel in the light of the strip along its middle.
#define UNLIT
uniform vec3 color = 1.0;

void surface(Point p, inout Surface s) {
	float beside = (p.uv.y - 0.5) * 4.6;
	s.albedo = color;
	s.alpha = min(12.0 * min(p.uv.x, 1.0 - p.uv.x), 1.0) / (1.0 + beside * beside);
}
