// Stars that twinkle around the golden plush and leave the animal to be seen. Where others lie before it they come together
// to a single one, which shines through them.
#define UNLIT
#include "turn"
uniform float hidden = 0.0;

void surface(Point p, inout Surface s) {
	const float STARS = 5.0;
	vec2 at = p.uv * 2.0 - 1.0;
	float drift = 0.04 * frame.time, star = floor((turn(at) - drift) * STARS + 0.5), around = 6.2831853 * (star / STARS + drift);
	vec2 from = abs(at - 0.62 * (1.0 - hidden) * vec2(sin(around), cos(around))) / mix(0.3, 0.7, hidden);
	float near = smoothstep(1.0, 0.0, length(from)), twinkle = 0.5 + 0.5 * sin(4.0 * frame.time + 2.4 * star * (1.0 - hidden));
	float thin = 0.005 + 0.01 * twinkle, rays = thin / (thin + from.x * from.y);
	s.albedo = mix(vec3(1.0, 0.42, 0.03), vec3(2.0, 1.6, 0.8), rays) * (1.0 + twinkle);
	s.alpha = min(near * near * (0.4 + 1.6 * rays), 1.0);
}
