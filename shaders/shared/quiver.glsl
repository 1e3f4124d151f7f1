// What moves in the dig's ground: all that is seen through hot air quivers, and rock gives way around the rig, which is
// wider than what it digs.
uniform float heat = 0.0;
uniform vec2 rig = vec2(0.0, -9.0);  // its middle, in tiles

// How many tiles to look aside: nearly a sine, for a fraction of its price.
float quiver(vec2 at) {
	float x = fract(at.y * 1.43 + at.x * 0.2 + frame.time * 0.49) - 0.5;
	return heat * x * (0.16 - 0.32 * abs(x));
}
bool at_rig(vec2 at) { return dot(at - rig, at - rig) < 2.0; }
