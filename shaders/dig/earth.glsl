// The claim's tiles in one piece. The map tells what each of them is; nothing here has an edge of its own: between the
// middles of four tiles rock turns into air, so that tunnels come out round and rough, as they were dug.
uniform sampler2D map = black;  // red: what it is, green: its stratum, blue: its find
uniform sampler2D corners = black;  // what the four tiles are that meet in each corner
uniform sampler2D light = black;    // there is some wherever water or lava is near
uniform sampler2D fills = image;
uniform sampler2D finds = image;
uniform float tile = 135.0;
uniform vec2 claim = vec2(30.0, 1202.0);
// The rock of the upper and the lower stratum on the screen, in two pictures each, and the first row of the lower one in
// each column.
uniform sampler2D la0 = grey;
uniform sampler2D la1 = grey;
uniform sampler2D lb0 = grey;
uniform sampler2D lb1 = grey;
uniform vec3 wall_a = vec3(0.4);
uniform vec3 wall_b = vec3(0.4);
uniform bool two_layers = false;
uniform float bound[32];
uniform vec4 grade = vec4(1.0, 1.0, 1.0, 0.0);
uniform vec2 cam = vec2(0.0);
uniform float heat = 0.0;
uniform vec2 fallen = vec2(0.0);  // water and lava: how far they are on their way down to the next tile
uniform bool aside = false;         // some of it came from a tile beside it
uniform vec2 rig = vec2(0.0, -9.0);  // the middle of its underside, in tiles

const int BASEMENT = 11;  // the last stratum
const int OPEN = 0, ROCK = 1, GRANITE = 2, GRAVEL = 3, LAVA = 4, FLOOR = 5, WATER = 6, TIMBER = 7, CRYSTAL = 8, BONE = 9;
const int CACHE = 10, PLUG = 11, HOLLOW = 12, HOLLOW_LIT = 13, SKY = 14;

int kind(ivec2 at) {
	if (at.y < 0) return SKY;
	if (at.x < 0 || at.x >= int(claim.x) || at.y >= int(claim.y)) return FLOOR;
	int k = int(texelFetch(map, at, 0).r * 255.0 + 0.5);
	return k == HOLLOW ? ROCK : k;
}
// What people made keeps its corners.
bool straight(int k) { return k == TIMBER || k == PLUG || k == CACHE; }
bool solid(int k) { return k != OPEN && k != WATER && k != LAVA && k != SKY; }

// Where each fill lies in its sheet, by kind.
vec2 place(int k) {
	if (k == GRANITE) return vec2(0.0, 0.0);
	if (k == GRAVEL) return vec2(1.0, 0.0);
	if (k == LAVA) return vec2(2.0, 0.0);
	if (k == WATER) return vec2(3.0, 0.0);
	if (k == TIMBER) return vec2(0.0, 1.0);
	if (k == CRYSTAL) return vec2(1.0, 1.0);
	if (k == BONE) return vec2(2.0, 1.0);
	if (k == FLOOR) return vec2(3.0, 1.0);
	if (k == HOLLOW_LIT) return vec2(0.0, 2.0);
	if (k == CACHE) return vec2(1.0, 2.0);
	return vec2(3.0, 2.0);
}
const vec2 WALL = vec2(0.0, 3.0), GRAIN = vec2(1.0, 3.0);

// A fill, `span` tiles wide (three is its own size), without a seam.
vec3 fill(vec2 where, vec2 at, float span, float pixel) {
	vec2 in_it = fract(at / span) * 510.0 + 1.0;
	return textureLod(fills, (where * 512.0 + in_it) / 2048.0, log2(512.0 * pixel / (span * tile))).rgb;
}

vec3 either(sampler2D even, sampler2D odd, vec2 uv, float lod, float face) {
	vec3 one = vec3(0.0), other = vec3(0.0);
	if (face < 1.0) one = textureLod(even, uv, lod).rgb;
	if (face > 0.0) other = textureLod(odd, uv, lod).rgb;
	return mix(one, other, face);
}
// Six tiles by six in each picture; one goes over into the other in patches, so that nothing is seen twice. The
// basement's pipes run on, though: there they lie one above the other.
vec3 rock(vec2 at, int stratum, float lower, float pixel) {
	vec2 uv = at / 6.0;
	float face = stratum == BASEMENT ? mod(floor(uv.y), 2.0) : smoothstep(0.47, 0.53, fill(GRAIN, at + 3.7, 23.0, pixel).r);
	float lod = log2(1024.0 * pixel / (6.0 * tile));
	vec3 above = vec3(0.0), under = vec3(0.0);
	if (lower < 1.0) above = either(la0, la1, uv, lod, face);
	if (lower > 0.0) under = either(lb0, lb1, uv, lod, face);
	return mix(above, under, lower);
}

// How far into the lower stratum, 0 to 1, over a rough border.
float below(vec2 at, vec3 grain) {
	if (!two_layers) return 0.0;
	float column = clamp(at.x - 0.5, 0.0, 28.99), share = fract(column);
	float row = mix(bound[int(column)], bound[int(column) + 1], share * share * (3.0 - 2.0 * share));
	return smoothstep(-0.16, 0.16, at.y - row + (grain.r - 0.5) * 0.9);
}

