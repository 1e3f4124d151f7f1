// The claim's solid ground. The map tells what each tile is; nothing here has an edge of its own: between the middles of
// four tiles rock turns into air, so that tunnels come out round and rough, as they were dug. Alpha up to EMBERS tells how
// much is there, what lies above it how much of it glows in the heat.
#define KEPT
#include "tiles"
uniform sampler2D finds = image;

// What lies in a tile's middle, in a hollow of its own.
vec3 with_find(vec3 front, int find, vec2 at) {
	vec2 in_it = (fract(at) - 0.5) / 0.92 + 0.5;
	int icon = (find & 127) - 1;
	if (icon < 0) return front;
	vec2 corner = vec2(icon & 7, icon >> 3);
	float lod = tiny + log2(256.0 / 0.92);
	vec4 ore = textureLod(finds, (corner + clamp(in_it, 0.005, 0.995)) / 8.0, lod);
	float shade = textureLod(finds, (corner + clamp(in_it - vec2(0.03, 0.05), 0.005, 0.995)) / 8.0, lod + 2.5).a;
	front *= 1.0 - 0.4 * smoothstep(0.5, 0.2, length(fract(at) - 0.5));
	front = mix(front, front * 0.3, shade) * (1.0 - ore.a) + ore.rgb * 1.12;
	if (find > 127) front += 0.12 * ore.a * vec3(0.9, 1.0, 1.0) * smoothstep(0.55, 0.95, max(ore.r, max(ore.g, ore.b)));
	return front;
}

int kind_among(Four f, vec2 at) {
	ivec2 which = ivec2(greaterThanEqual(at, f.first + 0.5));
	return f.kinds[which.x + 2 * which.y];
}
vec4 are(Four f, int k) { return vec4(equal(f.kinds, ivec4(k))); }

// Where different tiles meet; alpha tells how much is there.
vec4 border(vec2 at, ivec4 cell, vec3 grain, float lower, float pixel) {
	vec3 fine = fill(GRAIN, at + 0.37, 1.2);
	vec2 rough = at + (grain.rg - 0.5) * 0.2 + (fine.gr - 0.5) * 0.08;
	Four f = around(rough);
	vec2 sharp = steep(f);
	vec4 near = weights(sharp);
	float edge = 0.03 + 0.01 * pixel, body = dot(near, f.rock);
	int here = kind_among(f, at), stuff = straight(here) ? here : kind_among(f, rough);
	bool made = straight(here);
	float front = made ? 1.0 : smoothstep(0.5 - edge, 0.5 + edge, body);
	if (front <= 0.0) return vec4(0.0);

	// The way from the rock into the air.
	vec2 outward = vec2(mix(f.rock.x - f.rock.y, f.rock.z - f.rock.w, sharp.y), mix(f.rock.x - f.rock.z, f.rock.y - f.rock.w, sharp.x));
	outward *= 4.0 * f.share * (1.0 - f.share);
	// Other stuff lies in the rock as lumps that grow together. Their edges are lit from above, and dark below.
	float lump = made ? 1.0 : stuff == ROCK || !solid(stuff) || straight(stuff) ? 0.0 : dot(near, max(are(f, stuff), 1.0 - f.rock));
	float lit = made ? 1.0 : 1.0 + (1.0 - smoothstep(0.02, 0.42, body - 0.5)) * clamp(dot(outward, vec2(-0.45, -0.9)), -0.55, 0.75);
	if (!made) lit *= 1.0 - 0.5 * smoothstep(0.06, 0.0, body - 0.5);

	vec3 seen = vec3(0.0);
	if (lump < 0.5 + edge) seen = rock(at, cell.g, lower) * (1.0 - 0.55 * smoothstep(0.34, 0.5, lump));
	if (lump > 0.5) seen = mix(seen, fill(place(stuff), at, stuff == PLUG ? 1.0 : 3.0), smoothstep(0.5, 0.5 + edge, lump));
	bool inside = solid(here) && all(greaterThanEqual(at, vec2(0.0))) && all(lessThan(at, claim));
	return vec4(with_find(seen * lit, inside ? cell.b : 0, at), front);
}

void paint(Spot p, inout vec4 color) {
	tiny = log2(p.pixel / tile);
	vec2 at = p.own / tile;
	Four f = around(at);
	color = vec4(0.0);
	if (f.rock == vec4(0.0)) return;
	ivec4 cell = cell_at(at);
	vec3 grain = fill(GRAIN, at, 3.0);
	float lower = below(at, grain);
	if (f.kinds == ivec4(ROCK)) color = vec4(with_find(rock(at, cell.g, lower), cell.b, at), 1.0);
	else color = border(at, cell, grain, lower, p.pixel);
	color = vec4(graded(color.rgb), color.a < 1.0 ? EMBERS * color.a : mix(EMBERS, 1.0, smoothstep(0.66, 0.95, grain.g)));
	color.rgb *= EMBERS / max(color.a, 0.01);  // kept pictures are multiplied by alpha; earth.glsl wants the colour alone
}
