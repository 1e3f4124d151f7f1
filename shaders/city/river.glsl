// The town's river, over the land. It flows; all else there stands still, and need not be drawn again with it.
uniform sampler2D water = grey;
#include "town"

// Shallow at the banks, with a line of foam that comes and goes.
vec3 river(vec2 at, float way) {
	float t = frame.time;
	vec3 sand = ground(bank, at) * mix(0.72, 1.0, smoothstep(-0.01, -0.05, way));
	vec3 waves = ground(water, at + vec2(0.05, 0.03) * t), more = ground(water, at * 0.73 + vec2(-0.03, 0.05) * t + 0.4);
	vec3 seen = mix(waves, more, 0.5) * vec3(0.86, 0.95, 1.02);
	seen = mix(mix(sand, vec3(0.42, 0.85, 0.86), 0.66), seen, smoothstep(0.0, 0.26, way));
	float lap = way - 0.02 - 0.014 * sin(t * 1.3 + 5.0 * (at.x - at.y));
	seen = mix(seen, vec3(0.95, 1.0, 1.0), 0.75 * smoothstep(0.022, 0.0, abs(lap)));
	float glint = smoothstep(0.62, 0.95, waves.r * more.r * 3.4);
	return mix(sand, seen + 0.35 * glint, smoothstep(-0.008, 0.008, way));
}

void paint(Spot p, inout vec4 color) {
	lod = max(0.0, log2(5.0 * p.pixel));
	vec2 at = in_tiles(p.own);
	ivec4 what = tile(ivec2(floor(at)));
	float way = what.r == ROAD ? -1.0 : shore(at);
	color = way > WET ? vec4(lying(river(at, way), at, what), 1.0) : vec4(0.0);
}