// The four tiles whose middles lie around a point: two above, two below.
struct Four {
	ivec4 kinds;
	vec4 rock;   // 1 for what is solid
	vec2 first;  // where the first one's middle is
	vec2 share;  // of the way from there to the others
};

Four around(vec2 at) {
	Four f;
	f.first = floor(at - 0.5) + 0.5;
	f.share = at - f.first;
	ivec2 corner = clamp(ivec2(f.first + 0.5), ivec2(-1), ivec2(claim) + 1) + 1;
	f.kinds = ivec4(texelFetch(corners, corner, 0) * 255.0 + 0.5);
	for (int i = 0; i < 4; ++i) f.rock[i] = float(solid(f.kinds[i]));
	return f;
}
int kind_among(Four f, vec2 at) {
	ivec2 which = ivec2(greaterThanEqual(at, f.first + 0.5));
	return f.kinds[which.x + 2 * which.y];
}
vec4 are(Four f, int k) { return vec4(equal(f.kinds, ivec4(k))); }
vec4 weights(vec2 s) { return vec4((1.0 - s.x) * (1.0 - s.y), s.x * (1.0 - s.y), (1.0 - s.x) * s.y, s.x * s.y); }

// What tunnels leave behind them: the same rock, farther away, smoothed by the drill and shaded by what is before it. It
// moves a little slower.
vec3 wall(vec2 at, int stratum, float lower, float shade, float pixel) {
	vec2 behind = at - cam / tile * 0.06;
	vec3 tint = mix(wall_a, wall_b, lower), stone = rock(behind * 1.25, stratum, lower, pixel * 3.0);
	tint = max(vec3(0.0), mix(vec3(dot(tint, vec3(0.3333))), tint, 2.0));
	float relief = dot(stone, vec3(0.3, 0.59, 0.11)), grooves = fill(WALL, behind, 3.0, pixel).g;
	vec3 seen = mix(stone * 0.5, tint * (0.35 + 1.1 * relief), 0.6) * (0.2 + 1.4 * grooves);
	return seen * (1.0 - 0.8 * smoothstep(0.02, 0.6, shade));
}

float rounded_box(vec2 from_middle, vec2 half_size, float radius) {
	vec2 beyond = abs(from_middle) - half_size + radius;
	return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
}
// Two shapes that run into each other where they come close.
float joined(float a, float b) {
	float near = max(0.0, 0.24 - abs(a - b)) / 0.24;
	return min(a, b) - near * near * 0.06;
}

