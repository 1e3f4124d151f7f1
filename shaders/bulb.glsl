// A small lamp in coloured glass. Its instance's colour is that of its light, alpha how bright it is.
uniform float energy = 1.0;

void surface(Point p, inout Surface s) {
	float facing = clamp(dot(p.normal, p.eye), 0.0, 1.0), lit = p.tint.a;
	s.albedo = p.tint.rgb * 0.35;
	s.roughness = 0.12;
	s.coat = 1.0;
	s.coat_roughness = 0.05;
	// The thread (filament) is white hot, the glass around it has the colour.
	vec3 thread = mix(p.tint.rgb, vec3(1.0, 0.9, 0.75), 0.6 * facing * facing);
	s.emission = energy * (thread * lit * lit * (1.2 + 4.5 * facing * facing * facing) + p.tint.rgb * 0.06);
}
