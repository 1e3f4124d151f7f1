// The far side of the hall, out of focus: dark panels, a line of neon, and the lamps of other machines
// as soft discs. No light of the room reaches it.
#define UNLIT
#include "noise"
uniform vec3 color = seen(0.075, 0.05, 0.13);
uniform vec3 left = seen(0.15, 0.75, 1.0);
uniform vec3 right = seen(1.0, 0.2, 0.6);
uniform vec3 lamp = seen(1.0, 0.7, 0.3);

vec3 discs(vec2 at, float size, float share, float seed) {
	vec2 cell = floor(at / size);
	float chance = hash(cell + seed);
	if (chance > share) return vec3(0.0);
	vec4 more = fract(chance * vec4(97.3, 413.7, 31.0, 251.9));  // as good as new ones
	vec2 middle = vec2(0.35) + 0.3 * more.xy;
	float far = length(fract(at / size) - middle) / 0.3;
	vec3 ink = more.z < 0.33 ? left : more.z < 0.66 ? right : lamp;
	// Lenses leave a brighter rim.
	return ink * smoothstep(1.0, 0.88, far) * (0.5 + 0.5 * far * far) * (0.3 + 0.7 * more.w);
}

void surface(Point p, inout Surface s) {
	vec2 at = p.world.xy + vec2(0.0, 7.0);
	float panel = abs(fract(at.x / 2.4) - 0.5) * 2.0;
	float height = smoothstep(1.5, 5.0, at.y) * smoothstep(26.0, 9.0, at.y);
	vec3 lights = discs(at, 1.5, 0.4, 1.0) + discs(at + 0.9, 0.9, 0.3, 2.0) + discs(at + 0.3, 2.3, 0.25, 3.0) * 0.5;
	float line = at.y - 7.6 - 0.03 * at.x;
	lights += mix(left, right, smoothstep(-9.0, 9.0, at.x)) * 0.35 / (1.0 + 14.0 * line * line);
	s.albedo = color * (1.0 - 0.5 * smoothstep(0.86, 1.0, panel)) + lights * 0.08 * height;
}