// How far a point is from what rests (x) and from what falls (y), in tiles, negative within; z: whether it is lava.
vec3 flowing(vec2 at) {
	vec3 far = vec3(9.0, 9.0, 0.0);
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
vec4 fluid(vec2 at, vec3 behind, float dice, float pixel) {
	if (texelFetch(light, clamp(ivec2(floor(at)), ivec2(0), ivec2(claim) - 1), 0).rg == vec2(0.0)) return vec4(behind, 0.0);
	vec3 far = flowing(at);
	float within = joined(far.x, far.y), edge = 0.02 + 0.004 * pixel;
	if (within > edge) return vec4(behind, 0.0);
	float there = smoothstep(edge, -edge, within), skin = smoothstep(-0.14, 0.0, within), t = frame.time;
	float falls = smoothstep(-0.12, 0.12, far.x - far.y);
	if (far.z > 0.5) {
		vec3 glow = fill(place(LAVA), at + vec2(0.06 * t, 0.05 * sin(t * 0.4 + at.x) - 0.25 * t * step(0.5, falls)), 3.0, pixel);
		glow *= vec3(1.0, 0.86, 0.7) * (0.95 + 0.12 * sin(t * 1.3 + dice * 9.0));
		return vec4(mix(behind, mix(glow, vec3(1.0, 0.36, 0.04), 0.8 * skin), there), there);
	}
	vec3 net = fill(place(WATER), at + vec2(0.05 * sin(t * 0.7 + at.y), 0.04 * t), 3.0, pixel);
	if (falls > 0.0) net = mix(net, fill(place(WATER), at * vec2(1.7, 0.4) - vec2(0.0, 1.6 * t), 3.0, pixel) * 1.5, falls);
	vec3 deep = behind * vec3(0.35, 0.75, 0.8) + net * 0.42 + vec3(0.35, 0.5, 0.5) * skin * (1.0 - 0.4 * falls);
	return vec4(mix(behind, deep, there * 0.94), there);
}

// What lies in a tile's middle, in a hollow of its own.
vec3 with_find(vec3 front, int find, vec2 at, float pixel) {
	vec2 cell = floor(at), in_it = (fract(at) - 0.5) / 0.92 + 0.5;
	int icon = (find & 127) - 1;
	if (icon < 0) return front;
	vec2 corner = vec2(icon & 7, icon >> 3);
	float lod = log2(256.0 * pixel / (0.92 * tile));
	vec4 ore = textureLod(finds, (corner + clamp(in_it, 0.005, 0.995)) / 8.0, lod);
	float shade = textureLod(finds, (corner + clamp(in_it - vec2(0.03, 0.05), 0.005, 0.995)) / 8.0, lod + 2.5).a;
	front *= 1.0 - 0.4 * smoothstep(0.5, 0.2, length(fract(at) - 0.5));
	front = mix(front, front * 0.3, shade) * (1.0 - ore.a) + ore.rgb * 1.12;
	if (find > 127) {  // a flawless one
		float twinkle = pow(max(0.0, sin(frame.time * 3.0 + dot(cell, vec2(1.7, 2.9)))), 12.0);
		front += ore.a * (0.12 + 0.6 * twinkle) * vec3(0.9, 1.0, 1.0) * smoothstep(0.55, 0.95, max(ore.r, max(ore.g, ore.b)));
	}
	return front;
}

// The stratum's rock, and in it other stuff as lumps that grow together.
vec3 ground(Four f, vec4 near, vec2 at, vec2 rough, int stratum, float lower, float edge, float pixel) {
	vec3 front = rock(at, stratum, lower, pixel);
	int k = kind_among(f, rough);
	if (k == ROCK || !solid(k) || straight(k)) return front;
	float lump = dot(near, max(are(f, k), 1.0 - f.rock));
	front *= 1.0 - 0.55 * smoothstep(0.34, 0.5, lump);
	return mix(front, fill(place(k), at, 3.0, pixel), smoothstep(0.5, 0.5 + edge, lump));
}

void paint(Spot p, inout vec4 color) {
	vec2 at = p.own / tile;
	at += 0.02 * heat * vec2(sin(at.y * 9.0 + frame.time * 3.1), 0.6 * sin(at.x * 7.0 - frame.time * 2.3));
	vec3 grain = fill(GRAIN, at, 3.0, p.pixel), fine = fill(GRAIN, at + 0.37, 1.2, p.pixel);
	vec2 rough = at + (grain.rg - 0.5) * 0.2 + (fine.gr - 0.5) * 0.08;

	Four f = around(rough);
	vec2 sharp = smoothstep(0.06, 0.94, f.share);
	vec4 near = weights(sharp);
	float body = dot(near, f.rock), edge = 0.03 + 0.01 * p.pixel, lower = below(at, grain);
	// The rig is wider than what it digs: rock gives way around it.
	body = min(body, 0.5 + 1.4 * rounded_box(rough - rig + vec2(0.0, 0.52), vec2(0.86, 0.56), 0.4));
	// The way from the rock into the air.
	vec2 outward = vec2(mix(f.rock.x - f.rock.y, f.rock.z - f.rock.w, sharp.y), mix(f.rock.x - f.rock.z, f.rock.y - f.rock.w, sharp.x));
	outward *= 4.0 * f.share * (1.0 - f.share);

	int here = kind_among(f, at);
	ivec4 cell = ivec4(texelFetch(map, clamp(ivec2(floor(at)), ivec2(0), ivec2(claim) - 1), 0) * 255.0 + 0.5);
	bool made = straight(here);
	float front = made ? 1.0 : smoothstep(0.5 - edge, 0.5 + edge, body);
	float cover = smoothstep(0.0, 0.06, at.y + (grain.g - 0.5) * 0.04);
	vec3 seen = vec3(0.0);
	if (front < 1.0) {
		seen = wall(at, cell.g, lower, dot(weights(f.share), f.rock) + 0.3 * max(0.0, outward.y), p.pixel);
		vec4 wet = fluid(at, seen, grain.r, p.pixel);
		seen = wet.rgb;
		cover = max(cover, wet.a);
	}
	if (front > 0.0) {
		vec3 stuff = made ? fill(place(here), at, here == PLUG ? 1.0 : 3.0, p.pixel) : ground(f, near, at, rough, cell.g, lower, edge, p.pixel);
		if (!made) {  // its edge is lit from above, and dark below
			float depth = body - 0.5;
			stuff *= 1.0 + (1.0 - smoothstep(0.02, 0.42, depth)) * clamp(dot(outward, vec2(-0.45, -0.9)), -0.55, 0.75);
			stuff *= 1.0 - 0.5 * smoothstep(0.06, 0.0, depth);
		}
		if (solid(here) && all(greaterThanEqual(at, vec2(0.0))) && all(lessThan(at, claim))) stuff = with_find(stuff, cell.b, at, p.pixel);
		float ember = heat * smoothstep(0.66, 0.95, grain.g) * (0.12 + 0.1 * sin(frame.time * 1.7 + at.x + at.y * 1.3));
		seen = mix(seen, stuff + vec3(0.9, 0.25, 0.03) * ember, front);
		cover = max(cover, front);
	}

	vec3 graded = seen * mix(vec3(1.0), grade.rgb, min(1.0, grade.a * 6.0));
	color = vec4(mix(graded, dot(seen, vec3(0.3, 0.59, 0.11)) * grade.rgb, grade.a), cover) * p.color;
}
