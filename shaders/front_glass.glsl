// The pane before a lit case: clear where one looks straight through it, with the lamps of the case and of the hall in
// it toward its sides, and the smears of hands where people lean.
#define UNLIT
#define STILL
PASS vec4 around;  // the way from where hands touched it, how far a side and the roof are
PASS vec3 lies;    // xy: where on the picture of dirt; z: 1 on a face, 0 on a cut edge

#ifdef VERTEX
uniform vec3 pane_axis = 0.0, 0.0, 1.0;
uniform vec2 marks_at = 0.0, 1.0;      // hands touched it there, and this far around
uniform float marks_reach = 1.6;
uniform float roof_y = 9.0;            // a lamp hangs there

void vertex(inout Vertex v) {
	vec4 p = vec4(v.position, 1.0);
	vec3 world = vec3(dot(in_row_x, p), dot(in_row_y, p), dot(in_row_z, p)), axis = abs(pane_axis);
	vec3 normal = vec3(dot(in_row_x.xyz, v.normal), dot(in_row_y.xyz, v.normal), dot(in_row_z.xyz, v.normal));
	vec2 at = axis.x > 0.5 ? world.zy : world.xy;
	around = vec4((at - marks_at) * (0.92 / marks_reach), at.x, (roof_y - at.y) * 0.8);
	lies = vec3(at / 2.2, step(0.75, dot(abs(normalize(normal)), axis)));
}
#else
uniform vec3 tint = seen(0.5, 0.85, 1.0);
uniform float face_mirror = 0.09;      // how much it mirrors, seen straight and from the side
uniform float graze_mirror = 0.5;
uniform float marks = 0.9;
uniform vec3 strip_color = seen(0.55, 0.75, 1.0);
uniform float strip_energy = 0.0;
uniform vec2 strip_at = -2.0, 2.0;     // light strips stand behind its edges
uniform float edge_glow = 0.5;
uniform sampler2D grime_tex = grey;

float falls(float x) {
	x = max(1.0 - x, 0.0);
	return x * x;
}

void surface(Point p, inout Surface s) {
	vec2 dirt = texture(grime_tex, lies.xy).rb;
	float smear = marks * (0.12 + 0.88 * falls(dot(around.xy, around.xy))) * (0.55 * dirt.x * dirt.x + 0.45 * dirt.y);
	float seen = dot(p.normal, p.eye), graze = grazing(seen), strips = falls(min(abs(around.z - strip_at.x), abs(around.z - strip_at.y)) * 3.6);
	vec3 seen_in = mirrored(p.world, 2.0 * seen * p.normal - p.eye, 0.04 + 0.25 * smear);
	vec3 own = strip_color * (strip_energy * (0.25 * strips + 0.12 * falls(max(around.w, 0.0))) * (0.4 + smear * 2.0));

	bool face = lies.z > 0.5;
	s.glassy = 1.0;
	s.alpha = face ? 0.012 + 0.07 * smear : 0.5;
	s.albedo = (at_even + 0.3) * (face ? vec3(0.5) : tint * 0.4);
	s.emission = face ? seen_in * (0.3 * mix(face_mirror, graze_mirror, graze) + 0.8 * graze) + own : tint * (0.5 * edge_glow);
}
#endif
