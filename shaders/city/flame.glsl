// A fire, seen from the side: it licks upward and tears off. Red of the corners tells one from the other.
#include "noise"

void paint(Spot p, inout vec4 color) {
	float seed = p.color.r * 40.0, t = frame.time;
	vec2 u = vec2(p.uv.x * 2.0 - 1.0, 1.0 - p.uv.y);
	float lick = noise(vec2(u.x * 2.6 + seed, u.y * 2.2 - t * 2.3)), fine = noise(vec2(u.x * 6.0 + seed, u.y * 5.0 - t * 4.2));
	float side = abs(u.x + 0.25 * u.y * (lick - 0.5));
	float heat = 1.15 - 1.2 * side * side - 0.2 * side - 1.35 * u.y + 0.85 * (lick - 0.5) + 0.45 * (fine - 0.5);
	heat -= 1.6 * smoothstep(0.2, 0.0, u.y - 0.16 * u.x * u.x);  // round at its foot
	vec3 seen = mix(vec3(0.9, 0.16, 0.03), vec3(1.0, 0.5, 0.06), smoothstep(0.22, 0.38, heat));
	seen = mix(seen, vec3(1.0, 0.83, 0.25), smoothstep(0.5, 0.62, heat));
	seen = mix(seen, vec3(1.0, 0.97, 0.75), smoothstep(0.8, 0.95, heat));
	color = vec4(seen, smoothstep(0.12, 0.2, heat));
}
