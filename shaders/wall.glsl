// The hall's back wall: dark slats, and two neon lines that light them.
#include "noise"
uniform vec3 color = seen(0.16, 0.09, 0.25);
uniform vec3 upper = seen(1.0, 0.2, 0.6);
uniform vec3 lower = seen(0.15, 0.8, 1.0);

void surface(Point p, inout Surface s) {
	vec2 at = p.world.xy + vec2(0.0, 7.0);
	float slat = abs(fract(at.x / 0.8) - 0.5) * 2.0, soft = p.pixel * 3.0 / 0.8;
	float gap = smoothstep(0.9 - soft, 0.97, slat);
	s.albedo = color * (0.7 + 0.5 * hash(vec2(floor(at.x / 0.8 + 0.5), 1.0))) * (1.0 - 0.8 * gap);
	s.roughness = 0.55;
	s.specular = 0.3;
	float high = abs(at.y - 10.4), low = abs(at.y - 3.0);
	float tube = max(smoothstep(0.09, 0.05, high), 0.0), other = smoothstep(0.09, 0.05, low);
	vec3 near = upper * 0.35 / (0.25 + high * high) + lower * 0.25 / (0.25 + low * low);
	float away = smoothstep(30.0, 5.0, abs(at.x));
	s.emission = (near * s.albedo * 0.8 + upper * tube * 2.2 + lower * other * 1.6) * away;
	s.albedo *= away;
	s.occlusion = 0.6 * away;
}
