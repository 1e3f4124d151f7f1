// What is seen where no rock stands before it: the wall that tunnels leave behind them, water and lava.
#define COARSE
#include "tiles"
#include "quiver"
uniform vec3 wall_a = vec3(0.4);  // the strata's tints
uniform vec3 wall_b = vec3(0.4);
uniform vec2 cam = vec2(0.0);
uniform vec2 fallen = vec2(0.0);  // water and lava: how far they are on their way down to the next tile
uniform bool aside = false;       // some of it came from a tile beside it

int kind(ivec2 at) {
	if (at.y < 0) return SKY;
	if (at.x < 0 || at.x >= int(claim.x) || at.y >= int(claim.y)) return FLOOR;
	int k = int(texelFetch(map, at, 0).r * 255.0 + 0.5);
	return k == HOLLOW ? ROCK : k;
}

// What tunnels leave behind them: the same rock, farther away, smoothed by the drill and shaded by what is before it. It
// moves a little slower.
vec3 wall(vec2 at, int stratum, float lower, float shade) {
	vec2 behind = at - cam / tile * 0.06;
	vec3 tint = mix(wall_a, wall_b, lower), stone = rock(behind * 1.25, stratum, lower, log2(1.5));
	tint = max(vec3(0.0), mix(vec3(dot(tint, vec3(0.3333))), tint, 2.0));
	float relief = dot(stone, vec3(0.3, 0.59, 0.11)), grooves = fill(WALL, behind, 3.0).g;
	vec3 seen = mix(stone * 0.5, tint * (0.35 + 1.1 * relief), 0.6) * (0.2 + 1.4 * grooves);
	return seen * (1.0 - 0.8 * smoothstep(0.02, 0.6, shade));
}

// Two shapes that run into each other where they come close.
float joined(float a, float b) {
	float near = max(0.0, 0.24 - abs(a - b)) / 0.24;
	return min(a, b) - near * near * 0.06;
}

// How far a point is from what rests (x) and from what falls (y), in tiles, negative within; z: whether it is lava.
vec3 flowing(vec2 at, Four f) {
	vec3 far = vec3(9.0, 9.0, 0.0);
	if (!any(equal(f.kinds, ivec4(WATER))) && !any(equal(f.kinds, ivec4(LAVA)))) return far;
	ivec2 low = ivec2(floor(f.first)) + ivec2(0, 2);
	bool rests = kind(low) != OPEN && kind(low + ivec2(1, 0)) != OPEN;
	if (f.kinds == f.kinds.xxxx && rests && !aside) return vec3(-0.3, 9.0, float(f.kinds.x == LAVA));  // amid a pool
	ivec2 corner = ivec2(floor(vec2(at.x - 0.5, at.y)));
	int more = int(aside);
	for (int x = -more; x < 2 + more; ++x) {
		ivec2 tile_at = corner + ivec2(x, -1);
		int over = kind(tile_at - ivec2(0, 1)), here = kind(tile_at);
		for (int y = 0; y < 3; ++y, ++tile_at.y) {
			int under = kind(tile_at + ivec2(0, 1));
			if (here == WATER || here == LAVA) {
				vec2 from = at - vec2(tile_at) - 0.5;
				float way = here == LAVA ? fallen.y : fallen.x;
				if (aside) {
					int side = int(texelFetch(map, tile_at, 0).a * 255.0 + 0.5);  // 1: from the left, 2: from the right
					from.x += (1.0 - way) * (float(side == 1) - float(side == 2));
				}
				if (under == OPEN) {
					// A drop with a tail: those that follow each other make a stream.
					float top = over == here ? -0.7 : way - 1.5, bottom = way + 0.5, along = clamp((from.y - top) / (bottom - top), 0.0, 1.0);
					float thick = over == here ? 0.2 : mix(0.1, 0.2, along);
					from.x += 0.04 * sin(at.y * 3.0 - frame.time * (here == LAVA ? 1.0 : 9.0));
					from.y -= clamp(from.y, top + thick, bottom - thick);
					far.y = joined(far.y, length(from) - thick);
				} else {
					float wave = 0.025 * sin(at.x * 5.0 + frame.time * 2.2) + 0.015 * sin(at.x * 11.0 - frame.time * 3.0);
					float top = over == here ? -0.7 : -0.3 + wave;
					// Toward the air beside it, its surface slopes away.
					if (over != here && kind(tile_at + ivec2(1, 0)) == OPEN) top += 0.7 * smoothstep(-0.3, 0.7, from.x);
					if (over != here && kind(tile_at - ivec2(1, 0)) == OPEN) top += 0.7 * smoothstep(0.3, -0.7, from.x);
					far.x = joined(far.x, rounded_box(from - vec2(0.0, 0.5 * (top + 0.7)), vec2(0.64, 0.5 * (0.7 - top)), 0.3));
				}
				far.z = float(here == LAVA);
			}
			over = here;
			here = under;
		}
	}
	return far;
}

// Over what is behind; alpha tells how much of it is there.
vec4 fluid(vec3 far, vec2 at, vec3 behind, float dice, float pixel) {
	float within = joined(far.x, far.y), edge = 0.02 + 0.004 * pixel;
	if (within > edge) return vec4(behind, 0.0);
	float there = smoothstep(edge, -edge, within), skin = smoothstep(-0.14, 0.0, within), t = frame.time;
	float falls = smoothstep(-0.12, 0.12, far.x - far.y);
	if (far.z > 0.5) {
		vec3 glow = fill(place(LAVA), at + vec2(0.06 * t, 0.05 * sin(t * 0.4 + at.x) - 0.25 * t * step(0.5, falls)), 3.0);
		glow *= vec3(1.0, 0.86, 0.7) * (0.95 + 0.12 * sin(t * 1.3 + dice * 9.0));
		return vec4(mix(behind, mix(glow, vec3(1.0, 0.36, 0.04), 0.8 * skin), there), there);
	}
	vec3 net = fill(place(WATER), at + vec2(0.05 * sin(t * 0.7 + at.y), 0.04 * t), 3.0);
	if (falls > 0.0) net = mix(net, fill(place(WATER), at * vec2(1.7, 0.4) - vec2(0.0, 1.6 * t), 3.0) * 1.5, falls);
	vec3 deep = behind * vec3(0.35, 0.75, 0.8) + net * 0.42 + vec3(0.35, 0.5, 0.5) * skin * (1.0 - 0.4 * falls);
	return vec4(mix(behind, deep, there * 0.94), there);
}

void paint(Spot p, inout vec4 color) {
	const float HIDES = 0.85;  // so much rock, whatever its edge looks like
	tiny = log2(p.pixel / tile);
	vec2 at = p.own / tile;
	at += quiver(at);
	Four f = around(at);
	vec2 sharp = steep(f);
	color = vec4(0.0);
	if (dot(weights(sharp), f.rock) > HIDES && !at_rig(at)) return;
	vec3 grain = fill(GRAIN, at, 3.0);
	float under_rock = 4.0 * f.share.y * (1.0 - f.share.y) * mix(f.rock.x - f.rock.z, f.rock.y - f.rock.w, sharp.x);
	float shade = dot(weights(f.share), f.rock) + 0.3 * max(0.0, under_rock);
	color = fluid(flowing(at, f), at, wall(at, cell_at(at).g, below(at, grain), shade), grain.r, p.pixel);
	color = vec4(graded(color.rgb), max(color.a, smoothstep(0.0, 0.06, at.y + (grain.g - 0.5) * 0.04)));
}
