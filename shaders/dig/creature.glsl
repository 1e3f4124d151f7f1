// Keeps a painted creature alive: it swims along its own length, breathes, and may fray into smoke.
uniform float pad = 0.1;         // clear room on each side, for it to move in
uniform float phase = 0.0;
uniform float amp = 0.05;        // of the waves, in shares of its height
uniform float waves = 1.0;       // along its body
uniform float stiff_head = 0.0;  // it looks to the right; 1: the head stays still
uniform float breathe = 0.05;
uniform float smoke = 0.0;       // at its edge
uniform vec3 inner = vec3(0.0);  // light from inside
uniform vec3 rim = vec3(0.0);    // and from behind

#include "noise"

vec4 body(vec2 uv, vec2 right, vec2 down) {
	vec2 inside = step(vec2(0.0), uv) * step(uv, vec2(1.0));
	return textureGrad(drawn_picture, uv, right, down) * vec4(vec3(1.0), inside.x * inside.y);
}

void paint(Spot p, inout vec4 color) {
	float room = 1.0 / (1.0 - 2.0 * pad);
	vec2 uv = (p.uv - pad) * room, right = dFdx(p.uv) * room, down = dFdy(p.uv) * room;
	float loose = 1.0 - stiff_head * smoothstep(0.35, 0.85, uv.x);
	uv.y += amp * loose * sin(phase - uv.x * waves * 6.2831853);
	uv.y = 0.5 + (uv.y - 0.5) * (1.0 - breathe * sin(phase * 0.6) * sin(clamp(uv.x, 0.0, 1.0) * 3.1415927));
	if (smoke > 0.0) {
		vec2 drift = vec2(phase * 0.35, phase * 0.16);
		vec2 swirl = vec2(noise(vec3(uv * 5.0 + drift, phase * 0.2)), noise(vec3(uv * 5.0 - drift + 7.0, phase * 0.2))) - 0.5;
		uv += swirl * 0.09 * smoke * (1.0 - 0.75 * smoothstep(0.45, 0.8, uv.x));
	}
	vec4 seen = body(uv, right, down);
	float thick = seen.a * (0.5 + 0.5 * sin(phase * 0.8));
	seen.rgb += inner * thick * seen.rgb;
	float above = body(uv - vec2(-0.012, 0.03), right, down).a;
	seen.rgb += rim * seen.a * clamp(seen.a - above, 0.0, 1.0);
	color = p.color * seen;
}
