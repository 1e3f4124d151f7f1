// The direction in which a point on one side of a cube map lies.
uniform int side;  // in OpenGL's order: +x, -x, +y...

vec3 toward(vec2 at) {
	vec2 p = at * 2.0 - 1.0;
	if (side == 0) return normalize(vec3(1.0, -p.y, -p.x));
	if (side == 1) return normalize(vec3(-1.0, -p.y, p.x));
	if (side == 2) return normalize(vec3(p.x, 1.0, p.y));
	if (side == 3) return normalize(vec3(p.x, -1.0, -p.y));
	if (side == 4) return normalize(vec3(p.x, -p.y, 1.0));
	return normalize(vec3(-p.x, -p.y, -1.0));
}
