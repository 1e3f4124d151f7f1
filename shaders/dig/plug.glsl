// The flood that lifts the rig out: water falls past from below the screen's top, light breaks in from above, and
// foam boils where the rig rides.
uniform sampler2D falls = clear;
uniform sampler2D rays = clear;
uniform vec2 screen = vec2(1080.0, 2400.0);
uniform vec2 rig = vec2(540.0, 1200.0);  // on the screen
uniform float amount = 0.0;

void paint(Spot p, inout vec4 color) {
	vec2 at = p.uv * screen, away = at - rig;
	float t = frame.time;
	// Two sheets of water at different speeds, upward: it carries the rig.
	vec2 sheet = vec2(at.x / 700.0, at.y / 1100.0);
	float sway = 0.03 * sin(at.y / 180.0 + t * 3.0);
	vec4 near = texture(falls, sheet + vec2(sway, t * 0.9));
	vec4 far = texture(falls, sheet * 0.6 + vec2(0.37 - sway, t * 0.45));
	vec3 water = mix(vec3(0.04, 0.26, 0.4), vec3(0.5, 0.85, 0.95), 0.45 * far.r + 0.55 * near.r);
	float column = exp(-away.x * away.x / (screen.x * screen.x * 0.1));
	// The rig rides on it like a duck: one sees it through the spray.
	float level = 70.0 + 16.0 * sin(at.x / 90.0 + t * 5.0) + 10.0 * sin(at.x / 37.0 - t * 7.0);
	float below = smoothstep(-6.0, 90.0, away.y - level), crest = exp(-abs(away.y - level - 10.0) / 22.0) * smoothstep(0.15, 0.6, near.r);
	float thick = amount * mix(0.1 + 0.28 * near.r * column * smoothstep(120.0, 360.0, length(away)), 0.6 + 0.35 * near.r, below);
	float foam = amount * (crest + 0.8 * below * exp(-(away.y - level) / 120.0) * smoothstep(0.5, 0.85, near.r + 0.25 * far.r));
	// Daylight from the shaft's mouth.
	float turn = 0.04 * sin(t * 0.7);
	vec2 beam = mat2(cos(turn), -sin(turn), sin(turn), cos(turn)) * (p.uv - vec2(0.5, 0.0)) + vec2(0.5, 0.0);
	float light = texture(rays, clamp(beam, 0.0, 1.0)).r * amount;
	vec3 seen = water * thick + vec3(1.0) * foam + vec3(1.0, 0.93, 0.75) * light * 0.6;
	float alpha = clamp(thick + foam + light * 0.6, 0.0, 1.0);
	color = vec4(seen / max(alpha, 0.001), alpha) * p.color;
}
