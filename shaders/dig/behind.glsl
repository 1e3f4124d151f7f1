// What is seen where no rock stands before it: the wall that tunnels leave behind them, water and lava.
#define COARSE
#include "tiles"
#include "quiver"
uniform vec3 wall_a = vec3(0.4);  // the strata's tints
uniform vec3 wall_b = vec3(0.4);
uniform vec2 worn = vec2(1.0);    // how smooth the drill leaves their walls
uniform vec2 cam = vec2(0.0);
uniform vec2 fallen = vec2(0.0);  // water and lava: how far they are on their way down to the next tile
uniform bool flows = false;       // some of it is on its way
uniform bool aside = false;       // some of it came from a tile beside it
uniform sampler2D light = black;  // water and lava shine two tiles far

// What tunnels leave behind them: the same rock, farther away, shaded by what is before it and mostly so smooth from the
// drill that nobody takes a room for its walls. It moves a little slower.
vec3 wall(vec2 at, float shade) {
	vec2 behind = at - cam / tile * 0.06;
	float lower = two_layers ? below(at, fill(GRAIN, at, 3.0)) : 0.0;
	float plain = mix(worn.x, worn.y, lower), soft = tiny + 9.5 + 2.5 * plain;
	vec3 tint = mix(wall_a, wall_b, lower), stone = textureLod(la0, behind / 4.8, soft).rgb;
	if (lower > 0.0) stone = mix(stone, textureLod(lb0, behind / 4.8, soft).rgb, lower);
	tint = max(vec3(0.0), mix(vec3(dot(tint, vec3(0.3333))), tint, 2.0));
	float relief = dot(stone, vec3(0.3, 0.59, 0.11)), grooves = fill(WALL, behind, 3.0).g;
	vec3 seen = mix(stone * 0.5, tint * (0.35 + 1.1 * relief), 0.35 + 0.25 * plain) * (0.16 + 1.1 * grooves);
	return seen * (1.0 - 0.8 * smoothstep(0.02, 0.6, shade));
}

// The distance to two shapes that run into each other where they come close (a smooth minimum).
float joined(float a, float b) {
	float near = max(0.0, 0.24 - abs(a - b)) / 0.24;
	return min(a, b) - near * near * 0.06;
}

// How far a point is from water or lava that rests (x) and that falls (y), in tiles, negative within; z: whether it is lava.
vec3 far;
float surface;  // where a pool's surface lies, down from its tile's middle

void join(float near, bool hot, inout float others) {
	if (near < min(far.x, far.y)) far.z = float(hot);
	others = joined(others, near);
}

// Joins a tile of water or lava to the others. `here` is what it is, `over` what lies above it.
void add(vec2 at, ivec2 tile_at, int over, int here) {
	int what = here | FALLS;
	bool hot = what == (LAVA | FALLS), below_same = what == (over | FALLS);
	if (!hot && what != (WATER | FALLS)) return;
	vec2 from = at - vec2(tile_at) - 0.5;
	float way = hot ? fallen.y : fallen.x;
	if (aside) {
		int side = int(texelFetch(map, tile_at, 0).a * 255.0 + 0.5);  // 1: from the left, 2: from the right
		from.x += (1.0 - way) * (float(side == 1) - float(side == 2));
	}
	if (here > FALLS) {
		// A drop with a tail: those that follow each other make a stream. What is still on its way from the side doesn't yet.
		if (aside && below_same) below_same = texelFetch(map, tile_at - ivec2(0, 1), 0).a == 0.0;
		float top = below_same ? -0.7 : way - 1.5, bottom = way + 0.5, along = clamp((from.y - top) / (bottom - top), 0.0, 1.0);
		float thick = below_same ? 0.26 : 0.02 + 0.26 * along * along;
		from.x += 0.04 * sin(at.y * 3.0 - frame.time * (hot ? 1.0 : 9.0));
		from.y -= clamp(from.y, top + thick, bottom - thick);
		join(length(from) - thick, hot, far.y);
		return;
	}
	float top = -0.7;
	if (!below_same) {
		bool right = from.x > 0.0;
		ivec4 beside = meeting(tile_at + ivec2(right, 0));
		top = surface;
		if ((right ? beside.w : beside.z) == OPEN) top += 0.7 * smoothstep(0.0, 0.6, abs(from.x));  // toward the air it slopes away
	}
	join(rounded_box(from - vec2(0.0, 0.5 * (top + 0.7)), vec2(0.64, 0.5 * (0.7 - top)), 0.3), hot, far.x);
}

