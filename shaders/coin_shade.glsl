// The soft dark border around a coin on what it lies on. It is the coin's own mesh once more, its rim
// laid flat under it.
#define UNLIT
PASS vec2 shade;  // how far out, how strong

#ifdef VERTEX
void vertex(inout Vertex v) {
	const float REACH = 0.17, LIFT = 0.008;  // 0.07 below is half of a coin's thickness
	float upright = in_row_y.y / length(vec3(in_row_x.y, in_row_y.y, in_row_z.y));
	shade = vec2(v.position.y < 0.0 ? 1.0 : 0.0, smoothstep(0.7, 0.98, abs(upright)) * v.tint.a);
	vec2 out_ = normalize(v.normal.xz + vec2(1e-6, 0.0)) * (0.48 + (0.02 + REACH) * shade.x);
	v.position = v.uv2.x > 0.5 && shade.y > 0.0 ? vec3(out_.x, sign(upright) * (LIFT - 0.07), out_.y) : vec3(0.0);
}
#else
void surface(Point p, inout Surface s) {
	float near = 1.0 - shade.x;
	s.albedo = vec3(0.0);
	s.alpha = 0.62 * near * near * shade.y;
}
#endif
