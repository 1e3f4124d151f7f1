// A pane that one sees by its cut edges, by what it mirrors, and by the traces of hands.
#define STILL
#define UNLIT
PASS vec4 lies;    // xy: where on the picture of dirt; z: how high above its foot; w: 1 on a face, 0 on a cut edge
PASS vec4 mirror;  // the way to what it mirrors, and how much of it lies straight before the pane

#ifdef VERTEX
uniform vec3 pane_axis = 1.0, 0.0, 0.0;
uniform float foot_y = 0.0;       // dust gathers above it

void vertex(inout Vertex v) {
	vec4 p = vec4(v.position, 1.0);
	vec3 world = vec3(dot(in_row_x, p), dot(in_row_y, p), dot(in_row_z, p)), axis = abs(pane_axis), way = frame.eye.xyz - world;
	vec3 normal = normalize(vec3(dot(in_row_x.xyz, v.normal), dot(in_row_y.xyz, v.normal), dot(in_row_z.xyz, v.normal)));
	float before = dot(normal, way);
	lies = vec4((axis.x > 0.5 ? world.zy : world.xy) / 3.0, world.y - foot_y, step(0.75, dot(abs(normal), axis)));
	mirror = vec4(2.0 * before * normal - way, abs(before));
}
#else
uniform float face_alpha = 0.03;
uniform float marks = 1.0;
uniform vec3 tint = seen(0.45, 0.85, 0.75);
uniform sampler2D grime_tex = grey;

void surface(Point p, inout Surface s) {
	vec3 dirt = texture(grime_tex, lies.xy).rgb;
	float dust = clamp(1.0 - 1.11 * lies.z, 0.0, 1.0) * (0.3 + 0.7 * dirt.r);
	float smear = marks * (0.5 * dirt.r * dirt.r + 0.5 * dirt.g + 0.6 * dust);
	vec4 to = mirror * inversesqrt(dot(mirror.xyz, mirror.xyz));
	bool face = lies.w > 0.5;
	s.albedo = (face ? vec3(0.42) + 0.15 * tint : tint * 0.5) * (at_even + 0.5);
	s.alpha = face ? face_alpha + 0.09 * smear : 0.62;
	s.glassy = 1.0;
	s.emission = mirrored(p.world, to.xyz, face ? 0.05 + 0.25 * smear : 0.12) * (0.04 + 0.85 * grazing(to.w));
	if (!face) s.emission += tint * (0.1 - 0.05 * to.w);
}
#endif
