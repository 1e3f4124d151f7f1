// Where around its middle a place is, in turns: 0 above it, 0.25 to its right, -0.5 or 0.5 below. Precise enough for rays and
// stitches, at a third of what atan costs.
float turn(vec2 at) {
	vec2 far = abs(at);
	float small = min(far.x, far.y) / max(max(far.x, far.y), 1e-6), way = small * (0.1684 - 0.0434 * small);
	way = far.x > far.y ? 0.25 - way : way;
	way = at.y < 0.0 ? 0.5 - way : way;
	return at.x < 0.0 ? -way : way;
}
