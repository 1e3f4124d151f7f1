// A baked biscuit: pale in its middle, brown toward the rim, pricked and a little uneven. uv runs from -1 to 1 across its
// face, uv2.x tells how far the rim is.
#ifndef WITH_GLOSS
#define MATT
#endif
#include "bumps"
#include "hills"
uniform vec3 dough = seen(0.95, 0.84, 0.63);
uniform vec3 baked = seen(0.78, 0.55, 0.28);
uniform float gloss = 0.0;
uniform float glow = 0.0;

// Holes that a fork left along the rim.
float pricked(vec2 at) {
	vec2 from = abs(at) - vec2(0.405, 0.465);
	float beside = max(from.x, from.y);
	vec2 along = fract(vec2(at.x / 0.27, at.y / 0.31) + 0.5) - 0.5;
	float way = from.x > from.y ? along.y * 0.31 : along.x * 0.27;
	return smoothstep(0.03, 0.014, length(vec2(beside, way)));
}

void surface(Point p, inout Surface s) {
	vec2 at = p.uv * vec2(0.5, 0.56);
	float front = smoothstep(0.4, 0.8, p.normal.z);
	vec4 uneven = cloudy(p.local * 5.0 + 3.0), crumb = hills(p.local * 46.0);
	float rim = smoothstep(0.16, 0.0, p.uv2.x);
	float brown = clamp(0.85 * rim * rim + 0.5 * smoothstep(0.5, 0.85, uneven.w) + 0.12 * (crumb.w - 0.5), 0.0, 1.0);
	float hole = pricked(at) * step(0.0, p.local.z) * front;
	s.albedo = mix(dough, baked, brown) * (0.88 + 0.2 * crumb.w);
	s.albedo *= 1.0 - 0.6 * hole;
	s.normal = on_slope(p.normal, 0.06 * uneven.xyz + 0.138 * crumb.xyz);
	if (hole > 0.0) s.normal = raised(p, -0.02 * hole);
	s.roughness = mix(0.82, 0.4, gloss);
	s.specular = 0.35;
	s.coat = gloss;
	s.coat_roughness = 0.16;
	s.wrap = 0.25;
	s.rim = 0.3;
	s.emission = s.albedo * glow;
}
