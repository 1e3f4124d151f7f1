// Tubes of light in the corners of the well and the chute, in the colours of the tower.
#define UNLIT
#include "tall_order/show"
uniform vec3 low = seen(0.16, 0.86, 1.0);
uniform vec3 mid = seen(1.0, 0.3, 0.68);
uniform vec3 high = seen(1.0, 0.78, 0.28);
uniform float top_y = 9.0;

void surface(Point p, inout Surface s) {
	float y = p.world.y, up = clamp(y / top_y, 0.0, 1.0);
	vec3 color = up < 0.6 ? mix(low, mid, up / 0.6) : mix(mid, high, (up - 0.6) / 0.4);
	color = mix(color, spectrum(y * 0.12 - frame.time * 0.9), rainbow);
	float pulse = 0.5 + 0.5 * sin(y * 3.0 - frame.time * 9.0);
	float rising = pow(max(0.5 + 0.5 * sin(y * 2.0 - run * 0.8), 0.0), 4.0);
	float bright = 0.8 + heat * (0.3 + 1.4 * rising) + 0.9 * calling(y) + party * 1.3 * pulse * pulse + 2.5 * flash;
	s.albedo = color * bright + mix(color, vec3(1.0), 0.6) * 5.0 * climbing(y);
}
