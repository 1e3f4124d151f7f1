// A block of coloured acrylic with a lamp inside: it glows from its middle, and its polished edges pipe the light.
uniform vec3 color = seen(0.16, 0.86, 1.0);
uniform float glow = 0.62;
uniform float lift = 0.0;   // the row that slides is brighter
uniform float flash = 0.0;

// Light that went through thick colour keeps less of the others.
vec3 deepened(vec3 c) {
	float most = max(max(c.r, c.g), max(c.b, 1e-4));
	return most * pow(c / most, vec3(1.7));
}

void surface(Point p, inout Surface s) {
	float edge = p.color.r;
	vec2 at = abs(p.uv);
	float frame_ = smoothstep(0.74, 0.92, max(at.x, at.y)) * (1.0 - edge);
	vec2 from_lamp = p.uv * vec2(0.85, 1.0) + vec2(0.0, 0.25);
	float lamp = exp(-1.7 * dot(from_lamp, from_lamp));
	vec3 ink = deepened(color), hot = mix(ink, vec3(1.0), 0.2 * lamp + 0.25 * edge);

	s.albedo = ink * mix(0.16, 0.3, edge);
	s.roughness = 0.35;
	s.specular = 0.3;
	s.coat = 0.8;
	s.coat_roughness = 0.06;
	s.emission = ink * glow * (0.12 + 1.15 * lamp + 0.35 * frame_) + hot * glow * 1.1 * edge;
	s.emission += hot * lift * (0.15 + 0.9 * lamp + 1.2 * edge) + mix(color, vec3(1.0), 0.5) * flash * (0.5 + edge);
}
