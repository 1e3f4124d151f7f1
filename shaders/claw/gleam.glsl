// Golden light from inside the heap, with a star that twinkles: it shines through whatever lies before it.
#define UNLIT

void surface(Point p, inout Surface s) {
	vec2 at = p.uv * 2.0 - 1.0;
	float far = length(at), edge = smoothstep(1.0, 0.1, far), twinkle = 0.5 + 0.5 * sin(4.0 * frame.time);
	float thin = 0.016 + 0.016 * twinkle, rays = thin / (thin + abs(at.x * at.y)) * edge * edge;
	vec3 gold = vec3(1.0, 0.62, 0.1), white = vec3(1.0, 0.9, 0.6);
	s.albedo = gold * 0.35 * edge * edge + mix(gold, white, rays) * rays * (1.0 + 0.4 * twinkle);
	s.alpha = 1.0;
}
