// The river over its banks: water that drifts between the houses. They rise out of it, so it is thinner where their
// walls are, at the far half of each tile.
uniform sampler2D soaked = black;
uniform sampler2D water = grey;
uniform vec2 claim = vec2(32.0);
uniform float depth = 0.5;

void paint(Spot p, inout vec4 color) {
	vec2 half_way = p.own / vec2(48.0, 24.0);
	vec2 at = vec2(half_way.y + half_way.x, half_way.y - half_way.x) * 0.5 + 0.5;
	float lod = max(0.0, log2(5.0 * p.pixel));
	vec3 one = textureLod(water, at * 0.5 + vec2(0.05, 0.03) * frame.time, lod).rgb;
	vec3 other = textureLod(water, at * 0.37 - vec2(0.02, 0.04) * frame.time, lod).rgb;
	float there = smoothstep(0.3, 0.62, textureLod(soaked, at / claim, 0.0).r + 0.3 * (one.r - 0.5));
	if (any(lessThan(at, vec2(0.0))) || any(greaterThan(at, claim))) there = 0.0;
	vec2 f = fract(at);
	float before = smoothstep(0.5, 1.1, f.x + f.y);
	color = vec4(mix(one, other, 0.5) * vec3(0.5, 0.86, 1.12), there * depth * mix(0.85, 1.45, before));
}
