// A dark sign with a glowing rim.
#define UNLIT
uniform vec3 face = seen(0.03, 0.05, 0.1);
uniform vec3 rim = seen(0.2, 0.9, 1.1);
uniform vec2 size = 1.0;
uniform float border = 0.015;

void surface(Point p, inout Surface s) {
	vec2 from_edge = min(p.uv, 1.0 - p.uv) * size;
	s.albedo = min(from_edge.x, from_edge.y) < border ? rim : face;
}
