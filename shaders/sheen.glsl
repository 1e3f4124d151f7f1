// A lamp's mirror image in varnish that many hands and cloths went over.
#define UNLIT
uniform float energy = 1.0;
uniform sampler2D grime_tex = grey;

void surface(Point p, inout Surface s) {
	vec2 at = p.uv * 2.0 - 1.0;
	vec3 dirt = texture(grime_tex, p.uv * vec2(0.6, 0.2)).rgb;
	at += 0.2 * dirt.rb - 0.1;
	float far = dot(at, at);
	s.albedo = p.tint.rgb * (energy * clamp(1.0 - far, 0.0, 1.0) * clamp(1.3 - 1.2 * dirt.r - 0.6 * dirt.g, 0.2, 1.0) / (1.0 + 6.0 * far));
}
