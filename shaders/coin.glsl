// Struck metal that went through many hands: bright on its heights, brown in its depths, never quite
// even, and dark where another coin lies on it. Faces are tiles of an atlas; the mesh tells the face
// (0, 0), the rim (1, 0) and the back (0, 1) in uv2.
#define STILL
#include "near"
PASS vec4 on_a;  // coins that lie on this one: where (in its radii), how large, how far above it
PASS vec4 on_b;
PASS vec4 on_c;
PASS vec2 around;  // how free the view is; 1: the face looks up, -1: the back does

#ifdef VERTEX
vec4 unpacked(float n) {
	if (n < 0.0) return vec4(9.0, 9.0, 0.0, 1.0);
	vec4 levels = mod(floor(vec4(n / 32768.0, n / 64.0, n / 8.0, n)), vec4(512.0, 512.0, 8.0, 8.0));
	return vec4((levels.xy / 511.0 - 0.5) * 4.0, levels.z / 7.0 * 1.5, levels.w / 7.0 * 0.4);
}

void vertex(inout Vertex v) {
	on_a = unpacked(v.data.y);
	on_b = unpacked(v.data.z);
	on_c = unpacked(v.data.w);
	vec4 at = vec4(v.position, 1.0);
	vec3 world = vec3(dot(in_row_x, at), dot(in_row_y, at), dot(in_row_z, at));
	around = vec2(openness(world, vec3(0.0, 1.0, 0.0)), in_row_y.y / length(vec3(in_row_x.y, in_row_y.y, in_row_z.y)));
}
#else
#include "noise"
uniform sampler2D albedo_tex = grey;
uniform sampler2D normal_tex = flat;
uniform sampler2D surface_tex = white;
uniform sampler2D grime_tex = grey;
uniform vec2 grid = 6.0;
uniform float coin_size = 1.0;
uniform float tile_front = 0.0;
uniform float tile_back = 1.0;
uniform vec4 edge_color = seen(1.0, 0.73, 0.27, 1.0);
uniform float reeds = 60.0;
uniform vec4 emission_color = 0.0;
uniform float emission_energy = 0.0;
uniform float pulse = 0.0;
uniform float time = 0.0;    // seconds, told by whoever lets coins pulse
uniform float wear = 0.0;    // of a coin drawn alone; in a batch it comes with each copy
uniform float prize = 0.0;
uniform float finish = 0.0;  // 1 bronze, 2 silver, 3 gold
uniform float polish = 1.0;
uniform float cavity = 1.0;
uniform float hood = 1.0;
uniform float handling = 1.0;
uniform float near_px = 150.0;

// What a coin that lies there leaves of the light at this place of the face.
float left_by(vec4 coin, vec2 at) {
	float off = max(length(at - coin.xy) - coin.z, 0.0), wall = 0.34;
	return 1.0 - (1.0 - off / sqrt(off * off + wall * wall)) * 0.66 / (1.0 + 5.0 * coin.w);
}

const vec3 GOLD = vec3(1.0, 0.49, 0.06);

// The metal of a revealed prize tells how often it was won.
vec3 alloyed(vec3 color, float metal) {
	if (finish < 0.5 || finish > 2.5) return color;
	vec3 alloy = finish < 1.5 ? vec3(0.6, 0.2, 0.07) : vec3(0.72, 0.76, 0.84);
	return mix(color, alloy * color.g / GOLD.g, smoothstep(0.8, 0.95, metal));
}

