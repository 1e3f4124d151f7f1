// A lamp's light on what is behind it. Its instance's colour is that of the light, alpha how bright
// it is; it only adds light.
#define UNLIT
uniform float energy = 1.0;

void surface(Point p, inout Surface s) {
	vec2 at = p.uv * 2.0 - 1.0;
	float far = dot(at, at);
	s.albedo = p.tint.rgb * (p.tint.a * energy * clamp(1.43 - 1.43 * far, 0.0, 1.0) * 0.05 / (0.05 + far));
}
