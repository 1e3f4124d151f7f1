// Lacquer and metal that have stood in an arcade for years: bare at the edges, scratched, and dirty
// where no cloth gets in. Meshes tell in red how near an edge is, in green which piece it is.
#if defined(WITH_METALLIC) && !defined(WITH_BRUSHED)
#define TURNS
#define UNSHADED
#endif
#if defined(WITH_METALLIC) && defined(WITH_BRUSHED)
#define SUN_BEHIND 2.0
#endif
#ifdef WITH_DIM
#define UNSHADED
#ifndef WITH_METALLIC
#define MATT
#endif
#endif
#include "hills"
#include "near"
#include "varnish"
#include "laid"
uniform vec3 color = seen(0.8, 0.1, 0.15);
uniform vec3 under = seen(0.6, 0.58, 0.55);
uniform float roughness = 0.32;
uniform float metallic = 0.0;   // or 1
uniform float wear = 0.3;
uniform float grime = 0.4;
uniform float sheen = 0.0;      // polished by many hands
uniform float brushed = 0.0;    // fine lines along the piece
uniform float scratches = 1.0;
uniform float marks = 1.0;      // smears of fingers
uniform float dim = 0.0;        // farther back in the room
uniform float energy = 0.0;     // lit from inside
uniform sampler2D grime_tex = grey;

#ifdef WITH_METALLIC
void metal(Point p, vec2 at, vec3 dirt, float bare, float scratch, float filth, inout Surface s) {
	s.metallic = 1.0;
	s.albedo = mix(color * (0.92 + 0.14 * p.color.g), under, bare * 0.7);
	s.roughness = roughness + 0.12 * marks * dirt.r * (1.0 - 0.5 * sheen) + 0.08 * scratch * (1.0 - sheen);
#ifdef WITH_BRUSHED
	float fine = 1.0 - smoothstep(0.004, 0.016, p.pixel);
	float line = brushed * (hill(vec3(at.x * 3.0, at.y * 150.0, 0.5)) - 0.5) * fine;
	s.albedo *= 1.0 + 0.7 * line;
	s.roughness += 0.25 * line;
#endif
	s.roughness = mix(mix(s.roughness, 0.2, bare * 0.5), 0.85, filth * 0.6);
}
#else
void lacquer(Point p, vec3 dirt, float bare, float scratch, float filth, inout Surface s) {
	vec3 paint = color * (0.736 + 0.112 * p.color.g);
	s.albedo = mix(paint * (1.0 + 0.11 * scratch) + 0.009 * scratch, under, bare);
	s.roughness = roughness + 0.15;
	s.coat = clamp(1.0 - bare - 0.7 * filth - 0.3 * scratch, 0.0, 1.0);
	s.coat_roughness = roughness * 0.35 + 0.12 * dirt.r * marks;
}
#endif

void surface(Point p, inout Surface s) {
	vec2 at = side_of(p.local, at_normal);
#ifdef WITH_METALLIC  // no sheet is quite even; its mirror image bends
	p.normal = s.normal = normalize(p.normal + 0.03 * sin(at.x * 2.3 + at.y));
#endif
	vec3 dirt = texture(grime_tex, at * 0.25 + p.color.g * vec2(1.75, 3.25)).rgb;
	float open = openness(p);
#ifdef WITH_BRUSHED  // coins lie on it
	open *= piled(p.world);
#endif

	float bare = clamp((p.color.r - 1.829 + wear * 0.95 + (dirt.r + dirt.b) * 0.7) * 8.9, 0.0, 1.0) * min(wear * 8.0, 1.0);
	float scratch = dirt.g * scratches;
	float filth = grime * clamp(1.094 - 1.797 * open + 0.859 * dirt.r + 0.39 * dirt.b, 0.0, 1.0);
#ifdef WITH_METALLIC
	metal(p, at, dirt, bare, scratch, filth, s);
#else
	lacquer(p, dirt, bare, scratch, filth, s);
#endif

	float shade = 0.5 + 0.5 * open, dirty = 0.75 * filth;
#ifdef WITH_DIM
	shade *= 1.0 - dim;
#endif
	s.albedo = s.albedo * (shade - dirty * shade) + 0.024 * dirty;
#ifdef MATT
	s.emission = varnished(p, open);
#endif
	s.occlusion = open;
#ifdef WITH_ENERGY
	s.emission += s.albedo * energy;
#endif
}
