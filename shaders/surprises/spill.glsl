// A liquid that runs toward the player over the bed: a strip with rounded, wandering edges, deeper in its middle, with
// ripples that run on. The square is stretched to the strip; the wet core lies inside of it.
#define UNLIT
#include "hills"
uniform vec3 deep = seen(0.2, 0.07, 0.025);
uniform vec3 thin = seen(0.55, 0.24, 0.07);
uniform vec3 shine = seen(1.0, 0.92, 0.8);
uniform float shine_amount = 0.0;  // of the film that lies over wet coins
uniform float strip_w = 3.6;
uniform float core_w = 2.4;
uniform float strip_len = 3.0;
uniform float flow = 0.0;
uniform float opacity = 1.0;

const float REACH = 0.6;  // that the strip runs on past the wet front

// How far inside the liquid a place is.
float depth(vec2 at) {
	vec2 wander = vec2(cloudy(vec3(at * 0.9, 3.0)).w, cloudy(vec3(at.x * 1.3, at.y * 0.3, 7.0)).w);
	vec2 half_ = vec2(core_w, max(strip_len - REACH, 0.05)) * 0.5;
	vec2 out_ = abs(vec2(at.x, at.y - half_.y)) - half_ + 0.5;
	float edge = length(max(out_, 0.0)) + min(max(out_.x, out_.y), 0.0) - 0.5;
	return (wander.x - 0.42) * 1.1 + (wander.y - 0.5) * 1.2 * smoothstep(half_.y, half_.y * 2.0, at.y) - edge;
}

float ripples(vec2 at) { return cloudy(vec3(at.x * 2.2, at.y * 1.3 - flow * 0.55, flow * 0.25)).w; }

void surface(Point p, inout Surface s) {
	vec2 at = vec2(p.local.x * strip_w, (p.local.z + 0.5) * strip_len);
	float inside = depth(at);
	if (inside <= 0.0) discard;
	float far = smoothstep(0.0, 0.4, inside), rim = smoothstep(0.13, 0.05, inside) * smoothstep(0.0, 0.04, inside);
	float wave = ripples(at), light = smoothstep(0.57, 0.64, wave) * smoothstep(0.72, 0.64, wave);
	s.albedo = mix(thin, deep * 1.6, far) * (0.75 + 0.6 * wave);
	s.emission = shine * (light * far * (0.03 + 0.3 * shine_amount) + rim * 0.08);
	s.alpha = smoothstep(0.0, 0.05, inside) * opacity * mix(0.8, 0.92, far);
}
