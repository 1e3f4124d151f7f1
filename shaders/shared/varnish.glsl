// What varnish mirrors of the room, without the glints of lamps in it: for effects that are MATT.
vec3 varnished(Point p, float free) {
	float seen = dot(p.normal, p.eye);
	return mirrored(p.world, 2.0 * seen * p.normal - p.eye, 0.3) * (free * (0.05 + 0.65 * grazing(seen)));
}
