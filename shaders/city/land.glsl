// The town's land in one piece, with the earth under it. The map tells what each tile is; roads and banks get their edges
// here, so that they run on from tile to tile.
// What flows there is drawn over it: see river.glsl.
#include "town"
uniform sampler2D grass = grey;
uniform sampler2D asphalt = grey;
uniform sampler2D paving = grey;
uniform sampler2D dirt = grey;

const float KERB = 0.13, BANK = 0.2;

// Where roads lie around a tile: 1 for each.
struct Around {
	vec2 low, high;   // at the sides toward lower and higher x and y
	vec4 corners;     // (0, 0), (1, 0), (0, 1), (1, 1)
};
Around around(int bits) {
	ivec4 sides = ivec4(bits) >> ivec4(0, 1, 2, 3) & 1, corners = ivec4(bits) >> ivec4(4, 5, 6, 7) & 1;
	return Around(vec2(sides.xy), vec2(sides.zw), vec4(corners));
}

// How far it is to the road's edge; its corners are rounded off.
float way_off(vec2 f, Around road, float round_off) {
	vec2 side = min(mix(f, vec2(9.0), road.low), mix(1.0 - f, vec2(9.0), road.high));
	float way = all(lessThan(side, vec2(round_off))) ? round_off - length(round_off - side) : min(side.x, side.y);
	vec4 corner = vec4(length(f), length(f - vec2(1.0, 0.0)), length(f - vec2(0.0, 1.0)), length(f - 1.0));
	corner = mix(corner, vec4(9.0), road.corners);
	return min(way, min(min(corner.x, corner.y), min(corner.z, corner.w)));
}

// Two dashes from the middle toward each side where the road goes on.
float paint_on(vec2 f, Around road, float soft) {
	vec2 u = (f - 0.5) * 2.0, t = abs(u);
	vec2 goes_on = mix(road.low, road.high, step(0.0, u));
	vec2 dash = smoothstep(0.15 - soft, 0.15 + soft, t) - smoothstep(0.5 - soft, 0.5 + soft, t) + smoothstep(0.7 - soft, 0.7 + soft, t);
	vec2 line = dash * goes_on * (1.0 - smoothstep(0.035 - soft, 0.035 + soft, t.yx));
	float lonely = 1.0 - min(1.0, dot(road.low + road.high, vec2(1.0)));
	return max(max(line.x, line.y), lonely * (1.0 - smoothstep(0.09 - soft, 0.09 + soft, length(u))));
}

vec3 kerb(vec2 at, float way, float soft) {
	return mix(ground(paving, at) * 1.02, vec3(0.93, 0.91, 0.87), smoothstep(KERB - 0.035 - soft, KERB - 0.035 + soft, way));
}

vec3 road(vec2 at, vec2 f, Around roads, float pixel) {
	float way = way_off(f, roads, 0.42), soft = 0.6 * pixel, inner = smoothstep(KERB - soft, KERB + soft, way);
	if (inner == 0.0) return kerb(at, way, soft);
	vec3 top = ground(asphalt, at) * (0.9 + 0.12 * smoothstep(KERB, 0.4, way));
	top = mix(top, vec3(0.97, 0.93, 0.8), 0.8 * paint_on(f, roads, 2.0 * soft));
	top *= 1.0 - 0.35 * smoothstep(KERB + 0.05, KERB, way);
	return inner == 1.0 ? top : mix(kerb(at, way, soft), top, inner);
}

// Grass is never the same twice: it lies in swathes, and here and there something flowers.
vec3 meadow(vec2 at, ivec2 here, float pixel) {
	vec3 lawn = ground(grass, at);
	float swathe = noise(at * 0.31) + 0.6 * noise(at * 0.83 + 5.0);
	lawn *= mix(vec3(0.87, 0.93, 0.9), vec3(1.05, 1.02, 0.93), smoothstep(0.35, 1.25, swathe)) + ((here.x + here.y & 1) == 0 ? 0.02 : 0.0);
	if (pixel > 0.05) return lawn;
	vec4 bloom = dice(floor(at * 9.0));
	vec3 petals = bloom.r > 0.977 ? vec3(1.0, 0.85, 0.3) : bloom.r > 0.953 ? vec3(1.0, 0.97, 0.94) : vec3(0.98, 0.6, 0.7);
	float there = step(0.93, bloom.r) * smoothstep(0.9, 1.1, swathe) * smoothstep(0.05, 0.02, pixel);
	return mix(lawn, petals, there * smoothstep(0.2, 0.13, length(fract(at * 9.0) - 0.25 - 0.5 * bloom.gb)));
}

vec3 top(vec2 at, float pixel) {
	ivec2 here = ivec2(floor(at));
	vec2 f = at - vec2(here);
	ivec4 what = tile(here);
	vec3 seen;
	if (what.r == ROAD) {
		seen = road(at, f, around(what.b), pixel);
	} else {
		float way = shore(at);
		if (way > -BANK + 0.08) seen = ground(bank, at);
		else seen = meadow(at, here, pixel);
		if (way > -BANK + 0.02 && way < -BANK + 0.08) seen = mix(seen, ground(bank, at), smoothstep(-BANK + 0.02, -BANK + 0.08, way));
	}
	return lying(seen, at, what);
}

// Layers of earth, as if the land had been cut out with a knife. `along` is a place on the edge, in tiles.
vec3 cut(float along, float depth, int k, float light) {
	float rough = textureLod(dirt, vec2(along * 0.4, 0.3), 2.0).g;
	vec3 soil = textureLod(dirt, vec2(along * 0.5, depth / 96.0), lod).rgb;
	soil *= depth > 26.0 + 8.0 * rough ? vec3(0.62, 0.6, 0.64) : depth > 12.0 + 6.0 * rough ? vec3(0.86, 0.8, 0.76) : vec3(1.05, 1.0, 0.92);
	if (k == WATER) soil = mix(soil, mix(vec3(0.36, 0.78, 0.9), vec3(0.1, 0.36, 0.62), depth / 22.0), smoothstep(24.0, 21.0, depth + 6.0 * rough));
	else if (k == ROAD) soil = depth < 5.0 ? vec3(0.36, 0.36, 0.42) : soil;
	else soil = mix(soil, vec3(0.36, 0.6, 0.2), smoothstep(1.0, -1.0, depth - 5.0 - 9.0 * (rough - 0.4)));
	return soil * light * (1.0 - 0.3 * depth / deep);
}

void paint(Spot p, inout vec4 color) {
	lod = max(0.0, log2(5.0 * p.pixel));
	float aside = p.own.x / HALF_TILE.x, along = max(claim.x - abs(aside), 0.0);
	float depth = p.own.y - (claim.x + along - 1.0) * HALF_TILE.y;
	if (depth < 0.0) {
		color.rgb = top(clamp(in_tiles(p.own), vec2(0.0), claim - 0.001), p.pixel / 60.0);
		return;
	}
	ivec2 edge = ivec2(min(int(along), int(claim.x) - 1), int(claim.x) - 1);
	color.rgb = aside < 0.0 ? cut(along, depth, tile(edge).r, 0.72) : cut(along + 7.3, depth, tile(edge.yx).r, 0.98);
}
