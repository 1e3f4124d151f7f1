// Tubes of light in the corners of the claw's case. A ripple runs down them.
#define UNLIT
uniform vec3 color = seen(0.4, 1.0, 0.88);
uniform float energy = 2.4;
uniform float phase = 0.0;
uniform float ripple = 0.25;

void surface(Point p, inout Surface s) {
	float wave = 0.5 + 0.5 * sin(p.world.y * 4.0 + phase);
	float facing = clamp(dot(p.normal, p.eye), 0.0, 1.0);
	s.albedo = mix(color, vec3(1.0), 0.45 * facing) * energy * 0.6 * (1.0 - ripple * wave);
}
