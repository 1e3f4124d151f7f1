// The head of a peg: a jewel of amber in a ring of brass. Its instance's colour is that of the light in it, the first
// of its reals how bright that is.
uniform vec3 brass = seen(0.86, 0.66, 0.32);

void surface(Point p, inout Surface s) {
	float far = length(p.local.xz), jewel = smoothstep(0.126, 0.118, far);
	float facing = clamp(dot(p.normal, p.eye), 0.0, 1.0), light = p.data.x;
	s.albedo = mix(brass, p.tint.rgb * brass * 0.4, jewel);
	s.metallic = 1.0 - jewel;
	s.roughness = mix(0.26, 0.1, jewel);
	s.coat = jewel;
	s.coat_roughness = 0.05;
	s.emission = p.tint.rgb * light * mix(0.1, 0.2 + 0.4 * facing * facing, jewel);
}
