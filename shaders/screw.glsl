// A screw's head with a cross slot; it stands on its local y.
uniform vec3 color = seen(0.8, 0.82, 0.86);

void surface(Point p, inout Surface s) {
	float far = length(p.local.xz);
	vec2 arms = abs(p.local.xz);
	float slot = max(min(arms.x, arms.y) - 0.011, far - 0.047);
	float soft = max(p.pixel, 0.004);
	float cut = clamp(0.5 - slot / soft, 0.0, 1.0);
	float seat = smoothstep(0.05, 0.066, far) * smoothstep(0.09, 0.072, far);  // the ring of dirt around the head
	s.albedo = color * 0.9 * (1.0 - 0.85 * cut) * (1.0 - 0.8 * seat);
	s.metallic = 1.0;
	s.roughness = mix(0.24, 0.7, max(cut, seat));
	s.occlusion = 1.0 - 0.7 * max(cut, seat);
}
