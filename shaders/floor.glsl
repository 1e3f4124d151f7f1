// The carpet of the arcade, dark under the machines and lit by them in front.
uniform sampler2D carpet = grey;
uniform vec2 foot_min = -15.4, -5.7;
uniform vec2 foot_max = 15.4, 8.0;

void surface(Point p, inout Surface s) {
	vec2 middle = (foot_min + foot_max) * 0.5, half_size = (foot_max - foot_min) * 0.5;
	float far = length(max(abs(p.world.xz - middle) - half_size, 0.0));
	float open = smoothstep(-0.6, 3.2, far);
	s.albedo = linear(texture(carpet, p.world.xz / 9.0).rgb) * 1.5 * mix(0.12, 1.0, open);
	s.roughness = 1.0;
	s.specular = 0.1;
	s.rim = 0.6;
	s.occlusion = open;
	// It fades into the dark of the hall.
	float away = smoothstep(34.0, 6.0, length(p.world.xz - vec2(0.0, 4.0)));
	s.albedo *= away;
	s.occlusion *= away;
}
