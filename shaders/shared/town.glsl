// The town's ground, as its land and its river both know it. Red of the map: a tile's kind (CityData::Kind), green: whether
// it is ours, blue: the roads around it, a bit each. Alpha: the four tiles that meet in its far corner, two bits each: 2 for
// the river, 1 for a meadow. The map has a row and a column more than there are tiles.
uniform sampler2D map = black;
uniform sampler2D sun = white;  // how much of it reaches the ground
uniform sampler2D bank = grey;
uniform sampler2D chance = grey;  // 64 by 64 dice, four each
uniform vec2 claim = vec2(32.0);
uniform float deep = 0.0;  // how thick the land is

const vec2 HALF_TILE = vec2(48.0, 24.0);
const float SHORE = 0.05;
const int WATER = 1, ROAD = 3;

ivec4 tile(ivec2 at) { return ivec4(texelFetch(map, at, 0) * 255.0 + 0.5); }

vec4 dice(vec2 cell) { return texelFetch(chance, ivec2(cell) & 63, 0); }
float noise(vec2 p) {  // smooth, a hill or a dale in each unit
	vec2 at = fract(p);
	return textureLod(chance, (floor(p) + at * at * (3.0 - 2.0 * at) + 0.5) / 64.0, 0.0).r;
}

float lod;  // the mipmap level of the grounds' pictures
vec3 ground(sampler2D which, vec2 at) { return textureLod(which, at * 0.5, lod).rgb; }

// How far out on the river, in tiles; below 0 on land. Between the middles of four tiles its banks run as they like.
// Whatever stands somewhere keeps the river off; only meadows let it cut their corners.
float out_on_river(vec2 at) {
	ivec4 four = ivec4(tile(ivec2(floor(at + 0.5))).a) >> ivec4(0, 2, 4, 6) & 3;
	vec4 wet = mix(vec4(four) - 1.0, vec4(-1.1), equal(four, ivec4(0)));
	vec2 share = fract(at - 0.5), rows = mix(wet.xz, wet.yw, share.x);
	return mix(rows.x, rows.y, share.y) - 0.5;
}
// The same with its ragged line. The river is seen where it is above `WET`.
const float WET = -0.05;
float shore(vec2 at) {
	float way = out_on_river(at) - SHORE;
	return way > -0.4 ? way + 0.1 * (noise(at * 3.1) + 0.5 * noise(at * 7.3) - 0.75) : way;
}

// A colour of the ground as it is seen: in the sun or in a shadow, and darker where the land isn't ours.
vec3 lying(vec3 seen, vec2 at, ivec4 what) {
	seen *= mix(vec3(0.5, 0.55, 0.72), vec3(1.0), textureLod(sun, at / claim, 0.0).r);
	return what.g == 0 ? mix(seen, vec3(0.07, 0.1, 0.2), 0.34) : seen;
}

// From the land's own pixels to tiles.
vec2 in_tiles(vec2 own) {
	vec2 share = own / HALF_TILE;
	return vec2(share.y + share.x, share.y - share.x) * 0.5 + 0.5;
}
