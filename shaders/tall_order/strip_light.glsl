// What a strip of light throws on the panel that it is mounted on.
#define UNLIT
uniform vec3 color = 1.0;

void surface(Point p, inout Surface s) {
	float beside = (p.uv.y - 0.5) * 4.6;
	s.albedo = color / (1.0 + beside * beside);
}
