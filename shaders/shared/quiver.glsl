// What moves in the dig's ground: hot air lets all behind it quiver, and the rig is wider than what it digs.
uniform float heat = 0.0;
uniform vec2 rig = vec2(0.0, -9.0);  // its middle, in tiles

// Nearly a sine, for a fraction of its price; its period is 1.
float sway(float x) {
	x = fract(x) - 0.5;
	return x * (8.0 - 16.0 * abs(x));
}
// So many tiles aside.
float quiver(vec2 at) { return 0.02 * heat * sway(at.y * 1.43 + at.x * 0.2 + frame.time * 0.49); }
bool at_rig(vec2 at) { return dot(at - rig, at - rig) < 2.0; }
