// The dark over the ground, and what lives off it: the lamp's cone, which runs far along tunnels and soon ends in rock;
// the glow of lava, crystals and lamps, seen around corners before the thing itself; glints of ore where the light ends.
#define COARSE
uniform sampler2D map = black;    // green: a tile's stratum, blue: its find
uniform sampler2D light = black;  // red: warm, green: cool; blue and alpha: what of them reaches around corners
uniform sampler2D rock = white;   // how solid it is; smooth
uniform sampler2D finds = image;
uniform float tile = 135.0;
uniform vec2 claim = vec2(30.0, 1202.0);
uniform vec2 screen = vec2(1080.0, 2400.0);
uniform vec2 cam = vec2(0.0);
uniform vec2 rig = vec2(540.0, 1200.0);  // on the screen
uniform vec2 aim = vec2(1.0, 0.0);
uniform float dark = 0.5;
uniform vec3 tint = vec3(0.02);
uniform float surface_y = 0.0;  // on the screen; from here the dark grows for so many pixels
uniform float ramp = 1215.0;
uniform float lamp = 400.0;     // its reach
uniform float glow = 256.0;     // what the rig lights around itself
uniform float eaten = 0.0;      // how much of the lamp dimmers have
uniform float flood = 0.0;

#include "noise"

const int SLATE = 3;  // from this stratum on the dark hides all ore; above it some shows through, in the topsoil most
const vec3 WARM = vec3(1.0, 0.42, 0.1), COOL = vec3(0.3, 0.72, 1.0), BULB = vec3(1.0, 0.84, 0.58);

// What is left of the lamp's light on its way here, through air and rock; both ways are in tiles.
float passes(vec2 uv, vec2 from_lamp, float far) {
	const int STEPS = 4;
	vec2 stride = from_lamp / (claim * float(STEPS)), at = uv - 0.5 * stride;
	float thick = 0.0;
	for (int i = 0; i < STEPS; ++i, at -= stride) thick += clamp(2.5 * textureLod(rock, at, 0.0).r - 0.875, 0.0, 1.0);
	return exp(-0.2 / float(STEPS) * thick * far);
}

// A tile's find, 0 for none, and its stratum.
ivec2 find_at(vec2 at) {
	if (any(lessThan(at, vec2(0.0))) || any(greaterThanEqual(at, claim))) return ivec2(0);
	return ivec2(texelFetch(map, ivec2(at), 0).bg * 255.0 + 0.5) & 127;
}
vec2 icon_of(int find) { return vec2((find - 1) & 7, (find - 1) >> 3); }

// How much of a find is there.
float ore(int find, vec2 at) {
	vec2 in_it = clamp((fract(at) - 0.5) / 0.92 + 0.5, 0.01, 0.99);
	return smoothstep(0.5, 0.95, textureLod(finds, (icon_of(find) + in_it) / 8.0, 2.0).a);
}

// Nearly exp(-x), for a fraction of its price.
float fading(float x) {
	float left = max(0.0, 1.0 - 0.25 * x);
	return left * left * left * left;
}

// Sparks on ore, where the light just reaches it: one at a time in each third of a tile.
vec3 glints(int find, vec2 at) {
	vec2 in_it = fract(at);
	float third = clamp(floor(in_it.x * 3.75 - 0.375), 0.0, 2.0), own = fract(hash(floor(at)) + 0.618 * third);
	float beat = frame.time * (0.35 + 0.3 * own) + own * 9.0, pulse = fract(beat) - 0.5;
	vec2 spot = vec2(0.153 + 0.267 * third, 0.2) + vec2(0.16, 0.6) * fract(own * vec2(53.1, 91.7) + floor(beat) * vec2(0.618, 0.755));
	vec2 d = abs(in_it - spot);
	if (d.x + d.y > 0.154) return vec3(0.0);  // it shines no farther
	vec4 ore = textureLod(finds, (icon_of(find) + spot) / 8.0, 3.0);
	float star = fading(70.0 * length(d)) + 0.7 * fading(26.0 * d.x + 190.0 * d.y) + 0.7 * fading(26.0 * d.y + 190.0 * d.x);
	return (0.55 + 0.6 * ore.rgb) * (smoothstep(0.5, 0.9, ore.a) * star * fading(30.0 * pulse * pulse));
}

struct Lamp {
	float bright;  // what it makes of a point
	float beam;    // how much of its light hangs in the air there
};

Lamp lamp_at(vec2 away, vec2 uv) {
	float far = length(away), reach = lamp;
	if (eaten > 0.0) reach *= 1.0 - 0.12 * eaten * noise(vec2(frame.time * 9.0, 0.0));
	vec2 behind = away + aim * 0.4 * glow;  // the cone begins behind the rig, as wide as that
	float reaches = far / reach, ahead = dot(behind, aim), along = ahead * inversesqrt(dot(behind, behind) + 1.0);
	float cone = along > 0.8 ? smoothstep(0.8, 0.97, along) * smoothstep(1.85, 0.55, reaches) : 0.0;
	float most = max(0.52 * smoothstep(1.0, 0.3, reaches), cone);
	float through = most > 0.004 ? passes(uv, away / tile, far / tile) : 0.0, own = fading(far * far / (glow * glow * 0.45));
	float beam = cone > 0.0 ? through * cone * smoothstep(0.5, 1.2, ahead / glow) * (1.0 - 0.6 * eaten) : 0.0;
	return Lamp(max(1.3 * most * through, 0.95 * own), beam);
}

void paint(Spot p, inout vec4 color) {
	vec2 at = p.uv * screen, ground = (cam + at) / tile, uv = ground / claim;
	float night = dark * smoothstep(0.0, 1.0, (at.y - surface_y) / ramp);
	if (night <= 0.001) {
		color = vec4(0.0);
		return;
	}
	Lamp lit = lamp_at(at - rig, uv);
	vec4 lights = textureLod(light, uv, 0.0);
	vec3 glowing = vec3(0.0);
	if (lights.r + lights.g + lights.b + lights.a > 0.0) {
		lights.rb *= 0.94 + 0.06 * sin(frame.time * 3.7 + ground.x * 0.9);
		glowing = WARM * (0.1 * lights.r + 0.3 * lights.b) + COOL * (0.05 * lights.g + 0.1 * lights.a);
	}
	if (lit.beam > 0.0) glowing += BULB * lit.beam * clamp(0.45 - 0.5 * textureLod(rock, uv, 0.0).r, 0.1, 0.3);

	float bright = clamp(lit.bright + dot(lights.rg, vec2(0.95, 0.5)), 0.0, 1.0), shade = night * (1.0 - bright) * (1.0 - 0.75 * flood);
	ivec2 find = find_at(ground);
	if (find.x != 0) {
		if (find.y < SLATE) shade *= 1.0 - 0.62 * ore(find.x, ground) * (1.0 - float(find.y) / float(SLATE));
		float edge = clamp(min(12.0 * bright - 0.4, 1.6 - 2.4 * bright), 0.0, 1.0);
		if (edge > 0.0) glowing += 1.4 * edge * glints(find.x, ground);
	}
	glowing *= night;

	// The dark has its stratum's colour where some light is left; a little noise (interleaved
	// gradient noise) keeps it from falling into bands.
	float grain = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.0058)) + 0.7 * frame.time));
	vec3 seen = tint * shade * (1.0 + 2.5 * bright) + glowing + (grain - 0.5) / 255.0;
	float alpha = clamp(shade + 0.5 * max(glowing.r, max(glowing.g, glowing.b)), 0.004, 1.0);
	color = vec4(seen / alpha, alpha);
}
