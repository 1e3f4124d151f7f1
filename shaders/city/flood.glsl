// The river over its banks: water that drifts over all that it reaches, as deep everywhere.
uniform sampler2D soaked = black;  // red: what is under water, green: the river's own bed
uniform sampler2D water = grey;
uniform vec2 claim = vec2(32.0);
uniform float depth = 0.5;
uniform vec3 tint = vec3(1.0);

void paint(Spot p, inout vec4 color) {
	vec2 half_way = p.own / vec2(48.0, 24.0);
	vec2 at = vec2(half_way.y + half_way.x, half_way.y - half_way.x) * 0.5 + 0.5;
	float lod = max(0.0, log2(5.0 * p.pixel));
	vec3 one = textureLod(water, at * 0.5 + vec2(0.05, 0.03) * frame.time, lod).rgb;
	vec3 other = textureLod(water, at * 0.37 - vec2(0.02, 0.04) * frame.time, lod).rgb;
	vec2 wet = textureLod(soaked, at / claim, 0.0).rg;
	float there = smoothstep(0.5, 0.7, wet.r + 0.3 * (one.r - 0.5)) * smoothstep(0.9, 0.5, wet.g);  // it drowns no boats
	if (any(lessThan(at, vec2(0.0))) || any(greaterThan(at, claim))) there = 0.0;
	color = vec4(one * other * tint, there * depth);
}
