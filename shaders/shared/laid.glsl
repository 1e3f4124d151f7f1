// Lays pictures on things that have no texture coordinates, from the side that they face most (box mapping). The
// first of the two directions runs along z, or along x where that is the thing's front.
vec2 side_of(vec3 at, vec3 normal) {
	vec3 n = abs(normal);
	vec2 flank = n.x > n.z ? at.zy : at.xy;
	return n.y >= max(n.x, n.z) ? at.zx : flank;
}
