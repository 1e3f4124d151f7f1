// What moves in the dig's ground: hot air lets all behind it quiver, and the rig is wider than what it digs.
uniform float heat = 0.0;
uniform vec2 rig = vec2(0.0, -9.0);  // the middle of its underside, in tiles

vec2 quiver(vec2 at) {
	return heat > 0.0 ? 0.02 * heat * vec2(sin(at.y * 9.0 + frame.time * 3.1), 0.6 * sin(at.x * 7.0 - frame.time * 2.3)) : vec2(0.0);
}
vec2 from_rig(vec2 at) { return at - rig + vec2(0.0, 0.52); }
bool at_rig(vec2 at) { return all(lessThan(abs(from_rig(at)), vec2(1.4, 1.1))); }
