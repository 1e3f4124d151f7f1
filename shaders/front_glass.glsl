// The pane before a lit case: clear where one looks straight through it, with the lamps of the case and of the hall in
// it toward its sides, and the smears of hands where people lean.
#define UNLIT
uniform vec3 pane_axis = 0.0, 0.0, 1.0;
uniform vec3 tint = seen(0.5, 0.85, 1.0);
uniform float face_mirror = 0.09;      // how much it mirrors, seen straight and from the side
uniform float graze_mirror = 0.5;
uniform float marks = 0.9;
uniform vec2 marks_at = 0.0, 1.0;      // hands touched it there, and this far around
uniform float marks_reach = 1.6;
uniform vec3 strip_color = seen(0.55, 0.75, 1.0);
uniform float strip_energy = 0.0;
uniform vec2 strip_at = -2.0, 2.0;     // light strips stand behind its edges
uniform float roof_y = 9.0;            // and a lamp hangs there
uniform float edge_glow = 0.5;
uniform sampler2D grime_tex = grey;

void surface(Point p, inout Surface s) {
	float face = smoothstep(0.6, 0.9, dot(abs(p.normal), abs(pane_axis)));
	vec2 at = abs(pane_axis.x) > 0.5 ? p.world.zy : p.world.xy;
	vec3 dirt = texture(grime_tex, at / 2.2).rgb;
	vec2 from_hands = (at - marks_at) / marks_reach;
	float smear = marks * (0.12 + 0.88 * exp2(-dot(from_hands, from_hands) * 2.9)) * (0.55 * dirt.r * dirt.r + 0.45 * dirt.b);

	vec3 seen_in = mirrored(p.world, reflect(-p.eye, p.normal), 0.04 + 0.25 * smear);
	vec2 off = abs(at.xx - strip_at);
	float strips = exp2(min(off.x, off.y) * -13.0), roof = exp2(max(roof_y - at.y, 0.0) * -3.2);
	vec3 own = strip_color * (strip_energy * (0.25 * strips + 0.12 * roof) * (0.4 + smear * 2.0));

	s.albedo = mix(tint * 0.4, vec3(0.5), face) * (at_even + 0.3);
	s.alpha = mix(0.5, 0.012 + 0.07 * smear, face);
	s.emission = (seen_in * (0.3 * mix(face_mirror, graze_mirror, grazing(dot(p.normal, p.eye)))) + own) * (face / s.alpha);
	s.emission += tint * (edge_glow * (1.0 - face));
}
