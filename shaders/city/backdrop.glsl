// What lies behind the town: dark blue, lighter around the land, which throws a soft shadow on it.
#include "town"

void paint(Spot p, inout vec4 color) {
	vec2 beside = max(abs(in_tiles(p.own - vec2(0.0, deep)) - claim * 0.5) - claim * 0.5, 0.0);
	float off = length(beside);
	color.rgb = vec3(0.08, 0.12, 0.2) * (0.8 + 0.5 * exp(-off * off / 160.0)) * (1.0 - 0.6 * exp(-off * 0.9));
	// Interleaved gradient noise: without it the blue would change in steps.
	color.rgb += (fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.0058)))) - 0.5) / 255.0;
}
