// Lays pictures on things that have no texture coordinates, from the side that they face most. The
// first of the two directions runs along z, or along x where that is the thing's front.
struct Side {
	vec2 at;
	vec2 right;  // how it changes from pixel to pixel
	vec2 down;
};

Side side_of(vec3 at, vec3 normal) {
	vec3 n = abs(normal), x = dFdx(at), y = dFdy(at);
	if (n.y >= max(n.x, n.z)) return Side(at.zx, x.zx, y.zx);
	if (n.x > n.z) return Side(at.zy, x.zy, y.zy);
	return Side(at.xy, x.xy, y.xy);
}

vec4 laid(sampler2D picture, Side side, vec2 size) {
	return textureGrad(picture, side.at / size, side.right / size, side.down / size);
}