void surface(Point p, inout Surface s) {
	float worn = clamp(wear + p.data.x, 0.0, 1.0);
	float number = fract(worn * 97.31), other = fract(worn * 413.7);  // of this coin, for small differences
	bool rim = p.uv2.x > 0.5;
	float detail = near_px > 0.0 ? smoothstep(0.7, 1.3, coin_size / (p.pixel * near_px)) : 1.0;

	float tile = p.uv2.y > 0.5 ? tile_back : tile_front + prize;
	vec2 corner = vec2(mod(tile, grid.x), floor(tile / grid.x));
	vec2 uv = (corner + clamp(p.uv, 0.01, 0.99)) / grid;
	vec3 color = linear(texture(albedo_tex, uv).rgb);
	vec3 bump = texture(normal_tex, uv).rgb;
	vec3 made = texture(surface_tex, uv).rgb;  // metal, roughness, light of its own
	float core = textureLod(surface_tex, uv, 3.5).b;
	float open = mix(1.0, bump.b, cavity);
	vec2 lean = (bump.rg * 2.0 - 1.0) * mix(1.1, 0.5, worn);
	// No coin is quite flat: each mirrors another part of the room, and its edge another than its middle.
	lean += (p.uv - 0.5) * 0.12 + (vec2(number, other) - 0.5) * 0.07;
	if (rim) {
		color = edge_color.rgb;
		open = 1.0;
		made = vec3(1.0, 0.2, 0.0);
		float notches = 1.0 - smoothstep(0.12, 0.4, p.pixel * reeds / (3.14159 * coin_size));
		float notch = cos(p.uv.x * reeds * 6.2831853);
		lean = vec2(0.55 * sin(p.uv.x * reeds * 6.2831853) * notches * step(0.5, reeds), 0.0);
		if (reeds > 0.5) open = mix(0.8, 0.75 + 0.25 * notch, notches);
	}
	vec3 across = normalize(p.tangent.xyz), up = cross(p.normal, across) * p.tangent.w;
	s.normal = normalize(p.normal + across * lean.x + up * lean.y);
	color = alloyed(color, made.r);

	// Light from around: less beside and under other coins, and where a rim meets what it lies on.
	vec2 place = p.local.xz * 2.0;
	float free = around.x, above = p.local.y * around.y;
	if (rim) free *= mix(1.0, smoothstep(-0.12, 0.05, above), 0.8 * abs(around.y));
	if (above > -0.04) free *= left_by(on_a, place) * left_by(on_b, place) * left_by(on_c, place);
	free = mix(1.0, free, hood);

	// Old coins are browner, duller and dirty in their depths; hands keep the heights bright.
	vec3 dirt = texture(grime_tex, p.uv * 0.6 + vec2(number, other) * 5.0).rgb;
	float metal = smoothstep(0.7, 0.95, made.r), high = smoothstep(0.34, 0.18, made.g);
	float patina = metal * handling * clamp(worn * 1.15 - 0.5 * polish * high + 0.7 * (dirt.r - 0.45), 0.0, 1.0);
	float filth = metal * clamp((1.0 - open) * (0.55 + 0.65 * worn) + 0.3 * worn * dirt.b, 0.0, 1.0);
	color *= mix(vec3(1.0), vec3(1.0, 0.94, 0.9) * (0.93 + 0.14 * other), metal);
	color = mix(color, color * vec3(0.5, 0.4, 0.36), patina);
	s.albedo = mix(color, vec3(0.06, 0.03, 0.014), filth * 0.8);
	s.metallic = made.r * (1.0 - 0.6 * filth);
	s.roughness = made.g + 0.2 * patina - 0.05 * polish * high + handling * (0.04 + detail * (0.3 + 0.7 * worn) * (0.2 * dirt.r + 0.25 * dirt.g));
	s.roughness = mix(s.roughness, 0.7, filth * 0.7);
	s.occlusion = mix(0.35, 1.0, open) * free;
	// Metal throws light onto metal: what is dark is deep in colour, not black.
	s.albedo *= mix(vec3(0.55, 0.42, 0.35), vec3(1.0), free);

	// Enamel lies under glass, and what shines is white only in its heart.
	s.coat = 0.4 * (1.0 - metal) * (1.0 - made.b) * free;
	s.specular = mix(0.2, 0.5, metal);
	s.coat_roughness = 0.08 + 0.15 * handling * worn * dirt.r;
	float beat = 1.0 + pulse * sin(time * 4.0 + number * 6.0);
	s.emission = emission_color.rgb * emission_color.rgb * emission_energy * beat * made.b * (0.22 + 0.9 * core * core);
	s.albedo *= mix(0.55, 1.0, made.r) * (1.0 - 0.7 * made.b);
}
#endif
