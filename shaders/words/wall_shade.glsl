// The soft shadow of a board on the wall below it.
#define UNLIT

void surface(Point p, inout Surface s) {
	float down = p.uv.y;
	s.albedo = vec3(0.0);
	s.alpha = down < 0.3 ? mix(0.46, 0.2, down / 0.3) : 0.2 * (1.0 - (down - 0.3) / 0.7);
}
