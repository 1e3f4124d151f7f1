// The dark over the ground, and what lives off it: the lamp's cone, which runs far along tunnels and soon ends in rock;
// the glow of lava, crystals and lamps, seen around corners before the thing itself; glints of ore where the light ends.
#define COARSE
uniform sampler2D map = black;    // blue: a tile's find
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

const vec3 WARM = vec3(1.0, 0.42, 0.1), COOL = vec3(0.3, 0.72, 1.0), BULB = vec3(1.0, 0.84, 0.58);

// What is left of the lamp's light on its way here, through air and rock.
float passes(vec2 from, vec2 to, float jitter) {
	const float STRIDE = 0.7;  // tiles
	float far = length(to - from), steps = clamp(ceil(far / STRIDE), 2.0, 6.0), thick = 0.0;
	vec2 stride = (to - from) / (claim * steps), at = from / claim + stride * (0.35 + 0.65 * jitter);
	for (float i = 0.35 + 0.65 * jitter; i < steps; ++i, at += stride) thick += clamp(2.5 * textureLod(rock, at, 0.0).r - 0.875, 0.0, 1.0);
	return exp(-0.2 * thick * far / steps);
}

int find_at(vec2 at) {
	if (any(lessThan(at, vec2(0.0))) || any(greaterThanEqual(at, claim))) return 0;
	return int(texelFetch(map, ivec2(at), 0).b * 255.0 + 0.5) & 127;
}
vec2 icon_of(int find) { return vec2((find - 1) & 7, (find - 1) >> 3); }

// How much of a find is there: it shows through the dark.
float ore(int find, vec2 at) {
	if (find == 0) return 0.0;
	vec2 in_it = clamp((fract(at) - 0.5) / 0.92 + 0.5, 0.01, 0.99);
	return smoothstep(0.5, 0.95, textureLod(finds, (icon_of(find) + in_it) / 8.0, 2.0).a);
}

// Sparks on ore, where the light just reaches it.
vec3 glints(int find, vec2 at) {
	if (find == 0) return vec3(0.0);
	vec2 cell = floor(at), icon = icon_of(find);
	vec3 sum = vec3(0.0);
	for (int i = 0; i < 3; ++i) {
		float own = hash(cell + float(i) * 17.3), beat = frame.time * (0.35 + 0.3 * own) + own * 9.0;
		vec2 spot = 0.2 + 0.6 * vec2(hash(vec2(own, floor(beat))), hash(vec2(floor(beat), own * 3.0)));
		vec4 ore = textureLod(finds, (icon + spot) / 8.0, 3.0);
		vec2 d = abs(fract(at) - spot);
		float star = exp(-70.0 * length(d)) + 0.7 * exp(-26.0 * d.x - 190.0 * d.y) + 0.7 * exp(-26.0 * d.y - 190.0 * d.x);
		sum += (0.55 + 0.6 * ore.rgb) * smoothstep(0.5, 0.9, ore.a) * star * pow(max(sin(fract(beat) * 3.1415927), 0.0), 6.0);
	}
	return sum;
}

struct Lamp {
	float bright;  // what it makes of a point
	float beam;    // how much of its light hangs in the air there
	float far;     // in its reaches
};

Lamp lamp_at(vec2 away, vec2 ground, float grain) {
	float far = length(away), reach = lamp;
	if (eaten > 0.0) reach *= 1.0 - 0.12 * eaten * noise(vec2(frame.time * 9.0, 0.0));
	vec2 behind = away + aim * 0.4 * glow;  // the cone begins behind the rig, as wide as that
	float reaches = far / reach, along = dot(behind, aim) * inversesqrt(dot(behind, behind) + 1.0);
	float cone = smoothstep(0.8, 0.97, along) * smoothstep(1.85, 0.55, reaches);
	float most = max(0.52 * smoothstep(1.0, 0.3, reaches), cone);
	float through = most > 0.004 ? passes((cam + rig) / tile, ground, grain) : 0.0;
	float own = exp(-far * far / (glow * glow * 0.45));
	return Lamp(max(min(1.0, 1.3 * most * through), 0.95 * own), through * cone * smoothstep(0.1, 0.8, dot(away, aim) / glow) * (1.0 - 0.6 * eaten), reaches);
}

void paint(Spot p, inout vec4 color) {
	vec2 at = p.uv * screen, ground = (cam + at) / tile, uv = ground / claim;
	float night = dark * smoothstep(0.0, 1.0, (at.y - surface_y) / ramp);
	if (night <= 0.001) {
		color = vec4(0.0);
		return;
	}
	float grain = hash(at + fract(frame.time) * 61.0);
	Lamp lit = lamp_at(at - rig, ground, grain);
	vec4 lights = textureLod(light, uv, 0.0);
	if (lights.r + lights.b > 0.0) lights.rb *= 0.94 + 0.06 * sin(frame.time * 3.7 + ground.x * 0.9);
	vec2 shine = lights.rg, haze = lights.ba;

	float bright = clamp(lit.bright + dot(shine, vec2(0.95, 0.5)), 0.0, 1.0);
	int find = find_at(ground);
	float shade = night * (1.0 - bright) * (1.0 - 0.75 * flood) * (1.0 - 0.62 * ore(find, ground));
	vec3 glowing = WARM * (0.3 * haze.r + 0.1 * shine.r) + COOL * (0.1 * haze.g + 0.05 * shine.g);
	if (lit.beam > 0.0) glowing += BULB * lit.beam * (0.3 - 0.2 * smoothstep(0.3, 0.7, textureLod(rock, uv, 0.0).r));
	float edge = smoothstep(1.9, 1.0, lit.far) * (1.0 - smoothstep(0.25, 0.7, bright));
	if (edge > 0.0) glowing += 1.4 * edge * glints(find, ground);
	glowing *= night;

	// The dark has its stratum's colour where some light is left; a little noise keeps it from falling into bands.
	vec3 seen = tint * shade * (1.0 + 2.5 * bright) + glowing + (grain - 0.5) / 255.0;
	float alpha = clamp(shade + 0.5 * max(glowing.r, max(glowing.g, glowing.b)), 0.004, 1.0);
	color = vec4(seen / alpha, alpha) * p.color;
}
