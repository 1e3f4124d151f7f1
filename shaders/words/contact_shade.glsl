// Less light where something stands: darkest in the middle, gone at the rim.
#define UNLIT
uniform float strength = 0.6;

void surface(Point p, inout Surface s) {
	s.albedo = vec3(0.02, 0.008, 0.0);
	s.alpha = strength * smoothstep(1.0, 0.3, length(p.uv - 0.5) * 2.0);
}
