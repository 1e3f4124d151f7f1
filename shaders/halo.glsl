// A lamp's light on what is behind it. Its instance's colour is that of the light, alpha how bright
// it is; it only adds light.
#define UNLIT
uniform float energy = 1.0;

void surface(Point p, inout Surface s) {
	float far = length(p.uv - 0.5) * 2.0;
	float edge = 1.0 - smoothstep(0.55, 1.0, far);
	s.albedo = p.tint.rgb * p.tint.a * energy * edge * 0.05 / (0.05 + far * far);
	s.alpha = 1.0;
}
