// A pane that one sees by its cut edges, by what it mirrors, and by the traces of hands.
uniform vec3 pane_axis = 1.0, 0.0, 0.0;
uniform float foot_y = 0.0;       // dust gathers above it
uniform float face_alpha = 0.03;
uniform float marks = 1.0;
uniform vec3 tint = seen(0.45, 0.85, 0.75);
uniform sampler2D grime_tex = grey;

void surface(Point p, inout Surface s) {
	vec3 axis = abs(pane_axis);
	float face = smoothstep(0.6, 0.9, dot(abs(p.normal), axis));
	vec2 at = axis.x > 0.5 ? p.world.zy : p.world.xy;
	vec3 dirt = texture(grime_tex, at / 3.0).rgb;
	float dust = smoothstep(0.9, 0.0, p.world.y - foot_y) * (0.3 + 0.7 * dirt.r);
	float smear = marks * (0.5 * dirt.r * dirt.r + 0.5 * dirt.g + 0.6 * dust);

	float facing = abs(dot(p.normal, p.eye));
	s.albedo = mix(tint * 0.5, vec3(0.6), face * 0.7);
	s.alpha = mix(0.62, face_alpha + 0.09 * smear, face);
	s.roughness = mix(0.12, 0.05 + 0.25 * smear, face);
	s.specular = 0.5;
	s.glassy = 1.0;
	s.emission = tint * 0.1 * (1.0 - face) * (1.0 - facing * 0.5);
}