// Whether water or lava may be seen here. What falls reaches farther than what rests.
bool near_fluid(vec2 at, Four f) {
	if (aside) return textureLod(light, at / claim, 0.0).rg != vec2(0.0);
	if (any(notEqual(ivec4(FLUID) >> f.kinds & 1, ivec4(0)))) return true;
	return flows && any(greaterThan(meeting(ivec2(f.first + 0.5) + ivec2(0, f.share.y < 0.5 ? -1 : 1)), ivec4(FALLS)));
}

void flowing(vec2 at, Four f) {
	far = vec3(9.0, 9.0, 0.0);
	if (!near_fluid(at, f)) return;
	if (f.kinds == f.kinds.xxxx && (f.kinds.x == WATER || f.kinds.x == LAVA) && !aside) {  // amid a pool
		far = vec3(-0.3, 9.0, float(f.kinds.x == LAVA));
		return;
	}
	surface = -0.3 + 0.025 * sin(at.x * 5.0 + frame.time * 2.2) + 0.015 * sin(at.x * 11.0 - frame.time * 3.0);
	ivec2 first = ivec2(f.first + 0.5) - 1;
	first.x -= int(aside);
	for (int pair = int(aside); pair >= 0; --pair, first.x += 2) {
		ivec4 above = meeting(first + ivec2(1, -1)), amid = meeting(first + 1);
		add(at, first, above.z, amid.x);
		add(at, first + ivec2(1, 0), above.w, amid.y);
		add(at, first + ivec2(0, 1), amid.x, amid.z);
		add(at, first + 1, amid.y, amid.w);
		if (!flows) continue;
		// Drops come from farther away, and their tails reach up.
		bool drops = f.share.y < 0.5;
		ivec2 over = drops ? above.xy : amid.zw, here = drops ? above.zw : meeting(first + ivec2(1, 3)).xy;
		if (max(here.x, here.y) < FALLS) continue;
		ivec2 row = first + ivec2(0, drops ? -1 : 2);
		add(at, row, over.x, here.x);
		add(at, row + ivec2(1, 0), over.y, here.y);
	}
}

vec3 lava(vec2 at, float skin, float falls) {
	float t = frame.time;
	vec3 glow = fill(place(LAVA), at + vec2(0.06 * t, 0.05 * sin(t * 0.4 + at.x) - 0.25 * t * step(0.5, falls)), 3.0);
	glow *= vec3(1.0, 0.86, 0.7) * (0.95 + 0.12 * sin(t * 1.3 + at.x * 1.9 + at.y * 1.3));
	return mix(glow, vec3(1.0, 0.36, 0.04), 0.8 * skin);
}
vec3 water(vec2 at, float skin, float falls, vec3 behind) {
	float t = frame.time;
	vec3 net = fill(place(WATER), at + vec2(0.05 * sin(t * 0.7 + at.y), 0.04 * t), 3.0);
	if (falls > 0.0) net = mix(net, fill(place(WATER), at * vec2(1.7, 0.4) - vec2(0.0, 1.6 * t), 3.0) * 1.5, falls);
	return mix(behind, behind * vec3(0.35, 0.75, 0.8) + net * 0.42 + vec3(0.35, 0.5, 0.5) * skin * (1.0 - 0.4 * falls), 0.94);
}

void paint(Spot p, inout vec4 color) {
	const float HIDES = 0.85;  // so much rock hides all this, however rough its edge is
	vec2 at = p.own / tile;
	at.x += quiver(at);
	Four f = around(at);
	vec2 sharp = steep(f);
	color = vec4(0.0);
	if (dot(weights(sharp), f.rock) > HIDES && !at_rig(at)) return;
	tiny = log2(0.5 * p.pixel / tile);  // pictures are read as sharp as at the page's full size
	vec3 seen = vec3(0.0);
	flowing(at, f);
	float within = joined(far.x, far.y), edge = 0.02 + 0.004 * p.pixel, there = smoothstep(edge, -edge, within);
	if (there < 1.0 || far.z < 0.5) {
		float under_rock = 4.0 * f.share.y * (1.0 - f.share.y) * mix(f.rock.x - f.rock.z, f.rock.y - f.rock.w, sharp.x);
		seen = wall(at, dot(weights(f.share), f.rock) + 0.3 * max(0.0, under_rock));
	}
	if (there > 0.0) {
		float skin = smoothstep(-0.14, 0.0, within), falls = smoothstep(-0.12, 0.12, far.x - far.y);
		seen = mix(seen, far.z > 0.5 ? lava(at, skin, falls) : water(at, skin, falls, seen), there);
	}
	color = vec4(graded(seen), max(there, smoothstep(0.0, 0.06, at.y)));
}
