// The claim's tiles as the dig's effects read them: what each one is, which four meet around a point, and what they are
// made of. `map` and `corners` are painted by DigMaps (src/dig/view/dig_maps.h).
uniform sampler2D map = black;  // red: what it is, green: its stratum, blue: its find, alpha: where it flowed in from
uniform sampler2D corners = black;  // what the four tiles are that meet in each corner
uniform sampler2D fills = image;
uniform float tile = 135.0;
uniform vec2 claim = vec2(30.0, 1202.0);
// The rock of the upper and the lower stratum on the screen, in two pictures each, and the first row of the lower one in
// each column.
uniform sampler2D la0 = grey;
uniform sampler2D la1 = grey;
uniform sampler2D lb0 = grey;
uniform sampler2D lb1 = grey;
uniform bool two_layers = false;
uniform float bound[32];
uniform vec4 grade = vec4(1.0, 1.0, 1.0, 0.0);

const int BASEMENT = 11;  // the last stratum
// DigMaps::Mat.
const int OPEN = 0, ROCK = 1, GRANITE = 2, GRAVEL = 3, LAVA = 4, FLOOR = 5, WATER = 6, TIMBER = 7, CRYSTAL = 8, BONE = 9;
const int CACHE = 10, PLUG = 11, HOLLOW = 12, HOLLOW_LIT = 13, SKY = 14;
const int FALLS = 16;  // on top of water and lava, in `corners`

// What people made has straight edges; rock is rounded off.
bool straight(int k) { return k == TIMBER || k == PLUG || k == CACHE; }
const int FLUID = (1 << WATER | 1 << LAVA) * (1 + (1 << FALLS)), NOT_SOLID = 1 << OPEN | 1 << SKY | FLUID;
bool solid(int k) { return (NOT_SOLID >> k & 1) == 0; }

// In which column and row of its sheet a kind's fill lies. From the right each hexadecimal digit is the DigArt::Fill of a
// kind (src/dig/art/dig_art.h); b is PLUG, or none.
vec2 place(int k) {
	uint at = (k < 8 ? 0x437210bbu >> 4 * k : 0xbb8bb965u >> 4 * (k - 8)) & 15u;
	return vec2(at & 3u, at >> 2u);
}
const vec2 WALL = vec2(0.0, 3.0), GRAIN = vec2(1.0, 3.0);  // two more of them

float tiny;  // log2 of how much of a tile one pixel covers; the pictures' mipmap levels follow from it

// A fill, `span` tiles wide (three is its own size), without a seam.
vec3 fill(vec2 where, vec2 at, float span) {
	vec2 in_it = fract(at / span) * 510.0 + 1.0;
	return textureLod(fills, (where * 512.0 + in_it) / 2048.0, tiny + log2(512.0 / span)).rgb;
}

vec3 either(sampler2D even, sampler2D odd, vec2 uv, float lod, float face) {
	vec3 one = vec3(0.0), other = vec3(0.0);
	if (face < 1.0) one = textureLod(even, uv, lod).rgb;
	if (face > 0.0) other = textureLod(odd, uv, lod).rgb;
	return mix(one, other, face);
}
// Six tiles by six in each picture; one goes over into the other in patches, so that nothing is seen twice. The
// basement's pipes run on, though: there they lie one above the other.
vec3 rock(vec2 at, int stratum, float lower) {
	vec2 uv = at / 6.0;
	float face = stratum == BASEMENT ? mod(floor(uv.y), 2.0) : smoothstep(0.47, 0.53, fill(GRAIN, at + 3.7, 23.0).r);
	float lod = tiny + log2(1024.0 / 6.0);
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

ivec4 cell_at(vec2 at) { return ivec4(texelFetch(map, clamp(ivec2(floor(at)), ivec2(0), ivec2(claim) - 1), 0) * 255.0 + 0.5); }

// The four tiles whose middles lie around a point: two above, two below.
struct Four {
	ivec4 kinds;
	vec4 rock;   // 1 for what is solid
	vec2 first;  // where the first one's middle is
	vec2 share;  // of the way from there to the others
};

// The kinds of the four tiles that meet in a tile's upper left corner.
ivec4 meeting(ivec2 at) { return ivec4(textureLod(corners, (vec2(at) + 1.5) / (claim + 3.0), 0.0) * 255.0 + 0.5); }

Four around(vec2 at) {
	Four f;
	f.first = floor(at - 0.5) + 0.5;
	f.share = at - f.first;
	f.kinds = meeting(ivec2(f.first + 0.5));
	f.rock = vec4(1 - (ivec4(NOT_SOLID) >> f.kinds & 1));
	return f;
}
// How much each of the four counts.
vec4 weights(vec2 s) { return vec4((1.0 - s.x) * (1.0 - s.y), s.x * (1.0 - s.y), (1.0 - s.x) * s.y, s.x * s.y); }
// `share`, eased: halfway between the tiles' middles rock turns into air.
vec2 steep(Four f) { return smoothstep(0.06, 0.94, f.share); }

// The distance to a box with round corners, negative inside.
float rounded_box(vec2 from_middle, vec2 half_size, float radius) {
	vec2 beyond = abs(from_middle) - half_size + radius;
	return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
}

const float EMBERS = 0.75;  // see `ground`

// A colour with the claim's own tint.
vec3 graded(vec3 color) {
	return mix(color * mix(vec3(1.0), grade.rgb, min(1.0, grade.a * 6.0)), dot(color, vec3(0.3, 0.59, 0.11)) * grade.rgb, grade.a);
}
