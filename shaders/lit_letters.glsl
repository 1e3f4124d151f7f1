// Letters of coloured glass with lamps inside: brighter toward their tops, dark at the sides.
uniform vec3 emission = seen(1.0, 0.08, 0.2);
uniform float energy = 1.0;
uniform float height = 1.0;  // of the letters
uniform float depth = 0.14;

void surface(Point p, inout Surface s) {
	float front = smoothstep(0.5 * depth - 0.004, 0.5 * depth - 0.001, p.local.z);
	float up = clamp(p.local.y / height + 0.5, 0.0, 1.0);
	vec3 warm = mix(emission, vec3(1.0, 0.42, 0.12), 0.3 * up * up);
	s.albedo = emission * mix(0.35, 0.8, front);
	s.roughness = 0.25;
	s.coat = 0.6;
	s.emission = warm * energy * mix(0.12, 0.55 + 0.6 * up, front);
}
