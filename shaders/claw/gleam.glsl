// Golden light from inside the heap: it shines through whatever lies before it.
#define UNLIT

void surface(Point p, inout Surface s) {
	vec2 at = p.uv * 2.0 - 1.0;
	float far = length(at), glow = smoothstep(1.0, 0.0, far);
	float rays = 0.016 / (0.016 + min(abs(at.x * at.y), 1.0)) * smoothstep(0.9, 0.1, far);
	s.albedo = vec3(1.0, 0.62, 0.1) * (0.5 * glow * glow + 0.55 * rays);
	s.alpha = 1.0;
}
